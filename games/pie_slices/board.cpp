#include "games/pie_slices/board.h"

namespace slices {

namespace {

constexpr const char* kWay = "way";  // of the present piece, to a plate and back

void Vibrate(HapticTypes type) {
  if (Prefs::IsVibrateEnabled()) Vibration::instance->Haptic(type);
}

}  // namespace

bool Board::HasMove(const Turn& turn) const {
  return std::any_of(slots.begin(), slots.end(), [&](const Ref<Slot>& slot) { return slot->HasMove(turn); });
}

// --- The pieces to come ---

Turn Board::GetNewTurn() {
  return turns_.GetNewTurn([this](const Turn& turn) { return HasMove(turn); });
}

void Board::Deal() {
  currentTurn = GetNewTurn();
  nextTurn = GetNewTurn();
  ShowTurn();
}

Ref<Slice> Board::MakeSlice(const Turn& turn, const Ref<Object>& parent, bool waits) {
  const std::vector<Ref<Object>>& prefabs = waits && !nextPrefabs.empty() ? nextPrefabs : slicePrefabs;
  Ref<Slice> slice = prefabs.at(size_t(turn.type))->Copy(parent)->Get<Slice>();
  slice->ApplyAngle(turn.angle);
  slice->SetSprite(skin_);
  return slice;
}

void Board::ShowTurn() {
  constexpr float kGrowSeconds = 0.22f, kSlideSeconds = 0.3f;
  currentSlice = MakeSlice(currentTurn, centerTr);
  currentSlice->object->SetLocalScale(0);
  Tween::ScaleTo(currentSlice->object, 1, kGrowSeconds)->With(Ease::kOutBack, 1.4f);

  nextSlice = MakeSlice(nextTurn, comingUpTr, true);
  nextSlice->object->SetLocalScale(0.8f);
  nextSlice->object->SetAnchoredPosition({200, 0});
  Tween::MoveAnchoredTo(nextSlice->object, {0, 0}, kSlideSeconds)->With(Ease::kOutCubic);
}

void Board::MoveOn() {
  Ref<Object> leaving = nextSlice->object;
  Tween::ScaleTo(leaving, 0, 0.3f)->Then([leaving] { leaving->Destroy(); });
  currentTurn = nextTurn;
  nextTurn = GetNewTurn();
  ShowTurn();
}

// --- Laying a piece ---

void Board::Lay(const Ref<Slot>& slot) {
  if (flying_) flying_->Stop();
  flying_ = Run(Fly(slot));
}

// A piece that finds no room can be laid elsewhere at any moment, also on its way there or back.
Routine Board::Fly(Ref<Slot> slot) {
  constexpr float kFlySeconds = 0.2f;
  Play(touchClip);
  const bool fits = slot->HasMove(currentTurn);
  isFlying_ = fits;
  if (fits) Take(currentTurn, slot->isFilled);
  slot->anim->SetTrigger("onClick");
  const Ref<Object> piece = currentSlice->object;
  Tween::StopAll(piece, kWay);
  Tween::MoveTo(piece, slot->Inside()->Position(), kFlySeconds)->With(Ease::kInOutCubic)->Named(kWay);
  Tween::TurnTo(piece, 0, kFlySeconds)->Named(kWay);
  co_await Seconds(kFlySeconds);
  if (!fits) {
    BounceBack();
    co_return;
  }
  isFlying_ = false;

  Tween::FinishAll(currentSlice->object);
  Ref<Slice> slice = std::exchange(currentSlice, nullptr);
  slot->Receive(slice);
  slice->AddScoreEffect(slot->object->Parent());
  const bool hasBurst = CheckExplosion(slot);
  Play(hasBurst ? explosionClip : addToSlotClip);
  Vibrate(hasBurst ? HapticTypes::HeavyImpact : HapticTypes::LightImpact);
  onLaid(currentTurn.Count());
}

// With one full turn.
void Board::BounceBack() {
  constexpr float kSeconds = 0.35f;
  Play(cannotClip);
  const Ref<Object> piece = currentSlice->object;
  Tween::FinishAll(piece);
  Tween::MoveAnchoredTo(piece, {0, 0}, kSeconds)->With(Ease::kOutCubic)->Named(kWay);
  Tween::Value(piece, -360, 0, kSeconds, [piece](float angle) { piece->SetLocalAngle(angle); })->Named(kWay);
}

// --- Plates ---

// A full plate takes its two neighbours with it, a beat later.
bool Board::CheckExplosion(const Ref<Slot>& slot) {
  constexpr float kBeat = 0.12f;
  if (!slot->IsFull()) return false;
  const size_t count = slots.size();
  const size_t at = size_t(std::find(slots.begin(), slots.end(), slot) - slots.begin());
  const std::array bursting{slot, slots[(at + 1) % count], slots[(at + count - 1) % count]};
  for (const Ref<Slot>& one : bursting) {
    one->AddScoreEffect();
    one->Explode(one == slot ? 0 : kBeat);
  }
  return true;
}

void Board::PointOutWhatIsInTheWay() const {
  constexpr float kSwell = 0.3f, kSeconds = 0.55f, kLanded = 0.25f;
  for (const Ref<Slot>& slot : slots) {
    for (const Ref<Slice>& slice : slot->slices) {
      if (slice->angle < currentTurn.angle + currentTurn.Count() &&
          currentTurn.angle < slice->angle + int(slice->type) + 1)
        Tween::PunchScale(slice->object, {kSwell, kSwell}, kSeconds, 1)->After(kLanded);
    }
  }
}

void Board::BurstAll() {
  for (const Ref<Slot>& slot : slots) slot->Explode(0);
  Play(explosionClip);
  Vibrate(HapticTypes::HeavyImpact);
}

void Board::Clear() {
  if (flying_) flying_->Stop();
  isFlying_ = false;
  for (const Ref<Slot>& slot : slots) slot->Clear();
  for (Ref<Slice>* slice : {&currentSlice, &nextSlice}) {
    if (*slice) (*slice)->object->Destroy();
    *slice = nullptr;
  }
  turns_.Clear();
}

void Board::SetSliceSprite(const Ref<Sprite>& skin) {
  skin_ = skin;
  for (const Ref<Slot>& slot : slots) slot->SetSliceSprite(skin);
  for (const Ref<Slice>& slice : {currentSlice, nextSlice}) {
    if (slice) slice->SetSprite(skin);
  }
}

// --- Between two visits ---

SavedData Board::GetData() const {
  SavedData board{currentTurn, nextTurn, {}};
  for (const Ref<Slot>& slot : slots) board.slotDatas.push_back({slot->GetData()});
  return board;
}

void Board::SetData(const SavedData& board) {
  currentTurn = board.currentTurn;
  nextTurn = board.nextTurn;
  for (size_t i = 0; i < slots.size(); ++i) {
    const Ref<Slot>& slot = slots[i];
    slot->SetData(board.slotDatas[i].sliceDatas,
                  [&](const Turn& piece) { return MakeSlice(piece, slot->Inside()); });
  }
  ShowTurn();
}

REGISTER(Board, slots, slicePrefabs, nextPrefabs, centerTr, comingUpTr, touchClip, addToSlotClip,
         explosionClip, cannotClip, onLaid);

}  // namespace slices
