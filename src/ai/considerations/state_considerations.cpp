/*
 * Answers yes-or-no questions about the enemy's state, mostly through `Holds`, from the
 * blackboard, the body, the vitals or the script. Some need preparation in `OnInitialized`, which
 * caches a component, resets a flag or starts a timer. The distance check also refreshes its
 * target before it asks `Holds`.
 */
#include "ai/considerations/state_considerations.h"

#include "ai/brains/scripted_brain.h"
#include "ai/engine/black_board.h"
#include "ai/engine/targeting.h"
#include "combat/actors/character.h"
#include "movement/animation/animation_type.h"
#include "movement/body/character_actor.h"
#include "platform/core/log.h"
#include "platform/core/wait.h"

REGISTER_TYPE(AIActionSequenceConsideration)
REGISTER_TYPE(AI3004RangedShotConsideration)
REGISTER_TYPE(AIAppearConsideration)
REGISTER_TYPE(AICanUseSkillConsideration)
REGISTER_TYPE(AINotPlayAnySkillConsideration)
REGISTER_TYPE(AIDeathConsideration)
REGISTER_TYPE(AIFallConsideration)
REGISTER_TYPE(AIOnGroundConsideration)
REGISTER_TYPE(AIGetDamageConsideration)
REGISTER_TYPE(AIReduceValueConsideration)
REGISTER_TYPE(AITargetDistance2DConsideration)

bool AIActionSequenceConsideration::Holds() {
  return blackBoard->GetInt(GameWorldIds::CurrentActionSequence) == actionSequenceId;
}

void AI3004RangedShotConsideration::OnInitialized() {
  // Only reports the wrong setup; `Holds` then stays false for this enemy.
  if (!brain.Is<EnemyBrain>()) Log::Error("{} needs an EnemyBrain on {}", TypeNameOf(*this), brain->Owner().name);
}

bool AI3004RangedShotConsideration::Holds() {
  const Ref<EnemyBrain> scripted = brain.As<EnemyBrain>();
  if (!scripted) return false;
  const AIActionGroup* group = scripted->actionSequenceManager.CurrentGroup();
  // Also holds out of turn, as long as the current group contains the action anywhere. In a group
  // of 4, 7 and 9, action 9 qualifies while 4 has the turn.
  return AIActionSequenceConsideration::Holds() || (group && std::ranges::count(group->actions, actionSequenceId) > 0);
}

// Initialization cannot wait, so the task runs on by itself.
void AIAppearConsideration::OnInitialized() { WaitForAppearance().Forget(); }

Task<> AIAppearConsideration::WaitForAppearance() {
  const float duration = characterActor->GetComponent<Character>()->GetAnimationDuration(AnimationType::appear);
  _isAppear = true;
  // The flag stays up for the length of the appear animation. The rental token ties the wait to
  // this use of the enemy, so it does not run on into the next.
  co_await Delay(duration, brain->RentalToken());
  _isAppear = false;
}

void AICanUseSkillConsideration::OnInitialized() { blackBoard->SetBool(GameWorldIds::CanUseSkill0, false); }

bool AICanUseSkillConsideration::Holds() {
  using namespace GameWorldIds;
  // Any `skillId` other than 1 or 2 reads the flag of skill 0.
  const PresetId key = skillId == 1 ? CanUseSkill1 : skillId == 2 ? CanUseSkill2 : CanUseSkill0;
  // -1 stands for no skill playing, so a skill that is ready still waits for the current one to
  // end.
  return blackBoard->GetBool(key) && blackBoard->GetInt(PlayingSkill) == -1;
}

bool AINotPlayAnySkillConsideration::Holds() { return blackBoard->GetInt(GameWorldIds::PlayingSkill) == -1; }

void AIDeathConsideration::OnInitialized() { _vitals = characterActor->GetComponentInChildren<AgentVitals>(); }

bool AIDeathConsideration::Holds() { return _vitals->GetHealth() <= 0; }

// Being off the ground is not enough: an enemy on its way up does not count.
bool AIFallConsideration::Holds() { return !characterActor->IsGrounded() && characterActor->IsFalling(); }

bool AIOnGroundConsideration::Holds() { return characterActor->IsGrounded(); }

bool AIGetDamageConsideration::Holds() { return blackBoard->GetBool(GameWorldIds::IsGetHurting); }

void AITargetDistance2DConsideration::DetectTarget() {
  Targeting::Detect(_target, _hasTarget, *blackBoard, gameObjectKeyName);
}

float AITargetDistance2DConsideration::GetValue(const Ref<Component>& target) {
  DetectTarget();
  // `Holds` uses `_target` without checking it, so this guard must stay in front.
  return _target ? FactConsideration::GetValue(target) : 0;
}

bool AITargetDistance2DConsideration::Holds() {
  const Vec2 offset(_target->characterActor->Center() - brain->GetTransform().Position());
  // The limit itself still counts. For an offset of (3, 4) and a `minDistance` of 4, the full
  // length of 5 fails, but with `ignoreYAxis` the 3 holds.
  return (ignoreYAxis ? std::abs(offset.x) : glm::length(offset)) <= minDistance;
}
