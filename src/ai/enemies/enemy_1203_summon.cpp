/*
 * Runs the inherited dash to its end, then clears the "Attack" flag and waits for the length of
 * the closing clip, so that the skill does not finish before it.
 */
#include "ai/bosses/boss_3021/boss_3021_dash_action.h"
#include "ai/enemies/summoned_action.h"
#include "platform/core/wait.h"

/// The knight's charge.
class AI1203SummonDash : public SummonedAction<AI3021DashAction> {
 public:
  Task<> DoSkill(CancelToken token) override {
    co_await AI3021DashAction::DoSkill(token);
    token.ThrowIfCancelled();  // Her dashes only stop.
    SetBoolAnimation("Attack", false);
    co_await Delay(agent.As<Character>()->GetAnimationDuration(endAttackAnimation), token);
  }

 private:
  AnimationType endAttackAnimation = AnimationType::attack_0_4;
  FIELDS(AI1203SummonDash, endAttackAnimation)
};
REGISTER_TYPE(AI1203SummonDash)
