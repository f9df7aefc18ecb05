// Leads a level from its first tap to its reward. Stars and coins come from solving a level for the first
// time.
#pragma once

#include "games/pipe_colours/framework.h"
#include "games/pipe_colours/rules.h"

namespace harvask {

// What is seen of a cell of the board.
class CellView : public Component {
 public:
  Ref<Object> face, pipeParent;  // the face sinks; the pipes turn
  Ref<Image> background;
  Ref<Sprite> normal, hinted;
  Ref<Object> pipe;  // a template
  Event<int> onTap;

  void SetUp(int newIndex, const Board::Cell& cell);
  void ApplyRotationOnImage(int rotation, float seconds);
  void ShowHinted();
  void Show(size_t pipe, const Ref<Sprite>& picture, float delay);  // pours in
  void Pop();
  void Fall();
  void OnTap(const Touch&) override { onTap(index_); }

 private:
  int index_ = 0, quarters_ = 0;  // turned so far: it always turns the short way on
  std::vector<Ref<Image>> pipes_;
};

class GamePlayManager : public BaseController {
 public:
  static Ref<GamePlayManager> Current() { return Stage().Find<GamePlayManager>(); }
  Ref<Object> levelContainer, cell;  // the second is a template
  Ref<Text> title, group, message, hintPrice, skipPrice;
  Ref<Button> undo;
  Vec2 room{936, 936};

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
  void BuildBoard(const Level& level);
  void Changed();
  void ShowColors(bool pours);
  void Solved();
  void Record(bool paysStars);
  void ShowEnd(float delay, int rankBefore, float progressBefore, int coins);
  void Skip();
  Ref<Sprite> PictureOf(int index, size_t pipe) const;

  Level level_;
  std::optional<Board> board_;
  std::vector<Ref<CellView>> views_;
  std::vector<std::vector<Ref<Sprite>>> shown_;  // of each pipe
  std::map<std::string, Ref<Sprite>> pictures_;
  std::vector<UndoAction> undoList_;
  double startTime_ = 0;
};

}  // namespace harvask
