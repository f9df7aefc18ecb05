// One line between two points of the play card.
#pragma once

#include "engine/engine.h"
#include "games/move_lines/level.h"

namespace line {
using namespace engine;

enum class LineType { goal_line, init_line_1, init_line_2 };

// Straight, bent while a finger pulls it, or springing back. The set that is not played lies lower.
class Line : public Component {
 public:
  Ref<engine::Line> body, shadow;
  float width = 0.2f, springSeconds = 1;

  Edge edge;
  LineType lineType = LineType::init_line_1;

  void Show(Edge newEdge, LineType type, Color color);
  void Grow(float delay);      // from its first point to its second
  void Bend(Vec2 middle);      // a corner at that place
  void SpringBack(Vec2 from);  // straight again
  void SetMain(bool isMain);   // belongs to the set that is played
  bool CanBeChosen() const { return !isSpringing_; }

  void OnLateFrame() override;

 private:
  std::optional<Vec2> middle_;
  bool isSpringing_ = false, isMain_ = true;
  float grown_ = 1;
};

}  // namespace line
