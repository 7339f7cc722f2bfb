/*
 * Prices direct hits and ticks of damage over time. A direct hit rolls for a dodge, gathers
 * bonuses by the source's team, rolls for a critical hit, weighs the armour, multiplies, applies a
 * floor and rounds up, and then the target's passives have their say. A tick takes a shorter way
 * through the same helpers. Both work on their own copy of the hit, which helpers and passives may
 * change on the way, so the order of the calls is part of the result. For a direct hit that copy
 * goes back to the caller as `oldData`.
 */
#include "combat/damage/formulas.h"

#include <algorithm>
#include <cmath>
#include <limits>

#include "combat/actors/base_enemy.h"
#include "combat/actors/enemy_1005.h"
#include "combat/attributes/agent_attributes.h"
#include "combat/boons/boon_ids.h"
#include "combat/boons/elemental_abilities.h"
#include "combat/boons/general_abilities.h"
#include "combat/damage/status_receiver.h"
#include "combat/effects/fx_wrapper.h"
#include "combat/passives/passive_source_handler.h"
#include "combat/vitals/agent_vitals.h"
#include "config/setup/game_setup.h"
#include "foundation/logging/debug.h"
#include "movement/body/character_actor.h"
#include "platform/math/random.h"

namespace Formulas {
namespace {

using enum AttributeType;

constexpr float kMaxDefenseBoon = 50;  // Numbing Chill's text quotes it
constexpr float kFloorShare = 0.5f;

/// The working of one hit, for the log of a test build. It formats nothing otherwise.
class Working {
 public:
  // The arguments are evaluated even when nothing is logged, so they should stay cheap and free of
  // side effects.
  template <class... Args>
  void Add(fmt::format_string<Args...> format, Args&&... args) {
    if (showLog) fmt::format_to(std::back_inserter(line), format, std::forward<Args>(args)...);
  }
  void AddIfPositive(std::string_view name, float value) {
    if (value > 0) Add(", {}: {}", name, value);
  }
  void Write() const {
    if (showLog) Debug::Log(line);
  }

