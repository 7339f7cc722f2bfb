/*
 * Draws random values, mostly by turning weights into running sums and taking the first sum that a
 * uniform roll reaches, so that an item's chance is its share of the total. The percent roll, the
 * point and the distinct draws take their numbers from the shared generator instead, as does the
 * single draw by rates. RandomWeightIndices and GenerateNoRepeat each make a fresh generator per
 * call, and DrawCumulative uses the independent one, so these leave the shared sequence where it
 * was. A table for DrawCumulative must first go through NormaliseAndAccumulate, because its roll
 * is scaled to a total of 1.
 */
#include "foundation/math/random_utils.h"

#include <numeric>
#include <stdexcept>

#include "platform/math/scalar.h"

namespace {

/// The first index whose running sum reaches the value, or -1.
int FirstReaching(std::span<const float> sums, float value) {
  // Weights 1, 0, 3 have the sums 1, 1, 4: a roll of 0.5 stops at index 0 and one of 2.5 at index
  // 2. The weight of 0 repeats the sum before it, so index 1 is never the first to be reached.
  const auto found = std::ranges::find_if(sums, [&](float sum) { return sum >= value; });
  return found != sums.end() ? static_cast<int>(found - sums.begin()) : -1;
}

std::vector<float> RunningSums(std::span<const float> weights) {
  std::vector<float> sums(weights.size());
  std::partial_sum(weights.begin(), weights.end(), sums.begin());
  return sums;
}

}  // namespace

int MathUtils::RandomInt(std::span<const int> items) { return items.empty() ? -1 : *Random(items); }

std::vector<int> MathUtils::RandomInt(int total, int numberOutput, int offset) {
  if (numberOutput > total) throw std::out_of_range("Asked for more distinct values than there are");
  // The pool holds every candidate once, and the overload below removes what it draws, which makes
  // the results distinct. A total of 3 with offset 5 gives the pool 5, 6, 7.
  std::vector<int> pool(static_cast<size_t>(std::max(total, 0)));
  std::iota(pool.begin(), pool.end(), offset);
  return RandomInt(pool, numberOutput);
}

std::vector<int> MathUtils::RandomInt(std::vector<int>& input, int numberOutput) {
  std::vector<int> drawn;
  while (std::ssize(drawn) < numberOutput && !input.empty()) {
    const auto place = input.begin() + Random(0, static_cast<int>(input.size()));
    drawn.push_back(*place);
    // Erasing shrinks the range of the next roll and keeps the rest in order. The loop also ends
    // when the input runs out, so the result can be shorter than asked.
    input.erase(place);
  }
  return drawn;
}

bool MathUtils::RandomRate(float rate100, bool isAbove) {
  if (rate100 >= 100) return true;
  if (rate100 <= 0) return false;
  // The roll is one of 0 to 99. A rate of 12.5 succeeds for 0 to 12, which is 13 in 100, and with
  // isAbove for the other 87.
  const auto roll = static_cast<float>(Random(0, 100));
  return isAbove ? roll >= rate100 : roll < rate100;
}

int MathUtils::RandomRate(std::span<const float> rates) {
  if (rates.empty()) return -1;
  const std::vector<float> sums = RunningSums(rates);
  return std::max(FirstReaching(sums, Random(0.f, sums.back())), 0);
}

std::vector<int> MathUtils::RandomWeightIndices(std::span<const float> weights, int numberOutput) {
  std::vector<float> usable(weights.begin(), weights.end());
  // With no negative weights the sums never fall, so a last sum of 0 means that every weight is 0.
  for (float& weight : usable) weight = std::max(0.f, weight);
  const std::vector<float> sums = RunningSums(usable);
  std::vector<int> drawn;
  if (sums.empty() || sums.back() == 0) return drawn;
  RandomGenerator generator = ::Random::Fresh();
  for (int i = 0; i < numberOutput; ++i) {
    const int index = FirstReaching(sums, static_cast<float>(generator.NextDouble() * sums.back()));
    if (index >= 0) drawn.push_back(index);
  }
  return drawn;
}

Vec2 MathUtils::RandomPoint(Vec2 from, Vec2 to) {
  const float x = Random(from.x, to.x);
  return {x, Math::Approximately(from.y, to.y) ? from.y : Random(from.y, to.y)};
}

std::vector<int> MathUtils::GenerateNoRepeat(int count) {
  if (count < 1) throw std::out_of_range("GenerateNoRepeat needs a count of at least 1");
  RandomGenerator generator = ::Random::Fresh();
  std::vector<int> values;
  while (std::ssize(values) < count) {
    const int value = generator.Range(0, 3);
    // A repeat of the last value is thrown away and rolled again, so the loop may run more than
    // count times.
    if (values.empty() || value != values.back()) values.push_back(value);
  }
  return values;
}

std::vector<float> detail::NormaliseAndAccumulate(std::vector<float>& probabilities) {
  const float sum = std::accumulate(probabilities.begin(), probabilities.end(), 0.f);
  // Weights 2 and 6 become 0.25 and 0.75, with the sums 0.25 and 1.
  for (float& probability : probabilities) probability /= sum;
  return RunningSums(probabilities);
}

int detail::DrawCumulative(std::span<const float> cumulativeProbabilities) {
  const int index = FirstReaching(cumulativeProbabilities, static_cast<float>(Random::Independent().NextDouble()));
  // Rounding can leave the last sum just below 1; a roll above it counts for the last element. An
  // empty table gives -1.
  return index >= 0 ? index : static_cast<int>(cumulativeProbabilities.size()) - 1;
}
