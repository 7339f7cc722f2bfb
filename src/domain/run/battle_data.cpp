/*
 * Holds the state of a run and answers questions about its current room from the config tables.
 * One `Config` starts afresh with new seeds and lists, while the other takes both from a snapshot.
 * The mode, world and room choose the table and row, so they must be set before any lookup. The
 * enemy bonuses go through `FindCurrentRoom`, which turns a missing row into null and so into no
 * bonus from the room.
 */
#include "domain/run/battle_data.h"

#include <stdexcept>

#include "config/campaign/campaign_table.h"
#include "config/core/config_utils.h"
#include "config/heroes/hero_collection.h"
#include "config/modes/boss_raid_table.h"
#include "config/modes/dungeon_table.h"
#include "config/modes/gold_mine_table.h"
#include "config/modes/survival_tables.h"
#include "config/modes/tower_table.h"
#include "domain/player/player_data.h"
#include "domain/records/hero_record.h"
#include "domain/records/inventory_record.h"
#include "platform/math/random.h"
#include "platform/time/date_time.h"

using ConfigUtils::GetDatabase;

namespace {

int64_t NewSeed() { return DateTime::Now().Ticks(); }

/// Empty for a mode whose rooms are not built from rows.
Ref<RoomLayoutTable> LayoutTableOf(GameMode mode) {
  switch (mode) {
    case GameMode::Tower:
      return *GetDatabase<TowerScriptableObject>();
    case GameMode::BossRaid:
      return *GetDatabase<BossRaidScriptableObject>();
    case GameMode::GoldMine:
      return *GetDatabase<GoldMineScriptableObject>();
    case GameMode::Survival:
      return *GetDatabase<SurvivalScriptableObject>();
    // Campaign worlds and dungeons do not get this far, since both callers deal with them first.
    default:
      return nullptr;
  }
}

// These three modes read their rooms and worlds from the campaign table.
bool PlaysCampaignWorlds(GameMode mode) {
  return mode == GameMode::Campaign || mode == GameMode::Tutorial || mode == GameMode::MapEditor;
}

/// The table keeps the row.
std::shared_ptr<const CampaignData> Borrow(const CampaignData& row) { return {std::shared_ptr<void>(), &row}; }

/// A resumed run keeps its seed for the first room that draws, which is the one that it was left in.
constexpr int kAnyRoom = -2;

}  // namespace

void BattleData::Config(GameMode myGameMode, int worldId, int roomId, bool isIgnoreGuid, bool isPractice) {
  IsPractice = isPractice;
  gameMode = myGameMode;
  WorldId = worldId;
  RoomId = roomId;
  // A caller that keeps the id has its new run go on under the last one's.
  if (!isIgnoreGuid) RunId = Random::NewGuid();
  RevivedAtRoom = -1;
  RerollBoonCount = RerollFreeBoonCount = 0;
  Init();
  // The last one has counted the rerolls of other modes too.
  GameProgress = std::make_shared<::GameProgress>();
  // Both seeds start out equal; `GetNextSeed` later replaces only the first.
  AngleBoonRollSeed = GlobalSeed = NewSeed();
  RunFromSaved = false;
  IsFirstCheckRunFromSave = true;
  _attributeRuntimeInGame = NewSharedList<SerializeAttributeModifier>();
}

// Resumes from the snapshot's values. Its reroll count is cut to 0 or 1, so a stored 3 becomes 1.
// The pointer is taken by value, which keeps the snapshot alive even if the caller's own pointer
// is replaced.
void BattleData::Config(std::shared_ptr<::GameProgress> gameProgress) {
  IsPractice = false;
  gameMode = gameProgress->GameMode;
  WorldId = gameProgress->WorldId;
  RoomId = gameProgress->RoomId;
  WorldDifficultyType = gameProgress->WorldDifficultyType;
  DungeonType = gameProgress->DungeonType;
  EventId = gameProgress->EventId;
  RunId = gameProgress->RunId;
  // A run goes by whether it has rerolled, and the snapshot counts how often.
  RerollBoonCount = std::min(gameProgress->RerollBoonCount, 1);
  RerollFreeBoonCount = gameProgress->RerollFreeBoonCount;
  RevivedAtRoom = gameProgress->RevivedAtRoom;
  StagePassedCache = gameProgress->StagePassedCache;
  ClaimFirstRewardStage = gameProgress->ClaimFirstRewardStage;
  // A stored 0 stands for no seed, so a new one is drawn.
  AngleBoonRollSeed = gameProgress->AngleRollBoonSeed != 0 ? gameProgress->AngleRollBoonSeed : NewSeed();
  roomSeed = kAnyRoom;
  // The snapshot has no seed of its own for the level-up draw, which therefore restarts from the
  // global one.
  BoonRollNormalSeed = GlobalSeed = gameProgress->GlobalSeed;
  _attributeRuntimeInGame = gameProgress->Modifiers;
  // Must follow the other reads, because the move leaves the parameter empty.
  GameProgress = std::move(gameProgress);
  RunFromSaved = true;
  IsFirstCheckRunFromSave = false;
}

void BattleData::SetDungeonData(::WorldDifficultyType worldDifficultyType, ::DungeonType dungeonType, int eventId,
                                int worldId) {
  WorldDifficultyType = worldDifficultyType;
  DungeonType = dungeonType;
  EventId = eventId;
  // `Config` does not touch the difficulty, dungeon type or event id, so the values set above
  // survive it. The run starts in room 0.
  Config(GameMode::Dungeon, worldId, 0);
}

