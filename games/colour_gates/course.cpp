// Where the next section stands. Every place is measured from the one before.
#include "games/colour_gates/ball.h"
#include "games/colour_gates/parts.h"
#include "games/colour_gates/run.h"
#include "games/colour_gates/saved.h"

namespace zorvane {

namespace {

const SectionItem& ItemOf(const Spawn& spawn) { return *spawn.spawnObject->Get<SectionItem>(); }

template <class Condition>
std::vector<Spawn> Those(const std::vector<Spawn>& list, Condition condition) {
  std::vector<Spawn> found;
  std::ranges::copy_if(list, std::back_inserter(found), condition);
  return found;
}

std::vector<Spawn> GetSectionByDiffLevel(const std::vector<Spawn>& list, int difficultLevel) {
  return Those(list, [difficultLevel](const Spawn& spawn) {
    const SectionItem& item = ItemOf(spawn);
    return item.difficultLevel == difficultLevel && !item.isObstacle && !item.isSectionFinished;
  });
}
std::vector<Spawn> GetSectionByChance(const std::vector<Spawn>& list, int chance) {
  return Those(list, [chance](const Spawn& spawn) { return spawn.spawnChance == chance; });
}
std::vector<Spawn> GetSectionObstacles(const std::vector<Spawn>& list) {
  return Those(list, [](const Spawn& spawn) { return ItemOf(spawn).isObstacle; });
}

// Six of ten have the weight 3, two each the others. What a list lacks is replaced by weight 1, then by any.
Spawn Draw(const std::vector<Spawn>& list) {
  const float value = Dice().Float();
  for (int chance : {value > 0.4f ? 3 : value > 0.2f ? 2 : 1, 1}) {
    if (std::vector<Spawn> tier = GetSectionByChance(list, chance); !tier.empty()) return Dice().Pick(tier);
  }
  return Dice().Pick(list);
}

}  // namespace

void SectionItem::PutAway(const Ref<Object>& part) {
  part->SetActive(false);
  away_.push_back(part);
}
void SectionItem::OnEnable() {
  for (const Ref<Object>& part : std::exchange(away_, {})) part->SetActive(true);
}

Ref<Object> GameController::Take(const Ref<Object>& original, Vec2 place) {
  Ref<Object> thing = PoolManager::Get(original);
  if (obstacleBG) thing->SetParent(obstacleBG);
  thing->SetPosition(place);
  thing->SetActive(true);
  return thing;
}
void GameController::GiveBack(const Ref<Object>& thing) {
  Ref<SectionItem> section = thing->GetAbove<SectionItem>();
  if (section && section->object != thing) section->PutAway(thing);
  else thing->SetActive(false);
}

Vec2 GameController::LastPlace() const {
  return obstacleBG ? obstacleBG->ToWorld(lastPlace_).xy() : lastPlace_;
}
void GameController::Remember(const Ref<Object>& section) {
  const Vec3 place = section->Position();
  firstSection = section;
  lastPlace_ = (obstacleBG ? obstacleBG->ToLocal(place) : place).xy();
  lastRadial_ = section->Get<SectionItem>()->radial;
}

void GameController::PrepareCourse() {
  for (const Spawn& one : sections) {
    sectionList_.insert(sectionList_.end(), size_t(one.spawnChance), one);
    PoolManager::Add(one.spawnObject, 1);
  }
  if (firstSection) Remember(firstSection);
  const LevelMode* mode = LevelMode::Find(gameMode);
  if (!mode) return;
  maxLevel = mode->SectionsOf(SaveLoad::GetActiveLevel());
  level1Section_ = GetSectionByDiffLevel(sectionList_, 1);
  level2Section_ = GetSectionByDiffLevel(sectionList_, 2);
  spawnObstacles_ = GetSectionObstacles(sectionList_);
  if (gameMode == GameMode::kFlyMode) DressGate(firstSection);
}

void GameController::BuildCourse() {
  if (sectionList_.empty() || !playerObject) return;
  const Vec2 ahead = playerObject->Position().xy() - LastPlace();
  bool isDue = false;
  switch (gameMode) {
    case GameMode::kTimeMode:
      break;
    case GameMode::kFlyMode:
      isDue = ahead.x > lastRadial_ + 1;
      break;
    case GameMode::kReservedMode:
      isDue = ahead.y < 1 - lastRadial_;
      break;
    default:
      isDue = ahead.y > lastRadial_ - 1;
  }
  if (!isDue) return;
  if (gameMode == GameMode::kNormalMode) SpawnObject(sectionList_);
  else if (levelCount <= maxLevel) SpawnOfLevel();
}

void GameController::SpawnOfLevel() {
  const int easyOnes = gameMode == GameMode::kReservedMode ? 2 : 3;  // one in so many
  Log("level count:", ++levelCount);
  if (levelCount > maxLevel) return PlaceFinish();
  if (gameMode == GameMode::kFlyMode) playerObject->Send("ChangeColor");
  SpawnObject(levelCount % easyOnes == 0 ? level1Section_ : level2Section_);
}

void GameController::PlaceFinish() {
  if (!sectionFinished.spawnObject) return;
  if (Ref<SectionItem> item = sectionFinished.spawnObject->Get<SectionItem>())
    nextSectionGap = item->sectionGap;
  const float ball = playerObject->Position().y;
  switch (gameMode) {
    case GameMode::kFlyMode:
      Take(sectionFinished.spawnObject, {LastPlace().x + nextSectionGap, 0});
      break;
    case GameMode::kReservedMode:
      Take(sectionFinished.spawnObject, {0, ball - nextSectionGap - 2});
      break;
    default:
      Take(sectionFinished.spawnObject, {0, ball + nextSectionGap + 1});
  }
}

void GameController::SpawnObject(const std::vector<Spawn>& currentSpawnList) {
  if (currentSpawnList.empty()) return;  // the scene has no section so difficult
  const Spawn spawn = Draw(currentSpawnList);
  const SectionItem& item = ItemOf(spawn);
  const Vec2 last = LastPlace();
  nextSectionGap = item.sectionGap;
  const float way = lastRadial_ + nextSectionGap + item.radial;
  switch (gameMode) {
    case GameMode::kFlyMode:
      Remember(Take(spawn.spawnObject, {last.x + way, float(Dice().Int(-2, 2))}));
      DressGate(firstSection);
      break;
    case GameMode::kReservedMode:
      Remember(Take(spawn.spawnObject, {0, last.y - way}));
      break;
    case GameMode::kSplitMode:
      Remember(Take(spawn.spawnObject, {0, last.y + way - lastRadial_}));
      break;
    default:
      Remember(Take(spawn.spawnObject, {0, last.y + way}));
  }
}

// Only the first two parts of a gate have the ball's colour. Walls lead from it to the edges of the picture.
void GameController::DressGate(const Ref<Object>& gate) {
  const int own = playerObject->Get<Ball>()->colorIndex;
  std::vector<int> others;
  for (int color = 0; color < int(colorList.size()); ++color) {
    if (color != own) others.push_back(color);
  }
  if (Ref<Object> wall = gate->Child("Wall")) {
    for (int i = 0; i < wall->ChildCount(); ++i)
      wall->Child(i)->Get<Block>()->SetColor(i < 2 ? own : others.at(0));
  }
  if (spawnObstacles_.empty()) return;
  const Spawn piece = Dice().Pick(spawnObstacles_);
  const Vec2 place = gate->Position().xy(), half{0, gate->Get<SectionItem>()->radial};
  const Rect view = mainCamera->VisibleWorld();
  auto colorOf = [&](size_t wall) {
    return others[std::min(wall, others.size() - 1)];
  };  // too few: the last one again
  BuildWall(piece, place + half, view.Max().y, colorOf(1));
  BuildWall(piece, place - half, view.Min().y, colorOf(2));
}

void GameController::BuildWall(const Spawn& piece, Vec2 from, float edge, int color) {
  const float half = ItemOf(piece).radial, step = std::copysign(2 * half, edge - from.y);
  const int count = int(std::abs(edge - from.y) / (2 * half));
  for (int i = 0; i < count; ++i) {
    Ref<Object> one = Take(piece.spawnObject, from + Vec2{0, step * (float(i) + 0.5f)});
    one->Child("Obstacle/Block")->Get<Block>()->SetColor(color);
  }
}

REGISTER_RECORD(Spawn, spawnObject, spawnChance);
REGISTER(SectionItem, sectionGap, radial, isSectionFinished, difficultLevel, isObstacle);

}  // namespace zorvane
