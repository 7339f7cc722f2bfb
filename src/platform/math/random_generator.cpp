/*
 * Derives each kind of draw from one 64-bit counter, which is stepped and then scrambled. Floats,
 * integers and weighted choices are built on those bits, so a seed fixes them all. Adding,
 * dropping or reordering a draw changes what later calls return for the same seed.
 */
#include "platform/math/random.h"

namespace {

// SplitMix64: a counter with a large odd step, scrambled.
constexpr uint64_t kStep = 0x9e3779b97f4a7c15;

uint64_t Scramble(uint64_t bits) {
  bits = (bits ^ bits >> 30) * 0xbf58476d1ce4e5b9;
  bits = (bits ^ bits >> 27) * 0x94d049bb133111eb;
  return bits ^ bits >> 31;
}

}  // namespace

// The scramble is one-to-one, so different seeds start from different states, and neighbouring
// seeds do not start side by side.
void RandomGenerator::Reseed(uint64_t seed) { state = Scramble(seed); }

uint64_t RandomGenerator::NextBits() { return Scramble(state += kStep); }

float RandomGenerator::NextFloat() { return static_cast<float>(NextBits() >> 40) * 0x1p-24f; }

double RandomGenerator::NextDouble() { return static_cast<double>(NextBits() >> 11) * 0x1p-53; }

// Dividing by 2^24 - 1 instead of 2^24 lets the largest draw reach exactly 1.
float RandomGenerator::Value() { return static_cast<float>(NextBits() >> 40) / 0xffffff; }

int64_t RandomGenerator::IntegerRange(int64_t min, int64_t max) {
  // Unsigned, so that the widest range cannot overflow.
  const auto from = static_cast<uint64_t>(min);
  const auto to = static_cast<uint64_t>(max);
  const uint64_t count = min <= max ? to - from : from - to;
  // The high half of the product lies in [0, count). A draw of 2^63 with count 6 gives 3; count 0
  // gives 0, hence `min`.
  const auto offset = static_cast<uint64_t>(static_cast<__uint128_t>(NextBits()) * count >> 64);
  return static_cast<int64_t>(min <= max ? from + offset : from - offset);
}

float RandomGenerator::FloatRange(float min, float max) { return std::lerp(min, max, Value()); }

Vec2 RandomGenerator::InsideUnitCircle() {
  // Rejection needs no sine, whose last bit differs between maths libraries.
  for (;;) {
    const float x = FloatRange(-1, 1);
    const float y = FloatRange(-1, 1);
    if (x * x + y * y <= 1) return {x, y};
  }
}

int RandomGenerator::WeightedIndex(std::span<const double> weights) {
  double total = 0;
  for (const double weight : weights) total += weight > 0 ? weight : 0;
  if (total == 0) return -1;

  double remaining = NextDouble() * total;
  // Remembers the last index with a positive weight, in case rounding keeps `remaining` from
  // falling below 0. For weights 1, 0, 3 and a start of 2, it goes to 1, skips the zero, then
  // reaches -2 and returns index 2.
  int chosen = -1;
  for (int index = 0; index < std::ssize(weights); ++index) {
    if (!(weights[index] > 0)) continue;
    chosen = index;
    remaining -= weights[index];
    if (remaining < 0) break;
  }
  return chosen;
}
