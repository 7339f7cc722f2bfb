/*
 * Checks how campaign, dungeon, reward, event and enemy configs answer the questions a run asks:
 * which map comes next, which rooms hold a box, which events may happen and how hard an enemy
 * hits. Some tests read the shipped tables, while others replace a table through UseTable or build
 * a config in place, so that results can be worked out by hand. For maps, the caller keeps the
 * list of played rooms and passes it to each pick, and the table uses it to avoid repeats.
 */
#include "config/campaign/campaign_table.h"

#include <gmock/gmock.h>

#include <set>

#include "config/core/table_rules.h"
#include "config/enemies/boss_configs.h"
#include "config/enemies/enemy_configs.h"
#include "config/modes/dungeon_table.h"
#include "config/stage_events/stage_event_table.h"
#include "support/config_test.h"

namespace {

using namespace testing;
using CampaignTest = ConfigTest;

// Both ends are included.
auto Between(int first, int last) { return AllOf(Ge(first), Le(last)); }

// Plays a world from its first room to its last, adding each pick to the played list before asking
// for the next. The ASSERT leaves only this helper, before a null map is read; the calling test
// goes on with its next world.
void ExpectAMapForEverySlot(const auto& table, const WorldCampaignData& world) {
  PlayedRooms played;
  std::set<std::string> names;
  for (int room = 0; room < std::ssize(world.rooms); ++room) {
    const RoomConfigData* map = table.GetRandomRoomName(world.worldId, room, played);
    ASSERT_TRUE(map) << "room " << room << " of world " << world.worldId;
    EXPECT_EQ(map->roomType, world.rooms[room].roomType);
    EXPECT_TRUE(names.insert(map->worldName).second) << map->worldName;
    played.push_back(map);
  }
}

TEST_F(CampaignTest, EveryShippedWorldIsWalkedWithoutRepeatingAMap) {
  const auto& campaign = Table<CampaignScriptableObject>();
  for (const WorldCampaignData& world : campaign.campaignDatas) ExpectAMapForEverySlot(campaign, world);
  const auto& dungeon = Table<DungeonScriptableObject>();
  for (const WorldCampaignData& world : dungeon.dungeonDatas) ExpectAMapForEverySlot(dungeon, world);
  ExpectAMapForEverySlot(CampaignTestConfig::Load(), CampaignTestConfig::Load().GetCampaignData(0));
}

TEST_F(CampaignTest, AWorldPaysAThirdMoreCoinsAndAQuarterMoreExperienceThanTheOneBefore) {
  const auto& campaign = Table<CampaignScriptableObject>();
  double firstCoins = 0, firstExperience = 0;
  for (int world = 0; world < campaign.WorldCount(); ++world) {
    double coins = 0, experience = 0;
    for (const CampaignData* room : campaign.GetCampaignDataById(world)->Rooms()) {
      // Takes the middle of the range as the room's expected payout.
      coins += (room->coinMin + room->coinMax) / 2.0;
      experience += room->accountExp;
    }
    if (world == 0) firstCoins = coins, firstExperience = experience;
    // Dividing by the growth brings each world back to the level of the first. World 2 should pay
    // 1.3125² ≈ 1.72 times as much, so the ratio comes out near 1, within 3 percent.
    EXPECT_NEAR(coins / std::pow(1.3125, world) / firstCoins, 1, 0.03);
    EXPECT_NEAR(experience / std::pow(1.25, world) / firstExperience, 1, 0.04);
  }
}

// World 1 is mapped to 2 and stops there, although 2 is itself mapped to 3. Asking for world 2
// therefore looks for 3, which has no rows.
TEST_F(CampaignTest, WorldIdsAreRemappedOnceAndOnlyMapsCountAsPlayed) {
  const auto& table = UseTable<CampaignScriptableObject>(R"({
    "worldOrder": [[1, 2], [2, 3]],
    "roomConfigs": [[2, [["A", "Easy", "Glade"], ["B", "Easy", "Ruin"], ["A", "Easy", "Brook"]]]],
    "campaignDatas": [[2, [["A", "Easy", "Brook"]]]],
    "FirstReward": [[2, [[1]]], [2, [[4]]]]
  })");
  // A copy, so that Glade can only be recognised as played by its contents, not by its address.
  // The played list may also hold null and a campaign slot; the slot names Brook, yet Brook is
  // still offered.
  const RoomConfigData glade = *table.GetRoomConfigData(1, 0);
  const RoomConfigData* brook = table.GetRandomRoomName(1, 0, {&glade, nullptr, &table.GetCampaignData(1, 0)});
  ASSERT_TRUE(brook);
  EXPECT_EQ(brook->worldName, "Brook");
  // Both A/Easy maps are now played and Ruin is of type B, so the result is null and the search is
  // logged.
  EXPECT_FALSE(table.GetRandomRoomName(1, 0, {&glade, brook}));
  EXPECT_EQ(CountLogged(LogLevel::Info, "roomType A, roomDifficultyEasy"), 1);

