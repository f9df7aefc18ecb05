#include "games/number_merge/animators.h"

#include <algorithm>

#include "engine/motion/tween.h"
#include "engine/ui/canvas.h"
#include "engine/ui/image.h"

namespace mergeblock {

namespace {

// From the first value to the last; in no time it stands there at once.
template <class Value, class Set, class Move>
void Lead(const Value& start, const Value& end, float seconds, const Set& set, const Move& move) {
  set(seconds > 0 ? start : end);
  if (seconds > 0) move(end, seconds);
}

void Perform(const UIAnimatorInfo& step, const Ref<Object>& target) {
  const Ref<Image> image = target->Get<Image>();
  const Ref<Group> group = target->Get<Group>();
  switch (step.aniType) {
    case AniType::kNone:
      break;
    case AniType::kMove:
      Lead(
          step.StartPosition, step.EndPosition, step.AniTime, [&](Vec3 at) { target->SetLocalPosition(at); },
          [&](Vec3 at, float seconds) { Tween::MoveLocalTo(target, at, seconds); });
      break;
    case AniType::kScale:
      Lead(
          step.StartScale, step.EndScale, step.AniTime, [&](Vec3 scale) { target->SetLocalScale(scale); },
          [&](Vec3 scale, float seconds) { Tween::ScaleTo(target, scale, seconds); });
      break;
    case AniType::kColor:
      if (!image) break;
      Lead(
          step.StartColor, step.EndColor, step.AniTime, [&](Color color) { image->color = color; },
          [&](Color color, float seconds) { Tween::ColorTo(image, color, seconds); });
      break;
    case AniType::kFade:
      if (!group && !image) break;
      Lead(
          step.StartFade, step.EndFade, step.AniTime,
          [&](float alpha) { (group ? group->alpha : image->color.a) = alpha; },
          [&](float alpha, float seconds) {
            if (group) Tween::FadeTo(group, alpha, seconds);
            else Tween::FadeTo(image, alpha, seconds);
          });
      break;
  }
}

}  // namespace

void BaseUIAnimator::RunAnimation(const UIAnimatorInfo& info) {
  if (!object->IsActiveSelf()) object->SetActive(true);
  const Ref<Object> target = info.targetType == AniTargetType::kOther ? info.Target : object;
  if (!target) return;
  // What begins now is seen in this very frame.
  if (info.delayTime <= 0) return Perform(info, target);
  After(info.delayTime, [info, target] {
    if (target) Perform(info, target);
  });
}

void BaseUIAnimator::RunAnimation(const std::vector<UIAnimatorInfo>& steps, float animationTime,
                                  std::function<void()> onDone) {
  for (const UIAnimatorInfo& step : steps) RunAnimation(step);
  if (!onDone) return;
  if (steps.empty()) onDone();
  else After(animationTime, std::move(onDone));
}

const UIAnimatorData& UIAnimator::Find(const std::string& animatorName) const {
  static const UIAnimatorData kNothing;
  const auto found = std::ranges::find(DataList, animatorName, &UIAnimatorData::AnimatorName);
  return found == DataList.end() ? kNothing : *found;
}

void UIAnimator::RunAnimation(const std::string& animatorName, std::function<void()> onDone) {
  const UIAnimatorData& data = Find(animatorName);
  RunAnimation(data.InfoList, data.AnimationTime, std::move(onDone));
}

Wait UIAnimator::Played(const std::string& animatorName) {
  const UIAnimatorData& data = Find(animatorName);
  RunAnimation(data.InfoList, data.AnimationTime, {});
  return Seconds(data.InfoList.empty() ? 0 : data.AnimationTime);
}

void UIPageAnimator::RunAnimation(UIEDAnimatorData::AniType aniType, std::function<void()> onDone) {
  for (const UIEDAnimatorData& data : DataList) {
    if (data.aniType == aniType) return RunAnimation(data.InfoList, data.AnimationTime, std::move(onDone));
  }
  if (onDone) onDone();
}

REGISTER_ENUM(AniTargetType, kNone, kSelf, kOther);
REGISTER_ENUM(AniType, kNone, kMove, kScale, kColor, kFade);
REGISTER_ENUM(UIEDAnimatorData::AniType, kNone, kEnable, kDisable);
REGISTER_RECORD(UIAnimatorInfo, targetType, Target, aniType, delayTime, AniTime, StartPosition, EndPosition,
                StartScale, EndScale, StartColor, EndColor, StartFade, EndFade);
REGISTER_RECORD(UIAnimatorData, AnimatorName, AnimationTime, InfoList);
REGISTER_RECORD(UIEDAnimatorData, aniType, AnimationTime, InfoList);
REGISTER(UIAnimator, DataList);
REGISTER(UIPageAnimator, DataList);

}  // namespace mergeblock
