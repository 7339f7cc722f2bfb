/*
 * Runs hits, status ticks, experience and attack boosts through the battle code and compares the
 * resulting numbers. Stub components supply the hero's boon levels and record the statuses put on
 * the enemy. Tests set stats, picks and abilities before they strike, and later expectations build
 * on what earlier strikes left, so the order within a test matters.
 */
#include "combat/damage/formulas.h"

#include "combat/boons/boon_ids.h"
#include "combat/boons/duo_and_utility_abilities.h"
#include "combat/boons/elemental_abilities.h"
#include "combat/boons/general_abilities.h"
#include "combat/damage/status_receiver.h"
#include "combat/skills/active_skill_abilities.h"
#include "config/heroes/hero_ingame_table.h"
#include "support/battle_test.h"

namespace {

using enum AttributeType;

struct PickedBoons : Component, IBoonLevels {
  int GetActivationCount(int boonId) const override { return picks.contains(boonId) ? picks.at(boonId) : 0; }
  std::map<int, int> picks;
};

// Ids are kept in order of arrival and nothing expires. A test may also write one into the log
// itself, to make the enemy count as slowed without a hit.
struct StatusLog : Component, IStatusReceiver {
  void ApplyFireStatusEffect(Ref<IAgent>, int id, std::optional<float>) override { applied.push_back(id); }
  void ApplyPoisonStatusEffect(Ref<IAgent>, int id, float, std::optional<float>) override { applied.push_back(id); }
  void ApplyColdStatusEffect(Ref<IAgent>, int id, std::optional<float>, std::optional<float>) override {
    applied.push_back(id);
  }
  bool IsSlowed() const override { return std::ranges::count(applied, StatusDataIds::SlowStatus) > 0; }
  std::vector<int> applied;
};

/// Bare fighters, so that the test's own boons and statuses are the only ones.
class FormulasTest : public BattleTest {
 protected:
  FormulasTest() {
    AddTemplate("BareHero", R"({"base": "unit_character", "Hero": {}, "HeroAttributes": {"preset": "Stats_Hero"},
                                "CharacterVitals": {"teamId": 888}})");
    AddTemplate("BareEnemy", R"({"base": "unit_character", "BaseEnemy": {"enemyType": ["Melee", "Boss"]},
                                 "EnemyAttributes": {"preset": "Stats_Enemy"}, "EnemyVitals": {},
                                 "CharacterStatusApplier": null})");
    hero = SpawnHero(0, "BareHero");
    enemy = SpawnEnemy(5, "BareEnemy");
    boons = Make<PickedBoons>(hero->GetTransform());
    statuses = Make<StatusLog>(enemy->GetTransform());
  }

  template <class Ability>
  std::shared_ptr<Ability> Give(auto... arguments) {
    // Ownership is shared with the caller, who can still change the ability after the hero has it.
    auto ability = std::make_shared<Ability>(arguments...);
    hero->abilities->AddAbility(Ability::kSlot, ability);
    return ability;
  }

  Ref<Hero> hero;
  Ref<BaseEnemy> enemy;
  Ref<PickedBoons> boons;
  Ref<StatusLog> statuses;
};

