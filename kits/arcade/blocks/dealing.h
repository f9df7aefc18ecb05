// Chance by weight, for the shapes, numbers and colours of new pieces.
#pragma once

#include <functional>
#include <iterator>
#include <stdexcept>
#include <vector>

#include "engine/core/random.h"

namespace arcade {

// One of the choices, each as likely as its weight among all weights: PickByWeight(shapes, &Shape::weight,
// dice).
template <class Choices, class Weight>
const auto& PickByWeight(const Choices& choices, Weight weight, engine::Random& random) {
  std::vector<float> weights;
  for (const auto& choice : choices) weights.push_back(float(std::invoke(weight, choice)));
  int picked = random.Weighted(weights);
  if (picked < 0) throw std::invalid_argument("None of the choices has a weight above 0");
  return *std::next(std::begin(choices), picked);
}

}  // namespace arcade
