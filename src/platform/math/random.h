#pragma once

#include <concepts>
#include <cstdint>
#include <functional>
#include <ranges>
#include <span>
#include <stdexcept>
#include <string>
#include <type_traits>
#include <vector>

#include "platform/math/vector.h"

/// A stream of pseudo-random numbers. One seed gives the same stream on every machine, which the standard library's
/// distributions do not promise. A copy carries on from the same place, so copying saves the state.
class RandomGenerator {
 public:
  explicit RandomGenerator(uint64_t seed = 0) { Reseed(seed); }
  void Reseed(uint64_t seed);

  uint64_t NextBits();

  /// In [0, 1), with 24 and with 53 bits of resolution.
  float NextFloat();
  double NextDouble();

  /// In [0, 1], both ends included.
  float Value();

  /// Between two integers: in [min, max), or `min` when they are equal; reversed bounds give (max, min].
  /// With a floating-point bound: in [min, max].
  template <class A, class B>
    requires std::is_arithmetic_v<A> && std::is_arithmetic_v<B>
  auto Range(A min, B max) {
    if constexpr (std::integral<A> && std::integral<B>) {
      return static_cast<std::common_type_t<A, B>>(IntegerRange(static_cast<int64_t>(min), static_cast<int64_t>(max)));
    } else {
      return FloatRange(static_cast<float>(min), static_cast<float>(max));
    }
  }

  /// True with the given probability: never for 0, always for 1.
  bool Chance(float probability) { return NextFloat() < probability; }

  Vec2 InsideUnitCircle();

  /// One element, each as likely as the next. Throws when there is none.
  template <std::ranges::sized_range Items>
  decltype(auto) Pick(Items&& items) {
    if (std::ranges::empty(items)) throw std::out_of_range("There is nothing to pick from");
    return *std::ranges::next(std::ranges::begin(items), IntegerRange(0, std::ranges::ssize(items)));
  }

  template <std::ranges::random_access_range Items>
  void Shuffle(Items&& items) {
    const auto first = std::ranges::begin(items);
    for (auto last = std::ranges::ssize(items) - 1; last > 0; --last) {
      std::ranges::iter_swap(first + last, first + IntegerRange(0, last + 1));
    }
  }

  /// An index drawn in proportion to its weight, or -1 when no weight is above 0.
  int WeightedIndex(std::span<const double> weights);

  /// The index of an element drawn in proportion to its weight, or -1 when no weight is above 0. `weightOf` is a
  /// function or a pointer to a field.
  template <std::ranges::input_range Items, class WeightOf = std::identity>
  int WeightedIndexOf(const Items& items, WeightOf weightOf = {}) {
    std::vector<double> weights;
    for (const auto& item : items) weights.push_back(static_cast<double>(std::invoke(weightOf, item)));
    return WeightedIndex(weights);
  }

  /// One element drawn in proportion to its weight. Throws when no weight is above 0.
  template <std::ranges::forward_range Items, class WeightOf>
  decltype(auto) PickWeighted(Items&& items, WeightOf weightOf) {
    const int index = WeightedIndexOf(items, weightOf);
    if (index < 0) throw std::out_of_range("Nothing to pick from has a weight above 0");
    return *std::ranges::next(std::ranges::begin(items), index);
  }

 private:
  int64_t IntegerRange(int64_t min, int64_t max);
  float FloatRange(float min, float max);

  uint64_t state = 0;
};

/// The game's randomness. All of it follows from the engine's seed, so a seed replays a run.
namespace Random {

/// The generator behind the functions below. Game rules may reseed it to make a draw repeatable.
RandomGenerator& Shared();

/// A second generator that nothing reseeds, for draws that must neither follow the shared one nor disturb it.
RandomGenerator& Independent();

/// A new generator, different from every one made before.
RandomGenerator Fresh();

/// A new identifier such as "3f2504e0-4f89-41d3-9a0c-0305e82c3301". The date goes into it, so launches with the same
/// seed still make different ones.
std::string NewGuid();

inline void Reseed(uint64_t seed) { Shared().Reseed(seed); }
inline float Value() { return Shared().Value(); }
inline bool Chance(float probability) { return Shared().Chance(probability); }
inline Vec2 InsideUnitCircle() { return Shared().InsideUnitCircle(); }
auto Range(auto min, auto max) { return Shared().Range(min, max); }
decltype(auto) Pick(auto&& items) { return Shared().Pick(items); }
decltype(auto) PickWeighted(auto&& items, auto weightOf) { return Shared().PickWeighted(items, weightOf); }
void Shuffle(auto&& items) { Shared().Shuffle(items); }

}  // namespace Random
