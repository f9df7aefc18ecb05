#include "games/target_throw/run.h"

#include "games/target_throw/background.h"
#include "games/target_throw/general.h"
#include "games/target_throw/skins.h"
#include "hub_services/analytics/network_stats_sender.h"
#include "kits/arcade/best_score.h"
#include "kits/arcade/one_more_chance.h"
#include "kits/arcade/screens.h"
#include "kits/arcade/soft_reload.h"

namespace arrows {

using arcade::OneMoreChanceController;

void GamePlayManager::OnStart() {
  Toast::instance->SetEnabled(false);  // what the shop has said would lie on the hint
  startGame();
}

void GamePlayManager::startGame() {
  bestBefore_ = GameManager::HighScore();
  hint->SetActive(bestBefore_ == 0);
  GameManager::SetScore(0);
  GameManager::SetStage(isDebug ? cLevel : 1);
  GameManager::isGameOver = false;
  OneMoreChanceController::instance->ResetState();
  setupGame();
}

void GamePlayManager::setupGame() {
  spawnCircle();
  KnifeCounter::instance->setUpCounter(currentCircle->totalKnife);
  totalSpawnKnife = 0;
  HandOutKnife();
}

// --- Targets ---

Ref<Object> GamePlayManager::TargetOf(int stage) {
  constexpr int kFirstOfAnyOrder = 11;
  if (stage <= std::min(50, int(circlePrefabs.size()))) return circlePrefabs[size_t(stage - 1)];
  return circlePrefabs[size_t(Dice().Int(kFirstOfAnyOrder, int(circlePrefabs.size()) - 1))];
}

void GamePlayManager::spawnCircle() {
  Ref<Object> target;
  if (GameManager::IsBossStage()) {
    const Bosses& boss = Dice().Pick(BossPrefabs);
    target = boss.BossPrefab;
    currentBossName = "Boss : " + boss.Bossname;
    UpdateLable();
  } else {
    target = TargetOf(GameManager::Stage());
  }
  currentCircle = target->Copy(circleSpawnPoint)->Get<Circle>();
  currentCircle->object->SetLocalPosition({});
  currentCircle->object->SetLocalScale(0.2f);
  Tween::ScaleTo(currentCircle->object, 1, 0.3f)->With(Ease::kOutBounce);
}

void GamePlayManager::NextLevel() {
  constexpr float kAfterBoss = 1.9f, kAfterTarget = 0.3f;
  const bool wasBoss = GameManager::IsBossStage();
  if (BackgroundSwitcherController::instance) {
    if (wasBoss) After(kAfterBoss, [] { BackgroundSwitcherController::instance->OnLevelChange(); });
    else BackgroundSwitcherController::instance->OnLevelChange();
  }
  kivora::NetworkStatsSender::instance->SubmitCustomStats(
      {{"score", Join(GameManager::Stage())}, {"is_boss", wasBoss ? "True" : "False"}}, true);
  currentCircle->destroyMeAndAllKnives();
  currentBossName.clear();
  GameManager::SetStage(GameManager::Stage() + 1);
  if (wasBoss) Run(ShowBanner(bossFightEnd, bossFightEndSounds));
  else if (GameManager::IsBossStage()) Run(ShowBanner(bossFightStart, bossFightStartSounds));
  else After(kAfterTarget, [this] { setupGame(); });
}

Routine GamePlayManager::ShowBanner(Ref<Object> banner, std::vector<Ref<Clip>> sounds) {
  arcade::ShowPage(banner, true);
  banner->SetLocalScale(0.8f);
  Tween::ScaleTo(banner, 1, 0.22f)->With(Ease::kOutBack);
  if (!sounds.empty()) SoundManager::PlaySingle(sounds[size_t(Dice().Int(0, int(sounds.size()) - 1))]);
  co_await Seconds(2);
  arcade::ShowPage(banner, false);
  setupGame();
}

// --- Knives ---

// One at a time: a new request takes the place of the one that waits.
void GamePlayManager::HandOutKnife() {
  if (handingOut_) handingOut_->Stop();
  handingOut_ = Run(GenerateKnife());
}

Routine GamePlayManager::GenerateKnife() {
  constexpr float kBelow = 2, kSlide = 0.1f, kUntilDrawn = 0.05f;
  co_await Until([this] { return KnifeSpawnPoint->ChildCount() == 0; });
  if (totalSpawnKnife >= currentCircle->totalKnife || *GameManager::isGameOver) co_return;
  ++totalSpawnKnife;
  const Ref<Object> chosen = KnifeShop::instance ? KnifeShop::instance->KnifeInUse() : nullptr;
  currentKnife = (chosen ? chosen : knifePrefab)->Copy(KnifeSpawnPoint)->Get<Knife>();
  const Ref<Object>& knife = currentKnife->object;
  knife->SetName(Join("Knife", totalSpawnKnife));
  knife->SetLocalPosition({0, -kBelow});
  knife->SetLocalScale(GameManager::ScreenHeight() * knifeHeightByScreen / currentKnife->Height());
  Tween::MoveLocalTo(knife, {}, kSlide);
  co_await Seconds(kUntilDrawn);
  if (!currentKnife->isFire) Find<BowAnimation>()->SetIsArrow(true);
}

void GamePlayManager::OnFrame() {
  if (currentKnife && !currentKnife->isFire && Touches().WentDown() && !Touches().IsOverUi()) Throw();
}

void GamePlayManager::Throw() {
  if (*GameManager::isGameOver) return;
  hint->SetActive(false);
  KnifeCounter::instance->setHitedKnife(totalSpawnKnife);
  currentKnife->ThrowKnife();
  Find<BowAnimation>()->SetIsArrow(false);
  HandOutKnife();
}

// --- The end ---

void GamePlayManager::GameOver() {
  GameManager::isGameOver = true;
  NoThanksDelayController::CountGameover();
  OneMoreChanceController::instance->Activate(
      this, [this] { AdShowSucessfully(); }, [this] { showGameOverPopup(); });
}

// The lost knife is given back; the target stays as it is.
void GamePlayManager::AdShowSucessfully() {
  --totalSpawnKnife;
  GameManager::isGameOver = false;
  KnifeCounter::instance->setHitedKnife(totalSpawnKnife);
  HandOutKnife();
}

void GamePlayManager::showGameOverPopup() {
  gameOverSocreLbl->text = Join(GameManager::Score());
  gameOverStageLbl->text = Join("STAGE ", GameManager::Stage());
  const bool isBest = bestBefore_ > 0 && GameManager::Score() > bestBefore_;  // not in the first run ever
  gameOverBestLbl->text = "Best " + arcade::BestText(GameManager::HighScore());
  gameOverBest->SetActive(!isBest);
  gameOverNewBest->SetActive(isBest);
  gameOverView->Open();
  PassFirstTaps(gameOverView->Get<Group>());  // the next throw may be under way already
  CUtils::ShowInterstitialAd();
}

void GamePlayManager::OpenShop() { KnifeShop::instance->ShowShop(); }
void GamePlayManager::RestartGame() { arcade::LoadSoftly("GameScene"); }
void GamePlayManager::BackToHome() { arcade::LoadSoftly("HomeScene"); }
void GamePlayManager::SettingClick() { SettingUI::instance->showUI(); }

// --- What the screen says ---

void GamePlayManager::UpdateLable() {
  if (std::string score = Join(GameManager::Score()); lblScore->text != score) {
    lblScore->text = score;
    Tween::PunchScale(lblScore->object, {0.15f, 0.15f}, 0.2f, 1);
  }
  const bool isBoss = GameManager::IsBossStage();
  lblStage->text = isBoss ? currentBossName : Join("STAGE ", GameManager::Stage());
  lblStage->color = isBoss ? stageIconActiveColor : stageIconNormalColor;
  for (const Ref<Image>& icon : stageIcons) icon->object->SetActive(!isBoss || icon == stageIcons.back());
  StageCounterPanel::Show(stageIcons, stageIconNormalColor, stageIconActiveColor);
  if (isBoss && !stageIcons.empty()) stageIcons.back()->color = stageIconActiveColor;
}

void StageCounterPanel::Show(const std::vector<Ref<Image>>& images, Color normal, Color reached) {
  const int count = int(images.size());
  for (int i = 0; i < count; ++i)
    images[size_t(i)]->color = i < GameManager::Stage() % count ? reached : normal;
}

void KnifeCounter::setUpCounter(int count) {
  for (const Ref<Image>& icon : iconList) icon->object->DestroyNow();
  iconList.clear();
  for (int i = 0; i < count; ++i) iconList.push_back(knifeIcon->Copy(object)->Get<Image>());
  setHitedKnife(0);
}
void KnifeCounter::setHitedKnife(int used) {
  for (int i = 0; i < int(iconList.size()); ++i)
    iconList[size_t(i)]->color = i < used ? deactiveColor : activeColor;
}

void BowAnimation::SetIsArrow(bool isThere) {
  _stringWithArrow->SetActive(isThere);
  _stringWithoutArrow->SetActive(!isThere);
}

void ContinueOffer::OnEnable() {
  adSocreLbl->text = Join(GameManager::Score());
  if (SoundManager::instance) SoundManager::instance->PlayTimerSound();
}
void ContinueOffer::OnDisable() {
  if (SoundManager::instance) SoundManager::instance->StopTimerSound();
}

REGISTER_RECORD(Bosses, Bossname, BossPrefab);
REGISTER(GamePlayManager, circlePrefabs, BossPrefabs, circleSpawnPoint, KnifeSpawnPoint, knifePrefab,
         ApplePrefab, knifeHeightByScreen, lblScore, lblStage, stageIcons, stageIconActiveColor,
         stageIconNormalColor, hint, bossFightStart, bossFightEnd, bossFightStartSounds, bossFightEndSounds,
         gameOverView, gameOverSocreLbl, gameOverStageLbl, gameOverBestLbl, gameOverBest, gameOverNewBest,
         isDebug, cLevel, OpenShop, RestartGame, BackToHome, SettingClick);
REGISTER(KnifeCounter, knifeIcon, activeColor, deactiveColor);
REGISTER(StageCounterPanel, _stageImages, _normalColor, _highlightedColor);
REGISTER(BowAnimation, _stringWithArrow, _stringWithoutArrow);
REGISTER(ContinueOffer, adSocreLbl);

}  // namespace arrows