  // World 2 has two reward rows; the second one, with 4, has to be found as well.
  EXPECT_TRUE(table.GetFirstReward(1, 4));
  EXPECT_FALSE(table.GetRoomConfigData(1, 3));
  EXPECT_FALSE(table.GetCampaignDataById(2));
  EXPECT_THROW(table.GetCampaignData(1, 1), std::out_of_range);
  EXPECT_THROW(table.GetCampaignData(2, 0), std::out_of_range);
}

TEST_F(CampaignTest, TheRulesCatchAWorldThatRunsOutOfMaps) {
  auto& table = Table<CampaignScriptableObject>();
  // Taking one map away leaves the last world exactly one short, and no other rule complains.
  table.roomConfigs.back().rooms.pop_back();
  TableRules rules;
  table.CheckRules(rules);
  EXPECT_THAT(rules.problems, ElementsAre(HasSubstr("needs 1 more maps")));
}

TEST_F(CampaignTest, BoxesAreSpreadOverTheRun) {
  WorldCampaignData world;
  world.rooms.resize(10);
  for (CampaignData& room : world.rooms) room.canGachaBox = true;
  // Equal minimum and maximum fix the number of boxes at five. Their places stay random, hence the
  // 50 runs.
  const GachaWorldConfig five{.minCount = 5, .maxCount = 5};
  for (int run = 0; run < 50; ++run) {
    // Ten rooms are split into 0–3, 4–6 and 7–9, the first part taking the odd room, and the boxes
    // are shared out as 1, 2 and 2.
    EXPECT_THAT(five.GetRoomBox(world.Rooms(), false),
                ElementsAre(Between(0, 3), Between(4, 6), Between(4, 6), Between(7, 9), Between(7, 9)));
    // Given only a count, 19 rooms make two parts of 9 and 20 rooms make three parts of 6. The
    // remainder is not used: room 18 in the first case, rooms 18 and 19 in the second.
    EXPECT_THAT(five.GetRoomBox(19),
                ElementsAre(Between(0, 8), Between(0, 8), Between(9, 17), Between(9, 17), Between(9, 17)));
    EXPECT_THAT(five.GetRoomBox(20),
                ElementsAre(Between(0, 5), Between(6, 11), Between(6, 11), Between(12, 17), Between(12, 17)));
  }

  for (int room = 0; room < 9; ++room) world.rooms[room].canGachaBox = false;
  // Only room 9 may hold a box, so one comes back instead of five. The log line shows the three
  // parts, two of them empty.
  EXPECT_THAT(five.GetRoomBox(world.Rooms(), true), ElementsAre(9));
  EXPECT_EQ(CountLogged(LogLevel::Info, "Room drop item: (), (), (9, )"), 1);
}

