/*
 * Runs a survival room on its own clock, _battleTime, which OnUpdate advances and which drives the
 * timed tables, the crew's spawning and the boss warnings. InitMap has to come before Init,
 * because it reads the saved progress from which Init restores treasures, enemy growth, bosses and
 * crew. A due warning makes CheckSpawnBoss stop the timed spawning and bring the boss, and the
 * clock stands still during the fight. OnBossKilled then either saves and starts the spawning
 * again, or announces that the room is cleared.
 */
#include "gameplay/modes/campaign/survival_campaign_configuration.h"

#include "combat/actors/base_enemy.h"
#include "combat/actors/hero.h"
#include "combat/boons/boon_manager.h"
#include "combat/units/team_manager.h"
#include "combat/units/team_modifiers.h"
#include "combat/units/unit_manager.h"
#include "combat/vitals/damage.h"
#include "config/core/config_constants.h"
#include "config/core/config_utils.h"
#include "config/setup/game_setup.h"
#include "domain/messages/battle_messages.h"
#include "domain/messages/combat_messages.h"
#include "domain/player/player_data.h"
#include "domain/records/campaign_record.h"
#include "domain/run/battle_data.h"
#include "foundation/layers.h"
#include "foundation/logging/debug.h"
#include "foundation/math/random_utils.h"
#include "foundation/pools/pool_manager.h"
#include "gameplay/battle/base_battle_game_controller.h"
#include "gameplay/battle/battle_hud.h"
#include "gameplay/battle/battle_manager.h"
#include "gameplay/battle/battle_progression_controller.h"
#include "gameplay/modes/timed_rows.h"
#include "map/events/event_stage.h"
#include "map/events/event_stage_service.h"
#include "map/objects/boon_npcs.h"
#include "map/waves/wave.h"
#include "platform/core/bus.h"
#include "platform/core/clock.h"
#include "platform/core/reactive.h"
#include "platform/core/scope.h"
#include "platform/data/json_reader.h"
#include "platform/math/scalar.h"
#include "platform/physics/physics_2d.h"
#include "platform/text/format.h"
#include "ui/battle/survival/survival_overlays.h"

REGISTER_COMPONENT(SurvivalCampaignConfiguration)

namespace {

constexpr const char* kView = "GameMode/View/CampaignSurvival/UICampaignSurvivalGameView.prefab";
constexpr const char* kAngel = "RewardAngleRoomWithWitch";
constexpr const char* kTimer = "UINpcTimer";
constexpr float kSweepAfterWarning = 1;
constexpr float kHideExitDelay = 0.2f;
constexpr float kNpcClearance = 5;  // from a wall
constexpr float kSecondsPerMinute = 60;

/// The value of the row before the cursor; 0 before any.
float InForce(const std::vector<ValueTimeConfig>& rows, int cursor) {
  // A cursor beyond the end of the table gives 0 as well, so a saved one cannot read outside the
  // rows.
  return cursor > 0 && cursor <= std::ssize(rows) ? rows[cursor - 1].value : 0;
}

}  // namespace

void SurvivalCampaignConfiguration::Inject(Scope& scope) {
  CrewMapConfiguration::Inject(scope);
  _eventStageService = scope.Resolve<IEventStageService>();
  battleManager = scope.Resolve<BattleManager>();
  ProgressionController = scope.Resolve<BattleProgressionController>();
}

void SurvivalCampaignConfiguration::OnDestroy() { PoolManager::Despawn(uICampaignSurvivalGameplayView); }

const SurvivalCampaignScriptableObject& SurvivalCampaignConfiguration::SurvivalConfig() const {
  return *ConfigUtils::GetDatabase<SurvivalCampaignScriptableObject>();
}

