// The offer to go on with a lost run in return for watching a video.
#pragma once

#include "framework/singleton_mono.h"
#include "kits/arcade/framework.h"

namespace arcade {

// What differs from game to game.
struct RevivePolicy {
  int chancesPerRun = 1;  // 0: none; 99 or more: any number
  // The name under which a taken chance is kept over restarts, for games that resume a run; empty: it is
  // known until the player leaves the game.
  std::string savedAs;
  // A video that was left early leaves the offer open, without its clock: the player can watch again or
  // refuse.
  bool asksAgain = false;
};

// Asks on a panel that it fades in, with a ring that empties while the player thinks. Every offer is answered
// once: with `onChance` after a video that was watched to its end; with `onFail` when the player refuses or
// lets the time run out, when the video can't be shown or is left early (unless the policy asks again), and
// at once when no chance is left or no video is loaded. A fail ends the run, so it gives the chances back for
// the next one. An offer that comes due while time is halted waits until it goes on.
//
//   OneMoreChanceController::instance->Activate(this, [this] { Revive(); }, [this] { Die(); });
//
// A scene takes it with one line at its top: `Revive: { use: arcade/revive }`. It outlives the scene.
class OneMoreChanceController : public framework::SingletonMono<OneMoreChanceController> {
 public:
  RevivePolicy policy;
  float timeWait = 8;                            // seconds to think; the offer waits for who turns away
  bool isTransition = true;                      // fades in before they begin
  float transition1 = 0.5f, transition2 = 0.2f;  // seconds: the backdrop, then what stands on it
  bool isDebugMode = false;                      // revives without a video
  Ref<Object> panel;                             // without one there is no offer
  Ref<Group> panelGroup, panelInternalGroup;
  Ref<Image> imageCounter;
  Ref<Text> counter;
  float secondsPerCount = 0.75f;
  int lastCount = 1;  // where the counter ends

  // `asking` gets the answer, unless it is gone by then. While an offer is open, it answers the latest asker.
  void Activate(Ref<Component> asking, std::function<void()> onChance, std::function<void()> onFail);
  bool IsOpen() const { return panel && panel->IsActive(); }
  bool IsAsking() const;  // also while the offer waits for a pause to end
  bool IsChanceUsed() const { return UsedChances() >= policy.chancesPerRun; }
  void ResetState();  // for a run that begins without a fail before it

  void OnOneMoreChanceButtonClick();
  void OnGameOverButtonClick();
  void Deactivate();  // without an answer
  void OnFrame() override;
  bool OnBackKey() override;

 private:
  Routine Show();
  Routine ShowTransition();
  Routine Counting();
  Routine FadeIn(Ref<Group> group, float seconds);
  void ShowTimeLeft(float seconds);
  bool CanOffer() const;
  void AskAgain();
  void Succeed();
  void Fail();
  int UsedChances() const;
  void SetUsedChances(int count);

  Ref<Component> asking_;
  std::function<void()> onChance_, onFail_;
  Ref<Task> showing_;
  Ref<Object> rest_;  // of an offer that fades away
  int used_ = 0;
};

}  // namespace arcade