TEST_F(FormulasTest, PricesAHit) {
  using Stats = std::vector<std::pair<AttributeType, float>>;
  // Flat values go in before percentages: both defences give (100 - 25) * 0.75 = 56.25, priced at
  // 57, and melee gives (100 + 20) * 1.5 = 180. The two elemental bonuses multiply, 100 * 1.5 *
  // 1.25 = 187.5 or 188, and the fire bonus of 99 stays out of a cold hit. Half the value is the
  // floor under defence, so 10 against 90 still does 5, but a hit with a BonusDamage of 0.9 drops
  // to 1.
  const struct {
    const char* what;
    Stats attacker, target;
    float expected;
    float value = 100;
    DamageType element = DamageType::Kinetic;
    SourceDamageType kind = SourceDamageType::Weapon;
    float bonus = 1;
    bool enemyAttacks = false;
  } cases[] = {
      {"both defences", {}, {{Defense, 25}, {DefensePercent, 25}}, 57},
      {"the floor", {}, {{Defense, 90}}, 5, 10},
      {.what = "no floor for a weakened hit", .target = {{Defense, 90}}, .expected = 1, .value = 10, .bonus = 0.9f},
      {"true damage lifts the floor", {{TrueDamagePercentage, 50}}, {{Defense, 90}}, 75},
      {"and does nothing above it", {{TrueDamagePercentage, 50}}, {}, 100},
      {"fire passes armour", {}, {{Defense, 90}}, 10, 10, DamageType::Fire},
      {"so does a status", {}, {{Defense, 90}}, 100, 100, DamageType::Kinetic, SourceDamageType::StatusEffect},
      {"elements",
       {{ElementalBonus, 50}, {ColdDamagePercentage, 25}, {FireDamagePercentage, 99}},
       {},
       188,
       100,
       DamageType::Cold},
      {"melee", {{MeleeDamageBonus, 20}, {MeleeDamageBonusPercent, 50}}, {}, 180},
      {"no melee for a boon", {{MeleeDamageBonus, 20}}, {}, 100, 100, DamageType::Kinetic, SourceDamageType::Boon},
      {"two kinds",
       {{DamageAgainstMelee, 10}, {DamageAgainstBoss, 10}, {DamageAgainstFly, 99}, {DamageAgainstBossPercent, 50}},
       {},
       180},
      {"critical", {{CriticalChance, 101}, {CriticalDamage, 50}, {IncreaseCritDamageMelee, 25}}, {}, 175},
      {"a trap", {}, {{TrapBonusDamagePercent, 50}}, 150, 100, DamageType::Kinetic, SourceDamageType::Trap},
      {"the limit", {}, {}, 2147483647.0f, 3e9f},
      {.what = "defence against a kind",
       .target = {{DefenseAgainstMelee, 20}, {DefenseAgainstBossPercent, 25}},
       .expected = 60,
       .enemyAttacks = true},
  };
  for (const auto& test : cases) {
    Ref<IAgent> attacker = hero, target = enemy;
    if (test.enemyAttacks) std::swap(attacker, target);
    for (const auto& [type, value] : test.attacker) SetStat(attacker, type, value);
    for (const auto& [type, value] : test.target) SetStat(target, type, value);
    Damage hit(test.value, test.element, attacker, target, test.kind);
    hit.BonusDamage = test.bonus;
    EXPECT_EQ(Formulas::CalculatedDamageOutput(hit, attacker, target, true).damage, test.expected) << test.what;
    // Both fighters serve the whole table, so leftover stats would leak into the next row.
    for (const auto& [type, value] : test.attacker) SetStat(attacker, type, 0);
    for (const auto& [type, value] : test.target) SetStat(target, type, 0);
  }
}

TEST_F(FormulasTest, StrikesAddUpAndTheLastElementWinsUnlessTheHitIsDodged) {
  Give<FirstStrikeAbility>(50);
  Give<FireStrikeAbility>(25);
  Give<IceStrikeAbility>(25);
  SetStat(enemy, Defense, 50);
  // A dodged hit must neither leave a status nor use up the first strike, which the next hit still
  // gets.
  SetStat(enemy, DodgeChance, 101);
  EXPECT_TRUE(Hit(hero, enemy, 100).isDodge);
  EXPECT_TRUE(statuses->applied.empty());

  SetStat(enemy, DodgeChance, 0);
  const CalculatedDamage first = Hit(hero, enemy, 100);
  // Defence leaves 50 of the 100, and the strikes add 50 + 25 + 25 percent to that: 50 * 2 = 100.
  // The next hit has lost the first strike, so it does 50 * 1.5 = 75.
  EXPECT_EQ(first.damage, 100);
  EXPECT_EQ(first.oldData.Element, DamageType::Cold);
  EXPECT_EQ(statuses->applied, (std::vector{StatusDataIds::FireStatus, StatusDataIds::SlowStatus}));
  EXPECT_EQ(Hit(hero, enemy, 100).damage, 75);
}

TEST_F(FormulasTest, DefenceBoonsGrowWithTheirPicksUpToHalf) {
  Give<DefenseIncreaseAbility>(12.5f);
  Give<ChillWeaken41Ability>(40);
  boons->picks = {{BoonIds::_12_DefenseIncrease, 2}, {BoonIds::_41ChillWeaken, 1}};
  // Two picks of 12.5 take off 25 percent. Once the enemy is slowed the chill's 40 joins in, but
  // the sum of 65 is cut to 50.
  EXPECT_EQ(Hit(enemy, hero, 100, DamageType::Fire).damage, 75);
  statuses->applied = {StatusDataIds::SlowStatus};
  EXPECT_EQ(Hit(enemy, hero, 100, DamageType::Fire).damage, 50);
}

