#include "gameplay/modes/campaign/campaign_game_controller.h"

#include "combat/actors/hero.h"
#include "combat/attributes/agent_attributes.h"
#include "combat/boons/boon_ids.h"
#include "combat/boons/boon_manager.h"
#include "combat/boons/boon_roll.h"
#include "combat/valkyrie/base_valkyrie.h"
#include "combat/valkyrie/valkyrie_service_interface.h"
#include "combat/vitals/agent_vitals.h"
#include "config/campaign/campaign_table.h"
#include "config/core/config_utils.h"
#include "config/quests/quest_types.h"
#include "config/setup/game_setup.h"
#include "config/stage_events/stage_event_table.h"
#include "domain/messages/boon_messages.h"
#include "domain/player/player_data.h"
#include "domain/records/campaign_record.h"
#include "domain/records/idle_chest_record.h"
#include "domain/run/battle_data.h"
#include "domain/run/stored_run.h"
#include "domain/time/time_manager.h"
#include "foundation/logging/debug.h"
#include "gameplay/battle/battle_services.h"
#include "map/events/event_stage_service.h"
#include "map/rooms/base_map_configuration.h"
#include "platform/core/bus.h"
#include "platform/core/scope.h"
#include "platform/core/wait.h"
#include "services/analytics/analytics_service.h"

REGISTER_COMPONENT(CampaignGameController)

namespace {
constexpr float kBoonStartTime = 0.2f;
}

void CampaignGameController::Inject(Scope& scope) {
  CatalogueGameController::Inject(scope);
  _eventStageService = scope.Resolve<IEventStageService>();
  _valkyrie = scope.Resolve<IValkyrieService>();
}

Task<> CampaignGameController::Initialize() {
  // A run that follows the tutorial stands in its first room already, and its exit may open at any moment.
  SetCampaignData(battleData->GetCampaignData());
  co_await CatalogueGameController::Initialize();
  if (battleData->RunFromSaved) ContinueGame().Forget();
}

void CampaignGameController::InitializeSharedEngine() {
  CatalogueGameController::InitializeSharedEngine();
  const auto& saved = battleData->GameProgress->SharedValueEngine;
  if (saved && battleData->RunFromSaved) ShareValue()->Copy(*saved);
}

void CampaignGameController::OnExecute() {
  CatalogueGameController::OnExecute();
  if (baseMapConfiguration) baseMapConfiguration->OnUpdate(BattleTime);
}

const RoomConfigData* CampaignGameController::GetRandomRoomName(GameMode mode, int worldId, int roomIndex,
                                                                const PlayedRooms& ignores) const {
  return GameSetup::Instance()->IsTestMapConfig
             ? CampaignTestConfig::Load().GetRandomRoomName(worldId, roomIndex, ignores)
             : CatalogueGameController::GetRandomRoomName(mode, worldId, roomIndex, ignores);
}

Task<> CampaignGameController::LoadMap() {
  RoomToLoad room = ChooseRoom();
  PublishRoom(room);
  room.withoutEnemy = LoadMapCount++ == 0 && battleData->RunFromSaved;
  baseMapConfiguration = co_await LoadRoom(room);
  PreloadNextRoom();
}

Task<> CampaignGameController::NextLevel() {
  co_await NextFrame(DestroyToken());
  co_await CatalogueGameController::NextLevel();
}

void CampaignGameController::SpawnEvent(EEventInGame eventType) {
  _eventStageService->CreateEvent(eventType, hero->MidPosition());
}

void CampaignGameController::AnalyticsEndRoom(int result) {
  ReportRoomEnd(ReportOf(GameSetup::Instance()->worldName), result);
  ZQAnalyticsService::set_campaign_current(battleData->WorldId, battleData->RoomId);
}

void CampaignGameController::RecordRun() const {
  CampaignRoammingData& record = *PlayerData::Manager().CampaignRoammingData;
  for (const int room : *battleData->StagePassedCache) record.PassStage(battleData->WorldId, room, WorldMode::Easy);
  ++record.runCount;
}

void CampaignGameController::RecordFirstRewards() const {
  auto& record = PlayerData::Manager().CampaignRoammingData;
  for (const int room : *battleData->ClaimFirstRewardStage) {
    record->ClaimFirstRewards(battleData->WorldId, room, WorldMode::Easy);
  }
  record.Save();
}

Task<> CampaignGameController::OnVictory() {
  auto& record = PlayerData::Manager().CampaignRoammingData;
  RecordRun();
  RecordFirstRewards();
  const bool isNewest = battleData->WorldId >= record->WorldUnlock;
  record->UnlockNextWorld(battleData->WorldId + 1, GameSetup::Instance()->WorldUnlock - 1);
  Global<BattleServices>().TriggerQuest(QuestType::CleanWorldCampaing, record->WorldUnlock, /*canSave=*/true);
  record.Save();
  if (isNewest) HandleIdleChest();
  return CatalogueGameController::OnVictory();
}

void CampaignGameController::HandleIdleChest() const {
  PlayerData::Manager().IdleChestRoamingData->AddIdleChestByWorld(battleData->WorldId, TimeManager::Instance().Now());
}

