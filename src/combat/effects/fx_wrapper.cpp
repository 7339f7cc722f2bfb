/*
 * Turns requests for battle effects into spawns from the pools. Most functions pair a template key
 * with a place and go through one helper, which sets the position and the pool's growth. Effects
 * that must follow a body take a second helper on top of it, which parents them to the character
 * and ties them to its lifetime. Functions that return the task let the caller keep the instance
 * and despawn it; the others drop the task and leave the caller no handle.
 */
#include "combat/effects/fx_wrapper.h"

#include "combat/actors/character.h"
#include "config/enums/equipment_types.h"
#include "movement/body/character_actor.h"
#include "platform/core/wait.h"
#include "platform/math/random.h"

namespace FXWrapper {
namespace {

/// A pooled template, and how many instances its pool adds when it runs out.
struct PooledEffect {
  const char* key;
  // Used where a call gives a key alone. Effects that come in large numbers, such as coins, ask
  // for more.
  int extraCapacity = 5;
};

// Heights on a body.
constexpr float kFeet = 0;
// Heights are fractions of the body's height, measured up from the character's origin.
constexpr float kWaist = 0.5f;
constexpr float kHead = 1;

// Overwrites the position and the extra capacity in `options`, so setting them there has no
// effect. Scale, rotation, parent and token pass through.
Spawned At(PooledEffect effect, Vec3 position, SpawnOptions options = {}) {
  options.position = position;
  options.extraCapacity = effect.extraCapacity;
  return PoolManager::Spawn(effect.key, std::move(options));
}

/// It goes along with the character, and is not shown if the character is gone by the time it is loaded.
Spawned On(PooledEffect effect, const Ref<IAgent>& agent, float height, const CancelToken& token = {}) {
  // The cast is not tested, so the agent must be a live `Character`.
  const Character& character = *agent.As<Character>();
  // The position is local to the character. At the waist of a body 2 high it is 0.5 * 2 = 1 above
  // the origin. The two tokens are joined, so either the caller or the character's destruction can
  // cancel.
  return At(effect, {0, height * character.BodyHeight(), 0},
            {.parent = character.GetTransform(), .token = token | character.DestroyToken()});
}

// Stays where the target's middle was at the moment of the strike. The random tilt keeps repeated
// strikes from looking the same: a `maxTilt` of 20 gives an angle between -20 and 20.
void Strike(PooledEffect effect, const Ref<IAgent>& agent, float maxTilt) {
  At(effect, agent->MidPosition(), {.rotation = RotationZ(Random::Range(-maxTilt, maxTilt))}).Forget();
}

const char* BoonTakenKey(ElementalTag element) {
  switch (element) {
    case ElementalTag::Fire:
      return "VFX_BOON_TAKEN_FIRE";
    case ElementalTag::Lightning:
      return "VFX_BOON_TAKEN_LIGHTNING";
    case ElementalTag::Cold:
      return "VFX_BOON_TAKEN_ICE";
    case ElementalTag::Poison:
      return "VFX_BOON_TAKEN_POISON";
    default:
      // Elements without a case of their own share the plain effect.
      return "VFX_BOON_TAKEN_NORMAL";
  }
}

/// Null for a weapon that leaves no mark.
const char* WeaponImpactKey(WeaponType weapon) {
  switch (weapon) {
    case WeaponType::Sword:
      return "VFX_SW_IMPACT(default)";
    case WeaponType::DualDagger:
      return "VFX_DD_IMPACT(default)";
    case WeaponType::Heavy:
      // About one heavy hit in ten takes the second template.
      return Random::Range(0.0f, 100.0f) > 10 ? "VFX_Heavy_IMPACT(default)" : "VFX_Heavy_IMPACT(default_sfx)";
    case WeaponType::Spear:
      return "VFX_SPEAR_IMPACT(default)";
    case WeaponType::Katana:
      return "VFX_KAT_IMPACT(default)";
    case WeaponType::Knuckle:
      return "VFX_Knuckle_IMPACT (default)";
    case WeaponType::Shuriken:
      return "VFX_Shuriken_IMPACT(default)";
    case WeaponType::Cannon:
      return "VFX_Canon_Impact(default)";
    default:
      return nullptr;
  }
}

}  // namespace

Spawned ShowFX(PoolKey key, Vec3 position, Ref<Transform> parent, bool isPersistent) {
  // An effect that a template names belongs to one ability, and is seldom out more than once.
  const int extraCapacity = key.keepsScale ? 1 : 5;
  // `keepsScale` has to be read before this line, because `key` is moved into the call.
  return PoolManager::Spawn(std::move(key), {.position = position,
                                             .scale = Vec3(1),
                                             .parent = std::move(parent),
                                             .extraCapacity = extraCapacity,
                                             .isPersistent = isPersistent});
}

void PlayWeaponImpactFX(const Damage& damage, const Component& victim) {
  const float size = Random::Range(1.0f, 1.5f);
  if (damage.CanCirt) return;
  // The value is a weapon type just for damage whose source is a weapon. `PlayImpactFX` tests the
  // source type before it calls; any other caller must do the same.
  const char* key = WeaponImpactKey(static_cast<WeaponType>(damage.SourceDamage.value));
  if (!key) return;
  // `victim` may be a part below the actor, hence the search through its parents. The result is
  // used untested, so the victim must sit on or under a `CharacterActor`.
  const Vec3 center = victim.GetComponentInParent<CharacterActor>()->Center();
  // No parent is given, so the spark stays at the point where the center was.
  At({key}, center, {.scale = Vec3(size, size, 0), .token = victim.DestroyToken()}).Forget();
}

Spawned ShowFXBossDeath(Vec3 position) { return At({"VFX_Boss_Death"}, position); }

void ShowVFXAppearSmall(Vec3 position) { At({"VFX_APPEAR_NORMAL", 10}, position).Forget(); }
void ShowVFXRegenHealth(Vec3 position) { At({"VFX_Heal", 2}, position).Forget(); }
// Parented, so the zero position means the transform's own origin and the effect moves along with
// it.
Spawned ShowVFXLevelUp(Ref<Transform> transform) { return At({"VFX_LevelUp", 2}, Vec3(0), {.parent = transform}); }
void ShowVFXBoonTaken(ElementalTag elementalTag, Vec3 position) {
  At({BoonTakenKey(elementalTag), 1}, position).Forget();
}
Spawned ShowVFXDropGem(Vec3 position) { return At({"VFX_item_gem"}, position); }
Spawned ShowVFXDropItemDefault(Vec3 position) { return At({"VFX_item_default"}, position); }
Spawned ShowVFXDropCoin(Vec3 position) { return At({"VFX_item_coin", 20}, position); }
// Drops can appear in bulk, so the pool grows by 20 at a time instead of the default 5.
Spawned ShowVFXDropExp(Vec3 position) { return At({"VFX_item_exp", 20}, position); }
Spawned ShowVFXDropEquipmentShard(Vec3 position) { return At({"VFX_item_equipment_shard", 20}, position); }

void ShowVFXBoonFirstStrike(Vec3 position) { At({"VFX_FirstStrike", 10}, position).Forget(); }
// The mark stays attached above the body, and the returned task lets the caller take it off.
Spawned ShowVFXBoonHitMark(const Ref<IAgent>& character) { return On({"VFX_HitMark", 1}, character, kHead); }
void ShowVFXTempest(Vec3 position, const Ref<IAgent>& agent) {
  // The effect has no parent to inherit a direction from, so a negative x scale does the
  // mirroring.
  const bool facesRight = agent.As<Character>()->characterActor->IsFacingRight();
  At({"VFX_Tempest", 10}, position, {.scale = Vec3(facesRight ? 1 : -1, 1, 1)}).Forget();
}
void ShowVFXZapEmitter(const Ref<IAgent>& character, CancelToken token) {
  On({"VFX_Zap_Emitter"}, character, kFeet, token).Forget();
}
void ShowFXFireExplode33(Vec3 position) { At({"VFX_FireExplosion"}, position).Forget(); }
void ShowFXFireTechnique39(const Ref<IAgent>& agent) { On({"VFX_FireTechnique"}, agent, kFeet).Forget(); }
void ShowFXFrostBite40(const Ref<IAgent>& agent) { On({"VFX_FrostBite"}, agent, kWaist).Forget(); }
// Placed in the world at the agent's middle, unlike its neighbours that ride on the agent.
void ShowFXDeepFreeze43(const Ref<IAgent>& agent) { At({"VFX_DeepFreeze"}, agent->MidPosition()).Forget(); }
void ShowFrozenTouch44(const Ref<IAgent>& agent) { On({"VFX_FreezeTouch"}, agent, kFeet).Forget(); }
void ShowFXSnowStorm45(Vec3 position) { At({"VFX_45IceExplosion"}, position).Forget(); }
void ShowFXFireStorm45(Vec3 position) { At({"VFX_45FireExplosion"}, position).Forget(); }
void ShowFXLightningStorm45(Vec3 position) { At({"VFX_45LightningExplosion"}, position).Forget(); }
void ShowFXPoisonStorm45(Vec3 position) { At({"VFX_45PoisonExplosion"}, position).Forget(); }
void ShowFXBasicOrbStorm45(Vec3 position) { At({"VFX_45_BasicOrbImpact"}, position).Forget(); }
void ShowFXPoisonShock47(const Ref<IAgent>& agent) { On({"VFX_PoisonShock"}, agent, kWaist).Forget(); }
void ShowVFXPoisonExplosion48(Vec3 position) { At({"VFX_PoisonExplosion48"}, position).Forget(); }
Spawned ShowFXPoisonCloudBoon(Vec3 position) { return At({"VFX_PoisonCloudBoon"}, position); }
Spawned ShowFXPoisonFireCloud(Vec3 position) { return At({"VFX_PoisonFireCloudBoon61"}, position); }
void ShowFXThunderStrike57(const Ref<IAgent>& agent) { Strike({"VFX_Zap_Strike"}, agent, 20); }
void ShowFXThunderStrike58(const Ref<IAgent>& agent) { Strike({"VFX_Zap_Strike_58"}, agent, 20); }
void ShowFXShockingThunder60(const Ref<IAgent>& agent) { Strike({"VFX_Zap_Shocking_60"}, agent, 10); }
void ShowFXHolyShield73(const Ref<IAgent>& agent, float invincibleduration) {
  // The agent's own token cancels the wait if its object is destroyed first.
  CallAfter(invincibleduration, agent.GetObject()->DestroyToken(), [agent] {
    // The agent is held across the delay, so it is tested again before `On` dereferences it.
    if (agent) On({"VFX_HolyShield73"}, agent, kFeet).Forget();
  });
}

void ShowFXShurikenPull(const Ref<Transform>& transform) { At({"VFX_ShurikenPull"}, transform->Position()).Forget(); }
void ShowVFXImpactActive0001(Vec3 position) { At({"VFX_0001_Collide"}, position).Forget(); }
void ShowVFXExplosion0002(Vec3 position) { At({"VFX_0002_Explosion"}, position).Forget(); }
void ShowVFXImpactActive0006(const Ref<IAgent>& character) {
  At({"VFX_0006_Impact"}, character->MidPosition()).Forget();
}
void ShowVFXImpactActive0009(const Ref<IAgent>& character) {
  At({"VFX_0012_bullet_impact"}, character->MidPosition()).Forget();
}
void ShowVFXImpactActive0010(const Ref<IAgent>& character) {
  At({"VFX_Hero_0009_bulletImpact"}, character->MidPosition()).Forget();
}
// The token is the caller's alone: unlike `On`, this does not tie the effect to the character's
// lifetime, and the effect does not follow the character.
void ShowVFXHero8Start(const Ref<IAgent>& character, CancelToken token) {
  At({"VFX_Hero8_Start"}, character->MidPosition(), {.token = token}).Forget();
}
void ShowVFXHero8End(const Ref<IAgent>& character, CancelToken token) {
  At({"VFX_Hero8_End"}, character->MidPosition(), {.token = token}).Forget();
}

}  // namespace FXWrapper
