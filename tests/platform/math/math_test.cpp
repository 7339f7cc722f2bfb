/*
 * Checks the numeric helpers, rotations, curves, colours and rectangles at their edges: ties,
 * overflow, zero vectors, opposite directions and shared borders. Each case calls a function
 * directly and compares exactly, or within a small tolerance where rounding enters.
 */
#include <gtest/gtest.h>

#include "platform/math/color.h"
#include "platform/math/curve.h"
#include "platform/math/geometry.h"
#include "platform/math/rect.h"

namespace {

void ExpectNear(Vec3 actual, Vec3 expected) {
  EXPECT_LT(glm::distance(actual, expected), 1e-4f) << actual.x << ", " << actual.y << ", " << actual.z;
}

TEST(Math, RoundsHalvesToEvenAndSaturates) {
  EXPECT_EQ(Math::RoundToInt(2.5f), 2);
  EXPECT_EQ(Math::RoundToInt(3.5f), 4);
  EXPECT_EQ(Math::RoundToInt(-1.5f), -2);
  EXPECT_EQ(Math::Round(12.25, 1), 12.2);
  EXPECT_EQ(Math::ToInt(-2.7), -2);
  EXPECT_EQ(Math::ToInt(3e9f), INT32_MAX);
  // 2^63 is one more than the largest int64_t, and casting it directly would be undefined.
  EXPECT_EQ(Math::ToInt64(0x1p63), INT64_MAX);
  EXPECT_EQ(Math::FloorToInt(-Math::kInfinity), INT32_MIN);
  EXPECT_EQ(Math::CeilToInt(NAN), 0);
}

TEST(Math, AnglesTakeTheShortWayRound) {
  EXPECT_FLOAT_EQ(Math::DeltaAngle(350, 10), 20);
  // -530 is exactly half a turn from 10, which is given as 180 and not -180.
  EXPECT_FLOAT_EQ(Math::DeltaAngle(10, -710 + 180), 180);
  // 300 is the same as -60, so the short way leads down, and 30 of it ends at -20.
  EXPECT_FLOAT_EQ(Math::MoveTowardsAngle(10, 300, 30), -20);
  EXPECT_FLOAT_EQ(Math::PingPong(-2.5f, 2), 1.5f);
  EXPECT_FLOAT_EQ(Math::SignedAngle(Vec2(1, 0), Vec2(0, -3)), -90);
  EXPECT_FLOAT_EQ(Math::SignedAngle(Vec3(1, 0, 0), Vec3(0, 2, 0), Vec3(0, 0, 1)), 90);
}

TEST(Math, ZeroVectorsGiveZeroInsteadOfNaN) {
  const Vec2 zero(0);
  // So short a vector counts as zero, as its direction would be mostly rounding error.
  EXPECT_EQ(Math::Normalized(Vec2(1e-6f, 0)), zero);
  EXPECT_EQ(Math::Project(Vec2(1, 2), zero), zero);
  EXPECT_EQ(Math::MoveTowards(zero, zero, -1), zero);
  EXPECT_EQ(Math::ClampLength(zero, 0), zero);
  EXPECT_EQ(Math::Angle(zero, Vec2(1, 0)), 0);
  ExpectNear(Math::LookRotation(Vec3(0)) * Vec3(1, 2, 3), Vec3(1, 2, 3));
}

TEST(Math, RotationsReachTheirDirections) {
  const Vec3 x(1, 0, 0), y(0, 1, 0), z(0, 0, 1);
  // Opposite vectors have no cross product to turn about, so an axis has to be chosen for them.
  // The factor of 3 below shows that length does not matter.
  for (const auto& [from, to] : {std::pair(x, y), {x, -x}, {z, -z}, {y, y}}) {
    ExpectNear(Math::FromToRotation(from * 3.0f, to) * from, to);
  }
  ExpectNear(Math::FromToRotation(x, -x) * z, z);
  ExpectNear(Math::LookRotation(x) * z, x);
  ExpectNear(Math::LookRotation(z, -x) * y, -x);
  // 240 degrees is 120 the other way, so a step of 90 ends at -90, where x points along -y.
  ExpectNear(Math::RotateTowards(Math::AngleAxis(0, z), Math::AngleAxis(240, z), 90) * x, -y);
}

TEST(Math, SmoothDampSettlesWithinItsSpeedLimitAndNeverOvershoots) {
  float position = 0;
  float velocity = 0;
  for (int step = 0; step < 300; ++step) {
    // Velocity is passed by reference and carries the motion from step to step.
    const float next = Math::SmoothDamp(position, 10, velocity, 0.2f, 4, 0.02f);
    ASSERT_LE(next - position, 4 * 0.02f);
    position = next;
  }
  EXPECT_NEAR(position, 10, 1e-3f);

  // This speed would shoot far past the target; the result must stop on it and the velocity must
  // be cleared.
  velocity = 1000;
  EXPECT_EQ(Math::SmoothDamp(0, 1, velocity, 1, Math::kInfinity, 0.1f), 1);
  EXPECT_EQ(velocity, 0);
}

TEST(Curve, FollowsItsTangentsAndHoldsItsEnds) {
  EXPECT_FLOAT_EQ(Curve::EaseInOut().Evaluate(0.25f), 0.15625f);
  EXPECT_FLOAT_EQ(Curve::Linear(2, 10, 6, 30).Evaluate(3), 15);
  EXPECT_EQ(Curve().Evaluate(1), 0);

  // The keys are given out of order and have to be sorted by time. The infinite tangent makes the
  // curve hold 0 from time 2 until the key at 4.
  const Curve curve = {{4, 9}, {0, 0, 0, 4}, {2, 0, -4, Math::kInfinity}};
  EXPECT_EQ(curve.Evaluate(-1), 0);
  // The tangents of 4 and -4 over a span of 2 each add 1 at the middle.
  EXPECT_FLOAT_EQ(curve.Evaluate(1), 2);
  EXPECT_EQ(curve.Evaluate(3.9f), 0);
  EXPECT_EQ(curve.Evaluate(5), 9);
}

TEST(Color, ReadsAndWritesHtmlText) {
  for (const auto& [text, hex] : {std::pair("#4ec734", "4EC734FF"),
                                  {"#F80", "FF8800FF"},
                                  {"#1234", "11223344"},
                                  {"#01020380", "01020380"},
                                  {"Orange", "FFA500FF"}}) {
    EXPECT_EQ(Color::FromHtml(text).value().ToHexRgba(), hex);
  }
  // The last text has a valid length, but a number parser that accepts signs would let it through.
  for (const char* text : {"", "#", "4ec734", "#12345", "#12345g", "#-1-1-1"})
    EXPECT_FALSE(Color::FromHtml(text)) << text;
  // Components are clamped to 0 and 1 before they are written.
  EXPECT_EQ((Color{2, -1, 0.5f}.ToHexRgb()), "FF0080");
}

TEST(Rect, NeighboursShareNothingButBoundsTouch) {
  const Rect left{0, 0, 2, 2};
  const Rect right = left.Moved({2, 0});
  // The right edge is not part of a rectangle, so a point on the border belongs to one neighbour
  // only.
  EXPECT_FALSE(left.Contains({2, 1}));
  EXPECT_TRUE(right.Contains({2, 1}));
  EXPECT_FALSE(left.Overlaps(right));
  EXPECT_TRUE(left.Intersection(right.Moved({5, 5})).IsEmpty());
  EXPECT_EQ(left.Expanded(1).Intersection(right), (Rect{2, 0, 1, 2}));

  // Given as centre and size, so it reaches from -1 to 1, and the next box starts exactly at 1.
  const Bounds box{{0, 0, 0}, {2, 2, 0}};
  EXPECT_TRUE(box.Intersects({{2, 0, 0}, {2, 2, 0}}));
  EXPECT_FALSE(box.Intersects({{2.1f, 0, 0}, {2, 2, 0}}));
}

}  // namespace
