#include "games/move_lines/rules.h"

#include <algorithm>
#include <cmath>
#include <set>

namespace line {
namespace {

constexpr float kSame = 0.00001f;

bool IsSame(Vec2 a, Vec2 b) { return Distance(a, b) < kSame; }

// Its lines, cut at every point that they pass.
std::set<std::pair<int, int>> Pieces(const Figure& figure) {
  std::set<std::pair<int, int>> pieces;
  for (const Edge& line : figure) {
    std::vector<int> on{line.a, line.b};
    for (int id = 0; id < kPoints; ++id) {
      if (IsBetween(PlaceOf(line.a), PlaceOf(line.b), PlaceOf(id))) on.push_back(id);
    }
    std::ranges::sort(on, {}, [&](int id) { return Distance(PlaceOf(line.a), PlaceOf(id)); });
    for (size_t i = 1; i < on.size(); ++i) pieces.insert(std::minmax({on[i - 1], on[i]}));
  }
  return pieces;
}

}  // namespace

Vec2 PlaceOf(int point) {
  return {kPointDistance * float(point % kSide - 2), kPointDistance * float(2 - point / kSide)};
}

bool IsBetween(Vec2 a, Vec2 b, Vec2 place) {
  if (IsSame(a, place) || IsSame(b, place) || IsSame(a, b)) return false;
  return std::abs(Distance(a, place) + Distance(place, b) - Distance(a, b)) < 0.01f;
}

bool IsPartOf(Vec2 a1, Vec2 a2, Vec2 b1, Vec2 b2) {
  const bool first = IsBetween(b1, b2, a1), second = IsBetween(b1, b2, a2);
  return (first && second) || (second && (IsSame(a1, b1) || IsSame(a1, b2))) ||
         (first && (IsSame(a2, b1) || IsSame(a2, b2)));
}

std::optional<Vec2> Crossing(Vec2 p1, Vec2 p2, Vec2 q1, Vec2 q2) {
  const bool isSame = (IsSame(p1, q1) && IsSame(p2, q2)) || (IsSame(p1, q2) && IsSame(p2, q1));
  if (isSame || IsPartOf(p1, p2, q1, q2)) return (p1 + p2) / 2;
  if (IsPartOf(q1, q2, p1, p2)) return (q1 + q2) / 2;
  const Vec2 p = p2 - p1, q = q2 - q1;
  const float turn = Cross(p, q);
  if (std::abs(turn) < kSame) return std::nullopt;  // parallel
  const Vec2 place = p1 + p * (Cross(q1 - p1, q) / turn);
  if (IsBetween(p1, p2, place) && IsBetween(q1, q2, place)) return place;
  return std::nullopt;
}

std::optional<Vec2> CrossingOfBent(const Figure& figure, Edge bent, Vec2 middle) {
  for (const Edge& other : figure) {
    if (other == bent) continue;
    for (int end : {bent.a, bent.b}) {
      if (auto place = Crossing(PlaceOf(end), middle, PlaceOf(other.a), PlaceOf(other.b))) return place;
    }
  }
  return std::nullopt;
}

bool CanPull(const Figure& figure, const Pull& pull) {
  const Edge bent{pull.a, pull.b};
  return pull.to != pull.a && pull.to != pull.b && std::ranges::count(figure, bent) > 0 &&
         !CrossingOfBent(figure, bent, PlaceOf(pull.to));
}

bool Apply(Figure& figure, const Pull& pull) {
  if (!CanPull(figure, pull)) return false;
  figure.erase(std::ranges::find(figure, Edge{pull.a, pull.b}));
  figure.push_back({pull.a, pull.to});
  figure.push_back({pull.b, pull.to});
  return true;
}

bool Covers(const Figure& figure, Edge line) { return std::ranges::includes(Pieces(figure), Pieces({line})); }

bool IsSolved(const Figure& goal, const Figure& drawn) { return Pieces(drawn) == Pieces(goal); }

}  // namespace line
