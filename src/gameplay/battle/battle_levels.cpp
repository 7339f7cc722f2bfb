#include "combat/actors/base_enemy.h"
#include "combat/actors/hero.h"
#include "combat/attributes/agent_attributes.h"
#include "combat/boons/agent_abilities.h"
#include "combat/boons/boon_roll.h"
#include "combat/effects/fx_wrapper.h"
#include "combat/units/unit_manager.h"
#include "combat/vitals/agent_vitals.h"
#include "config/mastery/mastery_table.h"
#include "config/sound/sound_fx_wrapper.h"
#include "domain/run/battle_data.h"
#include "foundation/math/random_utils.h"
#include "gameplay/battle/base_battle_game_controller.h"
#include "gameplay/battle/battle_hud.h"
#include "movement/graphics/sprite_rotators.h"
#include "platform/core/clock.h"
#include "platform/math/scalar.h"
#include "ui/framework/navigation/screen_navigator.h"

namespace {

constexpr float kPercent = 100;
constexpr float kAfterLevelUp = 0.5f;
constexpr float kAfterPopup = 0.05f;
constexpr float kBetweenPopups = 0.02f;  // unscaled

}  // namespace

void BaseBattleGameController::LearnExp(int exp) {
  OnModifierExpBeforeLearn(exp);
  hero->vitals->Learn(exp);
}

void BaseBattleGameController::OnModifierExpBeforeLearn(int& exp) {
  const float bonus = hero->attributes->GetModifiedValue(AttributeType::ExpBonusInGamePercent);
  exp += Math::ToInt(bonus * static_cast<float>(exp) / kPercent);
}

Task<> BaseBattleGameController::OnChangeLevel() {
  const float heal = GetBonusMastery(MasteryType::HealIncrementLevelUp) *
                     (1 + hero->attributes->GetModifiedValue(AttributeType::BonusHealRegen) / kPercent);
  if (heal > 0) hero->vitals->AddHealth(heal);
  if (_numberPopupBoonCache == 0) co_await ShowLevelUp();
  _requestShowBoon = true;
  ++_numberPopupBoonCache;
  co_await WaitBeforePopupBoon(kAfterLevelUp);
  CheckAndShowPopupBoon();
}

Task<> BaseBattleGameController::ShowLevelUp() {
  SoundFXWrapper::PlayLevelUp();
  _fxLevelUp = Rental(co_await FXWrapper::ShowVFXLevelUp(hero->GetTransform()).WithCancellation(DestroyToken()));
  if (_fxLevelUp) _fxLevelUp->GetComponent<VFXSpriteRotator>()->SetData(hero->characterActor);
}

Task<> BaseBattleGameController::WaitBeforePopupBoon(float seconds) {
  return Delay(seconds, _cancellationShowPopupBoon.Renew() | DestroyToken());
}

void BaseBattleGameController::CheckAndShowPopupBoon() {
  if (_isNextMapInProgress) {
    _requestShowBoon = true;
    return;
  }
  GetBoonHitMark();
  if (_timeShowPopupBoon >= Clock::UnscaledTime() || _numberPopupBoonCache <= 0) return;
  if (!ScreenNavigator::ContainerManager()->IsScreenOpenning(IBattleHud::kKey)) return;
  --_numberPopupBoonCache;
  _timeShowPopupBoon = Clock::UnscaledTime() + kBetweenPopups;
  boonRollHandler->Roll(battleData, [self = Ref(this)] {
    if (self) self->HandleOnClosePopupBoon().Forget();
  });
}

Task<> BaseBattleGameController::HandleOnClosePopupBoon() {
  co_await WaitBeforePopupBoon(kAfterPopup);
  if (_numberPopupBoonCache > 0) co_await ShowLevelUp();
  co_await WaitBeforePopupBoon(kAfterPopup);
  CheckAndShowPopupBoon();
}

Task<> BaseBattleGameController::BoonSelectedAsyncHandler() {
  CheckBoonHitMark();
  return {};
}

void BaseBattleGameController::GetBoonHitMark() {
  if (!hero->abilities->HasAbility(AbilityEnum::HitMark)) return;
  _hasActiveHitMarkBoon = true;
  CheckBoonHitMark();
}

void BaseBattleGameController::CheckBoonHitMark() {
  if (!_hasActiveHitMarkBoon || unitManager->enemiesCanHitMark.empty()) return;
  if (_enemyHitMarkBoon && !_enemyHitMarkBoon->vitals->IsDead && _enemyHitMarkBoon->IsBoonHitMark) return;
  _enemyHitMarkBoon = *MathUtils::Random(unitManager->enemiesCanHitMark);
  _enemyHitMarkBoon->SetHitMark();
}
