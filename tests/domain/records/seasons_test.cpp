/*
 * Checks records tied to days, seasons or purchases: events, passes, quest chests, login days,
 * packs and the saved periods behind them. The time cases turn the clock forwards and back and ask
 * again, so that progress must come from what was stored for a period rather than from the last
 * reading. Other cases reset, repair or reload a record and compare what is left with what should
 * carry over. References taken from Player() are fetched again after a relaunch.
 */
#include <gmock/gmock.h>

#include "config/passes/battle_pass_table.h"
#include "config/quests/quest_table.h"
#include "config/shop/shop_table.h"
#include "domain/records/account_record.h"
#include "domain/records/analytics_record.h"
#include "domain/records/battle_pass_record.h"
#include "domain/records/currency_record.h"
#include "domain/records/daily_login_record.h"
#include "domain/records/event_record.h"
#include "domain/records/event_star_record.h"
#include "domain/records/event_survival_record.h"
#include "domain/records/game_pass_record.h"
#include "domain/records/iap_record.h"
#include "domain/records/milestone_pass_records.h"
#include "domain/records/periods_record.h"
#include "domain/records/quest_chest_records.h"
#include "domain/records/season_event_records.h"
#include "domain/records/shop_record.h"
#include "domain/records/starter_pack_record.h"
#include "domain/time/time_manager.h"
#include "platform/core/clock.h"
#include "support/player_test.h"

namespace {

using SeasonsTest = PlayerTest;
using testing::ElementsAre;
using enum WorldDifficultyType;

/// Starts season 9 on a record with these fields, and gives those that then differ from a fresh record's.
template <class Record>
Json AfterNewSeason(std::string_view fields) {
  // The record is filled from one JSON text shared by several types, so each takes the fields it
  // has. Members equal to a fresh record's are erased, which leaves seasonId and whatever outlived
  // the reset. A new field that survives a reset by mistake therefore fails the test without being
  // named in it.
  auto record = FromJson<Record>(Json::Parse(fields));
  record.CheckAndResetEvent(9);
  Json left = ToJson(record);
  const Json fresh = ToJson(Record());
  std::erase_if(left.Members(), [&](const JsonMember& member) { return member.value == fresh.At(member.name); });
  return left;
}

TEST_F(SeasonsTest, ANewSeasonKeepsOnlyWhatCarriesOver) {
  const char* played = R"({"exchangeItems": [{}], "bundleItems": [{}], "timeDailylogin": 1, "amountDailylogin": 1,
      "chestPoint": 1, "chestClaimed": [{}], "currentBox": 1, "randomNumber1": 3, "showedPopupMainMenu": true,
      "continuePoint": 1, "continueClaimed": [{}], "isSkipAnimation": true, "rarityRod": 1, "totalWeightFish": 1,
      "fishesUnlocked": [1], "mapUnlock": 1, "claimedAtlasMap": {"items": [{"id": 2, "value": 1}]},
      "unlockGoldShops": {"items": [{}]}})";
  // The balance lies in the player's currency record, outside the events. It is set to 5 before
  // the summer reset, which must leave it alone, and the lottery reset then brings it to 0, so the
  // order of these checks matters.
  int64_t& dicePoints = Player().CurrencyRoammingData->GetCurrency(ItemType::EventDiceCurrencyReward).value;

  EXPECT_EQ(AfterNewSeason<EventDiceRoammingData>(played), Json::Parse(R"({"seasonId": 9, "randomNumber1": 3})"));
  dicePoints = 5;
  // The atlas entry with id 2 stays while its value goes back to 0: the list is kept and its
  // progress is not.
  EXPECT_EQ(AfterNewSeason<EventSummerRoammingData>(played), Json::Parse(R"({"seasonId": 9, "rarityRod": 1,
      "claimedAtlasMap": {"items": [{"id": 2, "value": 0, "timeEnd": 0}]}})"));
  EXPECT_EQ(dicePoints, 5);
  EXPECT_EQ(AfterNewSeason<EventLotteryRoammingData>(played),
            Json::Parse(R"({"seasonId": 9, "isSkipAnimation": true})"));
  EXPECT_EQ(dicePoints, 0);
  // The exchange list does not end up empty: one entry at tier 0 is there, unlocked, in place of
  // the played tier 2. The pack and quest fields fall back to their defaults.
  EXPECT_EQ(AfterNewSeason<EventStarSeasonUserData>(R"({"ExchangeItems": [{"Tier": 2}], "PackItems": [{}],
                "MainQuests": [{}], "CurrentLoopMainQuests": 1, "amountDailyLogin": 4})"),
            Json::Parse(R"({"SeasonId": 9, "amountDailyLogin": 4,
                "ExchangeItems": [{"Tier": 0, "IsUnlock": true, "Exchanges": []}]})"));
}