void SurvivalCampaignConfiguration::InitMap(const RoomDefinitionConfig* roomConfig, int WorldId, int RoomId) {
  currentGameController = battleManager->Controller();
  // With nothing stored under ShareKey the progress keeps its defaults, and the room starts
  // afresh.
  if (const auto saved = currentGameController->ShareValue()->GetShared<std::string>(ShareKey); !saved.empty()) {
    _survivalProgressData = FromJson<SurvivalCampaignProgressData>(Json::Parse(saved));
  }
  battleData->SetRoomData(RoomId, RoomDifficulty::Boss, RoomType::Survival);
  BaseMapConfiguration::InitMap(roomConfig, WorldId, RoomId);

  const Ref<GameSetup> setup = GameSetup::Instance();
  // Outside a map test the layouts are looked up by world, not by room.
  BuildWaves(GetRemoteRoomConfigLoad(setup->IsMapTest ? setup->roomId : WorldId).roomLayouts);
  // The first crew place gives the height at which GetNpcSpawnPosition puts its visitors. A room
  // without that wave or place throws here.
  npcSpawnOnYAxis = m_WaveEnemies.at(kCrewWave)->places.at(0)->Position().y;
  Debug::Log(" Init Map Completed! ");
  for (const BanBoon& banned : SurvivalConfig().BannedBoon) {
    currentGameController->GetBoonManager()->RemoveBoon(banned.boonId);
  }
}

void SurvivalCampaignConfiguration::Init(bool withoutEnemy) {
  CrewMapConfiguration::Init(withoutEnemy);
  PrepareUI().Forget();
  const auto& left = _survivalProgressData.survivalTreasureConfigs;
  for (const SurvivalTreasureConfig& row : left.empty() ? SurvivalConfig().SurvivalTreasures : left) {
    treasures.push_back({row, currentGameController});
  }
  // Growth reads the restored cursors, so a resumed run meets enemies as strong as when it was
  // saved.
  AddEnemyGrowth();
  // A resumed run that still has warnings to come keeps them, and its count of bosses left,
  // instead of planning them again.
  if (_survivalProgressData.spawnBossTime.empty()) ScheduleBosses();
  StartSpawnEnemies();
  RestoreCrew();
}

// The view arrives some frames after Init, so OnUpdate has to test for it before each use. Without
// a battle screen none is made.
Task<> SurvivalCampaignConfiguration::PrepareUI() {
  const Ref<Component> screen = battleManager->UiBattle().As<Component>();
  if (!screen) co_return;
  const Ref<SceneObject> view =
      co_await PoolManager::Spawn(kView, {.parent = screen->GetTransform(), .token = DestroyToken()});
  uICampaignSurvivalGameplayView = Rental(view);
  view->GetComponent<UICampaignSurvivalGameplayView>()->Init(TimedRows::OnePerTime(SurvivalConfig().SurvivalTreasures));
}

// Puts one modifier for attack and one for maximum health on the whole enemy team. The pointers
// are kept so that FollowSchedules can change the percentages in place. A fresh run starts at 0; a
// saved cursor of 3 starts at the value of the third row.
void SurvivalCampaignConfiguration::AddEnemyGrowth() {
  const auto add = [this](const char* name, AttributeType attribute, float percent) {
    const ModifierPtr modifier = MakeModifier(attribute, MathOperation::AddPercent, percent, this);
    currentGameController->teamManager->AddTeamModifiers(
        std::make_shared<TeamModifier>(name, ConfigConstants::TeamEnemy, modifier));
    return modifier;
  };
  _dmgEnemyModifierMap = add("enemy Damage Survival", AttributeType::Attack,
                             InForce(SurvivalConfig().DamageTimes, _survivalProgressData._cacheDmgTargetTimeIndex));
  _hpEnemyModifierMap = add("enemy Hp Survival", AttributeType::HealthMax,
                            InForce(SurvivalConfig().HpTimes, _survivalProgressData._cacheHpTargetTimeIndex));
}

