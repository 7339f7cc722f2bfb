/*
 * Timed speed boosts for the hero, started by picking the boon, by a new room or by the end of a
 * dash. Start finds the ability and Run holds its flag up until the timer is spent, announcing
 * both changes on the bus.
 */
#include "combat/boons/handlers/speed_bursts.h"

#include "combat/actors/hero.h"
#include "combat/boons/boon_handlers.h"
#include "combat/boons/boon_ids.h"
#include "combat/boons/duo_and_utility_abilities.h"
#include "combat/boons/elemental_abilities.h"
#include "domain/messages/battle_messages.h"
#include "domain/messages/combat_messages.h"
#include "foundation/pools/pool_manager.h"
#include "movement/states/dash.h"
#include "platform/core/bus.h"
#include "platform/core/clock.h"
#include "platform/core/wait.h"

REGISTER_BOON_HANDLER(LightningSpeed56Handler, BoonIds::_56LightningSpeed, &LightningSpeed56Handler::Initialize)
REGISTER_BOON_HANDLER(Runaway72Handler, BoonIds::_72Runaway)

Task<> SpeedBurst::Run(float duration, std::shared_ptr<bool> recordFlag, const char* effectKey) {
  // The timer is set before the test below, so a trigger during a burst prolongs it: with a
  // duration of 5, one at second 3 makes it end at 8.
  _durationTimer = duration;
  // The flag goes up before the effect is awaited, so a second trigger during loading does not
  // start a second countdown.
  if (std::exchange(_isMovingFaster, true)) co_return;
  // The record is written before the message goes out, so listeners that read it see the new
  // value.
  const auto setFaster = [&](bool on) {
    *recordFlag = _isMovingFaster = on;
    Bus::Publish(OnChangeMoveSpeed{_hero->vitals->LifeId()});
  };
  const Rental effect(co_await PoolManager::Spawn(
      effectKey, {.parent = _hero->MyTransform(), .isPersistent = true, .token = DestroyToken()}));
  setFaster(true);
  while (_durationTimer > 0) {
    _durationTimer -= Clock::DeltaTime();
    co_await NextFrame(DestroyToken());
  }
  setFaster(false);
  PoolManager::Despawn(effect);
}

void LightningSpeed56Handler::Initialize(Ref<Hero> hero) {
  _hero = hero;
  Trigger();
}

void LightningSpeed56Handler::OnStart() { Bus::Subscribe<OnRoomStarted>(this, &LightningSpeed56Handler::Trigger); }

void LightningSpeed56Handler::Trigger() { Start(FindAbility<LightningSpeed56Ability>(_hero), "VFX_LightningSpeed56"); }

void Runaway72Handler::OnStart() {
  _hero = GetComponentInParent<Hero>();
  if (!_hero || !_hero->dash) return;
  _hero->dash->OnDashEnd.Subscribe(this, [this] { Start(FindAbility<Runaway72Ability>(_hero), "VFX_Runaway72"); });
}
