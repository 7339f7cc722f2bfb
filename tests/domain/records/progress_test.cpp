/*
 * Checks how lasting progress behaves: campaign and tower worlds, lessons, feature locks, account
 * level, play statistics and the button layout. Many cases drive a bare record through a few calls
 * and compare what it holds; others go through Player(), or through the one shared layout, where
 * the code under test finds its record. World cases install their config table first, because the
 * records consult it while answering. Where a saved state matters, the case saves, restarts and
 * only then looks at what was loaded.
 */
#include "config/campaign/campaign_table.h"
#include "config/modes/tower_table.h"
#include "config/tables/tutorial_table.h"
#include "domain/messages/menu_messages.h"
#include "domain/records/account_record.h"
#include "domain/records/analytics_record.h"
#include "domain/records/campaign_record.h"
#include "domain/records/edit_controller_profile.h"
#include "domain/records/feature_tutorial_record.h"
#include "domain/records/feature_unlock_record.h"
#include "domain/records/inventory_record.h"
#include "domain/records/tower_record.h"
#include "domain/records/tutorial_record.h"
#include "platform/device/device.h"
#include "platform/storage/preferences.h"
#include "support/player_test.h"

namespace {

class ProgressTest : public PlayerTest {
 protected:
  /// Worlds of 20 rooms and 2 maps, with chests at 5, 10 and 15.
  static CampaignScriptableObject& UseWorlds(int count) {
    // World n is entry n in all three lists, so index and id agree. The returned reference lets a
    // test go on changing the table, which counts at once in later questions to a record.
    auto& table = UseTable<CampaignScriptableObject>("{}");
    for (int world = 0; world < count; ++world) {
      table.campaignDatas.emplace_back(world).rooms.resize(20);
      table.roomConfigs.emplace_back(world).rooms.resize(2);
      auto& chests = table.WorldReward.emplace_back(WorldRewardConfig{.worldId = world}).rewards;
      for (const int room : {5, 10, 15}) chests.emplace_back().indexRoom = room;
    }
    return table;
  }
};

TEST_F(ProgressTest, WorldChestsOpenByRoomsOrByMinutesSurvived) {
  auto& table = UseWorlds(5);
  CampaignRoammingData campaign;
  const auto claimable = [&](int world) {
    std::string chests;
    for (int chest = 0; chest < 3; ++chest) chests += campaign.CanClaimReward(world, chest) ? 'o' : '-';
    return chests;
  };
  // World 2 becomes the frontier, entered up to room 10. World 1 lies behind it, so its chests
  // open except for the claimed one ("o-o"); world 2 opens those at 5 and 10 but not 15 ("oo-");
  // world 3 is still locked ("---").
  campaign.UnlockNextWorld(2, 3);
  campaign.roomId = 10;
  campaign.GetWorldReward(0).Reward = {2, 0, 1};
  campaign.GetWorldReward(1).Reward = {1};
  EXPECT_EQ(claimable(1) + claimable(2) + claimable(3), "o-ooo----");

  // World 0 has all three chests claimed, in mixed order, so the search passes over it and reports
  // world 1, the first that still has something to give.
  int world = 0;
  bool allClaimed = true;
  EXPECT_TRUE(campaign.CanClaimAnyRewawrd(4, world, allClaimed));
  EXPECT_EQ(world, 1);

  // One Survival room makes world 2 count by the time reached. With 5 only the first chest opens,
  // although roomId is still 10 and would have opened two.
  table.campaignDatas[2].rooms[1].roomType = RoomType::Survival;
  campaign.survivalWorldData.reachTimeInSurvivalRoom = 5;
  EXPECT_EQ(claimable(2), "o--");

  // The selection ends at 3, the second argument, though world 4 is the one named as unlocked.
  // Room 19 lies past the last chest at 15, yet world 4 opens none.
  campaign.UnlockNextWorld(4, 3);
  campaign.roomId = 19;
  EXPECT_EQ(campaign.WorldSelected, 3);
  EXPECT_EQ(claimable(4), "---");
}

TEST_F(ProgressTest, AnInsertedWorldShiftsOnlyThosePastIt) {
  // The order table sends world 10 to 10 and world 11 to 12, which leaves a gap at 11 for the
  // inserted world.
  UseWorlds(15).worldOrder = {{10, 10}, {11, 12}};
  struct Case {
    int world, room, worldAfter, roomAfter;
  };
  // Room 30 is cut to 18 in a world of 20 rooms. A player at world 11, room 0 has not begun it and
  // stays to play the inserted world; with room 1 entered, the same player moves along to 12.
  for (const Case& test : {Case{0, 0, 0, 0}, {10, 30, 10, 18}, {11, 0, 11, 0}, {11, 1, 12, 1}, {12, 0, 13, 0}}) {
    CampaignRoammingData campaign;
    campaign.WorldUnlock = test.world;
    campaign.roomId = test.room;
    // The second call must change nothing: a repeated shift would carry world 11, room 1 on past
    // 12. Nor may the repair announce a new world, hence the -1 below.
    campaign.FixData();
    campaign.FixData();
    EXPECT_EQ(std::pair(campaign.WorldUnlock, campaign.roomId), std::pair(test.worldAfter, test.roomAfter));
    EXPECT_EQ(campaign.IsPassedStage(0, 1, WorldMode::Easy), test.world > 0);
    EXPECT_EQ(campaign.GetNewestMapUnlock(), -1);
  }
}

// Unlocking a lower world afterwards does not take the newest one back, and -1 stands for nothing
// left to announce.
TEST_F(ProgressTest, ANewWorldIsAnnouncedOnce) {
  CampaignRoammingData campaign;
  campaign.UnlockNextWorld(3, 9);
  campaign.UnlockNextWorld(2, 9);
  EXPECT_EQ(campaign.GetNewestMapUnlock(), 3);
  campaign.SetShowedUI(3);
  EXPECT_EQ(campaign.GetNewestMapUnlock(), -1);
}

TEST_F(ProgressTest, TheTowerIsClimbedWorldByWorld) {
  UseTable<TowerScriptableObject>(R"({"TowerWorlds": [{"worldId": 0}, {"worldId": 1}]})");
  TowerUserData& tower = Player().TowerRoammingData->TowerData;
  std::vector<std::pair<int, int>> passed;
  tower.OnPassed.Subscribe([&](int world, int floor) { passed.emplace_back(world, floor); });

  // Passing a whole world is published as its floor 10, even straight after floor 3. After the
  // last world in the table the current world stays at 1 instead of running past the end, so
  // FinishAllWorld is what tells a finished tower from one still being climbed.
  tower.PassFloor(0, 3);
  tower.PassWorld(0);
  EXPECT_EQ(tower.GetCurrentWorld().WorldId, 1);
  EXPECT_FALSE(tower.FinishAllWorld());
  tower.PassWorld(1);
  EXPECT_EQ(tower.GetCurrentWorld().WorldId, 1);
  EXPECT_TRUE(tower.FinishAllWorld());
  EXPECT_EQ(passed, (std::vector<std::pair<int, int>>{{0, 3}, {0, 10}, {1, 10}}));
}

TEST_F(ProgressTest, ALessonIsGivenAgainWhenItsVersionRises) {
  TutorialData lessons;
  lessons.Append({{.key = "a", .version = 1}, {.key = "b", .version = 2}, {.key = "c"}});
  for (const char* key : {"a", "b", "c", "unknown"}) lessons.MarkAsCompleted(key);
  // The second list is the new truth: "a" rises from version 1 to 2 and must be learnt again, "b"
  // keeps its version and its completion, "c" is gone because it is not listed. Marking "unknown"
  // leaves no entry behind.
  lessons.Append({{.key = "a", .version = 2}, {.key = "b", .version = 2}});
  EXPECT_EQ(ToJson(lessons).At("tutorialDataIds"), Json::Parse(R"([{"key": "a", "isCompleted": false, "version": 2},
                                                                   {"key": "b", "isCompleted": true, "version": 2}])"));
}

TEST_F(ProgressTest, WhatThePlayerFoundOutAloneIsNotTaught) {
  // The slot is upgraded without any lesson, and the matching tutorial counts as done once the
  // player has been saved and loaded again.
  Player().InventoryRoammingData->UpgradeSlot(EquipmentType::Orb, 1);
  Player().SaveAll();
  Relaunch();
  FeatureTutorialRoamingData& tutorials = *Player().FeatureTutorialRoamingData;
  EXPECT_TRUE(tutorials.IsDone(ETutorialCategory::Equipment_Upgrade));
  EXPECT_TRUE(tutorials.IsDone(ETutorialCategory::Hero_Gacha));
  EXPECT_FALSE(tutorials.IsDone(ETutorialCategory::Equipment_Equip));

  // A step already ticked stands: the later call with 5 does not overwrite 3.
  tutorials.TickDone(ETutorialCategory::Mastery, 3);
  tutorials.TickDone(ETutorialCategory::Mastery, 5);
  EXPECT_EQ(tutorials.Get(ETutorialCategory::Mastery).step, 3);
}

TEST_F(ProgressTest, FeaturesWhoseRuleFailsAreLockedAgain) {
  FeatureUnlockRoamingData features;
  // Feature 2 is unlocked twice but must be held once. The first repair reports a change, the
  // second finds nothing to do and returns false.
  for (const int feature : {1, 2, 2, 3}) features.UnlockFeature(EFeature{feature});
  const auto isSecond = [](EFeature feature) { return feature == EFeature{2}; };
  EXPECT_TRUE(features.FixData(isSecond));
  EXPECT_FALSE(features.FixData(isSecond));
  EXPECT_EQ(features.Features, std::vector{EFeature{2}});
}

TEST_F(ProgressTest, TheAccountAnnouncesOnlyARealChangeOfLevel) {
  AccountRoamingData account;
  // The listener also reads the account itself, which proves that the level is stored before the
  // message goes out. A message for the repeated 5 would overwrite the result with 5, 5, 5.
  std::vector<int> heard;
  Bus::Subscribe<OnAccountChangeLevel>(
      [&](const auto& change) { heard = {change.fromlevel, change.tolevel, account.Level()}; });
  account.SetLevel(5);
  account.SetLevel(5);
  EXPECT_EQ(heard, (std::vector{0, 5, 5}));
}

TEST_F(ProgressTest, StatisticsKeepModesApartAndCompareVersionsByNumber) {
  AnalyticsRoamingData& statistics = *Player().AnalyticsRoamingData;
  // World and room numbers repeat across modes, so the tower's loss would be mixed into the
  // campaign's count if the mode were not part of what is compared.
  for (const int room : {1, 2, 2}) statistics.AddRoomStatistics({GameMode::Campaign, 1, room}, 0);
  statistics.AddRoomStatistics({GameMode::Campaign, 1, 1}, 2);
  statistics.AddRoomStatistics({GameMode::Tower, 1, 1}, 0);
  EXPECT_EQ(statistics.LoseCountWorld(1), 3);
  EXPECT_EQ(statistics.WinCountWorld(1), 0);

  // An added ".0" is the same version by number though not as text, and 10 is above 9 by number
  // though "10" sorts before "9". IsNewUser is static and takes no record, so the test has to
  // write to the player's own.
  statistics.versionBorn = Device::AppVersion() + ".0";
  EXPECT_FALSE(AnalyticsRoamingData::IsNewUser());
  statistics.versionBorn = "0.0.10";
  EXPECT_TRUE(AnalyticsRoamingData::IsNewUser());
}

TEST_F(ProgressTest, AMovedButtonStaysMovedUntilTheLayoutIsReset) {
  EditControllerProfile::Load().CreateOneTime({{.id = 0, .originPosition = {120, 80}}});
  EditControllerProfile::Load().EditProfile(0, {10, 20});
  EditControllerProfile::Load().SaveFile();
  Restart();

  EditControllerProfile& layout = EditControllerProfile::Load();
  // Button 0 exists already, so its entry here, which has no origin, changes neither its moved
  // place nor its stored origin: Reset still finds 120, 80. Button 1 is new and starts at its
  // origin.
  layout.CreateOneTime({{.id = 0}, {.id = 1, .originPosition = {30, 40}}});
  EXPECT_EQ(layout.GetProfile(0)->Now(), Vec2(10, 20));
  EXPECT_EQ(layout.GetProfile(1)->Now(), Vec2(30, 40)) << "An update has brought it";
  layout.Reset();
  EXPECT_EQ(layout.GetProfile(0)->Now(), Vec2(120, 80));
}

}  // namespace
