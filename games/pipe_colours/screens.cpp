#include "games/pipe_colours/screens.h"

#include "framework/scene_helpers.h"

namespace harvask {

// --- Home ---

void LevelGroupButton::Show(const LevelGroup& group) {
  const int completed = group.CompletedLevel();
  object->SetName(group.LevelGroupName);
  TitleLbl->text = group.LevelGroupName;
  LevelCompletdLbl->text = Join(completed, " / ", group.TotalLevel);
  if (emblem) emblem->sprite = group.LevelDetailBG;
  AwardGoldImage->SetActive(completed >= group.TotalLevel);
}

void LevelGroupState::OnStart() {
  const LevelGroup& group = LevelGroups().at(size_t(levelGroup));
  Show(group);
  AvarageTimeLbl->text = group.AverageCompletedTimeString();
}

void HomeScene::OnStart() {
  constexpr float kUntilWheel = 0.5f;
  BaseController::OnStart();
  soundToggle->SetSilently(Sound::IsEnabled());
  musicToggle->SetSilently(Music::IsEnabled());
  starRanklbl->text = Join(GameManager::StarLevel());
  starRankBar->fill = GameManager::StarLevelProgress();
  for (int i = 0; i < int(LevelGroups().size()); ++i) {
    const Ref<LevelGroupButton> button = groupButton->Copy(groupList)->Get<LevelGroupButton>();
    button->Show(LevelGroups()[size_t(i)]);
    button->Get<Button>()->onClick.Add(this, [this, i] { ShowDetailLevel(i); });
  }
  GameManager::TellHub();
  CUtils::ShowBannerAd();
  if (!GameManager::HasSpun()) GameManager::SetLastSpin();  // the first free turn comes tomorrow
  if (GameManager::CanSpin()) {
    After(kUntilWheel, [this] {
      if (!*DailyWheel::isOpenOnce && !DialogController::instance->IsDialogShowing()) ShowDailyWheel();
    });
  }
}

void HomeScene::ShowDetailLevel(int pack) {
  PlayClick();
  StopRoutines();  // the wheel would open unseen, and not by itself again
  GameManager::SetCurrentLevelGroupIndex(pack);
  CUtils::LoadScene(SceneNumber::kLevels, true);
}

void HomeScene::OnSound(bool isOn) {
  Sound::instance->SetEnabled(isOn);
  PlayClick();
}
void HomeScene::OnMusic(bool isOn) {
  Music::instance->SetEnabled(isOn);
  PlayClick();
}

void HomeScene::ShowDailyWheel() {
  PlayClick();
  *DailyWheel::isOpenOnce = true;
  DialogController::instance->ShowDialog(DialogType::Wheel, DialogShow::REPLACE_CURRENT);
}

void HomeScene::OnRateUs() {
  constexpr float kUntilStore = 0.4f;
  PlayClick();
  if (store_) store_->Stop();  // tapped twice it opens once
  store_ = After(kUntilStore, &CUtils::RateGame);
}
void HomeScene::OnSendFeedback() {
  PlayClick();
  App::Current().device->OpenLink(Join("mailto:", ConfigController::Config().feedbackEmail));
}
void HomeScene::OnFB() {
  PlayClick();
  CUtils::LikeFacebookPage(ConfigController::Config().facebookPageID);
}

// --- The levels of a pack ---

void LevelScene::OnStart() {
  BaseController::OnStart();
  const LevelGroup& pack = GameManager::CurrentLevelGroup();
  title->text = pack.LevelGroupName;
  completed->text = Join(pack.CompletedLevel(), " / ", pack.TotalLevel);
  averageTime->text =
      pack.CompletedLevel() > 0 ? Join("Time for a level  ", pack.AverageCompletedTimeString()) : "";
  header->sprite = pack.LevelHeaderBG;
  emblem->sprite = pack.LevelDetailBG;
  award->SetActive(pack.CompletedLevel() >= pack.TotalLevel);
  levels->onChosen.Add(this, [](int level) {
    PlayClick();
    GameManager::SetCurrentLevelNo(level);
    CUtils::LoadScene(SceneNumber::kGame, true);
  });
  levels->Show(pack.Road());
}

void LevelScene::OnBackClick() {
  PlayClick();
  CUtils::LoadScene(SceneNumber::kHome, true);
}

// --- After a level ---

void GameOverDialog::SetInfo(int rankBefore, float progressBefore, int newCoins) {
  rankBefore_ = rankBefore;
  progressBefore_ = progressBefore;
  coins->text = Join("+", newCoins);
  if (newCoins == 0) {
    constexpr float kRow = 100;
    const Ref<Object> sheet = coinRow->Parent();
    coinRow->SetActive(false);
    sheet->SetSize(sheet->Size() - Vec2{0, kRow});
  }
  const bool isLast = GameManager::CurrentLevelNo() >= GameManager::CurrentLevelGroup().TotalLevel;
  nextLabel->text = isLast ? "Back" : "Next";
}

// The bar fills to where the new stars lead, through a new rank if they reach one.
void GameOverDialog::Show() {
  constexpr float kUntilBar = 0.5f, kSeconds = 0.6f;
  Dialog::Show();
  starLevel->text = Join(rankBefore_);
  fillBar->fill = progressBefore_;
  const float progress = GameManager::StarLevelProgress();
  if (GameManager::StarLevel() == rankBefore_) {
    Tween::FillTo(fillBar, progress, kSeconds)->After(kUntilBar);
    return;
  }
  Tween::FillTo(fillBar, 1, kSeconds)->After(kUntilBar)->Then([this, progress] {
    constexpr float kPop = 0.25f, kPopSeconds = 0.4f, kRound = 18;
    constexpr int kParticles = 30;
    starLevel->text = Join(GameManager::StarLevel());
    goParticle->Emit(kParticles);
    rays->SetActive(true);
    rays->MoveToBack();
    Tween::TurnTo(rays, -360, kRound)->With(Ease::kLinear)->Repeat(-1);
    Tween::PunchScale(starLevel->object->Parent(), {kPop, kPop, 0}, kPopSeconds, 1);
    Sound::instance->Play(Sound::Coin);
    fillBar->fill = 0;
    Tween::FillTo(fillBar, progress, kSeconds);
  });
}

void GameOverDialog::Leave(void (GamePlayManager::*way)()) {
  if (!IsShowing()) return;
  way_ = way;
  OnCloseClick();
}

void GameOverDialog::OnDialogCompleteClosed() {
  CUtils::ShowInterstitialAd();
  if (const Ref<GamePlayManager> game = GamePlayManager::Current()) (game.Memory()->*way_)();
}

// --- The wheel ---

void DailyWheel::Show() {
  Dialog::Show();
  rewards->SetLocalScale(0);
  UpdateUI();
  Every(1, [this] { UpdateUI(); });
}

void DailyWheel::UpdateUI() {
  if (isSpinning_) return;
  const bool canSpin = GameManager::CanSpin();
  const bool canWatch = !canSpin && !Stage().Find<HomeScene>()->isAdShow && RewardedVideo::IsAdAvailable();
  closeBtn->SetActive(true);
  spinBtn->object->SetActive(!canWatch);
  spinAginBtn->SetActive(canWatch);
  spinBtn->interactable = canSpin;
  const int minutes = int(GameManager::SecondsUntilSpin() / 60);
  spinBtnText->text = canSpin ? "Spin" : Join("Next ", minutes / 60, ":", FormatNumber(minutes % 60, "00"));
}

void DailyWheel::OnSpinBtn() {
  PlayClick();
  if (!isSpinning_ && GameManager::CanSpin()) Spin();
}
void DailyWheel::AdsShowComplete(int) {
  Stage().Find<HomeScene>()->isAdShow = true;
  GameManager::GrantSpin();
  Spin();
}

// The prize is paid when the wheel stands, or when the player doesn't wait for it. The turn counts with it:
// one that ended with the program can be had again.
void DailyWheel::Spin() {
  constexpr float kRounds = 7 * 360, kGrow = 1, kSeen = 2, kGlints = 24;
  isSpinning_ = true;
  spinBtn->interactable = false;
  closeBtn->SetActive(false);
  spinAginBtn->SetActive(false);
  spinBtn->object->SetActive(true);
  const int slot = Dice().Below(int(rewardAmount.size())), prize = rewardAmount[size_t(slot)];
  const Ref<framework::HurriedByTouch> hurry = Add<framework::HurriedByTouch>();
  const Ref<Commit> pay = Commit::On(object, [prize] {
    GameManager::SetLastSpin();
    CurrencyController::CreditBalance(prize);
  });
  spinWheel->SetLocalAngle(Wrap(spinWheel->LocalAngle(), 360));
  const float aim = 360 / float(rewardAmount.size()) * float(slot) + kRounds;
  Tween::TurnTo(spinWheel, aim, spintime)->With(Ease::kOutCubic)->Then([this, pay, prize, hurry] {
    pay->Now();
    rewardText->text = Join("+", prize);
    Sound::instance->Play(Sound::Coin);
    Tween::Value(rewardText, 0, kGlints, kGrow + kSeen,
                 [this](float corner) { rewardRim->glintVertex = int(corner); });
    Tween::ScaleTo(rewards, 1, kGrow)->With(Ease::kOutQuad)->Then([this, prize, hurry] {
      rewardParticle->Emit(prize);
      Tween::ScaleTo(rewards, 0, kGrow)->With(Ease::kInQuad)->After(kSeen);
      isSpinning_ = false;
      hurry->Destroy();
      UpdateUI();
    });
  });
}

void DailyWheel::OnBackClick() {
  if (!isSpinning_) OnCloseClick();
}

REGISTER(LevelGroupButton, TitleLbl, LevelCompletdLbl, emblem, AwardGoldImage);
REGISTER(LevelGroupState, levelGroup, AvarageTimeLbl);
REGISTER(HomeScene, groupList, groupButton, starRanklbl, starRankBar, soundToggle, musicToggle,
         ShowDetailLevel, OnSound, OnMusic, ShowDailyWheel, OnRateUs, OnSendFeedback, OnFB);
REGISTER(LevelScene, levels, title, completed, averageTime, header, emblem, award, OnBackClick);
REGISTER(GameOverDialog, starLevel, coins, coinRow, fillBar, nextLabel, goParticle, rays, OnNextClick,
         OnLevelsClick);
REGISTER(DailyWheel, spinWheel, rewards, spinBtn, closeBtn, spinAginBtn, spinBtnText, rewardText, rewardRim,
         rewardParticle, rewardAmount, spintime, OnSpinBtn, AdsShowComplete, OnBackClick);

}  // namespace harvask
