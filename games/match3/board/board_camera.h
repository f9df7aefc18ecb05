// Shows the whole board, as large as its place on the screen allows.
#pragma once

#include "games/match3/board/run.h"

namespace duvovorarevuvuvi {

class BoardCamera : public Layout {
 public:
  Ref<Board> board;
  Ref<Object> area;  // on the canvas of this camera

  void Arrange() override;
};

}  // namespace duvovorarevuvuvi
