#include "engine/draw/lines.h"

#include "engine/app.h"

namespace engine {

namespace {

// A band of any course: cuts across it, one after the other. Its sides fade out over one pixel.
class Band {
 public:
  struct Side {
    Vec2 at, outwards;  // outwards: of length 1, or 0 where nothing is to fade
  };
  void Add(Side left, Side right, Color color) { cuts_.push_back({left, right, color}); }

  void Paint(Painter& painter, const Matrix& matrix) {
    float pixel = 1 / std::max(painter.PixelsPerUnit(matrix), 1e-6f);
    vertices_.clear();
    indices_.clear();
    for (const Cut& cut : cuts_) {
      bool fadesBoth = cut.left.outwards != Vec2() && cut.right.outwards != Vec2();
      float inset = (fadesBoth ? std::min(pixel, Distance(cut.left.at, cut.right.at)) : pixel) / 2;
      Color color = cut.color;
      int first = int(vertices_.size());
      auto add = [&](const Side& side, float out, float alpha) {
        vertices_.push_back(
            {matrix * Vec3(side.at + side.outwards * out), color.WithAlpha(color.a * alpha), {}});
      };
      add(cut.left, pixel / 2, 0);
      add(cut.left, -inset, 1);
      add(cut.right, -inset, 1);
      add(cut.right, pixel / 2, 0);
      if (first == 0) continue;
      for (int i = 0; i < 3; ++i) {
        int a = first - 4 + i, b = first + i;
        indices_.insert(indices_.end(), {a, a + 1, b + 1, a, b + 1, b});
      }
    }
    painter.Triangles(nullptr, vertices_, indices_);
    cuts_.clear();
  }

