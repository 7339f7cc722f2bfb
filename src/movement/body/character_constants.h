#pragma once

/// The margins and limits of the character controller. Lengths are in world units and angles in degrees.
namespace CharacterConstants {

inline constexpr float GroundTriggerOffset = 0.05f;
/// A rising character takes the ground that it has been brushing against for this many seconds.
inline constexpr float MaxUnstableGroundContactTime = 0.25f;
inline constexpr float EdgeRaysSeparation = 0.005f;
inline constexpr float EdgeRaysCastDistance = 4;
/// How far ahead of the ground contact an edge point lies.
inline constexpr float EdgeDetectionOffset = 0.5f;
inline constexpr float SkinWidth = 0.005f;
/// The least that a standing character's collider floats above its foot.
inline constexpr float ColliderMinBottomOffset = 0.1f;
inline constexpr float MinEdgeAngle = 0.5f;
inline constexpr float MaxEdgeAngle = 170;
inline constexpr float MinStepAngle = 85;
inline constexpr float MaxStepAngle = 95;
inline constexpr float GroundCheckDistance = 0.1f;
inline constexpr float GroundPredictionDistance = 10;
inline constexpr int MaxSlideIterations = 3;
inline constexpr int MaxPostSimulationSlideIterations = 2;
inline constexpr float DefaultGravity = 9.8f;
inline constexpr float HeadContactMinAngle = 100;
inline constexpr float WallContactAngleTolerance = 10;

}  // namespace CharacterConstants

// In each step the states set a velocity (at 0), then the body moves by it, and in each frame the graphics follow.
inline constexpr int CharacterActorOrder = 10;
inline constexpr int CharacterGraphicsOrder = 20;
