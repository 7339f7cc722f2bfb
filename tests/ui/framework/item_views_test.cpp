/*
 * Exercises item icons, the item slot and the tooltips that belong to it. Each test gets one slot
 * inside the screen container and binds items to it with SetData, mostly without awaiting, because
 * the slot has to cope with loads that finish late or out of order. Settle lets pending loads end
 * before pictures are compared, whereas checks made without it cover what must already hold when
 * the call returns. Tooltips are read back through Toasts(), where an empty string means that none
 * is left.
 */
#include "config/core/item_texts.h"
#include "config/enums/artifact_type.h"
#include "config/enums/feature.h"
#include "config/equipment/base_equipment.h"
#include "config/live_events/fishing_table.h"
#include "config/tables/random_item_table.h"
#include "domain/records/item_select_record.h"
#include "domain/rewards/rewards.h"
#include "platform/draw/screen.h"
#include "platform/ui/image.h"
#include "platform/ui/label.h"
#include "support/window_test.h"
#include "ui/framework/icons/item_icons.h"
#include "ui/framework/items/item_lists.h"
#include "ui/framework/items/rarity_views.h"
#include "ui/framework/popup_utility.h"

namespace {

class ItemViewsTest : public WindowTest {
 protected:
  static ItemPtr Rune(ItemRarity rarity) { return std::make_shared<BaseItem>(2, 1, ItemType::Rune, int(rarity)); }
  // A part that was never created and a part that exists but is inactive both count as not shown.
  bool Shows(std::string_view name) const {
    const Ref<Transform> part = slot->GetTransform().FindDescendant(name);
    return part && part->Owner().IsActive();
  }

