/*
 * Plays the sample inventory scene and checks it through direct calls on the bag as well as
 * scripted taps, drags and keys. SetUp loads the scene, lets it run for a moment and finds the
 * bag; many tests then compare the text that Slots builds from its content. Calls count slots from
 * 0 while scripts count from 1, so BagSlot#1 is slot 0 of the bag.
 */
#include <gmock/gmock.h>

#include "platform/audio/audio.h"
#include "platform/input/input.h"
#include "platform/scene/scenes.h"
#include "platform/ui/image.h"
#include "support/playtest_test.h"
#include "tools/slot_inventory/corvane_inventory.h"
#include "tools/slot_inventory/inventory_state.h"
#include "tools/slot_inventory/merchant.h"
#include "tools/slot_inventory/runtime_item_proxy.h"
#include "tools/slot_inventory/ui/hotbar.h"
#include "tools/slot_inventory/ui/inventory_ui.h"

namespace {

using testing::Contains;
using testing::ElementsAre;

constexpr int kCoin = 900020, kLeaf = 900021, kTonic = 900022, kBlade = 900023, kMail = 900024;
// These two follow the eight plain slots, 0 to 7, and take only their own kind of item.
constexpr int kWeaponSlot = 8, kArmourSlot = 9;

/// The sample scene, whose traveller starts with 30 coins, 3 tonics and a blade in the first of eight plain slots.
class InventorySample : public PlaytestTest {
 protected:
  void SetUp() override {
    Start([](const LaunchOptions&) { Scenes::LoadNow("InventorySample"); });
    Play("wait 0.1");
    bag = Scenes::FindComponent<Inventory>();
  }

  static ItemStack Stack(int key, int size) { return ItemStack::Of(DataLab::Require<ItemDefinition>(key), size); }
  void Empty() { bag->Initialize(bag->InventoryOwner, true); }
  // Offers more blades than the bag has slots, so whatever slot accepts a blade is taken.
  void FillWithBlades() { bag->DoAdd(Stack(kBlade, 20)); }
  /// "Coin30 Tonic3 - ..." without the empty slots at the end.
  std::string Slots() const {
    std::string text;
    for (const auto& slot : bag->Content) {
      text += slot ? fmt::format("{}{} ", slot->Definition()->title.substr(0, 4), slot->stackSize) : "- ";
    }
    // For an empty bag the search gives npos, and npos + 1 wraps to 0, so the text is empty.
    return text.substr(0, text.find_last_not_of("- ") + 1);
  }
  // Puts the bag there at once, then gives the scene 0.3 seconds to react.
  void WalkTo(float x) {
    bag->GetTransform().SetPosition({x, 0, 0});
    Play("wait 0.3");
  }

