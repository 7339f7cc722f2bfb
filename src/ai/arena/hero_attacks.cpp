/*
 * Turns the AI's decisions to strike or cast into button presses on the hero's brain. The normal
 * attack counts physics steps between taps, and ends when the ground combo reports its end. The
 * skill runs as two coroutines: one presses for a frame, the other then keeps `CanUseSkill0` off.
 * The blackboard carries both states to the considerations.
 */
#include "ai/arena/hero_attacks.h"

#include "ai/arena/hero_brain.h"
#include "ai/engine/black_board.h"
#include "combat/actors/hero.h"
#include "combat/skills/active_skill_manager.h"
#include "movement/states/attack.h"
#include "movement/states/character_state_controller.h"
#include "platform/core/clock.h"
#include "platform/core/log.h"
#include "platform/core/wait.h"

REGISTER_TYPE(HeroNormalAttack)
REGISTER_TYPE(HeroActiveSkill)

void HeroNormalAttack::OnInitialized() {
  HeroActionBase::OnInitialized();
  states = heroBrain->OwnerHero()->characterStateController;
  groundAttack = states ? states->GetState(StateRole::GroundAttack).As<GroundAttack>() : nullptr;
  if (!groundAttack) Log::Error("{} has no ground attack", brain->Owner().name);
}

void HeroNormalAttack::OnStart() {
  HeroActionBase::OnStart();
  blackBoard->SetBool(GameWorldIds::IsAttacking, true);
}

void HeroNormalAttack::OnFixedUpdate() {
  _attackTimer += Clock::PhysicsStep();
  // At 0.3 with a 0.02 s step, a tap comes about every 15 steps.
  if (_attackTimer >= attackInterval) {
    FacingTarget();
    Attack().Forget();
    _attackTimer = 0;
  }
  // A hero who died on his last step keeps its count until he next attacks.
  if (groundAttack && groundAttack->IsEndCombo() && states->IsIn(StateRole::GroundAttack)) CompleteAction();
}

void HeroNormalAttack::OnFinish() { blackBoard->SetBool(GameWorldIds::IsAttacking, false); }

Task<> HeroNormalAttack::Attack() { return Press(&HeroBrain::SetAttack); }

void HeroActiveSkill::OnInitialized() {
  HeroActionBase::OnInitialized();
  const Ref<Hero> hero = heroBrain->OwnerHero();
  if (!hero) return;
  CanUseActiveSkill(hero->GetHeroDataConfiguration().HeroId != 0);
  // What the other actions press must not cut a skill short.
  if (hero->characterStateController) hero->characterStateController->CanCancelAttack = false;
}

void HeroActiveSkill::OnStart() {
  HeroActionBase::OnStart();
  DoAction(LifeToken()).Forget();
}

Task<> HeroActiveSkill::DoAction(CancelToken token) {
  const Ref<ActiveSkillManager> skills = heroBrain->OwnerHero()->activeSkillManager;
  if (!skills) co_return Log::Error("{} cannot cast skills", brain->Owner().name);
  // A refused cast leaves before the press and the cooldown, so the flag stays as it was.
  if (skills->IsActiveSkill || !skills->available) co_return;
  FacingTarget();
  heroBrain->SetActiveSkill(true);
  // Cancellation comes back as a result here, so the button is still let go.
  const bool cancelled = co_await NextFrame(token).WasCancelled();
  if (heroBrain) heroBrain->SetActiveSkill(false);
  if (!cancelled) CoolDown(skills, token).Forget();
}

Task<> HeroActiveSkill::CoolDown(Ref<ActiveSkillManager> skills, CancelToken token) {
  CanUseActiveSkill(false);
  // The skill state may not have begun right after the press. Without this delay the next wait
  // could end at once.
  co_await Delay(inputThreshold, token).WasCancelled();
  co_await WaitWhile([skills] { return skills && skills->IsActiveSkill; }, token).WasCancelled();
  // Reached after a cancelled wait too, so the flag does not stay off.
  CanUseActiveSkill(true);
}

void HeroActiveSkill::CanUseActiveSkill(bool canUse) {
  if (blackBoard) blackBoard->SetBool(GameWorldIds::CanUseSkill0, canUse);
}
