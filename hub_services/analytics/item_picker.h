// Chance by weight, for the experiments.
#pragma once

#include <algorithm>
#include <numeric>
#include <optional>
#include <utility>
#include <vector>

#include "engine/app.h"

namespace kivora {

struct ItemPicker {
  // One of the items, each with its weight; none when no weight is positive. The lighter ones take the lower
  // numbers, equal ones in their order: a draw of 7 means the same whatever the order of unequal items.
  template <class T>
  static std::optional<T> Pick(std::vector<std::pair<T, int>> itemsAndTheirProbabilities) {
    auto& items = itemsAndTheirProbabilities;
    std::stable_sort(items.begin(), items.end(),
                     [](const auto& a, const auto& b) { return a.second < b.second; });
    int total = 0;
    for (const auto& [item, weight] : items) total += weight;
    int draw = engine::Dice().Below(total);
    for (const auto& [item, weight] : items) {
      if (draw < weight) return item;
      draw -= weight;
    }
    return std::nullopt;
  }
};

}  // namespace kivora
