/*
 * Checks how a battle's run state is configured, saved, resumed and turned into enemy and event
 * bonuses. The tests drive one battle through Config, SetDungeonData and SetRoomData, then read
 * back what it derives. Config tables are replaced with small JSON tables where exact figures
 * matter. For resuming, a second battle is given a GameProgress and compared with the first.
 */
#include "domain/run/battle_data.h"

#include "config/campaign/campaign_table.h"
#include "config/modes/dungeon_table.h"
#include "domain/rewards/inventory_operations.h"
#include "support/player_test.h"

namespace {

class BattleDataTest : public PlayerTest {
 protected:
  BattleData run;
};

TEST_F(BattleDataTest, ARunResumesFromItsStoredSnapshotAndTheNextDungeonStartsClean) {
  run.Config(GameMode::Campaign, 1, 0);
  GameProgress snapshot;
  snapshot.RunId = run.RunId;
  snapshot.RoomId = 4;
  snapshot.RerollBoonCount = 3;
  snapshot.ActivatedBoons = {{12, 2}};
  snapshot.Valkyries = {{ItemRarity::Epic, 3, 1}};
  snapshot.RewardBonus = {MakeItem(ItemType::Coin, 80)};
  snapshot.Modifiers->push_back({AttributeType::HealthMax, MathOperation::AddPercent, -20});
  snapshot.SharedValueEngine = std::make_shared<SharedValueEngine>();
  snapshot.SharedValueEngine->SetShared(SharedValueKey::KillAnyEnemy, 31);

  // Passing through text as well as JSON shows that the stored form reads back to the same stored
  // form.
  Json stored = Json::Parse(ToJson(snapshot).Dump());
  EXPECT_EQ(ToJson(FromJson<GameProgress>(stored)), stored);
  // A null here must still load as a usable list, because PassRoom adds to it below.
  stored["StagePassedCache"] = nullptr;
  const auto loaded = std::make_shared<GameProgress>(FromJson<GameProgress>(stored));
  EXPECT_EQ(loaded->SharedValueEngine->GetShared<int>("KillAnyEnemy"), 31);
  EXPECT_EQ(loaded->ActivatedBoons.at(0).boonLevel, 2);
  EXPECT_TRUE(loaded->ContainValkyrie(static_cast<ValkyrieType>(3)));

  BattleData resumed;
  resumed.Config(loaded);
  EXPECT_EQ(resumed.RunId, run.RunId);
  // The snapshot's 3 comes out as 1, so the two fields of the same name do not hold the same
  // figure.
  EXPECT_EQ(resumed.RerollBoonCount, 1);
  EXPECT_TRUE(resumed.RunFromSaved);
  EXPECT_NE(resumed.AngleBoonRollSeed, 0);
  EXPECT_EQ(resumed._attributeRuntimeInGame->at(0).Value, -20);
  // Passing room 0 leaves no entry, so only 4 is recorded. It can be read through loaded because
  // the battle records into the progress it was given.
  resumed.PassRoom(0);
  resumed.PassRoom(4);
  EXPECT_EQ(*loaded->StagePassedCache, std::vector{4});

  // Entering a dungeon begins a new run: the id changes, and passed rooms, modifiers and reroll
  // count are emptied so that nothing carries over.
  resumed.SetDungeonData(WorldDifficultyType::Hard, DungeonType::Hero, 0, 0);
  EXPECT_FALSE(resumed.RunFromSaved);
  EXPECT_NE(resumed.RunId, run.RunId);
  EXPECT_TRUE(resumed.StagePassedCache->empty());
  EXPECT_TRUE(resumed._attributeRuntimeInGame->empty());
  EXPECT_EQ(resumed.GameProgress->RerollBoonCount, 0);
}

TEST_F(BattleDataTest, AnOfferReopenedInTheSameRoomKeepsItsSeed) {
  int64_t first = 0, again = 0, next = 0;
  // The result tells a fresh seed from a repeated one. A second call in the same room gives false
  // and the first seed again, until SetRoomData moves on.
  EXPECT_TRUE(run.GetNextSeed(first));
  Step();
  EXPECT_FALSE(run.GetNextSeed(again));
  run.SetRoomData(1, RoomDifficulty::Easy, RoomType::Angel);
  EXPECT_TRUE(run.GetNextSeed(next));
  EXPECT_EQ(first, again);
  EXPECT_NE(first, next);

  // Also when the run is resumed at the exit before it, but not in later rooms.
  const auto snapshot = std::make_shared<GameProgress>();
  snapshot->AngleRollBoonSeed = next;
  BattleData resumed;
  resumed.Config(snapshot);
  resumed.SetRoomData(1, RoomDifficulty::Easy, RoomType::Angel);
  EXPECT_FALSE(resumed.GetNextSeed(again));
  EXPECT_EQ(again, next);
  resumed.SetRoomData(2, RoomDifficulty::Easy, RoomType::Angel);
  EXPECT_TRUE(resumed.GetNextSeed(again));
}

TEST_F(BattleDataTest, ADungeonAddsItsDifficultyToTheRoomAndAMissingRoomAddsNothing) {
  UseTable<DungeonScriptableObject>(R"({
    "dungeonDatas": [{"worldId": 0, "rooms": [{"enemyHpIncreaseRate": 10, "enemyDamageIncreaseRate": 5}]}],
    "statEnemyDifficulty": [["Easy", 0, 0], ["Medium", 200, 50]]})");
  run.SetDungeonData(WorldDifficultyType::Medium, DungeonType::Hero, 0, 0);
  // The room's 10 and Medium's 200 add up to 210 percent, hence 2.1.
  EXPECT_FLOAT_EQ(run.GetIncreaseMaxHealthEnemy(), 2.1f);
  EXPECT_FLOAT_EQ(run.GetIncreaseAttackEnemy(), 2.5f);
  // The table is shared, so the difficulty must not be written into its row, which still reads 5.
  EXPECT_EQ(Table<DungeonScriptableObject>().GetCampaignData(0, 0).enemyDamageIncreaseRate, 5);
  EXPECT_NE(run.GetWorldCampaignData<WorldCampaignData>(), nullptr);

  UseTable<CampaignScriptableObject>("{}");
  for (const GameMode mode : {GameMode::ArenaPvP, GameMode::MapEditor, GameMode::Campaign}) {
    run.Config(mode, 77, 0);
    EXPECT_EQ(run.GetIncreaseMaxHealthEnemy() + run.GetIncreaseAttackEnemy(), 0) << EnumName(mode);
  }
}

TEST_F(BattleDataTest, TheWeeklyBonusNeedsADungeonAndTheEventsWeapon) {
  UseTable<WeeklyEventScriptableObject>(
      R"({"weeklyEvent": [{"eventId": 1, "dungeonType": "Equipment", "bonusId": 40000, "bonusValue": 30}]})");
  run.SetDungeonData(WorldDifficultyType::Easy, DungeonType::Equipment, 1, 0);
  EXPECT_EQ(run.GetBuffWeeklyEvent(), 0);
  Utils::CheckAndAddEquipment();
  EXPECT_EQ(run.GetBuffWeeklyEvent(), 30);
  // Changing the mode alone drops the bonus, though the dungeon and the equipment stay as they
  // were.
  run.gameMode = GameMode::Campaign;
  EXPECT_EQ(run.GetBuffWeeklyEvent(), 0);
}

}  // namespace
