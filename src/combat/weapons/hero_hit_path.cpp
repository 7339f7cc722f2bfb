/*
 * Carries a hero's hit from numbers to consequences. A weapon takes its type and factor here,
 * builds a Damage and passes it to Strike, which applies it and starts the boons as detached
 * tasks. The wielder must be set first, as damage and boons are made in its name. Timestamps and a
 * flag kept between hits limit how often blows, tempests and lightning count.
 */
#include "combat/weapons/hero_hit_path.h"

#include "combat/actors/enemy_1005.h"
#include "combat/actors/hero.h"
#include "combat/boons/general_abilities.h"
#include "combat/effects/fx_wrapper.h"
#include "combat/projectiles/projectile_static.h"
#include "combat/status/chain_lightning_applier.h"
#include "config/core/config_utils.h"
#include "config/equipment/base_equipment.h"
#include "config/heroes/hero_damage_table.h"
#include "domain/items/item_state.h"
#include "platform/core/clock.h"
#include "platform/core/log.h"
#include "platform/core/wait.h"

namespace {

constexpr float kTempestDelay = 0.2f;
constexpr float kTempestCooldown = 0.21f;
constexpr float kTempestLife = 0.2f;

}  // namespace

std::shared_ptr<BaseEquipment> HeroHitPath::Equipment() const {
  const Ref<Hero> hero = wielder.As<Hero>();
  const std::shared_ptr<ItemState> weapon = hero ? hero->GetHeroDataConfiguration().EquippedWeapon : nullptr;
  return weapon ? weapon->Config() : nullptr;
}

WeaponType HeroHitPath::EquippedType(WeaponType unarmed) const {
  const auto equipment = Equipment();
  return equipment ? equipment->weaponType : unarmed;
}

float HeroHitPath::Factor(WeaponType weaponType, bool isGround, int index) {
  return ConfigUtils::GetDatabase<HeroDamageConfig>()->GetDamageIndex(static_cast<int>(weaponType), isGround, index);
}

Damage HeroHitPath::MakeDamage(float attack, Ref<IAgent> target, WeaponType weaponType, float factor) const {
  Damage damage(attack, DamageType::Kinetic, wielder, std::move(target),
                {SourceDamageType::Weapon, static_cast<int>(weaponType)});
  damage.CanCirt = true;
  // The step's factor travels as BonusDamage, apart from the attack value.
  damage.BonusDamage = factor;
  return damage;
}

CalculatedDamage HeroHitPath::Strike(const Damage& damage) {
  CalculatedDamage result = damage.Target->Vitals()->TakeDamage(damage);
  if (result.isCrit) DoTempest(damage.Target).Forget();
  // The flag goes up even when the hero lacks the ability, so the check runs once per attack;
  // BeginAttack or a finished chain lowers it.
  if (!hasLightningStriked) {
    CheckAndDoLightningStrike(damage.Target).Forget();
    hasLightningStriked = true;
  }
  return result;
}

bool HeroHitPath::CountBlow(float minimumGap) {
  // Measured from the last counted hit; refused ones do not extend the gap. With a gap of 0.04,
  // hits at 1.00, 1.03 and 1.05 count as yes, no, yes.
  if (Clock::Time() - lastTimeDealDamageSuccess <= minimumGap) return false;
  lastTimeDealDamageSuccess = Clock::Time();
  return true;
}

bool HeroHitPath::IsBlocked(const Ref<IAgent>& target, const CalculatedDamage& result) {
  const Ref<Character> character = target.As<Character>();
  // A target that is not a Character never counts as blocking.
  return character && result.orientation == AttackOrientation::Front && character->HasShieldBlock();
}

Task<> HeroHitPath::DoTempest(Ref<IAgent> target) {
  if (target.As<Enemy1005>() && !target->CanTakeDamageWithShield(wielder)) co_return;
  co_await Delay(kTempestDelay, DestroyToken());
  const auto tempest = FindAbility<TempestAbility>(wielder);
  // Checked after the delay, since the target or the ability may be gone by then. Crits at 0 and
  // 0.1 wake at 0.2 and 0.3: the first moves the limit to 0.41, so the second gives up.
  if (!target || !tempest || Clock::Time() <= timeTempestBoon) co_return;
  // Claimed before the spawn is awaited, so another crit that wakes meanwhile is refused.
  timeTempestBoon = Clock::Time() + kTempestCooldown;

  // Copied before the spawn, so the target is not needed after that wait.
  const Vec3 position = target->MidPosition();
  const auto area = co_await PoolManager::Spawn("TempestProjectile", {.position = position, .token = DestroyToken()});
  Damage damage(wielder->attributes->GetAttack(), DamageType::Kinetic, wielder, nullptr, SourceDamageType::Boon);
  damage.BonusDamage = tempest->BonusDamage / Hero::Percent;
  area->GetComponent<ProjectileStatic>()->Init(kTempestLife, damage);
  FXWrapper::ShowVFXTempest(position, wielder);
}

Task<> HeroHitPath::CheckAndDoLightningStrike(Ref<IAgent> firstTarget) {
  if (!wielder->abilities->HasAbility(AbilityEnum::LightningStrike)) co_return;
  co_await ChainLightningApplier::ApplyChainLightningStatusEffect(wielder, firstTarget, /*showZapOnSource=*/false,
                                                                  /*lightningFromSource=*/true, DestroyToken());
  // An unset function skips the wait, and the next strike is allowed as soon as the chain has
  // finished.
  if (holdsLightning) co_await WaitWhile(holdsLightning, DestroyToken());
  hasLightningStriked = false;
}

std::shared_ptr<IPerkRuntime> CreateFirstPerk(const std::shared_ptr<BaseEquipment>& equipment) {
  // Missing equipment, an empty perk list and an empty first entry all end as null here.
  const std::shared_ptr<Perk> perk = equipment && !equipment->perks.empty() ? equipment->perks.front().Get() : nullptr;
  if (!perk) Log::Error("The weapon has no definition with a perk, and does without one");
  return perk ? perk->CreatePerkRuntime() : nullptr;
}
