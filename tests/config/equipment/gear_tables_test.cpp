/*
 * Checks the tables for equipment, fusing, perks, runes and artifacts in two ways. Small tables
 * built with MakeTable pin down the lookups, above all what they return for repeated, inactive or
 * absent rows. Tests that use Table or DataLab read the shipped data instead and fail when its
 * rows do not fit together, so an edit to the data alone can break them. Rows written as JSON
 * arrays fill their fields by position.
 */
#include <gmock/gmock.h>

#include "config/artifacts/artifact_table.h"
#include "config/equipment/base_equipment.h"
#include "config/equipment/equipment_fuse_table.h"
#include "config/equipment/equipment_rarity_table.h"
#include "config/equipment/equipment_recycle_table.h"
#include "config/equipment/passive_preset_table.h"
#include "config/equipment/weapon_perks.h"
#include "config/runes/rune_table.h"
#include "config/summons/summon_table.h"
#include "support/config_test.h"

namespace {

using enum ItemRarity;
using testing::AllOf;
using testing::HasSubstr;
using testing::Not;

using GearTablesTest = ConfigTest;

TEST_F(GearTablesTest, StatsAreSoughtThroughEveryEntryOfTheSlot) {
  const auto table = MakeTable<EquipmentUpgradeConfig>(R"({
    "levelUpItemsOld": [[10, 1], [20, 2], [40, 4]],
    "baseStatTier": [["A", [["Armor", [["Rare", 0, 1]]], ["Orb", [["Epic", 1, 2]]], ["Armor", [["Epic", 1, 3]]]]]]})");
  // Armor occurs twice in tier A and only its second entry holds Epic, so a search that stopped at
  // the first would miss the 3. A rarity and star without a row give 0, but a tier without rows
  // throws.
  EXPECT_EQ(table->GetBaseStat(ItemTier::A, EquipmentType::Armor, Epic, 1).value, 3);
  EXPECT_EQ(table->GetBaseStat(ItemTier::A, EquipmentType::Armor, Epic, 0).value, 0);
  EXPECT_THROW(table->GetBaseStat(ItemTier::S, EquipmentType::Armor, Rare, 0), std::out_of_range);

  EXPECT_TRUE(table->ConvertItem(4, 0).empty());
  // The refund adds up the steps already paid: for level 2 that is 10 + 20 = 30 coins and 1 + 2 =
  // 3 shards, whose id is the first argument. The third row is not reached, and level 0 refunds
  // nothing.
  const ItemList refund = table->ConvertItem(4, 2);
  EXPECT_EQ(refund.at(0)->ToString(), BaseItem(30, ItemType::Coin).ToString());
  EXPECT_EQ(refund.at(1)->ToString(), BaseItem(4, 3, ItemType::EquipmentShard).ToString());
}

TEST_F(GearTablesTest, TheLadderAtItsEndsAndOffIt) {
  const auto ladder =
      MakeTable<EquipmentRarityDataScriptableObject>(R"({"rarityDatas": [["Rare", 0], ["3", 0], ["Epic", 1]]})");
  // The middle row spells its rarity as a number, and "3" reads as Epic. It is therefore the step
  // after Rare 0, and the step whose predecessor is Rare.
  EXPECT_EQ(ladder->GetNext(Rare, 0)->Rarity(), Epic);
  EXPECT_EQ(ladder->GetNext(Epic, 1), nullptr);
  // For a rarity that is not on the ladder the lookups differ: GetNext gives null, while
  // GetPrevious and Get give the last row, recognised below by its star of 1.
  EXPECT_EQ(ladder->GetNext(Mythic, 0), nullptr);
  EXPECT_EQ(ladder->GetPrevious(Epic, 0).rarity, "Rare");
  EXPECT_THROW(ladder->GetPrevious(Rare, 0).Rarity(), std::invalid_argument);
  EXPECT_EQ(ladder->GetPrevious(Mythic, 0).star, 1);
  EXPECT_EQ(ladder->Get(Mythic, 0).star, 1);
}

