// Vectors, colours and small number helpers that every room uses.
#pragma once

#include <algorithm>
#include <cmath>
#include <cstdint>
#include <string_view>

namespace engine {

inline constexpr float kPi = 3.14159265358979323846f;
inline constexpr float Radians(float degrees) { return degrees * (kPi / 180.0f); }
inline constexpr float Degrees(float radians) { return radians * (180.0f / kPi); }

struct Vec2 {
  float x = 0, y = 0;

  constexpr Vec2 operator+(Vec2 o) const { return {x + o.x, y + o.y}; }
  constexpr Vec2 operator-(Vec2 o) const { return {x - o.x, y - o.y}; }
  constexpr Vec2 operator*(Vec2 o) const { return {x * o.x, y * o.y}; }
  constexpr Vec2 operator/(Vec2 o) const { return {x / o.x, y / o.y}; }
  constexpr Vec2 operator*(float s) const { return {x * s, y * s}; }
  constexpr Vec2 operator/(float s) const { return {x / s, y / s}; }
  constexpr Vec2 operator-() const { return {-x, -y}; }
  constexpr Vec2& operator+=(Vec2 o) { return *this = *this + o; }
  constexpr Vec2& operator-=(Vec2 o) { return *this = *this - o; }
  constexpr Vec2& operator*=(float s) { return *this = *this * s; }
  constexpr bool operator==(const Vec2&) const = default;

  float Length() const { return std::sqrt(x * x + y * y); }
  constexpr float LengthSquared() const { return x * x + y * y; }
  // The direction alone; zero stays zero.
  Vec2 Normalized() const {
    float length = Length();
    return length > 1e-6f ? *this / length : Vec2{};
  }
  // Counter-clockwise from the x axis.
  float AngleDegrees() const { return Degrees(std::atan2(y, x)); }
  Vec2 Rotated(float degrees) const {
    float c = std::cos(Radians(degrees)), s = std::sin(Radians(degrees));
    return {x * c - y * s, x * s + y * c};
  }
};
constexpr Vec2 operator*(float s, Vec2 v) { return v * s; }
constexpr float Dot(Vec2 a, Vec2 b) { return a.x * b.x + a.y * b.y; }
constexpr float Cross(Vec2 a, Vec2 b) { return a.x * b.y - a.y * b.x; }
inline float Distance(Vec2 a, Vec2 b) { return (a - b).Length(); }

struct Vec3 {
  float x = 0, y = 0, z = 0;

  constexpr Vec3() = default;
  constexpr Vec3(float x, float y, float z = 0) : x(x), y(y), z(z) {}
  constexpr Vec3(Vec2 v, float z = 0) : x(v.x), y(v.y), z(z) {}  // a flat point lies at depth 0
  constexpr Vec2 xy() const { return {x, y}; }

  constexpr Vec3 operator+(Vec3 o) const { return {x + o.x, y + o.y, z + o.z}; }
  constexpr Vec3 operator-(Vec3 o) const { return {x - o.x, y - o.y, z - o.z}; }
  constexpr Vec3 operator*(Vec3 o) const { return {x * o.x, y * o.y, z * o.z}; }
  constexpr Vec3 operator*(float s) const { return {x * s, y * s, z * s}; }
  constexpr Vec3 operator/(float s) const { return {x / s, y / s, z / s}; }
  constexpr Vec3 operator-() const { return {-x, -y, -z}; }
  constexpr Vec3& operator+=(Vec3 o) { return *this = *this + o; }
  constexpr Vec3& operator-=(Vec3 o) { return *this = *this - o; }
  constexpr Vec3& operator*=(float s) { return *this = *this * s; }
  constexpr bool operator==(const Vec3&) const = default;

  constexpr float LengthSquared() const { return x * x + y * y + z * z; }
  float Length() const { return std::sqrt(LengthSquared()); }
  Vec3 Normalized() const {
    float length = Length();
    return length > 1e-6f ? *this / length : Vec3{};
  }
};
constexpr Vec3 operator*(float s, Vec3 v) { return v * s; }
constexpr float Dot(Vec3 a, Vec3 b) { return a.x * b.x + a.y * b.y + a.z * b.z; }
constexpr Vec3 Cross(Vec3 a, Vec3 b) {
  return {a.y * b.z - a.z * b.y, a.z * b.x - a.x * b.z, a.x * b.y - a.y * b.x};
}
inline float Distance(Vec3 a, Vec3 b) { return (a - b).Length(); }

// A rectangle by its lower left corner; y points up.
struct Rect {
  float x = 0, y = 0, width = 0, height = 0;

  static constexpr Rect Around(Vec2 center, Vec2 size) {
    return {center.x - size.x / 2, center.y - size.y / 2, size.x, size.y};
  }
  constexpr Vec2 Min() const { return {x, y}; }
  constexpr Vec2 Max() const { return {x + width, y + height}; }
  constexpr Vec2 Size() const { return {width, height}; }
  constexpr Vec2 Center() const { return {x + width / 2, y + height / 2}; }
  constexpr bool Contains(Vec2 p) const {
    return p.x >= x && p.y >= y && p.x <= x + width && p.y <= y + height;
  }
  constexpr bool Overlaps(const Rect& o) const {
    return x < o.x + o.width && o.x < x + width && y < o.y + o.height && o.y < y + height;
  }
  constexpr bool operator==(const Rect&) const = default;
};

struct Color {
  float r = 1, g = 1, b = 1, a = 1;

  // "#RRGGBB" or "#RRGGBBAA"; anything else throws std::invalid_argument.
  static Color Parse(std::string_view text);
  static constexpr Color Hex(uint32_t rgb, float alpha = 1) {
    return {float(rgb >> 16 & 255) / 255, float(rgb >> 8 & 255) / 255, float(rgb & 255) / 255, alpha};
  }
  constexpr Color WithAlpha(float alpha) const { return {r, g, b, alpha}; }
  constexpr Color operator*(Color o) const { return {r * o.r, g * o.g, b * o.b, a * o.a}; }
  constexpr bool operator==(const Color&) const = default;
};
inline constexpr Color kWhite{1, 1, 1, 1}, kBlack{0, 0, 0, 1}, kClear{1, 1, 1, 0};

// From a at t = 0 to b at t = 1, and on beyond both.
template <class T>
constexpr T MixUnclamped(T a, T b, float t) {
  return a + (b - a) * t;
}
constexpr Color MixUnclamped(Color a, Color b, float t) {
  return {MixUnclamped(a.r, b.r, t), MixUnclamped(a.g, b.g, t), MixUnclamped(a.b, b.b, t),
          MixUnclamped(a.a, b.a, t)};
}
// The same, held between a and b.
template <class T>
constexpr T Mix(T a, T b, float t) {
  return MixUnclamped(a, b, std::clamp(t, 0.0f, 1.0f));
}

// One step of at most `step` from a towards b.
inline float MoveTowards(float a, float b, float step) {
  return std::abs(b - a) <= step ? b : a + std::copysign(step, b - a);
}
template <class Vec>
Vec MoveTowards(Vec a, Vec b, float step) {
  float distance = (b - a).Length();
  return distance <= step || distance < 1e-9f ? b : a + (b - a) * (step / distance);
}

// Into 0..length, also for negative values.
inline float Wrap(float value, float length) { return value - std::floor(value / length) * length; }
// The shortest turn from a to b, in -180..180.
inline float AngleBetween(float a, float b) { return Wrap(b - a + 180, 360) - 180; }

}  // namespace engine
