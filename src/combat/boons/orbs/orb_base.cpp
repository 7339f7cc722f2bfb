/*
 * The life of an orb: it waits at its placeholder, hits the first foe it meets, may bounce between
 * enemies, and rests until its cooldown is over. Foes are met by touch or, with the electric
 * guides ability, by seeking them on physics steps, and both ways lead through Meet. Subclasses
 * supply the damage and the cooldown. The flags _isTriggered and _isBouncing keep one flight from
 * hitting through both routes at once.
 */
#include "combat/boons/orbs/orb_base.h"

#include <algorithm>

#include "combat/actors/base_enemy.h"
#include "combat/boons/boon_hits.h"
#include "combat/boons/boon_ids.h"
#include "combat/boons/duo_and_utility_abilities.h"
#include "combat/boons/elemental_abilities.h"
#include "combat/boons/orbs/orb_placeholder.h"
#include "domain/messages/boon_messages.h"
#include "foundation/layers.h"
#include "movement/body/character_actor.h"
#include "platform/core/bus.h"
#include "platform/core/clock.h"
#include "platform/core/log.h"
#include "platform/math/geometry.h"
#include "platform/math/random.h"
#include "platform/physics/physics_2d.h"

namespace {

constexpr size_t kSeekCandidates = 7;
constexpr size_t kBounceCandidates = 16;

}  // namespace

void OrbBase::OnCreate() {
  Physics2D::TouchesOf(Owner()).OnTriggerEnter.Subscribe(this, &OrbBase::HandleOnTouch);
  Bus::SubscribeAsync<BoonSelected>(this, &OrbBase::HandleAsync);
}

void OrbBase::Initialize(Ref<Character> owner, Ref<OrbPlaceholder> orbPlaceholder, ::OrbType orbType) {
  _owner = owner;
  _orbPlaceholder = orbPlaceholder;
  OrbType = orbType;
  // State from an earlier use is cleared before OrbCreated is published, so listeners receive an
  // orb that is ready for its numbers.
  _isTriggered = _isBouncing = false;
  _target = nullptr;
  Bus::Publish(OrbCreated{this});
}

void OrbBase::CheckBoon59(Ref<Character> owner) {
  _owner = owner;
  // A null result is normal here and simply leaves seeking off.
  _electricGuides59Ability = FindAbility<ElectricGuides59Ability>(owner);
}

Task<> OrbBase::HandleAsync(BoonSelected boonSelected, CancelToken) {
  if (boonSelected.BoonId != BoonIds::_59ElectricGuides) co_return;
  // The boon manager may hear the message after this orb.
  co_await NextFrame(DestroyToken());
  // The message can reach an orb that has no owner yet.
  if (!_owner) co_return;
  CheckBoon59(_owner);
  if (!_electricGuides59Ability) Log::Error("ElectricGuides59Ability is null");
}

void OrbBase::Deactivate() {
  _isTriggered = false;
  GetTransform().SetParent(_orbPlaceholder->GetTransform());
  // The local position is zeroed after the change of parent, which puts the orb exactly on its
  // placeholder.
  GetTransform().SetLocalPosition(Vec3(0));
  SetActive(false);
}

void OrbBase::Rest() {
  _target = nullptr;
  const std::optional<float> cooldown = GetCooldown();
  // Without a cooldown or a placeholder, resting does no more than forget the target.
  if (!cooldown || !_orbPlaceholder) return;
  _orbPlaceholder->SetTriggerOrb(*cooldown);
  _orbPlaceholder->ClearOrb();
}

void OrbBase::HandleOnTouch(Collider2D& other) {
  if (!_orbPlaceholder || !Layers::FightersMask.Contains(other.Layer())) return;
  const Ref<Character> character = other.GetComponent<Character>();
  if (character && !_owner->IsMySelf(character)) Meet(*character);
}

void OrbBase::Meet(Character& foe) {
  // A triggered orb ignores further foes until Deactivate or Initialize clears the flag, which is
  // raised before the damage so that a touch caused by the hit finds it set.
  if (_isTriggered || _isBouncing || !CanBeHurt(foe)) return;
  _isTriggered = true;
  _target = nullptr;
  DoDamage(foe);
}

Damage OrbBase::ContactHit(Character& enemy, DamageType element, SourceDamage sourceDamage, float percent) const {
  Damage hit = BoonHit(_owner, enemy, element, percent);
  // The bonus is a percentage on top: with 25, a hit of 80 becomes 100. Hits built without this
  // method do not get it here.
  hit.Value *= 1 + _owner->attributes->GetModifiedValue(AttributeType::SpiritDamageBonus) / 100;
  hit.SourceDamage = sourceDamage;
  return hit;
}

void OrbBase::DealDamage(Character& enemy, const Damage& damage) { enemy.vitals->TakeDamage(damage); }

