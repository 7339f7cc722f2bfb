/*
 * Pins down the random generator on its own and the shared stream that the engine seeds. The plain
 * tests build a RandomGenerator with a fixed seed, so their results repeat exactly. The fixture
 * tests go through Random, whose shared stream can be reseeded or replayed by a restart, unlike
 * its fresh generators and identifiers.
 */
#include "platform/math/random.h"

#include <gmock/gmock.h>

#include "support/engine_test.h"

namespace {

using RandomTest = EngineTest;
using testing::ElementsAre;

// Saved runs store only their seed, so the stream must never change.
TEST(RandomGenerator, ASeedAlwaysGivesTheSameStream) {
  RandomGenerator generator(0);
  EXPECT_EQ(generator.NextBits(), 0xe220a8397b1dcdafu);
  // Each call moves the stream on, so 431 belongs to the second draw of seed 0 and these lines
  // can't be reordered.
  EXPECT_EQ(generator.Range(0, 1000), 431);
  EXPECT_NEAR(generator.Range(0.0f, 1.0f), 0.0264338f, 1e-6f);
}

TEST(RandomGenerator, IntegerRangesLeaveOutTheirSecondBound) {
  RandomGenerator generator(1);
  const auto drawn = [&](int min, int max) {
    std::set<int> values;
    for (int draw = 0; draw < 200; ++draw) values.insert(generator.Range(min, max));
    return values;
  };
  EXPECT_THAT(drawn(-1, 2), ElementsAre(-1, 0, 1));
  EXPECT_THAT(drawn(4, 4), ElementsAre(4));
  // With the bounds swapped the first is still included and the second still left out, so 3 and 2
  // can come up but 1 can't.
  EXPECT_THAT(drawn(3, 1), ElementsAre(2, 3));
  // The width of this range doesn't fit an int, so a plain subtraction would overflow.
  EXPECT_GT(*drawn(INT32_MIN, INT32_MAX).rbegin(), 1 << 30);
  EXPECT_THROW(generator.Pick(std::vector<int>()), std::out_of_range);
}

TEST(RandomGenerator, ShufflesIntoEveryOrderAlike) {
  RandomGenerator generator(2);
  std::map<std::string, int> counts;
  for (int draw = 0; draw < 12000; ++draw) {
    std::string order = "abc";
    generator.Shuffle(order);
    ++counts[order];
  }
  EXPECT_EQ(counts.size(), 6u);
  // Six orders share 12000 draws, 2000 each. The standard deviation is about 41, so 150 leaves
  // room for chance but not for a biased shuffle.
  for (const auto& [order, count] : counts) EXPECT_NEAR(count, 2000, 150) << order;
}

TEST_F(RandomTest, WeightedDrawsFollowTheWeights) {
  // Zero and negative weights count for nothing. That leaves 1 + 3 = 4, so index 3 should get
  // three quarters of the 4000 draws.
  const std::vector<double> weights = {0, 1, -5, 3};
  std::map<int, int> counts;
  for (int draw = 0; draw < 4000; ++draw) ++counts[Random::Shared().WeightedIndex(weights)];
  EXPECT_EQ(counts.size(), 2u);
  EXPECT_NEAR(counts[3], 3000, 120);
  EXPECT_EQ(Random::Shared().WeightedIndex(std::span(weights).first(1)), -1);

  const std::vector<std::pair<char, float>> rows = {{'x', 0}, {'y', 0.1f}};
  // Comparing addresses shows that the result refers to the row itself and not to a copy.
  EXPECT_EQ(&Random::PickWeighted(rows, &std::pair<char, float>::second), &rows[1]);
}

TEST_F(RandomTest, ReseedingRepeatsOnlyTheSharedStream) {
  const auto draw = [] {
    Random::Reseed(7);
    // These arguments may be evaluated in any order, so no check may rely on one coming first.
    return std::tuple(Random::Fresh().NextBits(), Random::NewGuid(), Random::Value());
  };
  const auto [firstFresh, firstGuid, firstValue] = draw();
  const auto [secondFresh, secondGuid, secondValue] = draw();
  EXPECT_EQ(firstValue, secondValue);
  EXPECT_NE(firstFresh, secondFresh);
  EXPECT_NE(firstGuid, secondGuid);
  EXPECT_THAT(firstGuid, testing::MatchesRegex("[0-9a-f]{8}-[0-9a-f]{4}-4[0-9a-f]{3}-[89ab][0-9a-f]{3}-[0-9a-f]{12}"));
}

TEST_F(RandomTest, ALaterLaunchWithTheSameSeedReplaysDrawsButNotIdentifiers) {
  const float value = Random::Value();
  const std::string guid = Random::NewGuid();
  Restart(0.001);
  EXPECT_EQ(Random::Value(), value);
  EXPECT_NE(Random::NewGuid(), guid);

  engine.emplace(EngineOptions{.seed = 2});
  EXPECT_NE(Random::Value(), value);
}

}  // namespace
