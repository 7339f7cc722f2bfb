/*
 * Checks the popups that hand out, reveal or let the player choose rewards, and the one that
 * announces unlocked features. Each test opens a popup with its data, presses its named buttons or
 * the back key, and then looks at the open windows and at what the callbacks reported. No screen
 * is opened first, so an empty Open() means that the popup has closed and nothing followed it.
 */
#include "config/core/localize_utils.h"
#include "domain/records/item_select_record.h"
#include "domain/rewards/rewards.h"
#include "platform/ui/rect_transform.h"
#include "support/window_test.h"
#include "ui/framework/features/popup_unlock_feature.h"
#include "ui/framework/items/item_slot.h"
#include "ui/framework/popup_utility.h"
#include "ui/framework/popups/popup_item_select_data.h"

namespace {

using RewardPopupsTest = WindowTest;

TEST_F(RewardPopupsTest, AGrantShowsOnePopupAndOnlyItsButtonRunsTheCloseAction) {
  int closes = 0;
  const auto show = [&] {
    PopupUtility::ShowPopupReward(ItemList{MakeItem(ItemType::Coin, 5)}, [&] { ++closes; });
    Settle();
  };
  show();
  // This grant arrives while the coin popup is open and must not leave a second one behind it.
  Utils::AddRewards(MakeItem(ItemType::Gem, 3), "test");
  Settle();
  EXPECT_EQ(Open(), "PopupRewardItem");
  Back();
  show();
  Back();
  // The popup was closed twice with the back key, and neither time may run the action.
  EXPECT_EQ(closes, 0);
  show();
  Click("PopupRewardItem", "Button (Tap to close)");
  EXPECT_EQ(closes, 1);
  EXPECT_EQ(Open(), "");
}

TEST_F(RewardPopupsTest, ALongListOfRewardsFitsIntoTheWindow) {
  PopupUtility::ShowPopupReward(ItemList(15, MakeItem(ItemType::Coin, 5)), {});
  Settle();
  int shown = 0;
  for (const auto& slot : ScreenNavigator::GetPopupLast()->GetComponentsInChildren<UIBaseItem>()) {
    // Adds one for each slot whose visible part equals its full rectangle, so a slot that is even
    // partly clipped is not counted.
    shown += UiInspect::VisibleRect(slot->Owner()) == RectTransform::Of(slot->Owner()).ScreenRect();
  }
  EXPECT_EQ(shown, 15);
}

TEST_F(RewardPopupsTest, ABoxShowsEachItemAndThenCloses) {
  Await(windows->LoadModalAsync("PopupOpenBox", {ItemList{MakeItem(ItemType::Coin, 5), MakeItem(ItemType::Gem, 1)}}));
  // Two items are in the box: the first shows with 1 left, the second with 0, and the press after
  // that closes it.
  for (const int left : {1, 0}) {
    EXPECT_EQ(UiInspect::TextOf(*Part("PopupOpenBox", "Remaining")),
              LocalizeUtils::GetLocalizeCommon("item_remaining", {left}));
    Click("PopupOpenBox", "Button (Tap to close)");
  }
  EXPECT_EQ(Open(), "");
}

TEST_F(RewardPopupsTest, APickComesBackUnderItsKeyAndIsNotSavedWithoutOne) {
  constexpr int kOneOfSixElements = 5;
  int reported = -1;
  const auto open = [&](const char* key) {
    // The callback records the DbKey of the pick it receives, which is 2 for Choice3.
    const PopupItemSelectData data{.dataInput = MakeItem(ItemType::ItemSelect, 1, kOneOfSixElements),
                                   .onItemSelect = [&](ItemPtr pick) { reported = pick->DbKey; },
                                   .Key = key};
    Await(windows->LoadModalAsync("PopupItemSelect", {data}));
  };
  // Each round picks, closes and opens again. Under "slot" the pick 2 returns, while without a key
  // the popup is back at 0.
  for (const auto& [key, comesBack] : {std::pair{"slot", 2}, std::pair{"", 0}}) {
    open(key);
    Click("Choice3", "Pick");
    Click("PopupItemSelect", "Claim");
    // Claim alone does not close the popup; the pick is checked after the back key has closed it.
    EXPECT_EQ(Open(), "PopupItemSelect");
    Back();
    EXPECT_EQ(reported, 2);
    open(key);
    Click("PopupItemSelect", "Done");
    EXPECT_EQ(reported, comesBack);
  }
  EXPECT_FALSE(Player().ItemSelectRoamingData->GetItem(""));
}

TEST_F(RewardPopupsTest, TheBattlePassHasItsOwnAnnouncementAndTheOpenerHearsOfTheClose) {
  bool closed = false;
  // The data is shared with the popup, so the test can see afterwards that its feature list was
  // emptied. Shop is listed first, yet the battle pass view takes the place of the general one.
  const auto data = std::make_shared<PopupUnlockFeatureData>(
      PopupUnlockFeatureData{{{EFeature::Shop}, {EFeature::Battle_Pass}}, [&] { closed = true; }});
  Await(windows->LoadModalAsync("PopupUnlockFeature", {data}));
  EXPECT_TRUE(Part("PopupUnlockFeature", "BattlePass")->IsActive());
  EXPECT_FALSE(Part("PopupUnlockFeature", "Features")->IsActive());
  Back();
  EXPECT_TRUE(closed);
  EXPECT_TRUE(data->feature.empty());
}

}  // namespace
