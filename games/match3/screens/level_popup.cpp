#include "games/match3/screens/level_popup.h"

#include "games/match3/board/level.h"
#include "games/match3/pictures.h"
#include "games/match3/screens/level_timer.h"
#include "games/match3/screens/lives.h"
#include "games/match3/screens/map.h"
#include "games/match3/screens/shop.h"
#include "games/match3/screens/tutorial.h"

namespace duvovorarevuvuvi {

namespace {

struct BeginBooster {
  int GameData::*count;
  int Configure::*unlockLevel;
  bool Configure::*isChosen;
};
constexpr BeginBooster kBeginBoosters[] = {
    {&GameData::beginFiveMoves, &Configure::beginFiveMovesLevel, &Configure::beginFiveMoves},
    {&GameData::beginRainbow, &Configure::beginRainbowLevel, &Configure::beginRainbow},
    {&GameData::beginBombBreaker, &Configure::beginBombBreakerLevel, &Configure::beginBombBreaker},
};

}  // namespace

Ref<Sprite> CakePicture(int stage) {
  return Picture(Join("cakes/cake_", std::max(1, LevelLoader::instance->cake), "_", stage));
}

void UILevelPopup::OnStart() {
  const int level = LevelLoader::instance->level;
  levelText->text = Join("Level ", level);
  targetText->text = LevelLoader::instance->targetText;
  stars->Show(GameData::instance->GetLevelStar(level));
  cake->sprite = CakePicture(4);
  const int best = GameData::instance->GetLevelScore(level);
  FBLeaderboard->SetActive(Configure::instance->FBLeaderboard && best > 0);
  bestScore->text = Grouped(best);
  for (const BeginBooster& booster : kBeginBoosters) (*Configure::instance).*booster.isChosen = false;
  GameData::instance->onChanged.Add(this, &UILevelPopup::Show);
  Show();
}

void UILevelPopup::Show() {
  const Configure& config = *Configure::instance;
  for (size_t i = 0; i < beginBoosters.size(); ++i) {
    const BeginBooster& booster = kBeginBoosters[i];
    const BeginBoosterPlace& place = *beginBoosters[i];
    const int unlockLevel = config.*booster.unlockLevel, count = (*GameData::instance).*booster.count;
    const bool isLocked = LevelLoader::instance->level < unlockLevel, isChosen = config.*booster.isChosen;
    place.booster->SetActive(!isLocked);
    place.locked->SetActive(isLocked);
    place.lockedText->text = Join("Require\nLevel ", unlockLevel);
    place.number->text = Join(count);
    place.add->SetActive(!isLocked && count < 1);
    place.tick->SetActive(!isLocked && isChosen);
    place.count->SetActive(!isLocked && count > 0 && !isChosen);
  }
}

void UILevelPopup::BeginBoosterClick(int booster) {
  if (booster < 1 || booster > int(beginBoosters.size())) return;
  const BeginBooster& clicked = kBeginBoosters[size_t(booster) - 1];
  Configure& config = *Configure::instance;
  if (LevelLoader::instance->level < config.*clicked.unlockLevel) return;
  if (Help::instance && Help::instance->step == 1) Help::instance->SelfDisactive();
  if ((*GameData::instance).*clicked.count < 1) return beginBoosters[size_t(booster) - 1]->popup->OpenPopup();
  config.*clicked.isChosen = !(config.*clicked.isChosen);
  Show();
}

void UILevelPopup::PlayButtonClick() {
  if (Configure::instance->life <= 0) return Find<MapScene>()->LifeButtonClick();
  Settle();
  Find<Life>()->ReduceLife();
  transition->PerformTransition();
  Log("### StartLevel");
  TimeTracker::instance->StartTimer();
}

REGISTER(BeginBoosterPlace, booster, locked, tick, add, count, number, lockedText, popup);
REGISTER(UILevelPopup, levelText, targetText, stars, cake, beginBoosters, transition, FBLeaderboard,
         bestScore, BeginBoosterClick, PlayButtonClick);

}  // namespace duvovorarevuvuvi
