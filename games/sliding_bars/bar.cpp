#include "games/sliding_bars/bar.h"

namespace unblockbar {

void Bar::Place(const Utils::BarInfo& info, float cellSize) {
  isHorizontal = info.IsHorizontal();
  isRedBar = info.IsTarget();
  sizeH = info.size.x;
  sizeV = info.size.y;
  pos = {float(info.pos.x), float(info.pos.y)};
  barSize = cellSize;
  object->SetAnchors({{0, 0}, {0, 0}, {0.5f, 0.5f}, {}});
  UpdateLocalPosition();
  UpdateSprite();
}

void Bar::UpdateSprite() {
  Get<Image>()->sprite = isHorizontal ? barHSprite : barVSprite;
  // Its corners are as round at any size of the cells: the template's scale is that of the picture.
  object->SetSize(Vec2{barSize * float(sizeH) - gap, barSize * float(sizeV) - gap} / object->LocalScale().x);
}

void Bar::MoveTo(Vec2 delta) {
  pos += delta;
  GlideTo(Middle());
}

Vec2 Bar::Within(Vec2 wanted) const {
  Vec2 place = Middle();
  float& along = isHorizontal ? place.x : place.y;
  const float half = float(isHorizontal ? sizeH : sizeV) / 2;
  along = std::clamp(isHorizontal ? wanted.x : wanted.y, barSize * (limit.x + half),
                     barSize * (limit.y + 1 - half));
  return place;
}

Vec2 Bar::LetGoAt(Vec2 place) {
  // Halfway between two cells the even one is taken.
  const Vec2 rest{std::nearbyint(place.x / barSize - float(sizeH) / 2),
                  std::nearbyint(place.y / barSize - float(sizeV) / 2)};
  const Vec2 moved = rest - pos;
  pos = rest;
  const int cells = int(isHorizontal ? moved.x : moved.y);
  if (cells != 0) {
    onMoveBar(cells);
    if (Sound::instance) Sound::instance->Play(Sound::Slide);
  }
  return Middle();
}

REGISTER(Bar, barHSprite, barVSprite, gap, onMoveBar);

}  // namespace unblockbar