void SurvivalCampaignConfiguration::ScheduleBosses() {
  // Each spawn point of the boss wave stands for one boss.
  const int bosses = kBossWave < std::ssize(waves) ? static_cast<int>(waves[kBossWave]->Points.size()) : 0;
  if (bosses == 0 || SurvivalConfig().SurvivalTreasures.empty()) return;
  // Spreads the bosses evenly up to the last treasure, dropping fractions. With that treasure at
  // 1000 and three bosses the period is 333, so they are due at 333, 666 and 999, and each warning
  // comes earlier by the time the banner is shown.
  const int period = SurvivalConfig().SurvivalTreasures.back().time / bosses;
  _survivalProgressData.totalBossLeft = bosses;
  for (int boss = 1; boss <= bosses; ++boss) {
    _survivalProgressData.spawnBossTime.push_back(static_cast<float>(period * boss - ShowBannerBeforeSpawnBossCapping));
  }
}

void SurvivalCampaignConfiguration::RestoreCrew() {
  const SurvivalCampaignProgressData& saved = _survivalProgressData;
  _poolIdData = saved._poolIdData;
  _indexTimeCap = saved._indexTimeCap;
  _nextTimeCap = saved._nextTimeCap;
  _battleTime = saved._battleTime;
  // The index is one past the cap row in force: 2 means that CapEnemies[1] sets the crew limits.
  // At 0 no row has been reached, and there are no limits to restore.
  if (_indexTimeCap == 0) return;
  SurvivalConfig().TryGetCrewPointThreshold(SurvivalConfig().CapEnemies.at(_indexTimeCap - 1).time, _minCrewPoint,
                                            _maxCrewPoint);
  CheckCrewPoint();
}

// Copies in only what lives outside the progress data; the table cursors, the pending warnings and
// the bosses left are kept there all along. The shared value has to be written before SaveGame,
// since InitMap reads it back from there on resuming.
void SurvivalCampaignConfiguration::SaveProgress() {
  _survivalProgressData._poolIdData = _poolIdData;
  _survivalProgressData._indexTimeCap = _indexTimeCap;
  _survivalProgressData._nextTimeCap = _nextTimeCap;
  _survivalProgressData._battleTime = _battleTime;
  _survivalProgressData.survivalTreasureConfigs.clear();
  for (const SurvivalTreasureRuntime& treasure : treasures) {
    if (!treasure.isClaimed) _survivalProgressData.survivalTreasureConfigs.push_back(treasure.Config);
  }
  currentGameController->ShareValue()->SetShared(ShareKey, ToJson(_survivalProgressData).Dump());
  ProgressionController->SetProgress();
  ProgressionController->SaveGame(/*forceSave=*/true);
}

// The time passed in is ignored, because this room's clock must stop for a boss fight. Everything
// timed by it then goes on from where it stood.
void SurvivalCampaignConfiguration::OnUpdate(float) {
  if (isFightBoss) return;
  _battleTime += Clock::DeltaTime();
  FollowSchedules();
  if (CountDown(countDownToCollectFx, "collectDropVfxCappingTime")) currentGameController->CollectFxReward();
  if (uICampaignSurvivalGameplayView) {
    uICampaignSurvivalGameplayView->GetComponent<UICampaignSurvivalGameplayView>()->OnUpdate(_battleTime);
  }
  // Between a warning and its boss the clock, the schedules and the view still run, since
  // CheckSpawnBoss waits for the clock to reach the boss's time. Only the spawning and what
  // follows it here pause.
  if (timedSpawning.IsCancelled()) return;

  CrewMapConfiguration::OnUpdate(_battleTime);
  const std::vector<float>& warnings = _survivalProgressData.spawnBossTime;
  // Whole seconds are compared, so a warning at 297.5 starts at 298. CheckSpawnBoss takes it off
  // the list before its first wait, which keeps the next frame from starting it again.
  if (!warnings.empty() && warnings.front() <= std::floor(_battleTime)) CheckSpawnBoss().Forget();

  // Boxes drop by the clock here, and not by the count of kills.
  currentGameController->_enemyDropItem = -1;
  if (CountDown(allowInGameGachaCappingTime, "gachaBoxCappingTime")) currentGameController->forceDropItem = true;
  CampaignRoammingData& campaign = *PlayerData::Manager().CampaignRoammingData;
  if (campaign.IsClearedWorld(battleData->WorldId)) return;  // The minutes are for the newest world's chests.
  int& bestMinutes = campaign.survivalWorldData.reachTimeInSurvivalRoom;
  // Only full minutes count: 185 seconds make 3. A shorter stay never lowers the record.
  bestMinutes = std::max(bestMinutes, static_cast<int>(_battleTime / kSecondsPerMinute));
}

