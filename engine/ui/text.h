// Texts on a canvas or in the world.
#pragma once

#include <memory>
#include <string>

#include "engine/draw/sprite.h"

namespace engine {

// In the world 100 units of its size are one world unit.
//
// Marks in the text: <color=#D6403F>..</color> or a colour's name, <size=40>, <b>, <sprite=star>. Other signs
// "<" are plain text. Font names: "title" (Quicksand Bold), "text" (Lato Bold); Cyrillic, Chinese and card
// suits come from fallback fonts.
class Text : public Drawable {
 public:
  std::string text;
  std::string font = "title";
  float size = 42;  // canvas units
  enum class Align { kLeft, kCenter, kRight } align = Align::kCenter;
  enum class VerticalAlign { kTop, kMiddle, kBottom, kBaseline } verticalAlign = VerticalAlign::kMiddle;
  bool wraps = true;
  // Too long for its rectangle: shrinks to 80 %, then wraps (if it may), then ends in an ellipsis.
  bool fits = true;
  bool richText = true;
  float lineHeight = 0;     // 0: the font's own
  float letterSpacing = 0;  // canvas units
  float thicken = 0;        // a rim in its own colour
  float outline = 0;        // a rim in outlineColor
  Color outlineColor = kWhite;
  Vec2 shadow;  // its offset; 0: none
  Color shadowColor{0, 0, 0, 0.3f};
  bool fixedDigits = false;  // each digit in a cell of 0.62 em, so that counting does not jitter

  Vec2 PreferredSize() const;  // on one line, or wrapped to the rectangle's width if it wraps
  bool IsCut() const;          // ends in an ellipsis, because it does not fit
  void Draw(Painter& painter, Color tint) override;
  Rect Bounds() const override;
  Text();
  ~Text() override;

 private:
  struct Setting;  // letters in their places, kept until something changes
  const Setting& Set() const;
  mutable std::unique_ptr<Setting> setting_;
};

}  // namespace engine