TEST_F(FormulasTest, ATickPassesDefenceAndCountsTheMarkAndTheHooks) {
  Give<HitMarkAbility>(25);
  enemy->IsBoonHitMark = true;
  SetStat(enemy, Defense, 90);
  SetStat(hero, PoisonDamagePercentage, 25);
  hero->vitals->OnBeforeApplyDamage.Subscribe([](Damage&, float& bonus) { bonus += 0.5f; });
  float seenByHook = 0;
  enemy->vitals->OnAfterDealDamage.Subscribe([&](Damage& tick) { seenByHook = tick.Value; });
  const auto& published = Listen<Damage>();

  // The mark's 25, the poison stat's 25 and the hook's 50 percent add up, so 10 becomes 20. The
  // enemy's hook sees the tick at its raw value, whereas the published event carries the final
  // one.
  EXPECT_EQ(enemy->vitals->Damage(Damage(10, DamageType::Poison, hero, enemy, SourceDamageType::StatusEffect)).damage,
            20);
  EXPECT_EQ(seenByHook, 10);
  EXPECT_EQ(published.at(0).Value, 20);
}

TEST_F(FormulasTest, AHookCanBlockAHitAndATeamMateCannotLandOne) {
  const auto& published = Listen<Damage>();
  EXPECT_EQ(Hit(hero, hero, 10).damage, 0);
  EXPECT_TRUE(published.empty());

  hero->vitals->OnCalculateTakeDamage.Subscribe([](float& damage, Damage& hit) {
    // BlockDamage travels on with the published hit but does not cancel the loss: the hero is
    // still 20 health down.
    damage /= 2;
    hit.BlockDamage = true;
  });
  EXPECT_EQ(Hit(enemy, hero, 40).damage, 20);
  EXPECT_EQ(hero->vitals->Health, hero->vitals->GetHealthMax() - 20);
  ASSERT_EQ(published.size(), 1);
  EXPECT_TRUE(published[0].BlockDamage);
}

TEST_F(FormulasTest, ExperienceFollowsTheRunsCurveAndStopsAtABadRow) {
  UseTable<HeroIngameScriptableObject>(R"({"RequireLevelHero": [[0, 1000], [1, 2000], [2, 0]]})");
  Give<XPIncreaseAbility>(50);
  // With half as much again, 1001 counts as 1501; level 0 takes 1000 of it and 501 stays. The next
  // 5000 pay for level 1, and the row asking for 0 ends the climb at level 2, though plenty is
  // left over.
  Await(hero->vitals->AddExperience(1001));
  EXPECT_EQ(hero->attributes->GetLevel(), 1);
  EXPECT_EQ(hero->vitals->Experience, 501);
  Await(hero->vitals->AddExperience(5000));
  EXPECT_EQ(hero->attributes->GetLevel(), 2);
}

TEST_F(FormulasTest, BoonsAndSkillsRaiseAttack) {
  const AgentAttributes& stats = *hero->attributes;
  SetStat(hero, AttackPercentAdd, 80);
  SetStat(hero, DamageBoonAffixPercent, 5);
  Give<DamageIncrementAbility>(10);
  // Two picks of 10 plus the affix's 5 make 1.25. The contract's picks count for nothing until its
  // ability is given below, where they add 60 percent to the hero and 20 to his enemy.
  boons->picks = {{BoonIds::_1_DamageIncrement, 2}, {BoonIds::_68DemonContract, 2}, {0, 1}};
  EXPECT_FLOAT_EQ(stats.GetAttackBoonBonus(), 1.25f);

  // The second hit taken brings 50 percent for one second, and the 1.1 seconds below let it lapse.
  Give<DealIncreaseDamageOnHeroHitAbility>(Ref<IAgent>(hero), 2, 50.0f, 1.0f);
  Hit(enemy, hero, 1);
  EXPECT_FLOAT_EQ(stats.GetAttackBoonBonus(), 1.25f);
  Hit(enemy, hero, 1);
  EXPECT_FLOAT_EQ(stats.GetAttackBoonBonus(), 1.75f);
  Run(1.1);

  Give<DemonContract68Ability>(30, 10);
  EXPECT_FLOAT_EQ(stats.GetAttackBoonBonus(), 1.85f);
  EXPECT_FLOAT_EQ(enemy->attributes->GetAttackBoonBonus(), 1.2f);
  SetStat(enemy, AttackPercentAdd, -50);
  EXPECT_FLOAT_EQ(enemy->attributes->GetAttackBoonBonus(), 0.6f) << "a weak hit grows by a share of itself";

  SetStat(hero, DamageSkillIncreasePercent, 50);
  const auto strike = Give<Hero8ActiveSkill>();
  strike->BonusDamage = 300;
  // The skill's bonus counts once it is activated: 300 percent, raised by half, is 3 * 1.5 = 4.5.
  EXPECT_FLOAT_EQ(stats.GetAttackActiveSkillBonus(), 1);
  strike->Activate();
  EXPECT_FLOAT_EQ(stats.GetAttackActiveSkillBonus(), 4.5f);
}

}  // namespace
