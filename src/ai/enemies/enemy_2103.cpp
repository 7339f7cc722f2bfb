/*
 * Runs an enemy that has a plain melee cut and a dash attack. The dash is split in two: an action
 * that belongs to the brain keeps the time and moves the body, and a component on the body deals
 * the blow and owns the smoke. The action's coroutine steps through wind-up, dash and recovery,
 * and raises `dashing` for the middle part; the physics step moves the body only while that flag
 * is up. The blow and the smoke end together through `EndSkill`, which is reached from the action
 * and from the enemy's death.
 */
#include "ai/abilities/character_detection_zone.h"
#include "ai/abilities/tuned_hits.h"
#include "ai/brains/scripted_brain.h"
#include "ai/enemies/scripted_melee_action.h"
#include "ai/engine/black_board.h"
#include "combat/vitals/agent_vitals.h"
#include "config/enemies/enemy_configs.h"
#include "foundation/helpers/component_utilities.h"
#include "foundation/pools/pool_manager.h"
#include "movement/animation/animation_type.h"
#include "movement/body/character_actor.h"
#include "platform/core/log.h"
#include "platform/core/wait.h"
#include "platform/math/scalar.h"
#include "platform/scene/transform.h"

// The ashen stalker cuts, and then dashes through the hero in a cloud of smoke.

class Enemy2103Melee : public TunedMelee<Enemy2103Config> {};
REGISTER_COMPONENT(Enemy2103Melee)

class AI2103MeleeAction : public ScriptedMeleeAction {
  // Its clock slows down with him, so the clip's length must not count that too.
  float Duration() const override { return agent.As<Character>()->GetAnimationDuration(AnimationType::attack_0, true); }

  void OnSequenceAdvanced() const override {
    Log::Info("<color=green>Complete skill, next action {0}, in group {1}</color>",
              blackBoard->GetInt(GameWorldIds::CurrentActionSequence),
              brain.As<EnemyBrain>()->actionSequenceManager.currentGroupIndex);
  }
};
REGISTER_TYPE(AI2103MeleeAction)

/// The dash's blow, which lands once and throws the hero aside, and its smoke.
class Enemy2103Skill : public EnemyMeleeSkill {
 public:
  // A death in mid-dash ends the blow and the smoke without waiting for the action. The
  // subscription lasts until the component is disabled, so enabling it again does not stack a
  // second one.
  void OnEnable() override {
    EnemyMeleeSkill::OnEnable();
    character->vitals->OnKilled.Subscribe(this, &Enemy2103Skill::EndSkill).Until(DisableToken());
  }

  // Without tuning it returns before the zone is switched off, so an untuned touch does not use up
  // the dash's single hit. A `skillDamage` of 0.5 passes 1.5 to `StrikeWith`.
  void OnUnitInRange(Ref<Character> target) override {
    if (!IsTuned(*this, config.get())) return;
    StrikeWith(1 + config->skillDamage, character, target);
    characterDetectionZone->Owner().SetActive(false);
    if (onHitBox) onHitBox();

    // A hero at x 12 hit from x 10 is pushed right, and one at x 8 left. Equal positions count as
    // left.
    const float side = target->GetTransform().Position().x > GetTransform().Position().x ? 1 : -1;
    target->characterActor->GetRigidbodyComponent().AddForce({side * config->knockBackForce, 0, 0});
  }

  void EndSkill() override {
    EnemyMeleeSkill::EndSkill();
    DisableFxSmoke();
  }

  // Clearing first gives back smoke from an earlier dash and renews `loading`, so the token taken
  // below belongs to this dash. The spawn is dropped if either the dash ends or this object's own
  // rental does.
  Task<> EnableFxSmoke() {
    DisableFxSmoke();
    _fxSmoke = Rental(co_await PoolManager::Spawn(
        goFxSmoke, {.parent = character->GetTransform(), .token = loading.Token() | RentalToken()}));
  }

  void DisableFxSmoke() {
    // Smoke that is still loading is not in `_fxSmoke` yet, so giving back the rental alone would
    // miss it. Renewing the source calls off that pending spawn as well.
    loading.Renew();
    PoolManager::Despawn(std::exchange(_fxSmoke, {}));
  }

 private:
  std::shared_ptr<const Enemy2103Config> config;
  AssetRef goFxSmoke;
  FIELDS(Enemy2103Skill, config, goFxSmoke)

  Rental _fxSmoke;
  CancelSource loading;  // of smoke that would come after its dash has ended
};
REGISTER_COMPONENT(Enemy2103Skill)

