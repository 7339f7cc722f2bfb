/*
 * Brings a mode's controller to the point where a fight can begin. Initialize builds the teams,
 * clears what a run has earned and connects the handlers to the bus. PrepareHero spawns a hero
 * dressed from the player's stored equipment, or takes over the one that a former mode left, and
 * ties his level and death to this controller. OnStartGame adds the starting experience last. The
 * team manager must exist before the hero joins it, and the hero before his boons are set up.
 */
#include "combat/actors/hero.h"
#include "combat/attributes/agent_attributes.h"
#include "combat/boons/boon_manager.h"
#include "combat/boons/boon_roll.h"
#include "combat/gear/passive_factory.h"
#include "combat/heroes/hero_controller.h"
#include "combat/heroes/hero_outfit.h"
#include "combat/heroes/mastery_bonus.h"
#include "combat/passives/passive_source_handler.h"
#include "combat/units/team_manager.h"
#include "combat/units/unit_manager.h"
#include "combat/vitals/agent_vitals.h"
#include "config/core/config_constants.h"
#include "config/equipment/base_equipment.h"
#include "config/mastery/mastery_table.h"
#include "config/setup/game_setup.h"
#include "domain/messages/battle_messages.h"
#include "domain/messages/boon_messages.h"
#include "domain/player/player_data.h"
#include "domain/records/analytics_record.h"
#include "domain/records/hero_record.h"
#include "domain/records/inventory_record.h"
#include "domain/records/rune_inventory_record.h"
#include "domain/run/battle_data.h"
#include "gameplay/battle/base_battle_game_controller.h"
#include "gameplay/battle/battle_hud.h"
#include "gameplay/battle/battle_manager.h"
#include "gameplay/battle/battle_progression_controller.h"
#include "map/rooms/map_manager.h"
#include "movement/camera/camera_controller.h"
#include "platform/core/bus.h"
#include "platform/core/scope.h"
#include "platform/math/scalar.h"
#include "ui/framework/navigation/screen_navigator.h"
#include "ui/framework/utils/item_rules.h"

namespace {

constexpr float kStartingExpDelay = 0.2f;

/// In the order of their slot entries.
std::vector<std::shared_ptr<ItemState>> WornEquipment() {
  const InventoryRoammingData& inventory = *PlayerData::Manager().InventoryRoammingData;
  std::vector<std::shared_ptr<ItemState>> worn;
  for (const ValueUserData& slot : inventory.ItemEquiped) {
    // A slot whose entry leads to no item is passed over, so the list can be shorter than the
    // slots.
    if (auto item = inventory.GetItem(slot.value)) worn.push_back(std::move(item));
  }
  return worn;
}

std::vector<std::shared_ptr<RuneState>> WornRunes() {
  const RuneInventoryRoammingData& inventory = *PlayerData::Manager().RuneInventoryRoammingData;
  std::vector<std::shared_ptr<RuneState>> runes;
  for (const RuneEquipped& shape : inventory.ItemEquiped) {
    // Slots are grouped by shape. The result is one flat list, shape after shape.
    for (const ValueUserData& slot : shape.Values) {
      if (auto rune = inventory.GetItem(slot.value)) runes.push_back(std::move(rune));
    }
  }
  return runes;
}

}  // namespace

void BaseBattleGameController::Inject(Scope& scope) {
  Resolver = scope;
  battleManager = scope.Resolve<BattleManager>();
  battleData = scope.Resolve<BattleData>();
  unitManager = scope.Resolve<UnitManager>();
  mapManager = scope.Resolve<MapManager>();
  cameraController = scope.Resolve<CameraController>();
  heroController = scope.Resolve<HeroController>();
}

GameMode BaseBattleGameController::Mode() const { return battleData->gameMode; }

// Needs a hero, so it must not be called before one is set.
Ref<BoonManager> BaseBattleGameController::GetBoonManager() const { return hero->boonManager; }

Ref<BoonRoll> BaseBattleGameController::BoonRollHandler() const { return boonChoices.boonRollHandler; }

Task<> BaseBattleGameController::Initialize() {
  // Comes first because PrepareHero adds the hero to the team manager made here.
  co_await SetupTeam();
  ReviveCount = 0;
  earnings = {};
  // Dropping the subscription first keeps it single if this runs again. With two of them each
  // death would be counted and rewarded twice.
  unitManager->OnChangeEnemiesLife.Unsubscribe(this, &BaseBattleGameController::OnChangeEnemiesLife);
  unitManager->OnChangeEnemiesLife.Subscribe(this, &BaseBattleGameController::OnChangeEnemiesLife);
  InitDropItem();
  co_await BaseGameController::Initialize();
  // Reaches the boon manager through the hero, hence after the base class has done its part.
  SetupBoon();

  Bus::Subscribe<KillAllEnemy>(this, &BaseBattleGameController::HandleOnKillAllEnemy);
  Bus::Subscribe<RefreshUIBattle>(this, &BaseBattleGameController::HandleRefreshUIBattle);
  Bus::Subscribe<NextMap>(this, &BaseBattleGameController::HandleNextMap);
  // A boon just gained can change what the hit mark depends on, so it is checked at once and not
  // at the next spawn or death.
  Bus::Subscribe<BoonSelected>(this, [this] { boonChoices.hitMark.CheckBoonHitMark(); });
  Bus::Subscribe<BoonPerk>(this, [this] { boonChoices.hitMark.CheckBoonHitMark(); });
  Bus::Subscribe<Damage>(this, &BaseBattleGameController::DamageReceiveHandler);
  // The leading colons name the message type, which the method of the same name would otherwise
  // hide.
  Bus::Subscribe<::SpawnRewardInGame>(this, &BaseBattleGameController::SpawnRewardInGame);
  if (CurrentMap()) StartFight();  // It goes on where another mode has ended.

  PlayerData::Manager().AnalyticsRoamingData->CountRun(Mode(), battleData->WorldId);
}

