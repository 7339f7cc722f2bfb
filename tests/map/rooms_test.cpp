/*
 * Follows rooms from loading to the opened exit: waves, timers, ambushes, resumed and preloaded
 * rooms, rooms filled from tables, the endless survival room and the check of room plans. Most
 * tests write a room as JSON, enter it, let the clock run and kill the living by hand. The number
 * of living enemies after each step shows which spawn points have been released, and the active
 * state of the exit shows whether the room counts as cleared.
 */
#include "config/modes/boss_raid_table.h"
#include "config/modes/survival_tables.h"
#include "config/modes/tower_table.h"
#include "map/objects/boon_npcs.h"
#include "map/rooms/remote_map_configurations.h"
#include "map/rooms/room_plan.h"
#include "map/rooms/survival_map_configuration.h"
#include "room_test.h"

TEST_F(RoomTest, WavesFollowEachOtherAndTheGateOpensAfterTheLastKill) {
  const auto& clears = Listen<KillAllEnemy>();
  // Must be set before the room is entered. It decides which effect the gate shows at the end.
  next.roomDifficulty = RoomDifficulty::Boss;
  const auto room = Enter(RoomWith("[[[$, 5], [$, 10]], [[$, 15]]]"));
  Run(3);
  EXPECT_EQ(Living(), 2);
  EXPECT_FALSE(room->IsLastWave());
  KillLiving();
  Run(1);
  EXPECT_EQ(Living(), 1);
  EXPECT_TRUE(clears.empty());
  KillLiving();
  // The clear is announced within 0.1 s of the last kill, but the gate opens only between 0.1 and
  // 0.3 s.
  Run(0.1);
  EXPECT_EQ(clears.size(), 1u);
  EXPECT_FALSE(IsExitOpen());
  Run(0.2);
  EXPECT_TRUE(IsExitOpen());
  EXPECT_TRUE(room->GetTransform().FindDescendant("VFX_Gate_Boss")->Owner().IsActive());
}

TEST_F(RoomTest, EnemiesAppearFacingTheHero) {
  SpawnHero(0);
  Enter(RoomWith("[[[$, -10], [$, 10]]]"));
  Run(3);
  ASSERT_EQ(Living(), 2);
  for (const auto& enemy : units->enemiesLife) {
    // The hero stands at 0, so an enemy on the left must face right and one on the right must face
    // left.
    EXPECT_EQ(enemy->characterActor->IsFacingRight(), enemy->MidPosition().x < 0);
  }
}

TEST_F(RoomTest, TheWaveTimerBringsTheNextWaveOnce) {
  Enter(RoomWith("[[[$, 5]], [[$, 15]]]", R"(, "MapConfiguration": {"timeCooldownSpawnWave": 2})"));
  Run(3);
  ASSERT_EQ(Living(), 2);
  // The timer has already brought the second wave. Emptying the first one now must not bring it
  // again, so one enemy remains.
  Kill(nullptr, units->enemiesLife.front());
  Run(5);
  EXPECT_EQ(Living(), 1);
}

TEST_F(RoomTest, TheLastRoomKeepsItsExitShutExceptInTheTutorial) {
  const std::string key = RoomWith("[[[$, 5]]]");
  for (const GameMode mode : {GameMode::Campaign, GameMode::Tutorial}) {
    run->gameMode = mode;
    Enter(key, /*isLast=*/true);
    Run(1);
    KillLiving();
    Run(1);
    EXPECT_EQ(IsExitOpen(), mode == GameMode::Tutorial);
  }
}

TEST_F(RoomTest, TheExitIsUsedUpOnlyByAnEntryThatWasActedOn) {
  const auto& entries = Listen<NextMap>();
  const auto hero = SpawnHero();
  next.roomType = RoomType::Angel;
  // The first entry finds nobody to act on it and leaves the exit usable.
  const float exit = Enter("Duskwood_Start1")->TeleportNextMap->GetTransform().Position().x;
  Run(0.1);
  MoveTo(hero, exit);
  // From here on an entry is marked as taken. Of the two further visits only the first is
  // reported, which makes two entries in all and one gate sound.
  Bus::Subscribe<NextMap>([](const NextMap& message) { message.isTaken = true; });
  for (const float x : {0.0f, exit, 0.0f, exit}) MoveTo(hero, x);
  ASSERT_EQ(entries.size(), 2u);
  // Despite its name, `lastRoom` carries the type of the room ahead, here the angel's.
  EXPECT_EQ(entries.back().lastRoom, RoomType::Angel);
  EXPECT_EQ(Heard("gate_entered"), 1);
}

