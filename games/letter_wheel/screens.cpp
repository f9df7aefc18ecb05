#include "games/letter_wheel/screens.h"

#include "engine/core/strings.h"
#include "engine/draw/screen.h"
#include "framework/hub.h"
#include "games/letter_wheel/crossword.h"
#include "games/letter_wheel/extra_words.h"
#include "games/letter_wheel/saved.h"
#include "games/letter_wheel/wheel.h"
#include "hub_services/analytics/network_stats_sender.h"

namespace words {

namespace {

void PlayClick() { Sound::instance->PlayButton(); }

}  // namespace

// --- Home and map ---

void HomeController::OnStart() {
  if (Music::instance->currentType < 0) Music::instance->ChangeMusic();  // a visit begins with any track
  BaseController::OnStart();
  Prefs::SettleDebts();
  CUtils::ShowBannerAd();
}

void HomeController::OnClick(int button) {
  PlayClick();
  if (button == PLAY) CUtils::LoadScene(SceneNumber::kMap, true);
  if (button == FACEBOOK) CUtils::LikeFacebookPage(ConfigController::Config().facebookPageID);
}

void HomeController::OnVideoWatched(int rubies) {
  constexpr float kUntilDialog = 0.3f;
  Prefs::Owe(rubies);
  After(kUntilDialog, [rubies] {
    const Ref<RewardedVideoDialog> dialog =
        DialogController::instance->GetDialog<RewardedVideoDialog>(DialogType::RewardedVideo);
    dialog->SetAmount(rubies);
    DialogController::instance->ShowDialog(dialog, DialogShow::REPLACE_CURRENT);
  });
}

void MapController::OnStart() {
  BaseController::OnStart();
  Prefs::SettleDebts();
  levels->onChosen.Add(this, [](int level) {
    PlayClick();
    Prefs::SetCurrentLevel(level);
    CUtils::LoadScene(SceneNumber::kPlay, true);
  });
  levels->Show(Prefs::Road());
  CUtils::ShowBannerAd();
}

void MapController::OnBackClick() {
  PlayClick();
  CUtils::LoadScene(SceneNumber::kHome, true);
}

// --- Play ---

void MainController::OnStart() {
  constexpr float kUntilLesson = 0.5f;
  BaseController::OnStart();
  Prefs::SettleDebts();
  const int level = Prefs::CurrentLevel();
  levelText->text = Join("Level ", level + 1);
  UpdateCost();
  GameLevel record;
  try {
    record = ReadLevel(CUtils::ReadFileContent(Join("Levels/Level_", level)));
  } catch (const std::runtime_error& error) {
    LogError("level ", level, ": ", error.what());
    return CUtils::LoadScene(SceneNumber::kMap);
  }
  Pan::instance->Load(record, level);
  WordRegion::instance->Load(record);
  ExtraWord::instance->Load(level);
  if (level == 0) {
    After(kUntilLesson, [this] {
      const Ref<Dialog> lesson = DialogController::instance->GetDialog(DialogType::HowtoPlay);
      lesson->onDialogClosed.Add(this, [this](const Ref<Dialog>&) {
        for (const LineWord& line : WordRegion::instance->lines)
          if (!line.isShown) return hand->Show(line.answer);
      });
      DialogController::instance->ShowDialog(lesson, DialogShow::REPLACE_CURRENT);
    });
  }
  Music::instance->ChangeMusic();
  CUtils::ShowBannerAd();
}

void MainController::UpdateCost() {
  hintCostText->text = Join(ConfigController::Config().hintCost);
  pickBoxCostText->text = Join(ConfigController::Config().pickBoxCost);
}

// All that the level earns is kept at once, whatever the player does until the dialog has come.
void MainController::OnComplete() {
  constexpr float kUntilDialog = 1;
  constexpr int kReward = 5;
  if (std::exchange(isGameComplete, true)) return;
  const int level = Prefs::CurrentLevel(), unlocked = Prefs::UnlockedLevel();
  kivora::NetworkStatsSender::instance->SubmitScore(unlocked + 1, true);
  Log("Level complete ", level, "/", unlocked);
  if (Prefs::Road().Solve(level)) framework::KivoraEvents::AddCurrencyToUnlockGames(kReward);
  After(kUntilDialog, [] {
    DialogController::instance->ShowDialog(DialogType::Win, DialogShow::REPLACE_CURRENT);
    Sound::instance->Play(Sound::Win);
  });
}

void MainController::OnPauseClick() {
  PlayClick();
  DialogController::instance->ShowDialog(DialogType::Pause, DialogShow::REPLACE_CURRENT);
}

void MainController::OnShareClick() {
  App& app = App::Current();
  app.device->SharePicture(app.screen->Capture().ToPng(), "");
}

// --- A friend ---

void SocialRegion::OnSocialClick() {
  PlayClick();
  ShowPanel();
}

void SocialRegion::ShowPanel() {
  if (!std::exchange(isShowing, true)) Slide(panelIn, Ease::kOutCubic);
}
void SocialRegion::HidePanel() {
  if (std::exchange(isShowing, false)) Slide(panelOut, Ease::kInCubic);
}

void SocialRegion::Slide(const Ref<Object>& to, Ease ease) {
  constexpr float kSeconds = 0.22f;
  Ref<Group> shade = overlay->Get<Group>();
  Tween::StopAll(panel);
  Tween::MoveTo(panel, to->Position(), kSeconds)->With(ease);
  overlay->SetActive(true);
  shade->takesTouches = isShowing;
  Tween::StopAll(shade);
  Tween::FadeTo(shade, float(isShowing), kSeconds)->Then([this] { overlay->SetActive(isShowing); });
}

// The picture is taken when the panel has left it.
void SocialRegion::OnAskFriendClick() {
  constexpr float kUntilGone = 0.35f;
  PlayClick();
  HidePanel();
  After(kUntilGone, [] { MainController::Current()->OnShareClick(); });
}

bool SocialRegion::OnBackKey() {
  if (!isShowing) return false;
  HidePanel();
  return true;
}

// --- Dialogs ---

void HowToPlayButton::OnHowToPlayClick() {
  PlayClick();
  DialogController::instance->ShowDialog(DialogType::HowtoPlay, DialogShow::REPLACE_CURRENT);
}

void RewardedVideoDialog::SetAmount(int amount) {
  amount_ = amount;
  amountText->text = Join("x", amount);
  messageText->text = Replaced(messageText->text, "{0}", Join(amount));
}

void RewardedVideoDialog::OnDialogCompleteClosed() { Prefs::PayOwed(amount_); }

void WinDialog::Show() {
  levelName->text = Join("LEVEL ", Prefs::CurrentLevel() + 1);
  if (Prefs::CurrentLevel() >= Prefs::Road().Last()) nextLabel->text = "Back";
  Dialog::Show();
}

void WinDialog::Leave(bool goesOn) {
  if (!IsShowing()) return;
  goesOn_ = goesOn;
  OnCloseClick();
}

void WinDialog::OnDialogCompleteClosed() {
  CUtils::ShowInterstitialAd();
  const int level = Prefs::CurrentLevel();
  if (!goesOn_ || level >= Prefs::Road().Last()) return CUtils::LoadScene(SceneNumber::kMap, true);
  Prefs::SetCurrentLevel(level + 1);
  CUtils::LoadScene(SceneNumber::kPlay, true);
}

REGISTER_RECORD(GameConfig, interstitialAdPeriod, rewardedVideoPeriod, rewardedVideoAmount, androidPackageID,
                facebookPageID, hintCost, pickBoxCost, extraWordTarget, extraWordAward,
                isRightToLeftLanguage);
REGISTER(ConfigController, config);
REGISTER(HomeController, OnClick, OnVideoWatched);
REGISTER(MapController, levels, OnBackClick);
REGISTER(MainController, levelText, hintCostText, pickBoxCostText, hand, OnPauseClick, OnShareClick);
REGISTER(SocialRegion, overlay, panel, panelIn, panelOut, OnSocialClick, ShowPanel, HidePanel,
         OnAskFriendClick);
REGISTER(HowToPlayButton, OnHowToPlayClick);
REGISTER(RewardedVideoDialog, amountText, messageText);
REGISTER(WinDialog, levelName, nextLabel, NextClick, MenuClick);

}  // namespace words