TEST_F(CampaignTest, MissingChestsAndTestWorldsAreAddedOnDemand) {
  WorldRewardConfig chests;
  // Adding index 1 to an empty list first fills index 0 with an empty entry. The boss name is
  // copied to the world and survives the second entry, which has none.
  chests.AddIndexRewardConfig({.indexReward = 1, .indexRoom = 8, .bossName = "Thornjaw", .rewards = {{}}});
  chests.AddIndexRewardConfig({.indexReward = 2, .indexRoom = 15});
  EXPECT_EQ(chests.bossName, "Thornjaw");
  EXPECT_THAT(chests.rewards, ElementsAre(Field(&WorldIndexRewardConfig::rewards, IsEmpty()),
                                          Field(&WorldIndexRewardConfig::rewards, SizeIs(1)),
                                          Field(&WorldIndexRewardConfig::indexRoom, 15)));

  CampaignTestConfig& trial = CampaignTestConfig::Load();
  const WorldCampaignData& added = trial.GetCampaignData(99);
  trial.GetCampaignData(100);
  // Adding world 100 must not move world 99 in memory, since callers hold references to it.
  EXPECT_EQ(&trial.GetCampaignData(99), &added);
}

TEST_F(CampaignTest, NothingHappeningIsACandidateInEveryRoom) {
  auto& table = UseTable<GameEventStageScriptableObject>(R"({
    "EventConfigs": [{"id": 7, "eventType": "Devil", "roomTypes": [["B", "Normal", 1], ["A", "Normal", 3]]},
                     {"id": 7, "eventType": "None", "roomTypes": [["C", "Boss", 50], ["A", "Easy", 9]]}],
    "ValkyrieBoon": [{"id": 0}]
  })");
  const auto weighs = [](float rate) { return Field(&GameEventStageQueryResult::rate, rate); };
  // The None event is offered with 50, the weight of its first row, even in A/Easy, where its own
  // row says 9, and in A/Normal, where it has no row.
  EXPECT_THAT(table.GetEventsForRoom(RoomType::A, RoomDifficulty::Easy), ElementsAre(weighs(50)));
  EXPECT_THAT(table.GetEventsForRoom(RoomType::A, RoomDifficulty::Normal), ElementsAre(weighs(3), weighs(50)));
  // Both events have id 7; the first one is returned.
  EXPECT_EQ(table.GetConfig(7)->eventType, EEventInGame::Devil);

  ValkyrieBoonConfig& blessing = table.ValkyrieBoon.front();
  // With false the rarity is made up for the caller and not stored. With true it is stored, and
  // asking again adds no second entry.
  EXPECT_EQ(blessing.GetRarity(ItemRarity::Epic, false).rarity, ItemRarity::Epic);
  EXPECT_TRUE(blessing.configs.empty());
  blessing.GetRarity(ItemRarity::Epic, true);
  blessing.GetRarity(ItemRarity::Epic, true);
  EXPECT_EQ(blessing.configs.size(), 1);
}

TEST_F(CampaignTest, EnemyRecordsLoadByKeyAndScaleWithTheSlot) {
  const auto bomber = Assets::Load<Enemy1004Config>("Data-Enemy1004Config-EnemyConfiguration-enemy_1004.asset");
  bomber->explosionDamage = 2;
  CampaignData slot;
  slot.enemyDamageIncreaseRate = 25;
  // A rate of 25 means 25 percent more: 2 × 1.25 = 2.5.
  EXPECT_FLOAT_EQ(bomber->GetExplosionDamageByCampaign(slot), 2.5f);
  EXPECT_GT(
      Assets::Load<Enemy3014Config>("Data-Enemy3018Config-EnemyConfiguration-enemy_3012.asset")->forwardDashDamage, 0);
  EXPECT_GT(Assets::Load<Enemy2105Config>("Data-Enemy2105Config-EnemyConfiguration-enemy_2105.asset")->explosionDamage,
            0);
}

}  // namespace
