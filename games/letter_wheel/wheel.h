// The wheel of letters, and the finger that spells on it.
#pragma once

#include "games/letter_wheel/framework.h"
#include "games/letter_wheel/level.h"

namespace words {

class WheelLetter : public Component {
 public:
  Ref<Object> disc;  // below a chosen letter
  Ref<Text> text;
  Color color, chosenColor;
  void SetChosen(bool isChosen);
};

// How large wheel and letters are; the first entry is for one letter, the last one also for more.
struct PanSetting {
  float scale = 1, letterRadius = 188, letterScale = 1;
};

// Where the letters lie. Slots are counted from the top, counter-clockwise.
class Pan : public framework::OneOfScene<Pan> {
 public:
  Ref<Object> letter;  // a template
  Ref<Object> imageTr, centerPoint;
  std::vector<PanSetting> panSettings;

  std::vector<Vec2> letterPositions;          // of the slots, from the centre
  std::vector<Ref<WheelLetter>> letterTexts;  // in the order of the level's word
  std::vector<int> indexes;                   // which letter of the word lies in a slot

  void Load(const GameLevel& gameLevel, int newLevel);
  void Shuffle();
  const Ref<WheelLetter>& LetterIn(int slot) const { return letterTexts[size_t(indexes[size_t(slot)])]; }
  std::string Spell(const std::vector<int>& slots) const;  // in capitals

 private:
  void Tilt(const Ref<WheelLetter>& one) const;
  Word word_;  // in capitals
  int level_ = 0;
};

// What is being spelled, above the wheel; its colour then says what the word was.
class TextPreview : public framework::OneOfScene<TextPreview> {
 public:
  Ref<Object> content;
  Ref<Image> background;
  Ref<Text> text;
  Color defaultColor, answerColor, validColor, wrongColor, existColor;

  void SetText(const std::string& word);
  const std::string& GetText() const { return text->text; }
  void FadeIn();
  void FadeOut();
};

// Follows the finger from letter to letter, and back again. Hands cut corners, and their ways lead close past
// letters that they don't mean. What tells one from the other: at a letter that is meant the finger turns.
class LineDrawer : public framework::OneOfScene<LineDrawer> {
 public:
  Ref<Line> line;
  Ref<Object> finger;
  float RADIUS = 36;                // canvas units: so near to its middle a letter is always meant
  float TURN_RADIUS = 96;           // and so near where the finger begins, turns, rests or lets go
  std::vector<int> currentIndexes;  // the slots chosen so far

  bool IsDragging() const { return isDragging_; }
  void Follow(Vec2 place, bool letsGo = false);  // the finger is there now, or the hand of a lesson
  void Cancel();                                 // nothing was spelled
  void OnPress(const Touch& touch) override;
  void OnFrame() override;
  void OnRelease(const Touch& touch) override;

 private:
  void MoveTo(Vec2 place);
  void PullTail(Vec2 place);
  bool Turns(Vec2 place) const;
  void Choose(int slot);
  void DropLast();
  void Clear();
  bool isDragging_ = false;
  Vec2 tail_;  // follows the finger, and tells where that comes from
  double pulledAt_ = 0;
};

}  // namespace words
