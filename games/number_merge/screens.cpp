#include "games/number_merge/screens.h"

#include <algorithm>

#include "engine/draw/screen.h"
#include "engine/ui/widgets.h"
#include "games/number_merge/ads.h"
#include "games/number_merge/board_page.h"
#include "games/number_merge/effects.h"
#include "games/number_merge/photo.h"
#include "games/number_merge/run.h"
#include "games/number_merge/sounds.h"
#include "games/number_merge/timers.h"
#include "hub_services/ads/ads.h"

namespace mergeblock {

namespace {
constexpr float kPhotoSeconds = 0.3f;     // until a page stands still
constexpr float kCelebrationSeconds = 3;  // unless it is touched

void EnterState(GameStateEnum state) { GameStateManager::Instance()->EnterNextState(state); }
}  // namespace

float LevelShare() {
  const std::optional<LevelData> level = GameStaticDataManager::GetLevelDataBaseIndex(player->Level);
  return level && level->Exp > 0 ? std::min(1.0f, float(player->Exp) / float(level->Exp)) : 1;
}

void WatchForToken() {
  AdsControl::instance->ShowRewardedVideo([] {
    Game().ChangeToken(GameStaticData::FreeReward);
    Game().curToken.CountTo(player->GameToken);
  });
}

// --- Title ---

void UIGameStart::OnCreate() {
  tokenText = Part<Text>("Anchors_UpRight/Diamond/Text_Num");
  Bind("Anchors_Down/Button_Start", [] {
    Game().gameType = GameType::kNormal;
    EnterState(GameStateEnum::kRun);
  });
  Bind("Anchors_Down/Button_Settings", [] { Pages().ShowPage<UIGameSetting>(); });
  Bind("Anchors_Down/Button_Praise", &PlatformUtil::OnGoAppStore);
  Bind("Anchors_Down/Button_Share", &AdsControl::ShowFB);
  Bind("Anchors_UpLeft/Button_Rank", &PlatformUtil::OnShowRanking);
  for (const char* shop : {"Anchors_UpLeft/Button_Shop", "Anchors_UpRight/Diamond/Button_Buy"}) {
    Bind(shop, [] {
      PlatformUtil::OnCloseElect();
      Pages().ShowPage<UIGameShop>();
    });
  }
  Bind("Anchors_UpRight/Button_FreeDiamond", [] {
    PlatformUtil::OnTDEvent("观看赠送钻石视频");
    WatchForToken();
  });
  Delay(gameobject, kPhotoSeconds, [photo = Part<Image>("Photo")] { FillWithPhoto(photo); });
}

void UIGameStart::OnOpen() {
  Part("Anchors_Up/Score")->SetActive(player->MaxGameScore > 0);
  Part<Text>("Anchors_Up/Score/Text_Score")->text = Grouped(player->MaxGameScore);
  Part<Image>("Anchors_Up/MAX_Box/Image_Box")->sprite = NumberPicture(player->MaxNumber);
  Part<Text>("Anchors_UpRight/Button_FreeDiamond/Text_Time")->text = "";
  Part("Anchors_UpLeft/Button_Rank")->SetActive(false);
  Game().curToken.Show(player->GameToken);
  Refresh();
}

void UIGameStart::OnTick() { Game().curToken.Tick(tokenText); }

void UIGameStart::Refresh() {
  const Vec2 screen = App::Current().screen->Size();
  PlatformUtil::OnShowElect(int(screen.x) - 400, int(screen.y) / 2 - 200, 400, 400);
}

void UIGameStart::Hide() {
  PlatformUtil::OnCloseElect();
  BaseUIPage::Hide();
}

// --- Settings ---

namespace {

struct Switch {
  const char *key, *open, *close;  // the button that is seen while it is on, and while it is off
  void (SoundManage::*set)(bool);
};
constexpr Switch kSwitches[] = {
    {"SoundOpen", "Button_SoundOpen", "Button_SoundClose", &SoundManage::SetSoundOpen},
    {"MusicOpen", "Button_MusicOpen", "Button_MusicClose", &SoundManage::SetMusicOpen},
    {"ShockOpen", "Button_ShockOpen", "Button_ShockClose", &SoundManage::SetShockOpen}};

}  // namespace

void UIGameSetting::OnCreate() {
  Bind("BG/Button_Black", [] { Pages().ClosePage(); });
  for (const Switch& one : kSwitches) {
    auto turn = [this, &one](bool isOn) {
      Saved().SaveData(one.key, isOn ? 1 : 0);
      ((*SoundManage::Instance()).*one.set)(isOn);
      OnOpen();
    };
    Bind(one.open, [turn] { turn(false); });
    Bind(one.close, [turn] { turn(true); });
  }
}

void UIGameSetting::OnOpen() {
  for (const Switch& one : kSwitches) {
    const bool isOn = Saved().GetIntData(one.key) == 1;
    Part(one.open)->SetActive(isOn);
    Part(one.close)->SetActive(!isOn);
  }
}

bool UIGameSetting::OnBack() {
  Pages().ClosePage();
  return true;
}

// --- Tokens ---

void UIGameShop::OnCreate() {
  Bind("Static_Image_Bg/Button_Close", [this] { Close(); });
  Bind("Static_Image_Bg/Scroll View/Grid/GetCoins/Button_Buy", [] {
    AdsControl::instance->ShowRewardedVideo([] { UIGameReward::Pay(GameStaticData::FreeReward); });
  });
}

bool UIGameShop::OnBack() {
  Close();
  return true;
}

void UIGameReward::Pay(int tokens, std::function<void()> onOver) {
  Game().ChangeToken(tokens);
  Pages().ShowPage<UIGameReward>(tokens);
  if (onOver) Pages().GetPage<UIGameReward>()->onOver_ = std::move(onOver);
}

void UIGameReward::OnOpen() {
  CoverBalance();
  StopRoutines();
  Run(FlyDiamonds(data.number));
}

void UIGameReward::OnTick() {
  CoverBalance();
  Game().curToken.Tick(Part<Text>("Anchors_UpRight/Diamond/Text_Num"));
}

// Its balance lies over that of the page below, if that shows one.
void UIGameReward::CoverBalance() {
  const Ref<Object> below = Pages().GetTopPage()->gameobject->Child("Anchors_UpRight/Diamond");
  if (!below) return;
  const Ref<Object> balance = Part("Anchors_UpRight/Diamond");
  balance->SetPosition(below->Position());
  balance->SetLocalScale(below->LocalScale());
}

// One diamond for one token, four for any other number.
Routine UIGameReward::FlyDiamonds(int count) {
  const Vec3 aim = Part("Anchors_UpRight/Diamond")->Position();
  for (int i = 0; i < (count == 1 ? 1 : 4); ++i) {
    Entities().Create(New<DiamondCtrl>(), gameobject)->FlyTo(aim);
    co_await Seconds(0.1);
  }
  co_await Seconds(0.6);
  Game().curToken.CountTo(player->GameToken);
  co_await Seconds(0.4);
  Close();
  if (const auto onOver = std::exchange(onOver_, {})) onOver();
}

void UIGameMoreGems::OnCreate() {
  Bind("Static_Image_Bg/Button_WatchAds",
       [] { AdsControl::instance->ShowRewardedVideo(GameSdkManager::DoubleToken); });
  Bind("Static_Image_Bg/Button_Close", [this] { Refuse(); });
}

void UIGameMoreGems::OnOpen() {
  Part<Text>("Static_Image_Bg/Text_Num")->text = Join("+", Game().rewardDiamond);
}

void UIGameMoreGems::Refuse() {
  Game().rewardDiamond = 0;
  EnterState(GameStateEnum::kOver);
  Close();
}

bool UIGameMoreGems::OnBack() {
  Refuse();
  return true;
}

// --- Revive ---

void UIGameResurrection::OnCreate() {
  Bind("Static_Image_Bg/Button_WatchAds", [this] { WatchVideo(); });
  Bind("Static_Image_Bg/Button_FirstBuyRes", [this] { PayForRevive(GameStaticData::FirstRevivePrice); });
  Bind("Static_Image_Bg/Button_SecondBuyRes", [this] { PayForRevive(GameStaticData::SecondRevivePrice); });
  Bind("Static_Image_Bg/Button_Close", [this] { Refuse(); });
}

void UIGameResurrection::OnOpen() {
  const bool isFirst = Game().ReviveCount == GameStaticData::ReviveCount;
  Part("Static_Image_Bg/Button_WatchAds")->SetActive(isFirst);
  Part("Static_Image_Bg/Button_FirstBuyRes")->SetActive(isFirst);
  Part("Static_Image_Bg/Button_SecondBuyRes")->SetActive(!isFirst);
  Part("Static_Image_Bg/Button_Close")->SetActive(false);
  curTime = 0;
  Game().isRevice = true;
}

// The offer has no end; the way out shows after a moment, so that nobody leaves by mistake.
void UIGameResurrection::OnTick() {
  if (!Game().isRevice) return;
  curTime += Time().step;
  if (curTime >= GameStaticData::ReviceCloseTimes) Part("Static_Image_Bg/Button_Close")->SetActive(true);
}

void UIGameResurrection::WatchVideo() {
  if (!AdsControl::instance->GetRewardAvailable()) return;
  Log("Show Reward Video");
  AdsControl::instance->ShowRewardedVideo("");
  ReviveCallback();
}

void UIGameResurrection::PayForRevive(int price) {
  if (player->GameToken < price) return Pages().ShowPage<UIGameShop>();
  Game().ChangeToken(-price);
  Game().curToken.CountTo(player->GameToken);
  ReviveCallback();
}

void UIGameResurrection::ReviveCallback() {
  Close();
  GameManager& game = Game();
  --game.ReviveCount;
  game.isRevice = game.isFinish = false;
  Pages().GetPage<UIGameRun>()->SupplyCardFull();
  game.isDrag = true;
}

void UIGameResurrection::Refuse() {
  Game().isRevice = false;
  Close();
  AdsControl::instance->ShowAds();
  GameSdkManager::Instance()->SDKCallBack("Interstitial Result");
}

bool UIGameResurrection::OnBack() {
  if (Part("Static_Image_Bg/Button_Close")->IsActive()) Refuse();
  return true;
}

// --- Result ---

void UIGameResult::OnCreate() {
  Bind("Static_Image_Bg/Button_Home", [this] { Leave(int(GameStateEnum::kStart)); });
  Bind("Static_Image_Bg/Button_Continue", [this] { Leave(int(GameStateEnum::kRun)); });
  Bind("Static_Image_Bg/Button_Share", &AdsControl::ShowFB);
  Bind("Static_Image_Bg/Button_Like", &PlatformUtil::OnGoAppStore);
}

void UIGameResult::OnOpen() {
  Part<Text>("Static_Image_Bg/Text_Score")->text = Grouped(Game().curScore);
  Part<Text>("Static_Image_Bg/Text_Best")->text = Grouped(player->MaxGameScore);
  Part<Image>("Static_Image_Bg/Image_BiggestNumber")->sprite = NumberPicture(Game().curMaxNumber);
  StopRoutines();
  Run(TakeSharePhoto());
}

Routine UIGameResult::TakeSharePhoto() {
  co_await Seconds(kPhotoSeconds);
  FillWithPhoto(Part<Image>("Photo"));
  AskForRating();
}

// After the first round, and whenever a round passes a further mark.
void UIGameResult::AskForRating() {
  const int first = Saved().GetIntData("FirstStar");
  int mark = first == 0 ? player->MaxGameScore : 0;
  for (int score : {50000, 60000, 100000}) {
    if (first != 0 && score >= first && score < Game().curScore) mark = score;
  }
  if (mark == 0) return;
  Saved().SaveData("FirstStar", mark);
  Pages().ShowPage<UIGameEvaluate>();
}

void UIGameResult::Leave(int state) {
  Close();
  Game().ClearBoard();
  EnterState(GameStateEnum(state));
}

bool UIGameResult::OnBack() {
  Leave(int(GameStateEnum::kStart));
  return true;
}

void UIGameEvaluate::Show() {
  BaseUIPage::Show();
  gameobject->SetActive(false);
}

void UIGameEvaluate::OnCreate() {
  Bind("Static_Image_Bg/Star/Button_Ok", [this] {
    Close();
    PlatformUtil::OnGoAppStore();
  });
  Bind("Static_Image_Bg/Button_Close", [this] { Close(); });
}

// --- Good news ---

void Celebration::OnCreate() {
  Part<Button>("Scrim")->onClick.Add([this] { isSeen = true; });
}

void Celebration::OnOpen() {
  PlaySound(SoundManage::LevelUp);
  Fill();
  StopRoutines();
  Run(Celebrate());
}

Routine Celebration::Celebrate() {
  const Ref<UIAnimator> animator = gameobject->Get<UIAnimator>();
  co_await animator->Played("Enable");
  isSeen = false;
  const double end = Time().now + kCelebrationSeconds;
  while (!isSeen && Time().now < end) co_await NextFrame();
  OnSeen();
  co_await animator->Played("Disable");
  OnOver();
  Close();
}

void UIGameNewRecord::Fill() { Part<Text>("Text/Text_Score")->text = Grouped(player->MaxGameScore); }
void UIGameNewRecord::OnOver() { EnterState(GameStateEnum::kOver); }

void UIGameLevelUp::Fill() { Part<Text>("Level/Text_Level")->text = std::to_string(player->Level); }
// The first levels come fast, and in the middle of a round.
void UIGameLevelUp::OnSeen() {
  if (player->Level >= GameStaticData::InterstitialLevel &&
      GameManager::RenewAfter(Game().levelUpInterstitialDate, GameStaticData::LevelUpInterstitialInterval))
    kivora::ads::ShowInterstitial();
  GameSdkManager::Instance()->SDKCallBack("Interstitial LevelUp");
}

bool UIGameMaxBox::Celebrates(int number) {
  static constexpr int NewNumberList[] = {10, 15, 20, 25, 30, 35, 40, 45, 50};
  return number > player->MaxNumber &&
         std::find(std::begin(NewNumberList), std::end(NewNumberList), number) != std::end(NewNumberList);
}
void UIGameMaxBox::Fill() { Part<Image>("MaxBox/Image_Box")->sprite = NumberPicture(Game().curMaxNumber); }

// --- Small windows ---

void UIGamePause::OnCreate() {
  Bind("Button_Continue", [this] { Close(); });
  Bind("Button_Home", [this] {
    Close();
    EnterState(GameStateEnum::kStart);
  });
  Bind("Button_Reset", [this] { StartAgain(); });
}

void UIGamePause::StartAgain() {
  BreakOffMove();
  Game().SaveRecords();
  Saved().SaveData("HaveGame", 0);
  Close();
  EnterState(GameStateEnum::kRun);
}

bool UIGamePause::OnBack() {
  Close();
  return true;
}

void UIGameTips::OnCreate() {
  Bind("Static_Image", [this] { Close(); });
  Localization->onLanguageChanged.Add(Part<Text>("Text/Text_Tips"), [this] { OnOpen(); });
}
void UIGameTips::OnOpen() {
  const bool isKey = Localization->IsExist(data.text, Localization->languageDefault());
  Part<Text>("Text/Text_Tips")->text = isKey ? Localization->GetLocalizedString(data.text) : data.text;
}
bool UIGameTips::OnBack() {
  Close();
  return true;
}

void UIGameLoading::SetSliderValue(float value) { Part<Slider>("Slider")->Set(value); }

}  // namespace mergeblock
