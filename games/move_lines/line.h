// One line between two points of the play card or the goal card.
#pragma once

#include "games/move_lines/framework.h"
#include "games/move_lines/level.h"

namespace line {

enum class LineType { goal_line, init_line_1, init_line_2 };

// Straight, bent while a finger pulls it, or springing back. The set that is not played lies lower and pales.
// Lines of the second set are hollow, so that colour isn't all that tells them apart.
class Line : public Component {
 public:
  // Drawn from here on: shadow, line, its hollow, dots.
  static constexpr int kRestOrder = 6, kMainOrder = 10;
  static constexpr float kLowered = -0.1f;

  Ref<engine::Line> body, shadow, hollow, gleam;
  float width = 0.2f, springSeconds = 1;

  Edge edge;
  LineType lineType = LineType::init_line_1;

  void Show(Edge newEdge, LineType type);
  void SetLook(Color color, bool isHollow);
  void Grow(float delay);     // from its first point to its second
  void Bend(Vec2 middle);     // a corner at that place
  void SpringBack();          // straight again
  void Swing();               // as a string that was touched
  void SetMain(bool isMain);  // belongs to the set that is played
  bool IsMain() const { return isMain_; }
  void ShineAt(float wayOfBeam);  // bright where the beam is, see WayOfBeam

  void OnLateFrame() override;

 private:
  std::vector<Vec2> Points() const;

  Color color_;
  std::optional<Vec2> middle_;
  bool isSpringing_ = false, isMain_ = true;
  float grown_ = 1;
};

// How far a beam of light has come that is about to light up this place. It crosses the card askew.
inline float WayOfBeam(Vec2 place) { return 0.94f * place.x + 0.34f * place.y; }

}  // namespace line