// True on the frame in which the time runs out, and the countdown is then loaded again from the
// setting. A setting of 0 or less would make it true on every frame.
bool SurvivalCampaignConfiguration::CountDown(float& countDown, std::string_view setting) const {
  countDown -= Clock::DeltaTime();
  if (countDown > 0) return false;
  countDown = SurvivalConfig().GetValue(setting);
  return true;
}

// The cursors are part of the saved progress, so a resumed run goes on after the rows it has
// already had.
void SurvivalCampaignConfiguration::FollowSchedules() {
  using TimedRows::TakeReached;
  const SurvivalCampaignScriptableObject& table = SurvivalConfig();
  SurvivalCampaignProgressData& progress = _survivalProgressData;
  if (const auto* row = TakeReached(table.ExpTimes, progress._cacheExpTargetTimeIndex, _battleTime)) {
    Debug::Log("Hero add experience: " + ToText(row->value));
    currentGameController->LearnExp(Math::ToInt(row->value));
  }
  for (SurvivalTreasureRuntime& treasure : treasures) treasure.TimeUpdate(_battleTime);
  if (const auto* row = TakeReached(table.DamageTimes, progress._cacheDmgTargetTimeIndex, _battleTime)) {
    // A row replaces the percentage before it and is not added to it: 10 followed by 25 gives 25,
    // not 35.
    _dmgEnemyModifierMap->SetValue(row->value);
    Debug::Log(Format("Enemy add damage modifier: {0}", row->value));
  }
  if (const auto* row = TakeReached(table.HpTimes, progress._cacheHpTargetTimeIndex, _battleTime)) {
    _hpEnemyModifierMap->SetValue(row->value);
    Debug::Log(Format("Enemy add hp modifier: {0}", row->value));
  }
  if (TakeReached(table.SpawnAngel, progress._cacheAngelSpawnTimeIndex, _battleTime)) SpawnAngel().Forget();
}

void SurvivalCampaignConfiguration::StartSpawnEnemies() {
  // OnUpdate does nothing while this is set, so the clock would not start again after a boss.
  isFightBoss = false;
  // Both intervals below live on this token, so the one Cancel in CheckSpawnBoss ends them
  // together.
  const CancelToken token = timedSpawning.Renew();
  Interval(timeIntervalSpawn).Subscribe(this, &SurvivalCampaignConfiguration::SpawnExtraEnemy).Until(token);
  if (kBuffWave < std::ssize(waves)) {
    Interval(timeIntervalSpawnBuff).Subscribe(this, [this] { ActiveWave(kBuffWave); }).Until(token);
  }
}

// Arms the next few points of the wave in turn and spawns only those. With 5 points, a loopPoint
// of 2 and 3 armed at a time, the rounds are 0 1 2, then 3 4 2, then 3 4 2 again, so points before
// loopPoint serve once. The position is a reference into _poolIdData, which is saved, so a resumed
// run carries on with the same point.
void SurvivalCampaignConfiguration::SpawnExtraEnemy() {
  if (kExtraWave >= std::ssize(waves) || waves[kExtraWave]->Points.empty()) return;
  RemoteWaveEnemy& wave = *m_WaveEnemies[kExtraWave];
  for (const Ref<ISpawnPoint>& point : wave.Points) point->IsActive = false;
  int& next = _poolIdData[kExtraWave];
  for (int armed = 0; armed < totalExtraSpawn; ++armed) {
    wave.Points.at(next)->IsActive = true;
    wave.Points.at(next)->IsTrigged = false;
    next = next + 1 < std::ssize(wave.Points) ? next + 1 : wave.loopPoint;
  }
  // The same wave is used on every tick, so its mark from the last round is cleared, as are those
  // of the points.
  wave.IsSpawned = false;
  wave.SpawnEnemies();
}