  Ref<Inventory> bag;
};

TEST_F(InventorySample, AddsMergesSplitsAndTakes) {
  Empty();
  std::vector<int> changes;
  bag->OnItemAdded.Subscribe([&](const ItemStack& stack) { changes.push_back(stack.stackSize); });
  bag->OnItemRemoved.Subscribe([&](const ItemStack& stack) { changes.push_back(-stack.stackSize); });
  EXPECT_EQ(bag->DoAdd(Stack(kLeaf, 25)), 0);
  EXPECT_EQ(Slots(), "Moon10 Moon10 Moon5");
  EXPECT_EQ(bag->DoTake(*Stack(kLeaf, 1).Definition(), 13), 0);
  EXPECT_TRUE(bag->DoSplit(1));
  EXPECT_EQ(Slots(), "Moon3 Moon4 Moon5");
  bag->DoAdd(Stack(kLeaf, 8));
  // The 25 leaves go in as 10, 10 and 5. Taking 13 removes 10 and 3, which leaves slot 0 empty and
  // 7 in slot 1. The split puts 3 of those into slot 0 and reports only that addition. Of the last
  // 8, 7 fill slot 0 and 1 goes to slot 1.
  EXPECT_THAT(changes, ElementsAre(10, 10, 5, -10, -3, 3, 7, 1));

  Stack(kBlade, 1).Definition()->maxStackSize = 0;
  // Even with a limit of 0 a slot takes one blade. Five plain slots and the weapon slot are free,
  // so 6 of the 10 fit and 4 are left over.
  EXPECT_EQ(bag->DoAdd(Stack(kBlade, 10)), 4);
  ExpectError("no space to split");
  Play("allow-error no space to split");
  EXPECT_FALSE(bag->DoSplit(0));
}

TEST_F(InventorySample, MovesRespectRestrictionsAndStackLimits) {
  // The result is the number of pieces that stay behind: the weapon slot takes none of the 3
  // tonics, but it takes the one blade. Moving the blade back onto the coins gives -1 and changes
  // nothing, as a swap would put coins into the weapon slot.
  EXPECT_EQ(bag->DoMove(*bag, *bag, 1, kWeaponSlot), 3);
  EXPECT_EQ(bag->DoMove(*bag, *bag, 2, kWeaponSlot), 0);
  EXPECT_EQ(bag->DoMove(*bag, *bag, kWeaponSlot, 0), -1);
  bag->DoAdd(Stack(kTonic, 4), false);
  // Slots 1 and 2 hold 7 tonics together and a stack ends at 5, so slot 2 is filled up and 2 stay
  // in slot 1. The next move swaps those 2 with the coins.
  EXPECT_EQ(bag->DoMove(*bag, *bag, 1, 2), 2);
  EXPECT_EQ(bag->DoMove(*bag, *bag, 0, 1), 0);
  EXPECT_EQ(Slots(), "Toni2 Coin30 Toni5 - - - - - Pedl1");
}

TEST_F(InventorySample, StateSurvivesJsonAndMayBeLongerThanItsConfiguration) {
  bag->DoErase(1);
  InventoryState state = InventoryState::FromJson(bag->ToState().ToJson());
  LootTable loot;
  loot.Items = {{{kLeaf}, 2}};
  state.Add(loot);
  bag->Initialize(bag->InventoryOwner, state);
  // The loot added two single leaves behind the ten configured slots, at 10 and 11. The move swaps
  // slots 0 and 11, so the coins end up last and one leaf first.
  EXPECT_EQ(bag->DoMove(*bag, *bag, 0, 11), 0);
  EXPECT_EQ(Slots(), "Moon1 - Pedl1 - - - - - - - Moon1 Coin30");
}

TEST_F(InventorySample, DroppedStackIsLockedForASecondAndPickedUpAsFarAsItFits) {
  const Ref<RuntimeItemProxy> dropped = bag->DoDiscard(1);
  dropped->FinalPosition = Vec3(0);
  // Still within the lock; the 0.3 seconds further down go past it. By then the only room is in a
  // stack of 4 tonics with a limit of 5, so 1 of the 3 dropped is taken and 2 remain.
  Play("wait 0.9");
  EXPECT_EQ(bag->GetItemCount(kTonic), 0);
  FillWithBlades();
  bag->Set(1, Stack(kTonic, 4));
  Play("wait 0.3");
  EXPECT_EQ(dropped->Data->stackSize, 2);

  // From here a pickup is refused with -1, until Empty initializes the bag again and the remaining
  // 2 tonics are taken.
  bag->OnStopServer();
  EXPECT_EQ(dropped->PerformPickup(bag->InventoryOwner), -1);
  Empty();
  Play("wait 0.1");
  EXPECT_FALSE(dropped);
  EXPECT_EQ(Slots(), "Toni2");
}

TEST_F(InventorySample, TreasureSlidesInOnceAndIsEquippedFromItsMenu) {
  Play("wait 1 \n hold a 1.5 \n wait 0.5 \n hold tab 0");
  EXPECT_EQ(bag->GetItemCount(kMail), 1);
  EXPECT_FALSE(Scenes::FindObject("Treasure"));
  EXPECT_THAT(Audio::RecentSounds(), Contains("bag_treasure"));
  Play("wait 0.1");
  const auto screen = Scenes::FindObject("Bag")->GetComponent<InventoryUi>();
  // Coins, tonics and the blade fill slots 0 to 2, so the mail came to lie in slot 3.
  screen->Slots.at(3)->OnPointerClick({.secondary = true});
  Play("wait 0.6 \n tap Equip");
  EXPECT_EQ(bag->GetIndexOfItem(kMail), kArmourSlot);

  bag->DoUpgrade(2);
  EXPECT_EQ(bag->Get(2).item->perks.at(0)->level, 2);
}

TEST_F(InventorySample, TradesWithThePedlarWholeOrNotAtAll) {
  bag->DoAdd(Stack(kLeaf, 3));
  WalkTo(5);
  Play("hold space 0 \n wait-for Shop \n wait 0.6 \n tap Bag/BagSlot#4 \n expect Tooltip Moonleaf \n tap Sell");
  // The three leaves bring 12 coins, so 30 become 42. A blade costs 25: the first purchase leaves
  // 17, too few for the second, which is refused.
  EXPECT_EQ(bag->GetItemCount(kCoin), 42);
  Play("tap Buy#3 \n tap Buy#3");
  EXPECT_EQ(Slots(), "Coin17 Toni3 Pedl1 Pedl1");
  EXPECT_EQ(Audio::RecentSounds().back(), "refuse");

  // The one slot that is left takes only armour.
  FillWithBlades();
  const std::string before = Slots();
  Play("tap Buy#2");
  // The text includes the coins, so this also shows that nothing was paid.
  EXPECT_EQ(Slots(), before);
  WalkTo(-5);
  Play("wait-gone Shop 0");
}

TEST_F(InventorySample, DraggingMovesDiscardsAndKeepsWindowsOnScreen) {
  CorvaneInventory::Initialize(TooltipMode::Custom, true);
  // The first drag takes the coins from slot 0 to slot 4. The second ends outside the window,
  // which discards the blade.
  Play("tap ToggleBag \n drag Bag/BagSlot#1 0 -95 \n drag Bag/BagSlot#3 700 0");
  EXPECT_EQ(Slots(), "- Toni3 - - Coin30");
  EXPECT_EQ(Scenes::FindComponents<RuntimeItemProxy>().size(), 2);
  Play("touch 1 Bag/BagSlot#2 \n touch 1 Bag/BagSlot#2 700 0");
  // Cuts the touch off in the middle of the drag; the tonics must be neither moved nor discarded
  // by it.
  InputFeed::ReleaseAll();
  Play("wait 0.1 \n lift 1");
  EXPECT_EQ(Slots(), "- Toni3 - - Coin30") << "the window went away before the drag had an end";
  Play("drag Bag/Title -2000 0");
  EXPECT_NEAR(Scenes::FindObject("Bag")->GetComponent<RectTransform>()->ScreenRect().x, 0, 0.01);
}

TEST_F(InventorySample, KeysEngageAnEmptySlotAndClicksDoNot) {
  Play("tap ToggleBag \n tap Bag/BagSlot#6");
  EXPECT_FALSE(InventoryUi::ClickedItem());
  const auto slot = Scenes::FindObject("Bag")->GetComponent<InventoryUi>()->Slots.at(5);
  // The same empty slot as in the tap above, now with the pointer id that stands for the keys.
  slot->OnPointerClick({.pointerId = Pointer::kKeys});
  EXPECT_EQ(InventoryUi::ClickedItem(), slot);
}

TEST_F(InventorySample, HotbarHoldsEachThingOnceAndCoolsDown) {
  const auto hotbar = Scenes::FindComponent<HotbarUiPanel>();
  // Assigning the tonics to the second quick slot takes them out of the first.
  Play("tap ToggleBag \n tap Bag/BagSlot#2 \n tap Quick#1 \n tap Bag/BagSlot#2 \n tap Quick#2 \n expect Quick#2 3");
  EXPECT_FALSE(hotbar->HotbarSlots.at(0)->TargetData);
  hotbar->ToggleLockState();
  // The first tap uses one of the 3 tonics and starts the cooldown, so the second does nothing.
  // After 2 more seconds the slot works again.
  Play("tap Quick#2 \n tap Quick#2");
  EXPECT_EQ(bag->GetItemCount(kTonic), 2);
  EXPECT_GT(hotbar->HotbarSlots.at(1)->CooldownFillImage->fillAmount, 0.5f);
  Play("wait 2 \n tap Quick#2");
  EXPECT_EQ(bag->GetItemCount(kTonic), 1);

  hotbar->AssignHotbarReference(2, kTonic);
  // Assigning at index 2 leaves -1 at the places before it that hold nothing.
  EXPECT_THAT(hotbar->RuntimeIndexAssignments, ElementsAre(-1, -1, kTonic));
}

}  // namespace