TEST_F(SeasonsTest, ALookIntoAnotherDayTakesNothingBackAndGivesNothingTwice) {
  TimeManager& clock = TimeManager::Instance();
  clock.Setup(clock.Now(), true);
  int64_t day = 10, end = 0;
  bool isTaken = false;
  // Moves the clock by the difference between the new day and the one before, then asks whether a
  // period begins. Begins is handed isTaken as well, and a day seen before must bring its own mark
  // back and return false. The caller writes through the returned reference after the move, so
  // enter(10) = true marks day 10.
  const auto enter = [&](int64_t next) -> bool& {
    clock.AddTimeServer((next - std::exchange(day, next)) * TimeManager::TIME_SECONDS_OF_DAY);
    if (Periods::Begins("gift", end, clock.EndTimeOfDaySeconds(), isTaken)) isTaken = false;
    return isTaken;
  };
  enter(10) = true;
  // Each look, far ahead, behind or a day on, finds its gift untaken, and day 10 still remembers
  // that its own was taken.
  for (const int64_t look : {50, 7, 11}) {
    EXPECT_FALSE(enter(look));
    EXPECT_TRUE(enter(10)) << look;
  }
  enter(11) = true;
  EXPECT_TRUE(enter(10));
  EXPECT_TRUE(enter(11));
  EXPECT_FALSE(enter(12));
  // Twenty further days are visited and marked, and day 11 must not be pushed out of memory by
  // them.
  for (int look = 20; look < 40; ++look) enter(look) = true;
  EXPECT_TRUE(enter(11)) << "after many wrong clocks in a row";

  // Only a day's worth of time online thins out the stored periods. Turning the clock alone, as
  // above, left day 11 in place.
  Player().AnalyticsRoamingData->onlineTime += TimeManager::TIME_SECONDS_OF_DAY;
  enter(12);
  EXPECT_LT(Periods::Numbers("gift").size(), 5) << "Who has played on needs the others no more";
}

TEST_F(SeasonsTest, WhatHasBeenTakenOfTheChestStaysTakenHoweverTheClockTurns) {
  TimeManager& clock = TimeManager::Instance();
  clock.Setup(clock.Now(), true);
  const DateTime taken = clock.Now();
  DateTime moment = taken;
  // Turns the clock, caps the moment at one day past the shifted time, turns the clock back and
  // returns how many days ahead of the shifted time the moment lies.
  const auto look = [&](int day) {
    clock.AddTimeServer(day * TimeManager::TIME_SECONDS_OF_DAY);
    const DateTime now = clock.Now();
    Periods::PullBack("chest", moment, now.AddDays(1));
    clock.AddTimeServer(-day * TimeManager::TIME_SECONDS_OF_DAY);
    return (moment - now).TotalSeconds() / TimeManager::TIME_SECONDS_OF_DAY;
  };
  look(0);
  // At -3 the moment would be 3 days ahead and is pulled to 1. At -5 the pulled moment is again 3
  // days ahead and is pulled once more. Back on the true day the first moment returns exactly, so
  // the cap must not destroy the original.
  for (const int day : {-3, -5}) EXPECT_DOUBLE_EQ(look(day), 1) << "A clock that was ahead stops it for a day only";
  look(0);
  EXPECT_EQ(moment, taken);

  // A value this large is capped to the limit of 1000 but must not count as evidence that the
  // clock is behind, since that would come from a damaged save and not from time.
  int64_t damaged = std::numeric_limits<int64_t>::max();
  Periods::PullBack("offer", damaged, 1000);
  EXPECT_EQ(damaged, 1000);
  EXPECT_FALSE(Periods::IsBehind()) << "No clock shows such a time";
}

