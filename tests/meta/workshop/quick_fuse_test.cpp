/*
 * Checks the rules of fusing without any window: which copies are consumed, which one rises and
 * who ends up worn. The tests call QuickFuse, Fuse and the grouping class directly on the player's
 * inventory. The equipment and rune cases share those functions and differ in the FuseKind passed
 * in.
 */
#include "config/equipment/equipment_fuse_table.h"
#include "domain/records/inventory_record.h"
#include "domain/records/rune_inventory_record.h"
#include "domain/rewards/inventory_operations.h"
#include "meta/quests/quest_manager.h"
#include "meta/workshop/equipment_fuse_extension.h"
#include "meta/workshop/fuse_groups.h"
#include "meta/workshop/fuse_kind.h"
#include "support/own_gear.h"
#include "support/player_test.h"

namespace {

using enum ItemRarity;
using namespace EquipmentFuseExtension;

class QuickFuseTest : public PlayerTest {
 protected:
  QuickFuseTest() { Gear().Items.clear(); }

  static InventoryRoammingData& Gear() { return *Player().InventoryRoammingData; }
  static RuneInventoryRoammingData& Runes() { return *Player().RuneInventoryRoammingData; }

  QuestManager quests;
};

TEST_F(QuickFuseTest, CopiesBecomeOneWhichTakesTheWornOnesPlace) {
  std::vector<std::shared_ptr<ItemState>> blades;
  for (int i = 0; i < 4; ++i) blades.push_back(Own(40003, Rare));
  PlayerDataInventoryExtension::DoEquip(*blades[1]);
  EXPECT_TRUE(HasQuickFuse(FuseKind::Equipment()));

  // Three Rare copies make one Epic: the first rises and the next two are consumed, among them the
  // worn one, so the first inherits the weapon slot. The fourth is left over and cannot fuse
  // alone.
  EXPECT_EQ(QuickFuse(FuseKind::Equipment(), quests), ItemList{blades[0]});
  EXPECT_EQ(Gear().Items, (std::vector{blades[0], blades[3]}));
  EXPECT_EQ(blades[0]->rarity, Epic);
  EXPECT_EQ(Gear().GetItem(EquipmentType::Weapon), blades[0]);
  EXPECT_FALSE(HasQuickFuse(FuseKind::Equipment()));
}

TEST_F(QuickFuseTest, AWornRuneIsTheOneThatRises) {
  std::vector<std::shared_ptr<RuneState>> runes;
  for (int i = 0; i < 3; ++i) runes.push_back(OwnRune(7, Rare));
  // Wears the last rune on purpose. Unlike the blades above, where the first in the list rises,
  // the worn rune is kept here and the two before it are consumed.
  PlayerDataInventoryExtension::DoEquipRune(*runes[2]);
  EXPECT_EQ(QuickFuse(FuseKind::Runes(), quests), ItemList{runes[2]});
  EXPECT_EQ(Runes().Items, std::vector{runes[2]});
  EXPECT_TRUE(runes[2]->IsEquipped());
}

TEST_F(QuickFuseTest, AStepWithoutARecipeOrAboveTheTopTakesNothing) {
  // Edits the loaded table in place. The quick steps are replaced by three cases, while the
  // recipes are only added to, with one that asks for an Ascended copy.
  auto& table = const_cast<EquipmentFuseRuleScriptableObject&>(Table<EquipmentFuseRuleScriptableObject>());
  table.quickFuseRules = {{Ascended, 0, Ascended, 0}, {Mythic, 0, Divine, 0}, {Epic, 1, Epic, 2}};
  table.rules.push_back({1, Ascended, 0, {2, {EquipemntFuseSlotType::Copy, Ascended, 0}}});
  // Two copies of each kind, so there is a possible material beside every item. Still nothing may
  // be fused and all four must remain.
  for (int i = 0; i < 2; ++i) {
    Own(40003, Ascended);
    Own(40003, Epic, 1);
  }
  EXPECT_TRUE(QuickFuse(FuseKind::Equipment(), quests).empty());
  // The recipe depends on the category asked for: a weapon looked up as an accessory has none.
  EXPECT_EQ(GetRecipe(ItemFuseRule::Accessory, *Gear().Items[0]), nullptr);
  EXPECT_EQ(Gear().CountItems(), 4);
}

TEST_F(QuickFuseTest, TheMaterialsSocketGoesToAFusedRuneOfAnotherKind) {
  const auto main = OwnRune(7, Epic);
  std::shared_ptr<RuneState> material;
  for (const RuneData& rune : Table<RunesScriptableObject>().RuneData) {
    // Takes the first rune in the table with another id but the same shape. The shape must match,
    // because the fused rune is to take over the material's socket.
    if (!material && rune.RuneId != 7 && rune.RuneType == main->Definition().RuneType)
      material = OwnRune(rune.RuneId, Epic);
  }
  PlayerDataInventoryExtension::DoEquipRune(*material);
  Fuse(FuseKind::Runes(), *main, {material}, quests);
  // The main rune was not worn before, yet it ends in socket 0, where the consumed material was.
  // Its rarity stays Epic and its star rises from 0 to 1.
  EXPECT_EQ(Runes().GetRuneEquipped(main->Definition().RuneType, 0), main);
  EXPECT_EQ(std::pair(main->rarity, main->star), std::pair(Epic, 1));
  EXPECT_EQ(Runes().CountItems(), 1);
}

TEST_F(QuickFuseTest, GroupsThatCanBeFusedComeFirst) {
  FuseEquipmentData groups;
  // Seven items give three groups, so 40004 with and without a star are counted together. Only the
  // three Rare 42011 are enough to fuse, and their group moves from last to first, which puts
  // list[4] in front.
  const ItemList list{Own(40003, Epic), Own(40004, Epic), Own(40003, Epic), Own(40004, Epic, 1),
                      Own(42011, Rare), Own(42011, Rare), Own(42011, Rare)};
  groups.SetData(list);
  ASSERT_EQ(groups.items.size(), 3);
  EXPECT_TRUE(groups.items[0].CanFuse());
  EXPECT_EQ(groups.GetItems().front(), list[4]);
  EXPECT_FALSE(groups.items[1].CanFuse());
  // Two Mythic copies are enough, while the two Epic ones above are not.
  EXPECT_TRUE((FuseCount{{Own(40003, Mythic), Own(40003, Mythic)}}.CanFuse()));
}

}  // namespace
