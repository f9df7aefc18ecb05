// Lines between the points of a 5 x 5 grid, and what may be done with them.
#pragma once

#include <optional>
#include <vector>

#include "engine/core/math.h"

namespace line {
using engine::Vec2;

inline constexpr int kSide = 5, kPoints = kSide * kSide;
inline constexpr float kPointDistance = 1.6f;

// Places on the play card, around its middle. Point 0 is at the upper left, 24 at the lower right.
Vec2 PlaceOf(int point);

struct Edge {
  int a = 0, b = 0;
  bool Joins(int c, int d) const { return (a == c && b == d) || (a == d && b == c); }
  bool operator==(const Edge& other) const { return Joins(other.a, other.b); }
};
using Figure = std::vector<Edge>;

// One line pulled by its middle onto a point.
struct Pull {
  int a = 0, b = 0, to = 0;
  bool operator==(const Pull&) const = default;
};

bool IsBetween(Vec2 a, Vec2 b, Vec2 place);                        // strictly inside the segment
bool IsPartOf(Vec2 a1, Vec2 a2, Vec2 b1, Vec2 b2);                 // a lies on b and is shorter
std::optional<Vec2> Crossing(Vec2 p1, Vec2 p2, Vec2 q1, Vec2 q2);  // touching at an end is none

// Where the line, bent to `middle`, meets another line of its own figure.
std::optional<Vec2> CrossingOfBent(const Figure& figure, Edge bent, Vec2 middle);

bool CanPull(const Figure& figure, const Pull& pull);
bool Apply(Figure& figure, const Pull& pull);  // false, and nothing changes, when it can't be done

bool Covers(const Figure& figure, Edge line);  // all of the line is drawn in it

// Both look the same, however their lines are divided.
bool IsSolved(const Figure& goal, const Figure& drawn);

}  // namespace line
