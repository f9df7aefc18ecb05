#include "games/sliding_tiles/ball.h"

namespace roll {

void Ball::OnCreate() {
  for (const Ref<Object>& star : headerStars) star->SetActive(false);
}

void Ball::MoveBall(std::vector<Ref<Tile>> track) {
  constexpr float kUntilTileRests = 0.1f;
  track_ = std::move(track);
  hurry_ = Add<framework::HurriedByTouch>();
  After(kUntilTileRests, [this] { RollOverNextTile(); });
}

void Ball::RollOverNextTile() {
  constexpr float kSpeed = 500;  // board units a second
  constexpr float kUntilStar = 0.1f;
  if (next_ >= track_.size()) {
    hurry_->Destroy();
    Sound::instance->Play(Sound::BallEnd);
    Tween::PunchScale(object, {0.25f, 0.25f, 0}, 0.3f, 4);
    return onGoal();
  }
  const Ref<Tile> tile = track_[next_++];
  if (tile->p.hasStar) After(kUntilStar, [this, star = tile->star] { CollectStar(star); });

  const std::vector<Path>& paths = tile->p.paths;
  const float width = tile->width;
  Vec2 target;  // from the tile's middle
  if (paths.size() == 2) {
    const bool entersFirst = GetPathVector(paths[0]) + GetPathVector(outPath_) == Cell{};
    const Vec2 entry = Units(GetPathVector(paths[entersFirst ? 0 : 1]));
    outPath_ = paths[entersFirst ? 1 : 0];
    const Vec2 exit = Units(GetPathVector(outPath_));
    target = exit * (width / 2);
    if (entry + exit != Vec2{}) {
      const auto place = [&](Vec2 fromMiddle) { return tile->object->ToWorld(Vec3(fromMiddle)); };
      const float unit = Distance(place({1, 0}), place({}));
      Tween::MoveAlong(object,
                       {object->Position(), place(entry * (width / 3)),
                        place((entry + exit) * (width * 0.14f)), place(exit * (width / 3)), place(target)},
                       kSpeed * unit)
          ->BySpeed()
          ->With(Ease::kLinear)
          ->Then([this] { RollOverNextTile(); });
      return;
    }
  } else if (tile->p.type == TileP::Start) {
    outPath_ = paths[0];
    target = Units(GetPathVector(outPath_)) * (width / 2);
  }
  Tween::MoveAnchoredTo(object, CellCentre(tile->position, width) + target, kSpeed)
      ->BySpeed()
      ->With(Ease::kLinear)
      ->Then([this] { RollOverNextTile(); });
}

void Ball::CollectStar(const Ref<Object>& star) {
  constexpr float kFlight = 0.7f, kGrow = 0.2f, kSideways = 0.5f;
  if (starsCollected_ >= int(headerStars.size())) return;
  const Ref<Object> slot = headerStars[size_t(starsCollected_++)];
  const Vec3 from = star->Position(), to = slot->Parent()->Position(), way = to - from;
  const float length = std::max(std::hypot(way.x, way.y), 0.01f);
  const Vec3 middle = (from + to) * 0.5f + Vec3{way.y, -way.x, 0} * (kSideways / length);
  star->SetParent(starFlyingRegion);
  Tween::ScaleTo(star, 1, kFlight);  // the board may be larger than the header
  Sound::instance->Play(Sound::GetStar);
  Tween::MoveAlong(star, {from, middle, to}, kFlight)->Then([star, slot] {
    slot->SetActive(true);
    slot->SetLocalScale(0);
    Tween::ScaleTo(slot, 1, kGrow)->Then([star] { star->Destroy(); });  // not before, or it would blink
  });
}

REGISTER(Ball, starFlyingRegion, headerStars, onGoal);

}  // namespace roll
