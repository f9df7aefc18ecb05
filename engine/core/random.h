// The one source of chance. The same seed gives the same numbers on every machine and compiler.
#pragma once

#include <cstdint>
#include <span>
#include <stdexcept>
#include <utility>
#include <vector>

namespace engine {

class Random {
 public:
  explicit Random(uint64_t seed = 1);

  uint64_t Next();
  // low <= result < high; low when the range is empty.
  int Int(int low, int high);
  int Below(int count) { return Int(0, count); }
  // Both ends included.
  float Float(float low = 0, float high = 1);
  double Double();  // 0 <= result < 1
  bool Chance(double probability) { return Double() < probability; }
  // An index, each with its weight; -1 when no weight is positive.
  int Weighted(std::span<const float> weights);

  template <class T>
  void Shuffle(std::vector<T>& items) {
    for (size_t i = items.size(); i > 1; --i) std::swap(items[i - 1], items[Below(int(i))]);
  }
  template <class List>
  auto& Pick(List& items) {
    if (items.empty()) throw std::logic_error("expected something to pick from, found nothing");
    return items[Below(int(items.size()))];
  }

 private:
  uint64_t state_[4];
};

}  // namespace engine