Task<> CampaignGameController::OnDefeat() {
  auto& record = PlayerData::Manager().CampaignRoammingData;
  RecordRun();
  if (!record->IsClearedWorld(battleData->WorldId)) record->roomId = std::max(record->roomId, battleData->RoomId - 1);
  record.Save();
  return CatalogueGameController::OnDefeat();
}

Task<> CampaignGameController::OnRevive() {
  co_await CatalogueGameController::OnRevive();
  battleData->GameProgress->RevivedAtRoom = battleData->RevivedAtRoom;
}

Task<> CampaignGameController::OnBeforeEnd(BattleResultType battleResult) {
  Global<BattleServices>().TriggerQuest(QuestType::PlayCampaign, 1);
  RecordFirstRewards();
  return CatalogueGameController::OnBeforeEnd(battleResult);
}

Task<> CampaignGameController::ContinueGame() {
  if (Mode() != GameMode::Campaign) co_return;
  const std::shared_ptr<const GameProgress> progress = battleData->GameProgress;
  BoonRollHandler()->Initialize(progress->PickBoonCount);
  ReActiveRewards(*progress);
  ReviveCount = progress->RevivedAtRoom > 0 || StoredRun::IsHeld(RunPurchase::Revive) ? 1 : 0;
  ReActiveBoons(*progress);

  hero->attributes->AddLevel(progress->HeroLevel, /*silent=*/true);
  // Both bars are seen before all that follows has come back, and it may change them, so they are set again after it.
  // Experience is set and not learnt, which would add the hero's bonuses to it once more.
  hero->vitals->SetExperience(progress->HeroExp);
  hero->vitals->OnExperienceChanged();
  // A survival room can be saved over his dead body.
  const float health = std::max(progress->HeroHp, 1.0f);
  hero->vitals->SetHealth(health);
  hero->attributes->AddBase(AttributeType::Rage, static_cast<float>(progress->HeroRage));
  Debug::Log(fmt::format("Continue with rage: {}", progress->HeroRage));
  co_await ReActiveValkyrieBoon(progress);
  ReActiveModifiers(*progress);
  // Whatever has raised his maximum health since then has healed him too, and a boon may take a moment to do so.
  co_await Delay(kBoonStartTime, DestroyToken());
  // His mastery boost may have ended, and his maximum health be lower.
  hero->vitals->SetHealth(std::min(health, hero->vitals->GetHealthMax()));
  hero->vitals->OnHealthChanged();  // for the gear that has come on meanwhile
  // Its last point brings the levels that the hero was about to gain as he left the room.
  hero->vitals->SetExperience(progress->HeroExp - 1);
  hero->vitals->AddExperience(1).Forget();
}

void CampaignGameController::ReActiveRewards(const GameProgress& progress) {
  earnings.ClearFinds();
  // Added up, because a first reward's coins are a second entry beside the rooms'.
  for (const ItemPtr& item : progress.RewardBonus) AddReward(item);
}

void CampaignGameController::ReActiveBoons(const GameProgress& progress) {
  for (const BoonSave& boon : progress.ActivatedBoons) {
    if (boon.boonId != BoonIds::_52AddDosage) continue;
    Bus::PublishAsync(BoonSelected{boon.boonId, /*IsLevelUp=*/true, BoonIncomeSource::UserSelected}).Forget();
    // The hero holds it by now. A rune that has orbs of its own answers to this alone.
    Bus::PublishAsync(BoonPerk{.BoonId = boon.boonId, .TeamId = hero->vitals->TeamId()}).Forget();
  }
  for (const BoonSave& boon : progress.ActivatedBoons) {
    if (boon.boonId == BoonIds::_52AddDosage) continue;
    for (int level = 0; level < boon.boonLevel; ++level) {
      Bus::PublishAsync(BoonSelected{boon.boonId, /*IsLevelUp=*/true, BoonIncomeSource::UserSelected}).Forget();
    }
  }
}

Task<> CampaignGameController::ReActiveValkyrieBoon(std::shared_ptr<const GameProgress> progress) {
  const auto table = ConfigUtils::GetDatabase<GameEventStageScriptableObject>();
  const std::vector<ValkyrieRuntime> blessings = progress->Valkyries;
  for (const ValkyrieRuntime& saved : blessings) {
    const ValkyrieBoonConfig* config = table->GetValkyrieBoonConfig(saved.id);
    Ref<BaseValkyrie> blessing;
    for (int pick = 0; config && pick < saved.stack; ++pick) {
      blessing = co_await _valkyrie->PickValkyrie(*config, saved.rarity, hero).WithCancellation(DestroyToken());
    }
    if (blessing) blessing->OverwriteData(saved.param);
  }
  _valkyrie->SetRuntimes(blessings);
}

void CampaignGameController::ReActiveModifiers(const GameProgress& progress) const {
  for (const SerializeAttributeModifier& saved : *progress.Modifiers) {
    hero->attributes->AttachModifier(MakeModifier(saved.Attribute, saved.Operation, saved.Value, "memory"));
  }
}
