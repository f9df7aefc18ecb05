#include "games/number_merge/screens/board.h"

#include <algorithm>

#include "engine/motion/tween.h"
#include "engine/ui/image.h"
#include "engine/ui/widgets.h"
#include "framework/wide_layout.h"
#include "games/number_merge/ads.h"
#include "games/number_merge/game_manager.h"
#include "games/number_merge/run.h"
#include "games/number_merge/screens/chain_glow.h"
#include "games/number_merge/screens/revive.h"
#include "games/number_merge/screens/shop.h"
#include "games/number_merge/sounds.h"
#include "hub_services/ads/ads.h"

namespace mergeblock {

namespace {
constexpr float UpdateLevelTimes = 0.5f;  // seconds

// How much of the player's level is done, 0..1.
float LevelShare() {
  const std::optional<LevelData> level = GameStaticDataManager::GetLevelDataBaseIndex(player->Level);
  return level && level->Exp > 0 ? std::min(1.0f, float(player->Exp) / float(level->Exp)) : 1;
}

}  // namespace

// --- The page ---

void UIGameRun::OnCreate() {
  curLevelText = Part<Text>("Anchors_Up/Level/Text_LevelNow");
  nextLevelText = Part<Text>("Anchors_Up/Level/Text_LevelNext");
  levelBar = Part<Image>("Anchors_Up/Level/Image_ProgressBar");
  maxScoreText = Part<Text>("Anchors_Up/Text_MaxScore");
  curScoreText = Part<Text>("Anchors_Up/Text_Score");
  tokenText = Part<Text>("Anchors_UpRight/Diamond/Text_Num");
  freeTimeText = Part<Text>("Anchors_UpRight/Button_FreeDiamond/Text_Time");
  diamondIcon = Part("Anchors_UpRight/Diamond/Static_Image_Diamond");
  MergeFrame = Part("Anchors_Center/Seen/MergeFrame");
  GainFrame = Part("Anchors_Center/Seen/GainFrame");
  CardFrame = Part("Anchors_Center/CardFrame");
  MergeEffectFrame = Part("Anchors_Center/MergeEffectFrame");
  glow = Part<ChainGlow>("Anchors_Center/Glow");
  auto tool = [&](bool GameManager::*isArmed, int price, const char* path) {
    return Tool{isArmed, price, Part(path), Part(path)->Child("Button_Image")->Get<Animation>()};
  };
  hammer = tool(&GameManager::isHammer, GameStaticData::HammerPrice, "Anchors_Right/Button_Hammer");
  rainbow = tool(&GameManager::isRainbow, GameStaticData::RainbowPrice, "Anchors_Right/Button_Rainbow");

  Bind("Anchors_Right/Button_Hammer", [this] { Arm(hammer); });
  Bind("Anchors_Right/Button_Rainbow", [this] { Arm(rainbow); });
  Bind("Anchors_Right/Button_FillUp", [this] { FillTray(); });
  Bind("Anchors_Up/Button_Pause", [this] { PauseGame(); });
  Bind("Anchors_Center/Button_Delect", [this] { DeleteCard(); });
  Bind("Anchors_UpRight/Diamond/Button_Buy", [] { Pages().ShowPage<UIGameShop>(); });
  Bind("Anchors_UpRight/Button_FreeDiamond", &WatchForToken);
}

void UIGameRun::OnOpen() {
  StopMove();
  GameManager& game = Game();
  game.ClearBoard();
  game.curToken.Show(player->GameToken);
  game.updateScore.Show(game.curScore);
  highestSeen_ = game.curMaxNumber;
  hasNewLevel_ = hasNewNumber_ = false;
  maxScoreText->text = InFull(player->MaxGameScore);
  maxScoreText->object->SetActive(player->MaxGameScore > 0);
  freeTimeText->text = "";
  Part("Anchors_Center/Button_Delect")->SetActive(*GameLogic::isDebug);
  SetLevelInfo();

  game.mergeItemCtrls.resize(game.columns.size());
  for (int column = 0; column < int(game.columns.size()); ++column) {
    for (int line = 0; line < GameStaticData::MergeLine; ++line) CreateBlock({column, line}, line);
  }
  for (size_t i = 0; i < game.cards.size(); ++i) CreateCard(i);
  Begin(OpenBoard());
}

void UIGameRun::OnTick() {
  if (std::exchange(isWide_, IsWideWindow()) != isWide_) SurplusCardReplace();
  Game().updateScore.Tick(curScoreText);
  Game().curToken.Tick(tokenText);
  ShowWhatCanBeUsed();
}

void UIGameRun::StopMove() {
  StopRoutines();
  glow->Show({});
  for (const Tool& tool : {hammer, rainbow}) {
    if (Game().*tool.isArmed) LayDown(tool);
  }
}

void UIGameRun::Hide() {
  StopMove();
  BaseUIPage::Hide();
}

bool UIGameRun::OnBack() {
  for (const Tool& tool : {hammer, rainbow}) {
    if (!(Game().*tool.isArmed)) continue;
    Arm(tool);
    return true;
  }
  return false;
}

void UIGameRun::SetLevelInfo() {
  curLevelText->text = std::to_string(player->Level);
  nextLevelText->text = std::to_string(player->Level + 1);
  Tween::StopAll(levelBar);
  levelBar->fill = LevelShare();
}

// --- Experience ---

void UIGameRun::ShowExperience(int gain) {
  const bool isLevelUp = Game().GainExperience(gain);
  SetUpdataLevel(isLevelUp ? 1 : LevelShare());
  if (!isLevelUp) return;
  hasNewLevel_ = true;
  Run(ShowNewLevel());
}

void UIGameRun::SetUpdataLevel(float value) {
  if (value > levelBar->fill) Tween::FillTo(levelBar, value, UpdateLevelTimes)->With(Ease::kLinear);
  else levelBar->fill = value;
}

Routine UIGameRun::ShowNewLevel() {
  co_await Seconds(UpdateLevelTimes);
  SetLevelInfo();
}

// --- The end of a round ---

void UIGameRun::OpenRevive() {
  Log("Failed. OpenRevive");
  kivora::ads::ShowInterstitial();
  PlaySound(SoundManage::Failure);
  GameManager& game = Game();
  game.isFinish = true;
  Saved().Together([&] {
    game.SaveMove();
    game.SaveRecords();
    Saved().SaveData("HaveGame", 0);
  });
  if ((game.ReviveCount >= 1 || *GameLogic::isDebug) && game.gameType == GameType::kNormal)
    return Pages().ShowPage<UIGameResurrection>();
  GameManager::RenewAfter(game.lastInterstitialDate, GameStaticData::AgainInterstitialInterval);
  GameSdkManager::Instance()->SDKCallBack("Interstitial Result");
}

}  // namespace mergeblock
