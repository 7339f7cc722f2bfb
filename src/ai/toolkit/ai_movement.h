#pragma once

#include <functional>
#include <string>

#include "platform/data/fields.h"
#include "platform/scene/transform.h"

class Animator;
class CharacterController3D;
class NavMeshAgent;

/// What the generic actions walk with.
class IAIMovement {
 public:
  using Callback = std::function<void()>;

  virtual ~IAIMovement() = default;
  virtual Vec3 Destination() const = 0;
  /// False if it does not set off. The callback comes once, on arrival.
  virtual bool MoveToPosition(Vec3 point, Callback callback) = 0;
  virtual bool MoveToPosition(const SceneObject& object, Callback callback) = 0;
  virtual void StopMoving() = 0;
};

/// What both ways of walking share.
class AIMovementBase : public Component, public IAIMovement {
 public:
  void OnCreate() override;

  std::string animatorSpeedParameter;
  FIELDS(AIMovementBase, animatorSpeedParameter)

 protected:
  void ShowSpeed(float value) const;
  /// The callback may set off again.
  void Arrive();

  Callback reachCallback;

 private:
  Ref<Animator> animator;
};

/// Walks in a straight line, on a `CharacterController3D`.
class CharacterControllerBasedAIMovement : public AIMovementBase {
 public:
  Vec3 Destination() const override { return destination; }
  /// False for the place where it stands.
  bool MoveToPosition(Vec3 point, Callback callback) override;
  bool MoveToPosition(const SceneObject& object, Callback callback) override {
    return MoveToPosition(object.GetTransform().Position(), std::move(callback));
  }
  void StopMoving() override { startMovement = false; }

  void OnCreate() override;
  void OnFrame() override;

  float speed = 5;
  float arrivalDistance = 0.5f;
  bool CalculateOnXZPlane = false;
  FIELDS(CharacterControllerBasedAIMovement, speed, arrivalDistance, CalculateOnXZPlane)

 private:
  Vec3 destination{0};
  Ref<CharacterController3D> controller;
  bool startMovement = false;
};

/// Lets a `NavMeshAgent` find the way.
class NavmeshBasedAIMoement : public AIMovementBase {
 public:
  Vec3 Destination() const override;
  bool MoveToPosition(Vec3 point, Callback callback) override;
  bool MoveToPosition(const SceneObject& object, Callback callback) override {
    return SetOff(object.GetTransform().Position(), std::move(callback));
  }
  void StopMoving() override;

  void OnCreate() override;
  void OnFrame() override;

 private:
  bool SetOff(Vec3 point, Callback callback);

  Ref<NavMeshAgent> agent;
};