void BattleData::Init() {
  StagePassedCache = NewSharedList<int>();
  ClaimFirstRewardStage = NewSharedList<int>();
}

void BattleData::SetRoomData(int roomId, ::RoomDifficulty roomDifficulty, ::RoomType roomType) {
  RoomId = roomId;
  RoomDifficulty = roomDifficulty;
  RoomType = roomType;
}

void BattleData::PassRoom(int roomId) {
  // Appends without looking for duplicates. In a resumed run the snapshot holds the same list and
  // sees the room at once.
  if (roomId >= 1) StagePassedCache->push_back(roomId);
}

void BattleData::ClaimFirstReward(int roomId) {
  if (roomId >= 1) ClaimFirstRewardStage->push_back(roomId);
}

// Marks the current room as drawn for and compares it with the room marked before. If the mark is
// -1, a first call in room 3 draws a seed and returns true; a second call there finds 3 and
// returns false with the same seed. After a resume the mark is `kAnyRoom`, so the saved seed is
// handed out once more with false, and the next room draws anew.
bool BattleData::GetNextSeed(int64_t& nextSeed) {
  const int drawnFor = std::exchange(roomSeed, RoomId);
  const bool isNew = drawnFor != RoomId && drawnFor != kAnyRoom;
  if (isNew) AngleBoonRollSeed = NewSeed();
  nextSeed = AngleBoonRollSeed;
  return isNew;
}

std::shared_ptr<const CampaignData> BattleData::GetCampaignData(int world, int room) const {
  if (PlaysCampaignWorlds(gameMode))
    return Borrow(GetDatabase<CampaignScriptableObject>()->GetCampaignData(world, room));
  if (gameMode == GameMode::Dungeon) {
    // Copied because a rate is changed below, and the table's own row has to stay as it is. The
    // other modes get a pointer that does not own the row.
    auto copy = std::make_shared<CampaignData>(GetDatabase<DungeonScriptableObject>()->GetCampaignData(world, room));
    // The dungeons are balanced around the health rate standing in here.
    copy->enemyDamageIncreaseRate = DungeonDifficulty().enemyHpIncreaseRate;
    return copy;
  }
  const Ref<RoomLayoutTable> table = LayoutTableOf(gameMode);
  return table ? Borrow(table->GetRemoteRoomLayoutConfig(world, room)) : nullptr;
}

const BaseWorldData* BattleData::GetWorldCampaignData() const {
  if (PlaysCampaignWorlds(gameMode)) return GetDatabase<CampaignScriptableObject>()->GetCampaignDataById(WorldId);
  if (gameMode == GameMode::Dungeon) return GetDatabase<DungeonScriptableObject>()->GetCampaignData(WorldId);
  const Ref<RoomLayoutTable> table = LayoutTableOf(gameMode);
  return table ? &table->GetCampaignData(WorldId) : nullptr;
}

// Only a row that is not found counts as no room; other exceptions go on to the caller.
std::shared_ptr<const CampaignData> BattleData::FindCurrentRoom() const {
  try {
    return GetCampaignData();
  } catch (const std::out_of_range&) {
    return nullptr;
  }
}

const IncreaseStatEnemyDifficulty& BattleData::DungeonDifficulty() const {
  // The difficulty's numeric value is the index, so the table's order must match the enum. A value
  // beyond its end throws.
  return GetDatabase<DungeonScriptableObject>()->statEnemyDifficulty.at(static_cast<size_t>(WorldDifficultyType));
}

// Adds the dungeon's difficulty to the room's own rate, both stored as percentages: 50 and 30 give
// 0.8. Outside dungeons only the room counts.
float BattleData::GetIncreaseMaxHealthEnemy() const {
  const auto room = FindCurrentRoom();
  const float difficulty = gameMode == GameMode::Dungeon ? DungeonDifficulty().enemyHpIncreaseRate / Percent : 0;
  return difficulty + (room ? room->enemyHpIncreaseRate / Percent : 0);
}

float BattleData::GetIncreaseAttackEnemy() const {
  const auto room = FindCurrentRoom();
  const float difficulty = gameMode == GameMode::Dungeon ? DungeonDifficulty().enemyDamageIncreaseRate / Percent : 0;
  // In a dungeon the room's part is the difficulty's health rate, which `GetCampaignData` puts
  // there. A damage rate of 20 and a health rate of 50 thus give 0.2 + 0.5 = 0.7.
  return difficulty + (room ? room->enemyDamageIncreaseRate / Percent : 0);
}

float BattleData::GetBuffWeeklyEvent() const {
  if (gameMode != GameMode::Dungeon) return 0;
  const WeeklyEventConfig* event = GetDatabase<WeeklyEventScriptableObject>()->GetWeeklyEvent(EventId);
  // An event id without a row grants no bonus.
  if (!event) return 0;
  PlayerData& player = PlayerData::Manager();
  const HeroCollectionItem& hero = GetDatabase<HeroCollection>()->heroes.at(player.HeroRoammingData->HeroSelected);
  const auto weapon = player.InventoryRoammingData->GetItem(EquipmentType::Weapon);
  // Without a weapon an empty option is passed, and the hero's element still is.
  return event->BonusFor(hero.heroElementalType, weapon ? std::optional(weapon->DbKey) : std::nullopt);
}
