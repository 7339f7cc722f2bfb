#pragma once

#include "ai/abilities/fall.h"
#include "ai/actions/ai_action_base.h"
#include "combat/actors/character.h"
#include "foundation/helpers/component_utilities.h"
#include "movement/animation/animation_type.h"
#include "platform/core/wait.h"

/// A move of a boss that drives one of his components, keeps to his clips, and may take his weight away.
template <class Skill>
class SkillMove : public ScriptedAction {
 public:
  void OnInitialized() override {
    ScriptedAction::OnInitialized();
    skill = ComponentUtilities::GetComponentInBranch<Skill>(*brain);
    fall = brain->GetComponent<Fall>();
  }

 protected:
  Task<> WaitForEndOf(AnimationType clip, CancelToken token) const {
    return Delay(agent.As<Character>()->GetAnimationDuration(clip), std::move(token));
  }

  Ref<Skill> skill;
  Ref<Fall> fall;
};
