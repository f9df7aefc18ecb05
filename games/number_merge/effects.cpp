#include "games/number_merge/effects.h"

#include "engine/draw/particles.h"
#include "engine/motion/tween.h"
#include "engine/ui/canvas.h"
#include "engine/ui/image.h"
#include "engine/ui/text.h"
#include "engine/ui/widgets.h"
#include "games/number_merge/block.h"
#include "games/number_merge/timers.h"

namespace mergeblock {

namespace {

// Gives an entity back, unless that has happened already.
std::function<void()> Recovery(const Ref<BaseCtrl>& entity) {
  return [entity] { Entities().RecoveryEntity(entity); };
}

}  // namespace

void MergeScoreCtrl::OnBegin() {
  constexpr float kSmallest = 60, kDoublings = 4;  // 960 points are written twice as large as 60
  const Ref<Text> text = gameobject->Get<Text>();
  text->text = Join("+", Grouped(number));
  const float scale = std::clamp(1 + std::log2(float(number) / kSmallest) / kDoublings, 1.0f, 2.0f);
  gameobject->SetLocalScale(scale);
  // Over an outer column it comes inwards, so that all of it is seen.
  const float room = std::max(gameobject->Parent()->Size().x - text->Bounds().width * scale, 0.0f) / 2;
  const Vec3 place = gameobject->LocalPosition();
  gameobject->SetLocalPosition({std::clamp(place.x, -room, room), place.y});
  uIAnimator->RunAnimation("Init");
  Delay(gameobject, MoveTimes, Recovery(this));
}
void MergeScoreCtrl::OnTick() { gameobject->Move({0, MoveHeight / MoveTimes * Time().step}); }

void MergeEffectCtrl::OnBegin() {
  gameobject->Get<Image>()->sprite = NumberPicture(number);
  uIAnimator->RunAnimation("Eliminate", Recovery(this));
}
void MergeEffectCtrl::OnLateTick() {
  if (block->IsActive()) gameobject->SetPosition(block->Position());
}
void PlayMergeEffect(int number, const Ref<Object>& block, const Ref<Object>& parent) {
  Entities().Create(New<MergeEffectCtrl>(number, block), parent, block->Position());
}

void MergeStarCtrl::RunAnimation(Vec3 aim, std::function<void()> onDone) {
  const Ref<MergeStarCtrl> self = this;
  uIAnimator->RunAnimation("Init", [self, aim, onDone = std::move(onDone)] {
    const std::vector<Ref<Object>>& stars = self->gameobject->Children();
    for (size_t i = 0; i < stars.size(); ++i) {
      const bool isLast = i + 1 == stars.size();
      self->AppearAnimation(stars[i], float(i) * AppearInterval, aim, isLast ? [self, onDone] {
        Recovery(self)();
        onDone();
      } : std::function<void()>());
    }
  });
}

void MergeStarCtrl::AppearAnimation(const Ref<Object>& star, float delay, Vec3 aim,
                                    std::function<void()> onDone) {
  const Ref<Group> group = star->Get<Group>();
  Tween::ScaleTo(star, Vec3{1, 1, 1}, AppearTimes)->With(Ease::kOutBack)->After(delay);
  Tween::FadeTo(group, 1, AppearTimes)->After(delay)->Then([star, group, aim, onDone = std::move(onDone)] {
    Tween::ScaleTo(star, Vec3{0.3f, 0.3f, 1}, DisappearTimes);
    Tween::FadeTo(group, 0.5f, DisappearTimes);
    Tween::MoveTo(star, aim, DisappearTimes)->With(Ease::kInQuad)->Then(onDone);
  });
}

void EliminateEffectCtrl::OnBegin() {
  gameobject->Get<Particles>()->Play();
  Delay(gameobject, EliminateTime, Recovery(this));
}

void DiamondCtrl::FlyTo(Vec3 aim, std::function<void()> onDone) {
  const Ref<DiamondCtrl> self = this;
  uIAnimator->RunAnimation("Appear", [self, aim, onDone = std::move(onDone)] {
    Tween::MoveTo(self->gameobject, aim, DiamondMoveTime)->With(Ease::kInOutQuad)->Then([self, onDone] {
      Recovery(self)();
      if (onDone) onDone();
    });
  });
}

}  // namespace mergeblock
