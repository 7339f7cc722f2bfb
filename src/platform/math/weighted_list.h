#pragma once

#include <stdexcept>
#include <vector>

#include "platform/math/random.h"

/// Candidates that are drawn in proportion to their weights. One whose weight is 0 or less is never drawn.
template <class T>
class WeightedList {
 public:
  void Add(T item, double weight) {
    items.push_back(std::move(item));
    weights.push_back(weight);
  }
  void Clear() { *this = {}; }

  const std::vector<T>& Items() const { return items; }
  bool CanDraw() const {
    return std::ranges::any_of(weights, [](double weight) { return weight > 0; });
  }

  /// Draws a candidate and leaves it in the list. Throws unless CanDraw().
  const T& Pick(RandomGenerator& generator = Random::Shared()) const { return items[DrawIndex(generator)]; }

  /// Draws a candidate and takes it out of the list. Throws unless CanDraw().
  T Take(RandomGenerator& generator = Random::Shared()) {
    const int index = DrawIndex(generator);
    T item = std::move(items[index]);
    items.erase(items.begin() + index);
    weights.erase(weights.begin() + index);
    return item;
  }

 private:
  int DrawIndex(RandomGenerator& generator) const {
    if (!CanDraw()) throw std::out_of_range("No candidate has a weight above 0");
    return generator.WeightedIndex(weights);
  }

  std::vector<T> items;
  std::vector<double> weights;
};