 private:
  struct Cut {
    Side left, right;
    Color color;
  };
  std::vector<Cut> cuts_;
  std::vector<Vertex> vertices_;
  std::vector<int> indices_;
};

struct Knot {
  Vec2 at;
  float half;  // the line's half width here
  Color color;
};

Vec2 Left(Vec2 way) { return {-way.y, way.x}; }

int ArcSteps(float degrees, float radiusInPixels) {
  return std::clamp(int(std::abs(degrees) / 360 * (6 + 3 * std::sqrt(radiusInPixels))) + 1, 1, 96);
}

void AddEnd(Band& band, const Knot& knot, Vec2 way, bool isStart, float perUnit) {
  int steps = ArcSteps(180, knot.half * perUnit);
  for (int i = 0; i <= steps; ++i) {
    float angle = kPi / 2 * float(isStart ? i : steps - i) / float(steps);
    Vec2 along = way * (std::cos(angle) * (isStart ? -1.0f : 1.0f)), across = Left(way) * std::sin(angle);
    band.Add({knot.at + (along + across) * knot.half, along + across},
             {knot.at + (along - across) * knot.half, along - across}, knot.color);
  }
}

// The outer side goes round the corner, the inner one turns in its point.
void AddJoint(Band& band, const Knot& knot, Vec2 before, Vec2 after, float shortest, float perUnit) {
  float turn = Degrees(std::atan2(Cross(before, after), Dot(before, after)));
  if (std::abs(turn) < 0.5f) {
    Vec2 left = Left(after);
    band.Add({knot.at + left * knot.half, left}, {knot.at - left * knot.half, -left}, knot.color);
    return;
  }
  float side = turn > 0 ? 1.0f : -1.0f;  // the inner one: left or right
  Vec2 inwards = (Left(before) + Left(after)).Normalized() * side;
  if (inwards == Vec2()) inwards = before * -1.0f;
  float reach =
      std::min(knot.half / std::max(std::cos(Radians(turn) / 2), 0.05f), std::max(shortest, knot.half));
  Band::Side inner{knot.at + inwards * reach, inwards};
  int steps = ArcSteps(turn, knot.half * perUnit);
  for (int i = 0; i <= steps; ++i) {
    Vec2 outwards = Left(before).Rotated(turn * float(i) / float(steps)) * -side;
    Band::Side outer{knot.at + outwards * knot.half, outwards};
    band.Add(side > 0 ? inner : outer, side > 0 ? outer : inner, knot.color);
  }
}

void PaintLine(Painter& painter, const Matrix& matrix, std::vector<Knot>& knots, bool isClosed,
               bool roundEnds) {
  std::vector<Knot> all;
  for (const Knot& knot : knots) {
    if (all.empty() || Distance(all.back().at, knot.at) > 1e-5f) all.push_back(knot);
  }
  if (isClosed && all.size() > 2 && Distance(all.front().at, all.back().at) <= 1e-5f) all.pop_back();
  isClosed = isClosed && all.size() > 2;
  if (all.empty() || (all.size() == 1 && !roundEnds)) return;
  float perUnit = std::max(painter.PixelsPerUnit(matrix), 1e-6f);
  for (Knot& knot : all) {
    // Thinner than a pixel: paler instead.
    float pixels = 2 * knot.half * perUnit;
    knot.color.a *= std::min(pixels, 1.0f);
    knot.half *= std::max(pixels, 1.0f) / std::max(pixels, 1e-6f);
  }
  static thread_local Band band;
  int count = int(all.size());
  auto way = [&](int i) {
    return (all[size_t((i + 1) % count)].at - all[size_t((i + count) % count)].at).Normalized();
  };
  auto length = [&](int i) {
    return Distance(all[size_t((i + 1) % count)].at, all[size_t((i + count) % count)].at);
  };
  if (count == 1) {  // a dot
    AddEnd(band, all[0], {1, 0}, true, perUnit);
    AddEnd(band, all[0], {1, 0}, false, perUnit);
  } else if (isClosed) {
    // It begins and ends in the middle of its last stretch, so that nothing is painted twice.
    const Knot &last = all.back(), &first = all.front();
    Vec2 left = Left(way(-1)), middle = Mix(last.at, first.at, 0.5f);
    float half = (last.half + first.half) / 2;
    auto seam = [&] {
      band.Add({middle + left * half, left}, {middle - left * half, -left},
               Mix(last.color, first.color, 0.5f));
    };
    seam();
    for (int i = 0; i < count; ++i) {
      AddJoint(band, all[size_t(i)], way(i - 1), way(i), std::min(length(i - 1), length(i)), perUnit);
    }
    seam();
  } else {
    auto end = [&](const Knot& knot, Vec2 along, bool isStart) {
      if (roundEnds) return AddEnd(band, knot, along, isStart, perUnit);
      Vec2 left = Left(along);
      band.Add({knot.at + left * knot.half, left}, {knot.at - left * knot.half, -left}, knot.color);
    };
    end(all[0], way(0), true);
    for (int i = 1; i + 1 < count; ++i) {
      AddJoint(band, all[size_t(i)], way(i - 1), way(i), std::min(length(i - 1), length(i)), perUnit);
    }
    end(all[size_t(count - 1)], way(count - 2), false);
  }
  band.Paint(painter, matrix);
}

}  // namespace

// --- Lines ---

float Line::Length() const {
  float length = 0;
  for (size_t i = 1; i < points.size(); ++i) length += Distance(points[i - 1], points[i]);
  if (isClosed && points.size() > 2) length += Distance(points.back(), points.front());
  return length;
}

void Line::Draw(Painter& painter, Color tint) {
  std::vector<Knot> knots;
  knots.reserve(points.size());
  float whole = std::max(Length(), 1e-6f), passed = 0;
  for (size_t i = 0; i < points.size(); ++i) {
    if (i > 0) passed += Distance(points[i - 1], points[i]);
    float t = passed / whole;
    Color color = colors.Stops().empty() ? tint : tint * colors.At(t);
    knots.push_back({points[i], width * widths.At(t) / 2, color});
  }
  Matrix world;
  world.origin.z = object->Position().z;
  PaintLine(painter, inWorld ? world : object->WorldMatrix(), knots, isClosed, hasRoundEnds);
}

bool Line::IsHit(Vec2 local) const {
  Vec2 point = inWorld ? object->ToWorld(local).xy() : local;
  auto isNear = [&](Vec2 a, Vec2 b) {
    Vec2 along = b - a;
    float t =
        along.LengthSquared() > 0 ? std::clamp(Dot(point - a, along) / along.LengthSquared(), 0.0f, 1.0f) : 0;
    return Distance(point, a + along * t) <= width / 2;
  };
  for (size_t i = 1; i < points.size(); ++i) {
    if (isNear(points[i - 1], points[i])) return true;
  }
  return !points.empty() && isClosed && isNear(points.back(), points.front());
}

Rect Line::Bounds() const {
  if (points.empty()) return {};
  Vec2 low{1e30f, 1e30f}, high = -low;
  for (Vec2 point : points) {
    if (inWorld) point = object->ToLocal(point).xy();
    low = {std::min(low.x, point.x), std::min(low.y, point.y)};
    high = {std::max(high.x, point.x), std::max(high.y, point.y)};
  }
  return {low.x - width / 2, low.y - width / 2, high.x - low.x + width, high.y - low.y + width};
}

// --- Trails ---

void Trail::Clear() { points_.clear(); }

void Trail::OnLateFrame() {
  double now = Time().now;
  Vec3 at = object->Position();
  std::erase_if(points_, [&](const Point& point) { return point.time < now - seconds; });
  if (isEmitting && (points_.empty() || Distance(points_.back().at, at) >= step))
    points_.push_back({at, now});
}

void Trail::Draw(Painter& painter, Color tint) {
  if (points_.empty() || seconds <= 0) return;
  double now = Time().now;
  std::vector<Knot> knots;
  auto add = [&](Vec3 at, double time) {
    float age = float((now - time) / seconds);
    Color color = colors.Stops().empty() ? tint.WithAlpha(tint.a * (1 - age)) : tint * colors.At(age);
    knots.push_back({at.xy(), width * widths.At(age) / 2, color});
  };
  if (isEmitting) add(object->Position(), now);
  for (size_t i = points_.size(); i-- > 0;) add(points_[i].at, points_[i].time);
  Matrix world;
  world.origin.z = object->Position().z;
  if (knots.size() > 1) PaintLine(painter, world, knots, false, false);
}

// --- Discs ---

void Disc::Draw(Painter& painter, Color tint) {
  const Matrix& matrix = object->WorldMatrix();
  float turn = std::clamp(sweep, -360.0f, 360.0f);
  if (radius <= 0 || turn == 0) return;
  int steps = std::max(ArcSteps(turn, radius * painter.PixelsPerUnit(matrix)), 2);
  static thread_local Band band;
  for (int i = 0; i <= steps; ++i) {
    Vec2 out = Vec2{1, 0}.Rotated(from + turn * float(i) / float(steps));
    band.Add({out * radius, out}, {out * std::clamp(hole, 0.0f, radius), hole > 0 ? -out : Vec2()}, tint);
  }
  band.Paint(painter, matrix);
}

bool Disc::IsHit(Vec2 local) const {
  float distance = local.Length();
  if (distance > radius || distance < hole) return false;
  float turned = Wrap(sweep < 0 ? from - local.AngleDegrees() : local.AngleDegrees() - from, 360);
  return turned <= std::abs(sweep);
}
Rect Disc::Bounds() const { return {-radius, -radius, 2 * radius, 2 * radius}; }

REGISTER(Line, points, width, colors, widths, isClosed, hasRoundEnds, inWorld);
REGISTER(Trail, seconds, width, widths, colors, step, isEmitting, Clear);
REGISTER(Disc, radius, hole, from, sweep);

}  // namespace engine
