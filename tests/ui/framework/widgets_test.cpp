/*
 * Runs the shared widgets inside a real window setup: countdowns, the currency bar, popups,
 * figures, claim effects, tabs and buttons. A test builds its widget from a template or by hand,
 * lets time pass with Run, Settle or Step, and then reads texts, active objects or the wallet.
 * Several tests start a second action while the first is still under way, because the widgets must
 * then keep only the newer one or keep the two apart.
 */
#include "domain/items/item_state.h"
#include "domain/records/currency_record.h"
#include "domain/records/hero_record.h"
#include "domain/rewards/rewards.h"
#include "domain/time/time_manager.h"
#include "platform/animation/figure_graphic.h"
#include "platform/ui/button.h"
#include "platform/ui/image.h"
#include "platform/ui/label.h"
#include "platform/ui/slider.h"
#include "support/window_test.h"
#include "ui/framework/buttons/buttons.h"
#include "ui/framework/currency/claim_effect.h"
#include "ui/framework/currency/currency_bar.h"
#include "ui/framework/figures/figure_widgets.h"
#include "ui/framework/figures/hero_figure.h"
#include "ui/framework/popup_utility.h"
#include "ui/framework/popups/popup_exchange_item.h"
#include "ui/framework/tabs/tab_manager.h"
#include "ui/framework/tabs/tab_system.h"
#include "ui/framework/widgets/small_widgets.h"
#include "ui/framework/widgets/time_remain.h"