TEST_F(SeasonsTest, AWeeklyEventsPlaysAreThoseOfItsSeasonHoweverTheClockTurns) {
  EventRoammingData& events = *Player().EventRoammingData;
  // Enters a season with the clock set to its day, restores the clock and hands out the play
  // count. The weekly event is looked up after the switch, because the switch changes which
  // season's entry is current.
  const auto playsIn = [&](int season) -> int& {
    Clock::ShiftDate(season * TimeManager::TIME_SECONDS_OF_DAY);
    events.CheckAndResetWeeklyEvent(season);
    Clock::ShiftDate(-season * TimeManager::TIME_SECONDS_OF_DAY);
    return events.GetWeeklyEvent(3).CountPlay;
  };
  playsIn(5) = 2;
  playsIn(6) = 1;
  // Going round twice shows that both counts are put back each time, not merely left over from the
  // first return. Season 7 has not been entered before and starts at 0.
  for (int turn = 0; turn < 2; ++turn) {
    EXPECT_EQ(playsIn(5), 2);
    EXPECT_EQ(playsIn(6), 1);
  }
  EXPECT_EQ(playsIn(7), 0);
}

TEST_F(SeasonsTest, OldCardsAndWinsAreConvertedOnceTheClockIsSynced) {
  TimeManager& clock = TimeManager::Instance();
  EventRoammingData& events = *Player().EventRoammingData;
  events.heroDungeonSweepCard = {clock.Now().AddDays(-29)};
  events.GetWeeklyEvent(3).GetDifficulty(Hard).maxDifficultyWin = Hard;
  events.GetWeeklyEvent(3).GetDifficulty(Easy);
  // Two requests made before the clock is synced leave the old card alone for now. Once it is
  // synced they must convert it a single time, which the one entry in Difficulties confirms.
  events.FixData(clock);
  events.FixData(clock);
  Step(2);
  EXPECT_TRUE(events.heroDungeonSweepCard);

  clock.Setup(clock.Now(), true);
  Step(2);
  // The reset empties the weekly list, so the win on Hard has to be in the sweep record by then.
  // Easy was opened without a win and is not carried over.
  events.CheckAndResetWeeklyEvent(2);
  EXPECT_FALSE(events.heroDungeonSweepCard);
  EXPECT_TRUE(events.WeeklyEvent.empty());
  EXPECT_EQ(events.GetSweepEventUserData(3).Difficulties, std::vector{Hard});
  // The old card was 29 days old, yet the converted one is still valid 29 days from now, so the
  // days already used are not deducted. At 30 days after lastTimeEnabled it has ended.
  const DateTime end = events.dungeonSweepCard.lastTimeEnabled.AddDays(30);
  EXPECT_TRUE(events.dungeonSweepCard.IsAvailable(DungeonSweepCard::kDuration, clock.Now().AddDays(29)));
  EXPECT_FALSE(events.dungeonSweepCard.IsAvailable(DungeonSweepCard::kDuration, end));
}

TEST_F(SeasonsTest, AWeeklyEventPairsItsDifficultiesAndSwapsInTheChosenEquipment) {
  WeeklyEventUserData& event = Player().EventRoammingData->GetWeeklyEvent(-1);
  EXPECT_FALSE(Player().EventRoammingData->IsNew(-1));
  // A drop noted on Easy counts for Medium too, as the two share it, while None belongs to no
  // pair.
  event.GetDifficulty(Easy).IsDropedSpecialItem = true;
  EXPECT_TRUE(event.IsDropedSpecialItem(Medium));
  EXPECT_FALSE(event.IsDropedSpecialItem(None));

  ItemPtr drop = MakeItem(ItemType::Equipment, 1, 7), gems = MakeItem(ItemType::Gem, 5);
  // With no equipment chosen the drop stays as it is. Once piece 8 is chosen, the same call turns
  // piece 7 into it, and a reward that is not equipment passes through untouched.
  event.ValidateEquipmentReward(drop);
  ASSERT_TRUE(drop);
  event.EquipmentReward = MakeItem(ItemType::Equipment, 1, 8);
  event.ValidateEquipmentReward(drop);
  event.ValidateEquipmentReward(gems);
  EXPECT_EQ(drop->DbKey, 8);
  EXPECT_EQ(gems->ItemType, ItemType::Gem);
}

