// How a finger pulls lines.
#pragma once

#include "games/move_lines/board.h"

namespace line {

// Takes the nearest line, bends it to the point under the finger, and makes the move when it is let go. Two
// taps switch to the other set of lines; one that can't be taken now only swings.
class LineDrag : public Component {
 public:
  Ref<GameControl> game;
  Ref<TutorialControl> tutorial;
  Ref<Disc> midPoint, crossSprite;  // under the finger; where the line would cross another
  Ref<Clip> takenClip, refusedClip;
  float reach = 0.5f, snap = 1;  // of a finger to a line; of a pulled line to a point
  Vec2 fingerDistance;           // from the finger to where it holds the line

  void OnFrame() override;

 private:
  struct Tap {
    double time;
    Vec2 place;
  };

  Ref<Line> LineAt(Vec2 place, bool isOffered) const;
  void Pick(Vec2 place);
  void Pull(Vec2 place);
  void Release(bool isTap);
  void CountTap(bool isTap, Vec2 place);

  Ref<Line> selected_;
  std::optional<int> target_;   // the point that the line is held over
  std::optional<Tap> lastTap_;  // none after a pull, or a second one
};

}  // namespace line
