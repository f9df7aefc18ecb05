#include <charconv>
#include <cstdio>
#include <stdexcept>

#include "engine/core/log.h"
#include "engine/core/math.h"
#include "engine/core/matrix.h"
#include "engine/core/random.h"
#include "engine/core/ref.h"

namespace engine {

NoneError::NoneError(const std::type_info& type)
    : std::logic_error("a reference to " + detail::ReadableName(type) + " reads as none") {}

// --- Log ---

namespace {

void PrintLine(const LogLine& line) {
  const char* mark = line.level == LogLevel::kError     ? "error: "
                     : line.level == LogLevel::kWarning ? "warning: "
                                                        : "";
  std::fprintf(stderr, "%s%s\n", mark, line.text.c_str());
}
thread_local LogSink logSink = PrintLine;

template <class Number>
void AppendNumber(std::string& out, Number value) {
  char digits[32];
  auto end = std::to_chars(digits, digits + sizeof digits, value).ptr;
  out.append(digits, end);
}

}  // namespace

void WriteLog(LogLevel level, std::string text) {
  if (logSink) logSink({level, std::move(text)});
}
LogSink SetLogSink(LogSink sink) { return std::exchange(logSink, std::move(sink)); }
void AppendText(std::string& out, double value) { AppendNumber(out, value); }
void AppendText(std::string& out, float value) { AppendNumber(out, value); }

// --- Colours ---

Color Color::Parse(std::string_view text) {
  uint32_t value = 0;
  bool isColor = (text.size() == 7 || text.size() == 9) && text[0] == '#';
  if (isColor) {
    auto [end, error] = std::from_chars(text.data() + 1, text.data() + text.size(), value, 16);
    isColor = error == std::errc() && end == text.data() + text.size();
  }
  if (!isColor)
    throw std::invalid_argument("expected a colour such as #5C62E8, found \"" + std::string(text) + "\"");
  return text.size() == 7 ? Hex(value) : Hex(value >> 8, float(value & 255) / 255);
}

// --- Matrices ---

Matrix Matrix::Of(Vec3 position, Vec3 degrees, Vec3 scale) {
  float cz = std::cos(Radians(degrees.z)), sz = std::sin(Radians(degrees.z));
  if (degrees.x == 0 && degrees.y == 0) {
    return {{cz * scale.x, sz * scale.x, 0}, {-sz * scale.y, cz * scale.y, 0}, {0, 0, scale.z}, position};
  }
  float cx = std::cos(Radians(degrees.x)), sx = std::sin(Radians(degrees.x));
  float cy = std::cos(Radians(degrees.y)), sy = std::sin(Radians(degrees.y));
  Vec3 x{cy * cz + sy * sx * sz, cx * sz, -sy * cz + cy * sx * sz};
  Vec3 y{-cy * sz + sy * sx * cz, cx * cz, sy * sz + cy * sx * cz};
  Vec3 z{sy * cx, -sx, cy * cx};
  return {x * scale.x, y * scale.y, z * scale.z, position};
}

Matrix Matrix::Inverse() const {
  Vec3 a = Cross(y, z), b = Cross(z, x), c = Cross(x, y);
  float volume = Dot(x, a);
  if (volume == 0) return {{}, {}, {}, {}};
  a = a / volume, b = b / volume, c = c / volume;
  Matrix inverse{{a.x, b.x, c.x}, {a.y, b.y, c.y}, {a.z, b.z, c.z}, {}};
  inverse.origin = -inverse.Turned(origin);
  return inverse;
}

Vec3 Matrix::Scale() const {
  float mirror = Dot(x, Cross(y, z)) < 0 ? -1 : 1;
  return {x.Length() * mirror, y.Length(), z.Length()};
}

Vec3 Matrix::Angles() const {
  Vec3 scale = Scale();
  Vec3 right = scale.x != 0 ? x / scale.x : Vec3{1, 0, 0};
  Vec3 up = scale.y != 0 ? y / scale.y : Vec3{0, 1, 0};
  Vec3 ahead = scale.z != 0 ? z / scale.z : Cross(right, up);
  float tilt = std::asin(std::clamp(-ahead.y, -1.0f, 1.0f));
  return {Degrees(tilt), Degrees(std::atan2(ahead.x, ahead.z)), Degrees(std::atan2(right.y, up.y))};
}

// --- Chance: xoshiro256**, seeded by splitmix64 ---

namespace {
uint64_t RotateLeft(uint64_t value, int bits) { return (value << bits) | (value >> (64 - bits)); }
}  // namespace

Random::Random(uint64_t seed) {
  for (uint64_t& word : state_) {
    seed += 0x9E3779B97F4A7C15;
    uint64_t mixed = seed;
    mixed = (mixed ^ (mixed >> 30)) * 0xBF58476D1CE4E5B9;
    mixed = (mixed ^ (mixed >> 27)) * 0x94D049BB133111EB;
    word = mixed ^ (mixed >> 31);
  }
}

uint64_t Random::Next() {
  uint64_t result = RotateLeft(state_[1] * 5, 7) * 9;
  uint64_t shifted = state_[1] << 17;
  state_[2] ^= state_[0];
  state_[3] ^= state_[1];
  state_[1] ^= state_[2];
  state_[0] ^= state_[3];
  state_[2] ^= shifted;
  state_[3] = RotateLeft(state_[3], 45);
  return result;
}

int Random::Int(int low, int high) {
  if (high <= low) return low;
  uint64_t range = uint64_t(int64_t(high) - low);
  return int(low + int64_t(((Next() >> 32) * range) >> 32));
}
float Random::Float(float low, float high) {
  return low + (high - low) * (float(Next() >> 40) / float((1 << 24) - 1));
}
double Random::Double() { return double(Next() >> 11) / double(uint64_t(1) << 53); }

int Random::Weighted(std::span<const float> weights) {
  double total = 0;
  for (float weight : weights) total += std::max(weight, 0.0f);
  if (total <= 0) return -1;
  double left = Double() * total;
  int last = -1;
  for (size_t i = 0; i < weights.size(); ++i) {
    if (weights[i] <= 0) continue;
    last = int(i);
    if ((left -= weights[i]) < 0) break;
  }
  return last;
}

}  // namespace engine
