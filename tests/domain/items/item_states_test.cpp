/*
 * Checks how equipment, runes and artifacts turn table rows and rarity affixes into main
 * attributes, and that a perk hands out separate runtime records. The fixture registers four
 * modifier presets; the item tests tie them to rarities through `affixes`, load small tables of
 * their own and compare the resulting amounts.
 */
#include "config/artifacts/artifact_table.h"
#include "config/equipment/base_equipment.h"
#include "config/equipment/weapon_perks.h"
#include "config/runes/rune_table.h"
#include "domain/items/artifact_state.h"
#include "domain/items/item_state.h"
#include "domain/items/rune_state.h"
#include "support/config_test.h"

namespace {

constexpr int kSword = 990000;

class ItemStatesTest : public ConfigTest {
 protected:
  ItemStatesTest() {
    Add<AttributeModifierPreset>(R"({"db_key": 990001, "target": "Attack", "amount": 50, "changeBaseEquipment": 1})");
    Add<AttributeModifierPreset>(
        R"({"db_key": 990002, "target": "Attack", "operation": "AddPercent", "amount": 20, "changeBaseEquipment": 1})");
    Add<AttributeModifierPreset>(
        R"({"db_key": 990003, "target": "HealthMax", "operation": "AddPercent", "amount": 30, "changeBaseEquipment": 1})");
    // This preset lacks changeBaseEquipment, so its 1000 must not show up in any amount expected
    // below, although Common is the lowest rarity in `affixes`.
    Add<AttributeModifierPreset>(R"({"db_key": 990004, "target": "Attack", "amount": 1000})");
  }

  template <class Entity>
  void Add(const std::string& json) {
    const auto entity = std::make_shared<Entity>();
    FromJson(Json::Parse(json), *entity, JsonStyle::Asset);
    DataLab::Db().Add(entity, false);
  }

  const std::string affixes = R"([["Common", 990004], ["Rare", 990001], ["Epic", 990002], ["Legendary", 990003]])";
};

TEST_F(ItemStatesTest, EquipmentCountsTheAffixesOfItsRarityAndRebuildsOnlyWhenAsked) {
  Add<BaseEquipment>(R"({"db_key": 990000, "MainAttribute": {"target": "Attack"}, "rarityAffixesPresets": )" + affixes +
                     "}");
  UseTable<EquipmentUpgradeConfig>(R"({
    "baseStatTier": [["A", [["Weapon", [["Epic", 0, 100], ["Legendary", 0, 100]]]]]],
    "statPerLevelTier": [["A", [["Weapon", [["Epic", 0, 12], ["Legendary", 0, 12]]]]]]})");

  const auto sword = ItemState::CreateItem(kSword, ItemRarity::Epic);
  // The level adds 12 * 10 to the base of 100. Epic's 20% turns 220 into 264, and Rare's flat 50
  // comes after the percentage, giving 314.
  EXPECT_FLOAT_EQ(sword->GetBaseStatLevel(10), 314);
  EXPECT_FLOAT_EQ(sword->GetMainAttributeModifierPresetConfig(10, 6)->amount, 320);
  // Level 11 would give a larger amount, but the modifier built for level 10 is kept, so asking
  // again does not rebuild it.
  EXPECT_FLOAT_EQ(sword->GetMainAttributeModifierPresetConfig(11, 6)->amount, 320);

  const auto copy = sword->Clone<ItemState>();
  EXPECT_EQ(copy->MainAttribute(), sword->MainAttribute());
  // Fusing reaches the Legendary affix. Percentages are summed, and for equipment the health one
  // counts too: 220 * 1.5 + 50 + 6 = 386. The clone shared the old modifier and still reads 320,
  // so the sword must get a new one instead of changing the shared one.
  sword->Fuse(10);
  EXPECT_FLOAT_EQ(sword->MainAttribute()->amount, 386);
  EXPECT_FLOAT_EQ(copy->MainAttribute()->amount, 320);
  EXPECT_EQ(sword->Config()->MainAttribute->amount, 0);

  EXPECT_ANY_THROW(ItemState::CreateItem(-5, ItemRarity::Common));
}

TEST_F(ItemStatesTest, RunesAndArtifactsCountOnlyTheAffixesOfEachAttribute) {
  UseTable<RunesScriptableObject>(R"({
    "RuneData": [{"RuneId": 1, "BaseAttributeIds": [{"target": "HealthMax"}, {"target": "Attack"}], "RarityAffixIds": )" +
                                  affixes + R"(}],
    "RuneStat": [["Hexagon", [["Epic", 2, 200, 0], ["Epic", 2, 10, 1]]]]})");
  const auto rune = RuneState::CreateItem(1, ItemRarity::Epic, 2);
  // Health stays at 200 because its only affix is Legendary, above this Epic rune. Attack is 10 *
  // 1.2 + 50 = 62.
  EXPECT_FLOAT_EQ(rune->MainAttribute().at(0)->amount, 200);
  EXPECT_FLOAT_EQ(rune->MainAttribute().at(1)->amount, 62);
  EXPECT_EQ(rune->GetRarityAnalytics(), "32");

  UseTable<ArtifactScriptableObject>(R"({
    "ArtifactData": [{"Type": "CupidArrow", "Rarity": "Legendary", "RarityAffixIds": )" +
                                     affixes + R"(}],
    "ArtifactBaseStat": [["Legendary", [[1, 1, 0], [100, 10, 1]]]]})");
  const auto artifact = ArtifactState::CreateItem(static_cast<int>(ArtifactType::CupidArrow), 1);
  EXPECT_FLOAT_EQ(artifact->MainAttribute().at(0)->amount, 130);
  artifact->MainBuffAttribute.Runtime = {{.active = true, .atkBuff = 10}, {.active = false, .atkBuff = 500}};
  // The active buff's 10 joins the percentages: 10 * (1 + 0.2 + 0.1) + 50 = 63. The inactive 500
  // is left out.
  EXPECT_FLOAT_EQ(artifact->GetBaseStatLevel(1), 63);
}

TEST_F(ItemStatesTest, APerkGivesEachWeaponARecordOfItsOwn) {
  const auto perk = FromJson<std::shared_ptr<Perk>>(
      Json::Parse(R"({"type": "PerkCannon", "attackFrameA": 0.1, "attackFrameB": 0.4, "attackFrameC": 0.6})"));
  const auto runtime = [&] { return std::dynamic_pointer_cast<PerkCannonRuntime>(perk->CreatePerkRuntime()); };
  // Each call of `runtime` creates a new record, so this zero must not widen the window tested
  // next, which runs from 0.4 to 0.6 with both ends included.
  runtime()->attackFrameB = 0;
  for (const float frame : {0.4f, 0.6f}) EXPECT_TRUE(runtime()->IsPerfectShot(frame));
  for (const float frame : {0.39f, 0.61f}) EXPECT_FALSE(runtime()->IsPerfectShot(frame));
}

}  // namespace
