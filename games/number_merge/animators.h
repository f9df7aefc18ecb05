// Players of animations that are drawn in templates: lists of steps (move, scale, colour, fade), each with
// its own moment. What waits for its moment is dropped when the player's object is switched off.
#pragma once

#include <functional>
#include <string>
#include <vector>

#include "games/number_merge/framework.h"

namespace mergeblock {

enum class AniTargetType { kNone, kSelf, kOther };
enum class AniType { kNone, kMove, kScale, kColor, kFade };

struct UIAnimatorInfo {
  AniTargetType targetType = AniTargetType::kSelf;
  Ref<Object> Target{};  // of kOther
  AniType aniType = AniType::kNone;
  float delayTime = 0, AniTime = 0;
  // Only those of its kind count.
  Vec3 StartPosition{}, EndPosition{};
  Vec3 StartScale{1, 1, 1}, EndScale{1, 1, 1};
  Color StartColor = kWhite, EndColor = kWhite;
  float StartFade = 0, EndFade = 1;
};

class BaseUIAnimator : public Component {
 public:
  void RunAnimation(const UIAnimatorInfo& info);
  // The animation is over after this time, however long its steps take; one without steps, at once.
  void RunAnimation(const std::vector<UIAnimatorInfo>& steps, float animationTime,
                    std::function<void()> onDone);
};

struct UIAnimatorData {
  std::string AnimatorName;
  float AnimationTime = 0;
  std::vector<UIAnimatorInfo> InfoList;
};

// Plays by name.
class UIAnimator : public BaseUIAnimator {
 public:
  std::vector<UIAnimatorData> DataList;

  using BaseUIAnimator::RunAnimation;
  void RunAnimation(const std::string& animatorName, std::function<void()> onDone = {});
  // For a routine: co_await animator->Played("Narrow").
  Wait Played(const std::string& animatorName);

 private:
  const UIAnimatorData& Find(const std::string& animatorName) const;  // an empty one, if there is none
};

struct UIEDAnimatorData {
  enum class AniType { kNone, kEnable, kDisable } aniType = AniType::kNone;
  float AnimationTime = 0;
  std::vector<UIAnimatorInfo> InfoList;
};

// Plays when its page is shown and hidden.
class UIPageAnimator : public BaseUIAnimator {
 public:
  std::vector<UIEDAnimatorData> DataList;

  using BaseUIAnimator::RunAnimation;
  void RunAnimation(UIEDAnimatorData::AniType aniType, std::function<void()> onDone = {});
};

}  // namespace mergeblock