TEST_F(SeasonsTest, OnlyALongerSurvivalIsANewBest) {
  EventSurvivalUserData season;
  EXPECT_TRUE(season.AddRecord({DateTime(2025, 1, 5), 90}));
  EXPECT_TRUE(season.AddRecord({DateTime(2026, 1, 3), 120}));
  // An equal time is no new best, so the maximum remains the run of 3 January. The lookup by day
  // finds the 90 of 5 January 2025 when asked with 2026, so the year takes no part. Claiming the
  // best score leaves no maximum.
  EXPECT_FALSE(season.AddRecord({DateTime(2026, 1, 4), 120}));
  EXPECT_EQ(season.Records.MaximumTime()->Time.Day(), 3);
  EXPECT_EQ(season.Records.MaximumTimeInDay(DateTime(2026, 1, 5))->Duration, 90);
  season.ClaimBestScoreRewards();
  EXPECT_FALSE(season.Records.MaximumTime());
}

TEST_F(SeasonsTest, TheAccountPassGoesByTheLevelShown) {
  UseTable<AccountPassScriptableObject>(R"({"Config": {"Groups": [{"GroupId": 0, "ToLevel": 15,
      "Datas": [{"Milestone": [{"Level": 5}, {"Level": 10}, {"Level": 15}]}]}]}})");
  AccountPassRoamingData pass;
  // The row is the highest one reached: 14 gives 10. Below the first row, and at 15 where the
  // group ends, the answer is -1.
  for (const auto& [level, row] : {std::pair{4, -1}, {5, 5}, {14, 10}, {15, -1}}) {
    EXPECT_EQ(pass.GetMaxLevelCanShowActive(level), row) << level;
  }

  Player().AccountRoamingData->SetLevel(3);
  EXPECT_FALSE(pass.CanShowNoti());
  // The stored level is one less than the level shown: 4 is shown as 5 and reaches the first row,
  // while 3 falls short. Once its free gift is claimed, the notice returns only when premium opens
  // the other gift of that row.
  Player().AccountRoamingData->SetLevel(4);
  EXPECT_TRUE(pass.CanShowNoti());
  pass.GetOrCreate(5).IsClaimedFree = true;
  EXPECT_FALSE(pass.CanShowNoti());
  EXPECT_EQ(pass.GetOrCreateGroup(0).UserData.size(), 3u) << "an entry for each row, reached or not";
  pass.GetOrCreateGroup(0).ActivePremium(1);
  EXPECT_TRUE(pass.CanShowNoti());
}

TEST_F(SeasonsTest, PassesForgetTheirClaimsButNotTheirLevels) {
  AllPassRoamingData passes;
  const auto claimed = [&](BasePassType type) -> bool& {
    return passes.GetBasePassUserData(type).GetOrCreateGroup(0).GetOrCreateLevel(5).IsClaimedFree;
  };
  // The tower's claim is gone after the repair and the account's stays. The campaign's is made
  // between the two calls, so it shows that the second repair does not wipe again.
  claimed(BasePassType::Account) = claimed(BasePassType::Tower) = true;
  passes.FixData();
  claimed(BasePassType::Campaign) = true;
  passes.FixData();
  EXPECT_FALSE(claimed(BasePassType::Tower));
  EXPECT_TRUE(claimed(BasePassType::Account) && claimed(BasePassType::Campaign));

  GamePassCategoryUserData pass;
  pass.GetOrCreateGroup(1);
  GamePassLevelUserData& level = pass.GetOrCreateGroup(11).GetOrCreateLevel(11);
  level.IsClaimedPremium = true;
  pass.Reset();
  // Reset clears the marks inside the entries and keeps the entries themselves: a reference held
  // across it must still point to the same level.
  EXPECT_EQ(&pass.GetOrCreateGroup(11).GetOrCreateLevel(11), &level);
  EXPECT_FALSE(level.IsClaimedPremium);
}

