#include "games/number_merge/run.h"

#include "engine/device/desktop.h"
#include "games/number_merge/ads.h"
#include "games/number_merge/screens/board.h"
#include "games/number_merge/screens/good_news.h"
#include "games/number_merge/screens/more_diamonds.h"
#include "games/number_merge/screens/result.h"
#include "games/number_merge/screens/title.h"
#include "games/number_merge/sounds.h"

namespace mergeblock {

// --- The start of the game ---

void GameLogic::OnCreate() {
  isLeaving = false;
  hub->onReturnBegins.Add(this, &GameLogic::Leave);
}

void GameLogic::OnStart() {
  Time().framesPerSecond = 60;
  GameStaticDataManager::LoadData();
  GamePoolManager::LoadAllPrefabs();
  DynamicUISpriteManager::Instance()->LoadSprite();
  Saved().Init();
  GameSdkManager::Instance();
  FirstLogin();
  Game().GetGameData();
  SoundManage::Instance()->Init();
  InitLoad();
}

void GameLogic::FirstLogin() {
  if (Saved().GetIntData("FirstLogin") == 1) {
    Saved().SaveData("FirstLogin", 0);
    Guarded("the player's code", [] { Saved().SaveData("PlayerCode", App::Current().device->Id()); });
    Saved().SaveData("PlayerToken", GameStaticData::FirstTokens);
    Saved().SaveData("GiveToken", 1);
    Saved().SaveData("PlayerLevel", 1);
    Saved().SaveData("PlayerExp", 0);
    Saved().SaveData("PlayerMaxNumber", GameStaticData::InitNumberMax);
  }
  if (Saved().GetIntData("GiveToken") == 0) {  // a player of earlier days
    Saved().SaveData("PlayerToken", GameStaticData::FirstTokens);
    Saved().SaveData("GiveToken", 1);
  }
}

void GameLogic::InitLoad() {
  GameStateManager::Instance()->Init();
  PlatformUtil::OnTDLevel(player->Level);
  PlatformUtil::OnUploadGameCenter(GameStaticData::ScoreGameCenter, player->MaxGameScore);
  PlatformUtil::OnUploadGameCenter(GameStaticData::NumberGameCenter, player->MaxNumber);
}

void GameLogic::OnFrame() {
  GameStateManager::Instance()->UpdateState();
  Entities().Tick();
}
void GameLogic::OnPhysicsStep() { Entities().FixedTick(); }
void GameLogic::OnLateFrame() { Entities().LateTick(); }

void GameLogic::OnPause(bool pauseStatus) {
  if (std::exchange(*isStart, 1) != 0) GameStateManager::Instance()->OnAppPause(pauseStatus);
}

// The hub takes the scene away a moment later. Until then it stands still as it is.
void GameLogic::Leave() {
  isLeaving = true;
  Saved().Close();
  Pages().Leave();
  SetEnabled(false);
}

// --- States ---

std::shared_ptr<GameStateManager> GameStateManager::Instance() {
  static const PerApp<std::shared_ptr<GameStateManager>> theOne;
  if (!*theOne) theOne = std::make_shared<GameStateManager>();
  return *theOne;
}

void GameStateManager::Init() {
  stateDic = {{GameStateEnum::kStart, std::make_shared<GameStateStart>()},
              {GameStateEnum::kRun, std::make_shared<GameStateRun>()},
              {GameStateEnum::kOver, std::make_shared<GameStateOver>()}};
  curGameState = stateDic[GameStateEnum::kStart];
  curGameState->EnterState();
}

void GameStateManager::EnterNextState(GameStateEnum nextState) {
  auto next = stateDic.find(nextState);
  if (next == stateDic.end()) return;
  curGameState->ExitState();
  curGameState = next->second;
  curGameState->EnterState();
}

void GameStateManager::UpdateState() {
  if (curGameState) curGameState->UpdateState();
}

void GameStateManager::OnAppPause(bool pauseStatus) {
  if (curGameState) curGameState->OnAppPause(pauseStatus);
  if (pauseStatus) return;
  if (*GameLogic::fromType != FromType::kSDK) {
    GameManager::RenewAfter(Game().lastInterstitialDate, GameStaticData::AgainInterstitialInterval);
  }
  GameLogic::fromType = FromType::kNone;
}

void BreakOffMove() {
  if (Ref<UIGameRun> board = Pages().GetPage<UIGameRun>()) board->StopMove();
  Game().UndoMove();
}

void GameStateStart::EnterState() {
  BreakOffMove();
  Pages().ShowPage<UIGameStart>();
  if (Saved().GetIntData("GameCourse") == 1) DetectionSignIn_Gap();  // not before the first round
}

void GameStateRun::EnterState() {
  PlatformUtil::OnTDEvent("开始游戏");
  BreakOffMove();
  GameManager& game = Game();
  game.isFinish = game.isDrag = game.isHammer = game.isRainbow = game.isRevice = false;
  game.isRun = true;
  game.isCourse = Saved().GetIntData("GameCourse") == 0;
  game.CourseStep = game.isCourse ? 1 : 0;

  const std::optional<Round> round = game.isCourse ? std::nullopt : Saved().GetRound();
  game.Adopt(round.value_or(Round()));
  game.DrawDiamondStep(Dice());
  if (!round) {
    if (game.isCourse) game.DealLesson();
    else game.DealBoard(Dice());
    game.DealCards(Dice());
    game.SaveMove();
  }
  Pages().ShowPage<UIGameRun>();
}

void GameStateOver::EnterState() {
  GameManager& game = Game();
  game.isFinish = true;
  game.isRun = false;
  if (game.rewardDiamond >= 1) return Pages().ShowPage<UIGameMoreGems>();

  const bool isRecord = player->MaxGameScore < game.curScore;
  game.SaveRecords();
  if (isRecord) {
    player->MaxGameScore = game.curScore;
    PlatformUtil::OnUploadGameCenter(GameStaticData::ScoreGameCenter, game.curScore);
  }
  if (player->MaxNumber < game.curMaxNumber) {
    player->MaxNumber = game.curMaxNumber;
    PlatformUtil::OnUploadGameCenter(GameStaticData::NumberGameCenter, game.curMaxNumber);
  }
  if (isRecord) Pages().ShowPage<UIGameNewRecord>();
  else Pages().ShowPage<UIGameResult>();
}

REGISTER(GameLogic);

}  // namespace mergeblock
