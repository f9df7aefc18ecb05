#include "games/match3/board/run.h"

#include "games/match3/configure.h"
#include "games/match3/saved.h"
#include "games/match3/screens/level_timer.h"
#include "games/match3/screens/tutorial.h"
#include "hub_services/ads/ads.h"
#include "hub_services/analytics/network_stats_sender.h"

namespace duvovorarevuvuvi {
namespace {

void Open(const Ref<PopupOpener>& popup) {
  if (popup) popup->OpenPopup();
}

}  // namespace

// --- The start ---

void Board::OnStart() {
  const Ref<LevelLoader> loader = LevelLoader::instance;
  if (loader->row == 0) loader->LoadLevel(loader->level == 0);  // this scene is the first one
  if (loader->row == 0) return Transition::LoadLevel("Map");    // the file is broken
  scoreItem = Configure::instance->scoreItem;
  finishedScoreItem = Configure::instance->finishedScoreItem;
  bestScore = GameData::instance->GetLevelScore(loader->level);
  GenerateBoard(*loader, Dice());
  BeginBooster();
  GenerateNoMatches();
  Run(StartTargetPopup());
}

// What the player took along. A piece for it may be missing; then it is kept.
void Board::BeginBooster() {
  const Ref<Configure> chosen = Configure::instance;
  const Ref<GameData> stock = GameData::instance;
  const auto place = [&](bool& isChosen, void (Item::*change)()) {
    if (!std::exchange(isChosen, false)) return false;
    Pieces cookies = GetListItems();
    std::erase_if(cookies, [](const Item* item) { return !item->IsCookie() || !item->Movable(); });
    if (cookies.empty()) return false;
    (Dice().Pick(cookies)->*change)();
    return true;
  };
  if (chosen->beginFiveMoves) {  // until its popup has told
    stock->SaveBeginFiveMoves(stock->GetBeginFiveMoves() - 1);
    moveLeft += chosen->plusMoves;
  }
  if (place(chosen->beginRainbow, &Item::ChangeToRainbow)) {
    stock->SaveBeginRainbow(stock->GetBeginRainbow() - 1);
  }
  if (place(chosen->beginBombBreaker, &Item::ChangeToBombBreaker)) {
    stock->SaveBeginBombBreaker(stock->GetBeginBombBreaker() - 1);
  }
}

Routine Board::StartTargetPopup() {
  state = GAME_STATE::OPENING_POPUP;
  co_await Seconds(0.5);
  AudioManager::instance->PopupTargetAudio();
  Open(targetPopup);
  co_await Glance(1);
  Popup::Close("TargetPopup(Clone)");
  co_await Seconds(0.5);
  state = GAME_STATE::WAITING_USER_SWAP;
  if (!Teach()) Hint();
  if (std::exchange(Configure::instance->beginFiveMoves, false)) {
    Open(plus5MovesPopup);
    co_await Seconds(1);
    Popup::Close("Plus5MovesPopup(Clone)");
  }
}

void Board::TargetPopup() {
  if (IsSettled()) Run(StartTargetPopup());
}

bool Board::Teach() {
  const Ref<Help> help = Help::instance;
  return help && help->help && help->Show();
}

// --- The end of a turn ---

bool Board::IsSettled() const {
  return state == GAME_STATE::WAITING_USER_SWAP && !lockSwap() && matching == 0;
}

void Board::EndTurn() {
  if (IsLevelCompleted()) {
    KeepWin();
    if (moveLeft > 0) Run(PreWinAutoPlay());
    else Win();
  } else if (moveLeft > 0) {
    if (Teach()) return;  // its words are not to be covered by praise
    Hint();
    if (dropTime >= Configure::instance->encouragingPopup) ShowInspiringPopup();
  } else {
    Lose();
  }
}

// As soon as the last goal is met, whatever happens while pieces still fall and the moves that are left play
// themselves. A level that is won costs no life.
void Board::KeepWin() {
  SaveLevelInfo();
  if (std::exchange(isWon_, true)) return;
  const Ref<Configure> configure = Configure::instance;
  configure->life = std::min(configure->life + 1, configure->maxLife);
  configure->SaveLifeInfo();
}

void Board::Win() {
  state = GAME_STATE::OPENING_POPUP;
  SaveLevelInfo();
  AudioManager::instance->PopupWinAudio();
  const int level = LevelLoader::instance->level;
  TimeTracker::instance->StopTimerAndLogLevel(level);
  kivora::NetworkStatsSender::instance->SubmitScore(level, true);
  Open(winPopup);
}

void Board::Lose() {
  state = GAME_STATE::OPENING_POPUP;
  Open(losePopup);
  AudioManager::instance->PopupLoseAudio();
  ShowAds();
}

void Board::KeepPlaying(int moves) {
  moveLeft = moves;
  state = GAME_STATE::WAITING_USER_SWAP;
  Hint();
}

int Board::Stars() const {
  return int(
      std::ranges::count_if(LevelLoader::instance->scoreStar, [&](int wanted) { return score >= wanted; }));
}

// The bonus grows with the stars: called again with a better score, it pays the rest.
void Board::SaveLevelInfo() {
  const Ref<LevelLoader> loader = LevelLoader::instance;
  const Ref<GameData> saved = GameData::instance;
  const Ref<Configure> configure = Configure::instance;
  star = Stars();
  saved->SaveLevelStatistics(loader->level, score, star);
  if (saved->GetOpendedLevel() == loader->level && loader->level < configure->maxLevel) {
    saved->SaveOpendedLevel(loader->level + 1);
  }
  const int bonus =
      std::array{0, configure->bonus1Star, configure->bonus2Star, configure->bonus3Star}[size_t(star)];
  saved->SavePlayerCoin(saved->GetPlayerCoin() + bonus - std::exchange(paidBonus_, bonus));
}

void Board::ShowAds() {
  After(0.1, [] { kivora::ads::ShowInterstitial(); });
}

// --- Praise ---

void Board::ShowInspiringPopup() {
  struct Praise {
    const Ref<PopupOpener>& popup;
    const char* name;
    void (AudioManager::*sound)();
  };
  const std::array praises = {Praise{amazingPopup, "AmazingPopup(Clone)", &AudioManager::amazingAudio},
                              Praise{excellentPopup, "ExcellentPopup(Clone)", &AudioManager::exellentAudio},
                              Praise{greatPopup, "GreatPopup(Clone)", &AudioManager::greatAudio}};
  if (showingInspiringPopup) return;
  const Praise& praise = Dice().Pick(praises);
  Run(InspiringPopup(praise.popup, praise.name));
  Hear(praise.sound);
}

Routine Board::InspiringPopup(Ref<PopupOpener> popup, std::string name) {
  showingInspiringPopup = true;
  Open(popup);
  co_await Seconds(1);
  Popup::Close(name);
  co_await Seconds(1);
  showingInspiringPopup = false;
}

REGISTER(Board, UITarget, UITop, targetPopup, completedPopup, winPopup, losePopup, noMatchesPopup,
         plus5MovesPopup, amazingPopup, excellentPopup, greatPopup, burst, blast, stripe, shimmer, crumbs,
         goldStar, outlines, borderPosition, TargetPopup);

}  // namespace duvovorarevuvuvi
