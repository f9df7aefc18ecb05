#include "games/make_ten/tray.h"

namespace ten {

BlockLook TetrimoSpawner::LookOf(Content number) const {
  const TetrimoPieceFace& face = faces.at(size_t(number - 1));
  return {face.backgroundPieceColorWhenActive, face.lip, face.number, face.color};
}

REGISTER_RECORD(TetrimoPieceFace, number, color, backgroundPieceColorWhenActive, lip);
REGISTER(TetrimoSpawner, tetrimo, faces);

}  // namespace ten