TEST_F(RoomTest, AnExitThatOpensOverTheHeroLeavesHimAMoment) {
  const auto& entries = Listen<NextMap>();
  const auto hero = SpawnHero();
  const auto room = Enter(RoomWith("[[[$, 5]]]"));
  const float exit = room->TeleportNextMap->GetTransform().Position().x;
  // He stands in the closed exit before the kill. About 2 s later it is open around him and still
  // has not sent him on.
  MoveTo(hero, exit);
  Run(1);
  KillLiving();
  Run(2);
  ASSERT_TRUE(IsExitOpen());
  EXPECT_TRUE(entries.empty());
  MoveTo(hero, 0);
  // Stepping out cancels the pending entry, so time alone brings none. Walking back in counts at
  // once.
  Run(2);
  EXPECT_TRUE(entries.empty()) << "he stepped out of it";
  MoveTo(hero, exit);
  EXPECT_EQ(entries.size(), 1u);

  room->SetActiveTeleportNextMap(false);
  Run(0.1);
  // Opened over him once more, the exit does send him on within 3 s if he stays.
  room->SetActiveTeleportNextMap(true);
  Run(3);
  EXPECT_EQ(entries.size(), 2u) << "he stays in it";
}

TEST_F(RoomTest, AResumedRoomIsOpenAndHasNeitherEnemiesNorGifts) {
  // Resuming skips the fight: the exit is open at once and the angel, though part of the template,
  // is gone.
  const auto room = Enter(RoomWith("[[[$, 5]]]", R"(, "children": {"Angel": "NpcAngel"})"), false, /*resumed=*/true);
  EXPECT_TRUE(IsExitOpen());
  Run(2);
  EXPECT_EQ(Living(), 0);
  EXPECT_FALSE(room->GetComponentInChildren<IBoonNPC>());
}

TEST_F(RoomTest, PointsWaitForDeathsAndAnAmbushSprungEarlyComesWithItsWave) {
  const auto hero = SpawnHero(-30);
  // The list at the end of a row names the rows of its wave that must die first: the second waits
  // for row 0, the third for rows 0 and 1. So there is never more than one enemy alive.
  Enter(RoomWith(R"([[[$, 5], [$, 10, 0, 60, [0]], [$, 15, 0, 0, [0, 1]]], [{"enemy": $, "x": 20, "ambush": 3}]])"));
  // He passes the ambush at 20 during the first wave and leaves again. The enemy there still waits
  // for its own wave and comes fourth.
  MoveTo(hero, 20);
  MoveTo(hero, -30);
  for (const float x : {5, 10, 15, 20}) {
    Run(1.2);
    ASSERT_EQ(Living(), 1) << x;
    EXPECT_NEAR(units->enemiesLife.front()->MidPosition().x, x, 0.1);
    KillLiving();
  }
  Run(0.5);
  EXPECT_TRUE(IsExitOpen());
}

TEST_F(RoomTest, AFailedSpawnCountsAsADeathAndAPooledEnemysNextLifeDoesNot) {
  AllowError("Nobody");
  const auto room = Enter(RoomWith(R"([[[$, 5], ["Nobody", 10], [$, 15, 0, 60]]])"));
  Run(1);
  const Ref<BaseEnemy> first = units->enemiesLife.front();
  KillLiving();
  // One death is the enemy just killed, the other is the spawn of "Nobody", which failed. Without
  // counting failures a room could never be cleared.
  EXPECT_EQ(room->GetNumberEnemyDeath(), 2);
  // Reports the same object's death again, as happens when a pooled enemy dies in a later life.
  // The room must have let go of it after the first.
  first->vitals->OnKilled(Damage(1, DamageType::Kinetic, first, first, SourceDamageType::Weapon));
  EXPECT_EQ(room->GetNumberEnemyDeath(), 2);
}

