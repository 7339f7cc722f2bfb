#include "ai/bosses/boss_3021/boss_3021_dash_action.h"
#include "ai/enemies/enemy_2106_kit.h"
#include "ai/engine/brain.h"
#include "combat/actors/base_enemy.h"
#include "platform/core/bus.h"
#include "platform/core/wait.h"

/// The Blank Queen's knight charges once, tells her, and switches its brain off until she wakes it again.
class AI1203SummonDash : public AI3021DashAction {
 public:
  void OnInitialized() override {
    AI3021DashAction::OnInitialized();
    SubscribeOnce(agent->Vitals()->OnKilled, this, &AI1203SummonDash::WakeToDie);
  }

  void OnStart() override {
    AI3021DashAction::OnStart();
    whileRunning += agent->Vitals()->OnKilled.Subscribe(this, &AI1203SummonDash::HandleEnemyKilled);
  }

  Task<> DoSkill(CancelToken token) override {
    co_await AI3021DashAction::DoSkill(token);
    SetBoolAnimation("Attack", false);
    co_await Delay(agent.As<Character>()->GetAnimationDuration(endAttackAnimation), token);
  }

  void SetBlackBoardValue() override {
    Bus::Publish(OnEnemyCompleteAction{});
    if (!agent->Vitals()->IsDead) brain->SetEnabled(false);
  }

 private:
  void HandleEnemyKilled() { Bus::Publish(OnEnemyCompleteAction{}); }
  // Only the brain can play the death and clear the body away.
  void WakeToDie() { brain->SetEnabled(true); }

  AnimationType endAttackAnimation = AnimationType::attack_0_4;
  FIELDS(AI1203SummonDash, endAttackAnimation)
};
REGISTER_TYPE(AI1203SummonDash)
