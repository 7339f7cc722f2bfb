/*
 * Checks the hero tables: starting strength, upgrade prices, rage, combo damage, the trial table
 * and mastery. The first two tests hold the shipped data to limits that span several tables, so
 * changing one table may call for a change in another. The rest use small tables to fix what a
 * lookup gives for repeated rows and outside its range.
 */
#include <gmock/gmock.h>

#include "config/attributes/attribute_presets.h"
#include "config/equipment/base_equipment.h"
#include "config/equipment/equipment_upgrade_table.h"
#include "config/heroes/hero1_config.h"
#include "config/heroes/hero_damage_table.h"
#include "config/heroes/hero_upgrade_table.h"
#include "config/heroes/skill_rage_table.h"
#include "config/mastery/mastery_table.h"
#include "foundation/helpers/number_extensions.h"
#include "support/config_test.h"

namespace {

using HeroTablesTest = ConfigTest;

TEST_F(HeroTablesTest, ANewHeroHasTheStrengthThatTheFirstWorldIsTunedFor) {
  const auto sword = DataLab::Require<BaseEquipment>(40000);
  const int weapon =
      Table<EquipmentUpgradeConfig>().GetBaseStat(sword->tier, sword->equipmentType, ItemRarity::Common, 0).value;
  // The attack is the sum of the hero's base value and the Common, star 0 value of weapon 40000,
  // so either table can move it. The tolerances are a tenth of the targets: 90 to 110 for attack
  // and 1080 to 1320 for health.
  EXPECT_NEAR(Table<HeroUpgradeConfig>().GetBaseAttack(0, 0, 0) + weapon, 100, 10);
  EXPECT_NEAR(Table<HeroUpgradeConfig>().GetBaseMaxHealth(0, 0, 0), 1200, 120);
}

TEST_F(HeroTablesTest, ALevelCostsWhatItsButtonSays) {
  std::vector<int> prices = Table<MasteryScriptableObject>().cost;
  for (const HeroUpgradeCost& row : Table<HeroUpgradeConfig>().cost) prices.push_back(row.coin);
  for (const EquipmentLevelUpItem& row : Table<EquipmentUpgradeConfig>().levelUpItems) prices.push_back(row.gold);
  for (const int price : prices) {
    // Prices below MIN_VALUE may be any number. From there on only multiples of 100 pass, so that
    // the formatted price stays exact.
    EXPECT_TRUE(price < NumberExtensions::MIN_VALUE || price % 100 == 0)
        << price << " reads as " << NumberExtensions::FormatNumber(int64_t{price});
  }
}

TEST_F(HeroTablesTest, RageTakesTheFirstRowAndZeroWithoutOne) {
  const auto rage =
      MakeTable<SkillRageConfig>(R"({"skillRageItems": [[1, 7, 80], [1, 8, 90]], "weaponRageItems": [[2, 5]]})");
  EXPECT_EQ(rage->GetSkillId(1), 7);
  EXPECT_EQ(rage->GetRageRequired(1), 80);
  EXPECT_EQ(rage->GetAddend(2), 5);
  // A single sum checks three misses at once: each lookup without a row has to give 0.
  EXPECT_EQ(rage->GetSkillId(2) + rage->GetRageRequired(2) + rage->GetAddend(1), 0);
}

TEST_F(HeroTablesTest, HitsBeyondTheComboDealPlainDamage) {
  const auto damage = MakeTable<HeroDamageConfig>(R"({"damageItems": [["Sword", 2, 3, 4, 5, 6, 7, 8, 9]]})");
  // The first four numbers, 2 to 5, belong to hits 0 to 3 with true, and the next ones, from 6, to
  // hits with false. A hit outside the combo gives the factor 1, whereas a first argument of -1
  // throws.
  EXPECT_EQ(damage->GetDamageIndex(0, true, 3), 5);
  EXPECT_EQ(damage->GetDamageIndex(0, false, 0), 6);
  EXPECT_EQ(damage->GetDamageIndex(0, true, 4), 1);
  EXPECT_EQ(damage->GetDamageIndex(0, false, -1), 1);
  EXPECT_THROW(damage->GetDamageIndex(-1, true, 0), std::out_of_range);
}

TEST_F(HeroTablesTest, TheTrialTableDropsRowsOfAnotherType) {
  const auto table = std::make_shared<Hero1Config>();
  table->SetRows(std::vector<DamageHit>{{2, 1.5f}, {2, 9}});
  DamageHit row;
  EXPECT_TRUE(table->TryGetRow(2, row));
  EXPECT_EQ(row.damage, 1.5f);

  // Has to stand before SetRows, which logs the failed cast. The int replaces the old rows with
  // none, and the failed lookup then resets the caller's row instead of leaving 1.5 in it.
  AllowError("Cannot cast int into DamageHit[] in Hero1Config");
  table->SetRows(3);
  EXPECT_FALSE(table->TryGetRow(2, row));
  EXPECT_EQ(row.damage, 0);

  const Boo boo{"a", 1, 2.5f, std::make_shared<std::vector<DamageHit>>()};
  EXPECT_EQ(std::hash<Boo>()(boo), std::hash<Boo>()(Boo(boo)));
  // The lists are compared by pointer: a copy shares its list and hashes alike, but a second list
  // that is just as empty makes the objects unequal.
  EXPECT_FALSE(boo == (Boo{"a", 1, 2.5f, std::make_shared<std::vector<DamageHit>>()}));
  EXPECT_EQ(boo.ToString(), "Boo { id = a, x = 1, y = 2.5, damageHits = DamageHit[] }");
}

TEST_F(HeroTablesTest, MasteryCostsAndBonusesAtTheirEnds) {
  const auto table = MakeTable<MasteryScriptableObject>(R"({
    "datas": [{"target": "Attack", "amount": 4}, {"amount": 9}], "cost": [10, 20], "upgrades": [["StartingExp", [5, 8]]]})");
  EXPECT_EQ(table->GetCost(0), 10);
  // Past the end the last cost goes on applying, while a bonus at index -1 is 0.
  EXPECT_EQ(table->GetCost(7), 20);
  EXPECT_EQ(table->GetStat(MasteryType::StartingExp, -1), 0);
  EXPECT_EQ(table->GetStat(MasteryType::StartingExp, 1), 8);
  const auto bonus = table->GetMasteryItemData(MasteryType::StartingExp)->GetAttribute(3);
  // The amount grows with the level, 4 * 3 = 12. The second row would give 27, so the first match
  // is used.
  EXPECT_EQ(bonus->amount, 12);
  EXPECT_EQ(bonus->target, AttributeType::Attack);
}

}  // namespace
