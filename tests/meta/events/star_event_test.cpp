/*
 * Plays the star event through its milestones, exchange shop, quests, packs and announcements. The
 * cases mix taps on the real windows with direct calls on the controllers, and both change the
 * same player record and held amounts. Currencies are stored under the ID of the season that runs,
 * so the helpers ask for the controller anew, while cases that outlive a season hold on to the old
 * one. Clock jumps, config edits and restarts supply the edge cases, such as midnight and the end
 * of a week.
 */
#include "app/main_menu/main_menu.h"
#include "config/core/config_utils.h"
#include "config/core/localize_utils.h"
#include "config/live_events/star_table.h"
#include "config/shop/shop_table.h"
#include "domain/records/account_record.h"
#include "domain/records/event_star_record.h"
#include "domain/records/item_select_record.h"
#include "domain/rewards/reward_lists.h"
#include "domain/time/time_manager.h"
#include "meta/gacha/gacha_handler_factory.h"
#include "meta/live_events/exchange_item.h"
#include "meta/shop/iap_controller.h"
#include "meta/star_event/event_star_controller.h"
#include "meta/star_event/event_star_pack.h"
#include "platform/core/scope.h"
#include "platform/text/format.h"
#include "platform/ui/inspect.h"
#include "server/title/server_manager.h"
#include "support/app_test.h"
#include "ui/framework/ads/ads_placement.h"
#include "ui/framework/features/ui_button_feature.h"
#include "ui/framework/navigation/screen_navigator.h"

namespace {

constexpr int kWeek = 7 * 86400;

class StarEventTest : public AppTest {
 protected:
  StarEventTest() {
    BootToMenu();
    OpenEveryFeature();
    Root().Initialize(true);
  }

  // Looks up the running season on each call, so its answer changes once a season ends. The
  // helpers below dereference it without a check and therefore need an event that is open.
  static std::shared_ptr<EventStarController> Event() { return Root().EventStar->IsInEvent(); }
  static EventStarRoammingData& Record() { return *Player().EventStarRoammingData; }
  /// The currencies of the event that runs.
  static int64_t Earned(ItemType type) { return Held(type, Event()->ID()); }
  static void SetEarned(ItemType type, int64_t count) { SetHeld(type, count, Event()->ID()); }

  /// Three milestones, at 100, 200 and 300.
  static EventStarMainQuestController& ShortLadder() {
    // Edits the loaded config for the running ID in place. Init has to follow, since the quests
    // are built from it. The reference that is returned belongs to the current controller and
    // lives no longer than that.
    auto& ladder = ConfigUtils::GetDatabase<EventStarScriptableObject>()->MainQuest.at(Event()->ID()).Configs;
    ladder.resize(3);
    for (int i = 0; i < 3; ++i) ladder[i].Milestone = 100 * (i + 1);
    Event()->Init();
    return Event()->MainQuest;
  }
  static std::vector<int> Order(const EventStarMainQuestController& quests) {
    std::vector<int> order;
    for (const auto& quest : quests.MainQuests) order.push_back(quest->Index);
    return order;
  }

