/*
 * Builds a whole page from templates and a few lines of code, then uses it as a player would.
 * ScreenBounties fills a recycling list with BountyRow cells, and its tabs choose which page of
 * bounties to show. The fixture opens this screen before each test, so the tests read texts, press
 * keys and cover the page with other windows from a known start. The last two tests leave the
 * bounties aside and check row reuse and the reward popup.
 */
#include "domain/items/item_state.h"
#include "platform/ui/label.h"
#include "platform/ui/toggle.h"
#include "support/window_test.h"
#include "ui/framework/buttons/price.h"
#include "ui/framework/items/item_lists.h"
#include "ui/framework/items/rarity_views.h"
#include "ui/framework/popup_utility.h"
#include "ui/framework/widgets/page_list.h"
#include "ui/framework/widgets/time_remain.h"
#include "ui/framework/windows/base_menu.h"

namespace {

struct Bounty {
  std::string text;
  ItemList rewards;
  bool isMet = false;
};

class BountyRow : public ListCell {
 public:
  // Writes all three parts on each call, including the Ready state when it is false, so a row that
  // is bound again keeps nothing of the previous bounty.
  void SetData(const Bounty& bounty) {
    text->SetText(bounty.text);
    rewards->SetData(bounty.rewards);
    ShowState(*this, "Ready", bounty.isMet);
  }

 private:
  Ref<Label> text;
  Ref<UIListBaseItem> rewards;
  // The names listed here are the keys used in the row's template, where each value names the
  // child to connect: "rewards" points to the child Rewards.
  FIELDS(BountyRow, text, rewards)
};

class ScreenBounties : public BaseMenu {
 public:
  // From here on a tab change calls ShowPage with the index of the tab.
  void OnStart() override { tabs->onSelected.Subscribe(this, &ScreenBounties::ShowPage); }

  Task<> Initialize(Args args) override {
    time->SetTimeEndIn(3600);
    ShowPrice(*reroll, MakeItem(ItemType::Gem, 20));
    // The first page is filled directly, so the list has content before anyone selects a tab.
    ShowPage(0);
    return BaseMenu::Initialize(args);
  }

  void ShowPage(int page) {
    std::vector<Bounty> bounties;
    // Page 0 gives 30 bounties and page 1 gives 30 * 0, an empty list that brings up the Empty
    // text. Only the bounty with index 0 is met.
    for (int i = 0; i < 30 * (1 - page); ++i) {
      bounties.push_back(
          {fmt::format("Bounty {}", i), {MakeItem(ItemType::Coin, 5), MakeItem(ItemType::Gem, 1)}, i == 0});
    }
    list->Show<BountyRow>(bounties, [](BountyRow& row, const Bounty& bounty) { row.SetData(bounty); });
  }

 private:
  Ref<Tabs> tabs;
  Ref<PageList> list;
  Ref<UITimeRemain> time;
  Ref<BaseButton> reroll;
  FIELDS(ScreenBounties, tabs, list, time, reroll)
};

REGISTER_COMPONENT(BountyRow)
REGISTER_COMPONENT(ScreenBounties)

class PagePartsTest : public WindowTest {
 protected:
  PagePartsTest() {
    AddTemplate("BountyRow", R"({
      "style": "entry", "BountyRow": {"text": "Text", "rewards": "Rewards"},
      "children": {
        "Text": {"style": "text left", "grow": 1},
        "Rewards": {"base": "UIListBaseItem", "size": [208, 96], "UIListBaseItem": {"slotSize": 96}}
      }})");
    // The tabs' order in Rail gives their page numbers: Daily is 0 and Weekly is 1. PageList also
    // names the text to show when there are no rows.
    AddTemplate("ScreenBounties", R"({
      "style": "page.low",
      "ScreenBounties": {"tabs": "Rail", "list": "List", "time": "Time", "reroll": "Reroll"},
      "children": {
        "Rail": {"style": "rail", "children": {
          "Daily": {"style": "rail.tab", "key": "quests_windows/daily", "icon": "icon:scroll-unfurled"},
          "Weekly": {"style": "rail.tab", "key": "quests_windows/weekly", "icon": "icon:stars-stack"}
        }},
        "Time": {"style": "countdown", "anchor": "top", "at": [0, -40], "UITimeRemain": {"timeLbMesPro": "Label"}},
        "List": {
          "style": "list.page", "margin": [304, 140, 40, 180], "RecyclingList": {"spacing": 14},
          "PageList": {"cellTemplate": "BountyRow", "cellViewSize": 122, "empty": "Empty"}
        },
        "Empty": {"style": "text.large", "key": "quests_windows/no_quests", "size": [900, 60]},
        "Reroll": {"style": "button.gold price game", "anchor": "bottom-right", "at": [-40, 40], "size": [400, 116], "key": "common/ok"}
      }})");
    // Both templates must be registered before this, since the screen builds its rows from
    // BountyRow while it opens.
    Await(windows->LoadScreenAsync("ScreenBounties"));
    Settle();
  }

  void Press(Control control) {
    InputFeed::Press(control);
    // One step passes with the control held down; releasing it at once could hide the press from
    // code that looks once per frame.
    Step();
    InputFeed::Release(control);
    Settle();
  }
  std::string TextOf(std::string_view part) const { return UiInspect::TextOf(*Part("ScreenBounties", part)); }
};

