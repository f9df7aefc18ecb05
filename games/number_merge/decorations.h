// What moves by itself on a page: bubbles, pages to swipe, a spotlight, a splash of logos.
#pragma once

#include "engine/draw/particles.h"
#include "engine/ui/layout.h"
#include "games/number_merge/pages.h"

namespace mergeblock {

// Lets pictures rise, turn and fade, one after the other.
class UIBubblingEffect : public Component {
 public:
  std::vector<Ref<Sprite>> sprites;
  float intervalTime = 1;         // seconds between two of them, at most
  float horizontalDeviation = 0;  // from the middle, at their start
  float minScale = 1, maxScale = 1;
  float moveDistance = 100;
  float minDuration = 1, maxDuration = 1;
  float minAngle = 0, maxAngle = 0;  // degrees a second

  void OnEnable() override;
  void OnDisable() override;
  void OnFrame() override;
  int Count() const { return int(effectItems.size()); }

 private:
  struct EffectItem {
    Ref<Image> image;
    float duration = 0, moveSpeed = 0, rotateAngle = 0, times = 0;
  };
  Routine Bubble();
  void Create();
  std::vector<Ref<Image>> imagePool;
  std::vector<EffectItem> effectItems;
};

// Pages side by side that come to rest after a swipe.
class UIPageView : public engine::Pages {
 public:
  Event<int> OnPageChanged;
  void pageTo(int index);  // at once; a page that does not exist is ignored
  void OnCreate() override;
};

// Presents something else: a tap opens its link.
class SmallReferences : public Component {
 public:
  std::string UrlApp, ImageApp;  // the link, and the address of its picture
  void OnStart() override;
  void LoadImage();

 private:
  Routine LoadPicture();
};

// Darkens the screen except for a hole, which closes in on a target; shows a hint and a hand.
class UIGuide : public Component {
 public:
  Ref<Object> target;  // lies over what is shown, and lets touches through to it
  Ref<Object> hole;    // its mask
  Ref<Image> cover;
  void SetTarget(const Ref<Object>& thing, float scale);
  void StartGuide(float delay);
  void Play(float delay);                        // the hint
  void ShowHand(float x, float y, float delay);  // in the world
  void ResetPlay();
  float Radius() const { return current; }

  void OnCreate() override;
  void OnFrame() override;

 private:
  void Open();
  float diameter = 0, current = 0, yVelocity = 0;
};

// Turns for ever.
class CircleRotate : public Component {
 public:
  float _speed = 90;  // degrees a second
  void OnFrame() override { object->Turn(_speed * Time().step); }
};

// Only marks its object.
class MarkPoint : public Component {};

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
