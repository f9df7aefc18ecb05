// What happens on the board takes time: pieces shrink, fall, and set off more.
#include "games/match3/board/run.h"
#include "games/match3/configure.h"

namespace duvovorarevuvuvi {
namespace {
constexpr float kRest = 0.2f;  // seconds between two things that the player should tell apart
}

// --- Resolving ---

void Board::Work(Routine work) { Run(DestroyMatches(std::move(work))); }

Routine Board::DestroyMatches(Routine work) {
  ++matching;
  _lockSwap = true;
  co_await std::move(work);
  while (true) {
    co_await ResolveWaves();
    co_await Until([this] { return flyingItems == 0; });
    if (matching > 1) {  // another one goes on, and will end the turn
      --matching;
      co_return;
    }
    if (state != GAME_STATE::WAITING_USER_SWAP || IsDecided()) break;
    if (MoveGingerbread()) co_await Seconds(Configure::instance->swapTime + kRest);
    else if (GenerateGingerbread()) co_await Seconds(kRest);
    else break;
  }
  --matching;
  if (state == GAME_STATE::WAITING_USER_SWAP) EndTurn();
  co_await Seconds(kRest);
  if (matching == 0) _lockSwap = false;
}

Routine Board::ResolveWaves() {
  while (true) {
    DestroyRuns();
    co_await UntilDestroyed();
    Drop();
    co_await UntilDropped();
    if (GetMatches().empty() && !CollectCollectible()) co_return;
    ++Field::dropTime;
  }
}

bool Board::IsDecided() const { return moveLeft <= 0 || IsLevelCompleted(); }

Wait Board::UntilDestroyed() const {
  return Until([this] { return destroyingItems == 0; });
}
Wait Board::UntilDropped() const {
  return Until([this] { return droppingItems == 0; });
}

// --- One piece ---

void Board::Shrink(Item& item) {
  ++destroyingItems;
  StopFalling(item);
  Tween::StopAll(item.object);
  const Ref<Item> kept = &item;
  Tween::ScaleTo(item.object, 0, Configure::instance->destroyTime)
      ->With(Ease::kLinear)
      ->OnStart([kept] { kept->OnStartDestroy(); })
      ->Then([this, kept] {
        const Ref<Object> shown = kept->object;
        StopFalling(*kept);  // another work may have let it fall meanwhile
        kept->OnCompleteDestroy();
        --destroyingItems;
        shown->Destroy();
      });
}

void Board::StopFalling(Item& item) {
  if (std::exchange(item.dropping, false)) --droppingItems;
}

void Board::ResetDestroying(Item& item) {
  const Ref<Item> kept = &item;
  After(Configure::instance->destroyTime, [kept] {
    if (kept) kept->destroying = false;
  });
}

void Board::ChangeToBig(Item& item) {
  if (!std::exchange(item.changing, true)) Work(Grow(&item));
}

Routine Board::Grow(Ref<Item> item) {
  constexpr float kBig = 2.5f;
  Lift(*item, true);
  Tween::ScaleTo(item->object, kBig, Configure::instance->changingTime)->With(Ease::kLinear);
  co_await Seconds(Configure::instance->changingTime);
  item->Destroy(false);
}

// --- One after another ---

// While lists are being destroyed it is nobody's turn.
void Board::BeginList() {
  ++lists_;
  if (state == GAME_STATE::WAITING_USER_SWAP) state = GAME_STATE::DESTROYING_ITEMS;
}
void Board::EndList() {
  if (--lists_ == 0 && state == GAME_STATE::DESTROYING_ITEMS) state = GAME_STATE::WAITING_USER_SWAP;
}

void Board::DestroySameColorList(Items items) { Work(ClearColor(std::move(items))); }
void Board::DestroyChangingList(Items items) {
  for (const Ref<Item>& item : items) ShowEffect(shimmer, item->object->Position());
  Work(FireConverted(std::move(items)));
}
void Board::DoubleRainbowDestroy() { Work(DestroyWholeBoard()); }

Routine Board::ClearColor(Items items) {
  constexpr float kBetween = 0.1f;
  BeginList();
  co_await Seconds(kBetween);
  for (const Ref<Item>& item : items) {
    if (!item || item->destroying) continue;
    ShowEffect(shimmer, item->object->Position());
    item->Destroy(false);
    co_await Seconds(kBetween);
  }
  EndList();
}

Routine Board::FireConverted(Items items) {
  BeginList();
  co_await Seconds(0.5);
  for (const Ref<Item>& item : items) {
    if (!item || item->destroying) continue;
    item->Destroy(false);
    co_await UntilDestroyed();
    Drop();
    co_await UntilDropped();
  }
  EndList();
}

Routine Board::DestroyWholeBoard() {
  BeginList();
  for (int j = 0; j < column(); ++j) {
    for (Item* item : ColumnItems(j)) {
      if (item->IsCollectible()) continue;
      ShowEffect(shimmer, item->object->Position());
      item->Destroy(false);
    }
    co_await Seconds(kRest);
  }
  EndList();
}

// --- Hints, and a new deal ---

void Board::Hint() {
  if (state == GAME_STATE::NO_MATCHES_REGENERATING) return;  // the new deal brings its own
  HideHint();
  if (Configure::instance->showHint) hinting_ = Run(Hinting());
}

void Board::HideHint() {
  if (hinting_) hinting_->Stop();
  for (const Ref<Item>& item : hintItems) {
    if (!item) continue;
    Tween::StopAll(item->object, "HintAnimation");
    Tween::TurnTo(item->object, 0, kRest);
    Tween::ScaleTo(item->object, 1, kRest);
  }
  hintItems.clear();
}

Routine Board::Hinting() {
  constexpr float kShake = 1, kBetween = 1.5f, kSwing = 50, kGrowth = 0.15f;
  constexpr int kSwings = 5;
  const auto isSettled = [this] { return IsSettled(); };
  while (true) {
    co_await Until(isSettled);
    const Pieces found = FindHint();
    if (found.empty()) break;
    const Items shown(found.begin(), found.end());
    co_await Seconds(Configure::instance->hintDelay);
    co_await Until(isSettled);
    hintItems = shown;
    for (const Ref<Item>& item : shown) {
      Tween::StopAll(item->object, "PickUp");
      item->object->SetLocalScale(1);  // in the hand it is larger, and would stay so
      Tween::ShakeAngles(item->object, {0, 0, kSwing}, kShake, kSwings)->Named("HintAnimation");
      // Of a circle the turning is not seen.
      Tween::PunchScale(item->object, {kGrowth, kGrowth, 0}, kShake, 3)->Named("HintAnimation");
    }
    co_await Seconds(kBetween);
    hintItems.clear();
  }
  co_await DealAnew();
}

Routine Board::DealAnew() {
  constexpr float kSlide = 0.5f;
  const auto slideTo = [this](float x) { Tween::MoveLocalX(object, x, kSlide)->With(Ease::kOutBack); };
  state = GAME_STATE::NO_MATCHES_REGENERATING;
  _lockSwap = true;
  AudioManager::instance->PopupNoMatchesAudio();
  if (noMatchesPopup) noMatchesPopup->OpenPopup();
  co_await Seconds(1);
  Popup::Close("NoMatchesdPopup(Clone)");
  co_await Seconds(0.5);
  slideTo(-2 * Camera::Main()->Aspect() * Camera::Main()->HalfHeight());
  co_await Seconds(kSlide);
  const bool hasMove = NoMoveRegenerate();
  slideTo(0);
  co_await Seconds(kSlide);
  if (!hasMove) co_return Lose();  // nothing on this board can ever be swapped again
  state = GAME_STATE::WAITING_USER_SWAP;
  FindMatches();
}

}  // namespace duvovorarevuvuvi
