// What the common templates of content/common/ do.
#pragma once

#include <string>
#include <vector>

#include "engine/audio/audio.h"
#include "engine/ui/canvas.h"
#include "engine/ui/layout.h"
#include "engine/ui/text.h"

namespace engine {

// Makes the rectangle as wide as the text of its object, for rows.
class TextWidth : public Layout {
 public:
  float extra = 0, atMost = 0;  // 0: any width
  void Arrange() override;
};

// Opens a dialog whenever its object is switched on, and closes it gently. One whose Group lets touches pass
// only shows something: what is held, and the back key, stay with what lies below.
class Popup : public Component {
 public:
  Ref<Object> sheet;           // grows into place
  bool closesOnEscape = true;  // the back key is the harmless answer: onEscape if it has handlers, else Close
  Event<> onOpened, onClosed, onEscape;

  void Open();   // also one that is just closing
  void Close();  // the object is switched off at the end
  void Show(bool isShown) { isShown ? Open() : Close(); }
  bool IsClosing() const { return isClosing_; }
  void FinishClosing();                             // at once, when it is closing
  static const std::vector<Ref<Popup>>& AllOpen();  // the latest last
  void OnEnable() override;
  void OnDisable() override;
  bool OnBackKey() override;

 private:
  bool LetsTouchesPass() const;
  void End();
  bool isClosing_ = false;
};

// Game time stands still while its object is active: on a pause, a question. Any number may be open at once.
class Halt : public Component {
 public:
  void OnEnable() override;
  void OnDisable() override;
};

// What opens unasked over a game answers no tap at first: that one was meant for the game.
void PassFirstTaps(const Ref<Group>& window);

// Shows how many stars are earned: at once, or one after the other with a sound each.
class Stars : public Component {
 public:
  std::vector<Ref<Object>> stars;
  std::vector<Ref<Clip>> sounds;
  std::vector<float> delays;  // seconds until each one lands; the others follow close behind
  int earned = 0;
  bool landsWhenShown = true;
  Event<> onLanded;  // the last one is there

  void Show(int count);  // lands them
  void Set(int count);   // at once
  void OnEnable() override;

 private:
  Routine Land();
};

// Counts a number up in a text, with a gap between thousands.
class CountUp : public Component {
 public:
  Ref<Text> text;
  std::string before, after;  // around the number
  float seconds = 0.6f;
  void Set(int value);  // at once
  void CountTo(int value);
  int Shown() const { return shown_; }

 private:
  int shown_ = 0;
};

// 9120 as "9 120" with a narrow gap; from 100 000 on 100K, 1.2M.
std::string Grouped(int64_t value);
// With all digits: a score, whose every point is to be seen.
std::string InFull(int64_t value);

}  // namespace engine
