/*
 * Passes button and stick values from the AI's actions to the input record of the hero it plays.
 * The hero is looked up on first use and then kept, so every setter goes through `OwnerHero`.
 * Before the base brain starts, the considerations are told their actions' ids.
 */
#include "ai/arena/hero_brain.h"

#include <set>

#include "ai/arena/hero_action_base.h"
#include "ai/arena/hero_considerations.h"
#include "combat/actors/hero.h"
#include "combat/skills/active_skill_manager.h"
#include "movement/input/character_brain.h"
#include "movement/states/character_state_controller.h"
#include "platform/core/log.h"

REGISTER_COMPONENT(HeroBrain)

namespace {

// The pointers are borrowed from the behavior and must not outlive it. Other kinds of action are
// skipped, and no behavior gives an empty list.
std::vector<HeroActionBase*> HeroActionsOf(const std::shared_ptr<AgentBehavior>& behavior) {
  std::vector<HeroActionBase*> found;
  if (!behavior) return found;
  for (const auto& set : behavior->ActionSets()) {
    for (const auto& action : set->Actions()) {
      if (auto* heroAction = dynamic_cast<HeroActionBase*>(action.get())) found.push_back(heroAction);
    }
  }
  return found;
}

}  // namespace

void HeroBrain::Initialize() {
  AutoSetActionIdForConsiderations();
  Brain::Initialize();
}

void HeroBrain::Reset() {
  // Cancelling comes first and the releases last, so that nothing the ended work did to the
  // buttons remains.
  manoeuvre.Renew();
  ForceDoNothing();
  SetJump(false);
  SetAttack(false);
  SetDash(false);
  SetMovement(Vec2(0));
}

Ref<Hero> HeroBrain::OwnerHero() {
  if (!m_Owner) m_Owner = GetComponent<Hero>();
  return m_Owner;
}

// These four setters need an owner with a `characterBrain`; they don't check for one.
void HeroBrain::SetJump(bool value) { OwnerHero()->characterBrain->characterActions.SetJump(value); }
void HeroBrain::SetAttack(bool value) { OwnerHero()->characterBrain->characterActions.SetAttack(value); }
void HeroBrain::SetDash(bool value) { OwnerHero()->characterBrain->characterActions.SetDash(value); }
void HeroBrain::SetMovement(Vec2 value) { OwnerHero()->characterBrain->characterActions.SetMovement(value); }

void HeroBrain::SetActiveSkill(bool value) {
  const Ref<Hero> hero = OwnerHero();
  const Ref<ActiveSkillManager> skills = hero->activeSkillManager;
  if (!skills || !hero->characterStateController) return Log::Error("{} cannot cast skills", Owner().name);
  if (!skills->available || skills->IsActiveSkill) return;

  hero->characterBrain->characterActions.SetActiveSkill(value);
  skills->RequestCast();
}

void HeroBrain::AutoSetActionIdForConsiderations() {
  for (HeroActionBase* action : HeroActionsOf(Behavior())) {
    for (const auto& consideration : action->Considerations()) {
      auto* holder = dynamic_cast<IConsiderationHasActionId*>(consideration.get());
      // If two actions share one consideration object, it keeps the id of the later one.
      if (holder) holder->SetActionId(action->actionId);
    }
  }
}

bool HeroBrain::CheckDuplicateActionId() {
  std::set<int> seen;
  for (const HeroActionBase* action : HeroActionsOf(Behavior())) {
    // `insert` reports false for an id already in the set: with 1, 2, 1 the third action ends the
    // search.
    if (seen.insert(action->actionId).second) continue;
    Log::Error("Duplicate actionId detected: {0}", action->actionId);
    return true;
  }
  return false;
}