/// Winds up, dashes along a line that is fixed at the start, and recovers. A flinch stops the body, but not the clock.
class AI2103SkillAction : public TargetedActionBase {
 public:
  static constexpr const char* skillPhase2Parameter = "Attack2";
  // This ends the dash, while `skillDuration` sets its pace, so the two have to be tuned together.
  // With `skillDuration` at 0.9 the dash would stop after 0.45 seconds, about 5 units into its 10.
  static constexpr float _phase1Time = 0.45f;

  void OnInitialized() override {
    TargetedActionBase::OnInitialized();
    character = agent.As<Character>();
    // The search may find nothing, which is why `OnStart` and `StopDash` both test the reference.
    _enemy2103Skill = ComponentUtilities::GetComponentInBranch<Enemy2103Skill>(*characterActor);
  }

  void OnStart() override {
    TargetedActionBase::OnStart();
    SetPriorityLevel(PriorityLevel::Medium);
    DetectTarget();
    if (!_target || !_enemy2103Skill) {
      Log::Warning("{} has no dash, or nobody to dash at", brain->Owner().name);
      // Leaving through `OnComplete` still advances the sequence and starts the cooldown, so the
      // brain goes on to its next action.
      return OnComplete();
    }

    // Start and direction are taken before the wind-up, so a hero who moves during it is not
    // followed. From x 10 towards a hero at x 4 the direction is -1; equal positions give 1.
    dashStart = characterActor->Position();
    dashDirection = {dashStart.x > _target->GetTransform().Position().x ? -1 : 1, 0, 0};
    DoSkill().Forget();
  }

  void OnFixedUpdate() override {
    if (!dashing) return;
    // `DoSkill` turns him to the hero after the line was fixed, so he is turned back along the
    // line here in case the hero has changed sides.
    characterActor->SetYaw(dashDirection);
    dashCursor += characterActor->FixedDeltaTime();
    // The place is worked out from the start and the clock, not added to the last position, so a
    // step that was held up is made good by the next. With the defaults, 0.225 seconds give 5
    // units, and the clamp holds him at 10 from then on.
    characterActor->Move(dashStart + dashDirection * skillDistance * Math::Clamp01(dashCursor / skillDuration));
  }

  // Covers an action that is finished in mid-dash. After a normal run `StopDash` has been called
  // already, and the second call finds the smoke's rental empty.
  void OnFinish() override { StopDash(); }

 private:
  // The waits run on the actor's clock and share one life token, taken before the first of them,
  // so the whole sequence is cancelled together.
  Task<> DoSkill() {
    const CancelToken life = LifeToken();
    co_await NextFrame(life);
    FacingTarget();
    ShowAttack(true);
    SetBoolAnimation(skillPhase2Parameter, false);

    co_await DelayOnActor(characterActor, character->GetAnimationDuration(skillAnimationPhase0, true), life);
    // No wait lies between raising the flag and resetting the cursor, so the physics step does not
    // start from the last dash's time.
    dashing = true;
    dashCursor = 0;
    _enemy2103Skill->DoSkill();
    // Not awaited, because loading the smoke must not delay the end of the dash.
    _enemy2103Skill->EnableFxSmoke().Forget();

    co_await DelayOnActor(characterActor, _phase1Time, life);
    SetBoolAnimation(skillPhase2Parameter, true);
    StopDash();
    Brake();

    co_await DelayOnActor(characterActor, character->GetAnimationDuration(skillAnimationPhase2, true), life);
    OnComplete();
  }

  void StopDash() {
    dashing = false;
    if (_enemy2103Skill) _enemy2103Skill->EndSkill();
  }

  // Reached after the recovery, and straight from `OnStart` when there is nothing to dash with or
  // at. Both animation flags are lowered here, so neither path leaves a pose behind.
  void OnComplete() {
    ShowAttack(false);
    SetBoolAnimation(skillPhase2Parameter, false);
    AdvanceSequence(actionSequenceId);
    CompleteWithCooldown(cooldown);
  }

  float skillDistance = 10;
  float skillDuration = 0.45f;
  float cooldown = 1;
  int actionSequenceId = 0;
  AnimationType skillAnimationPhase0 = AnimationType::attack_1_0;
  AnimationType skillAnimationPhase2 = AnimationType::attack_1_2;
  FIELDS(AI2103SkillAction, skillDistance, skillDuration, cooldown, actionSequenceId, skillAnimationPhase0,
         skillAnimationPhase2)

  Ref<Character> character;
  Ref<Enemy2103Skill> _enemy2103Skill;
  Vec3 dashStart{0};
  Vec3 dashDirection{0};
  float dashCursor = 0;
  bool dashing = false;
};
REGISTER_TYPE(AI2103SkillAction)
