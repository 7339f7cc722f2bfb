/*
 * Lets a pooled area act on characters through trigger events. Arming gives the cloud its
 * originator, damage and interval; entering acts at once and notes the time, and staying acts
 * again when the interval has passed. Disabling drops the originator and the times, after which
 * touches do nothing until it is armed again.
 */
#include "combat/status/clouds.h"

#include "combat/actors/base_enemy.h"
#include "combat/status/character_status_applier.h"
#include "foundation/pools/pool_manager.h"
#include "platform/core/clock.h"
#include "platform/core/wait.h"
#include "platform/physics/physics_2d.h"

REGISTER_COMPONENT(PoisonCloud)
REGISTER_COMPONENT(FirePoisonCloud)

void LingeringCloud::OnCreate() {
  TouchEvents<Collider2D>& touches = Physics2D::TouchesOf(Owner());
  touches.OnTriggerEnter.Subscribe(this, &LingeringCloud::HandleEnter);
  touches.OnTriggerStay.Subscribe(this, &LingeringCloud::HandleStay);
  touches.OnTriggerExit.Subscribe(this, &LingeringCloud::HandleExit);
}

void LingeringCloud::OnDisable() {
  _originator = nullptr;
  _agentsLastPoisonTime.clear();
}

void LingeringCloud::Arm(const Ref<IAgent>& originator, float damage, float interval) {
  // Must come before the touches that are to count: whoever enters an unarmed cloud is not listed,
  // and staying does not list him later.
  _originator = originator;
  _damage = damage;
  _interval = interval;
}

void LingeringCloud::ExpireAfter(float seconds) {
  CallAfter(seconds, RentalToken(), [this] { PoolManager::Despawn(Owner()); });
}

void LingeringCloud::HandleEnter(Collider2D& other) {
  const Ref<Character> character = other.GetComponent<Character>();
  if (!_originator || !character) return;
  // A character already listed keeps his earlier time, but is still affected by this entry.
  _agentsLastPoisonTime.try_emplace(character, Clock::Time());
  Affect(*character);
}

void LingeringCloud::HandleStay(Collider2D& other) {
  const Ref<Character> character = other.GetComponent<Character>();
  const auto last = _agentsLastPoisonTime.find(character);
  if (!_originator || last == _agentsLastPoisonTime.end() || Clock::Time() - last->second < _interval) return;
  // The next interval runs from this moment: with an interval of 1 and an entry at 10, a touch at
  // 11.02 acts and the next can act at 12.02.
  last->second = Clock::Time();
  Affect(*character);
}

// Forgetting the time means that whoever comes back is affected at once.
void LingeringCloud::HandleExit(Collider2D& other) { _agentsLastPoisonTime.erase(other.GetComponent<Character>()); }

void PoisonCloud::ApplyPoison(Character& character) {
  // The shield is judged against the originator, not against the cloud's own place.
  if (_originator == &character || !character.CanTakeDamageWithShield(_originator) || !character.statusApplier) return;
  character.statusApplier->ApplyPoisonStatusEffect(_originator, StatusDataIds::PoisonStatus, _damage);
}

void FirePoisonCloud::SetData(const Ref<IAgent>& originator, float damage, float interval, float bonusDamage) {
  Arm(originator, damage, interval);
  _bonusDamage = bonusDamage;
}

void FirePoisonCloud::Affect(Character& character) {
  // Others stay listed and are asked again each interval, but take no harm.
  if (!character.Agent().Is<BaseEnemy>()) return;
  Damage hit(_damage, DamageType::Kinetic, _originator, character, SourceDamageType::Boon);
  hit.BonusDamage = _bonusDamage;
  character.vitals->TakeDamage(hit);
}