namespace {

class WidgetsTest : public WindowTest {
 protected:
  template <class T>
  Ref<T> Make(std::string_view key) {
    return Instantiate<T>(key, windows->Find<ScreenContainer>()->GetTransform());
  }
  // This is the player's live record and not a copy, so what a test sets here is what the widgets
  // read and change.
  static CurrencyRoammingData& Wallet() { return *Player().CurrencyRoammingData; }
};

TEST_F(WidgetsTest, ACountdownStandsStillWhileHiddenAndNotifiesOnceASecondAfterZero) {
  const auto timer = Make<UITimeRemain>("UITimeRemain");
  std::string notices;
  // The callback starts a new countdown and replaces itself while it is being called. The timer
  // must keep both changes and not clear them when the call returns.
  timer->SetEndTimeCallback([&] {
    notices += "first ";
    timer->SetTimeRemain(1, TimeRemainFormatType::SS);
    timer->SetEndTimeCallback([&] { notices += "second"; });
  });
  timer->SetTimeRemain(65, "In {0}", TimeRemainFormatType::MMSS, "ff0000");
  Run(0.5);
  EXPECT_EQ(timer->GetComponent<Label>()->Text(), "In <color=#ff0000>01m:05s</color>");
  timer->Owner().SetActive(false);
  // None of these 30 seconds may count: the text has only gone from 65 to 64 when the timer shows
  // again.
  Run(30);
  timer->Owner().SetActive(true);
  Run(0.1);
  EXPECT_EQ(timer->GetComponent<Label>()->Text(), "In <color=#ff0000>01m:04s</color>");
  // This brings the text down to zero, which is not yet the end. The notice follows one second
  // later.
  Run(64);
  EXPECT_EQ(notices, "");
  Run(1);
  EXPECT_EQ(notices, "first ");
  Run(5);
  EXPECT_EQ(notices, "first second");
}

TEST_F(WidgetsTest, ACountdownKeepsStepWithTheDateAtALowFrameRate) {
  const auto timer = Make<UITimeRemain>("UITimeRemain");
  timer->SetTimeRemain(65, TimeRemainFormatType::MMSS);
  // At eight frames a second, a countdown that dropped the rest of a frame at each tick would fall
  // behind. After 30.5 seconds 30 whole ones have passed, which leaves 35.
  frameSeconds = 0.125;
  Run(30.5);
  EXPECT_EQ(timer->GetComponent<Label>()->Text(), "00m:35s");
}

TEST_F(WidgetsTest, TheBarGrantsTheEnergyThatIsDueAndFollowsTheBalances) {
  // One energy takes 540 seconds, so 2000 seconds grant 3 and use up 1620. The remaining 380 count
  // towards the next one, which is due in 540 - 380 = 160 seconds, or 2:40.
  const int64_t began = TimeManager::Instance().NowInSeconds() - 2000;
  Wallet().SetEnergy(10);
  Wallet().TimeCooldowEnergy = began;
  Make<UICurrency>("UICurrency");
  Run(0.2);
  EXPECT_EQ(Saved(Player().CurrencyRoammingData)["energy"], Json(13));
  EXPECT_EQ(Wallet().TimeCooldowEnergy, began + 1620);
  EXPECT_EQ(UiInspect::TextOf(*Part("UICurrency", "Time")), "2:40");

  // The grant is the difference to what the wallet already holds, so that the balance ends at
  // exactly 12345.
  Utils::AddRewards(MakeItem(ItemType::Coin, 12345 - Wallet().GetQuantityCurrency(ItemType::Coin)), "test",
                    {.showPopup = false});
  EXPECT_EQ(UiInspect::TextOf(*Part("UICurrency", "Coin")), "12.3K");
  // Two seconds more than the 160 that were left, so exactly one more energy arrives.
  Run(162);
  EXPECT_EQ(Wallet().Energy(), 14);
}

TEST_F(WidgetsTest, TheFirstEnergyCheckKeepsWhatLiesAboveTheMaximum) {
  // This is more than waiting would ever fill up, and the check must not cut it down to the
  // maximum.
  Wallet().SetEnergy(45);
  Make<UICurrency>("UICurrency");
  Settle();
  EXPECT_EQ(Wallet().Energy(), 45);
}

TEST_F(WidgetsTest, AnExchangePaysAndGrantsByTheCount) {
  Wallet().SetCurrency(ItemType::Gem, 250);
  int bought = 0;
  // One exchange costs 20 gems and gives 3 rods, and at most 5 can be made at a time.
  const PopupExchangeDataSource terms{MakeItem(ItemType::Gem, 1),        MakeItem(ItemType::Rod, 3), 20, 5, "test",
                                      [&](int count) { bought = count; }};
  windows->LoadModalAsync("PopupExchangeItem", {terms}).Forget();
  Settle();
  // No count has been chosen yet. The popup refuses with a toast, stays open and takes no gems, as
  // the final balance confirms.
  Click("PopupExchangeItem", "Exchange");
  EXPECT_EQ(Open(), "PopupExchangeItem");
  EXPECT_NE(Toasts(), "");

  // The slider stops at the limit of 5, and one tap on Fewer makes it 4. That gives 4 * 3 = 12
  // rods for 4 * 20 = 80 gems, leaving 170 of 250.
  Part("PopupExchangeItem", "Slider")->GetComponent<Slider>()->SetValue(99);
  Step();
  Click("PopupExchangeItem", "Fewer");
  EXPECT_EQ(UiInspect::TextOf(*Part("PopupExchangeItem", "Rewards")), "12");
  Click("PopupExchangeItem", "Exchange");
  EXPECT_EQ(bought, 4);
  EXPECT_EQ(Wallet().GetQuantityCurrency(ItemType::Gem), 170);
  EXPECT_EQ(Wallet().GetQuantityCurrency(ItemType::Rod), 12);
}

TEST_F(WidgetsTest, TheBackKeyIsANoToAnOfferAndNothingToAConfirmation) {
  std::string answers;
  const auto yes = [&] { answers += "yes "; };
  const auto no = [&] { answers += "no "; };
  PopupUtility::ShowPopupYesNo("Offer", "", yes, no);
  Settle();
  Back();
  PopupUtility::ShowPopupConfirmYesNo("Sure?", "", yes, no);
  Settle();
  Back();
  // Back has added no second answer, and the confirmation is still open.
  EXPECT_EQ(answers + Open(), "no PopupConfirmYesNo");
  Click("PopupConfirmYesNo", "Yes");
  PopupUtility::ShowPopupGoNow("Go", yes);
  Settle();
  Click("PopupGoNow", "Yes");
  // The text ends after the answers because Open adds nothing: the popups have closed themselves.
  EXPECT_EQ(answers + Open(), "no yes yes ");
}

TEST_F(WidgetsTest, TwoQuickTapsOnPauseOpenOnePopup) {
  AddTemplate("PopupBasePause", R"({"BasePopup": {}})");
  const Ref<Button> button = Make<Button>("ButtonPause");
  Settle();
  button->Click();
  Run(0.3);
  button->Click();
  Settle();
  EXPECT_EQ(Open(), "PopupBasePause");
}

TEST_F(WidgetsTest, AFigureAreaBuildsOneFigureForEachStyle) {
  const auto area = Make<UIListSkeletonHero>("UIListSkeletonHero");
  area->SetData(3, ItemState::CreateItem(40004, ItemRarity::Common)).Forget();
  // This comes before the first hero has loaded. The later call must win, and the earlier one must
  // not leave a second figure behind.
  area->SetData(5).Forget();
  Settle();
  ASSERT_EQ(area->GetTransform().ChildCount(), 1);
  Figure& figure = area->GetComponentInChildren<FigureGraphic>()->figure;
  EXPECT_EQ(figure.GetSkin().name, "hero_5");
  EXPECT_EQ(figure.AnimationName(), "idle");
  // Showing the same figure again does not interrupt him.
  area->SetAnimation("appear", false);
  area->SetData(5).Forget();
  Settle();
  EXPECT_EQ(figure.AnimationName(), "appear");

  // The splash art needs both the area's permission and the player's choice. It gets a child of
  // its own, and the figure of the other style must no longer show beside it.
  area->IsSplashArtAvailable = true;
  Player().HeroRoammingData->selectDisplayType = SkeletonType::SplashArt;
  area->SetData(5).Forget();
  Settle();
  EXPECT_EQ(area->GetTransform().ChildCount(), 2);
  EXPECT_EQ(area->GetComponentsInChildren<FigureGraphic>().size(), 1u);
}

TEST_F(WidgetsTest, OverlappingClaimsShareNoIconAndLaterOnesReuseThem) {
  const auto effect = Make<UIEffectClaim>("UIEffectClaim");
  for (int round = 0; round < 2; ++round) {
    // Two plays of three icons overlap, so six are needed at once; with shared icons there would
    // be fewer. The second round must leave the count at six, which shows that finished icons are
    // used again.
    for (int play = 0; play < 2; ++play) effect->PlayEffect(Vec3(900, 700, 0), MakeItem(ItemType::Gem, 3), Vec3(0), 3);
    Run(2);
    EXPECT_EQ(effect->GetTransform().ChildCount(), 6);
    EXPECT_FALSE(effect->GetComponentInChildren<EffectClaimItem>());
  }
}

TEST_F(WidgetsTest, ARefusedTabIsHeardAndATabWithoutAPageShowsTheFirst) {
  AddTemplate("Tabs", R"({"UITabSystem": {}, "children": {"A": "UIButtonTab", "B": "UIButtonTab", "C": "UIButtonTab",
    "First": {"UIBaseTabContent": {}}, "Second": {"UIBaseTabContent": {}}}})");
  const auto tabs = Make<UITabSystem>("Tabs");
  int presses = 0;
  tabs->ActionTab.Subscribe([&] { ++presses; });
  // Only B is refused. Its press is still reported, but the page and its index stay as C left
  // them.
  tabs->ConditionTab = [](int index) { return index != 1; };
  Settle();
  Click("Tabs", "C");
  Click("Tabs", "B");
  EXPECT_EQ(presses, 2);
  // C has no page of its own, so the first page stands in and is told index 2, by which it can
  // know which tab was pressed.
  EXPECT_EQ(Part("Tabs", "First")->GetComponent<UIBaseTabContent>()->Index(), 2);
  EXPECT_FALSE(Part("Tabs", "Second")->IsActive());
}

