/*
 * Runs the endless room by timers laid over the crew room's own set-up. Init starts separate
 * clocks for extra enemies, bosses, buff carriers and the boss warning, which shares the boss
 * interval but starts earlier by the warning's length. Extra enemies are spawned one after another
 * here, while bosses and buff carriers come by activating their waves.
 */
#include "map/rooms/survival_map_configuration.h"

#include "config/core/config_utils.h"
#include "config/modes/survival_tables.h"
#include "domain/messages/battle_messages.h"
#include "foundation/logging/debug.h"
#include "map/waves/wave.h"
#include "platform/core/bus.h"
#include "platform/core/reactive.h"
#include "platform/core/wait.h"

REGISTER_COMPONENT(SurvivalMapConfiguration)

void SurvivalMapConfiguration::InitMap(const RoomDefinitionConfig* roomConfig, int WorldId, int RoomId) {
  CrewMapConfiguration::InitMap(roomConfig, WorldId, RoomId);
  for (const auto& wave : m_WaveEnemies) wave->loopPoint = 0;  // Only the campaign's room repeats a part of a wave.
  if (!waves.empty()) Debug::Log(" Init Map Completed! ");
}

void SurvivalMapConfiguration::Init(bool withoutEnemy) {
  CrewMapConfiguration::Init(withoutEnemy);
  Interval(timeIntervalSpawn).Subscribe(this, &SurvivalMapConfiguration::SpawnExtraEnemy);
  // With a boss every 60 seconds and a warning of 10, banners show at 50, 110 and 170 and bosses
  // come at 60, 120 and 180.
  CallAfter(timeIntervalSpawnBoss - timeShowBannerWarning, DestroyToken(), [this] {
    DisplayBanner().Forget();
    Interval(timeIntervalSpawnBoss).Subscribe(this, &SurvivalMapConfiguration::DisplayBanner);
  });
  Interval(timeIntervalSpawnBoss).Subscribe(this, &SurvivalMapConfiguration::SpawnBoss);
  Interval(timeIntervalSpawnBuff).Subscribe(this, &SurvivalMapConfiguration::SpawnBuff);
}

const SurvivalTable& SurvivalMapConfiguration::SurvivalConfig() const {
  return *ConfigUtils::GetDatabase<SurvivalScriptableObject>();
}

Task<> SurvivalMapConfiguration::SpawnExtraEnemy() {
  // One spawn is tried even when totalExtraSpawn is zero, and the first that returns false ends
  // the batch.
  for (int left = std::max(totalExtraSpawn, 1); left > 0; --left) {
    if (!co_await SpawnOne(kExtraWave, {})) break;
  }
}

Task<> SurvivalMapConfiguration::DisplayBanner() {
  Bus::Publish(BannerData{.IsActive = true});
  // Where one warning follows on the heels of the last, the old one's end must not hide the new one.
  co_await Delay(timeShowBannerWarning, banner.Renew() | DestroyToken());
  Bus::Publish(BannerData{.IsActive = false});
}
