/*
 * Runs a boss raid battle: a timed fight in which the boss hits harder and the hero gains
 * experience at fixed intervals. Initialize reads the boss's numbers, SetupTeamForRoom makes the
 * damage modifier, and OnEnemySpawned attaches it to the boss, so the modifier must exist before a
 * boss appears. PrepareLevel sets isRunning in the boss room, which lets OnExecute advance the
 * fight until time is up. Both ways out hand the result to the raid's mode controller before the
 * base class goes on.
 */
#include "meta/boss_raid/boss_raid_game_controller.h"

#include "combat/actors/base_enemy.h"
#include "combat/actors/hero.h"
#include "combat/attributes/agent_attributes.h"
#include "combat/vitals/agent_vitals.h"
#include "config/core/config_utils.h"
#include "config/modes/boss_raid_table.h"
#include "domain/messages/battle_messages.h"
#include "domain/messages/combat_messages.h"
#include "domain/run/battle_data.h"
#include "gameplay/health_bars/health_bars.h"
#include "map/rooms/remote_map_configurations.h"
#include "meta/boss_raid/boss_raid_mode_controller.h"
#include "platform/core/bus.h"
#include "platform/core/clock.h"
#include "platform/core/scope.h"
#include "platform/math/scalar.h"
#include "ui/framework/navigation/scene_loading.h"

REGISTER_COMPONENT(BossRaidGameController)

namespace {

constexpr const char* kView = "GameMode/View/BossRaid/UIBossRaidGameView.prefab";
constexpr float kPercent = 100;

/// True once in every `period` seconds of game time, and never twice in a frame.
bool HasPassed(float period, double& last) {
  if (Clock::Time() - last <= period) return false;
  // Restarts from the present time, so a late check is not made up for: with a period of 5 and a
  // last time of 10, a check at 15.2 succeeds and the next must come after 20.2.
  last = Clock::Time();
  return true;
}

}  // namespace

void BossRaidGameController::Inject(Scope& scope) {
  TimedGameController::Inject(scope);
  bossRaidMode = scope.Resolve<BossRaidModeController>();
}

const RoomLayoutTable& BossRaidGameController::Table() const {
  return *ConfigUtils::GetDatabase<BossRaidScriptableObject>();
}

Task<> BossRaidGameController::Initialize() {
  PopupUtility::ReturnToScreen("ScreenEventBossRaid");
  Bus::Subscribe<EnemySpawned>(this, &BossRaidGameController::OnEnemySpawned);

  const std::string& boss = bossRaidMode->Boss();
  const auto* power = ConfigUtils::GetDatabase<BossRaidScriptableObject>()->GetEnemyPower(boss);
  // Nothing below can be set up without this row, which also names the map, so a missing one stops
  // the start.
  if (!power) throw std::runtime_error("The raid knows no power of the boss " + boss);
  battleData->Config(GameMode::BossRaid, power->mapId, 0, /*isIgnoreGuid=*/true);
  dmgBossIncreaseTimeScale = power->damageIncrease;
  dmgBossIncreaseTimeScaleTime = power->timeIncrease;
  dmgBossBase = power->damageBase;
  // Must hold at least two values, the experience per grant and the seconds between grants, or
  // at() throws.
  const std::vector<float>& experience = BossRaid_PlayerClaim_Exp_Per_Seconds.FloatsArray();
  expPlayerClaim = experience.at(0);
  expPlayerClaimTime = experience.at(1);
  return TimedGameController::Initialize();
}

Task<> BossRaidGameController::SetupTeamForRoom(int roomId) {
  co_await TimedGameController::SetupTeamForRoom(roomId);
  // The table counts 100 as normal damage while the modifier holds only the surplus: a damageBase
  // of 150 gives 50, and 100 gives 0.
  _bossRaid_dmgIncreaseModifier =
      MakeModifier(AttributeType::AttackPercentAdd, MathOperation::Add, dmgBossBase - kPercent, this);
}