TEST_F(RoomTest, APreloadedRoomComesAtOnceButOnlyForItsOwnKey) {
  Await(maps->PreloadInBackground("Duskwood_A1"));
  const Ref<BaseMapConfiguration> other = Load("Duskwood_A2");
  EXPECT_EQ(other->Owner().name, "Duskwood_A2");
  // The preloaded room survives the loading of another one and is handed out without waiting. The
  // room loaded in between is destroyed by this, so its reference becomes empty.
  EXPECT_TRUE(maps->LoadEnvironment("Duskwood_A1").IsDone());
  EXPECT_FALSE(other);
  EXPECT_THROW(Await(maps->LoadEnvironment("Nowhere")), AssetError);
  // A failed load must leave neither a current map nor the loaded flag behind.
  EXPECT_FALSE(maps->CurrentMap || maps->IsMapLoaded);
}

TEST_F(RoomTest, ATablesRoomSkipsBrokenRowsAndStillClears) {
  AllowError("Tower_A1");
  // Only two of the five rows in wave 0 become enemy points. The pool `none`, for one, is not
  // defined. The two that remain come one after the other, and the dropped ones must not keep the
  // exit shut.
  UseTable<TowerScriptableObject>(R"({
    "TowerWorlds": [{"worldId": 0, "rooms": [{}, {"room_id": 7}]}], "EnemyPool": [["dummy", ["TargetEnemy"]]],
    "RoomConfigs": [{"roomId": 7, "roomLayouts": [0, [
      [9, [["dummy"]]],
      [0, [["dummy", 1, 0], ["dummy", 2, 1, 60, true, "Kill", "1;8"], ["none", 3, 2], ["dummy", 4, 99],
           ["dummy", 5, 2, 0, true, "Kill", "x"]]]]]}]})");
  const auto room = Enter("Tower_A1");
  EXPECT_EQ(room->EnemyPoints, 2);
  for (int kill = 0; kill < 2; ++kill) {
    Run(1.2);
    EXPECT_EQ(Living(), 1);
    KillLiving();
  }
  Run(0.5);
  EXPECT_TRUE(IsExitOpen());
}

TEST_F(RoomTest, ABossRaidFillsItsPoolsWithTheCurrentBoss) {
  UseTable<BossRaidScriptableObject>(R"({
    "Worlds": [{"worldId": 0, "rooms": [{}, {}]}], "EnemyPool": [["1000", ["1000"]]],
    "SeasonConfig": [[3, ["Nobody", "TargetEnemy"]]],
    "RoomConfigs": [{"roomLayouts": [0, [[0, [["boss", 0, 0], ["1000", 1, 1, 0.3]]]]]}]})");
  const auto room = Load("BossRaid_Boss1", true).As<BossRaidMapConfiguration>();
  // The boss has to be chosen before `InitMap`, so this test cannot use `Enter`. Index 9 lies
  // beyond the season's two names and still yields the second.
  room->SetBossIndex(3, 9);
  room->InitMap(&current, 0, 1);
  room->Init(false);
  Run(1.5);
  ASSERT_EQ(Living(), 2);
  EXPECT_TRUE(units->enemiesLife[0]->Owner().name.starts_with("TargetEnemy"));
  EXPECT_EQ(units->enemiesLife[1]->enemyType, EnemyType::BoxHealing);
}

/// The survival room with the timers' defaults. Each role has a dummy of its own name.
class SurvivalRoomTest : public RoomTest {
 protected:
  void Begin(const std::string& crewEnemy, int cap) {
    for (const char* role : {"Crew", "Extra", "Boss", "Last", "Buff"}) AddTemplate(role, R"({"base": "TargetEnemy"})");
    AddTemplate("Arena", R"({"room": {"scenery": "Duskwood", "kind": "SurvivalMapConfiguration",
                             "layouts": [[[[-20, 0], [0, 0], [20, 0]], [[5, 0]], [[6, 0]], [[7, 0]]]]}})");
    // `fmt` turns doubled braces into literal ones. The two single pairs take the cap first and
    // then the name of the crew's enemy.
    UseTable<SurvivalScriptableObject>(fmt::format(
        R"({{"Worlds": [{{"rooms": [{{}}, {{}}]}}], "CrewPoints": [["Normal", 1]], "CapEnemies": [[0, 0, {}], [999, 0, 0]],
        "EnemyPool": [["c", ["{}"]], ["e", ["Extra"]], ["b", ["Boss"]], ["l", ["Last"]], ["f", ["Buff"]]],
        "RoomConfigs": [{{"roomLayouts": [0, [[0, [["c", 0, 0], ["c", 1, 1], ["c", 2, 9]]], [1, [["e"]]],
                                              [2, [["b"], {{"enemyPoolId": "l", "loopPoint": true}}]], [3, [["f"]]]]]}}]}})",
        cap, crewEnemy));
    Enter("Arena")->OnUpdate(0);
  }

  // Counts by the start of the name in `enemies`, not in `enemiesLife`.
  int Spawned(std::string_view role) const {
    return std::ranges::count_if(units->enemies,
                                 [&](const auto& enemy) { return enemy->Owner().name.starts_with(role); });
  }
};

