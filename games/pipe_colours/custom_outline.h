// A rim around a text or a picture, and a glint that can run along it.
#pragma once

#include "games/pipe_colours/framework.h"

namespace harvask {

// Draws what else its object shows four more times in its own colour, moved towards each corner. It stands
// before that in the object, so that the rim lies below. With a glint, some of the six corners of each
// picture's two triangles are lit.
class CustomOutline : public Drawable {
 public:
  float m_size = 4;  // canvas units
  bool glintEffect = false;
  int glintVertex = 0, glintWidth = 1;  // which corner, and how many beside it
  Color glintColor = kWhite;

  CustomOutline() { takesTouches = false; }
  void Draw(Painter& painter, Color tint) override;

 private:
  bool IsLit(int vertex) const;
};

}  // namespace harvask
