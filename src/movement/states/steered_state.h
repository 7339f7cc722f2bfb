#pragma once

#include "movement/states/character_state.h"
#include "movement/states/movement_parameters.h"

class MaterialController;

/// A state in which the stick turns the hero and gravity pulls him: what walking and jumping share.
class SteeredState : public CharacterState {
 public:
  virtual void ProcessGravity(float dt) = 0;
  virtual void HandleRotation(float dt) { HandleLookingDirection(dt); }

  void OnCreate() override;

  LookingDirectionParameters lookingDirectionParameters;
  FIELDS(SteeredState, lookingDirectionParameters)

 protected:
  /// The attack button was pressed: enqueues the attack to make.
  virtual void RequestAttack() = 0;

  void ApplyGravity(VerticalMovementParameters& parameters, float dt);
  void HandleLookingDirection(float dt);

  Ref<MaterialController> materialController;
  Vec3 targetLookingDirection{0};

 private:
  void SetTargetLookingDirection(LookingDirectionMovementSource source);
};
