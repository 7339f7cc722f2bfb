/*
 * Two passives that answer the wearer's weapon hits with a helper from the pool. The first rolls a
 * chance and spawns a shadow that replays the attack's animation; the second keeps one pet and
 * counts hits until it shoots. Both subscribe in `OnApplyPassive`, thin out hits that come within
 * a tenth of a second, and start their spawn without waiting for it.
 */
#include <fmt/format.h>

#include "combat/actors/hero.h"
#include "combat/effects/fx_wrapper.h"
#include "combat/heroes/mini_pet.h"
#include "combat/runes/base_rune_passive.h"
#include "combat/runes/shadow_clones.h"
#include "combat/vitals/agent_vitals.h"
#include "combat/weapons/cannon.h"
#include "config/core/config_utils.h"
#include "config/enums/equipment_types.h"
#include "config/heroes/hero_collection.h"
#include "domain/messages/battle_messages.h"
#include "foundation/math/random_utils.h"
#include "platform/animation/figure_renderer.h"
#include "platform/core/bus.h"
#include "platform/core/clock.h"

/// A weapon hit may summon a shadow of the wearer, which repeats the attack.
class RunePassive1 : public BaseRunePassive {
  static constexpr char pathShadow[] = "Visual_{0}";
  /// Hits closer together than this many seconds have one chance between them.
  static constexpr float kBlowGap = 0.1f;

  Task<> OnApplyPassive() override {
    hooks += Agent->OnDealDamageSuccess.Subscribe(this, &RunePassive1::OnDealDamage);
    heroData = ConfigUtils::GetDatabase<HeroCollection>()->GetHero(Agent.As<Hero>()->GetHeroDataConfiguration().HeroId);
    Bus::Subscribe<OverwriteAnimationAttack>(this, &RunePassive1::OnOverwriteAnimationAttack);
    return {};
  }

  void OnOverwriteAnimationAttack(const OverwriteAnimationAttack& message) {
    if (Agent->vitals->IsMySelf(message.LifeId)) lastAnimationOverwrite = message.Animation;
  }

  void OnDealDamage(const Damage& hit) {
    if (!IsOwnWeaponHit(hit) || Clock::Time() - lastTimeAtk <= kBlowGap || Agent->vitals->IsDead) return;
    if (MathUtils::RandomRate(GetValue("rate"))) {
      // An overwritten animation outranks the hit's own, and is used up by the first roll that
      // succeeds.
      std::string animation = std::exchange(lastAnimationOverwrite, {});
      if (animation.empty()) animation = hit.AnimationCast;
      // Leaves `lastTimeAtk` alone, so the next hit may roll at once.
      if (animation.empty()) return;
      OnCreateShadow(animation, hit).Forget();
    }
    // A failed roll also starts the gap, so a blow that strikes five foes at once does not roll
    // five times.
    lastTimeAtk = Clock::Time();
  }

  // Both are taken by value, since the coroutine waits for the spawn and the caller's `hit` may be
  // gone by then.
  Task<> OnCreateShadow(std::string animation, Damage hit) {
    // The hit's source is read as a weapon type, so the type selects the shadow's template.
    const std::string key = fmt::format(pathShadow, static_cast<WeaponType>(hit.SourceDamage.value));
    const Ref<SceneObject> object =
        co_await PoolManager::Spawn(key, {.position = GetTransform().Position(), .token = DestroyToken()});
    const Ref<ShadowPassiveRuneHero> clone = object->GetComponent<ShadowPassiveRuneHero>();
    if (!clone) co_return;
    clone->Setup(*heroData, Agent, hit);
    clone->GetTransform().SetRotation(Agent->GetTransform().Rotation());
    clone->GetTransform().SetLocalScale(Agent->skeletonAnimation->GetTransform().LocalScale());
    clone->PlayAnimation(animation, false, [use = Rental(object)] { FXWrapper::DespawnFX(use); });
  }

  const HeroCollectionItem* heroData = nullptr;
  double lastTimeAtk = 0;
  std::string lastAnimationOverwrite;
};
REGISTER_COMPONENT(RunePassive1)

/// A pet follows the wearer, and shoots at every so many weapon hits.
class RunePassive11 : public BaseRunePassive {
  static constexpr float timeBtw2Damage = 0.1f;

  Task<> OnApplyPassive() override {
    Bus::Subscribe<Damage>(this, &RunePassive11::OnDamage);
    Bus::Subscribe<NextMap>(this, &RunePassive11::OnNextMap);
    // Until this finishes `pet` is null, which is why its users check it.
    SpawnPet().Forget();
    return {};
  }

  Task<> SpawnPet() {
    const Ref<SceneObject> object = co_await PoolManager::Spawn(
        unitMiniPet,
        {.position = followPoint->Position(), .extraCapacity = 1, .isPersistent = true, .token = DestroyToken()});
    pet = object->GetComponent<MiniPetRunePassive11>();
    // The stat is in percent: 50 becomes a factor of 0.5.
    pet->Initialize(Agent, GetValue("damage") / 100, followPoint);
  }

  void OnDamage(const Damage& hit) {
    // The subscription is not tied to the wearer, so its own hits are picked out first. The gap
    // runs from the last counted hit: of hits at 1, 1.06 and 1.12 seconds, the first and last
    // count.
    if (!IsOwnWeaponHit(hit) || Clock::Time() - lastHitTime < timeBtw2Damage) return;
    lastHitTime = Clock::Time();
    // With a threshold of 3 the third hit shoots. The count starts over even if the pet is still
    // spawning.
    if (++currentHit < GetWhole("hit_threshold")) return;
    currentHit = 0;
    if (pet) pet->Shot();
  }

  void OnNextMap() {
    if (pet) pet->GetTransform().SetPosition(followPoint->Position());
  }

  AssetRef unitMiniPet;
  Ref<Transform> followPoint;
  FIELDS(RunePassive11, unitMiniPet, followPoint)

  Ref<MiniPetRunePassive11> pet;
  double lastHitTime = 0;
  int currentHit = 0;
};
REGISTER_COMPONENT(RunePassive11)
