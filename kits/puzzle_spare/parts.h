// Numbers, bars, hints, copies that are used again, and things that happen again after a while.
#pragma once

#include "framework/one_of_scene.h"
#include "kits/puzzle/settings.h"

namespace puzzle {

// A number in the text of its object.
class CTextNumber : public Component {
 public:
  int defaultValue = 0;
  int Number() const { return number_.value_or(defaultValue); }
  void SetNumber(int number);
  void OnCreate() override { SetNumber(Number()); }

 private:
  std::optional<int> number_;  // may be set before its window has opened
};

// A number that two buttons change: "3/5".
class UpDownNumber : public Component {
 public:
  bool hasLimit = true;
  int min = 0, max = 10, number = 0;
  Event<int> onNumberChanged;  // also when it has reached its end
  void OnNumberChanged(int delta);
  void OnStart() override { UpdateText(); }

 private:
  void UpdateText();
};

// A bar with stars at parts of its length.
class CProgress : public Component {
 public:
  std::vector<float> targetsPercent;  // 0..1, one for each star
  std::vector<Ref<Object>> stars;
  float maxProgress = 100, maxWidth = 100;
  Ref<Object> rectransform;
  float Current() const { return current_; }
  void SetCurrent(float current);
  int GetReachedTarget() const;  // how many
  Event<int> onReachTarget;      // its number

 private:
  float current_ = 0;
};

// Raises its event every so many seconds of the player's clock, also while the game does not run; the first
// time `inTimeSeconds` after it was first started.
class RepeatingAction : public Component {
 public:
  std::string actionName;
  int repeatRateSeconds = 3600, inTimeSeconds = 0;
  Event<> onActionReached;
  void UpdateAction();
  void OnStart() override;
  void OnFrame() override { UpdateAction(); }
};

// A hint, found by its type.
class Guide : public Component {
 public:
  int type = 0;
  Ref<Object> content;
  float autoHideAfterTime = 0;  // seconds; 0: stays
  Ref<Task> hiding;             // after the last showing
};
class GuideController : public framework::OneOfScene<GuideController> {
 public:
  std::vector<Ref<Guide>> guides;
  void Show(int type);  // unless it is done
  void Hide(int type);
  void Done(int type);  // the player knows it now, and for good
  static bool IsDone(int type) { return Saved::GetBool(Join("is_guide_", type, "_done")); }
};

// Copies of a template that are used again:
//
//   Ref<Object> marker = markers->GetPooledObject();      // switched off: place it, then switch it on
//   markers->Push(marker);                                // gives it back
class Pooler : public Component {
 public:
  Ref<Object> pooledObject;
  int pooledAmount = 0;  // made at the start
  Ref<Object> GetPooledObject();
  void Push(const Ref<Object>& copy);
  void OnCreate() override;

 private:
  std::vector<Ref<Object>> free_;
};
class MultiPooler : public Component {
 public:
  std::vector<Ref<Pooler>> poolers;
  Ref<Object> GetPooledObject(int kind) { return poolers.at(size_t(kind))->GetPooledObject(); }
  void Push(const Ref<Object>& copy, int kind) { poolers.at(size_t(kind))->Push(copy); }
};

// A mark that something new waits behind a button. A game derives it and says when.
class NotificationAlert : public Component {
 public:
  Ref<Object> notificationObj;
  Ref<Animator> anim;
  float showAnimationTime = 1;
  virtual bool IsNotificationAlertVisible() { return false; }
  void OnAlertNotification();
  void OnHideNotification() { notificationObj->SetActive(false); }
  void OnStart() override;

 protected:
  virtual void OnAlertComplete();
};

// For developers: begins with other values.
class DevelopmentOnly : public Component {
 public:
  bool setBalance = false, unlockAllLevels = false, clearAllPrefs = false;
  int ruby = 0, levels = 100;
  void OnStart() override;
};

}  // namespace puzzle
