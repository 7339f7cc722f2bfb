#pragma once

#include "ai/enemies/enemy_2106_kit.h"
#include "ai/engine/brain.h"
#include "combat/actors/base_enemy.h"
#include "platform/core/bus.h"

/// A move of the Blank Queen's soldiers: each makes its own once, tells her, and switches its brain off until she wakes
/// it again.
template <class Move>
class SummonedAction : public Move {
 public:
  void OnInitialized() override {
    Move::OnInitialized();
    SubscribeOnce(this->agent->Vitals()->OnKilled, this, &SummonedAction::WakeToDie);
  }

  void OnStart() override {
    Move::OnStart();
    this->whileRunning += this->agent->Vitals()->OnKilled.Subscribe(this, &SummonedAction::TellSummoner);
  }

  void SetBlackBoardValue() override {
    TellSummoner();
    if (!this->agent->Vitals()->IsDead) this->brain->SetEnabled(false);
  }

 private:
  void TellSummoner() { Bus::Publish(OnEnemyCompleteAction{}); }
  // Only the brain can play the death and clear the body away.
  void WakeToDie() { this->brain->SetEnabled(true); }
};
