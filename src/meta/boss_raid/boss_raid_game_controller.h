#pragma once

#include "config/core/game_config_value.h"
#include "gameplay/modes/timed_game_controller.h"

class AttributeModifierRuntime;
class BossRaidModeController;
struct EnemySpawned;

/// Two minutes against the season's boss, who cannot die and hits ever harder. The damage done to him is the score, and
/// whoever still stands at the end has won.
class BossRaidGameController : public TimedGameController {
 public:
  int GameTimeDuration() const override { return BossRaid_GameTime.IntValue(); }

  Task<> Initialize() override;
  Task<> PrepareLevel() override;
  Task<> NextLevel() override;
  Task<> OnBeforeEnd(BattleResultType battleResult) override;
  /// It counts as a fight without damage.
  Task<> OnQuit() override;

  void Inject(Scope& scope) override;

 private:
  const RoomLayoutTable& Table() const override;
  Task<> SetupTeamForRoom(int roomId) override;
  Task<> LoadMap() override;
  void OnMapLoaded(BaseMapConfiguration& map) override;
  Task<> AddExperienceStartGame() override;
  /// The hero's bonus has no effect here.
  void OnModifierExpBeforeLearn(int&) override {}
  void OnExecute() override;

  void OnEnemySpawned(const EnemySpawned& message);
  void UpdateDamageScaleBoss();
  void UpdatePlayerExp();

  GameConfigValue BossRaid_PlayerClaim_Exp_Per_Seconds{"BossRaid_PlayerClaim_Exp_Per_Seconds"};
  GameConfigValue BossRaid_GameTime{"BossRaid_GameTime"};
  GameConfigValue BossRaid_InititalExp{"BossRaid_InititalExp"};
  GameConfigValue BossRaid_CapLevel{"BossRaid_CapLevel"};

  Ref<BossRaidModeController> bossRaidMode;
  std::shared_ptr<AttributeModifierRuntime> _bossRaid_dmgIncreaseModifier;  // the room's own
  float dmgBossBase = 0;  // in percent of the hero's maximum health, as are the steps
  float dmgBossIncreaseTimeScale = 0;
  float dmgBossIncreaseTimeScaleTime = 0;
  float expPlayerClaim = 0;
  float expPlayerClaimTime = 0;
  double lastTimeIncreaseDmgBoss = 0;  // in game time, as is the next
  double lastTimePlayerClaimExp = 0;
  bool isRunning = false;  // the boss's room is prepared
};