  static EventStarPackRuntime& Pack(RewardType payment) {
    const auto& packs = Event()->Packs;
    return **std::ranges::find(packs, payment, [](const auto& pack) { return pack->Config.rewardType; });
  }
  // Goes back up to 20 times until the star announcement is on top. If it does not turn up, the
  // method returns silently, and it is left to the caller's next step to notice.
  void CloseOtherAnnouncements() {
    for (int popup = 0; popup < 20; ++popup) {
      const Ref<ModalWindow> open = ScreenNavigator::GetPopupLast();
      if (open && open->Key() == "PopupOpenEventStar") return;
      Play("back \n wait 2");
    }
  }
  void Open(const char* popup) { OpenPopup(popup, {EventStarDataSource{Event()}}); }
};

// Stardust is taken off only when a round gives way to the next. With 350 held and milestones at
// 100, 200 and 300, claiming all three takes 300 and leaves 50. The stored round counts from 0
// while the screen counts from 1, so 1 in the record reads 2/3.
TEST_F(StarEventTest, ThreeRoundsOfMilestonesCanBeClaimedAndEachKeepsTheStardustAboveTheHighest) {
  EventStarMainQuestController& quests = ShortLadder();
  SetEarned(ItemType::EventStarShard, 350);
  OpenScreen("ScreenEventStar", {EventStarDataSource{Event()}});
  Play("wait 1 \n expect MainQuest 1/3 \n tap CanClaim/Claim");
  Play("wait-for PopupRewardItem \n wait 2 \n back \n wait-gone PopupRewardItem \n tap ClaimAll");
  Play("wait-for PopupRewardItem \n wait 2 \n back \n wait-gone PopupRewardItem \n expect MainQuest 2/3");
  EXPECT_EQ(Earned(ItemType::EventStarShard), 50);
  EXPECT_EQ(Event()->UserData().CurrentLoopMainQuests, 1);
  EXPECT_FALSE(quests.CanClaimMainQuest());
  quests.ClaimAll([] { FAIL() << "There was nothing to claim"; });

  // One by one, from the last: the final claim begins the third round.
  SetEarned(ItemType::EventStarShard, 300);
  // A claim reorders the list, so each quest is searched anew by its index.
  for (const int index : {2, 1, 0}) {
    const auto& all = quests.MainQuests;
    (*std::ranges::find(all, index, [](const auto& quest) { return quest->Index; }))->Claim(false);
  }
  EXPECT_EQ(Event()->UserData().CurrentLoopMainQuests, 2);
  EXPECT_EQ(Earned(ItemType::EventStarShard), 0);

  // The third round is the last: its milestones are claimed, but no round follows, so the 1000
  // stay whole and the round stays at 2.
  SetEarned(ItemType::EventStarShard, 1000);
  quests.ClaimAll({});
  EXPECT_EQ(Earned(ItemType::EventStarShard), 1000);
  EXPECT_FALSE(quests.CanClaimMainQuest());
  EXPECT_EQ(Event()->UserData().CurrentLoopMainQuests, 2);
}

// Of 250, milestones 0 and 1 are reached. Once 0 is claimed, 1 leads because it can be claimed, 2
// follows because it is still out of reach, and 0 sinks to the end.
TEST_F(StarEventTest, MilestonesToClaimComeFirstAndThoseClaimedLast) {
  EventStarMainQuestController& quests = ShortLadder();
  SetEarned(ItemType::EventStarShard, 250);
  quests.MainQuests.front()->Claim(false);
  EXPECT_EQ(Order(quests), std::vector({1, 2, 0}));
  EXPECT_EQ(quests.MainQuests[1]->GetProgressText(), "250/300");
  EXPECT_EQ(quests.MainQuests[1]->GetDescription(),
            LocalizeUtils::GetLocalizeQuest("eventstar_main_quest_desc",
                                            {300, LocalizeUtils::GetLocalize("item/event_star_shard")}));

  // A season without milestones has no highest one to subtract, so Init must leave the list empty
  // and the 250 alone.
  ConfigUtils::GetDatabase<EventStarScriptableObject>()->MainQuest.clear();
  Event()->Init();
  EXPECT_TRUE(quests.MainQuests.empty());
  EXPECT_EQ(Earned(ItemType::EventStarShard), 250);
}

TEST_F(StarEventTest, AnExchangeInOneTierOpensTheNextAndBringsTheBonusEachTime) {
  SetEarned(ItemType::EventStarToken, 100);
  const int64_t gems = Held(ItemType::Gem);
  Open("PopupEventStarExchangeShop");
  Play("tap Tabs/2 \n wait 0.5 \n tap Exchange");  // refused: it is locked
  Play("wait 1 \n expect Toasts common/event_exchange_need_buy_last_tier 1 \n tap Tabs/1 \n wait 0.5");
  EXPECT_FALSE(Event()->Exchanges.GetTier(1)->IsUnlock());

  Play("tap Exchange \n wait-for PopupExchangeItem \n wait 1");
  // The count ends at 2 after these taps, which the sums below rely on: the price and the gem
  // bonus both count twice, and the limit shown is 8 of 10.
  Play("tap PopupExchangeItem/More \n tap PopupExchangeItem/More \n tap PopupExchangeItem/Exchange");
  Play("wait-for PopupRewardItem \n wait 2 \n back \n wait 1");
  const ExchangeItemController& offer = *Event()->Exchanges.GetTier(0)->Exchanges.front();
  EXPECT_EQ(Earned(ItemType::EventStarToken), 100 - 2 * offer.Spents->Quantity);
  EXPECT_EQ(Held(ItemType::Gem), gems + 2 * offer.AdditionRewards.front()->Quantity);
  EXPECT_TRUE(Event()->Exchanges.GetTier(1)->IsUnlock());
  EXPECT_FALSE(Event()->Exchanges.GetTier(2)->IsUnlock());
  EXPECT_TRUE(Event()->Exchanges.CanExchange(1));
  EXPECT_FALSE(Event()->Exchanges.CanExchange(2));
  EXPECT_FALSE(Event()->Exchanges.CanExchange(7));
  Play("expect PopupEventStarExchangeShop shop/event_limit 8 10");
}

TEST_F(StarEventTest, AnEndedSeasonPaysNoMilestoneAgainAndMakesWayForTheNext) {
  EventStarMainQuestController& quests = ShortLadder();
  SetEarned(ItemType::EventStarShard, 350);
  const auto season = Event();
  quests.MainQuests.front()->Claim(false);
  OpenScreen("ScreenEventStar", {EventStarDataSource{season}});
  Play(Format("skip-time {0} \n wait-gone ScreenEventStar", season->TimeRemain()));
  ASSERT_NE(Event()->ID(), season->ID()) << "The next follows without a restart";
  // The clock was wrong.
  TimeManager::Instance().AddTimeServer(-kWeek);
  Root().EventStar->ReInit();
  ASSERT_EQ(Event()->ID(), season->ID());
  // The claim must have outlasted the change of season and the clock's return by a week. Claimed
  // milestones sort last, so the one claimed above is at the back.
  EXPECT_TRUE(Event()->MainQuest.MainQuests.back()->IsClaimed());
}

TEST_F(StarEventTest, TheQuestsBeginAnewAtMidnightEvenWhileTheyShow) {
  Open("PopupEventStarTask");
  // The last wait makes sure that no claim button is left, so the tap after midnight can only hit
  // a quest that has begun anew.
  Play("tap Claim \n wait-for PopupRewardItem \n wait 2 \n back \n wait-gone PopupRewardItem \n wait-gone Claim");
  const int64_t first = Earned(ItemType::EventStarToken);
  EXPECT_GT(first, 0);
  Play(Format("skip-time {0} \n wait 3 \n tap Claim", TimeManager::Instance().TimeRemainOfDaySeconds()));
  EXPECT_EQ(Earned(ItemType::EventStarToken), 2 * first);
}

TEST_F(StarEventTest, PointsFromBeforeTheEventOpenedCountOnTheSameDay) {
  SetHeld(ItemType::DailyQuestPoint, 100);
  Open("PopupEventStarTask");
  // The 100 points exceed the goal of 80 and are shown capped at it.
  Play("expect ListQuest (80/80)");
}

TEST_F(StarEventTest, APackComesBackWhenItsDaysAreOver) {
  EventStarPackRuntime& gift = Pack(RewardType::Free);
  gift.BuyFree();
  EXPECT_EQ(Earned(ItemType::EventStarToken), 1);
  EXPECT_FALSE(gift.CanBuy());
  // One second more than the day has left, so moving the clock by exactly this much lands in the
  // next day.
  EXPECT_EQ(gift.GetTimeRemainBundle(), TimeManager::Instance().TimeRemainOfDaySeconds() + 1);
  gift.BuyFree();
  EXPECT_EQ(Earned(ItemType::EventStarToken), 1);
  TimeManager::Instance().AddTimeServer(gift.GetTimeRemainBundle());
  EXPECT_TRUE(gift.CanBuy());
}

TEST_F(StarEventTest, AnAdPaysItsPackWithTheRewardThatThePlayerPickedAndStardust) {
  EventStarPackRuntime& pack = Pack(RewardType::Ads);
  const auto choice = MakeItem(ItemType::Coin, 77);
  // The config is const to its users; the cast lets the pack be cut down to one reward. Assigning
  // {} clears the old reward's other fields before the type is set.
  auto& rewards = const_cast<EventBundleConfig&>(pack.Config).rewards;
  rewards.resize(1);
  rewards[0] = {};
  rewards[0].itemType = ItemType::ItemSelect;
  // The choice is filed under the pack's source, its bundle and slot 0, which has to match the
  // place of the reward in the list.
  Player().ItemSelectRoamingData->SetItem(Utils::GetKeyItemSelect(pack.RewardSource(), pack.Config.bundleId, 0),
                                          choice);
  SetHeld(ItemType::SkipAds, 1);
  const int64_t coins = Held(ItemType::Coin);

  Open("PopupEventStarPack");
  Play("tap PopupEventStarPack/Ads \n wait 2");
  EXPECT_EQ(Held(ItemType::Coin), coins + 77);
  EXPECT_EQ(Earned(ItemType::EventStarShard), 2);
  EXPECT_EQ(Event()->UserData().GetBundleUserData(pack.Config.bundleId).value, 1);
}

TEST_F(StarEventTest, AnAdThatOutlastsMidnightTakesNoneOfTheNewDays) {
  EventStarPackRuntime& pack = Pack(RewardType::Ads);
  Open("PopupEventStarPack");
  Play("tap PopupEventStarPack/Ads \n wait-for AdCard/Claim");
  Play(Format("skip-time {0} \n wait 3 \n tap AdCard/Claim \n wait 2",
              TimeManager::Instance().TimeRemainOfDaySeconds()));
  EXPECT_EQ(Earned(ItemType::EventStarShard), 2);
  // The ad began before midnight: its 2 stardust are paid, but the purchase is not counted against
  // the day that has just begun.
  EXPECT_EQ(Event()->UserData().GetBundleUserData(pack.Config.bundleId).value, 0);
}

TEST_F(StarEventTest, APacksDailyLimitBeginsAnewWhileThePacksAreOpen) {
  Pack(RewardType::IAP).BuyBundle();
  Open("PopupEventStarPack");
  const auto reads = [] { return UiInspect::TextOf(ScreenNavigator::GetPopupLast()->Owner()); };
  EXPECT_THAT(reads(), testing::HasSubstr("2/3"));
  Play(Format("skip-time {0} \n wait 2", TimeManager::Instance().TimeRemainOfDaySeconds()));
  EXPECT_THAT(reads(), testing::Not(testing::HasSubstr("2/3")));
}

TEST_F(StarEventTest, ASummonPaysStardustOnlyWhileTheEventIsOpen) {
  const auto open = [] { Root().gachaFactory->GetGacha(GachaBoxType::Rune)->GetItems({}); };
  OpenScreen("ScreenEventStar", {EventStarDataSource{Event()}});
  OpenScreen("ScreenShop", {});
  open();
  const int64_t paid = Earned(ItemType::EventStarShard);
  EXPECT_GT(paid, 0);
  Play(Format("wait 1 \n back \n wait-gone ScreenShop \n expect MainQuest {0}/", paid));
  // Held on to because no event runs once the seasons are switched off. Earned would dereference
  // Event(), so the last check uses this ID with Held instead.
  const auto running = Event();
  for (EventStarConfig& season : *ServerManager::Instance()->EventStar.GetData()) season.IsActive = false;
  open();
  EXPECT_FALSE(Root().RunningStarEventId());
  EXPECT_EQ(Held(ItemType::EventStarShard, running->ID()), paid);
}

TEST_F(StarEventTest, ANewSeasonBeginsAnewButGoesOnCountingTheDays) {
  SetEarned(ItemType::EventStarShard, 30);
  SetEarned(ItemType::EventStarToken, 30);
  // 30 stardust reach at least the first milestone here, and a claimed one sorts last, hence the
  // looks at back() below.
  Event()->MainQuest.ClaimAll({});
  Event()->UserData().UnlockExchangeTier(1);
  const int days = Event()->UserData().amountDailyLogin;

  Root().Initialize(true);  // as after a restart
  EXPECT_TRUE(Event()->UserData().GetExchangeUserData(1).IsUnlock);
  EXPECT_TRUE(Event()->MainQuest.MainQuests.back()->IsClaimed());

  // A new season number is what resets the record. The restart above, with the number unchanged,
  // must keep it.
  for (EventStarConfig& season : *ServerManager::Instance()->EventStar.GetData()) season.SeasonId += 100;
  Root().Initialize(true);
  EXPECT_EQ(Earned(ItemType::EventStarShard), 0);
  EXPECT_EQ(Earned(ItemType::EventStarToken), 0);
  EXPECT_FALSE(Event()->UserData().GetExchangeUserData(1).IsUnlock);
  EXPECT_FALSE(Event()->MainQuest.MainQuests.back()->IsClaimed());
  EXPECT_EQ(Event()->UserData().amountDailyLogin, days);
}

TEST_F(StarEventTest, EachWeekBringsAnotherKindWithItsOwnTokensAndAnnouncesItOnceADay) {
  Player().AccountRoamingData.Update([](AccountRoamingData& account) { account.level = account.LastLevel = 30; });
  std::set<int> kinds;
  for (int week = 0; week < 4; ++week) {
    const int kind = Event()->ID();
    kinds.insert(kind);
    for (const auto& [payment, source] : {std::pair(RewardType::Free, "gift"), std::pair(RewardType::Ads, "ad")}) {
      EXPECT_EQ(Pack(payment).Rewards().front()->DbKey, kind) << source;
    }
    EXPECT_EQ(Event()->MainQuest.MainQuests.size(), 6);
    EXPECT_EQ(Event()->Exchanges.TierExchanges.size(), 3);
    Play(Format("restart {0} \n wait-for MainMenu \n wait-gone TapToPlay \n wait 3", kWeek));
    CloseOtherAnnouncements();
    // Opening the event from its announcement and going home again gives the popup a second chance
    // to appear on the same day, which it must not take.
    Play("tap GoNow \n wait-for ScreenEventStar \n wait 1 \n go-home \n wait 3");
    const Ref<ModalWindow> open = ScreenNavigator::GetPopupLast();
    EXPECT_FALSE(open && open->Key() == "PopupOpenEventStar") << "It comes only once a day";
  }
  EXPECT_EQ(kinds.size(), 4);
}

using NewStarEventTest = AppTest;

// Runs without the fixture above, so the star feature is unlocked by hand. The button is tapped
// right after it is made to appear, with no wait in between.
TEST_F(NewStarEventTest, ItsButtonOpensTheEventEvenWhileItsIconFliesIn) {
  BootToMenu();
  Player().FeatureUnlockRoamingData->UnlockFeature(EFeature::EventStar);
  const auto menu = ScreenNavigator::ContainerManager()->GetScreen<MainMenu>();
  menu->FindButtonFeature(EFeature::EventStar)->SetActiveParent(true, true);
  Play("tap StarButton \n wait-for ScreenEventStar");
}

}  // namespace
