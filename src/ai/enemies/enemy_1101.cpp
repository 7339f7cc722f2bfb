/*
 * A ranged attack built on the melee skill action. Each physics step begins a shot if the skill is
 * ready, or switches the animation off when there is no target. DoSkill stores the hero's position
 * and starts the aim, and the animation handler's OnShoot later fires at that stored position.
 * Shooting bars a second aim until the shot, the end of the animation or the end of the action
 * clears it.
 */
#include "ai/actions/attack_actions.h"
#include "ai/actions/skill_actions.h"
#include "ai/engine/brain.h"
#include "combat/actors/character.h"
#include "combat/weapons/shooter.h"
#include "config/enemies/enemy_configs.h"
#include "foundation/helpers/component_utilities.h"
#include "foundation/logging/debug.h"
#include "movement/animation/animation_handler.h"

/// The bolt imp aims its `Shooter` as its clip begins, and fires on "shoot" to the side on which the hero then was.
class AI1101RangeAttackAction : public BaseSkillMeleeAction {
 public:
  void OnInitialized() override {
    using ComponentUtilities::GetComponentInBranch;
    BaseSkillMeleeAction::OnInitialized();
    if (!shooter) shooter = GetComponentInBranch<Shooter>(*brain);
    if (!shootAnimationHandler) shootAnimationHandler = GetComponentInBranch<ShootAnimationHandler>(*brain);
    if (config) _cooldownConfig = config->attackCooldown;
  }

  void OnStart() override {
    BaseSkillMeleeAction::OnStart();
    shooter->Initialize();
    SetPriorityLevel(PriorityLevel::Low);
    Shooting = false;
    SubscribeOnce(shootAnimationHandler->OnShoot, this, &AI1101RangeAttackAction::OnShoot).Until(LifeToken());
  }

  void OnFixedUpdate() override {
    BaseSkillMeleeAction::OnFixedUpdate();
    if (!target) {
      Shooting = true;
      SetAnimation(false);
    } else if (CanSkill()) {
      DoSkill();
    }
  }

  void DoSkill() override {
    // Shooting covers the time up to the shot, and IsAiming a shooter that is still busy after the
    // flag was cleared.
    if (Shooting || shooter->IsAiming()) return;
    FacingTarget();
    BaseSkillMeleeAction::DoSkill();
    Shooting = true;
    pos = target->GetTransform().Position();
    shooter->StartAim(pos, RentalToken()).Forget();
  }

  Task<> OnEndAnimation() override {
    Shooting = false;
    return BaseSkillMeleeAction::OnEndAnimation();
  }

  void OnFinish() override {
    BaseSkillMeleeAction::OnFinish();
    Shooting = false;
    if (shootAnimationHandler) shootAnimationHandler->OnShoot.Unsubscribe(this, &AI1101RangeAttackAction::OnShoot);
  }

 private:
  void OnShoot() {
    // The exchange clears the flag and tells at once whether it was set. If it was not, a warning
    // is logged and the shot still goes to the last stored position.
    if (!std::exchange(Shooting, false)) Debug::LogWarning(AIRangedActionBase::kUnpreparedShotWarning);
    shooter->Shoot(pos, RentalToken()).Forget();
  }

  std::shared_ptr<const Enemy1101Config> config;
  FIELDS(AI1101RangeAttackAction, config)

  Ref<Shooter> shooter;
  Ref<ShootAnimationHandler> shootAnimationHandler;
  bool Shooting = false;
  Vec3 pos{0};
};
REGISTER_TYPE(AI1101RangeAttackAction)
