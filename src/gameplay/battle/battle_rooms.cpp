/*
 * Takes the run from room to room. PrepareLevel closes the old room, sets up the teams, loads the
 * map behind a fade, announces the room and opens the fight. During the fight, deaths and damage
 * go into the shared counters, and once the enemies are gone the room pays a single time. Then
 * either the run is won or the clear toast and the delayed experience follow, until a NextMap
 * message leads on. The phase, roomPay and roomExpDue keep these steps from paying twice or losing
 * a payment.
 */
#include "combat/actors/base_enemy.h"
#include "combat/actors/hero.h"
#include "combat/boons/general_abilities.h"
#include "combat/damage/character_vitals.h"
#include "combat/skills/active_skill.h"
#include "combat/skills/active_skill_manager.h"
#include "combat/skills/hero_passive_skill.h"
#include "combat/units/team_manager.h"
#include "combat/units/team_modifiers.h"
#include "combat/units/unit_manager.h"
#include "combat/vitals/agent_vitals.h"
#include "config/core/config_constants.h"
#include "domain/messages/battle_messages.h"
#include "domain/run/battle_data.h"
#include "domain/run/stored_run.h"
#include "foundation/logging/debug.h"
#include "foundation/math/random_utils.h"
#include "foundation/pools/pool_manager.h"
#include "gameplay/battle/base_battle_game_controller.h"
#include "gameplay/battle/battle_hud.h"
#include "map/rooms/base_map_configuration.h"
#include "map/rooms/map_manager.h"
#include "movement/body/character_actor.h"
#include "movement/camera/camera_controller.h"
#include "platform/core/bus.h"
#include "platform/core/clock.h"
#include "platform/math/scalar.h"
#include "platform/navigation/overlay_containers.h"
#include "ui/framework/navigation/screen_navigator.h"

namespace {

constexpr const char* kFade = "FadeTransitionActivity";
constexpr float kFadeHold = 0.1f;
constexpr float kRoomExpDelay = 1.5f;

/// At once, because the room fades to black.
void ClearToasts(const WindowLayers& windows) {
  const Ref<ToastContainer> toasts = windows.Find<ToastContainer>();
  for (const Ref<ToastWindow>& toast : toasts->Toasts()) toasts->Hide(toast, /*playAnimation=*/false).Forget();
}

// Reads and writes the counter as T, which follows from the amount passed. A key therefore has to
// be counted in the type it is read with elsewhere, as ReportOf reads the hero's damage as a
// float.
template <class T>
void Count(ISharedEngine& counters, const std::string& key, T amount) {
  counters.SetShared(key, counters.GetShared<T>(key) + amount);
}

}  // namespace

Ref<BaseMapConfiguration> BaseBattleGameController::CurrentMap() const { return mapManager->CurrentMap; }

bool BaseBattleGameController::IsLastRoom() const {
  const BaseWorldData* world = battleData->GetWorldCampaignData();
  // A mode without this world is stopped here rather than treated as having no rooms left.
  if (!world) throw std::runtime_error(fmt::format("The mode {} has no world {}", Mode(), battleData->WorldId));
  // Rooms count from 0, so in a world of 10 the room 9 is the last: 9 + 1 >= 10.
  return battleData->RoomId + 1 >= std::ssize(world->Rooms());
}

