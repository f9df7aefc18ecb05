// What moves by itself on a page: bubbles, pages to swipe, a spotlight.
#pragma once

#include "engine/ui/image.h"
#include "engine/ui/layout.h"
#include "games/number_merge/screens/pages.h"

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

// Pages side by side that come to rest after a swipe. Each choice is told, also that of the page that shows.
class UIPageView : public engine::Pages {
 public:
  float sensitivity = 0;  // how many times its way a swipe goes on when the finger has left
  Event<int> OnPageChanged;
  void pageTo(int index);  // at once; one that does not exist is ignored
  void OnCreate() override;
  void OnDragBegin(const Touch& touch) override;
  void OnDragEnd(const Touch& touch) override;

 private:
  void Choose(const std::function<void()>& choice);
  float dragBegin_ = 0;
};

// A tap on a cover goes on to what is below it, down to its target; without one, to everything.
class TouchIgnore : public Component {
 public:
  Ref<Object> _target;
  void SetTarget(const Ref<Object>& target) { _target = target; }
  void OnTap(const Touch& touch) override;
};

// Taps everything under the pointer but what took the touch, down to `last` if there is one.
void PassOn(const Touch& touch, const Ref<Object>& last);

// Darkens the screen except for a hole, which closes in on a target; shows a hint and a hand. It may be
// switched off until then.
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
  void Follow();
  Ref<Object> thing_;
  float scale_ = 1;
  float diameter = 0, current = 0, yVelocity = 0;
};

// Presents something else: a tap opens its link. Without one it hides.
class SmallReferences : public Component {
 public:
  std::string UrlApp, ImageApp;  // the link, and the address of its picture
  void OnStart() override;
  void LoadImage();

 private:
  Routine LoadPicture();
};

// Turns for ever.
class CircleRotate : public Component {
 public:
  float _speed = 90;  // degrees a second
  void OnFrame() override { object->Turn(_speed * Time().step); }
};

}  // namespace mergeblock