 private:
  // The instance is asked for first, so a hit can also be priced where no game setup exists.
  bool showLog = GameSetup::IsInstanceValid() && GameSetup::Instance()->IsTest;
  std::string line;
};

std::string_view NameOf(const Ref<IAgent>& agent, std::string_view absent = "") {
  return agent ? std::string_view(agent->MyTransform()->Owner().name) : absent;
}

/// 0 without an agent.
float Stat(const Ref<IAgent>& agent, AttributeType type) {
  return agent ? agent->Attributes()->GetModifiedValue(type) : 0;
}
// Stats are held in percent: 25 becomes 0.25.
float Share(const Ref<IAgent>& agent, AttributeType type) { return Stat(agent, type) / PERCENT; }

// No agent means no team, so a hit without a source gets neither the hero's bonuses nor the
// defence against enemies.
bool IsOnTeam(const Ref<IAgent>& agent, int teamId) { return agent && agent->Vitals()->TeamId() == teamId; }
bool IsHero(const Ref<IAgent>& agent) { return IsOnTeam(agent, ALLY_TEAM_ID) || IsOnTeam(agent, OPPONENT_TEAM_ID); }
// Both users need the roll to be below the chance, so a chance of 0 or less never succeeds.
float Roll() { return Random::Range(0.0f, PERCENT); }

struct StatPair {
  AttributeType flat;
  AttributeType percent;
};

/// The stats that count for and against one kind of enemy.
struct EnemyKind {
  EnemyType flag;
  StatPair damage;
  StatPair defense;
};

constexpr EnemyKind kEnemyKinds[] = {
    {EnemyType::Melee,
     {DamageAgainstMelee, DamageAgainstMeleePercent},
     {DefenseAgainstMelee, DefenseAgainstMeleePercent}},
    {EnemyType::Range,
     {DamageAgainstRanged, DamageAgainstRangedPercent},
     {DefenseAgainstRanged, DefenseAgainstRangedPercent}},
    {EnemyType::Fly, {DamageAgainstFly, DamageAgainstFlyPercent}, {DefenseAgainstFly, DefenseAgainstFlyPercent}},
    {EnemyType::Ground,
     {DamageAgainstGround, DamageAgainstGroundPercent},
     {DefenseAgainstGround, DefenseAgainstGroundPercent}},
    {EnemyType::Boss, {DamageAgainstBoss, DamageAgainstBossPercent}, {DefenseAgainstBoss, DefenseAgainstBossPercent}},
};

struct KindBonus {
  float flat = 0;
  float percent = 0;
};

/// Sums the hero's damage or defence against every kind that the other is. Only positive stats count.
KindBonus AgainstKindsOf(const Ref<IAgent>& other, const Ref<IAgent>& hero, StatPair EnemyKind::* side, Working& log) {
  KindBonus total;
  const Ref<BaseEnemy> enemy = other.As<BaseEnemy>();
  // Whoever is not a BaseEnemy has no kinds, and both totals stay 0.
  if (!enemy) return total;
  const auto add = [&](AttributeType type, float& sum) {
    const float value = Stat(hero, type);
    if (value <= 0) return;
    sum += value;
    log.Add(", {0}: {1}", type, value);
  };
  // The kinds are flags and their stats add up: against a flying boss, 10 percent for Fly and 20
  // for Boss make 30.
  for (const EnemyKind& kind : kEnemyKinds) {
    if (!HasFlag(enemy->enemyType, kind.flag)) continue;
    // `side` picks the pair to read from the row, so the same loop serves attack and defence.
    add((kind.*side).flat, total.flat);
    add((kind.*side).percent, total.percent);
  }
  return total;
}

// Needs both the mark on the enemy and the ability on the source. A BonusDamage of 20 gives 0.2.
float HitMarkBonus(const Ref<IAgent>& source, const Ref<IAgent>& target) {
  const Ref<BaseEnemy> enemy = target.As<BaseEnemy>();
  const auto mark = enemy && enemy->IsBoonHitMark ? FindAbility<HitMarkAbility>(source) : nullptr;
  return mark ? mark->BonusDamage / PERCENT : 0;
}

// The agent must not be null. The result may be, and each caller checks it.
Ref<IStatusReceiver> StatusesOf(const Ref<IAgent>& agent) {
  return agent->MyTransform()->GetComponentInChildren<IStatusReceiver>();
}

/// The percent that the hero's boons take off an enemy's hit.
float DefenseBoon(const Ref<IAgent>& attacker, const Ref<IAgent>& hero) {
  float boon = 0;
  if (const auto defense = FindAbility<DefenseIncreaseAbility>(hero)) {
    boon = std::min(kMaxDefenseBoon, defense->BonusDefense * BoonLevel(hero, BoonIds::_12_DefenseIncrease));
  }
  if (const auto chill = FindAbility<ChillWeaken41Ability>(hero); chill && attacker.Is<BaseEnemy>()) {
    if (const auto statuses = StatusesOf(attacker); statuses && statuses->IsSlowed()) {
      // Both boons share one cap: 40 from the first and 20 from the chill give 50, not 60.
      boon = std::min(kMaxDefenseBoon, boon + chill->DefenseIncrease * BoonLevel(hero, BoonIds::_41ChillWeaken));
    }
  }
  return boon;
}

/// 1 for a hit that is not critical.
float RollCritical(const Damage& hit, const Ref<IAgent>& source, Working& log) {
  const float roll = Roll();
  float rate = Stat(source, CriticalChance) + hit.CritChance;
  if (hit.SourceDamage.sourceType == SourceDamageType::Weapon) rate += Share(source, IncreaseCritRateMelee);
  if (roll >= rate) return 1;
  // The parts add up to one factor: a CriticalDamage of 50 and a BonusCritDamage of 25 give 1 +
  // 0.5 + 0.25 = 1.75 when the melee stat is 0.
  const float multiplier =
      ((Share(source, CriticalDamage) + 1) + Share(source, IncreaseCritDamageMelee)) + hit.BonusCritDamage / PERCENT;
  log.Add(", cirt: {0} (critRate:{1})", multiplier, rate);
  return multiplier;
}

float ElementPercent(const Ref<IAgent>& source, DamageType element) {
  switch (element) {
    case DamageType::Fire:
      return Share(source, FireDamagePercentage);
    case DamageType::Poison:
      return Share(source, PoisonDamagePercentage);
    case DamageType::Lightning:
      return Share(source, LightningDamagePercentage);
    case DamageType::Cold:
      return Share(source, ColdDamagePercentage);
    default:
      return 0;
  }
}

float ElementalBonusOf(const Ref<IAgent>& source, Working& log) {
  if (!source) return 0;
  const float bonus = Share(source, ElementalBonus);
  log.Add(", elementalBonus: {0}", bonus);
  return bonus;
}

/// What the source's passives add to the boon factor.
float HookBonus(const Ref<IAgent>& source, Damage& hit) {
  float bonus = 0;
  if (source) source->Vitals()->OnBeforeApplyDamage(hit, bonus);
  return bonus;
}

/// A shield bearer's front is where its shield is.
AttackOrientation OrientationOfHit(const Ref<IAgent>& source, const Ref<IAgent>& target) {
  const Ref<Enemy1005> bearer = target.As<Enemy1005>();
  // Without a source there is no position to hold against the shield, and the general rule then
  // answers `Front`.
  if (!bearer || !source) return GetTargetOrientation(source, target);
  return bearer->IsFacingShield(source->MyTransform()->Position()) ? AttackOrientation::Front : AttackOrientation::Back;
}

// Direct damage is rounded up before the passives see it, so a fraction found here is their doing
// and is cut off: 12.7 gives 12. Anything below 1 becomes 0, and so does NaN, since it fails the
// comparison.
float ToWholeDamage(float damage) {
  constexpr auto kLargest = static_cast<float>(std::numeric_limits<int>::max());
  return damage >= 1 ? std::min(std::trunc(damage), kLargest) : 0;
}

}  // namespace

CalculatedDamage CalculatedDamageOutput(Damage damageInfo, const Ref<IAgent>& source, const Ref<IAgent>& target,
                                        bool canCirt) {
  // This comes before everything that has side effects, so a dodged hit sets off no boon, status
  // or hook, and `oldData` is the hit as it arrived.
  if (Roll() < target->Attributes()->GetModifiedValue(DodgeChance)) {
    return {.isDodge = true, .orientation = GetTargetOrientation(source, target), .oldData = damageInfo};
  }
  Working log;
  log.Add(" Damage {0}->{1}: damage {2} Defense {3}", NameOf(source), NameOf(target), damageInfo.Value,
          Stat(target, Defense));

  // A factor to which the bonuses are added, not multiplied: 0.2 from a hit mark and 0.3 from a
  // strike make 1.5, not 1.56.
  float damageBoon = 1;
  DamageType damageType = damageInfo.Element;
  KindBonus damageAgain, defenseAgain;
  float meleePercent = 0, meleeFlat = 0, defenseBoon = 0;
  // The strikes go by the source and target inside `damageInfo`, not by the parameters, so both
  // must name the same agents.
  if (source) AttachStrikeAbility(damageInfo, damageBoon, damageType);
  // The stats against kinds of enemy are the hero's in both branches: its damage when it strikes,
  // its defence when an enemy strikes it.
  if (IsHero(source)) {
    damageBoon += HitMarkBonus(source, target);
    if (damageInfo.SourceDamage.sourceType == SourceDamageType::Weapon) {
      meleePercent = Share(source, MeleeDamageBonusPercent);
      meleeFlat = Stat(source, MeleeDamageBonus);
    }
    damageAgain = AgainstKindsOf(target, source, &EnemyKind::damage, log);
  } else if (IsOnTeam(source, ENEMY_TEAM_ID)) {
    defenseBoon = DefenseBoon(source, target);
    log.AddIfPositive("defenseBoon", defenseBoon);
    defenseAgain = AgainstKindsOf(source, target, &EnemyKind::defense, log);
  }

  // A factor of 1 stands for no critical hit, and `isCrit` is later read from it.
  const float critical = source && canCirt ? RollCritical(damageInfo, source, log) : 1;
  const float trueDamage = (damageInfo.Value * Stat(source, TrueDamagePercentage)) / PERCENT;
  const bool isElemental = damageType != DamageType::Kinetic;
  const float elementalBonus = isElemental ? ElementalBonusOf(source, log) : 0;
  const float elementPercent = ElementPercent(source, damageType);

  // Armour stops what arrived as steel, even if a strike boon has since set it alight.
  const bool meetsArmor =
      damageInfo.SourceDamage.sourceType != SourceDamageType::StatusEffect && damageInfo.Element == DamageType::Kinetic;
  const float defense = meetsArmor ? Share(target, Defense) : 0;
  const float defensePercent = meetsArmor ? Share(target, DefensePercent) : 0;
  // Set only now, because the armour check needs the old element while the hook and the target's
  // passives are to see the new one.
  damageInfo.Element = damageType;

  // The hook may change the hit, so the value and the bonuses that go into the product are read
  // after it. True damage and armour have been worked out by then and keep the earlier figures.
  const float hookBonus = HookBonus(source, damageInfo);
  damageBoon = ((elementPercent + damageBoon) + hookBonus) + damageInfo.BonusBoonDamage / PERCENT;
  if (damageInfo.SourceDamage.sourceType == SourceDamageType::Trap) damageBoon += Share(target, TrapBonusDamagePercent);

  // `raw` leaves out the flat defence because the floor of a kinetic hit is built on it; `base` is
  // what goes into the full product.
  const float raw = damageInfo.Value + damageAgain.flat;
  const float base = meleeFlat + (raw - defenseAgain.flat);
  const float boonFactor = meleePercent + damageBoon;
  // The defences multiply, so each works on what the last let through: 20 percent each from
  // DefensePercent, the boons and Defense leave 0.8 × 0.8 × 0.8 = 0.512, not 0.4.
  const float defenseFactor =
      ((1 - defensePercent) * ((1 - defenseBoon / PERCENT) * (1 - defense))) * (1 - defenseAgain.percent / PERCENT);
  // `elementalBonus` is 0 for a kinetic hit, so the two branches differ only in how they group the
  // factors. Merging them could tip a result over to another whole number.
  const float offense = isElemental ? damageInfo.BonusDamage * (boonFactor * ((1 + elementalBonus) * base))
                                    : boonFactor * (base * damageInfo.BonusDamage);
  const float core = critical * (defenseFactor * offense);
  float exact = (1 + damageAgain.percent / PERCENT) * core;

  // However strong the defence, half gets through. True damage only lifts this floor.
  const float floor = (trueDamage + (isElemental ? core : critical * (raw * damageBoon))) * kFloorShare;
  // A kinetic hit with a `raw` of 100 and no other bonus has a floor of 50, so a defence of 80
  // percent yields 50 and not 20. True damage of 10 raises that to 55. An elemental hit starts
  // from `core`, which already contains the defence, so there the floor matters only when true
  // damage exceeds `core`. A hit scaled down by a BonusDamage below 1 gets no floor.
  if (exact < floor && damageInfo.BonusDamage >= 1) exact = floor;
  float damage = std::ceil(exact);

  log.AddIfPositive("BonusDamage", damageInfo.BonusDamage);
  log.AddIfPositive("damageBoon", damageBoon);
  log.AddIfPositive("trueDamage", trueDamage);
  if (isElemental) log.Add(", damage elemental added: {0}, elemental: {1}", core, damageType);
  log.Add(" = {0} ({1})", damage, exact);
  log.Write();

  const AttackOrientation orientation = OrientationOfHit(source, target);
  // The passives come after the floor and the rounding, so they can push a hit below the floor,
  // even to 0. The log has been written by now and shows the number before them.
  AttachDamageTakenModifier(damageInfo, damage);
  return {.damage = ToWholeDamage(damage), .isCrit = critical > 1, .orientation = orientation, .oldData = damageInfo};
}

float CalculatedDamageDOTOutput(Damage damageInfo) {
  const Ref<IAgent> source = damageInfo.Source;
  Working log;
  log.Add(" Damage {0}->{1}: damage {2}", NameOf(source, "NULL"), NameOf(damageInfo.Target), damageInfo.Value);

  KindBonus damageAgain;
  float hitMark = 1;
  if (IsOnTeam(source, ALLY_TEAM_ID)) {
    damageAgain = AgainstKindsOf(damageInfo.Target, source, &EnemyKind::damage, log);
    hitMark += HitMarkBonus(source, damageInfo.Target);
  }
  // Called before the value, the element and the bonuses are read for the sum, so a change that a
  // passive makes to the tick still counts.
  if (source) source->Vitals()->OnBeforeDealDamageOther(damageInfo);

  // Bleed counts as physical here and gets no elemental bonus.
  const bool isElemental = damageInfo.Element != DamageType::Kinetic && damageInfo.Element != DamageType::Bleed;
  const float elementalBonus = isElemental ? ElementalBonusOf(source, log) : 0;
  const float elementPercent = ElementPercent(source, damageInfo.Element);
  const float hookBonus = HookBonus(source, damageInfo);
  const float damageBoon = (hitMark + damageInfo.BonusBoonDamage / PERCENT) + hookBonus;

  // A value of 10 with 2 flat, an element share of 0.25 and a `damageBoon` of 1.25 gives 12 × 1.5
  // = 18. An elemental bonus of 0.1 makes it 19.8, which is returned as 20 if nothing else changes
  // it.
  float result = ((1 + elementalBonus) *
                  (damageInfo.BonusDamage * ((elementPercent + damageBoon) * (damageInfo.Value + damageAgain.flat)))) *
                 (1 + damageAgain.percent / PERCENT);
  // Unlike in a direct hit, the passives act before the rounding: 19.8 halved is 9.9 and becomes
  // 10.
  AttachDamageTakenModifier(damageInfo, result);

  log.AddIfPositive("totalDamageAgain", damageAgain.flat);
  log.AddIfPositive("total element percent", elementPercent);
  log.AddIfPositive("totalDamageAgainPercent", damageAgain.percent);
  log.AddIfPositive("BonusDamage", damageInfo.BonusDamage);
  log.AddIfPositive("damageBoon", damageBoon);
  log.Add(" => {0} ({1})", std::ceil(result), result);
  log.Write();
  return std::ceil(result);
}

void AttachStrikeAbility(Damage& damageInfo, float& damageBoon, DamageType& damageType) {
  const Ref<IAgent> source = damageInfo.Source;
  const Ref<IAgent> target = damageInfo.Target;
  // Checked before anything is applied, so a target that refuses the hit through
  // CanTakeDamageWithShield gets no status, and the hit no bonus.
  if (damageInfo.SourceDamage.sourceType != SourceDamageType::Weapon || !source || !target.Is<Character>() ||
      !target->CanTakeDamageWithShield(source)) {
    return;
  }

  if (const auto first = FindAbility<FirstStrikeAbility>(source); first && target->Vitals()->IsFullHealth()) {
    damageBoon += first->BonusDamage / PERCENT;
    FXWrapper::ShowVFXBoonFirstStrike(target->MidPosition());
  }
  const float attack = source->Attributes()->GetAttack();

  // Gives where the element's status goes, if the source has that strike.
  const auto strike = [&](const auto& ability, DamageType element) -> Ref<IStatusReceiver> {
    if (!ability) return nullptr;
    damageType = element;
    damageBoon += ability->BonusDamage / PERCENT;
    // The element and the bonus are already set, so they count even if the target has nothing to
    // receive the status.
    return StatusesOf(target);
  };
  // The order of these three blocks decides the element. Fire with 10 and ice with 15 add 0.25
  // together and apply both statuses, but the hit goes on as Cold.
  if (const auto statuses = strike(FindAbility<FireStrikeAbility>(source), DamageType::Fire)) {
    statuses->ApplyFireStatusEffect(source, StatusDataIds::FireStatus);
  }
  if (const auto statuses = strike(FindAbility<PoisonStrikeAbility>(source), DamageType::Poison)) {
    statuses->ApplyPoisonStatusEffect(source, StatusDataIds::PoisonStatus, attack);
  }
  if (const auto statuses = strike(FindAbility<IceStrikeAbility>(source), DamageType::Cold)) {
    statuses->ApplyColdStatusEffect(source, StatusDataIds::SlowStatus);
  }
}

void AttachDamageTakenModifier(Damage& damageInfo, float& result) {
  const Ref<GameActor> target = damageInfo.Target.As<GameActor>();
  if (!target) return;
  for (const auto& modifier : target->HandlerPassive().GetPassives<IDamageTakenModifier>()) {
    // Each passive is handed the result that the one before it left, so their order can matter.
    if (modifier) modifier->CalculateDamage(damageInfo, result);
  }
}

AttackOrientation GetTargetOrientation(const Ref<IAgent>& source, const Ref<IAgent>& target) {
  const Ref<Character> character = target.As<Character>();
  // With no source, or a target that is not a Character, the answer is `Front`.
  const bool fromBehind = source && character && !character->characterActor->IsFacing(*source->MyTransform());
  return fromBehind ? AttackOrientation::Back : AttackOrientation::Front;
}

}  // namespace Formulas