Task<> BaseBattleGameController::PrepareLevel() {
  const CancelToken token = DisableToken();
  const Ref<WindowContainerManager> windows = ScreenNavigator::ContainerManager();
  // Read before LoadMap, since afterwards there is a map in any case. The first room does without
  // the fade, because StartBattle hides the loading screen once this method is done.
  const bool isFirst = !CurrentMap();
  boonChoices.OnRoomLeft();
  timeStartLevel = Clock::RealTime();
  earnings.BankDrops();
  if (UiBattle) UiBattle->TimeShowPopupPause = Clock::UnscaledTime();
  // Taken as a share before the setup can change the maximum: 60 of 120 is 0.5, and if the maximum
  // becomes 150 he goes on with 75.
  const float health = hero->vitals->GetHealthPercent();
  co_await SetupTeamForRoom(battleData->RoomId).WithCancellation(token);
  // One that raises his maximum health is laid afresh for each room, and must not heal him each time.
  if (health > 0 && !hero->vitals->IsDead) {
    hero->vitals->SetHealth(Math::Round(health * hero->vitals->GetHealthMax()));
  }
  PoolManager::DespawnAll(/*shouldCheckPersistent=*/true);

  // Outside the fighting phase no boon popup opens, so a level gained during the load stays owed
  // until StartFight asks again.
  Enter(RunPhase::Loading);
  ClearToasts(*windows);
  if (!isFirst) co_await windows->LoadActivityAsync({kFade, false, false}).WithCancellation(token);
  co_await LoadMap().WithCancellation(token);

  // Cleared before the new room writes into it. RollRoomRewards fills in the coins and the box at
  // the end.
  battleData->TemporaryBattleRewardData.Reset();
  if (boxes) battleData->TemporaryBattleRewardData.RoomsDropItem = boxes->roomsDropItem;
  if (UiBattle) UiBattle->NextMap();
  AnalyticsStartRoom(1);
  // Needs the new map, whose spawn point it reads.
  SetPositonHero(CurrentMap()->playerSpawnPoint->Position());
  // A room in which a run resumes has begun before.
  if (!isFirst || !battleData->RunFromSaved) hero->passiveSkill->NextRoom(*_campaignData);
  if (const auto skill = hero->activeSkillManager->ActiveSkill()) skill->NextRoom();
  HandleRefreshUIBattle();
  if (!isFirst) {
    co_await DelayUnscaled(kFadeHold, token);
    co_await windows->HideActivityAsync(kFade).WithCancellation(token);
  }

  // Goes out after the fade has been lifted and before the fight opens.
  Bus::Publish(OnRoomStarted{.RoomId = battleData->RoomId,
                             .WorldId = battleData->WorldId,
                             .RoomDifficulty = _campaignData->roomDifficulty,
                             .RoomType = _campaignData->roomType});
  StoredRun::EnterRoom(*battleData, isFirst);
  StartFight();
  // This makes the damage in ReportOf that of one room. The kills and the damage taken are not
  // reset here and go on adding up.
  ShareValue()->SetShared(SharedValueKey::DamageHeroDeal, 0.0f);
  RollRoomRewards();
}

void BaseBattleGameController::StartFight() {
  Enter(RunPhase::Fighting);
  CheckAndShowPopupBoon();
}

void BaseBattleGameController::RollRoomRewards() {
  const int coins = MathUtils::Random(_campaignData->coinMin, _campaignData->coinMax + 1);
  // The event doubles the rolled sum, so 12 coins become 24. They are not paid yet:
  // HandleOnKillAllEnemy adds them to the earnings.
  battleData->TemporaryBattleRewardData.CurrentRewardCoin = IsActiveEventX2 ? 2 * coins : coins;
  battleData->TemporaryBattleRewardData.GachaWrapperId = boxes ? boxes->WrapperId() : 0;
  _enemyDropItem = MathUtils::Random(0, CurrentMap()->EnemyPoints);
}

Task<> BaseBattleGameController::SetupTeamForRoom(int) {
  // Without this the increases of the former room would stay and pile up with the new ones.
  teamManager->ReleaseModifiers();
  for (const auto& [attribute, increase] :
       {std::pair(AttributeType::Attack, battleData->GetIncreaseAttackEnemy()),
        std::pair(AttributeType::HealthMax, battleData->GetIncreaseMaxHealthEnemy())}) {
    // The increase is a share and the modifier takes percent, hence the factor. This controller is
    // given as the modifier's source.
    teamManager->AddTeamModifiers(std::make_shared<CampaignMapBuffAttribute>(
        ConfigConstants::TeamEnemy,
        MakeModifier(attribute, MathOperation::AddPercent, increase * BattleData::Percent, this)));
  }
  return {};
}

// Besides loading, it decides whether the room still pays. One entered without enemies starts as
// done, so that a KillAllEnemy message brings nothing a second time.
Task<Ref<BaseMapConfiguration>> BaseBattleGameController::LoadRoom(RoomToLoad room) {
  Debug::Log("Load map " + room.mapName);
  const Ref<BaseMapConfiguration> map =
      co_await mapManager->LoadEnvironment(room.mapName).WithCancellation(DestroyToken());
  // A survival room that is resumed has bosses left, and is yet to be cleared.
  roomPay = room.withoutEnemy && room.config->roomType != RoomType::Survival ? RoomPay::Done : RoomPay::Fight;
  cameraController->SetCameraBound(*map->MapBound);
  map->SetData(room.next, room.isLast);
  OnMapLoaded(*map);
  map->InitMap(room.config, battleData->WorldId, battleData->RoomId);
  map->Init(room.withoutEnemy);
  co_return map;
}

void BaseBattleGameController::SetPositonHero(Vec3 position) {
  hero->characterActor->Teleport(position);
  cameraController->SetPositionCamera(position, 0).Forget();
}

void BaseBattleGameController::OnChangeEnemiesLife(const Ref<BaseEnemy>& enemy, bool isSpawn, int) {
  // Runs for spawns and deaths alike, since both change who is on the field. The counters and
  // drops below are for deaths, and bombs give neither.
  boonChoices.hitMark.CheckBoonHitMark();
  if (isSpawn || enemy->enemyType == EnemyType::Bomb) return;
  OnEnemyKilled(*enemy);
  DropReward(enemy->MidPosition());
}

