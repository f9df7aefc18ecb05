// Solid things of plain colours: boxes, balls, parts of rings, tubes.
#pragma once

#include <vector>

#include "engine/core/curve.h"
#include "engine/draw/drawable.h"

namespace engine {

// Corners and the triangles between them, each seen from the side on which its corners run counter-clockwise.
struct Mesh {
  std::vector<Vec3> points;
  std::vector<Face> faces;

  static Mesh Box(Vec3 size);
  static Mesh Ball(float radius, int steps = 12);
  // A part of a ring that lies across the z axis: a whole disc, half a wall, a bar, a thin rim.
  static Mesh Sector(float innerRadius, float outerRadius, float from, float sweep, float depth,
                     int steps = 24);
  // The inside of a pipe along z, from 0 on; every second ring takes the second colour.
  static Mesh Tube(float radius, float length, int steps = 24, int rings = 4, Color second = kWhite);
};

// Shows a solid thing, shaded by a light from the upper left. A perspective camera suits it best; a flat one
// shows it without depth.
class Mesh3D : public Drawable {
 public:
  enum class Shape { kBox, kBall, kSector, kTube, kOwn } shape = Shape::kBox;
  Vec3 size{1, 1, 1};                 // of a box
  float radius = 1, innerRadius = 0;  // of the others
  float from = 0, sweep = 360;        // of a sector, degrees
  float depth = 1;                    // of a sector or tube, along z
  int steps = 24, rings = 4;          // how fine it is
  Color second = kWhite;              // of every other ring of a tube, times `color`
  Mesh mesh;                          // of kOwn

  void Draw(Painter& painter, Color tint) override;
  Rect Bounds() const override;

 private:
  struct Made {  // what the mesh was made from
    Shape shape;
    Vec3 size;
    float radius, innerRadius, from, sweep, depth;
    int steps, rings;
    Color second;
    bool operator==(const Made&) const = default;
  };
  const Mesh& Shown() const;
  mutable std::vector<Made> made_;
  mutable Mesh shown_;
};

}  // namespace engine
