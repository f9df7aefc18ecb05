// The scene's controller: the run, its screens and the collection of skins.
#pragma once

#include "games/pie_slices/saved.h"
#include "games/pie_slices/slot.h"
#include "games/pie_slices/tutorial.h"

namespace slices {

// One scene holds the whole game. Six plates stand in a ring around the piece to play; screens lie over them.
class MainController : public BaseController {
 public:
  static inline const PerApp<Ref<MainController>> instance;

  // --- Set in the scene: the board (run.cpp) ---
  std::vector<Ref<Slot>> slots;           // in the order of the ring
  std::vector<Ref<Object>> slicePrefabs;  // by Slice::Type
  Ref<Object> centerTr, comingUpTr;       // where the present and the next piece wait
  Ref<Text> scoreText, currentLevelText, nextLevelText;
  Ref<Image> progressImage, circle1, circle2;
  Color progressColor;
  Ref<Object> outofMoveObj, levelCompleteObj;  // banners with a "Text"
  Curve textEase;

  // --- Screens and switches (main_controller.cpp) ---
  Ref<Group> homeScreenObj, collectionScreen;
  Ref<Popup> pauseScreenObj, sliceUnlockedScene;
  Ref<ToggleButton> soundIconHome, vibrateIconHome;
  Ref<Toggle> soundIcon, vibrateIcon;
  Ref<Clip> touchClip, addToSlotClip, explosionClip, buttonClip, cannotClip, completeClip, outofMoveClip;

  // --- Skins (collection.cpp) ---
  std::vector<Ref<Sprite>> sliceCollection;
  Ref<Object> collectionItem, collectionContent;  // the template of an entry, and where they go
  Ref<Slice> sliceImage;                          // the skin that has just been unlocked

  int fullScore = 0;  // the level's target
  Turn currentTurn, nextTurn;
  Ref<Slice> currentSlice, nextSlice;
  bool hasNoMove = false;  // the run is lost, unless the player takes the offer to go on

  void OnCreate() override;
  void OnStart() override;
  void OnFrame() override;
  void OnPause(bool paused) override;
  void OnQuit() override { OnQuitGame(); }

  // --- Buttons ---
  void OnPlayHomeClick();
  void OnPauseClick();
  void OnPauseClose();
  void OnHomeClick();
  void OnReplayClick();
  void OnRateClick();
  void OnToggleSound();
  void OnToggleVibrate();
  void OnCollectionButtonClick();
  void OnCollectionBackClick();
  void OnCollectionItemClick(int skin);
  void OnUseItClick();
  void OnLaterClick();
  void OnBack();
  void PlayButton() {  // unless the button has clicked already
    if (!Control::HasClicked()) PlayClip(buttonClip);
  }

  // --- The run ---
  void SetScore(int score);
  bool HasMove(const Turn& turn) const;
  void ShowTurn();
  void OutofMove();
  void SetupNewGame();
  void OnQuitGame();  // keeps the board for the next visit

 private:
  void ShowSettings();
  void PlayClip(const Ref<Clip>& clip);
  void Vibrate(HapticTypes type);

  void ShowLevel();
  void ShowSliceUI();
  void OnSlotClick(const Ref<Slot>& slot);
  Routine Place(Ref<Slot> slot);
  Routine BounceBack();
  Turn GetNewTurn();
  void NextTurn();
  bool CheckExplosion(const Ref<Slot>& slot);
  void OnComplete();
  Routine GoToNextLevel(int unlockedSlice);
  Routine OfferContinue();
  void ShowBanner(const Ref<Object>& banner);
  Ref<Slice> MakeSlice(const Turn& turn, const Ref<Object>& parent);

  const Ref<Sprite>& CurrentSliceSprite() const;
  void CreateSliceCollection();
  void UpdateSliceItemUI(int skin);
  void ChangeCurrentSliceSprite(int skin);
  int UnlockNextSlice();  // its number, or -1 when all are
  void ShowUnlockedSlice(int skin);

  TurnSource turns_;
  Ref<Task> placing_;
  int score_ = 0;
  int justUnlockedSlice_ = 0;
  bool isPlaced_ = false;         // the board is there
  bool isLocked_ = false;         // a piece is on its way
  bool isLevelComplete_ = false;  // until the next level begins
  Color circleColor_;             // of a level that is not reached yet
};

}  // namespace slices