Task<> SurvivalCampaignConfiguration::CheckSpawnBoss() {
  std::vector<float>& warnings = _survivalProgressData.spawnBossTime;
  // The list holds the times of the warnings, so the banner's lead is added back to get the boss's
  // own time.
  const float bossTime = warnings.front() + ShowBannerBeforeSpawnBossCapping;
  warnings.erase(warnings.begin());
  timedSpawning.Cancel();
  StopCoolDown();
  ShowBanner().Forget();
  // Every point is switched off, the boss wave's too, until ActiveWave is called for it below.
  for (const Ref<IWaveEnemy>& wave : waves) {
    for (const Ref<ISpawnPoint>& point : wave->Points) point->IsActive = false;
  }

  co_await Delay(kSweepAfterWarning, DestroyToken());
  unitManager->KillAllEnemy(/*ignoreBoos=*/true);
  currentGameController->CollectFxReward();
  co_await WaitUntil([=, this] { return _battleTime >= bossTime; }, DestroyToken());
  // Set only after the wait: it stops the clock, and the wait would then never end.
  isFightBoss = true;
  ActiveWave(kBossWave);
}

Task<> SurvivalCampaignConfiguration::ShowBanner() {
  Bus::Publish(BannerData{.IsActive = true});
  co_await Delay(ShowBannerBeforeSpawnBossCapping, DestroyToken());
  Bus::Publish(BannerData{.IsActive = false});
}

// Follows bosses and, after one that splits has died, as many of the next enemies as it has
// children. An ordinary boss takes the counter from 0 to -1, which does no harm, because
// OnBossKilled sets it anew. Timed spawning is off during the fight, which keeps its enemies from
// being taken for children.
void SurvivalCampaignConfiguration::HandleEnemySpawnedMsg(const EnemySpawned& message) {
  CrewMapConfiguration::HandleEnemySpawnedMsg(message);
  const Ref<BaseEnemy> enemy = message.Enemy.As<BaseEnemy>();
  if (!enemy || (enemy->enemyType != EnemyType::Boss && assignOnBossKillActionToFollowingEnemy <= 0)) return;
  --assignOnBossKillActionToFollowingEnemy;
  WhenKilled(*enemy, *this, [this](const Damage& damage) { OnBossKilled(damage); });
}

void SurvivalCampaignConfiguration::OnBossKilled(const Damage& damage) {
  // For a boss with two children, its own death takes the count from 0 to -1, and it is then set
  // to 2. The first child leaves 1 and returns here. The second leaves 0, and if it has no
  // children of its own, the boss counts as beaten.
  if (--bossChildrenLeft > 0) return;
  // A boss that splits is beaten with the last of its children.
  bossChildrenLeft = damage.Target.As<BaseEnemy>()->TotalEnemyChildren;
  assignOnBossKillActionToFollowingEnemy = bossChildrenLeft;
  if (bossChildrenLeft > 0) return;
  if (--_survivalProgressData.totalBossLeft <= 0) return AnnounceCleared().Forget();

  // Saved after the count has gone down and the warning has been removed, so a resumed run does
  // not face this boss again.
  SaveProgress();
  StartSpawnEnemies();
  CheckCrewPoint();
  CallNPC().Forget();
}

