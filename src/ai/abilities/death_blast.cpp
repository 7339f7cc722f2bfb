/*
 * Makes a dying enemy explode, and removes bodies some time after their death. The death action
 * finds the blast in the brain's branch, waits for the animation with the body's collider off, and
 * then hits a hero in a box above the feet through DeathBlast::TakeDamage. The next map or the end
 * of the rental calls the explosion off.
 */
#include "ai/abilities/death_blast.h"

#include "ai/engine/brain.h"
#include "combat/actors/hero.h"
#include "combat/attributes/agent_attributes.h"
#include "combat/passives/passive_source_handler.h"
#include "combat/vitals/agent_vitals.h"
#include "config/setup/game_setup.h"
#include "domain/messages/battle_messages.h"
#include "foundation/helpers/component_utilities.h"
#include "foundation/layers.h"
#include "foundation/pools/pool_manager.h"
#include "movement/body/character_actor.h"
#include "platform/core/bus.h"
#include "platform/core/log.h"
#include "platform/core/wait.h"
#include "platform/physics/physics_2d.h"
#include "platform/scene/transform.h"

REGISTER_COMPONENT(RemoveAfterDeath)

void DeathBlast::OnStart() { Bus::Subscribe<NextMap>(this, &DeathBlast::HandleNextMap); }

void DeathBlast::TakeDamage(const Ref<IAgent>& owner, const Ref<IAgent>& target) const {
  // No value means that there is no explosion damage to deal, which differs from a bonus of 0:
  // that still deals the plain attack.
  const std::optional<float> bonus = ExplosionDamage();
  if (!bonus) return;

  // Its attack from before death took its buffs away. One that had no buffs has no such earlier value.
  const float attack = std::max(owner->Attributes()->GetLastAttackModified(), owner->Attributes()->GetAttack());
  // A bonus of 0.5 on an attack of 100 makes a hit of 150.
  Damage hit = EnemyHit((1 + *bonus) * attack, owner, target);
  hit.ImpactPosition = GetTransform().Position();
  if (const auto setup = GameSetup::Instance(); setup && setup->IsTest) {
    Log::Info("## Log Damage: (1 + {0}) * {1} = {2}", *bonus, owner->Attributes()->GetAttack(), hit.Value);
  }
  target->Vitals()->TakeDamage(hit);
}

void AIExplodingDeath::OnInitialized() {
  AIDeathAction::OnInitialized();
  _enemyExplosion = ComponentUtilities::GetComponentInBranch<DeathBlast>(*brain);
  if (!_enemyExplosion) Log::Error("{} has no blast to set off", brain->Owner().name);
}

Task<> AIExplodingDeath::OnDespawn() {
  if (!_enemyExplosion) co_return;

  const Ref<Collider2D> body = characterActor->GetComponent<Collider2D>();
  // Keeps the dying body from being touched while its animation plays.
  body->SetEnabled(false);
  const CancelToken token = _enemyExplosion->NextMapCancelToken.Token() | RentalToken();
  if (!co_await Delay(TimeAnimation, token).WasCancelled()) Guarded("AIExplodingDeath::Explode", [this] { Explode(); });
  // Also runs after a cancelled wait, because a body that is used again from the pool needs its
  // collider.
  if (body) body->SetEnabled(true);
}

void AIExplodingDeath::Explode() const {
  // Raises the box by half its height so that it stands on the enemy's position: with a height of
  // 4 at y 1, the centre is at 3 and the box spans 1 to 5.
  const Vec2 center = Vec2(characterActor->Position()) + Vec2(0, _explosionSize.y / 2);
  for (const Ref<Collider2D>& collider : Physics2D::OverlapBox(center, _explosionSize, 0, Layers::PlayerMask, 1)) {
    if (const Ref<Hero> hero = collider->GetComponent<Hero>()) _enemyExplosion->TakeDamage(_character, hero);
    Log::Info("Explode: {}", collider->Owner().name);
  }
}

void RemoveAfterDeath::OnStart() { GetComponent<AgentVitals>()->OnKilled.Subscribe(this, &RemoveAfterDeath::Remove); }

Task<> RemoveAfterDeath::Remove() {
  co_await Delay(delay, RentalToken());
  // The passives go before the despawn, while the character is still this enemy's, so that they do
  // not stay on a body that is used again.
  GetComponent<Character>()->HandlerPassive().DettachAll();
  PoolManager::Despawn(Ref(&Owner()));
}
