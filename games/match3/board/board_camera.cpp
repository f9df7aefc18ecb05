#include "games/match3/board/board_camera.h"

namespace duvovorarevuvuvi {

void BoardCamera::Arrange() {
  constexpr int kFewestColumns = 7, kFewestRows = 7;  // of a smaller board the pieces grow no larger
  constexpr float kRim = 0.3f, kBaskets = 0.5f;       // what catches collectibles hangs below the board
  if (!board->level) return;
  const Rect place = area->WorldBounds(), seen = Get<Camera>()->VisibleWorld();
  if (place.width <= 0 || place.height <= 0) return;
  const float below = board->level->Has(TARGET_TYPE::COLLECTIBLE) ? kBaskets : 0;
  const float width = float(std::max(board->column(), kFewestColumns)) * Field::NodeSize() + kRim;
  const float height = float(std::max(board->row(), kFewestRows)) * Field::NodeSize() + kRim + below;
  const float zoom = std::max(width / place.width, height / place.height);
  const Vec3 middle =
      (board->NodeLocalPosition(0, 0) + board->NodeLocalPosition(board->row() - 1, board->column() - 1)) / 2 -
      Vec3{0, below / 2};
  const Vec3 at = middle - Vec3(place.Center() - seen.Center()) * zoom;
  constexpr float kUnseen = 1e-5f;  // rounding: it would have a board at rest painted in each frame
  if (std::abs(zoom - 1) < kUnseen && Distance(at, object->Position()) < kUnseen) return;
  Get<Camera>()->halfHeight *= zoom;
  object->SetPosition(at);
}

REGISTER(BoardCamera, board, area);

}  // namespace duvovorarevuvuvi