// Fails in either of the two ways a page can: by throwing from the call itself, or by returning a
// finished result that holds the error. It becomes active first, so a test can see that the
// manager hides it again.
struct BrokenTab : TabContent {
  Task<TabOpenResult> Open() override {
    SetActive(true);
    if (works) return Completed(TabOpenResult());
    if (throws) throw std::runtime_error("offline");
    return Completed(TabOpenResult{std::make_exception_ptr(std::runtime_error("offline"))});
  }
  bool throws = false;
  bool works = false;
};

TEST_F(WidgetsTest, ATabThatFailsToOpenGivesWayToThePreviousOne) {
  const auto good = SceneObject::Create("Good", {}, false)->AddComponent<TabContent>();
  const auto broken = SceneObject::Create("Broken", {}, false)->AddComponent<BrokenTab>();
  const auto manager = SceneObject::Create("Manager")->AddComponent<TabManager>();
  manager->tabComponents = {{{}, good}, {{}, broken}};
  manager->Initialize();
  manager->Reload(0);
  // After each failure the good page must be back, which also makes it the previous page for the
  // next round.
  for (const bool throws : {false, true}) {
    broken->throws = throws;
    manager->OnClickTab(manager->tabComponents[1]);
    Settle();
    EXPECT_TRUE(good->Owner().IsActive());
    EXPECT_FALSE(broken->Owner().IsActive());
  }
  // Of two that fail, neither hands over to the other for ever.
  const auto other = SceneObject::Create("Other", {}, false)->AddComponent<BrokenTab>();
  // It has to open once to become the page that the manager falls back to. After that both fail,
  // one by throwing and one by its result, and Settle can only finish if the manager gives up.
  broken->works = true;
  manager->OnClickTab({{}, broken});
  broken->works = false;
  manager->OnClickTab({{}, other});
  Settle();
  EXPECT_FALSE(other->Owner().IsActive());
}

