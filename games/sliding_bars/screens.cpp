#include "games/sliding_bars/screens.h"

#include "games/sliding_bars/bar_region.h"

namespace unblockbar {

namespace {

void PlayClick() { Sound::instance->PlayButton(); }

}  // namespace

// --- Home ---

void HomeController::OnStart() {
  BaseController::OnStart();
  *GameState::currentMode = GameState::Challenge;
  tgSound->Set(Sound::IsEnabled());
  tgMusic->Set(Music::IsEnabled());
  CUtils::ShowBannerAd();
}

void HomeController::OnClick(int button) {
  PlayClick();
  if (button == PLAY) CUtils::LoadLevel(SceneNumber::kWorlds);
  if (button == RATE) CUtils::RateGame();
}

void HomeController::OnToggleSound() {
  tgSound->Toggle();
  Sound::instance->SetEnabled(tgSound->isOn);
  PlayClick();
}
void HomeController::OnToggleMusic() {
  tgMusic->Toggle();
  Music::instance->SetEnabled(tgMusic->isOn);
  PlayClick();
}

// --- Worlds ---

void WorldController::OnStart() {
  BaseController::OnStart();
  const std::vector<LevelRoad> roads = AllRoads();
  int stars = 0;
  for (const LevelRoad& road : roads) stars += road.AllStars();
  totalStarText->text = Join(stars);

  const std::vector<int> starsNeeded(Const::UNLOCK_STAR.begin(), Const::UNLOCK_STAR.end());
  const int open = WorldsOpenByStars(roads, starsNeeded);
  LevelController::SetUnlockWorld(open);
  for (int i = 0; i < int(worlds.size()); ++i) {
    const LevelRoad& road = roads[size_t(i)];
    const bool isOpen = i < open;
    worlds[size_t(i)]->Show(isOpen, isOpen ? Join(std::min(road.count, road.Newest()), "/", road.count) : "",
                            starsNeeded[size_t(i)]);
  }
}

void WorldController::StartWorld(int index) {
  PlayClick();
  if (index < LevelController::GetUnlockWorld()) {
    LevelController::SetCurrentWorld(index + 1);
    return CUtils::LoadLevel(SceneNumber::kLevels);
  }
  const size_t world = size_t(index);
  Toast::instance->ShowMessage(
      Join("Collect ", Const::UNLOCK_STAR.at(world), " stars to unlock ", Const::WORLD_NAMES.at(world)),
      1.5f);
}

void WorldController::OnHomeClick() {
  PlayClick();
  CUtils::LoadLevel(SceneNumber::kHome);
}

// --- Levels ---

void SelectLevelController::OnStart() {
  BaseController::OnStart();
  const int world = LevelController::GetCurrentWorld();
  const LevelRoad road = RoadOf(world);
  titleText->text = Const::WORLD_NAMES.at(size_t(world - 1));
  starText->text = Join(road.AllStars(), "/", road.count * 3);
  levels->pages->onPageChanged.Add(this, &SelectLevelController::OnPageChanged);
  levels->onChosen.Add(this, &SelectLevelController::Choose);
  levels->Show(road);
}

void SelectLevelController::OnPageChanged(int page) {
  pageIndexText->text = Join(page + 1, "/", levels->pages->screens);
}

void SelectLevelController::Choose(int level) {
  LevelController::SetCurrentLevel(LevelController::GetCurrentWorld(), level);
  CUtils::LoadLevel(SceneNumber::kPlay);
  PlayClick();
}

void SelectLevelController::OnBackClick() {
  PlayClick();
  CUtils::LoadLevel(SceneNumber::kWorlds);
}

void LevelButton::Show(const LevelRoad& road, int newLevel) {
  puzzle::LevelButton::Show(road, newLevel);
  background->color = level == road.Newest() ? currentLevelColor : passLevelColor;
  ShowPreview(LevelController::GetCurrentWorld());
}

void LevelButton::ShowPreview(int world) {
  Guarded("the picture of a level", [&] {
    const Level record = Utils::LoadLevelJson(world, level);
    const int cell = int(frameRegion->Size().x) / record.matrix;
    for (const Utils::BarInfo& info : record.bars) {
      (info.IsTarget() ? redBarPrefab : barPrefab)->Copy(frameRegion)->Get<Bar>()->Place(info, float(cell));
    }
  });
}

// --- Play ---

void MainController::OnStart() {
  BaseController::OnStart();
  const int world = LevelController::GetCurrentWorld();
  const int earned = RoadOf(world).Stars(LevelController::GetCurrentLevel(world));
  for (int i = 0; i < int(stars.size()); ++i) stars[size_t(i)]->SetActive(i < earned);
}

void MainController::OnBackClick() {
  PlayClick();
  DialogController::instance->ShowDialog(DialogType::Pause, DialogShow::REPLACE_CURRENT);
}
void MainController::OnReplayClick() {
  PlayClick();
  CUtils::LoadLevel(SceneNumber::kPlay);
}
void MainController::OnUndoClick() {
  PlayClick();
  BarRegion::instance->Undo();
}

REGISTER(HomeController, tgSound, tgMusic, OnClick, OnToggleSound, OnToggleMusic);
REGISTER(WorldController, worlds, totalStarText, StartWorld, OnHomeClick);
REGISTER(SelectLevelController, levels, titleText, starText, pageIndexText, OnBackClick);
REGISTER(LevelButton, background, passLevelColor, currentLevelColor, redBarPrefab, barPrefab, frameRegion);
REGISTER(MainController, stars, OnBackClick, OnReplayClick, OnUndoClick);

}  // namespace unblockbar
