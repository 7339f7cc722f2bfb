/*
 * Keeps a snapshot of the run in the battle data and decides when it goes to storage. An exit
 * takes the snapshot anew and stores it in the background, whereas a loss of focus, a pause or a
 * quit stores the one taken last. Between exits the boon messages write the seed and the count of
 * rerolls straight into it, so an interrupted run keeps those. One check, IsToBeSaved, stands
 * before both ways of storing.
 */
#include "gameplay/battle/battle_progression_controller.h"

#include "combat/actors/hero.h"
#include "combat/attributes/agent_attributes.h"
#include "combat/boons/boon_manager.h"
#include "combat/boons/boon_roll.h"
#include "combat/units/unit_manager.h"
#include "combat/valkyrie/valkyrie_service_interface.h"
#include "combat/vitals/agent_vitals.h"
#include "config/core/config_constants.h"
#include "config/core/config_utils.h"
#include "config/heroes/hero_ingame_table.h"
#include "domain/messages/battle_messages.h"
#include "domain/messages/boon_messages.h"
#include "domain/run/battle_data.h"
#include "domain/run/stored_run.h"
#include "gameplay/battle/base_battle_game_controller.h"
#include "gameplay/battle/battle_manager.h"
#include "platform/core/bus.h"
#include "platform/core/scope.h"
#include "platform/device/device.h"
#include "platform/math/scalar.h"
#include "platform/scene/scenes.h"

REGISTER_COMPONENT(BattleProgressionController)

void BattleProgressionController::Inject(Scope& scope) {
  battleData = scope.Resolve<BattleData>();
  battleManager = scope.Resolve<BattleManager>();
  unitManager = scope.Resolve<UnitManager>();
  _valkyrie = scope.Resolve<IValkyrieService>();
}

void BattleProgressionController::OnStart() {
  Bus::Subscribe<NextMap>(this, &BattleProgressionController::OnNextMap);
  Bus::Subscribe<RerollBoon>(this, [this](const RerollBoon& message) { OnRerollBoon(message.seed); });
  Bus::Subscribe<RollBoon>(this, [this](const RollBoon& message) { OnRollBoon(message.seed); });
}

bool BattleProgressionController::IsDecided() const {
  const Ref<IGameController>& run = battleManager->CurrentGameController;
  // Before a controller is current the run counts as undecided.
  return run && run->IsEndGame();
}

void BattleProgressionController::OnNextMap() {
  // The dead leave no room, and an abandoned run must not be offered again.
  if (IsDecided()) return;
  // Comes before the check below, which reads the room from the snapshot and not from the run. It
  // is taken even when nothing is stored.
  SetProgress();
  // The next room is coming in, and the disk may be slow.
  if (IsToBeSaved(false)) StoredRun::SaveGame(*battleData->GameProgress, /*inBackground=*/true);
}

void BattleProgressionController::OnRerollBoon(int64_t seed) {
  SetReRollBoonCount();
  OnRollBoon(seed);
}

void BattleProgressionController::OnRollBoon(int64_t seed) { battleData->GameProgress->AngleRollBoonSeed = seed; }

void BattleProgressionController::SetReRollBoonCount() { ++battleData->GameProgress->RerollBoonCount; }

void BattleProgressionController::SetProgress() {
  // Other modes leave the snapshot as it was.
  if (battleData->gameMode != GameMode::Campaign) return;
  const BattleData& run = *battleData;
  const Hero& hero = *unitManager->hero;
  const BaseBattleGameController& controller = *battleManager->Controller();
  GameProgress& progress = *run.GameProgress;

  progress.AppVersion = Device::AppVersion();
  progress.GameMode = run.gameMode;
  progress.WorldId = run.WorldId;
  progress.RoomId = run.RoomId;
  progress.WorldDifficultyType = run.WorldDifficultyType;
  progress.DungeonType = run.DungeonType;
  progress.EventId = run.EventId;
  progress.RunId = run.RunId;
  progress.GlobalSeed = run.GlobalSeed;  // it decides which element the run lacks
  progress.RevivedAtRoom = run.RevivedAtRoom;
  // Copies, because passing the exit adds the room and its first reward to the run.
  progress.StagePassedCache = NewSharedList(*run.StagePassedCache);
  progress.ClaimFirstRewardStage = NewSharedList(*run.ClaimFirstRewardStage);
  progress.Modifiers = NewSharedList(*run._attributeRuntimeInGame);

  progress.ActivatedBoons = hero.boonManager->GetUserSelectedBoons();
  progress.Valkyries = _valkyrie->GetValkyrieRuntimes();
  // Experience for a cleared room is paid after a delay. Whoever leaves before that has it in
  // RoomExpDue, with the bonuses already added, and would lose it without this sum.
  progress.HeroExp = hero.vitals->Experience + controller.RoomExpDue();
  progress.HeroHp = hero.vitals->Health;
  progress.HeroLevel = hero.attributes->GetLevel();
  // A level whose boon is still to be chosen is gained again, and the choice with it.
  const auto& levels = ConfigUtils::GetDatabase<HeroIngameScriptableObject>()->RequireLevelHero;
  // Undoes one level for each choice still owed. At level 5 with 30 experience and two owed,
  // entries 4 and 3 are given back: if they require 100 and 80, the snapshot holds level 3 and 210
  // experience. It stops at level 0.
  for (int owed = controller.PopupBoonCount(); owed > 0 && progress.HeroLevel > 0; --owed) {
    // Levels beyond the table use its last entry: with 10 entries, going back from level 12 reads
    // entry 9.
    progress.HeroExp += levels.at(std::min<size_t>(--progress.HeroLevel, levels.size() - 1)).expRequire;
  }
  progress.HeroRage = Math::ToInt(hero.attributes->GetModifiedValue(AttributeType::Rage));

  // The reward, the counts and the boon roll come from the controller, so it must be current by
  // the time a campaign snapshot is taken.
  progress.RewardBonus = controller.GetTotalItemRewardSave();
  progress.ReviveCount = controller.ReviveCount;
  progress.PickBoonCount = controller.BoonRollHandler()->PickCount;
  // A copy of its own, so that kills and damage counted later do not change the snapshot.
  progress.SharedValueEngine = std::make_shared<SharedValueEngine>(*controller.ShareValue());
}

void BattleProgressionController::SaveGame(bool forceSave) {
  if (!IsToBeSaved(forceSave)) return;
  StoredRun::SaveGame(*battleData->GameProgress);
  // The unforced saves of an interruption stop after the write.
  if (forceSave) StoredRun::Settle();
}

bool BattleProgressionController::IsToBeSaved(bool force) const {
  // A boss may die of his burns after the run, which must not come back with that.
  const Ref<IGameController>& run = battleManager->CurrentGameController;
  // Holds even for a forced save: outside the campaign, or once the run is over, nothing is
  // stored.
  if (battleData->gameMode != GameMode::Campaign || (run && run->IsOver())) return false;
  // Room 3 of a fresh, undecided run is stored. Room 0, or any room of a resumed run, needs force.
  return force || (battleData->GameProgress->RoomId != 0 && !IsDecided() && !battleData->RunFromSaved);
}

void BattleProgressionController::OnAppFocus(bool focused) {
  if (!focused) SaveOnInterruption();
}

void BattleProgressionController::OnAppPause(bool paused) {
  if (paused) SaveOnInterruption();
}

void BattleProgressionController::SaveOnInterruption() {
  // The snapshot is not refreshed here, so what happened in the room since the last exit is left
  // out, apart from the boon seed and the reroll count.
  if (Scenes::Active().name == ConfigConstants::BattleScene) SaveGame(false);
}
