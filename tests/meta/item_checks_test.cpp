/*
 * Checks the yes-or-no answers that say whether a slot can be raised, a skill node bought or an
 * item fused. These checks read the player's inventory, wallet and hero records, so a test sets
 * those directly, often one step short of a requirement, and then supplies the missing part. The
 * recipe test needs no record and passes its rule and chosen items straight in.
 */
#include "config/core/config_constants.h"
#include "config/equipment/equipment_fuse_table.h"
#include "config/equipment/equipment_upgrade_table.h"
#include "config/heroes/hero_upgrade_table.h"
#include "domain/records/currency_record.h"
#include "domain/records/hero_record.h"
#include "domain/records/inventory_record.h"
#include "domain/rewards/inventory_operations.h"
#include "meta/heroes/upgrade_checks.h"
#include "meta/workshop/equipment_fuse_extension.h"
#include "meta/workshop/fuse_checks.h"
#include "support/own_gear.h"
#include "support/player_test.h"

namespace {

// The blade and the spear are different models of one type, so the spear can fill a Same slot but
// not a Copy slot. The glove is of another type and fits neither.
constexpr int kBlade = 40000;
constexpr int kSpear = 40004;
constexpr int kGlove = 42011;

class ItemChecksTest : public PlayerTest {
 protected:
  // Items the player starts with could be fused or upgraded and so change the answers, hence the
  // empty inventory.
  ItemChecksTest() { Inventory().Items.clear(); }

  static InventoryRoammingData& Inventory() { return *Player().InventoryRoammingData; }
  static CurrencyRoammingData& Wallet() { return *Player().CurrencyRoammingData; }

