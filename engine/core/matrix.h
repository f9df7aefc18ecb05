// An affine transform of space: three axes and an origin.
#pragma once

#include "engine/core/math.h"

namespace engine {

struct Matrix {
  Vec3 x{1, 0, 0}, y{0, 1, 0}, z{0, 0, 1}, origin;

  // Scale first, then the turn (degrees; about z, then x, then y), then the move.
  static Matrix Of(Vec3 position, Vec3 degrees, Vec3 scale);

  Vec3 Turned(Vec3 v) const { return x * v.x + y * v.y + z * v.z; }  // without the move
  Vec3 operator*(Vec3 point) const { return Turned(point) + origin; }
  Matrix operator*(const Matrix& inner) const {
    return {Turned(inner.x), Turned(inner.y), Turned(inner.z), *this * inner.origin};
  }
  // A matrix without an inverse (a scale of zero) gives the one that maps everything to the origin.
  Matrix Inverse() const;
  // The turn and the scale that Of would take; a mirrored matrix has a negative x scale.
  Vec3 Angles() const;
  Vec3 Scale() const;
  bool operator==(const Matrix&) const = default;
};

}  // namespace engine