void BaseBattleGameController::OnEnemyKilled(const BaseEnemy& enemy) {
  Count(*ShareValue(), SharedValueKey::KillAnyEnemy, 1);
  // The type is a set of flags. An enemy that carries two of these kinds is counted under both,
  // but once in the total above.
  if (HasFlag(enemy.enemyType, EnemyType::Normal)) Count(*ShareValue(), SharedValueKey::KillEnemyNormal, 1);
  if (HasFlag(enemy.enemyType, EnemyType::Elite)) Count(*ShareValue(), SharedValueKey::KillEnemyElite, 1);
  if (HasFlag(enemy.enemyType, EnemyType::Boss)) Count(*ShareValue(), SharedValueKey::KillEnemyBoss, 1);
}

void BaseBattleGameController::DamageReceiveHandler(const Damage& damage) {
  // Damage from anyone but the hero is booked as damage he took.
  Count(*ShareValue(), damage.Source == hero ? SharedValueKey::DamageHeroDeal : SharedValueKey::DamageHeroGain,
        damage.Value);
  OnDealDamage(damage);
}

// Pays the room once. If the enemies die while the run is ending, as when the hero is falling, the
// payment is put off as due. A later call, with the run going on again, gets past the first check
// and pays.
void BaseBattleGameController::HandleOnKillAllEnemy() {
  if (roomPay == RoomPay::Done) return;
  // Set before anything is paid, so that a second message finds the room done.
  roomPay = IsEndGame() ? RoomPay::Due : RoomPay::Done;
  if (IsEndGame()) return;

  boonChoices.hitMark.Clear();
  if (const auto firstAid = FindAbility<FirstAidAbility>(hero)) {
    hero->vitals->AddHealth(hero->RegenHealthBoonFirstAid(*firstAid));
  }
  earnings.RewardExpAccount->Quantity += _campaignData->accountExp;
  earnings.RewardCoin->Quantity += battleData->TemporaryBattleRewardData.CurrentRewardCoin;
  _roomCollected = battleData->RoomId;
  CollectFxReward();
  OnKillAllEnemy();
}

void BaseBattleGameController::OnKillAllEnemy() {
  // The last room ends in a win without ClearedRoom, and so without its toast and experience.
  IsLastRoom() ? OnComplete(BattleResultType::Win) : ClearedRoom().Forget();
}

// The sum in due is only a forecast for the snapshot, while LearnExp gets the bare reward and
// applies the bonus itself. With a reward of 100, a bonus of 20 and no bonus from boons, due is
// 120, and LearnExp takes 100 and makes it 120. Passing due on would add the bonus twice.
Task<> BaseBattleGameController::ClearedRoom() {
  const int rewardExp = _campaignData->rewardExp;
  int due = rewardExp;
  OnModifierExpBeforeLearn(due);
  due = hero->GetCharacterVitals()->WithBoonBonus(due);
  roomExpDue += due;
  const CancelToken token = unitManager->DisableToken();
  co_await ScreenNavigator::ContainerManager()->LoadToastCleaRoom("ToastClearRoom").WithCancellation(token);
  co_await Delay(kRoomExpDelay, token);
  // Stays in the sum through the toast and the delay, and leaves it right before the experience is
  // learned, so that a snapshot counts it once. Adding and subtracting lets the payments of two
  // rooms overlap.
  roomExpDue -= due;
  LearnExp(rewardExp);
}

void BaseBattleGameController::HandleNextMap(const NextMap& message) {
  // A falling hero can drop into the exit, and must not take his revival offer with him into the next room.
  if (IsEndGame() || IsLastRoom()) return;
  // Tells the sender that the exit was accepted. A message turned away above leaves the flag
  // alone.
  message.isTaken = true;
  AnalyticsEndRoom(1);
  NextLevel().Forget();
}

void BaseBattleGameController::OnComplete(BattleResultType result) {
  // A result that is neither a win nor a loss has no effect here.
  if (result == BattleResultType::Win) {
    OnVictory().Forget();
    Bus::Publish(Victory{});
  } else if (result == BattleResultType::Lose) {
    OnDefeat().Forget();
    Bus::Publish(Defeat{});
  }
}

RoomReport BaseBattleGameController::ReportOf(std::string roomName) const {
  RoomReport report = RoomReport::Of(*battleData);
  report.roomName = std::move(roomName);
  report.damage = Math::ToInt64(ShareValue()->GetShared<float>(SharedValueKey::DamageHeroDeal));
  // Runs from the start of PrepareLevel, so loading the map counts too. Fractions are cut off:
  // 12.9 becomes 12.
  report.seconds = static_cast<int>(Clock::RealTime() - timeStartLevel);
  return report;
}