  // The initializer needs windows, which is ready because the base class is constructed before
  // this member.
  Ref<UIBaseItem> slot = Instantiate<UIBaseItem>("UIBaseItem", windows->Find<ScreenContainer>()->GetTransform());
};

TEST_F(ItemViewsTest, EveryItemStatAndFeatureHasAPicture) {
  // Each request is kept with a readable name. All loads are started first and settled together,
  // and the name tells which picture is missing when a check fails.
  std::vector<std::pair<std::string, Task<Sprite>>> wanted;
  // Both ends are included, so a range from -2 to 9 asks for twelve ids.
  const auto want = [&](ItemType type, int from, int to, int branch = 0) {
    for (int id = from; id <= to; ++id)
      wanted.emplace_back(fmt::format("{} {}", type, id), Utils::GetIcon(type, id, "", branch));
  };
  for (const ItemType type : EnumValues<ItemType>()) {
    // Equipment has no picture for id 0 to ask for here; its pieces are covered below through the
    // iconUi of each configured piece.
    if (type != ItemType::Equipment) want(type, 0, 0);
  }
  want(ItemType::Hero, 0, 9);
  want(ItemType::HeroShard, -2, 9);
  want(ItemType::HeroElement, -1, 5);
  want(ItemType::EquipmentShard, -1, 5);
  want(ItemType::GachaKey, 0, 9);
  want(ItemType::Fish, 0, int(FishType::RainbowEel));
  want(ItemType::Kit, 0, 6, 7);
  want(ItemType::ArtifactShard, 0, int(ArtifactType::SwordInTheStone));
  for (const auto& list : ConfigUtils::GetDatabase<RandomItemScriptableObject>()->randomItem)
    want(ItemType::Random, list.randomId, list.randomId);
  for (const auto& piece : DataLab::GetAll<BaseEquipment>())
    wanted.emplace_back(piece->iconUi, Utils::GetSpriteAtlasItem(piece->iconUi));
  for (const auto stat : EnumValues<AttributeType>())
    wanted.emplace_back(EnumName(stat), Utils::GetSpriteAttributeTypeChanged(stat));
  for (const auto feature : EnumValues<EFeature>())
    wanted.emplace_back(EnumName(feature), Utils::GetSpriteAtlasFeature(EnumName(feature)));
  Settle();
  for (const auto& [name, sprite] : wanted) EXPECT_TRUE(sprite.Result()) << name;

  // The branch takes part in choosing a kit's picture, and a name given explicitly wins over the
  // item's own type: a coin asked for as "Gem" gets the gem picture.
  EXPECT_EQ(Utils::GetIcon(ItemType::Kit, 5, "", 3).Result().Name(), "Item/Orb_Kit_Epic");
  EXPECT_EQ(Utils::GetIcon(ItemType::Coin, 0, "Gem").Result().Name(), "Item/Gem");
  // Two kinds of failure are kept apart: an unknown key id gives an empty sprite, while an unknown
  // hero id or atlas name throws.
  EXPECT_FALSE(Utils::GetIcon(ItemType::GachaKey, 12).Result());
  EXPECT_THROW(Utils::GetIcon(ItemType::Hero, 99).Result(), std::out_of_range);
  EXPECT_THROW(Utils::GetSpriteAtlas("Common").Result(), std::out_of_range);
}

TEST_F(ItemViewsTest, ASlotEndsOnItsLatestBindingHoweverSlowTheEarlierOnesLoad) {
  // Both delays are longer than the 0.1 seconds run below, so the equipment view and the ascended
  // effect are still loading when the Epic rune is bound.
  Global<AssetStore>().SetDelay("UIBaseEquipment", 0.3f);
  Global<AssetStore>().SetDelay("VFXItemAscended", 0.3f);
  slot->SetData(MakeItem(ItemType::Equipment, 1, 40000)).Forget();
  slot->SetData(Rune(ItemRarity::Rare)).Forget();
  slot->SetData(Rune(ItemRarity::Ascended)).Forget();
  Run(0.1);
  slot->SetData(Rune(ItemRarity::Epic)).Forget();
  Settle();
  EXPECT_EQ(slot->CurrentItem()->background->sprite.Name(), "Item/item_epic");
  EXPECT_EQ(slot->CurrentItem()->icon->sprite.Name(), "Item/rune_id_2");
  // Three rune bindings must leave a single rune view, and neither of the slow loads may appear
  // after the newer item has taken the slot.
  EXPECT_EQ(slot->GetComponentsInChildren<UIBaseRune>(Inactive::Include).size(), 1u);
  EXPECT_FALSE(Shows("Ascended") || Shows("UIBaseEquipment"));

  // Binding Ascended once more proves that the effect can be shown, so its absence above was due
  // to the newer binding.
  slot->SetData(Rune(ItemRarity::Ascended)).Forget();
  Settle();
  EXPECT_TRUE(Shows("Ascended"));
}

TEST_F(ItemViewsTest, AnAmountStaysHiddenHoweverLateTheItemLoadsAndComesBackWithTheNext) {
  const auto showsAmount = [this] { return slot->CurrentItem()->textQuantity->Owner().IsActive(); };
  slot->SetData(MakeItem(ItemType::Coin, 5)).Forget();
  // Called while the coin may still be loading. The choice has to be remembered and applied when
  // the item view arrives.
  slot->SetActiveQuantity(false);
  Settle();
  EXPECT_FALSE(showsAmount());
  slot->SetData(MakeItem(ItemType::Gem, 3)).Forget();
  // There is no Settle before this check: the next binding brings the amount back at once.
  EXPECT_TRUE(showsAmount());
}

TEST_F(ItemViewsTest, AClickTakesTheNewMarkOffOwnedGear) {
  // The item must come from the player's own stock to carry the New mark. The reward popup is
  // turned off so that it does not cover the slot.
  const ItemList owned = Utils::AddRewards(MakeItem(ItemType::Equipment, 1, 41010), "test", {.showPopup = false});
  slot->SetData(owned.at(0), {}, {}, 0, 0, nullptr, false).Forget();
  Settle();
  EXPECT_TRUE(Shows("New") && Shows("Equippable"));
  slot->GetComponent<Button>()->Click();
  EXPECT_FALSE(Shows("New"));
}

TEST_F(ItemViewsTest, OnlyAFilledSlotIsAButton) {
  // The empty slot comes both first and last, so the button must also be switched off again after
  // an item is removed.
  for (const ItemPtr& item : {ItemPtr(), Rune(ItemRarity::Epic), ItemPtr()}) {
    slot->SetData(item).Forget();
    EXPECT_EQ(slot->GetComponent<Button>()->IsActiveAndEnabled(), item != nullptr);
  }
}

TEST_F(ItemViewsTest, APickIsKeptUnderItsPlaceAndOnlyThere) {
  const ItemPtr choice = MakeItem(ItemType::ItemSelect, 1, 2);
  // Binding with a place stores a pick in the player's data by itself. The place "event", 3, 1
  // ends up under the key event_3000_1.
  slot->SetData(choice, {}, "event", 3, 1).Forget();
  const ItemPtr pick = Player().ItemSelectRoamingData->GetItem("event_3000_1");
  ASSERT_TRUE(pick);
  // Without a place the same item must drop the pick left in the slot, and binding with the place
  // again must find the stored one rather than make another.
  slot->SetData(choice).Forget();
  EXPECT_FALSE(slot->dataSelect);
  slot->SetData(choice, {}, "event", 3, 1).Forget();
  EXPECT_EQ(slot->dataSelect, pick);
}

TEST_F(ItemViewsTest, ATooltipFollowsTouchesOnSlotsAndClosesOnAnyOther) {
  slot->SetData(MakeItem(ItemType::Coin, 5)).Forget();
  slot->ShowTooltip("Elsewhere", "");
  Settle();
  const std::string coins = LocalizeUtils::GetTitle(*MakeItem(ItemType::Coin, 5));
  // The first touch lands on the slot and replaces the foreign tooltip with the coin's; the
  // second, at (5, 5), hits no slot and closes it. Only the start of the text is compared, since
  // more can follow the title.
  for (const auto& [at, text] : {std::pair(Vec2(slot->GetTransform().Position()), coins), {Vec2(5, 5), ""}}) {
    Input::FingerDown()(at);
    Settle();
    EXPECT_EQ(Toasts().substr(0, coins.size()), text);
  }
  // The wheel moves the slot away.
  slot->ShowTooltip("Elsewhere", "");
  Settle();
  InputFeed::Wheel({0, -1});
  Settle();
  EXPECT_EQ(Toasts(), "");
  // What a chest holds says nothing about another slot.
  PopupUtility::ShowListItemToolTip({MakeItem(ItemType::Gem, 30)}, {}).Forget();
  Settle();
  EXPECT_EQ(Toasts(), "30");
  // The slot holds coins, but the open tooltip lists a chest's contents, so this touch closes it
  // without opening the slot's own.
  Input::FingerDown()(Vec2(slot->GetTransform().Position()));
  Settle();
  EXPECT_EQ(Toasts(), "");
}

TEST_F(ItemViewsTest, ATooltipGoesWithTheWindowThatItPointsInto) {
  AddTemplate("Ask", R"({"BasePopup": {}})");
  Await(windows->LoadModalAsync("Ask"));
  PopupUtility::ShowToolTip("Coins", "", {}).Forget();
  Settle();
  EXPECT_EQ(Toasts(), "Coins");
  // Nobody closes the tooltip itself here; it has to go when the popup below it does.
  Await(windows->CloseWindow(windows->GetModal<StackedWindow>()));
  Settle();
  EXPECT_EQ(Toasts(), "");
}

TEST_F(ItemViewsTest, AnItemWithoutAPopupGetsOneTooltipThatStaysOnALargeScreen) {
  Screen::SetSize(3840, 2160);
  // The point is 10 pixels from the right edge of a 3840 pixel screen, so a bubble centred there
  // would stick out. The second tap must not add another toast.
  for (int tap = 0; tap < 2; ++tap) {
    PopupUtility::ShowItemInfo(MakeItem(ItemType::Gem, 1), {3830, 10, 0}).Forget();
    Settle();
  }
  ASSERT_EQ(windows->Find<ToastContainer>()->Toasts().size(), 1u);
  const Rect bubble = RectTransform::Of(*Part("UIToolTip", "Body")).ScreenRect();
  // The bounds allow one pixel of rounding on either side.
  EXPECT_LE(bubble.XMax(), 3841);
  EXPECT_GE(bubble.y, -1);
}

TEST_F(ItemViewsTest, ATooltipOnASmallScreenLeavesItsItemInSight) {
  Screen::SetSize(640, 360);
  PopupUtility::ShowItemInfo(MakeItem(ItemType::Gem, 1), {320, 130, 0}).Forget();
  Settle();
  // The item is at y 130, so the bubble has to fit entirely within the 130 pixels under it.
  EXPECT_LE(RectTransform::Of(*Part("UIToolTip", "Body")).ScreenRect().YMax(), 130);
}

}  // namespace
