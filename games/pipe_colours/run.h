// Leads a level from its first tap to its reward. Stars and coins come from solving a level for the first
// time.
#pragma once

#include <deque>

#include "games/pipe_colours/board_view.h"

namespace harvask {

class GamePlayManager : public BaseController {
 public:
  static Ref<GamePlayManager> Current() { return Stage().Find<GamePlayManager>(); }
  Ref<BoardView> levelContainer;
  Ref<Text> titleLevelNoLbl, titleLevelGroupLbl;  // the second also shows a level's message
  Ref<Image> titleBG, panel;
  Ref<Text> rewardValueText, coinForHintText, skipCoinValueText, skipText;
  Ref<Object> skipCoinObj;
  Ref<Button> undo, hint;
  Ref<TutorialHand> hand;  // shows the very first turn

  bool isGameOver = false, closeGameOver = false;  // solved; and the player has closed the reward
  const Board& TheBoard() const { return *board_; }

  void OnStart() override;
  void OnFrame() override { seconds_ += App::Current().IsAway() ? 0 : Time().step; }
  void OnButtonClick(int index);
  void Undo();
  void GiveHint();
  void NextGame();  // for coins, unless this one is solved
  void ShowMenuPopup();
  void OnRestart();
  void OnVideoRewarded(int coins);
  void OnGameOverCloseBtn();  // the solved board stays to be looked at
  void GoOn();                // from a solved level
  void GoToLevels();

 private:
  struct UndoAction {
    int cell, rotation;
  };
  void ShowMessagePopup();
  void InTurn(std::function<void()> turn);
  Routine TakeTurns();
  void RotatePipe(int index, int rotation);
  void Changed();
  void UpdateUI();
  bool IsCelebrating() const { return isGameOver && !closeGameOver; }
  void Solved(float untilFull);
  void Record(bool paysStars);
  Routine ShowingGameOver(float untilFull, float delay, int rankBefore, float progressBefore, int coins);
  void Skip();

  Level level_;
  std::optional<Board> board_;
  std::vector<UndoAction> undoList_;
  std::deque<std::function<void()>> turns_;  // still to be taken
  Ref<Task> takingTurns_;
  double rotatesUntil_ = 0;
  float seconds_ = 0;  // that the player has had the level before him
};

}  // namespace harvask
