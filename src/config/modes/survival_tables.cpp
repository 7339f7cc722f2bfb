/*
 * Answers what a survival room needs at a given fight time: rewards, enemy bonuses and the crew
 * budget, along with the crew points of each enemy type. SurvivalTable holds the shared schedules
 * and builds the indexes in Init, which must run before crew points or bands are looked up. The
 * event table adds searches for the row or chest in force, and the campaign table adds named
 * settings. Their CheckRules extend the shared one, which enforces the order that those searches
 * rely on.
 */
#include "config/modes/survival_tables.h"

#include <algorithm>
#include <ranges>

#include "config/campaign/campaign_table.h"
#include "config/core/table_rules.h"
#include "config/map_modifiers/map_modifier_table.h"
#include "foundation/logging/debug.h"
#include "platform/text/number_text.h"

REGISTER_TYPE(SurvivalScriptableObject)
REGISTER_TYPE(SurvivalCampaignScriptableObject)

namespace {

constexpr size_t kWaveCount = 4;  // crew, extra, boss, buff

// CheckRules reads each of these through GetValue, so a key added here needs a row in ValueConfig
// with a number above 0.
constexpr std::string_view kCampaignSettings[] = {
    "gachaBoxCappingTime", "collectDropVfxCappingTime", "angelSpawnMinOffsetPlayer", "angelSpawnMaxOffsetPlayer",
    "angelExistTime",      "npcSpawnMinOffsetPlayer",   "npcSpawnMaxOffsetPlayer",   "npcExistTime"};

// BinarySearch depends on both rules: it throws on an empty list and finds the wrong row if the
// times don't ascend.
void CheckSchedule(std::string_view list, const auto& rows, TableRules& rules) {
  rules.Covers(list, rows, 1);
  rules.Ascending(list, rows, [](const auto& row) { return row.time; });
}

}  // namespace

void SurvivalTable::Init() {
  RoomLayoutTable::Init();
  crewPoints.Build(CrewPoints, &EnemyCrewpointConfig::enemyType);
  bands.Build(CapEnemies, &ValueTimeWithMaxConfig::time);
}

bool SurvivalTable::TryGetEnemyPool(const std::string& poolId, const EnemyPoolConfig*& pool) const {
  // The caller's pointer is overwritten on a miss too, with null, so an earlier pool does not
  // survive a failed call.
  pool = poolsById.Find(poolId);
  if (pool) return true;
  std::vector<std::string_view> known;
  for (const EnemyPoolConfig& row : EnemyPool) known.push_back(row.enemyPoolId);
  Debug::LogError(fmt::format("Enemy pool with id {0} not found in any group {1}", poolId, known));
  return false;
}

bool SurvivalTable::TryGetCrewPoint(EnemyType type, int& crewPoint) const {
  const EnemyCrewpointConfig* row = crewPoints.Find(type);
  // Only the result tells a miss from a row whose cost is 0, since both give the same number.
  crewPoint = row ? row->point : 0;
  return row;
}

bool SurvivalTable::TryGetCrewPointThreshold(int time, int& min, int& max) const {
  // The time must match exactly. With bands at 0 and 60, time 30 is a miss, so a caller keeps the
  // last band it got until the next one starts.
  const ValueTimeWithMaxConfig* band = bands.Find(time);
  min = band ? static_cast<int>(band->value) : -1;
  max = band ? static_cast<int>(band->max) : -1;
  return band;
}

void SurvivalTable::CheckRules(TableRules& rules) const {
  RoomLayoutTable::CheckRules(rules);
  CheckSchedule("SurvivalTreasures", SurvivalTreasures, rules);
  CheckSchedule("ExpTimes", ExpTimes, rules);
  CheckSchedule("DamageTimes", DamageTimes, rules);
  CheckSchedule("HpTimes", HpTimes, rules);
  CheckSchedule("CapEnemies", CapEnemies, rules);
  // Because bands match by exact time, a fight would otherwise begin without a budget.
  rules.Require(bands.Contains(0), "CapEnemies has no row for time 0");
  for (const auto& band : CapEnemies) rules.Require(band.value <= band.max, "the band at {} is empty", band.time);
  for (const EnemyType type : {EnemyType::Normal, EnemyType::Elite, EnemyType::Boss}) {
    // A type without a row would count as 0 and so take nothing from the budget.
    rules.Require(crewPoints.Contains(type), "CrewPoints lacks {}", type);
  }
  for (const RemoteRoomConfig& room : RoomConfigs) {
    rules.Covers(fmt::format("the list of waves of room {}", room.roomId), room.roomLayouts.waves, kWaveCount);
  }
}

void SurvivalScriptableObject::Init() {
  SurvivalTable::Init();
  IndexWorlds(Worlds);
  chestsByTime.Build(HighscoreTreasures, &HighscoreTreasureConfig::time);
}

const ValueTimeConfig& SurvivalScriptableObject::BinarySearch(int time, const std::vector<ValueTimeConfig>& rows) {
  // This is the first row later than `time`, so the one before it is in force. With rows at 0, 60
  // and 120, time 60 finds 120 and steps back to 60, and time 200 finds the end and steps back to
  // 120.
  const auto next = std::ranges::upper_bound(rows, time, {}, &ValueTimeConfig::time);
  // If every row is later, there is nothing to step back to and the first one serves. An empty
  // list also takes this branch, where `at` throws.
  return next == rows.begin() ? rows.at(0) : *std::prev(next);
}

const HighscoreTreasureConfig* SurvivalScriptableObject::GetHighscoreTreasure(int duration) const {
  // Going backwards through ascending times meets the latest chest reached first. With chests at
  // 60, 120 and 180, a duration of 150 gives the one at 120, and 59 gives null.
  for (const HighscoreTreasureConfig& chest : HighscoreTreasures | std::views::reverse) {
    if (chest.time <= duration) return &chest;
  }
  return nullptr;
}

void SurvivalScriptableObject::CheckRules(TableRules& rules) const {
  SurvivalTable::CheckRules(rules);
  CheckSchedule("HighscoreTreasures", HighscoreTreasures, rules);
  rules.Unique("HighscoreTreasures", HighscoreTreasures, &HighscoreTreasureConfig::chestId);
  rules.Covers("BuffConfig", BuffConfig, 2);
  for (const SurvivalBuffList& list : BuffConfig) {
    // A day has a debuff other than yesterday's, and two different buffs.
    rules.Covers(list.type, list.mods, 2);
    for (const std::string& id : list.mods) RequireMapModifier(id, rules);
  }
}

float SurvivalCampaignScriptableObject::GetValue(std::string_view key) const {
  return Parse<float>(RequireRow(ValueConfig, &GameConfigValueCSV::key_str, key).value.value_or(""));
}

void SurvivalCampaignScriptableObject::CheckRules(TableRules& rules) const {
  SurvivalTable::CheckRules(rules);
  rules.Ascending("SpawnAngel", SpawnAngel, &ValueTimeConfig::time);
  for (const std::string_view key : kCampaignSettings) rules.Require(GetValue(key) > 0, "{} must be above 0", key);

  const CampaignScriptableObject& campaign = *GetDatabase<CampaignScriptableObject>();
  for (int worldId = 0; worldId < campaign.WorldCount(); ++worldId) {
    const WorldCampaignData* world = campaign.GetCampaignDataById(worldId);
    // Ids without a world and worlds without a survival slot need no room here.
    if (!world || !FindRow(world->rooms, &CampaignData::roomType, RoomType::Survival)) continue;
    rules.Require(roomsById.Contains(worldId), "RoomConfigs lacks the survival room of world {}", worldId);
  }
}