Task<> BaseBattleGameController::Preload() {
  const Ref<WindowContainerManager> windows = ScreenNavigator::ContainerManager();
  for (const char* key : {"PopupPause", "PopupVictory", "PopupDefeat", "PopupBoon"}) {
    // Not awaited: the run does not wait for its popups, which load alongside.
    windows->PreLoadModalAsync(key).Forget();
  }
  for (const char* key : {"ToastClearRoom", "ToastRewardBoon"}) windows->PreLoadToastAsync(key).Forget();
  return {};
}

Task<> BaseBattleGameController::SetupTeam() {
  teamManager = TeamManager::ForBattle();
  unitManager->SetUp(teamManager);
  return {};
}

Task<> BaseBattleGameController::PrepareHero() {
  // A hero handed over by ChangeMode is kept with his boons and health. The steps below still
  // apply to him, because the team and the handlers belong to this controller.
  if (!hero) co_await LoadCharacter();
  teamManager->AddActor(ConfigConstants::TeamPlayer, hero);
  hero->attributes->OnLevelChanged.Subscribe(this, &BaseBattleGameController::OnChangeLevel);
  hero->vitals->OnKilled.Subscribe(this, &BaseBattleGameController::CheckLose);
  // Makes a new boon roll for this hero and mode. The token ends its waits when the controller is
  // destroyed.
  boonChoices.Begin(hero, battleData, unitManager, this, DestroyToken());
}

Task<> BaseBattleGameController::LoadCharacter() {
  PlayerData& player = PlayerData::Manager();
  heroController->InitHeroAttributes();
  GameSetup::Instance()->IsBootMastery = MasteryBonus::IsBoostRunning();

  const std::shared_ptr<ItemState> weapon = player.InventoryRoammingData->GetItem(EquipmentType::Weapon);
  // An item without a configuration counts as no weapon. Both fallbacks hang on this: the sword
  // for the hero's model and the starter weapon for his setup.
  const bool isArmed = weapon && weapon->Config();
  const WeaponType weaponType = isArmed ? weapon->Config()->weaponType : WeaponType::Sword;
  // The weapon's type picks which hero is spawned, so it has to be known before there is a hero to
  // equip.
  hero = (co_await unitManager->SpawnPlayer(Utils::GetHeroWeaponKey(weaponType), Vec3(0))).As<Hero>();

  hero->TargetTag = "Enemy";
  HeroDataConfiguration& setup = hero->GetHeroDataConfiguration();
  // The setup is filled in before the outfit is put on.
  setup.EquippedWeapon = isArmed ? weapon : ItemState::CreateItem(ConfigConstants::StarterWeapon, ItemRarity::Common);
  setup.HeroId = player.HeroRoammingData->HeroSelected;
  HeroOutfit::PutOn(*hero, *heroController->GetHeroAttributes());
  // The first aid of a resumed run was given when it began.
  HeroOutfit::AddPerkBoons(hero, WornEquipment(), DisableToken(), /*withoutHealing=*/battleData->RunFromSaved).Forget();

  cameraController->SetFollowTarget(hero->GetTransform());
  if (UiBattle) UiBattle->SetPlayer(hero);
  // Neither set of passives is awaited, so the hero can be in the room before they have loaded.
  LoadEquipmentPassives().Forget();
  LoadRunePassive().Forget();
}

Task<> BaseBattleGameController::LoadEquipmentPassives() {
  // Equipment and runes fill the same handler of the hero. The scope is passed along for what the
  // passives need to resolve.
  return PassiveFactory::CreatePassives(&hero->HandlerPassive(), WornEquipment(), Resolver);
}

Task<> BaseBattleGameController::LoadRunePassive() {
  return PassiveFactory::CreatePassives(&hero->HandlerPassive(), WornRunes(), Resolver);
}

void BaseBattleGameController::SetupBoon() { GetBoonManager()->Init(ElementalTag::Normal); }

Task<> BaseBattleGameController::OnStartGame() {
  co_await BaseGameController::OnStartGame();
  co_await AddExperienceStartGame();
}

Task<> BaseBattleGameController::AddExperienceStartGame() {
  co_await Delay(kStartingExpDelay, DisableToken());
  // A resumed run was given this when it began, and its stored experience includes it.
  if (battleData->RunFromSaved) co_return;
  // Goes through LearnExp, so the experience bonus raises it as well. Nothing is learned at a
  // bonus of 0.
  if (const float bonus = GetBonusMastery(MasteryType::StartingExp); bonus > 0) LearnExp(Math::ToInt(bonus));
}

float BaseBattleGameController::GetBonusMastery(MasteryType masteryType) {
  const MasteryBonus::Worth worth = MasteryBonus::InRun(masteryType);
  // Callers get both parts as one number: flat 20 and share 0 give 20.
  return worth.flat + worth.share;
}

void BaseBattleGameController::HandleRefreshUIBattle() {
  if (UiBattle) UiBattle->UpdateTextInfo();
}