TEST_F(WidgetsTest, AButtonRestsAfterAClickAndIsRedOnlyWhenCoinsAloneAreShort) {
  AddTemplate("Buy", R"({"style": "button.gold game", "BaseButton": {"timeDelayClick": 1.5}})");
  const auto buy = Make<BaseButton>("Buy");
  int clicks = 0;
  buy->AddListener(buy.Get(), [&] { ++clicks; });
  // The clicks come at 1, 2 and 3 seconds. The second falls within the 1.5 seconds of rest and is
  // dropped, while the third comes 2 seconds after the first and counts.
  for (int second = 0; second < 3; ++second) {
    Run(1);
    buy->buttonClick->Click();
  }
  EXPECT_EQ(clicks, 2);

  // The wallet is taken to hold less than this of either currency, while a price of 0 can be paid
  // whatever it holds.
  const int64_t kTooMany = 1'000'000;
  for (const auto& [coins, gems, face] : {std::tuple<int64_t, int64_t, const char*>(kTooMany, 0, "ui/button_unpaid"),
                                          {kTooMany, kTooMany, "ui/button_grey"},
                                          {0, kTooMany, "ui/button_grey"},
                                          {0, 0, "ui/button_gold"}}) {
    buy->SetActiveButton(MakeItem(ItemType::Coin, coins), MakeItem(ItemType::Gem, gems));
    EXPECT_TRUE(buy->Background->sprite == Sprite::Get(face)) << coins << " coins, " << gems << " gems";
  }
}

TEST_F(WidgetsTest, ShowingAgainRestartsASequenceAndATimedHide) {
  AddTemplate("Cameo", R"({"FigureGraphic": {"rig": "rigs/healing_box"}, "UISkeleton": {"anims": ["appear", "idle"]},
                      "DisableAfter": {"timeDelayDisable": 2}})");
  const auto cameo = Make<FigureGraphic>("Cameo");
  Run(1);
  EXPECT_EQ(cameo->figure.AnimationName(), "idle");
  // Showing again must start both from the beginning. At the next check 2.5 seconds have passed
  // since the first showing but only 1.5 since this one, so the limit of 2 is not reached.
  cameo->Owner().SetActive(false);
  cameo->Owner().SetActive(true);
  EXPECT_EQ(cameo->figure.AnimationName(), "appear");
  Run(1.5);
  EXPECT_TRUE(cameo->Owner().IsActive());
  Run(1);
  EXPECT_FALSE(cameo->Owner().IsActive());
}

TEST_F(WidgetsTest, ANewLineUpOfEnemiesReplacesOneThatIsStillLoading) {
  AddTemplate("Enemies", R"({"UIListSkeletonEnemy": {}})");
  for (const std::string key : {"A", "B", "C"})
    AddTemplate("UISkeletonEnemy" + key, R"({"FigureGraphic": {"rig": "rigs/brute"}})");
  const auto enemies = Make<UIListSkeletonEnemy>("Enemies");
  enemies->SetData({"A"}).Forget();
  // The first line-up has not loaded yet. If it still arrived afterwards, there would be three
  // figures instead of two.
  enemies->SetData({"B", "C"}).Forget();
  Settle();
  const auto figures = enemies->GetComponentsInChildren<FigureGraphic>();
  ASSERT_EQ(figures.size(), 2u);
  EXPECT_TRUE(figures[0]->IsEnabled() && figures[1]->IsEnabled());
}

}  // namespace
