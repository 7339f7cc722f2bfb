#pragma once

#include "movement/states/character_state.h"

class Jump;

/// A moment in which the hero cannot act; what is pressed meanwhile waits for its end. It stops him on entry, so push
/// him after forcing it.
class StaggerState : public CharacterState {
 public:
  void EnterBehaviour(float dt, CharacterState& fromState) override;
  void UpdateBehaviour(float dt) override;

  void OnBind() override;

  Ref<Jump> jumpState;
  FIELDS(StaggerState, jumpState)

 protected:
  float timer = 0;  // since it was entered
};

/// The hero reels from a blow.
class GetHurtState : public StaggerState {
 public:
  StateRole Role() const override { return StateRole::GetHurt; }
  std::string GetInfo() const override { return "Staggers for a moment after a blow."; }
  void CheckExitTransition() override;

  float getHurtTime = 0.2f;
  FIELDS(GetHurtState, getHurtTime)
};

/// An enemy's skill is pushing the hero.
class ExternalForceState : public StaggerState {
 public:
  StateRole Role() const override { return StateRole::ExternalForce; }
  std::string GetInfo() const override { return "Gives way to an outside force for a moment."; }
  void CheckExitTransition() override;

  float time = 0.2f;
  FIELDS(ExternalForceState, time)
};

/// The hero falls and lies until something revives him.
class Death : public CharacterState {
 public:
  StateRole Role() const override { return StateRole::Death; }
  std::string GetInfo() const override { return "Falls dead, and stays so until revived."; }
  void EnterBehaviour(float dt, CharacterState& fromState) override;
  void UpdateBehaviour(float dt) override { ProcessGravity(dt); }

  float dieTime = 2;
  float gravity = 50;
  FIELDS(Death, dieTime, gravity)

 private:
  void ProcessGravity(float dt);
};
