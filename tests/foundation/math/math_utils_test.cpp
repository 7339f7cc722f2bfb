/*
 * Exercises the random, root-finding, geometric and interception helpers against results worked
 * out by hand. Random helpers are judged by the share of hits over many draws, the others by exact
 * values or small tolerances. Much of the weight lies on edge cases: empty lists, zero weights,
 * repeated roots and targets that cannot be reached.
 */
#include <gmock/gmock.h>

#include "foundation/math/geometry_utils.h"
#include "foundation/math/kinematics.h"
#include "foundation/math/random_utils.h"
#include "foundation/math/solvers.h"
#include "support/engine_test.h"

namespace {

using namespace MathUtils;
using MathHelpers = EngineTest;

struct Prize : IWeightable {
  explicit Prize(float weight) : weight(weight) {}
  float Rate() const override { return weight; }
  float weight;
};

template <class Draw>
double ShareOf(Draw draw) {
  // With 20,000 draws the standard error of a 0.75 share is about 0.003, so the tolerance of 0.02
  // leaves chance failures very unlikely.
  constexpr int kDraws = 20'000;
  int hits = 0;
  for (int i = 0; i < kDraws; ++i) hits += draw();
  return static_cast<double>(hits) / kDraws;
}

TEST_F(MathHelpers, DrawsFollowTheirWeights) {
  // A rate of 0.5 is expected to hit once in 100 draws, not once in 200.
  EXPECT_NEAR(ShareOf([] { return RandomRate(0.5f); }), 0.01, 0.003);
  EXPECT_NEAR(ShareOf([] { return RandomRate(30, true); }), 0.7, 0.02);
  // The negative weight must count as nothing: 3 / (1 + 3) = 0.75, whereas adding -5 would make
  // the total -1.
  const std::vector<Prize> prizes{Prize(1), Prize(3)}, signedPrizes{Prize(-5), Prize(1), Prize(3)};
  EXPECT_NEAR(ShareOf([&] { return RandomRate(prizes) == &prizes[1]; }), 0.75, 0.02);
  EXPECT_NEAR(ShareOf([&] { return RandomWeight(signedPrizes, &Prize::weight) == &signedPrizes[2]; }), 0.75, 0.02);
  std::vector<float> chances{1, 3};
  const RandomWithProbability<char> table({'a', 'b'}, chances);
  EXPECT_NEAR(ShareOf([&] { return table.GetRandomElement() == 'b'; }), 0.75, 0.02);
  // The table rescales the caller's own vector to a sum of 1.
  EXPECT_THAT(chances, testing::ElementsAre(0.25f, 0.75f));
}

TEST_F(MathHelpers, DrawsFromNothingOrTooLittle) {
  const std::vector<Prize> none, worthless{Prize(0), Prize(0)};
  EXPECT_EQ(RandomRate(none), nullptr);
  // With a total weight of zero, RandomRate falls back to the first entry while RandomWeight
  // returns null.
  EXPECT_EQ(RandomRate(worthless), &worthless[0]);
  EXPECT_EQ(RandomWeight(worthless, &Prize::weight), nullptr);
  EXPECT_FALSE(MathUtils::Random(none, 1));
  EXPECT_EQ(RandomExcludeList<int>({1, 2, 2}, {1}), 2);
  EXPECT_THROW(RandomInt(2, 3, 0), std::out_of_range);
  std::vector<int> bag{4, 5, 6};
  // Asking for five out of three yields all three, and what is drawn leaves the bag.
  EXPECT_THAT(RandomInt(bag, 5), testing::UnorderedElementsAre(4, 5, 6));
  EXPECT_TRUE(bag.empty());
  const auto lanes = GenerateNoRepeat(100);
  EXPECT_EQ(std::ranges::adjacent_find(lanes), lanes.end());
}

TEST_F(MathHelpers, SolversFindEveryRealRootInOrder) {
  // Coefficients run from the highest power down. Roots are compared in the solver's order, a
  // repeated one listed once: x^3 - 3x + 2 = (x + 2)(x - 1)^2 gives -2, then 1.
  const std::pair<RealRoots, std::vector<double>> cases[] = {
      {SolveQuadric(1, -3, 2), {2, 1}},   {SolveQuadric(1, 2, 1), {-1}},
      {SolveQuadric(1, 0, 1), {}},        {SolveCubic(1, -6, 11, -6), {3, 2, 1}},
      {SolveCubic(1, 0, -3, 2), {-2, 1}}, {SolveQuartic(1, 0, 0, -1, 0), {1, 0}},
      {SolveQuartic(1, 0, 0, 0, 1), {}},  {SolveQuartic(1, -11, 41, -61, 30), {5, 3, 2, 1}}};
  for (const auto& [roots, expected] : cases) {
    EXPECT_THAT(std::vector(roots.begin(), roots.end()), testing::Pointwise(testing::DoubleNear(1e-6), expected));
  }
}

TEST_F(MathHelpers, BoundsAndAiming) {
  // The second vector is the full size, so a width of 4 around 0 ends at x = 2.
  EXPECT_EQ(ClampToBound({10, 0}, {Vec3(0), {4, 4, 0}}), Vec2(2, 0));
  ExpectError("This bounds do not calculate");
  EXPECT_EQ(ClampToBound({10, 0}, {}), Vec2(10, 0));
  // The point lies exactly 5 away: InDistance excludes the limit, CircleContains includes it.
  EXPECT_FALSE(InDistance(Vec2(3, 4), 5));
  EXPECT_TRUE(CircleContains({}, 5, {3, 4}));
  EXPECT_EQ(GetPointOnCircle({}, 1, 0), Vec2(0, 1));

  Transform& turret = SceneObject::Create("Turret")->GetTransform();
  Await(SmoothRotate2DTowardsTarget(turret, {0, -3}, 10));
  EXPECT_NEAR(turret.EulerAngles().z, 270, 0.01);
}

TEST_F(MathHelpers, Interception) {
  // A single-step estimate: 20 / 10 = 2 s of flight, in which the target moves 2 further, to 22.
  EXPECT_EQ(FastIntercept(Vec3(0), 10, {20, 0, 0}, {1, 0, 0}), Vec3(22, 0, 0));
  EXPECT_EQ(FastIntercept(Vec3(0), 0, Vec3(0), {1, 0, 0}), Vec3(0));
  // After 1 s the target is at (4, 3), which is 5 away, just what the speed covers.
  EXPECT_FLOAT_EQ(InterceptTime(5, {4, 0, 0}, {0, 3, 0}), 1);
  // A target fleeing at 3 outruns a speed of 1, and 0 stands for no interception.
  EXPECT_EQ(InterceptTime(1, {4, 0, 0}, {3, 0, 0}), 0);
  EXPECT_EQ(LerpTo(Vec3(0), Vec3(10, 0, 0), 5, 1), Vec3(5, 0, 0));
  EXPECT_EQ(LerpTo(BodyMotion{.mass = 2}, Vec3(10, 0, 0), 1, 1), Vec3(100, 0, 0));
  EXPECT_GT(TorqueToReachDirection({}, {1, 0, 0}).y, 0);
}

}  // namespace
