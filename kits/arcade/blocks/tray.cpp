#include "kits/arcade/blocks/tray.h"

#include "engine/draw/camera.h"
#include "kits/arcade/blocks/grid.h"
#include "kits/arcade/sounds_manager.h"

namespace arcade {

namespace {
constexpr int kWaitingOrder = 20, kDraggedOrder = 40;
}

// --- A piece ---

void Tetrimo::Build() {
  std::vector<Vec2> centers;
  Vec2 low{1e9f, 1e9f}, high = -low;
  for (const Block& one : shape_) {
    const Vec2 center = Grid::instance->layout.CenterOf(one.offset);
    centers.push_back(center);
    low = {std::min(low.x, center.x), std::min(low.y, center.y)};
    high = {std::max(high.x, center.x), std::max(high.y, center.y)};
  }
  for (size_t i = 0; i < centers.size(); ++i) {
    Ref<TetrimoPiece> piece = block->Copy(object)->Get<TetrimoPiece>();
    piece->object->SetLocalPosition(centers[i] - (low + high) / 2);
    piece->SetLook(TetrimoSpawner::instance->LookOf(shape_[i].content));
    blocks_.push_back(piece);
  }
}

void Tetrimo::SetLifted(bool lifted) {
  constexpr float kBelow = 0.14f;
  SetSortingOrder(lifted ? kDraggedOrder : kWaitingOrder);
  for (const Ref<Object>& shadow : std::exchange(shadows_, {})) shadow->Destroy();
  for (size_t i = 0; lifted && i < blocks_.size(); ++i) {
    shadows_.push_back(blockShadow->Copy(object));
    shadows_.back()->SetLocalPosition(blocks_[i]->object->LocalPosition() - Vec3(0, kBelow));
  }
}

std::vector<Vec2> Tetrimo::Centers() const {
  std::vector<Vec2> centers;
  for (const Ref<TetrimoPiece>& piece : blocks_) centers.push_back(piece->object->Position().xy());
  return centers;
}

float Tetrimo::HalfHeight() const {
  float lowest = 0;
  for (const Ref<TetrimoPiece>& piece : blocks_) lowest = std::min(lowest, piece->object->LocalPosition().y);
  return -lowest;
}

void Tetrimo::SetSortingOrder(int order) {
  for (const Ref<TetrimoPiece>& piece : blocks_) piece->sortingOrder = order;
}

void Tetrimo::Wait(const Piece& shape, const Ref<TetrimoSpawnPoint>& point, float scale) {
  shape_ = shape;
  assignedSpawnPoint = point;
  point->assignedTetrimo = this;
  waitingScale_ = scale;
  Build();
  SetSortingOrder(kWaitingOrder);
  object->SetPosition(point->object->Position());
  object->SetLocalScale(scale);
}

void Tetrimo::WaitOutside() {
  const float edge = Camera::Main()->VisibleWorld().Max().x;
  object->Move({edge + assignedSpawnPoint->area.x / 2 - object->Position().x, 0});
  isOutside_ = true;
}

float Tetrimo::HeightAboveFinger() const {
  constexpr float kClearance = 1.15f;  // so that the finger does not cover it
  return HalfHeight() + kClearance;
}

Vec3 Tetrimo::PlaceAboveFinger() const {
  const Vec2 finger = Touches().Pointer().World().xy();
  return Vec3(finger + Vec2{0, HeightAboveFinger()}, object->Position().z);
}

void Tetrimo::OnDrag() {
  isOutside_ = false;
  if (moving_) moving_->Stop();
  SetLifted(true);
  moving_ = Run(FollowFinger());
}

Routine Tetrimo::FollowFinger() {
  constexpr float kLift = 0.1f;  // seconds, also while the board hurries
  const Vec3 from = object->Position();
  const float scale = object->LocalScale().x;
  for (float t = Time().realStep / kLift; t < 1; t += Time().realStep / kLift) {
    object->SetLocalScale(Mix(scale, 1.0f, t));
    object->SetPosition(Mix(from, PlaceAboveFinger(), t));
    co_await NextFrame();
  }
  object->SetLocalScale(1);
  for (;;) {
    object->SetPosition(PlaceAboveFinger());
    co_await NextFrame();
  }
}

void Tetrimo::ReturnToSpawnPoint(float seconds) {
  isOutside_ = false;
  if (moving_) moving_->Stop();
  moving_ = Run(Return(seconds));
}

Routine Tetrimo::Return(float seconds) {
  const Vec3 from = object->Position();
  const Ref<Object> home = assignedSpawnPoint->object;  // it moves when the window changes its shape
  const float scale = object->LocalScale().x;
  for (float t = 0; t < 1; t += Time().step / seconds) {
    object->SetLocalScale(Mix(scale, waitingScale_, t));
    object->SetPosition(Mix(from, home->Position(), t));
    co_await NextFrame();
  }
  object->SetLocalScale(waitingScale_);
  object->SetPosition(home->Position());
  SetLifted(false);
}

void Tetrimo::Leave(const Ref<Object>& parent) {
  if (moving_) moving_->Stop();
  assignedSpawnPoint->assignedTetrimo = nullptr;
  object->SetParent(parent);
  object->SetLocalScale(1);
}

Routine Tetrimo::GlideTo(Vec2 center, float unitsPerSecond) {
  const Vec2 from = object->Position().xy(), to = from + center - Centers().front();
  const float seconds = Distance(from, to) / unitsPerSecond;
  for (float passed = Time().step; passed < seconds; passed += Time().step) {
    object->SetPosition(Mix(from, to, passed / seconds));
    co_await NextFrame();
  }
  object->SetPosition(to);
}

// --- Where they wait ---

bool TetrimoSpawnPoint::Covers(Vec2 world) const {
  return Rect::Around(object->Position().xy(), area).Contains(world);
}

void TetrimoSpawner::OnCreate() {
  Latest::OnCreate();
  points_ = object->GetAllBelow<TetrimoSpawnPoint>();
}

int TetrimoSpawner::SlotOf(const Ref<TetrimoSpawnPoint>& point) const {
  return int(std::ranges::find(points_, point) - points_.begin());
}

std::vector<Vec2> TetrimoSpawner::Places() const {
  std::vector<Vec2> places;
  for (const Ref<TetrimoSpawnPoint>& point : points_) places.push_back(point->object->Position().xy());
  return places;
}

void TetrimoSpawner::Clear() {
  if (deal_) deal_->Stop();
  for (const Ref<TetrimoSpawnPoint>& point : points_) {
    if (point->assignedTetrimo) point->assignedTetrimo->object->DestroyNow();
  }
}

void TetrimoSpawner::ShowStuck() {
  constexpr float kSwing = 0.4f;
  for (const Ref<TetrimoSpawnPoint>& point : points_) {
    const Ref<Tetrimo>& piece = point->assignedTetrimo;
    if (piece && !piece->IsMoving()) Tween::Refuse(piece->object, kSwing);
  }
}

void TetrimoSpawner::ShowTray() {
  Clear();
  MakeTetrimos();
}

void TetrimoSpawner::MakeTetrimos() {
  Tray& tray = Grid::instance->round.tray;
  for (size_t slot = 0; slot < tray.size(); ++slot) {
    if (slot >= points_.size()) tray[slot].clear();  // nobody could reach it
    if (tray[slot].empty()) continue;
    const Ref<Tetrimo> wanted = TemplateOf(tray[slot]);
    Ref<Tetrimo> piece = wanted->object->Copy(points_[slot]->object)->Get<Tetrimo>();
    piece->object->SetName(wanted->object->Name());
    piece->Wait(tray[slot], points_[slot], scaleFactorOnSpawnPoint);
  }
}

void TetrimoSpawner::DealNewTetrimos(bool playSpawnSound) {
  Clear();
  Grid::instance->round.Deal(Dice());
  deal_ = Run(TetrimoSpawnRoutine(playSpawnSound));
}

Routine TetrimoSpawner::TetrimoSpawnRoutine(bool playSpawnSound) {
  auto isBoardQuiet = [] { return Grid::instance->IsQuiet(); };
  if (!isBoardQuiet()) co_await Until(isBoardQuiet);
  MakeTetrimos();
  for (const Ref<TetrimoSpawnPoint>& point : points_) point->assignedTetrimo->WaitOutside();
  if (playSpawnSound) SoundsManager::instance->PlayTetrimoSpawn();

  // One after the other, each a little sooner.
  constexpr float kSooner = 1 / 35.0f, kGlide = 0.2f;
  float wait = 0.15f;
  for (const Ref<TetrimoSpawnPoint>& point : points_) {
    co_await Seconds(wait -= kSooner);
    // Unless the player was quicker.
    Ref<Tetrimo> piece = point->assignedTetrimo;
    if (piece && piece->IsOutside()) piece->ReturnToSpawnPoint(kGlide);
  }
  co_await Seconds(kGlide);
}

REGISTER(Tetrimo, block, blockShadow);
REGISTER(TetrimoSpawnPoint, area);
REGISTER(TetrimoSpawner, scaleFactorOnSpawnPoint);

}  // namespace arcade
