#pragma once

#include "platform/data/enum.h"
#include "platform/math/vector.h"

/// What a flight must match: the distance across, the height on the way down or on the way up, or all of the point.
ENUM(FlightTestMode, Horizontal, VerticalB, VerticalA, Both)

/// How to throw something at a point, under the physics world's gravity. Angles are degrees above the horizon.
namespace BallisticsCalculator {

Vec3 VelocityByAngle(Vec3 start, Vec3 end, float elevationAngle);
Vec3 VelocityByTime(Vec3 start, Vec3 end, float time);
/// The arc's top lies so far above `end`, or at `start` if that is higher.
Vec3 VelocityByHeight(Vec3 start, Vec3 end, float heightFromEnd);
/// For the parabola y = a x^2 + b x.
Vec3 VelocityByA(Vec3 start, Vec3 end, float a);

/// False, with zeros, when the speed does not reach.
bool AnglesBySpeed(Vec3 start, Vec3 end, float speed, float& lowAngle, float& highAngle);
bool VelocitiesBySpeed(Vec3 start, Vec3 end, float speed, Vec3& lowAngleV, Vec3& highAngleV);
/// The furthest that a throw at this speed can land at that height, or -1.
float ElevationalReach(Vec3 start, float endElevation, float speed, float& angle);

/// When the flight passes the height of `end`: rising in x, falling in y.
bool VerticalFlightTest(Vec3 start, Vec3 end, Vec3 startVelocity, Vec2& timesOfFlight);
bool FlightTest(Vec3 start, Vec3 end, Vec3 startVelocity, FlightTestMode testMode, float& timeOfFlight);

/// A lob at a given speed across that is `arcCeiling` above its start at half time. It needs a downward `gravity` of
/// its own.
bool Solution2D(Vec2 projectile, float linearSpeed, Vec2 target, float arcCeiling, float minTimeThreshold,
                Vec2& firingVelocity, float& gravity);
/// `Solution2D` for a moving target, which it leads.
bool Solution2D(Vec2 projectile, float linearSpeed, Vec2 target, Vec2 targetVelocity, float arcCeiling,
                Vec2& firingVelocity, float& gravity, Vec2& impactPoint);

}  // namespace BallisticsCalculator
