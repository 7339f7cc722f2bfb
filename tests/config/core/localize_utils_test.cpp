/*
 * Checks the texts that players see: lookups by table and key, number formats, and the names of
 * items, heroes and skills. The fixture supplies a few known texts first, then each test calls the
 * LocalizeUtils functions and compares the finished strings. Names that depend on a row also need
 * a table, which UseTable installs before the call.
 */
#include <gmock/gmock.h>

#include "config/core/base_item.h"
#include "config/core/item_texts.h"
#include "config/core/small_records.h"
#include "config/enums/gacha_types.h"
#include "config/heroes/hero_collection.h"
#include "config/heroes/hero_upgrade_table.h"
#include "config/tables/random_item_table.h"
#include "platform/assets/asset_store.h"
#include "platform/core/global.h"
#include "support/config_test.h"
#include "support/own_texts.h"

namespace {

using namespace LocalizeUtils;

class LocalizeTest : public ConfigTest {
 protected:
  LocalizeTest() {
    Global<AssetStore>().Add("strings/en/trial.json",
                             R"({"two": "{0} and {1}", "any": "Any {0} {1}", "one": "Holds {0}"})");
    UseTexts("common", R"({"limit": "Left: {0}/{1}", "epic": "Epic"})");
    UseTexts("hero", R"({"fire": "Fire", "hero_element": "{0} Heroes"})");
    UseTexts("item",
             R"({"equipment_shard": "{0} Scroll", "armor": "Armor", "shardrainbow": "Master Scroll", "orb": "Orb"})");
    UseTexts("shop", R"({"coin_bonus_desc": "Earn {0}% more coins in your runs."})");
  }
};

TEST_F(LocalizeTest, MissesAndBadFormatsDoNotThrow) {
  // A single path splits at the slash into table and key, so a name without a slash throws below.
  // With fewer arguments than placeholders the pattern comes back unfilled.
  EXPECT_EQ(GetLocalize("trial/two", {1.5f, "b"}), "1.5 and b");
  EXPECT_EQ(GetLocalize("trial", "two", {1}), "{0} and {1}");
  EXPECT_EQ(GetLocalize("no_table", "two"), "");
  EXPECT_THROW(GetLocalize("two"), std::invalid_argument);
  // The expectation has to stand before the call that logs. A key missing from a known table is
  // logged and gives an empty string.
  ExpectError("GetLocalize: trial/three (");
  EXPECT_EQ(GetLocalize("trial", "three"), "");
}

TEST_F(LocalizeTest, NumbersAreShownInTheirFormats) {
  EXPECT_EQ(GetPercent(0.125f), "12.5%");
  EXPECT_EQ(GetPercent(0), "0%");
  // Percentages keep at most one decimal: 1.2345 becomes 123.45 and is shown as 123.5, while whole
  // numbers show none.
  EXPECT_EQ(GetPercent(1.2345f), "123.5%");
  // The first number is what remains, 5 - 2 = 3, not the amount used.
  EXPECT_EQ(GetLimit(2, 5), "Left: 3/5");
  EXPECT_EQ(GetStatBonusMinus("Attack", "5", true, "FF0000"), "Attack <color=#FF0000>-5%</color>");
  // Only parameters flagged true are passed on, with two decimals at most, so 0.125 becomes 0.13
  // and "b" is left out.
  EXPECT_THAT(GetLocalizedParams({{"a", 0.125f, true}, {"b", 2, false}}), testing::ElementsAre("0.13"));
}

// A missing text is logged as an error, which fails the test.
TEST_F(LocalizeTest, EveryKeyThatAnEnumerationMakesHasItsText) {
  for (const auto type : EnumValues<AttributeType>()) GetAttribute(type);
  for (const auto rarity : EnumValues<ItemRarity>()) GetItemRarity(rarity);
  for (const auto tier : EnumValues<RankTier>()) GetRankRewardTitle(tier);
  for (const auto box : EnumValues<GachaBoxType>()) GetCheatName(static_cast<int>(box));
  for (const auto type : EnumValues<GachaType>()) GetGachaType(static_cast<int>(type), {});
  // Both ends count: days 0 and 7 and slots -1 and 6 must have texts too.
  for (int day = 0; day <= 7; ++day) GetDayOfWeek(static_cast<DayOfWeek>(day));
  for (int slot = -1; slot <= 6; ++slot) GetEquipmentType(slot);

  using enum ItemType;
  // These types are left out of the comparison. Hero and Random, for example, take their titles
  // from table rows and not from one text for the type.
  const std::set namedWithTheirRows{None, Hero, Random, AttributeType, Rune, Fish, Artifact, ArtifactShard};
  for (const ItemType type : EnumValues<ItemType>()) {
    if (namedWithTheirRows.contains(type)) continue;
    // Two missing texts would both be empty and therefore equal, so this also fails for a type
    // that has neither.
    EXPECT_NE(GetTitle({1, type}), GetDescription({1, type})) << EnumName(type);
  }
}

TEST_F(LocalizeTest, AnItemsIdAndBranchPickItsText) {
  // An id of -1 becomes part of the hero shard key, while 7 leaves the plain key.
  EXPECT_EQ(GetItemType(ItemType::HeroShard, -1), "hero_shard_-1");
  EXPECT_EQ(GetItemType(ItemType::HeroShard, 7), "hero_shard");
  EXPECT_EQ(GetItemType(ItemType::GachaKey, 5), "");
  EXPECT_EQ(GetTitle({1, 1, ItemType::EquipmentShard}), "Armor Scroll");
  // The arguments are id, quantity, type and branch. A -1 as either id or branch selects the
  // "shardrainbow" text instead of the name of the slot.
  EXPECT_EQ(GetTitle({1, 1, ItemType::EquipmentShard, -1}), "Master Scroll");
  EXPECT_EQ(GetTitle({-1, 1, ItemType::EquipmentShard}), "Master Scroll");
  // The id selects the attribute and the quantity, 5, fills the placeholder in its text.
  EXPECT_EQ(GetDescription({int(AttributeType::CoinBonus), 5, ItemType::AttributeType}),
            "Earn 5% more coins in your runs.");

  // The returned text does not matter here; the logged error must name the key built from the id.
  ExpectError("item/99_desc ");
  GetDescription({99, 1, ItemType::Artifact});
}

TEST_F(LocalizeTest, HeroesAndRandomItemsAreNamedByTheirTables) {
  UseTable<HeroCollection>(R"({"heroes": [{"localizedName": "hero/fire"}]})");
  EXPECT_EQ(GetTitle({0, 1, ItemType::Hero}), "Fire");
  EXPECT_THROW(GetTitle({1, 1, ItemType::Hero}), std::out_of_range);

  UseTable<RandomItemScriptableObject>(R"({
    "randomItem": [{"randomId": 1, "title": "trial/any", "desc": "trial/one"}, {"randomId": 2, "title": "trial/any"}],
    "localizedRandomItem": [{"randomId": 1, "rarityLocalizedKey": "common/epic", "itemNameLocalizedKey": "item/orb"}]})");
  // The texts nest: "Epic" and "Orb" fill trial/any, and the result, "Any Epic Orb", fills
  // trial/one. Random item 2 has no localized row, so its placeholders stay visible.
  EXPECT_EQ(GetDescription({1, 1, ItemType::Random}), "Holds Any Epic Orb");
  EXPECT_EQ(GetTitle({2, 1, ItemType::Random}), "Any {0} {1}");

  UseTable<HeroUpgradeConfig>(R"({
    "passive": [{"level": [10, 20, 30], "description": "hero_element"}],
    "stars": [{"starItems": [{"skillTree": [{"skillTreeId": 0, "skillTreeType": "Stat"}, {"skillTreeId": 1, "value": 2}]},
                             {"skillTree": [{"skillTreeId": 2, "skillTreeType": "Stat"}]}]}]})");
  // The second argument counts from 1: 1 picks the first level value, 10, and 3 the last, 30. With
  // three values, 4 is out of range.
  EXPECT_EQ(GetSkillPassiveDescription(0, 1), "10 Heroes");
  EXPECT_EQ(GetSkillPassiveDescription(0, 3), "30 Heroes");
  EXPECT_THROW(GetSkillPassiveDescription(0, 4), std::out_of_range);
}

}  // namespace
