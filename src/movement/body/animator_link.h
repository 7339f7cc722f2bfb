#pragma once

#include <array>
#include <map>
#include <string>

#include "movement/body/character_constants.h"
#include "platform/core/event.h"
#include "platform/data/fields.h"
#include "platform/scene/component.h"

class Animator;

/// Sits beside an actor's animator, and tells the actor when the animator would move it or pose its limbs.
class AnimatorLink : public Component {
 public:
  static constexpr int kExecutionOrder = CharacterActorOrder;

  /// How an animator state carries its figure along, in the figure's own directions.
  struct RootMotion {
    Vec3 velocity{0};
    Vec3 spin{0};  // degrees per second about each axis
    FIELDS(RootMotion, velocity, spin)
  };

  /// By the name of a state of the first layer.
  std::map<std::string, RootMotion> rootMotion;
  /// How much the hands and feet follow the goals that an IK handler gives them.
  std::array<float, 4> ikPositionWeights{};

  /// Of the current physics step, in the world.
  Vec3 DeltaPosition() const;
  Quat DeltaRotation() const;
  Quat RootRotation() const;

  /// Takes effect before the next `OnAnimatorIKEvent`.
  void ResetIKWeights() { _resetIKWeightsFlag = true; }

  void OnCreate() override;
  void OnPhysicsStep() override;
  void OnLateFrame() override;

  /// In each physics step.
  Event<> OnAnimatorMoveEvent;
  /// For each layer of the graph, once the frame's pose is known.
  Event<int> OnAnimatorIKEvent;

 private:
  RootMotion CurrentMotion() const;

  Ref<Animator> _animator;
  bool _resetIKWeightsFlag = false;

  FIELDS(AnimatorLink, rootMotion)
};