void BossRaidGameController::OnEnemySpawned(const EnemySpawned& message) {
  const Ref<BaseEnemy> boss = message.Enemy.As<BaseEnemy>();
  if (!boss || boss->enemyType != EnemyType::Boss) return;
  boss->vitals->IsLockHealth = true;
  // The boss's attack starts from the hero's maximum health at the moment of the spawn, and the
  // shared modifier is applied on top.
  boss->attributes->OverrideBase(AttributeType::Attack, hero->attributes->GetMaxHealth());
  boss->attributes->AttachModifier(_bossRaid_dmgIncreaseModifier);
  if (const auto bar = boss->GetComponentInChildren<BaseHealthBar>()) bar->Owner().SetActive(false);
}

void BossRaidGameController::OnMapLoaded(BaseMapConfiguration& map) {
  // The cast is to a reference, so a map of another type throws std::bad_cast.
  dynamic_cast<BossRaidMapConfiguration&>(map).SetBossIndex(bossRaidMode->Season(), bossRaidMode->BossIndex());
}

Task<> BossRaidGameController::LoadMap() {
  co_await TimedGameController::LoadMap();
  // Both timers start after the map has loaded, so that loading does not count towards the first
  // increase or grant.
  lastTimeIncreaseDmgBoss = lastTimePlayerClaimExp = Clock::Time();
}

Task<> BossRaidGameController::PrepareLevel() {
  co_await TimedGameController::PrepareLevel();
  // In other rooms isRunning is not set here, so neither the clock nor the increases start before
  // the boss room.
  if (CurentConfigData()->roomDifficulty != RoomDifficulty::Boss) co_return;
  BattleTime = 0;
  SetupSurvivalTreasure(ConfigUtils::GetDatabase<BossRaidScriptableObject>()->SurvivalTreasures);
  isRunning = true;
  co_await PreloadGameView(kView);
}

Task<> BossRaidGameController::AddExperienceStartGame() {
  co_await TimedGameController::AddExperienceStartGame();
  // The cap is set before the initial experience is granted, so that it already applies to those
  // levels.
  hero->vitals->MaxLevelAgent = BossRaid_CapLevel.IntValue();
  LearnExp(BossRaid_InititalExp.IntValue());
}

void BossRaidGameController::OnExecute() {
  TimedGameController::OnExecute();
  if (!isRunning) return;
  UpdateDamageScaleBoss();
  UpdatePlayerExp();
  UpdateTreasures();
  // BattleTime stays past the limit after the end, so IsEndGame is checked to keep OnVictory from
  // starting again.
  if (!IsEndGame() && BattleTime >= static_cast<float>(GameTimeDuration())) OnVictory().Forget();
}

void BossRaidGameController::UpdateDamageScaleBoss() {
  if (!HasPassed(dmgBossIncreaseTimeScaleTime, lastTimeIncreaseDmgBoss)) return;
  // Changes the modifier already attached to the boss. With a base of 150 and an increase of 10,
  // it goes from 50 to 60, then 70.
  _bossRaid_dmgIncreaseModifier->SetValue(_bossRaid_dmgIncreaseModifier->Value() + dmgBossIncreaseTimeScale);
}

void BossRaidGameController::UpdatePlayerExp() {
  if (HasPassed(expPlayerClaimTime, lastTimePlayerClaimExp)) LearnExp(Math::ToInt(expPlayerClaim));
}

Task<> BossRaidGameController::NextLevel() {
  // Stops the timed steps before the bonus is cleared, so they cannot raise it again during the
  // change of level.
  isRunning = false;
  _bossRaid_dmgIncreaseModifier->SetValue(0);
  return TimedGameController::NextLevel();
}

Task<> BossRaidGameController::OnBeforeEnd(BattleResultType battleResult) {
  RecordData.PlayerDamageDeal = DamageDealt();
  // The cast drops the fraction, so 61.8 seconds are recorded as 61.
  RecordData.Duration = static_cast<int>(BattleTime);
  // First, so that it is stored together with what the fight has brought.
  bossRaidMode->EndFight(RecordData, battleData->RunId, /*wasQuit=*/false).Forget();
  return TimedGameController::OnBeforeEnd(battleResult);
}

Task<> BossRaidGameController::OnQuit() {
  RecordData.Duration = static_cast<int>(BattleTime);
  bossRaidMode->EndFight(RecordData, battleData->RunId, /*wasQuit=*/true).Forget();
  return TimedGameController::OnQuit();
}
