// A board and a tray as JSON, as the games keep them whose moves can be taken back.
#pragma once

#include <functional>
#include <span>

#include "engine/scene/types.h"
#include "kits/arcade/blocks/round.h"

namespace arcade {

using engine::Data;

// What a game writes of a block. The board's empty cells hold one, too: of nothing.
struct BlockFormat {
  float pitch = 1;  // from one block of a piece to the next, in world units
  std::function<Data(Content, Data localPosition, int sortingOrder)> write;
  std::function<Content(const Data&)> read;  // throws when there is no such block
};

Data PlaceData(engine::Vec3 place);

// With the members gridData and tetrimoSpawnerData, to which a game may add its own. `waiting` are the places
// of the spawn points.
Data DataOf(const Round& round, const BlockFormat& format, std::span<const engine::Vec2> waiting);
// Throws, and leaves the round as it was, when the data is incomplete or describes no possible board or
// piece.
void ReadRound(const Data& data, const BlockFormat& format, Round& round);

}  // namespace arcade
