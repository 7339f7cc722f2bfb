#pragma once

#include "combat/vitals/damage.h"
#include "config/enums/elemental_tag.h"
#include "foundation/pools/pool_manager.h"

/// Every visual effect of the battle, taken from the pools. Most go back by themselves when they have played; one that
/// a caller keeps is given back with `DespawnFX`. Their looks are in assets/templates/effects/battle/.
///
/// Where an effect goes on or at an agent, that agent is a `Character`.
namespace FXWrapper {

using Spawned = Task<Ref<SceneObject>>;

/// Any effect. The position is local to the parent, if there is one.
Spawned ShowFX(PoolKey key, Vec3 position, Ref<Transform> parent = {}, bool isPersistent = false);
inline void DespawnFX(const Ref<SceneObject>& effect) { PoolManager::Despawn(effect); }
inline void DespawnFX(const Rental& effect) { PoolManager::Despawn(effect); }

// Hits and deaths. `victim` is any part of the character that was hit.
void PlayWeaponImpactFX(const Damage& damage, const Component& victim);
/// Boons bring effects of their own.
inline void PlayBoonImpactFX(const Damage& damage) {}
Spawned ShowFXBossDeath(Vec3 position);

// The course of a run.
void ShowVFXAppearSmall(Vec3 position);
void ShowVFXRegenHealth(Vec3 position);
Spawned ShowVFXLevelUp(Ref<Transform> transform);
void ShowVFXBoonTaken(ElementalTag elementalTag, Vec3 position);
Spawned ShowVFXDropGem(Vec3 position);
Spawned ShowVFXDropItemDefault(Vec3 position);
Spawned ShowVFXDropCoin(Vec3 position);
Spawned ShowVFXDropExp(Vec3 position);
Spawned ShowVFXDropEquipmentShard(Vec3 position);

// Boons.
void ShowVFXBoonFirstStrike(Vec3 position);
Spawned ShowVFXBoonHitMark(const Ref<IAgent>& character);
/// Mirrored when the agent faces left.
void ShowVFXTempest(Vec3 position, const Ref<IAgent>& agent);
void ShowVFXZapEmitter(const Ref<IAgent>& character, CancelToken token = {});
void ShowFXFireExplode33(Vec3 position);
void ShowFXFireTechnique39(const Ref<IAgent>& agent);
void ShowFXFrostBite40(const Ref<IAgent>& agent);
void ShowFXDeepFreeze43(const Ref<IAgent>& agent);
void ShowFrozenTouch44(const Ref<IAgent>& agent);
void ShowFXSnowStorm45(Vec3 position);
void ShowFXFireStorm45(Vec3 position);
void ShowFXLightningStorm45(Vec3 position);
void ShowFXPoisonStorm45(Vec3 position);
void ShowFXBasicOrbStorm45(Vec3 position);
void ShowFXPoisonShock47(const Ref<IAgent>& agent);
void ShowVFXPoisonExplosion48(Vec3 position);
Spawned ShowFXPoisonCloudBoon(Vec3 position);
Spawned ShowFXPoisonFireCloud(Vec3 position);
void ShowFXThunderStrike57(const Ref<IAgent>& agent);
void ShowFXThunderStrike58(const Ref<IAgent>& agent);
void ShowFXShockingThunder60(const Ref<IAgent>& agent);
/// Appears when that many seconds have passed.
void ShowFXHolyShield73(const Ref<IAgent>& agent, float invincibleduration);

// Weapons and the heroes' skills.
void ShowFXShurikenPull(const Ref<Transform>& transform);
void ShowVFXImpactActive0001(Vec3 position);
void ShowVFXExplosion0002(Vec3 position);
void ShowVFXImpactActive0006(const Ref<IAgent>& character);
void ShowVFXImpactActive0009(const Ref<IAgent>& character);
void ShowVFXImpactActive0010(const Ref<IAgent>& character);
void ShowVFXHero8Start(const Ref<IAgent>& character, CancelToken token = {});
void ShowVFXHero8End(const Ref<IAgent>& character, CancelToken token = {});

}  // namespace FXWrapper