TEST_F(PagePartsTest, APageIsBoundInAFewLines) {
  // The text follows the order of the children: the row's name, then 5 coins and 1 gem.
  EXPECT_THAT(TextOf("List"), testing::StartsWith("Bounty 0 5 1 Bounty 1 5 1"));
  EXPECT_THAT(TextOf("Time"), testing::HasSubstr("1h"));
  EXPECT_THAT(TextOf("Reroll"), testing::HasSubstr("20"));
  const Ref<SceneObject> row = Part("ScreenBounties", "BountyRow");
  EXPECT_TRUE(row->GetTransform().Find("Ready")->Owner().IsActive());
  const auto slots = row->GetComponentsInChildren<UIBaseItem>();
  // Two slots of 96 need 192 of the 208 units the row gives them. Slots kept at a larger size
  // would overlap, which the comparison of their left edges reveals.
  const Rect first = slots.at(0)->GetRectTransform().ScreenRect(),
             second = slots.at(1)->GetRectTransform().ScreenRect();
  EXPECT_GE(second.x, first.x + first.width) << "the slots of a row have room in their smaller size";
  EXPECT_THAT(UiInspect::Overflows(), testing::IsEmpty());
}

TEST_F(PagePartsTest, ACoveredPageCatchesUpWithTheTime) {
  AddTemplate("Above", R"({"BaseMenu": {}})");
  Await(windows->LoadScreenAsync("Above"));
  // Ten minutes pass while the page is covered. One hour less 600 seconds is 50 minutes, and the
  // little time spent on opening and closing brings the display to 49.
  Run(600);
  Await(windows->ClosePopup(false));
  Settle();
  EXPECT_THAT(TextOf("Time"), testing::HasSubstr("49m:"));
}

TEST_F(PagePartsTest, TheTabsAreChangedByKeys) {
  EXPECT_FALSE(Part("ScreenBounties", "Empty")->IsActive());
  // Moves to the second tab, whose page has no bounties; the shoulder button goes back to the
  // first.
  Press(Control::E);
  EXPECT_TRUE(Part("ScreenBounties", "Empty")->IsActive());
  EXPECT_EQ(TextOf("List"), "");
  Press(Control::LeftShoulder);
  EXPECT_FALSE(Part("ScreenBounties", "Empty")->IsActive());
}

TEST_F(PagePartsTest, RowsAreKeptAndSamplesGo) {
  AddTemplate("Tray", R"({"row": 10, "children": {"Sample": {"style": "item"}}})");
  const Ref<Transform> tray = Instantiate("Tray", windows->GetTransform())->GetTransform();
  // The count grows and then shrinks, so rows have to be both added and put away. Only active
  // slots are counted inside the loop.
  for (const size_t count : {2, 3, 1}) {
    ShowRows<UIBaseItem>(tray, "UIBaseItem", ItemList(count, MakeItem(ItemType::Coin, 5)),
                         [](UIBaseItem& slot, const ItemPtr& item) { slot.SetData(item).Forget(); });
    Step(2);
    EXPECT_EQ(tray->GetComponentsInChildren<UIBaseItem>().size(), count);
  }
  // Three rows were needed at most, and the two spare ones are kept inactive. A fourth child would
  // mean that the Sample from the template had stayed.
  EXPECT_EQ(tray->ChildCount(), 3);
}

TEST_F(PagePartsTest, APressShowsAllRewardsAndTheNextClosesThem) {
  ItemList rewards(5, MakeItem(ItemType::Coin, 5));
  // The legendary piece comes last, behind five coins, so its name cannot be on view early in the
  // reveal.
  rewards.push_back(ItemState::CreateItem(40001, ItemRarity::Legendary));
  PopupUtility::ShowPopupReward(rewards);
  RunUntil([&] { return Open() == "ScreenBounties PopupRewardItem"; });
  // A quarter of a second in, the rewards are still appearing one by one. The press on Skip has to
  // bring out the rest without closing the popup.
  Run(0.25);
  EXPECT_EQ(UiInspect::TextOf(*Part("PopupRewardItem", "Name")), "");
  Click("PopupRewardItem", "Skip");
  EXPECT_NE(UiInspect::TextOf(*Part("PopupRewardItem", "Name")), "") << "a legendary piece shows its name";
  EXPECT_FALSE(Part("PopupRewardItem", "Skip")->IsActive());
  Click("PopupRewardItem", "Button (Tap to close)");
  EXPECT_EQ(Open(), "ScreenBounties");
}

}  // namespace
