// The first steps with a hand that points, and small hints later on.
#pragma once

#include "games/merge_defence/app.h"

namespace cardefender {

class TutorialManager : public Singleton<TutorialManager> {
 public:
  // --- Set in the scene ---
  bool IsAutoTutorials = true;    // hints for a player who does nothing
  float _TimeForRecallBack = 15;  // seconds until the next one
  Ref<Object> _TransformHand;
  Ref<Group> board;  // dims the field while somebody speaks
  Ref<Object> character;
  Ref<Group> speech;
  Ref<Text> _TextMessageDisplay;
  Ref<Image> face;
  Ref<Sprite> calm, talking;

  // HowToTouchItemBack is a lesson that the scene gives by itself, until it says that it is learnt.
  void ExecuteTutorial(TutorialId id);
  void OnCompletedTutorial();
  // Somebody says some texts: their names, with blanks between. Not while he speaks or gives the first
  // lessons.
  void ExecuteMessage(const std::string& texts);
  void PostCompletedTutorial(TutorialId step) { done_ = step; }
  void Skip();
  bool IsRunning() const { return _TutorialId != TutorialId::None; }
  void OnStart() override;
  void OnFrame() override;
  void OnLateFrame() override;

 private:
  enum class Mode { kHint, kLesson };  // a lesson locks what it is not about, and waits until it is done
  Routine HowToPlayGame();
  Routine Single(TutorialId id);  // one by itself; it locks nothing
  Routine HowToTouchBox(Mode mode);
  Routine HowToMerge(Mode mode);
  // Something to buy on a panel.
  struct Lesson {
    std::function<Vec2()> key;  // opens the panel
    std::function<bool()> isOpen;
    std::function<void()> topUp;  // so that the player can pay the price
    std::function<Vec2()> price;
  };
  Routine HowToBuy(Lesson lesson);
  static Lesson UpgradeLesson();
  static Lesson SpeedUpLesson();
  Routine Speak(const char* texts);
  Routine Message(std::string texts);
  void Hint();
  Routine Calm();  // until no panel is open
  Routine Tap();
  Routine HintSeen();
  Routine Done(TutorialId step);
  void Finish();
  void Lock(bool buttons, bool grid);
  // A place, or the ends of a way; none: the hand steps aside. It is asked in every frame, since windows
  // change and players move what the hand shows.
  using Shown = std::function<std::vector<Vec2>()>;
  void SetHandPress(std::function<Vec2()> place, bool fromAbove = false);
  void SetHandMoving(Shown way);
  void SetHand(Shown shown, float angle = 0);
  void DisableHand();

  TutorialId _TutorialId = TutorialId::None;
  Ref<Task> running_, message_;
  TutorialId done_ = TutorialId::None;  // the latest step
  double idleSince_ = 0;
  Shown handShows_;
  float handWay_ = 0;           // from one end to the other, 0..1
  bool isHandOnPanel_ = false;  // else it waits while one is open
};

inline void ExecuteTutorial(TutorialId id) {
  if (auto tutorial = TutorialManager::InstanceAwake()) tutorial->ExecuteTutorial(id);
}
// A step has been done.
inline void PostCompletedTutorial(TutorialId step) {
  if (auto tutorial = TutorialManager::InstanceAwake()) tutorial->PostCompletedTutorial(step);
}

}  // namespace cardefender
