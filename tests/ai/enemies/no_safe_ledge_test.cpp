/*
 * Puts one boss or champion at a time into the bare shape of the rooms where the game data places
 * it, and checks that a hero who stands still is hurt on each ledge within a minute. Rooms
 * collects the names from the tables of the game modes, Build loads a stripped copy of a room, and
 * the test then spawns, waits and clears for one ledge after another. A single hero and a single
 * hit counter serve the whole case, so each ledge needs a fresh counter and a field emptied of the
 * enemy before it.
 */
#include "ai/enemy_test.h"
#include "config/campaign/campaign_table.h"
#include "config/core/config_utils.h"
#include "config/modes/boss_raid_table.h"
#include "config/modes/dungeon_table.h"
#include "config/modes/gold_mine_table.h"
#include "config/modes/survival_tables.h"
#include "config/modes/tower_table.h"
#include "map/room_test.h"
#include "map/rooms/room_plan.h"

namespace {

constexpr float kPatience = 60;  // seconds

RoomPlan PlanOf(const std::string& room) {
  return FromJson<RoomPlan>(Assets::LoadJson(room)["room"], JsonStyle::Asset);
}

/// Each boss and champion, alone with an idle hero on every ledge of the rooms in which the player meets it.
class NoSafeLedge : public RoomTest, public testing::WithParamInterface<std::string> {
 protected:
  // Gathers names in a set, so a room that several modes share is played once.
  std::set<std::string> Rooms() const {
    std::set<std::string> rooms;
    const auto campaign = ConfigUtils::GetDatabase<CampaignScriptableObject>();
    for (int world = 0; world < campaign->WorldCount(); ++world) {
      AddFrom(*campaign->GetWorldRoomConfigData(world), rooms);
    }
    for (const WorldRoomConfigData& dungeon : ConfigUtils::GetDatabase<DungeonScriptableObject>()->roomConfig) {
      AddFrom(dungeon, rooms);
    }
    AddFrom(*ConfigUtils::GetDatabase<TowerScriptableObject>(), rooms);
    AddFrom(*ConfigUtils::GetDatabase<GoldMineScriptableObject>(), rooms);
    AddFrom(*ConfigUtils::GetDatabase<SurvivalScriptableObject>(), rooms);
    AddFrom(*ConfigUtils::GetDatabase<SurvivalCampaignScriptableObject>(), rooms);
    const auto raid = ConfigUtils::GetDatabase<BossRaidScriptableObject>();
    // The raid's rooms are not matched against waves: once the raid has a power for this id, all
    // of them count.
    if (raid->GetEnemyPower(GetParam())) {
      for (const RemoteRoomConfig& room : raid->RoomConfigs) rooms.insert(room.roomName);
    }
    return rooms;
  }

  static void AddFrom(const WorldRoomConfigData& world, std::set<std::string>& rooms) {
    for (const RoomConfigData& room : world.rooms) {
      // Here the waves stand in the room's own plan and name their enemies directly.
      for (const auto& wave : PlanOf(room.worldName).waves) {
        if (std::ranges::count(wave, GetParam(), &RoomPlan::Spawn::enemy) > 0) rooms.insert(room.worldName);
      }
    }
  }

  static void AddFrom(const RoomLayoutTable& table, std::set<std::string>& rooms) {
    for (const RemoteRoomConfig& room : table.RoomConfigs) {
      for (const auto& wave : room.GetRoomLayout().waves) {
        for (const RemoteRoomEnemyLayoutConfig& entry : wave.enemies) {
          // These waves name pools instead of enemies, so the room counts as soon as one pool of
          // one wave lists the id.
          if (std::ranges::count(table.GetEnemyPool(entry.enemyPoolId).enemies, GetParam()) > 0)
            rooms.insert(room.roomName);
        }
      }
    }
  }

  /// The room's shape alone, without its own dangers.
  RoomPlan Build(const std::string& room) {
    RoomPlan plan = PlanOf(room);
    plan.kind = "MapConfiguration";
    plan.traps.clear();
    plan.waves.clear();
    plan.layouts.clear();
    // The "Bare" prefix gives the stripped copy a key of its own beside the room it was made from.
    AddTemplate("Bare" + room, fmt::format(R"({{"room": {}}})", ToJson(plan).Dump()));
    Load("Bare" + room);
    return plan;
  }

  void Clear() {
    // The killing is part of the condition and is repeated at each check, so enemies that appear
    // while others die are killed too.
    RunUntil(
        [&] {
          for (const Ref<IAgent>& living : units->GetEnemies()) {
            if (living.As<Component>()->Owner().IsActive()) Kill(nullptr, living);
          }
          return units->enemiesLife.empty();
        },
        30);
    // Shots can outlive their owner, and one still in flight would count as a hit on the next
    // ledge.
    Run(3);
  }
};

TEST_P(NoSafeLedge, AnIdleHeroIsHurtOnEveryLedgeWithinAMinute) {
  const Ref<Hero> hero = SpawnHero();
  SetStat(hero, AttributeType::HealthMax, 1e6f);
  int hits = 0;
  // Adds one only for a blow on the hero that takes something; hits on others and blows of zero
  // add nothing.
  const auto counting = Bus::Subscribe<Damage>([&](const Damage& hit) { hits += hit.Target == hero && hit.Value > 0; });
  const std::set<std::string> rooms = Rooms();
  // Without a room the loops below would pass without having played anything.
  EXPECT_FALSE(rooms.empty());
  for (const std::string& room : rooms) {
    for (const RoomPlan::Strip& ledge : Build(room).ledges) {
      SpawnEnemy(0, GetParam());
      hero->characterActor->Teleport(Vec3(ledge.x, ledge.y, 0));
      hero->vitals->SetHealth(1e6f);
      // Cleared after the teleport, so that a hit on the way to this ledge is not taken for one on
      // it.
      hits = 0;
      EXPECT_TRUE(RunUntil([&] { return hits > 0; }, kPatience)) << room << ": " << ledge.x << ", " << ledge.y;
      Clear();
    }
  }
}

// The id itself serves as the name of the case, which works because GoogleTest accepts letters and
// digits there and no id comes twice.
INSTANTIATE_TEST_SUITE_P(Shipped, NoSafeLedge,
                         testing::Values("2101", "2102", "2103", "2105", "2106", "3001", "3002", "3004", "3005", "3006",
                                         "3007", "3009", "3011", "3012", "3013", "3014", "3015", "3016", "3017", "3018",
                                         "3019", "3020", "3021"),
                         [](const auto& info) { return info.param; });

}  // namespace
