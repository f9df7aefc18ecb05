// Leads a level from its first tap to its reward. Stars and coins come from solving a level for the first
// time.
#pragma once

#include "games/pipe_colours/board_view.h"

namespace harvask {

class GamePlayManager : public BaseController {
 public:
  static Ref<GamePlayManager> Current() { return Stage().Find<GamePlayManager>(); }
  Ref<BoardView> levelContainer;
  Ref<Text> title, group, message, hintPrice, skipPrice;
  Ref<Button> undo;

  bool isGameOver = false;
  const Board& TheBoard() const { return *board_; }

  void OnStart() override;
  void OnButtonClick(int index);
  void Undo();
  void GiveHint();
  void NextGame();  // skips the level
  void OnPauseClick();
  void OnRestart();
  void OnVideoRewarded(int coins);
  void GoOn();  // from a solved level
  void GoToLevels();

 private:
  struct UndoAction {
    int cell, rotation;
  };
  void Changed();
  void Solved(float untilFull);
  void Record(bool paysStars);
  void ShowEnd(float delay, int rankBefore, float progressBefore, int coins);
  void Skip();

  Level level_;
  std::optional<Board> board_;
  std::vector<UndoAction> undoList_;
  double startTime_ = 0;
};

}  // namespace harvask