  static ItemPtr Kit(KitCategory category, ItemRarity rarity, int count) {
    return std::make_shared<EquipmentKitItem>(static_cast<int>(category), count, ItemType::Kit,
                                              static_cast<int>(rarity));
  }
};

TEST_F(ItemChecksTest, ASlotIsRaisedWithWildcardShardsButNotBeyondItsTop) {
  ItemState& blade = *Own(kBlade, ItemRarity::Common);
  PlayerDataInventoryExtension::DoEquip(blade);
  const EquipmentLevelUpItem& step = Table<EquipmentUpgradeConfig>().levelUpItems[0];
  const int type = static_cast<int>(EquipmentType::Weapon);
  Wallet().SetCurrency(ItemType::Coin, step.gold);
  // One shard of the weapon's own type is missing. Key -1 holds the wildcard shards, and a single
  // one of them closes the gap.
  Wallet().SetCurrency(ItemType::EquipmentShard, step.shard - 1, type);
  EXPECT_FALSE(Utils::HasUpgradeItemEquiped());
  Wallet().SetCurrency(ItemType::EquipmentShard, 1, -1);
  EXPECT_TRUE(Utils::HasUpgradeItemEquiped());

  Wallet().SetCurrency(ItemType::Coin, 1'000'000'000);
  Wallet().SetCurrency(ItemType::EquipmentShard, 1'000'000, type);
  // Coins and shards are now plentiful, so only the top level can be the reason for the refusal.
  Inventory().GetSlotUserData(EquipmentType::Weapon).value = ConfigConstants::MaxLevelEquipment;
  EXPECT_FALSE(Utils::CanUpgrade(blade));
}

TEST_F(ItemChecksTest, OnlyTheNextNodeOfASkillTreeCanBeBoughtAndOnlyWithItsStar) {
  HeroUserData& hero = Player().HeroRoammingData->GetHeroUserData(0);
  const HeroUpgradeConfig& table = Table<HeroUpgradeConfig>();
  // The last listed cost also covers the earlier nodes as long as costs do not fall along the
  // list.
  Wallet().SetCurrency(ItemType::DragonScale, table.costSkillTreeUp.back());
  const int first = hero.SkillTree;
  hero.Star = table.GetHeroStarConfig(0)->GetStarItemBySkillTreeId(first)->star;
  EXPECT_TRUE(Utils::CanUpgradeSkillTree(first, 0));
  // The node after the next is refused because the one before it has not been bought.
  EXPECT_FALSE(Utils::CanUpgradeSkillTree(first + 1, 0));
  EXPECT_TRUE(Utils::HasUpgradeSkillTree(0));
  // Valid nodes end at size minus one, so this value stands past the last cost and nothing is left
  // to buy.
  hero.SkillTree = static_cast<int>(table.costSkillTreeUp.size());
  EXPECT_FALSE(Utils::HasUpgradeSkillTree(0));
}

TEST_F(ItemChecksTest, AnItemFusesWithCopiesOrKitsButNeverWithItself) {
  ItemState& blade = *Own(kBlade, ItemRarity::Rare);
  Own(kBlade, ItemRarity::Rare);
  Own(kSpear, ItemRarity::Rare);
  Own(kBlade, ItemRarity::Uncommon);
  // A Rare blade needs two materials and has one: the second Rare blade. The spear is another
  // model, and the last blade is of another rarity.
  EXPECT_FALSE(Utils::HasFuse());
  Inventory().EquipmentKit = {
      std::static_pointer_cast<EquipmentKitItem>(Kit(KitCategory::Accessory, ItemRarity::Rare, 2))};
  // Two kits would be enough in number, but their category does not suit a weapon.
  EXPECT_FALSE(Utils::HasFuseItem(blade));
  Inventory().EquipmentKit.push_back(
      std::static_pointer_cast<EquipmentKitItem>(Kit(KitCategory::Weapon, ItemRarity::Rare, 1)));
  // One copy and one Weapon kit together make up the two materials.
  EXPECT_TRUE(Utils::HasFuseItem(blade));

  Inventory().Items.clear();
  Own(kGlove, ItemRarity::Rare);
  std::vector<EquipmentTypeFusable> fusable;
  // The lone glove has no copy, so the two Accessory kits still held must supply both materials.
  EXPECT_TRUE(Utils::HasFuse(fusable));
  ASSERT_EQ(fusable.size(), 1);
  EXPECT_EQ(fusable[0].Type, EquipmentType::Glove);
}

TEST_F(ItemChecksTest, ARecipesSlotsFillInOrderWhateverTheirPlaceOnTheScreen) {
  using EquipmentFuseExtension::IsAllowInRule;
  const auto item = [](int key, ItemRarity rarity) { return ItemState::CreateItem(key, rarity); };
  const EquipmentFuseRule rule{1,
                               ItemRarity::Legendary,
                               0,
                               {{EquipemntFuseSlotType::Copy, ItemRarity::Epic, 0},
                                {EquipemntFuseSlotType::Same, ItemRarity::Rare, 0},
                                {EquipemntFuseSlotType::Copy, ItemRarity::Epic, 0}}};
  const ItemPtr blade = item(kBlade, ItemRarity::Epic);
  const ItemPtr spear = item(kSpear, ItemRarity::Rare);
  // The blade has taken the first slot, so the next one to fill is Same at Rare, which suits the
  // spear.
  EXPECT_TRUE(IsAllowInRule(*spear, rule, {blade, nullptr, nullptr}));
  // Two items are chosen, so the third slot is next, wherever the gap is. It asks for an Epic copy
  // of the blade, which a Rare spear is not.
  EXPECT_FALSE(IsAllowInRule(*spear, rule, {blade, nullptr, spear}));
  EXPECT_TRUE(IsAllowInRule(*item(kBlade, ItemRarity::Epic), rule, {blade, nullptr, spear}));
  EXPECT_FALSE(IsAllowInRule(*item(kSpear, ItemRarity::Epic), rule, {blade, spear, nullptr}));
  EXPECT_FALSE(IsAllowInRule(*item(kGlove, ItemRarity::Rare), rule, {blade, nullptr, nullptr}));
  // A kit goes by the grade of the slot alone.
  EXPECT_TRUE(IsAllowInRule(*Kit(KitCategory::Weapon, ItemRarity::Epic, 1), rule, {blade, spear, nullptr}));
  // The grade fits the slot here, so it is the category that rules the kit out.
  EXPECT_FALSE(IsAllowInRule(*Kit(KitCategory::Glove, ItemRarity::Epic, 1), rule, {blade, spear, nullptr}));
}

}  // namespace
