/*
 * Checks sweeps and separations of convex shapes, first against answers worked out by hand. Random
 * pairs then set Sweep against repeated calls of Separate, so the two have to agree with each
 * other. The last test covers shapes that already overlap.
 */
#include "platform/physics/convex_shape.h"

#include <random>

#include "platform/math/geometry.h"

namespace {

TEST(ConvexShape, SweepsMeetFacesAndCornersExactly) {
  // Given by center and full size, the block spans x from -2 to 2 and y from -2 to 0.
  const ConvexShape block = ConvexShape::Box({0, -1}, {4, 2});
  struct Case {
    const char* name;
    ConvexShape moving;
    Vec2 direction;
    float distance;
    Vec2 normal;
    Vec2 point;
  };
  // For the circle on the corner (2, 0), the center is 0.6 to the side, so at radius 1 it stops
  // 0.8 above: 3 - 0.8 = 2.2. The diamond's side of √2 puts its tip 1 below its center, at y = 2.
  // A ray that starts inside gets distance 0 and a normal against its direction.
  const Case cases[] = {
      {"ray", ConvexShape::Circle({1, 3}, 0), {0, -1}, 3, {0, 1}, {1, 0}},
      {"circle on a corner", ConvexShape::Circle({2.6f, 3}, 1), {0, -1}, 2.2f, {0.6f, 0.8f}, {2, 0}},
      {"capsule's side", ConvexShape::Capsule({5, -0.5f}, {5, 4}, 1), {-1, 0}, 2, {1, 0}, {2, -0.5f}},
      {"diamond's tip", ConvexShape::Box({0, 3}, Vec2(std::sqrt(2.0f)), 45), {0, -1}, 2, {0, 1}, {0, 0}},
      {"ray from inside", ConvexShape::Circle({1, -1}, 0), {1, 0}, 0, {-1, 0}, {1, -1}},
  };
  for (const Case& c : cases) {
    SCOPED_TRACE(c.name);
    const auto impact = Shapes::Sweep(c.moving, c.direction, 10, block);
    ASSERT_TRUE(impact);
    EXPECT_NEAR(impact->distance, c.distance, 1e-5);
    EXPECT_LT(glm::distance(impact->normal, c.normal), 1e-5);
    EXPECT_LT(glm::distance(impact->point, c.point), 1e-5);
  }
}

TEST(ConvexShape, SweepsAgreeWithCreepingForward) {
  std::mt19937 random(7);
  const auto number = [&](float low, float high) { return std::uniform_real_distribution(low, high)(random); };
  const auto anyShape = [&](Vec2 center) {
    const Vec2 arm(number(-2, 2), number(-2, 2));
    switch (random() % 4) {
      case 0:
        return ConvexShape::Circle(center, number(0.1f, 2));
      case 1:
        return ConvexShape::Capsule(center - arm, center + arm, number(0.1f, 1));
      case 2:
        return ConvexShape::Box(center, {number(0.2f, 4), number(0.2f, 4)}, number(0, 360));
      default:
        return ConvexShape::Polygon(std::array{center + arm, center - arm, center + Math::Perpendicular(arm)});
    }
  };
  int hits = 0;
  for (int trial = 0; trial < 400; ++trial) {
    const ConvexShape moving = anyShape({-9, number(-3, 3)});
    const ConvexShape target = anyShape({0, 0});
    const Vec2 direction = Math::DirectionAt(number(-25, 25));
    float crept = 0;
    // The gap is the shortest distance in any direction, so a move of that length can touch the
    // target but not pass through it. The starting gap of 1 only lets the loop begin.
    for (float gap = 1; gap > 1e-4f && crept < 20; crept += gap) {
      gap = Shapes::Separate(moving.Moved(direction * crept), target).distance;
    }
    const auto impact = Shapes::Sweep(moving, direction, 20, target);
    ASSERT_EQ(impact.has_value(), crept < 20) << trial;
    if (impact) EXPECT_NEAR(impact->distance, crept, 0.01) << trial;
    hits += impact.has_value();
  }
  // Guards against trials that nearly all miss, where agreement would prove little.
  EXPECT_GT(hits, 100);
}

TEST(ConvexShape, AnOverlapGivesTheShortestWayOut) {
  // The capsule's left side is at x = 1.25 and the box ends at 2, so moving it right by 0.75 frees
  // it. The minus sign marks an overlap.
  const Separation gap =
      Shapes::Separate(ConvexShape::Capsule({1.5f, -3}, {1.5f, 3}, 0.25f), ConvexShape::Box({}, {4, 4}));
  EXPECT_FLOAT_EQ(gap.distance, -0.75f);
  EXPECT_EQ(gap.normal, Vec2(1, 0));
}

}  // namespace
