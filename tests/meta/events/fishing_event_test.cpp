/*
 * Exercises the summer fishing event from the cast to the reward, along with its atlas, exchange
 * shop and seasons. The fixture grants 100 hooks, and a cast spends as many as the current bonus,
 * so 95 or 99 tells what was cast. Rule tests call the controller and read the record, while the
 * others play the two stages of a catch on screen: stopping the arrow, then keeping the zone on
 * the fish. Caught weight links the parts, as it earns rods, opens maps and unlocks offers.
 */
#include "domain/records/season_event_records.h"
#include "foundation/helpers/app_scope.h"
#include "meta/fishing/event_summer_controller.h"
#include "meta/fishing/ui_reel_it_in.h"
#include "platform/core/scope.h"
#include "platform/input/input.h"
#include "platform/playtest/showing.h"
#include "platform/scene/scenes.h"
#include "server/title/server_manager.h"
#include "support/app_test.h"

namespace {

class FishingEventTest : public AppTest {
 protected:
  FishingEventTest() {
    BootToMenu();
    OpenEveryFeature();
    Root().Initialize(true);
    SetHeld(ItemType::Hook, 100);
  }

  static EventSummerController& Event() { return *Global<AppScope>().scope->Resolve<EventSummerController>(); }
  static EventSummerRoammingData& Record() { return *Player().EventSummerRoammingData; }
  // Steps through the bonuses until five hooks are set, so the loop relies on 5 being among the
  // values NextBonus reaches.
  static void CastFiveHooks() {
    while (Event().Bonus() != 5) Event().NextBonus();
  }
  void Open() {
    Event().ClickButtonOpenScreenEvent().Forget();
    Play("wait-for ScreenEventSummer \n wait 1");
  }
  /// Shows a catch of so many kinds of fish, the first of them twice.
  void ShowCatch(int kinds) {
    // The first fish is entered here at 2.5 and again in the loop at 1, which lets a test see
    // which weight is shown for a repeated kind.
    std::vector<FishData> fishes{{MakeItem(ItemType::Fish, 1), 2.5f}};
    for (int kind = 0; kind < kinds; ++kind) fishes.push_back({MakeItem(ItemType::Fish, 1, kind), 1});
    OpenPopup("PopupEventSummerRewardItem", {ItemList(), fishes});
  }
};

TEST_F(FishingEventTest, ACatchOfFiveHooksPaysFiveFishAndTheRarestCarryPearls) {
  CastFiveHooks();
  // Puts all the weight of the first tier on the third rarity, which makes the random catch
  // predictable.
  Event().Config->gachaTiers[0].rarity = {0, 0, 1};
  Event().DoCatchFish(true, 0);
  const int dragonbeard = static_cast<int>(FishType::DragonBeardFish);
  EXPECT_EQ(Held(ItemType::Fish, dragonbeard), 5);
  EXPECT_EQ(Held(ItemType::ExcahngeGoldShop), 5);
  EXPECT_GE(Held(ItemType::ExchangeFishShop), 5 * 40);
  // The weight of each fish varies, so only the minimum for five is checked, 56 in all.
  EXPECT_GE(Record().totalWeightFish, 5 * 0.7f * 16);
  // Five fish of one kind enter the list of discovered fish once.
  EXPECT_EQ(Record().fishesUnlocked, std::vector{FishType::DragonBeardFish});
}

TEST_F(FishingEventTest, TheSeasonsWeightEarnsOneRodAtATimeAndTheBestWater) {
  Event().AddWeight(69.97f);
  EXPECT_EQ(Event().GetWeightNextMap(), 70);
  // The shown value is cut and not rounded, because 69.97 is still short of the 70 that the next
  // map needs.
  EXPECT_FLOAT_EQ(Event().ShownCatch(70), 69.9f) << "70.0 would look like enough";
  EXPECT_FALSE(Event().CanSelectMap(1));
  // The total is now 569.97, enough for more than one rod, yet a single catch raises the rod by
  // one step. The next catch, of only 1, brings the following one.
  Event().AddWeight(500);
  EXPECT_EQ(Record().rarityRod, RarityRodType::Epic);
  EXPECT_EQ(Event().MapId, 3);
  // Goes back to the first map by hand, to show that earning a rod selects the best map again.
  Event().MapId = 0;
  Event().AddWeight(1);
  EXPECT_EQ(Record().rarityRod, RarityRodType::Legendary);
  EXPECT_EQ(Event().MapId, 3);
  EXPECT_EQ(Event().GetWeightNextMap(), 400);
}

TEST_F(FishingEventTest, ANewSeasonLeavesNothingButTheRod) {
  Event().AddWeight(250);
  Record().fishesUnlocked = {FishType::Snail};
  Event().GetExchangeItem(0)->Buy(10);
  BaseServerData& season = *ServerManager::Instance()->eventSummer.ServerData;
  // A shifted start date alone does not begin a new season here; the season number does.
  season.StartDate = season.StartDate.AddSeconds(1);
  Event().CheckAndResetEvent();
  EXPECT_EQ(Record().totalWeightFish, 250) << "it is still the same season";
  season.SeasonId += 1;
  Event().CheckAndResetEvent();
  EXPECT_EQ(Record().totalWeightFish, 0);
  EXPECT_TRUE(Record().fishesUnlocked.empty());
  EXPECT_EQ(Event().MapId, 0);
  EXPECT_TRUE(Event().GetExchangeItem(0)->CanBuy());
  // The rod is the one thing carried over, although the weight that earned it is back at zero.
  EXPECT_EQ(Record().rarityRod, RarityRodType::Epic);
}

// The skip is 100 seconds longer than twelve hours, so from a start at noon it passes midnight.
// The open popup must then move from 1 of 3 to 2 of 3 without being reopened.
TEST_F(FishingEventTest, ADayThatBeginsWhileTheQuestsAreOpenCountsThere) {
  Open();
  Play(
      "tap Quest \n tap Claim \n wait-for PopupRewardItem \n wait 2 \n back \n wait 1 \n expect PopupEventSummerQuest "
      "1/3 \n skip-time 43300 \n wait 1 \n expect PopupEventSummerQuest 2/3");
}

TEST_F(FishingEventTest, ACompleteGuidePaysOnceAndOpensWhereItWasLeft) {
  for (const int fish : {3, 4, 5, 14}) Record().fishesUnlocked.push_back(static_cast<FishType>(fish));
  // Four of the map's fish are not enough; the two added next complete its page and make the claim
  // available.
  EXPECT_FALSE(Event().CanShowNotiAtlas());
  for (const int fish : {15, 21}) Record().fishesUnlocked.push_back(static_cast<FishType>(fish));
  const int64_t gems = Held(ItemType::Gem), due = Event().Config->maps.at(1).reward.Quantity;
  Open();
  Play(
      "tap Atlas \n wait-for PopupEventSummerAtlas \n expect Lock \n tap Tabs/1 \n tap Claim \n wait-for "
      "PopupRewardItem");
  EXPECT_EQ(Held(ItemType::Gem), gems + due);
  // A direct second claim checks the rule in the controller, independent of whether the button is
  // still shown.
  Event().ClaimAtlas(1);
  EXPECT_EQ(Held(ItemType::Gem), gems + due);
  Play("wait 2 \n back \n wait 1 \n back \n wait 1 \n tap Atlas \n wait-for PopupEventSummerAtlas");
  // The atlas remembers the page last viewed, so it reopens on the second tab.
  EXPECT_EQ(Event().AtlasMapId, 1);
  Play("expect Tabs/1/On");
}

TEST_F(FishingEventTest, AnOfferIsShutUntilTheCatchIsHeavyEnough) {
  SetHeld(ItemType::ExchangeFishShop, 1000);
  Open();
  Play("tap ExchangeShop \n wait-for PopupEventSummerExchangeShop");
  Play("expect UIListEventSummerExchangeShopItem event_game/open_from_the_start \n drag List 0 200 \n wait 1");
  // There is plenty of currency at this point, so the refusal comes from the missing weight. The
  // open offer further up the list then costs 30, leaving 970.
  Play("tap UIListEventSummerExchangeShopItem#2/Exchange \n expect Toasts event_game/unlock_exchange_shop");
  EXPECT_EQ(Held(ItemType::ExchangeFishShop), 1000);
  Play("drag List 0 -300 \n wait 3 \n tap Exchange \n wait-for Yes \n wait 1 \n tap Yes \n wait 1");
  EXPECT_EQ(Held(ItemType::ExchangeFishShop), 970);
}

TEST_F(FishingEventTest, TheArrowsPlaceDecidesTheTier) {
  Open();
  const Ref<UIReelItIn> stage = Scenes::FindComponents<UIReelItIn>(Inactive::Include).at(0);
  const Ref<Transform> arrow = stage->GetTransform().FindDescendant("Arrow");
  const Ref<Transform> zone = stage->GetTransform().FindDescendant("Epic");
  std::set<int> tiers;
  // Drops the screen's own handler so that the stops below only report their tier and do not start
  // a catch.
  stage->OnComplete = {};
  stage->OnComplete.Subscribe([&](int tier) { tiers.insert(tier); });
  // Offsets are in units of 90 from the zone's centre. The first lies near the middle, and the
  // other two fall on either side of the next limit: 1.74 units away still gives tier 1 at best,
  // 1.76 only tier 2.
  for (const auto& [units, best] : {std::pair(0.49f, 0), std::pair(-1.74f, 1), std::pair(1.76f, 2)}) {
    tiers.clear();
    // The result is drawn between the best tier and the one after it, so many stops are needed to
    // see both.
    for (int i = 0; i < 100; ++i) {
      stage->Play();
      arrow->SetLocalPosition(zone->LocalPosition() + Vec3(units * 90, 0, 0));
      EXPECT_TRUE(stage->Stop());
    }
    EXPECT_EQ(tiers, (std::set{best, best + 1}));
  }
  // The stage has already been stopped, so another stop is refused.
  EXPECT_FALSE(stage->Stop());
}

TEST_F(FishingEventTest, AStageThatRunsOutLeavesTheHooksBroken) {
  CastFiveHooks();
  Open();
  Play("tap PlayReelItIn \n wait 1");
  // The minute without focus must not run the stage down: just after the focus returns no hook is
  // broken yet. Only when the remaining time has passed do all five come back as broken hooks.
  engine->SetFocused(false);
  Play("wait 60");
  engine->SetFocused(true);
  Play("wait 0.9");
  EXPECT_EQ(Held(ItemType::Hook), 95);
  EXPECT_EQ(Held(ItemType::BrokenHook), 0);
  Play("wait-for PopupRewardItem");
  EXPECT_EQ(Held(ItemType::BrokenHook), 5);
}

TEST_F(FishingEventTest, AFishIsLandedWithOneKey) {
  CastFiveHooks();
  Open();
  Play("tap PlayReelItIn \n wait 0.3 \n hold space 0 \n hold space 0 \n wait 1.1");
  const Ref<Transform> fish = Showing::Find("CatchFish/Fish").at(0)->GetTransform();
  const Ref<Transform> zone = Showing::Find("CatchFish/CatchZoneBG").at(0)->GetTransform();
  // Steers on each step by holding Space while the fish is left of the zone and releasing it
  // otherwise. A caught weight above zero marks the landing, and the run gives up at the limit of
  // 8.
  const bool isLanded = playtest->RunUntil(
      [&] {
        const bool isLeft = fish->LocalPosition().x < zone->LocalPosition().x;
        InputFeed::SetControl(Control::Space, isLeft ? 1 : 0);
        return Record().totalWeightFish > 0;
      },
      8);
  EXPECT_TRUE(isLanded);
  Play("wait-for PopupEventSummerRewardItem");
  EXPECT_EQ(Held(ItemType::Hook), 95);
  EXPECT_EQ(Held(ItemType::BrokenHook), 0);
}

TEST_F(FishingEventTest, ACastThatIsLeftIsLostAndTheNextCanBegin) {
  Open();
  // Leaves after the arrow has stopped but before the catch is decided. The hook stays spent with
  // no broken one in return, and no leftover state may block the next cast.
  Play("tap PlayReelItIn \n wait 0.3 \n tap StopReelItIn \n wait 0.3 \n back \n wait 10");
  EXPECT_EQ(Held(ItemType::Hook), 99);
  EXPECT_EQ(Held(ItemType::BrokenHook), 0);
  Open();
  Play("tap PlayReelItIn");
  EXPECT_EQ(Held(ItemType::Hook), 98);
}

TEST_F(FishingEventTest, MoreThanTwoKindsOfFishShowInAList) {
  ShowCatch(2);
  // The kind caught twice shows 2.5, its heavier fish, and not the sum of 3.5.
  Play("expect FishRewards/1 2.5 \n expect FishRewards/2 \n wait 2 \n back \n wait 1");
  ShowCatch(3);
  Play("expect ScrollRect 2.5");
}

}  // namespace
