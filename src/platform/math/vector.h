#pragma once

#include <glm/common.hpp>
#include <glm/geometric.hpp>
#include <glm/gtc/quaternion.hpp>
#include <glm/vec2.hpp>
#include <glm/vec3.hpp>

/// x points right, y up and z into the screen.
using Vec2 = glm::vec2;
using Vec3 = glm::vec3;
/// A default-constructed rotation is the identity.
using Quat = glm::quat;

inline Vec2 ToVec2(Vec3 v) { return {v.x, v.y}; }
inline Vec3 ToVec3(Vec2 v, float z = 0) { return {v.x, v.y, z}; }

/// Turns about z, then x, then y, so that a figure turned about y to face left keeps its tilt.
/// Quarter and half turns are exact enough that mirrored positions compare equal.
Quat EulerDegrees(float x, float y, float z);
inline Quat EulerDegrees(Vec3 angles) { return EulerDegrees(angles.x, angles.y, angles.z); }
/// Anticlockwise in the plane of the screen.
inline Quat RotationZ(float degrees) { return EulerDegrees(0, 0, degrees); }
/// The inverse of EulerDegrees, each angle in [0, 360).
Vec3 ToEulerDegrees(Quat rotation);
