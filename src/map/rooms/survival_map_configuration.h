#pragma once

#include "map/rooms/crew_map_configuration.h"

/// The room of the survival event, which never clears. Extra enemies, bosses and buff carriers come by the clock.
class SurvivalMapConfiguration : public CrewMapConfiguration {
 public:
  void InitMap(const RoomDefinitionConfig* roomConfig, int WorldId, int RoomId) override;
  void Init(bool withoutEnemy) override;

 private:
  const SurvivalTable& SurvivalConfig() const override;
  Task<> SpawnExtraEnemy();
  Task<> DisplayBanner();
  void SpawnBoss() { ActiveWave(kBossWave); }
  void SpawnBuff() { ActiveWave(kBuffWave); }

  float timeShowBannerWarning = 10;  // before each boss
  int timeIntervalSpawnBoss = 10;
  FIELDS(SurvivalMapConfiguration, timeShowBannerWarning, timeIntervalSpawnBoss)

  CancelSource banner;
};