TEST_F(SeasonsTest, EachPremiumLevelNeedsItsOwnTrack) {
  UseTable<BattlePassScriptableObject>(R"({"battlePassLevelConfig1": [{}, {}, {"isPremiumSuper": true}]})");
  BattlePassRoammingData pass{.SeasonId = 1, .Level = 2, .IsPremium = true, .newQuest = {4, 4}};
  // After row 1 is claimed nothing remains for plain premium at level 2. IsPremiumPlus opens the
  // row marked isPremiumSuper, so the same question turns true again.
  EXPECT_TRUE(pass.CanClaimPremium(1));
  pass.GetPremiumClaimed(1).Claim();
  EXPECT_FALSE(pass.CanClaimPremium(1));
  pass.IsPremiumPlus = true;
  EXPECT_TRUE(pass.CanClaimPremium(1));

  EXPECT_TRUE(pass.CheckNewQuest(4));
  pass.Reset();
  // Season and pending quests outlive the reset, while level, premium marks and claims do not. Of
  // the two 4s one was used up by the check.
  EXPECT_EQ(ToJson(pass), ToJson(BattlePassRoammingData{.SeasonId = 1, .newQuest = {4}}));
}

TEST_F(SeasonsTest, SeasonsThatAnEarlierVersionHasKeptGoOn) {
  // Progress is stored here either under names or as a bare value. Enter must fill the variables
  // from both forms, and season 0 has to count as a real season rather than as none.
  Player().PeriodsRoamingData.Restore(Json::Parse(R"({"Seasons": [
      {"of": "dice", "season": 4, "timeEnded": 1, "progress": {"record": {"seasonId": 4}, "quests": [7]}},
      {"of": "trail", "season": 0, "timeEnded": 1, "progress": 3}]})"));
  Json record;
  std::vector<int> quests;
  int step = 0;
  EXPECT_TRUE(Periods::Enter("dice", 5, 4, record, quests) && Periods::Enter("trail", 1, 0, step));
  EXPECT_EQ(record, Json::Parse(R"({"seasonId": 4})"));
  EXPECT_THAT(quests, ElementsAre(7));
  EXPECT_EQ(step, 3);
}

TEST_F(SeasonsTest, QuestChestsOpenByTheirOwnPoints) {
  UseTable<QuestScriptableObject>(R"({"dailyQuestMilestoneNormal": [{"point": 10}, {"point": 20}],
                                      "weeklyQuestMilestoneNormal": [{"point": 10}]})");
  DailyQuestRoammingData daily;
  Player().CurrencyRoammingData->SetCurrency(ItemType::DailyQuestPoint, 10);
  EXPECT_TRUE(daily.CanClaimChest());
  EXPECT_FALSE(WeeklyQuestRoammingData().CanClaimChest());
  // Claiming the chest at 10 leaves nothing to claim, as 20 is not reached, but not everything is
  // claimed either. ClaimedAll goes by the marks alone: chest 1 is marked with the points still at
  // 10.
  daily.GetChestClaimed(0).Claim();
  EXPECT_FALSE(daily.CanClaimChest() || daily.ClaimedAll());
  daily.GetChestClaimed(1).Claim();
  EXPECT_TRUE(daily.ClaimedAll());
}

TEST_F(SeasonsTest, TheLoginCalendarStartsAgainAfterItsLastDay) {
  DailyLoginRoammingData login;
  for (int day = 0; day < 7; ++day) {
    login.NewDay();
    ASSERT_EQ(login.weekly.GetDayCanClaim(), day);
    login.weekly.GetWeeklyDay(day).Claim();
  }
  // With day 6 claimed the calendar stays on it until the next NewDay, which raises the loop index
  // and starts at day 0.
  EXPECT_EQ(login.weekly.GetDayCanClaim(), 6);
  login.NewDay();
  EXPECT_EQ(login.GetLoopIndex(), 1);
  EXPECT_EQ(login.weekly.GetDayCanClaim(), 0);
}

