#pragma once

#include "combat/weapons/knuckle.h"
#include "movement/states/active_skill_state.h"
#include "movement/states/attack.h"
#include "movement/states/character_state_controller.h"
#include "movement/states/dash.h"
#include "movement/states/helpless_states.h"
#include "movement/states/jump.h"
#include "movement/states/zq_movement.h"

// The states of the hero with gauntlets. They are the standard ones, except that a new combo opens with a teleport,
// and is played on the ground or in the air to suit the place where that ends.

class KnuckleStateController : public CharacterStateController {
 public:
  /// The state before has searched already, so the step about to start does not.
  bool IsNonConsecutiveCombo = false;
  /// The step that he teleported into is played out, whatever his footing.
  bool TeleportToAttackPosition = false;
  bool CanTeleport = false;
  /// Towards whom he has just teleported past; 0 once the step that opens the combo is on its way.
  float OpeningSide = 0;
};

/// What the states that can open a combo share.
template <class Standard>
class KnuckleState : public Standard {
 public:
  void OnBind() override {
    Standard::OnBind();
    this->FindInBody(meleeWeapon);
  }

 protected:
  KnuckleStateController& Controller() const { return *this->stateController.template As<KnuckleStateController>(); }

  /// Takes him to a target, if there is one and no combo is running.
  TargetType TeleportIfOpening() const { return Controller().NextAttack == 0 ? Teleport() : TargetType::None; }
  TargetType Teleport() const {
    const TeleportTarget target = meleeWeapon->CheckTargetType();
    if (target.type == TargetType::None) return target.type;
    if (target.type == TargetType::Air && IsAirComboResting()) return TargetType::None;
    this->characterActor->Teleport(target.position);
    Controller().OpeningSide = target.side;
    this->characterActor->SetYaw(Vec3(target.side, 0, 0));
    return target.type;
  }

  bool IsAirComboResting() const {
    return this->stateController->GetState(StateRole::AirAttack).template As<AirAttack>()->IsResting();
  }
  /// The answer to an attack pressed in a jump or a drop.
  void AttackFromAir() const {
    Controller().IsNonConsecutiveCombo = true;
    const TargetType landing = TeleportIfOpening();
    if (landing != TargetType::None) Controller().TeleportToAttackPosition = true;
    this->Enqueue(landing == TargetType::Ground ? StateRole::GroundAttack : StateRole::AirAttack);
  }

 private:
  Ref<HeroKnuckleMeleeWeapon> meleeWeapon;
};

class KnuckleMovement : public KnuckleState<ZQMovement> {
  void RequestAttack() override;
};

class KnuckleJump : public KnuckleState<Jump> {
  void RequestAttack() override { AttackFromAir(); }
  bool HasLanded() const override { return characterActor->IsStable(); }
};

class KnuckleJumpDown : public KnuckleState<JumpDown> {
  void RequestAttack() override { AttackFromAir(); }
};

/// Either combo. A teleport to a `kElsewhere` place asks for the other.
template <class Standard, TargetType kElsewhere>
class KnuckleAttack : public KnuckleState<Standard> {
 public:
  bool CheckEnterTransition(CharacterState&) override { return this->Actions().attack.Started; }
  void OnStart() override {
    Standard::OnStart();
    this->Controller().CanTeleport = true;
  }

 protected:
  void PerformAttack() override {
    Standard::PerformAttack();
    KnuckleStateController& controller = this->Controller();
    const bool searched = std::exchange(controller.IsNonConsecutiveCombo, false);
    // The stick, which still points the way that he came, has just turned him from his target.
    this->characterActor->SetYaw(Vec3(std::exchange(controller.OpeningSide, 0.0f), 0, 0));
    if (searched || this->currentAttack.attackIndex != 0) return;
    if (this->Teleport() != kElsewhere) {
      controller.OpeningSide = 0;
      return;
    }
    controller.TeleportToAttackPosition = true;
    this->Enqueue(kElsewhere == TargetType::Air ? StateRole::AirAttack : StateRole::GroundAttack);
  }
  bool HasLostFooting() const override {
    return Standard::HasLostFooting() &&
           !(this->Controller().TeleportToAttackPosition && this->currentAttack.inProgress);
  }
};

class KnuckleGroundAttack : public KnuckleAttack<GroundAttack, TargetType::Air> {
 public:
  void ExitBehaviour(float dt, CharacterState& toState) override;

 private:
  void UpdateAlone() override;
  bool StartAttack() override;
  bool CanStartFirstAttack() const override { return attackCount == 0 && GroundAttack::CanStartFirstAttack(); }
};

class KnuckleAirAttack : public KnuckleAttack<AirAttack, TargetType::Ground> {
 public:
  bool CheckEnterTransition(CharacterState&) override { return Actions().attack.Started && !IsResting(); }
};

class KnuckleActiveSkillState : public ActiveSkillState {
  bool IsOver() const override { return ActiveSkillState::IsOver() && !IsProcessing; }
  bool CanCancel() const override { return stateController->CanCancelAttack; }
};

class KnuckleDash : public Dash {};
class KnuckleGetHurt : public GetHurtState {};
class KnuckleExternalForceState : public ExternalForceState {};