TEST_F(GearTablesTest, InactiveRecipesAreOnlyListedBySlotType) {
  const auto table = MakeTable<EquipmentFuseRuleScriptableObject>(R"({"rules": [
    [0, "Rare", 0, [["Copy", "Common", 0]]], [1, "Rare", 1, [["Copy", "Common", 0], ["Any", "Rare", 0]]],
    [1, "Rare", 2, [["Copy", "Common", 0]]]]})");
  // The first rule also takes a Common copy but starts with 0, which makes it inactive, so the
  // rule with star 1 is found. GetAllRule skips it too and counts two.
  EXPECT_EQ(table->GetRule(ItemFuseRule::Accessory, Common, 0)->star, 1);
  EXPECT_EQ(table->GetAllRule(ItemFuseRule::Accessory, Common, 0).size(), 2u);
  EXPECT_EQ(table->GetRule(ItemFuseRule::Rune, Common, 0), nullptr);
  // This list goes by slot type alone: the inactive rule is in it, and the rule with an "Any" slot
  // is left out. The pointers lead into the table's own rules.
  EXPECT_THAT(table->GetRulesExcept(ItemFuseRule::Accessory, {EquipemntFuseSlotType::Any}),
              testing::ElementsAre(&table->rules[0], &table->rules[2]));
}

TEST_F(GearTablesTest, EveryShippedStepFusesIntoTheNext) {
  const auto& steps = Table<EquipmentRarityDataScriptableObject>().rarityDatas;
  // Adding 1 to the index, rather than subtracting 1 from the unsigned size, keeps the loop from
  // running when the list is empty.
  for (size_t index = 0; index + 1 < steps.size(); ++index) {
    const EquipmentFuseRule* recipe = Table<EquipmentFuseRuleScriptableObject>().GetRule(
        ItemFuseRule::Accessory, steps[index].Rarity(), steps[index].star);
    // This has to be an ASSERT, because the next line dereferences the recipe.
    ASSERT_TRUE(recipe) << index;
    EXPECT_EQ(std::pair(recipe->target, recipe->star), std::pair(steps[index + 1].Rarity(), steps[index + 1].star));
  }
}

TEST_F(GearTablesTest, AKitKeepsItsTypeWhenCloned) {
  const auto kit = EquipmentKitItem(1, 5, ItemType::Kit, 3).Clone<EquipmentKitItem>();
  // Quantity plays no part in the comparison, as 5 against 9 gives 0. The last argument does: 3
  // sorts before 4.
  EXPECT_EQ(kit->CompareTo(BaseItem(1, 9, ItemType::Kit, 3)), 0);
  EXPECT_EQ(kit->CompareTo(BaseItem(1, 5, ItemType::Kit, 4)), -1);
}

TEST_F(GearTablesTest, AnAffixKeepsCopiesOfItsOwn) {
  RarityAffixPreset affix;
  EXPECT_FALSE(affix.ModifierPresetClone() || affix.PassivePresetClone() || affix.PerkPresetClone());

  affix.modifierPreset = 46001;
  affix.perkPreset = 47003;
  // Repeated calls return one and the same copy, which differs from the shared DataLab object. A
  // deep clone of the affix gets another copy, so the two affixes do not share a preset.
  EXPECT_EQ(affix.ModifierPresetClone(), affix.ModifierPresetClone());
  EXPECT_NE(affix.ModifierPresetClone(), DataLab::Get(46001));
  EXPECT_NE(affix.ModifierPresetClone(), DeepClone(affix).ModifierPresetClone());
  EXPECT_NE(affix.PerkPresetClone(), DataLab::Get(47003));
  EXPECT_EQ(affix.PerkPresetClone()->Clone<PerkKatana>()->DbKey(), 47003);
  // Cloning as a perk type that the object does not have throws, rather than returning null.
  EXPECT_THROW(affix.PerkPresetClone()->Clone<PerkCannon>(), std::bad_cast);
}

TEST_F(GearTablesTest, APresetKeepsAMissingRarityOnlyWhenAsked) {
  PassivePreset preset;
  // With false, a missing rarity reads as 0 and leaves the preset unchanged. With true it is
  // added, and the second such call finds that entry instead of adding another.
  EXPECT_EQ(preset.GetRarity(Epic, false).GetValue("damage"), 0);
  EXPECT_TRUE(preset.config.empty());
  preset.GetRarity(Epic, true);
  preset.GetRarity(Epic, true);
  EXPECT_EQ(preset.config.size(), 1u);
}

TEST_F(GearTablesTest, EveryShippedPassiveFillsItsText) {
  const auto& passives = Table<PassivePresetScriptableObject>();
  for (const auto* list : {&passives.passivePreset, &passives.runePreset}) {
    for (const PassivePreset& preset : *list) {
      // A leftover brace means that a placeholder had no value. The required space makes an empty
      // text fail as well.
      EXPECT_THAT(preset.GetDescription(Rare), AllOf(HasSubstr(" "), Not(HasSubstr("{")))) << preset.id;
    }
  }
  EXPECT_THAT(passives.Get(41012)->GetDescription(Rare), HasSubstr("1.5%"));
}

