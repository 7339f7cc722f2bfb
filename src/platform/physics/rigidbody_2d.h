#pragma once

#include <optional>
#include <vector>

#include "platform/data/fields.h"
#include "platform/math/vector.h"
#include "platform/physics/force_mode.h"
#include "platform/scene/component.h"

class Collider2D;

/// A dynamic body falls and is stopped and pushed by what it hits, a kinematic one follows its velocity whatever is in
/// the way, and a static one stays put.
ENUM(BodyType, Dynamic, Kinematic, Static)

/// Moves its object, with the colliders on and below it, in physics steps. Moving the object's transform is a
/// teleport. Switching the object off brings the body to rest.
class Rigidbody2D : public Component {
 public:
  BodyType bodyType = BodyType::Dynamic;
  /// While it is not simulated it stands still, and its colliders are out of play.
  bool simulated = true;
  float mass = 1;
  float gravityScale = 1;
  float linearDrag = 0;
  float angularDrag = 0.05f;
  bool freezeX = false;
  bool freezeY = false;
  bool freezeRotation = false;
  /// No body skips past a wall. A continuous one does not skip past other dynamic bodies either.
  bool continuous = false;
  /// Shows the object between its last two steps, so that it moves smoothly at any frame rate.
  bool interpolate = true;
  /// How fast its own time runs. At 0.5 it keeps its velocity and covers half the distance.
  float timeScale = 1;

  Vec2 velocity{0};
  float angularVelocity = 0;  // degrees per second, anticlockwise

  /// Where the last step left it. The transform may be up to a step behind.
  Vec2 Position() const;
  void SetPosition(Vec2 value);
  /// In degrees, anticlockwise. Mirroring does not count.
  float Rotation() const;
  void SetRotation(float degrees);

  /// Travels there during the next step, pushing and carrying what it meets. `velocity` is left as it is.
  void MovePosition(Vec2 target) { moveTarget = target; }
  void MoveRotation(float degrees) { turnTarget = degrees; }

  void AddForce(Vec2 force, ForceMode mode = ForceMode::Force);
  void AddForceAtPosition(Vec2 force, Vec2 point, ForceMode mode = ForceMode::Force);
  void AddTorque(float torque, ForceMode mode = ForceMode::Force);
  /// The inertia of a plate as large as its solid colliders.
  float Inertia() const;
  Vec2 GetPointVelocity(Vec2 point) const;

  /// The colliders that it carries and that are switched on.
  std::vector<Collider2D*> Colliders() const;

  /// Puts the transform somewhere without moving the body, for an owner that interpolates by itself.
  void ShowAt(Vec2 point);

  void OnEnable() override;
  void OnDisable() override;

 private:
  friend class PhysicsWorld2D;

  bool IsDynamic() const { return bodyType == BodyType::Dynamic; }
  float UsableMass() const { return std::max(mass, 1e-4f); }
  bool WasTeleported() const;
  void FollowTransform();
  void WriteTransform(Vec2 point);
  void Turn(float degrees);
  void ShowTurn(float blend);
  /// Shows it this share of the way through its last step.
  void Show(float blend);
  void PlanStep(float seconds, Vec2 gravity);
  void FinishStep(Vec2 end, float turn);

  Vec2 position{0};
  Vec2 previousPosition{0};
  std::optional<Vec2> shownPosition;  // what the transform read after the body last wrote it; none while switched off
  float lastTurn = 0;
  Quat turnedRotation{1, 0, 0, 0};
  Quat shownRotation{1, 0, 0, 0};

  Vec2 pendingForce{0};
  float pendingTorque = 0;
  std::optional<Vec2> moveTarget;
  std::optional<float> turnTarget;

  // How it travels in the current step, or did in the last: by its own velocity, or towards a target.
  Vec2 stepVelocity{0};
  float stepSpin = 0;
  bool movedToTarget = false;
  bool turnedToTarget = false;

  std::vector<Collider2D*> colliders;
  int solverIndex = -1;

  FIELDS(Rigidbody2D, bodyType, simulated, mass, gravityScale, linearDrag, angularDrag, freezeX, freezeY,
         freezeRotation, continuous, interpolate, velocity, angularVelocity)
};
