// Further things for pages: logos, a window that pops up. No page has them yet.
#pragma once

#include "engine/motion/animator.h"
#include "engine/ui/image.h"
#include "games/number_merge/animators.h"

namespace mergeblock {

// Only marks its object.
class MarkPoint : public Component {};

// Shows a thing only while a rewarded video is ready.
class RewardedWaitComponent : public Component {
 public:
  Ref<Object> _obj;
  bool isReady = false;
  void OnFrame() override;

 private:
  double timer = 0;
};

// On the button that brings a token for a video: it rests until the next one is due, and says how long.
class FreeTokenRest : public Component {
 public:
  Ref<Text> time;
  Ref<Animation> attention;  // draws the eye to the button when it can be used
  void OnFrame() override;
};

// Plays with its page, like every animator of that kind.
class UITriggerAnimator : public UIPageAnimator {};

// A window that pops up, and darkens its child "Mask". In real time.
class UIWindowOpenAnimation : public Component {
 public:
  void PlayOpenAnimation();
};

struct LogoData {
  Ref<Sprite> logo;
  Color logoColor = kWhite;
  bool isUsePosition = false, isNativeSize = true;
  Vec3 logoPosition{};
  Vec2 logoSize{};
};
struct LogoAnimationData {
  float animationTimes = 0;  // 0: a second, in which nothing moves
  bool isUseColor = false, isUseMove = false, isUseScale = false;
  Color startColor = kWhite, endColor = kWhite;
  Vec3 startPosition{}, endPosition{}, startScale{1, 1, 1}, endScale{1, 1, 1};
};
// Shows logos before the game's second scene opens.
class LogoCtrl : public Component {
 public:
  Color bgColor = kWhite;
  std::vector<LogoData> logoDatas;
  LogoAnimationData logoAnimationData;
  void OnStart() override;

 private:
  void ShowLogo(const LogoData& data);
};

}  // namespace mergeblock
