/*
 * Finds the brain's skill-playing action once, then refits the range check to it at every
 * decision.
 */
#include "ai/considerations/skill_loop_range.h"

#include "ai/engine/brain.h"
#include "platform/core/log.h"

void SkillLoopRangeConsideration::OnInitialized() {
  for (const auto& set : brain->Behavior()->ActionSets()) {
    for (const auto& action : set->Actions()) {
      // The first match in the order of the action sets wins.
      if (!_skillsAction) _skillsAction = Ref<ActionBase>(action).As<IBossSkillLoop>();
    }
  }
  if (!_skillsAction) Log::Error("{} has no action that plays its skills", brain->Owner().name);
}

float SkillLoopRangeConsideration::GetValue(const Ref<Component>& target) {
  if (!_skillsAction) return 0;
  // Must precede `DetectTarget`, which reads the distances set here.
  FitReach(*_skillsAction);
  return DetectTarget(target);
}
