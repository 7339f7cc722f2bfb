#include <benchmark/benchmark.h>

#include "domain/player/player_data.h"
#include "domain/records/analytics_record.h"
#include "domain/records/campaign_record.h"
#include "domain/records/inventory_record.h"
#include "domain/records/quest_record.h"
#include "platform/scene/engine.h"
#include "platform/storage/temporary_folder.h"

namespace {

/// The time that counts is the CPU's: the rest is the wait for the disk.
void StoreLateGameSave(benchmark::State& state) {
  const TemporaryFolder folder;
  const Engine engine({.dataFolder = folder.Path()});
  PlayerData& player = PlayerData::Manager();
  for (int item = 0; item < 1000; ++item) player.InventoryRoammingData->AddItem(40000);
  for (int world = 0; world < 20; ++world) {
    for (int room = 0; room < 20; ++room) {
      player.CampaignRoammingData->PassStage(world, room, WorldMode::Easy);
      player.AnalyticsRoamingData->AddRoomStatistics({GameMode::Campaign, world, room}, 1);
      player.QuestRoammingData->GetQuestCategory(QuestCategoryType::EventDice, world).GetQuestUserData(room);
    }
  }
  for (auto _ : state) player.SaveAll();
}
BENCHMARK(StoreLateGameSave)->Unit(benchmark::kMillisecond);

}  // namespace
