#pragma once

#include <algorithm>
#include <functional>
#include <iterator>
#include <optional>
#include <ranges>
#include <span>
#include <type_traits>
#include <vector>

#include "platform/math/random.h"
#include "platform/math/vector.h"

/// An item that carries its own weight for MathUtils::RandomRate.
class IWeightable {
 public:
  virtual ~IWeightable() = default;
  virtual float Rate() const = 0;
};

/// The game's draws. They use the shared generator, and so follow its reseeding, unless they say otherwise.
/// A draw of one item gives a pointer into the list, or null when there is nothing to draw.
namespace MathUtils {

inline int Random(int minInclusive, int maxExclusive) { return ::Random::Range(minInclusive, maxExclusive); }
inline float Random(float minInclusive, float maxInclusive) { return ::Random::Range(minInclusive, maxInclusive); }
inline bool RandomBool() { return Random(0, 2) == 0; }

/// -1 for an empty list.
int RandomInt(std::span<const int> items);
/// Distinct values out of offset .. offset + total - 1, in the order drawn. Throws if there are too few.
std::vector<int> RandomInt(int total, int numberOutput, int offset);
/// Takes up to so many values out of `input`.
std::vector<int> RandomInt(std::vector<int>& input, int numberOutput);

template <std::ranges::random_access_range Items>
auto* Random(Items& items) {
  return std::empty(items) ? nullptr : &items[Random(0, static_cast<int>(std::size(items)))];
}

/// Copies of the items at distinct positions; nothing at all for an empty list.
template <class T>
std::optional<std::vector<T>> Random(const std::vector<T>& items, int numberOutput) {
  if (items.empty()) return std::nullopt;
  std::vector<T> drawn;
  for (const int index : RandomInt(static_cast<int>(items.size()), numberOutput, 0)) drawn.push_back(items[index]);
  return drawn;
}

/// One of the distinct items that are not excluded.
template <class T>
std::optional<T> RandomExcludeList(const std::vector<T>& allItems, const std::vector<T>& excludedItems) {
  std::vector<T> left;
  for (const T& item : allItems) {
    if (std::ranges::count(excludedItems, item) == 0 && std::ranges::count(left, item) == 0) left.push_back(item);
  }
  return left.empty() ? std::nullopt : std::optional(*Random(left));
}

/// A percent roll in whole percents, so a fraction rounds up. `isAbove` gives the complement, except that 100 and more
/// always succeed and 0 and less never do.
bool RandomRate(float rate100, bool isAbove = false);
/// An index drawn by weight, the first when all are 0; -1 for an empty list.
int RandomRate(std::span<const float> rates);

/// One of the items, drawn by weight, or null when there are none. `rate` gives the weight: a function, or a pointer to
/// a field or method.
template <std::ranges::random_access_range Items, class Rate>
auto* RandomRate(Items& items, Rate rate) {
  std::vector<float> rates;
  for (const auto& item : items) rates.push_back(static_cast<float>(std::invoke(rate, item)));
  const int index = RandomRate(rates);
  return index < 0 ? nullptr : &items[index];
}

template <std::ranges::random_access_range Items>
  requires std::is_invocable_v<decltype(&IWeightable::Rate), std::ranges::range_reference_t<Items>>
auto* RandomRate(Items& items) {
  return RandomRate(items, &IWeightable::Rate);
}

/// Indices drawn by weight, with replacement, from a generator of their own. A negative weight counts as 0, and a
/// total of 0 gives none.
std::vector<int> RandomWeightIndices(std::span<const float> weights, int numberOutput);

template <std::ranges::random_access_range Items, class Field>
std::vector<int> RandomWeightIndices(const Items& items, Field field, int numberOutput) {
  std::vector<float> weights;
  for (const auto& item : items) weights.push_back(static_cast<float>(std::invoke(field, item)));
  return RandomWeightIndices(weights, numberOutput);
}

template <std::ranges::random_access_range Items, class Field>
auto* RandomWeight(Items& items, Field field) {
  const std::vector<int> drawn = RandomWeightIndices(items, field, 1);
  return drawn.empty() ? nullptr : &items[drawn.front()];
}

template <class T, class Field>
std::vector<T> RandomWeight(const std::vector<T>& items, Field field, int numberOutput) {
  std::vector<T> drawn;
  for (const int index : RandomWeightIndices(items, field, numberOutput)) drawn.push_back(items[index]);
  return drawn;
}

/// A point in the box between the two. A level box takes only one draw.
Vec2 RandomPoint(Vec2 from, Vec2 to);
inline Vec3 RandomPoint(Vec3 from, Vec3 to) { return ToVec3(RandomPoint(ToVec2(from), ToVec2(to))); }

void Shuffle(std::ranges::random_access_range auto& list) { ::Random::Shuffle(list); }

/// Values from 0 to 2 with no two neighbours equal, from a generator of their own.
std::vector<int> GenerateNoRepeat(int count);

}  // namespace MathUtils

namespace detail {
std::vector<float> NormaliseAndAccumulate(std::vector<float>& probabilities);
int DrawCumulative(std::span<const float> cumulativeProbabilities);
}  // namespace detail

/// A fixed table of chances that is drawn from many times, apart from the shared generator.
template <class T>
class RandomWithProbability {
 public:
  /// Leaves `probabilities` normalised.
  RandomWithProbability(std::vector<T> elements, std::vector<float>& probabilities)
      : elements(std::move(elements)), cumulativeProbabilities(detail::NormaliseAndAccumulate(probabilities)) {}

  int GetRandomElementIndex() const { return detail::DrawCumulative(cumulativeProbabilities); }
  const T& GetRandomElement() const { return elements.at(static_cast<size_t>(GetRandomElementIndex())); }

 private:
  std::vector<T> elements;
  std::vector<float> cumulativeProbabilities;
};
