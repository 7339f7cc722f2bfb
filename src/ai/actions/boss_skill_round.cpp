/*
 * Starts a boss's skills one at a time in the order of `skillLoop`, and lets a consideration fit
 * its reach to the skill that is due. Sorting in `Initialize` makes ids serve as indices, on which
 * the lookups rely. The skills report their priorities back, and these become the priority of the
 * whole round.
 */
#include "ai/actions/boss_skill_round.h"

#include "ai/engine/brain.h"
#include "combat/actors/character.h"
#include "movement/body/character_actor.h"
#include "platform/core/log.h"

void BossSkillRound::Initialize(Brain& owner) {
  TargetedActionBase::Initialize(owner);
  skills = owner.GetComponents<BaseSkillBossAction>();
  // Ids must run 0, 1, 2 without gaps: with 0, 1, 3 the last would sit at index 2 and be missed by
  // its id.
  std::ranges::sort(skills, {}, [](const Ref<BaseSkillBossAction>& skill) { return skill->skillId; });
  for (const Ref<BaseSkillBossAction>& skill : skills) {
    skill->Initialize(blackBoard, characterActor);
    SubscribeOnce(skill->OnChangePriority, this, &BossSkillRound::OnChangePriority);
  }
}

bool BossSkillRound::All(const std::function<bool(int)>& holds) const {
  for (int id = 0; id < std::ssize(skills); ++id) {
    if (!holds(id)) return false;
  }
  return true;
}

bool BossSkillRound::InSpace(int skill) const {
  return _target &&
         std::abs(_target->GetTransform().Position().x - characterActor->Position().x) <= RangeOfSkill(skill);
}

void BossSkillRound::OnFixedUpdate() {
  DetectTarget();
  if (!_target || !All([this](int id) { return !skills[id]->IsPlayingAnimationSkill; }) || !MayStart()) return;
  skills.at(GetSkillStack())->DoSkill();
  skillIndex = (skillIndex + 1) % skillLoop.size();
}

void BossSkillRound::OnChangePriority(int skillId, int priority) {
  // The last skill to report a non-zero priority owns the round's. If skill 1 raises it and then
  // skill 2 does, a late 0 from skill 1 is ignored.
  if (priority != 0) _skillChangePriority = skillId;
  if (skillId == _skillChangePriority) _priority = priority;
}

void SkillLoopRangeConsideration::OnInitialized() {
  for (const auto& set : brain->Behavior()->ActionSets()) {
    for (const auto& action : set->Actions()) {
      if (!_skillsAction) _skillsAction = Ref<ActionBase>(action).As<BossSkillRound>();
    }
  }
  if (!_skillsAction) Log::Error("{} has no round of skills", brain->Owner().name);
}

float SkillLoopRangeConsideration::GetValue(const Ref<Component>& target) {
  if (!_skillsAction) return 0;
  FitReach(*_skillsAction);
  return DetectTarget(target);
}