TEST_F(SurvivalRoomTest, ComesByTheClock) {
  const auto& banners = Listen<BannerData>();
  Begin("Crew", 3);
  Run(0.1);
  EXPECT_TRUE(banners.back().IsActive);
  Run(4.5);
  EXPECT_EQ(Living(), 3);
  // Adds up to 14.8 s: ten extras and the first boss have come, the buff has not. It arrives by
  // 16.0 s, and by 31.0 s the boss has come a second time.
  Run(10.2);
  EXPECT_EQ(Spawned("Extra"), 10);
  EXPECT_EQ(Spawned("Boss"), 1);
  EXPECT_EQ(Spawned("Buff"), 0);
  EXPECT_TRUE(banners.back().IsActive);
  Run(1.2);
  EXPECT_EQ(Spawned("Buff"), 1);
  // Nobody has been killed, so the crew stays at its cap of 3.
  EXPECT_EQ(Spawned("Crew"), 3);
  Run(15);
  EXPECT_EQ(Spawned("Last"), 1);
  EXPECT_EQ(Spawned("Boss"), 2);
}

TEST_F(SurvivalRoomTest, RefillsForEverFromAllItsPlaces) {
  Begin("Crew", 8);
  std::set<int> latePlaces;  // roughly, as those who share one step aside
  for (int round = 0; round < 30; ++round) {
    Run(2);
    for (const auto& enemy : units->enemiesLife) {
      // Only rounds after the fifteenth count, to show that late refills still use every place.
      // Positions are rounded to the nearest 20, so 17 becomes 20 and 8 becomes 0.
      if (round > 15 && enemy->Owner().name.starts_with("Crew"))
        latePlaces.insert(20 * std::round(enemy->MidPosition().x / 20));
    }
    KillLiving();
  }
  EXPECT_EQ(latePlaces, std::set({-20, 0, 20}));
}

TEST_F(SurvivalRoomTest, AFailedSpawnEndsTheBurstAndTheNextOneTriesAgain) {
  AllowError("Latecomer");
  Begin("Latecomer", 2);
  Run(1);
  // Until now the name had no template and its spawns failed. The crew must still reach its cap of
  // 2 afterwards.
  AddTemplate("Latecomer", R"({"base": "TargetEnemy"})");
  Run(3.5);
  EXPECT_EQ(Spawned("Latecomer"), 2);
}

TEST(RoomPlanTest, NamesWhatWouldKeepARoomFromBeingPlayed) {
  // Pairs a plan with the number of its faults. The fifth, for example, has two: its first wave is
  // empty, and the only row of its second waits for row 0, which is itself.
  const std::pair<const char*, size_t> plans[] = {
      {R"({"ledges": [[0, 7, 10], [12, 14, 10]], "waves": [[["1001", 12, 14]]]})", 0},
      {R"({"ledges": [[0, 7, 10], [30, 14, 10]]})", 1},
      {R"({"ledges": [[0, 7, 10]], "traps": [[0, 7, 4]]})", 1},
      {R"({"blocks": [[0, 4, 10]], "traps": [[20, 0, 4]], "waves": [[["1001", 0], ["1001", 20], ["1001", 50]]]})", 3},
      {R"({"waves": [[], [["1001", 0, 0, 0, [0]]]]})", 2},
      {R"({"exit": [10, 0], "ledges": [[0, 7, 16], [10, 13, 16]]})", 1},
  };
  for (const auto& [plan, faults] : plans) {
    EXPECT_EQ(FromJson<RoomPlan>(Json::Parse(plan), JsonStyle::Asset).Faults().size(), faults) << plan;
  }
}
