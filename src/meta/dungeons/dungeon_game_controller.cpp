/*
 * Runs a weekly event's dungeon on top of the catalogue controller, with rooms, boxes and reports
 * of its own. The event's id and the difficulty come from battleData, which must be filled before
 * boxes are made or the run ends. At the end the quests are triggered and the result is written to
 * the event's record, and only then does the base class go on.
 */
#include "meta/dungeons/dungeon_game_controller.h"

#include <algorithm>

#include "config/core/config_utils.h"
#include "config/modes/dungeon_table.h"
#include "config/quests/quest_types.h"
#include "domain/player/player_data.h"
#include "domain/records/event_record.h"
#include "domain/run/battle_data.h"
#include "meta/dungeons/dungeon_box_drops.h"
#include "meta/quests/quest_manager.h"
#include "platform/core/scope.h"
#include "ui/framework/navigation/scene_loading.h"

REGISTER_COMPONENT(DungeonGameController)

namespace {

constexpr int kWeeklyEventsTab = 0;

EventRoammingData& Events() { return *PlayerData::Manager().EventRoammingData; }

const DungeonScriptableObject& Dungeons() { return *ConfigUtils::GetDatabase<DungeonScriptableObject>(); }

}  // namespace

void DungeonGameController::Inject(Scope& scope) {
  CatalogueGameController::Inject(scope);
  questManager = scope.Resolve<QuestManager>();
}

Task<> DungeonGameController::Initialize() {
  PopupUtility::ReturnToScreen("ScreenEvent", {kWeeklyEventsTab});
  return CatalogueGameController::Initialize();
}

Task<> DungeonGameController::LoadMap() {
  RoomToLoad room = ChooseRoom();
  PublishRoom(room);
  co_await LoadRoom(room);
  // The preload waits until the chosen room has been published and loaded.
  PreloadNextRoom();
}

// The mode plays no part, because these dungeons have a table of their own that goes by the world.
const RoomConfigData* DungeonGameController::GetRandomRoomName(GameMode, int worldId, int roomIndex,
                                                               const PlayedRooms& ignores) const {
  return Dungeons().GetRandomRoomName(worldId, roomIndex, ignores);
}

const GachaWorldConfig* DungeonGameController::GetGachaWorldConfig(GameMode, int worldId,
                                                                   WorldDifficultyType difficulty) const {
  return Dungeons().GetGachaWorldConfig(worldId, difficulty);
}

std::unique_ptr<BoxDrops> DungeonGameController::MakeBoxDrops() const {
  return std::make_unique<DungeonBoxDrops>(battleData->EventId, battleData->WorldDifficultyType);
}

Task<> DungeonGameController::OnBeforeEnd(BattleResultType result) {
  questManager->Trigger(QuestType::PlayDungeon, 1, {}, /*canSave=*/false);
  questManager->Trigger(QuestType::PlayEventId, 1, {}, /*canSave=*/false, battleData->EventId);
  RecordRun(result);
  return CatalogueGameController::OnBeforeEnd(result);
}

void DungeonGameController::RecordRun(BattleResultType result) const {
  const WorldDifficultyType difficulty = battleData->WorldDifficultyType;
  const bool won = result == BattleResultType::Win;
  WeeklyEventUserData& event = Events().GetWeeklyEvent(battleData->EventId);
  int64_t& furthest = event.GetRoomId(static_cast<int>(difficulty)).value;
  // A lost room does not count as passed: losing in room 7 records 6, winning there records 7, and
  // losing in room 0 records 0. The outer maximum keeps a shorter run from lowering an earlier
  // result.
  furthest = std::max<int64_t>(furthest, won ? battleData->RoomId : std::max(battleData->RoomId - 1, 0));
  if (won) {
    WorldDifficultyType& highest = event.GetDifficulty(difficulty).maxDifficultyWin;
    highest = std::max(highest, difficulty);
    auto& sweepable = Events().GetSweepEventUserData(battleData->EventId).Difficulties;
    // The check keeps each difficulty in the list once, however often it is won.
    if (std::ranges::count(sweepable, difficulty) == 0) sweepable.push_back(difficulty);
  }
  PlayerData::Manager().EventRoammingData.Save();
}

RoomReport DungeonGameController::Report() const {
  RoomReport report = ReportWithin(battleData->EventId);
  // This replaces whatever world ReportWithin has filled in, so it has to come after that call.
  report.worldId = static_cast<int>(battleData->WorldDifficultyType);
  return report;
}
