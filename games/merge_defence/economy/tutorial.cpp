#include "games/merge_defence/economy/tutorial.h"

#include <sstream>

#include "games/merge_defence/battle/enemies.h"
#include "games/merge_defence/battle/game_manager.h"
#include "games/merge_defence/economy/boosts.h"
#include "games/merge_defence/economy/shop.h"
#include "games/merge_defence/hud.h"

namespace cardefender {

constexpr Amount kFirstCoins{1000};  // enough for the purchases that are taught

void TutorialManager::ExecuteTutorial(TutorialId id) {
  if (id == _TutorialId || _TutorialId == TutorialId::HowToPlayGame) return;
  if (running_) running_->Stop();  // a hint gives way to another
  DisableHand();
  _TutorialId = id;
  if (id == TutorialId::HowToTouchItemBack) return;
  running_ = Run(id == TutorialId::HowToPlayGame ? HowToPlayGame() : Single(id));
}

void TutorialManager::OnCompletedTutorial() {
  if (_TutorialId == TutorialId::HowToPlayGame) return Skip();
  if (running_) running_->Stop();
  DisableHand();
  Finish();
}

Routine TutorialManager::Single(TutorialId id) {
  if (id == TutorialId::HowToTouchBox) co_await HowToTouchBox(Mode::kHint);
  if (id == TutorialId::HowToMerge) co_await HowToMerge(Mode::kHint);
  if (id == TutorialId::HowToSpeedUp) {
    const Lesson speedUp = SpeedUpLesson();
    co_await HowToBuy(speedUp);
    Lock(false, false);
  }
  _TutorialId = TutorialId::None;
}

Routine TutorialManager::HowToPlayGame() {
  Lock(true, true);
  if (player->Coins < kFirstCoins) {
    player->Coins = Amount();  // who begins anew gets no more than the first time
    GiveCoins(kFirstCoins);
  }
  co_await Speak("Text_description_welcome_racer Text_description_racing");
  co_await HowToTouchBox(Mode::kLesson);
  co_await HowToTouchBox(Mode::kLesson);
  co_await HowToMerge(Mode::kLesson);
  co_await Speak("Text_description_racing_II");
  co_await Speak("Text_description_tutorial_upgrade");
  const Lesson upgrade = UpgradeLesson(), speedUp = SpeedUpLesson();
  co_await HowToBuy(upgrade);
  co_await Speak("Text_description_tutorial_speed_up");
  co_await HowToBuy(speedUp);
  co_await Speak("Text_description_tutorial_start_game");
  co_await HowToTouchBox(Mode::kLesson);
  Finish();
}

TutorialManager::Lesson TutorialManager::UpgradeLesson() {
  return {[] { return UIGameManager::InstanceAwake()->GetPositionShopButton(); },
          [] { return ShopManager::InstanceAwake()->IsEnable(); },
          [] {
            if (player->Coins < kFirstCoins) GiveCoins(kFirstCoins);
          },
          [] { return ShopManager::InstanceAwake()->GetPositionUpgradeItems(); }};
}

TutorialManager::Lesson TutorialManager::SpeedUpLesson() {
  return {[] { return UIGameManager::InstanceAwake()->GetPositionSpeedUpButton(); },
          [] { return SpeedUpManager::InstanceAwake()->IsEnable(); },
          [] {
            if (player->Diamonds < GameConfig::_DiamondBuySpeedUp)
              player->Diamonds += GameConfig::_DiamondBuySpeedUp;
            PostActionEvent(ActionID::RefreshUIDiamonds);
          },
          [] { return SpeedUpManager::InstanceAwake()->GetPositionSpeedUpWithDiamonds(); }};
}

void TutorialManager::Finish() {
  Lock(false, false);
  player->TutorialId.Set(int(_TutorialId), 1);
  if (auto enemies = EnemyManager::InstanceAwake(); enemies && _TutorialId == TutorialId::HowToPlayGame)
    enemies->isReady = true;
  _TutorialId = TutorialId::None;
}

// Whoever knows the game gets straight to it, with what the lessons would have given him.
void TutorialManager::Skip() {
  auto game = GameManager::InstanceAwake();
  const bool isFirstTime = _TutorialId == TutorialId::HowToPlayGame;
  for (size_t i = game->Nodes().size(); isFirstTime && i < 3; ++i) game->SetBoxReward(1);
  for (const Ref<Task>& task : {running_, message_}) {
    if (task) task->Stop();
  }
  DisableHand();
  board->takesTouches = false;
  Tween::StopAll(board);
  Tween::FadeTo(board, 0, Durations::DurationScale)->Then([this] { board->object->SetActive(false); });
  Finish();
}

// --- Lessons ---

Routine TutorialManager::Calm() {
  for (int i = 0; i < 2; ++i) {
    co_await Until([] { return !IsDialogOpen(); });
    if (i == 0) co_await Seconds(0.5);
  }
}

Routine TutorialManager::Tap() {
  co_await Until([] { return Touches().WentDown(); });
}

// Also when a window opens by itself: the hand would lie over it.
Routine TutorialManager::HintSeen() {
  co_await Until([] { return Touches().WentDown() || IsDialogOpen(); });
}

Routine TutorialManager::Done(TutorialId step) {
  done_ = TutorialId::None;
  co_await Until([this, step] { return done_ == step; });
}

Routine TutorialManager::HowToTouchBox(Mode mode) {
  co_await Calm();
  auto game = GameManager::InstanceAwake();
  auto hud = UIGameManager::InstanceAwake();
  const bool isLesson = mode == Mode::kLesson;
  const std::optional<Vec2> box = isLesson ? std::nullopt : game->GetPositionBusyItemNode();
  if (!box && !(game->IsFreeIndexGrid() && hud->CanBuy())) co_return;
  if (box) SetHandPress([box] { return *box; });
  else SetHandPress([hud] { return hud->GetPositionTouchBox(); }, true);  // the banner lies close below
  if (isLesson) {
    co_await Done(TutorialId::HowToTouchBox);
    DisableHand();
    co_await Seconds(0.25);  // it has just landed
    game->ForceUnlockAllBoxes();
  } else {
    co_await HintSeen();
  }
  DisableHand();
}

Routine TutorialManager::HowToMerge(Mode mode) {
  co_await Calm();
  auto game = GameManager::InstanceAwake();
  game->ForceUnlockAllBoxes();
  if (game->GetRandomFreeToUseItemNode().empty()) co_return;
  SetHandMoving(
      [game] { return Touches().IsDown() ? std::vector<Vec2>() : game->GetRandomFreeToUseItemNode(); });
  if (mode == Mode::kLesson) {
    Lock(true, false);
    co_await Done(TutorialId::HowToMerge);
    Lock(true, true);
  } else {
    co_await HintSeen();
  }
  DisableHand();
}

Routine TutorialManager::HowToBuy(Lesson lesson) {
  co_await Calm();
  Lock(false, false);
  SetHandPress(lesson.key);
  co_await Until([] { return Touches().WentDown() && !IsDialogOpen(); });
  co_await Until([] { return !Touches().IsDown(); });  // keys answer when they are let go
  co_await Seconds(0.3);
  if (lesson.isOpen()) {
    lesson.topUp();
    SetHandPress(lesson.price);
    co_await Until([&] { return Touches().WentDown() || !lesson.isOpen(); });
  }
  DisableHand();
  Lock(true, true);
}

void TutorialManager::ExecuteMessage(const std::string& texts) {
  const bool isBusy = _TutorialId == TutorialId::HowToPlayGame || (message_ && message_->IsRunning());
  if (!isBusy) message_ = Run(Message(texts));
}

Routine TutorialManager::Message(std::string texts) {
  Lock(true, true);
  co_await Speak(texts.c_str());
  Lock(false, false);
}

Routine TutorialManager::Speak(const char* texts) {
  constexpr float kFade = Durations::DurationFade, kScale = Durations::DurationScale;
  constexpr double kMouth = 0.14, kLooksOn = 1;
  co_await Calm();
  board->takesTouches = true;
  board->object->SetActive(true);
  board->alpha = 0;
  Tween::FadeTo(board, 1, kFade);
  character->SetLocalScale(0);
  speech->alpha = 0;
  co_await Seconds(kFade);
  Tween::ScaleTo(character, 1, kScale)->With(Ease::kOutBack);
  const double speaks = Time().now + kLooksOn;  // or when it is touched
  co_await Until([speaks] { return Time().now >= speaks || Touches().WentDown(); });
  std::istringstream names(texts);
  for (std::string name; names >> name;) {
    _TextMessageDisplay->text = Say(name);
    PlayAudioSound(SoundId::ItemTouchTalk);
    Tween::FadeTo(speech, 1, kScale);
    for (int i = 0; i < 4; ++i) {
      face->sprite = i % 2 == 0 ? talking : calm;
      co_await Seconds(kMouth);
    }
    co_await Tap();
    Tween::FadeTo(speech, 0, kScale);
    co_await Seconds(kScale);
  }
  Tween::FadeTo(board, 0, kScale);
  co_await Seconds(kScale);
  board->object->SetActive(false);
}

void TutorialManager::Lock(bool buttons, bool grid) {
  PostActionEvent(ActionID::SetStateInteractUI, !buttons);
  PostActionEvent(ActionID::SetStateInteractGame, !grid);
}

// --- Hints ---

void TutorialManager::OnStart() { idleSince_ = Time().now; }

void TutorialManager::OnFrame() {
  if (Touches().IsDown() || IsRunning() || IsDialogOpen()) idleSince_ = Time().now;
  if (!IsAutoTutorials || Time().now - idleSince_ < _TimeForRecallBack) return;
  idleSince_ = Time().now;
  Hint();
}

// One time in four there is none. On a full grid only a merge helps.
void TutorialManager::Hint() {
  const int kind = Dice().Below(4);
  if (kind == 0) return;
  auto game = GameManager::InstanceAwake();
  const bool isMerge = kind == 1 || !(game->IsFreeIndexGrid() || game->GetPositionBusyItemNode());
  ExecuteTutorial(isMerge ? TutorialId::HowToMerge : TutorialId::HowToTouchBox);
}

// --- The hand ---

void TutorialManager::SetHandPress(std::function<Vec2()> place, bool fromAbove) {
  SetHand([place = std::move(place)] { return std::vector{place()}; }, fromAbove ? 180 : 0);
  Tween::ScaleTo(_TransformHand, 0.85f, 0.4f)->With(Ease::kInOutSine)->Repeat(-1, true);
}

void TutorialManager::SetHandMoving(Shown way) {
  SetHand(std::move(way));
  Tween::Value(_TransformHand, 0, 1, Durations::DurationMovingHand, [this](float part) { handWay_ = part; })
      ->With(Ease::kInOutSine)
      ->Repeat(-1);
}

void TutorialManager::SetHand(Shown shown, float angle) {
  DisableHand();
  handShows_ = std::move(shown);
  handWay_ = 0;
  isHandOnPanel_ = IsDialogOpen();
  _TransformHand->SetLocalAngle(angle);
  _TransformHand->SetLocalScale(1);
}

void TutorialManager::OnLateFrame() {
  if (!handShows_) return;
  const std::vector<Vec2> ends = handShows_();
  const bool isCovered = IsDialogOpen() != isHandOnPanel_ || board->object->IsActive();
  _TransformHand->SetActive(!ends.empty() && !isCovered);
  if (!ends.empty()) _TransformHand->SetPosition(Mix(ends.front(), ends.back(), handWay_));
}

void TutorialManager::DisableHand() {
  handShows_ = nullptr;
  Tween::StopAll(_TransformHand);
  _TransformHand->SetActive(false);
}

REGISTER(TutorialManager, IsAutoTutorials, _TimeForRecallBack, _TransformHand, board, character, speech,
         _TextMessageDisplay, face, calm, talking, ExecuteTutorial, OnCompletedTutorial, ExecuteMessage,
         Skip);

}  // namespace cardefender