void OrbBase::OnPhysicsStep() {
  if (!_electricGuides59Ability || _isBouncing || !_orbPlaceholder) return;
  if (!_target) {
    const Vec3 here = GetTransform().Position();
    auto enemies = CharactersAround(here, _electricGuides59Ability->Range, Layers::EnemiesMask, kSeekCandidates);
    // Only a BaseEnemy can become the target, and the cast in the next branch depends on that.
    std::erase_if(enemies, [](const Ref<Character>& found) { return !found.Is<BaseEnemy>() || !CanBeHurt(*found); });
    _target = NearestTo(here, enemies);
  } else if (_target->vitals->GetHealth() <= 0 || !_target->Owner().IsActive() ||
             _target.As<BaseEnemy>()->IsOffField()) {
    // A lost target is not replaced at once. The orb goes to rest as if it had hit.
    Rest();
  } else if (StepTowards(Vec2(_target->characterActor->Center()), _electricGuides59Ability->MoveSpeed)) {
    // It may have been upon him since before he could be hurt.
    Meet(*_target);
  }
}

bool OrbBase::StepTowards(Vec2 point, float speed) {
  // One call covers one physics step: a speed of 10 with a step of 0.02 moves the orb by 0.2 at
  // most, without overshooting. The depth is set to 0.
  const Vec2 reached = Math::MoveTowards(Vec2(GetTransform().Position()), point, speed * Clock::PhysicsStep());
  GetTransform().SetPosition(Vec3(reached, 0));
  return glm::distance(reached, point) < TOLERANCE;
}

Task<> OrbBase::OrbBounce(DamageType damageType, float damagePercentage, int lifeIdIgnore) {
  // The bounce is cancelled when either the orb's rental or its owner ends.
  const CancelToken token = RentalToken() | _owner->DestroyToken();
  // This shuts out touches and seeking, which would otherwise hit or move the orb in mid-flight.
  _isBouncing = true;
  GetTransform().SetParent(nullptr);
  try {
    co_await Bounce(damageType, damagePercentage / 100, {lifeIdIgnore}, token);
  } catch (...) {
    Log::Exception("an orb's bounce");
  }
  // After a cancellation the orb is left alone, for its rental may be over. Any other failure has
  // been logged and still leads to rest, so the orb does not hang in the air.
  if (token.IsCancelled()) co_return;
  Rest();
  _isBouncing = false;
}

// Here share is a fraction, and struckLives grows with each hop, so no life is chosen twice.
Task<> OrbBase::Bounce(DamageType damageType, float share, std::vector<int> struckLives, CancelToken token) {
  const auto config = FindAbility<ColdLightningDuo66Ability>(_owner);
  Vec3 center = GetTransform().Position();
  Ref<IAgent> previous = _owner;
  for (int i = 0; i < config->TargetNumber; ++i) {
    auto nearby = CharactersAround(center, config->RangeDetection, Layers::EnemiesMask, kBounceCandidates);
    Random::Shuffle(nearby);
    // After the shuffle, the first one that fits is a random choice among those that fit.
    const auto found = std::ranges::find_if(nearby, [&](const Ref<Character>& other) {
      return other != _owner && CanBeHurt(*other) && std::ranges::count(struckLives, other->vitals->LifeId()) == 0;
    });
    if (found == nearby.end() || !previous) co_return;
    const Ref<Character> target = *found;
    struckLives.push_back(target->vitals->LifeId());

    // A shield stops the first hop when the orb arrives, and a later one before it sets out.
    const Damage blocked(0, damageType, _owner, target, SourceDamageType::Boon);
    if (i > 0 && ShieldFaces(*target, previous)) co_return DealDamage(*target, blocked);
    for (bool arrived = false; !arrived;) {
      // The position is read again on each step, so the orb follows a moving target.
      arrived = StepTowards(Vec2(target->MidPosition()), config->MoveSpeed);
      co_await NextPhysicsStep(token);
      if (!target || !previous) co_return;
    }
    // One that has vanished meanwhile is a place to go on from.
    const bool isThere = target->Owner().IsActive();
    if (i == 0 && isThere && ShieldFaces(*target, _owner)) co_return DealDamage(*target, blocked);

    // The loss applies from the first hop and compounds: with a DamageDecrease of 20, a share of
    // 0.5 becomes 0.4, then 0.32.
    share *= 1 - config->DamageDecrease / 100;
    // The next search starts from this stop, so the chain can travel beyond the range of the first
    // enemy.
    center = target->MidPosition();
    if (const auto storm = FindAbility<SnowStorm45Ability>(_owner)) {
      if (!target.Is<BaseEnemy>()) co_return;
      DoBoon45(*target, *storm, share);
    } else if (isThere) {
      Damage hit = BoonHit(_owner, target, damageType, share * 100);
      // The impact is placed at the previous stop, not at the owner, to match where the orb came
      // from.
      hit.ImpactPosition = previous->MidPosition();
      DealDamage(*target, hit);
      OnDamage(*target, previous);
    }
    previous = target;
    co_await Delay(delayBetweenBounces, token);
  }
}