TEST_F(GearTablesTest, WeaponsCarryThePerkThatTheirKindReads) {
  // A weapon without perks throws at at(0), and a perk of another type turns into a null pointer
  // in the casts below.
  const auto firstPerk = [](int key) { return DataLab::Require<BaseEquipment>(key)->perks.at(0).Get(); };
  EXPECT_TRUE(std::dynamic_pointer_cast<PerkKatana>(firstPerk(40003)));
  EXPECT_TRUE(std::dynamic_pointer_cast<PerkKnuckle>(firstPerk(40005)));
  EXPECT_TRUE(std::dynamic_pointer_cast<PerkShuriken>(firstPerk(40006)));
  EXPECT_TRUE(std::dynamic_pointer_cast<PerkCannon>(firstPerk(40007)));
}

TEST_F(GearTablesTest, ThePlayerCanGetEveryPieceOfEquipment) {
  // Ids are gathered from all the pools first, since a piece needs to be in just one of them.
  // Pieces with isActive 0 are exempt.
  std::set<int> drawn;
  for (const GachaPoolEquipmentConfig& pool : Table<GachaScriptableObject>().poolEquipmentGacha) {
    for (const GachaPoolEquipmentBox& row : pool.equipments) drawn.insert(row.equipmentId);
  }
  for (const auto& piece : DataLab::GetAll<BaseEquipment>()) {
    EXPECT_TRUE(piece->isActive == 0 || drawn.contains(piece->DbKey())) << piece->title;
  }
}

TEST_F(GearTablesTest, ADefinitionDescribesItself) {
  const auto item = std::make_shared<BaseEquipment>();
  item->title = "Rod";
  item->description = "Long.";
  item->rarity = Rare;
  item->value = 5;
  // A key of -1 gives an empty pointer but keeps its place in the list, so 47000 is still found at
  // index 1.
  item->perks = {{-1}, {47000}};
  EXPECT_EQ(item->GetUiTitle(), "<color=#0899FF>Rod</color>");
  EXPECT_EQ(item->GetDescriptionComplex(), "Long.\n<color=white>Generic Item</color>\n<color=white> $5</color>");
  EXPECT_FALSE(item->GetPerks().at(0));
  EXPECT_EQ(item->GetPerks().at(1)->perkId, 47000);
}

TEST_F(GearTablesTest, ARuneWithARepeatedIdCanStillBeDrawn) {
  const auto runes = MakeTable<RunesScriptableObject>(R"({"RuneData": [[1, "Hexagon"], [1, "Circle"]]})");
  // The lookup by id returns the first of the two rows. The draw goes by type over the rows
  // themselves, so the Circle is not hidden by the Hexagon with the same id.
  EXPECT_EQ(runes->GetRune(1)->RuneType, ERune::Hexagon);
  EXPECT_EQ(runes->GetRandomRune(ERune::Circle).RuneType, ERune::Circle);
  EXPECT_THROW(runes->GetRandomRune(ERune::Square), std::out_of_range);
}

TEST_F(GearTablesTest, SetBonusesComeHighestFirst) {
  const auto table = MakeTable<ArtifactScriptableObject>(R"({
    "ArtifactBaseStat": [["Rare", [[10, 1, 0, 5]]]],
    "ArtifactSynergyDefinitions": [[4, true, ["RedHood"]], [5, true, ["RedHood"]]],
    "ArtifactSynergyBuffs": [[4, [[0], [2], [4]]]]})");
  // Both definitions list RedHood and the first one wins. A type that no definition lists gives
  // -1.
  EXPECT_EQ(table->MapSynergy(ArtifactType::RedHood), 4);
  EXPECT_EQ(table->MapSynergy(ArtifactType::PanFlute), -1);
  // A count of 3 reaches the steps 0 and 2 but not 4, and the highest reached step comes first.
  const auto reached = table->GetAllSynergyBuff(4, 3);
  ASSERT_EQ(reached.size(), 2u);
  EXPECT_EQ(reached[0]->promote, 2);
  EXPECT_EQ(table->GetPromoteRarityConfig(Rare, 1), nullptr);
  EXPECT_THROW(table->GetPromoteRarityConfig(Rare, -1), std::out_of_range);
}

}  // namespace
