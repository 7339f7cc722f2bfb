#pragma once

#include <map>
#include <memory>
#include <vector>

#include "config/modes/survival_tables.h"
#include "gameplay/modes/survival_treasure_runtime.h"
#include "map/rooms/crew_map_configuration.h"

class AttributeModifierRuntime;
class BaseBattleGameController;
class BattleManager;
class BattleProgressionController;
class IEventStageService;

/// How far a survival room has come. It travels in the run's counters, and so in its snapshot.
struct SurvivalCampaignProgressData {
  std::map<int, int> _poolIdData;
  int _indexTimeCap = 0;
  int _nextTimeCap = 0;
  float _battleTime = 0;
  // The next row of each schedule.
  int _cacheDmgTargetTimeIndex = 0;
  int _cacheHpTargetTimeIndex = 0;
  int _cacheExpTargetTimeIndex = 0;
  int _cacheAngelSpawnTimeIndex = 0;
  std::vector<float> spawnBossTime;  // of the warnings still to come
  int totalBossLeft = 0;
  std::vector<SurvivalTreasureConfig> survivalTreasureConfigs;  // not granted yet
  FIELDS(SurvivalCampaignProgressData, _poolIdData, _indexTimeCap, _nextTimeCap, _battleTime, _cacheDmgTargetTimeIndex,
         _cacheHpTargetTimeIndex, _cacheExpTargetTimeIndex, _cacheAngelSpawnTimeIndex, spawnBossTime, totalBossLeft,
         survivalTreasureConfigs)
};

/// The last stand of a campaign world. Enemies keep coming and growing by a clock of its own, which stands still while
/// a boss is fought. The run is saved after each boss, and won with the last.
class SurvivalCampaignConfiguration : public CrewMapConfiguration {
 public:
  static constexpr const char* ShareKey = "SurvivalCampaignProgress";
  /// The seconds from a boss's warning to the boss.
  static constexpr int ShowBannerBeforeSpawnBossCapping = 3;

  SurvivalCampaignConfiguration() { crewPointSpawn = 5; }

  void InitMap(const RoomDefinitionConfig* roomConfig, int WorldId, int RoomId) override;
  void Init(bool withoutEnemy) override;
  void OnUpdate(float) override;
  float RoomTime() const { return _battleTime; }

  void Inject(Scope& scope) override;
  void OnDestroy() override;

 private:
  const SurvivalCampaignScriptableObject& SurvivalConfig() const override;
  bool CanRefill() const override { return !timedSpawning.IsCancelled(); }
  void HandleEnemySpawnedMsg(const EnemySpawned& message) override;

  Task<> PrepareUI();
  void AddEnemyGrowth();
  void ScheduleBosses();
  void RestoreCrew();
  void SaveProgress();
  void FollowSchedules();
  /// True when the countdown has run out, and then it starts again from that setting.
  bool CountDown(float& countDown, std::string_view setting) const;

  void StartSpawnEnemies();
  void SpawnExtraEnemy();
  Task<> CheckSpawnBoss();
  Task<> ShowBanner();
  void OnBossKilled(const Damage& damage);
  Task<> AnnounceCleared();

  Task<> SpawnAngel();
  Task<> CallNPC();
  Task<Rental> SpawnTimer(Vec3 position, float seconds);
  /// Beside the hero, at a distance between these two settings, on a side where there is room.
  Vec3 GetNpcSpawnPosition(std::string_view minSetting, std::string_view maxSetting) const;

  float angelTimerHeight = 17;
  float npcTimerHeight = 12;
  FIELDS(SurvivalCampaignConfiguration, angelTimerHeight, npcTimerHeight)

  Ref<IEventStageService> _eventStageService;
  Ref<BattleManager> battleManager;
  Ref<BattleProgressionController> ProgressionController;
  Ref<BaseBattleGameController> currentGameController;

  SurvivalCampaignProgressData _survivalProgressData;
  std::vector<SurvivalTreasureRuntime> treasures;
  std::shared_ptr<AttributeModifierRuntime> _dmgEnemyModifierMap;
  std::shared_ptr<AttributeModifierRuntime> _hpEnemyModifierMap;
  Rental uICampaignSurvivalGameplayView;
  CancelSource timedSpawning;  // cancelled from a boss's warning to its death
  bool isFightBoss = false;
  float npcSpawnOnYAxis = 0;
  float countDownToCollectFx = 0;
  float allowInGameGachaCappingTime = 0;
  int assignOnBossKillActionToFollowingEnemy = 0;  // the next enemies are a split boss's children
  int bossChildrenLeft = 0;
};
