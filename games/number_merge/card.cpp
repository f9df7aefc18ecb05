#include "games/number_merge/card.h"

#include <algorithm>

#include "engine/draw/screen.h"
#include "engine/motion/tween.h"
#include "engine/ui/canvas.h"
#include "games/number_merge/screens/board.h"
#include "games/number_merge/screens/tutorial.h"
#include "games/number_merge/sounds.h"
#include "hub_services/ads/ads.h"

namespace mergeblock {

namespace {
constexpr float kLiftSeconds = 0.1f;
constexpr float kReturnSeconds = 0.3f, kDropSeconds = 0.3f;
constexpr double kQuietSeconds = 1.5;  // before an ad

// Not after the end of a round, nor below good news.
bool MayMove() {
  GameManager& game = Game();
  return !game.isPause && !game.isFinish && !Pages().HasPopUp();
}
}  // namespace

void DragComponent::OnPress(const Touch& touch) {
  if (PointerDownAction) PointerDownAction(touch);
}
void DragComponent::OnDrag(const Touch& touch) {
  if (DragAction) DragAction(touch);
}
void DragComponent::OnRelease(const Touch& touch) {
  if (PointerUpAction && !touch.dragged) PointerUpAction(touch);
}
void DragComponent::OnDragEnd(const Touch& touch) {
  if (PointerUpAction) PointerUpAction(touch);
}

void CardCtrl::OnBegin() {
  gameobject->MoveToBack();
  gameobject->Child("Face")->Get<Image>()->sprite = CardPicture(Number);
  cardDragComponent = gameobject->Add<DragComponent>();
  uIAnimator->RunAnimation("Init");
}

void CardCtrl::OnRelease() {
  cardDragComponent->DestroyNow();
  cardDragComponent = nullptr;
}

void CardCtrl::SetDrag(std::function<void(const Ref<MergeItemCtrl>&)> mergeAction) {
  const Ref<CardCtrl> self = this;
  MergeAction = std::move(mergeAction);
  cardDragComponent->PointerDownAction = [self](const Touch& touch) { self->OnPointerDown(touch); };
  cardDragComponent->DragAction = [self](const Touch& touch) { self->OnDrag(touch); };
  cardDragComponent->PointerUpAction = [self](const Touch& touch) { self->OnPointerUp(touch); };
}

void CardCtrl::SetDrag(std::function<void(const Touch&)> onDrag,
                       std::function<void(const Touch&)> onPointerUp,
                       std::function<void(const Touch&)> onPointerDown) {
  cardDragComponent->PointerDownAction = std::move(onPointerDown);
  cardDragComponent->DragAction = std::move(onDrag);
  cardDragComponent->PointerUpAction = std::move(onPointerUp);
}

void CardCtrl::OnPointerDown(const Touch& touch) {
  finger0 = touch.LocalOn(*gameobject->Parent());
  card0 = gameobject->LocalPosition().xy();
  if (!isHeld) Tween::ScaleTo(gameobject, kFrontScale * 1.05f, kLiftSeconds);
}

// It may be taken, and even dropped, while the board still moves; what follows waits.
void CardCtrl::OnDrag(const Touch& touch) {
  if (!MayMove()) return PutBack();
  waitingFor.reset();
  if (!std::exchange(isHeld, true)) {
    PlaySound(SoundManage::Pick);
    Tween::StopAll(gameobject);
    gameobject->Get<Group>()->alpha = 1;  // it may just be appearing
    Tween::ScaleTo(gameobject, kHeldScale, kLiftSeconds);
  }
  // It rises from under the finger on the way up, and is back in its place when the finger is.
  const Vec2 finger = touch.LocalOn(*gameobject->Parent());
  const float rise = std::clamp((finger.y - finger0.y) / MergeItemCtrl::size.y, 0.0f, 1.0f);
  const Vec2 above = finger + Vec2{0, Deviation * MergeItemCtrl::size.y};
  gameobject->SetLocalPosition(Mix(card0 + finger - finger0, above, rise));
  Aim(BlockBelow());
}

Vec2 CardCtrl::FingerFor(Vec2 place, Vec2 start) {
  const float way = place.y - start.y, above = Deviation * MergeItemCtrl::size.y;
  return {place.x, start.y + std::min(way, std::max(way / (1 + Deviation), way - above))};
}

void CardCtrl::OnPointerUp(const Touch& touch) {
  if (!curMerge || touch.isCancelled || !MayMove()) {
    if (isHeld && !touch.isCancelled && BlockBelow()) PlaySound(SoundManage::Refused);
    return PutBack();
  }
  if (Game().isDrag) Drop();
  else waitingFor = curMerge->mergeItem->Number;
}

void CardCtrl::DropWaiting() {
  const std::optional<int> number = std::exchange(waitingFor, std::nullopt);
  if (!number) return;
  Aim(BlockBelow());
  if (curMerge && curMerge->mergeItem->Number == *number && MayMove()) Drop();
  else PutBack();
}

Ref<MergeRaycast> CardCtrl::BlockBelow() const {
  const Screen& screen = *App::Current().screen;
  const Vec2 middle = screen.CameraOf(*gameobject)->ToScreen(gameobject->Position());
  for (const Screen::Hit& hit : screen.HitsAt(middle)) {
    if (Ref<MergeRaycast> block = hit.object->Get<MergeRaycast>()) return block;
  }
  return nullptr;
}

void CardCtrl::Aim(const Ref<MergeRaycast>& target) {
  const bool counts = target && target->mergeItem->Number < GameStaticData::MaxNumber &&
                      Game().DetectionCourse(target->mergeItem);
  const Ref<MergeRaycast> next = counts ? target : nullptr;
  if (next == curMerge) return;
  if (curMerge) curMerge->mergeItem->SetHighLight(false);
  curMerge = next;
  if (curMerge) curMerge->mergeItem->SetHighLight(true);
}

void CardCtrl::PutBack() {
  waitingFor.reset();
  Aim(nullptr);
  if (std::exchange(isHeld, false))
    Tween::MoveLocalTo(gameobject, UIGameRun::DragCardPosition(0), kReturnSeconds);
  Tween::ScaleTo(gameobject, kFrontScale, kReturnSeconds);
}

void CardCtrl::Drop() {
  GameManager& game = Game();
  const Ref<MergeItemCtrl> block = curMerge->mergeItem;
  if (game.isCourse) Pages().ClosePage<UIGameCourse>();
  isHeld = false;
  cardDragComponent->SetEnabled(false);  // it can't be taken any more, though it is still seen
  game.isDrag = false;
  std::erase(game.cardCtrls, Ref<CardCtrl>(this));
  Aim(nullptr);
  PlaySound(SoundManage::CardMerge);
  Tween::MoveTo(gameobject, block->gameobject->Position(), kDropSeconds);
  uIAnimator->RunAnimation("Merge", [self = Ref<CardCtrl>(this)] { Entities().RecoveryEntity(self); });

  if (MergeAction) MergeAction(block);
  Log("MergeAction ", block->Number, "  ", block->gameobject->Name());
  PutOffAds(0);
  if (!*adsCheck || !adsCheck->Get()->IsRunning()) adsCheck = Coroutines::StartCoroutine(CheckAds());
}

// --- Ads between moves ---

void CardCtrl::PutOffAds(float seconds) { adsTime = Time().now + seconds; }

Routine CardCtrl::CheckAds() {
  // Nor while the next card or a tool is in the hand, or good news is told.
  const auto hasTool = [] { return Game().isHammer || Game().isRainbow; };
  while (Time().now - *adsTime <= kQuietSeconds || Touches().IsDown() || hasTool()) {
    if (Pages().HasPopUp() || hasTool()) PutOffAds(0);
    co_await NextFrame();
  }
  const Ref<UIGameCourse> lesson = Pages().GetPage<UIGameCourse>();
  if (lesson && lesson->isActive()) Log("tutorial!");
  else kivora::ads::ShowInterstitial();
}

REGISTER(DragComponent);

}  // namespace mergeblock