Task<> SurvivalCampaignConfiguration::AnnounceCleared() {
  co_await EndOfFrame(DestroyToken());
  Bus::Publish(::KillAllEnemy{});
  co_await Delay(kHideExitDelay, DestroyToken());
  // The exit is switched off a moment after the message, so that whatever the message sets off
  // comes first.
  SetActiveTeleportNextMap(false);
}

Vec3 SurvivalCampaignConfiguration::GetNpcSpawnPosition(std::string_view minSetting,
                                                        std::string_view maxSetting) const {
  const float distance =
      MathUtils::Random(SurvivalConfig().GetValue(minSetting), SurvivalConfig().GetValue(maxSetting));
  const Vec2 from(unitManager->hero->MidPosition());
  float side = MathUtils::RandomBool() ? 1 : -1;
  // The ray reaches 5 further than the visitor would stand, to keep it clear of walls. With the
  // hero at x 10 and a distance of 6, a wall within 11 to the right puts it at 4 instead of 16.
  if (Physics2D::Raycast(from, {side, 0}, distance + kNpcClearance, Layers::WallMask)) side = -side;
  return {from.x + distance * side, npcSpawnOnYAxis, 0};
}

// The caller owns the timer and has to despawn it.
Task<Rental> SurvivalCampaignConfiguration::SpawnTimer(Vec3 position, float seconds) {
  const Ref<SceneObject> timer = co_await PoolManager::Spawn(kTimer, {.position = position, .token = DestroyToken()});
  timer->GetComponent<UINpcTimer>()->Init(seconds);
  co_return Rental(timer);
}

Task<> SurvivalCampaignConfiguration::SpawnAngel() {
  try {
    const float stay = SurvivalConfig().GetValue("angelExistTime");
    const Vec3 position = GetNpcSpawnPosition("angelSpawnMinOffsetPlayer", "angelSpawnMaxOffsetPlayer");
    const Rental angel(co_await PoolManager::Spawn(kAngel, {.position = position, .token = DestroyToken()}));
    const Rental timer = co_await SpawnTimer(position + Vec3(0, angelTimerHeight, 0), stay);
    // Holds its own copies of both rentals, because the angel keeps it as a callback.
    const auto leave = [angel, timer] {
      PoolManager::Despawn(angel);
      PoolManager::Despawn(timer);
    };
    angel->GetComponentInChildren<RewardAngeRoom>()->ActiveAndAssignCallback(leave);
    // The wait also ends with the angel's own token, so one that has left early is not waited for.
    // That surfaces as Cancelled below, and leave is not run a second time from here.
    co_await Delay(stay, angel.Token() | DestroyToken());
    leave();
  } catch (const Cancelled&) {
    Debug::Log("Angel spawn sequence was cancelled");
  } catch (const std::exception& error) {
    Debug::LogError(Format("Error in angel spawn sequence: {0}", error.what()));
  }
}

// The timer appears first, so that the event can be given a callback that removes it early. If no
// event is created, the timer goes at once.
Task<> SurvivalCampaignConfiguration::CallNPC() {
  const float stay = SurvivalConfig().GetValue("npcExistTime");
  const Vec3 position = GetNpcSpawnPosition("npcSpawnMinOffsetPlayer", "npcSpawnMaxOffsetPlayer");
  const Rental timer = co_await SpawnTimer(position + Vec3(0, npcTimerHeight, 0), stay);
  const CreateEventStage message{.gameMode = _gameMode,
                                 .roomType = RoomType::Survival,
                                 .roomDifficult = RoomDifficulty::Boss,
                                 .isEndMap = _survivalProgressData.totalBossLeft <= 0,
                                 .spawnPos = Vec2(position),
                                 .callback = [timer] { PoolManager::Despawn(timer); }};
  if (co_await _eventStageService->CreateEventStage(message).WithCancellation(DestroyToken())) {
    co_await Delay(stay, DestroyToken());
    // The stage may be gone by the time the stay is over.
    if (const auto stage = _eventStageService->GetCurrentEventStage()) stage->Dettach().Forget();
  }
  PoolManager::Despawn(timer);
}