TEST_F(SeasonsTest, NoSaveAsksForTheGiftsOfABillionLevels) {
  // The fields are written directly, past SetLevel, as a damaged save would hold them. Loading
  // must bound both, since the distance between them decides how many level gifts are due.
  Player().AccountRoamingData->level = std::numeric_limits<int>::max();
  Player().AccountRoamingData->LastLevel = std::numeric_limits<int>::min();
  Player().SaveAll();
  Player().UnloadAll();
  Player().Initialize(true);
  EXPECT_LE(Player().AccountRoamingData->level, 1000);
  EXPECT_EQ(Player().AccountRoamingData->LastLevel, 0);
}

TEST_F(SeasonsTest, AnAdLadderThatLostAStepIsDrawnAnew) {
  for (const bool isWhole : {true, false}) {
    // Six rewards are kept as they are; with five the list comes back empty instead of being used
    // with a step missing.
    Player().ShopRoammingData->megaAdsUserData.randomRewards.assign(isWhole ? 6 : 5, MakeItem(ItemType::Coin, 5));
    Player().SaveAll();
    Player().UnloadAll();
    Player().Initialize(true);
    EXPECT_EQ(Player().ShopRoammingData->megaAdsUserData.randomRewards.size(), isWhole ? 6 : 0);
  }
}

TEST_F(SeasonsTest, ShopEntriesComeBackWithAllTheirFields) {
  MonthlyBundleUserData& pack = Player().ShopRoammingData->GetMonthlyBundleData("monthly");
  pack.ActiveSubscription(true);
  pack.ClaimRewardDay();
  // A renewal on a day already claimed must not make that day's gift available again, so the mark
  // is checked after loading. The reset notice stays quiet for 2 after the relaunch but speaks for
  // 3.
  pack.ActiveSubscription(true);
  EXPECT_TRUE(pack.CanShowNoti(2));
  pack.noti.Reset();
  Player().SaveAll();
  Relaunch();

  MonthlyBundleUserData& loaded = Player().ShopRoammingData->GetMonthlyBundleData("monthly");
  EXPECT_TRUE(loaded.IsActive && loaded.IsClaimDaily());
  EXPECT_FALSE(loaded.CanShowNoti(2));
  EXPECT_TRUE(loaded.CanShowNoti(3));
  Player().ShopRoammingData->NewDay();
  EXPECT_FALSE(loaded.IsClaimDaily());
}

TEST_F(SeasonsTest, AStarterPackPaysOutDayByDay) {
  UseTable<ShopScriptableObject>(
      R"({"starterPack": [{"packId": 3, "productId": "c", "price": 2, "dayRewards": [{}, {}]},
                                                     {"packId": 4, "productId": "d"}, {"packId": 5, "productId": "e"}]})");
  StarterPackRoammingData packs;
  packs.VersionSelectedPack = 1;
  packs.FirstShow = true;
  // The purchase at 86'500 is moved back to the start of its day, 86'400. Pack 3 is then the one
  // to claim from and pack 4 the next on offer.
  packs.BuyBundle(3, 86'500);
  packs.FixData();
  StarterPackUserBundle& pack = *packs.GetBundleCanClaim();
  EXPECT_EQ(pack.TimeStart, 86'400);
  EXPECT_EQ(packs.GetBundleNotActive()->PackID, 4);

  pack.Claimed(0);
  EXPECT_FALSE(packs.CanShowNoti());
  // Two day changes still leave CurrentDay at 1, the last of the two reward days. Claiming it ends
  // this pack, but not the whole offer, since packs 4 and 5 are unsold.
  packs.NextDay();
  packs.NextDay();
  EXPECT_EQ(pack.CurrentDay, 1);
  EXPECT_TRUE(packs.CanShowNoti());
  pack.Claimed(1);
  EXPECT_TRUE(pack.IsExpired());
  EXPECT_FALSE(packs.IsExpired());

  IAPRoammingData purchases{{"c", "d", "c"}};
  // Every purchase counts, repeats too: "c" at 2 twice and "d", which has no price in the table,
  // add up to 4.
  EXPECT_EQ(purchases.CountBuyIAPByProductID("c"), 2);
  EXPECT_EQ(purchases.GetTotalPrice(), 4);
}

}  // namespace
