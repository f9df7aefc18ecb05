// Leads a run: levels and their points, the loss and the offer to go on, and what is kept of it all.
#pragma once

#include "games/pie_slices/board.h"

namespace slices {

class Banner;
class LevelHead;
class SliceCollection;

// One scene holds the whole game: the board, and screens that lie over it. All is kept as it happens, so that
// whoever leaves, even by a kill, neither loses nor wins anything.
class MainController : public framework::OneOfScene<MainController, BaseController> {
 public:
  Ref<Board> board;
  Ref<LevelHead> head;
  Ref<SliceCollection> skins;
  Ref<Banner> outofMoveObj, levelCompleteObj;
  Ref<Clip> completeClip, outofMoveClip;

  int fullScore = 0;       // the level's target
  bool hasNoMove = false;  // the run is lost, unless the player takes the offer to go on

  void SetScore(int score);
  void OutofMove();
  void SetupNewGame();
  bool IsPlaying() const { return !hasNoMove && !isLevelComplete_; }

  void OnStart() override;
  void OnFrame() override;

 private:
  void ShowLevel();
  void SetOut();
  void OnSlotClick(const Ref<Slot>& slot);
  void OnLaid(int sixths);
  void OnComplete();
  void PlayAfterLanding(const Ref<Clip>& clip);
  Routine GoToNextLevel(int unlockedSlice);
  Routine OfferContinue();
  void Keep();  // the board, for the next visit

  int score_ = 0;
  bool isLevelComplete_ = false;  // until the next level begins
};

}  // namespace slices
