/*
 * A gain of experience is first raised by the hero's bonus and then reaches his vitals. A change
 * of level heals him by his mastery and leaves the boon that comes with it to the queue of
 * choices.
 */
#include "combat/actors/hero.h"
#include "combat/attributes/agent_attributes.h"
#include "combat/vitals/agent_vitals.h"
#include "config/mastery/mastery_table.h"
#include "gameplay/battle/base_battle_game_controller.h"
#include "platform/math/scalar.h"

namespace {
constexpr float kPercent = 100;
}

void BaseBattleGameController::LearnExp(int exp) {
  OnModifierExpBeforeLearn(exp);
  hero->vitals->Learn(exp);
}

void BaseBattleGameController::OnModifierExpBeforeLearn(int& exp) {
  const float bonus = hero->attributes->GetModifiedValue(AttributeType::ExpBonusInGamePercent);
  // Changed in place: a bonus of 25 turns 40 into 50.
  exp += Math::ToInt(bonus * static_cast<float>(exp) / kPercent);
}

Task<> BaseBattleGameController::OnChangeLevel() {
  const float heal = GetBonusMastery(MasteryType::HealIncrementLevelUp) * hero->attributes->GetHealingFactor();
  if (heal > 0) hero->vitals->AddHealth(heal);
  return boonChoices.AddForLevel();
}
