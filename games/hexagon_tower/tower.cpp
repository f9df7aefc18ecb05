#include "games/hexagon_tower/tower.h"

namespace hexagon {

void Tower::OnRegistered() {
  constexpr int kColors = 30;
  for (int i = 0; i < kColors; ++i) listColors.push_back(HSBColor{float(i) / kColors, 0.3f, 0.8f}.ToColor());
}

// What fell off a lost tower goes, too: the window rests only when nothing falls any more.
void Tower::OnFrame() {
  DropLost();
  if (player->object->IsActive()) Grow();
}

// --- What stands ---

void Tower::Build() {
  constexpr int kPatternsAtStart = 10;
  ClearBricks();
  colorIndex = Dice().Below(int(listColors.size()));
  currentRow = 0;
  for (int i = 0; i < kPatternsAtStart; ++i) SpawnARow();
}

void Tower::BuildBelow(int row) {
  for (const Ref<Brick>& one : listBricks) {
    if (one->isLive) ShowExplodeEffect(one);
  }
  ClearBricks();
  SpawnBricks(brickResources[0], row);
  currentRow = row - 1;
  Grow();
}

// At once: the next tower may stand in the same place.
void Tower::ClearBricks() {
  for (const Ref<Brick>& one : listBricks) one->object->DestroyNow();
  listBricks.clear();
}

void Tower::Pale() {
  for (const Ref<Brick>& one : listBricks) one->Pale();
}

void Tower::SpawnARow() {
  std::string pattern(Dice().Pick(brickResources));
  if (Dice().Chance(0.5)) pattern = Reverse(pattern);
  SpawnBricks(pattern, currentRow);
  currentRow -= CountRows(pattern);
  colorIndex = (colorIndex + 1) % int(listColors.size());
}

void Tower::SpawnBricks(std::string_view pattern, int row) {
  for (const BrickInfo& info : GetBricks(pattern)) {
    const Vec2 corner{info.position.x - kColumns / 2.0f, info.position.y + float(row)};
    Ref<Brick> made = brick->CopyAt(corner, object)->Get<Brick>();
    made->row = row;
    made->InitBrick(info.cells, info.position, listColors[size_t(colorIndex)]);
    made->SetLive(IsNear(made));
    made->onClicked.Add(this, [this](const Ref<Brick>& one) { onTapped(one); });
    listBricks.push_back(made);
  }
}

// --- What goes, and what comes for it ---

float Tower::DepthBelowPlayer(const Ref<Brick>& one) const {
  return player->object->Position().y - one->object->Position().y;
}
bool Tower::IsNear(const Ref<Brick>& one) const {
  constexpr float kReach = 7;
  return DepthBelowPlayer(one) < kReach;
}

bool Tower::Break(const Ref<Brick>& one) {
  if (!RemoveBrick(one)) return false;  // tapped twice within a frame
  Sound::instance->Play(Sound::Break);
  ShowExplodeEffect(one);
  return true;
}

bool Tower::RemoveBrick(const Ref<Brick>& one) {
  if (std::erase(listBricks, one) == 0) return false;
  one->object->Destroy();
  UpdateBricks();
  return true;
}

void Tower::UpdateBricks() {
  if (listBricks.empty()) return LogWarning("Count = 0!");
  for (const Ref<Brick>& one : listBricks) {
    if (!one->isLive && IsNear(one)) one->SetLive(true);
  }
  Grow();
}

// Also between two taps: the hexagon may come down several rows at once, from a pillar that is left.
void Tower::Grow() {
  constexpr float kTowerBelowPlayer = 10;
  while (!listBricks.empty() && DepthBelowPlayer(listBricks.back()) < kTowerBelowPlayer) SpawnARow();
}

void Tower::DropLost() {
  constexpr float kOutOfReach = 20;
  std::vector<Ref<Brick>> lost;
  for (const Ref<Brick>& one : listBricks) {
    if (one->isLive && DepthBelowPlayer(one) > kOutOfReach) lost.push_back(one);
  }
  for (const Ref<Brick>& one : lost) RemoveBrick(one);
}

void Tower::ShowExplodeEffect(const Ref<Brick>& one) {
  for (const Ref<Cell>& cell : one->listCells) {
    burst->CopyAt(cell->object->Position(), object)->Get<Particles>()->color = one->GetColor();
  }
}

void Tower::PlayCollisSound() {
  constexpr double kBetweenSounds = 0.2;
  if (Time().realNow - lastSound_ <= kBetweenSounds) return;
  lastSound_ = Time().realNow;
  Sound::instance->Play(Sound::Collis);
}

REGISTER(Tower, brick, burst, player, onTapped);

}  // namespace hexagon
