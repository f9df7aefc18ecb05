// The crossword above the wheel: its cells, and what a spelled word does to them.
#pragma once

#include "games/letter_wheel/framework.h"
#include "games/letter_wheel/level.h"
#include "games/letter_wheel/rules.h"

namespace words {

// One letter of the crossword; where two words cross they share it.
class Cell : public Component {
 public:
  Ref<Image> box;
  Ref<Text> letterText;
  Ref<Object> ring;  // while a tap may open the cell
  Ref<Sprite> empty, filled, hinted, flash;
  Color filledColor, hintedColor, flashColor;
  Event<const Ref<Cell>&> onCellClick;

  std::string letter;
  bool IsShown = false;

  void ShowText(bool isFound);       // at once; a letter that was only given looks different
  void ShowAnswer(float delay = 0);  // found
  void ShowHint();                   // given
  void OnTap(const Touch&) override { onCellClick(this); }

 private:
  void Look(const Ref<Sprite>& sprite, Color color);
};

struct LineWord {
  std::string answer;  // in capitals
  std::vector<Ref<Cell>> cells{};
  bool isShown = false;  // solved

  bool IsAllShown() const;
};

class WordRegion : public framework::OneOfScene<WordRegion> {
 public:
  Ref<Object> cell;         // a template
  Ref<Object> lineWordsTr;  // holds the cells
  Vec2 room{920, 706};      // for all of them
  float cellSize = 94;      // the largest
  std::vector<LineWord> lines;

  void Load(const GameLevel& gameLevel);
  // What the player has spelled, in capitals.
  void CheckAnswer(const std::string& word);
  void HintClick();
  void PickBoxClick();

 private:
  void Build(const std::vector<CrossedWord>& crossedWords);
  void Fit();
  void Restore();
  void CheckGameComplete();
  void Celebrate();
  bool Solve(LineWord& line);  // false when it was solved before
  bool ShowHint();
  void OnCellClick(const Ref<Cell>& cell);
  void ShowRings(bool isShown);

  std::vector<std::string> validWords_;
  std::map<Position, Ref<Cell>> cells_;
  bool enablePickBox_ = false;  // a tap opens a cell
};

}  // namespace words
