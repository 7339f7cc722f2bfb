/*
 * Sets up what the menu needs and keeps it current. Inject fills the references and creates the
 * features, and OnStart subscribes to the messages that drive the rest. Initialize then makes the
 * ad placements, binds the services for the lower layers, and takes the features through
 * Initialize and InitServices, in the order of their list. A level change calls it without force,
 * which does nothing once it has begun; replaced records are repaired first and then force it.
 * InitServices also runs alone, when the clock is first synced after the setup.
 */
#include "meta/game_data/game_data.h"

#include <algorithm>

#include "arena/season/arena_mode_controller.h"
#include "combat/attributes/agent_attributes.h"
#include "combat/heroes/hero_controller.h"
#include "config/quests/quest_types.h"
#include "config/remote/remote_config_service.h"
#include "config/setup/game_setup.h"
#include "domain/messages/app_messages.h"
#include "domain/messages/economy_messages.h"
#include "domain/messages/menu_messages.h"
#include "domain/player/player_data.h"
#include "domain/records/account_record.h"
#include "domain/records/currency_record.h"
#include "domain/records/hero_record.h"
#include "domain/records/inventory_record.h"
#include "domain/records/ranked_records.h"
#include "domain/records/shop_record.h"
#include "domain/rewards/inventory_operations.h"
#include "domain/rewards/reward_draws.h"
#include "domain/rewards/reward_lists.h"
#include "domain/run/battle_data.h"
#include "domain/time/time_manager.h"
#include "gameplay/battle/battle_services.h"
#include "meta/ads/ads_runtime.h"
#include "meta/boss_raid/boss_raid_mode_controller.h"
#include "meta/daily_login/daily_login_runtime.h"
#include "meta/equipment/item_sorters.h"
#include "meta/gacha/banner_controllers.h"
#include "meta/gacha/gacha_handler_factory.h"
#include "meta/game_data/feature_order.h"
#include "meta/game_data/record_repairs.h"
#include "meta/heroes/upgrade_checks.h"
#include "meta/notifications/popup_queue.h"
#include "meta/passes/milestone_pass.h"
#include "meta/quests/quest_manager.h"
#include "meta/star_event/event_star_bonus.h"
#include "meta/unlocks/unlock_function_service.h"
#include "meta/workshop/fuse_checks.h"
#include "platform/core/clock.h"
#include "platform/core/scope.h"
#include "platform/math/scalar.h"
#include "platform/storage/preferences.h"
#include "server/cloud/cloud_transport.h"
#include "services/analytics/analytics_service.h"
#include "ui/framework/items/item_checks.h"
#include "ui/framework/navigation/scene_loading.h"
#include "ui/framework/utils/service_utils.h"

namespace {

constexpr const char* kServerUrlPreference = "URL_Server";
constexpr int kArenaTicketId = static_cast<int>(TicketType::Arena);
constexpr int kDailyArenaTickets = 5;
constexpr int kSkipAdsForever = 0;
constexpr int kSkipAdsTime = 1;

// Held as a global, so the static getters can read it without a GameData.
struct SceneHistory {
  std::string last;
  std::string current;
};

void TrackScene(const Scene& scene) {
  using namespace PopupUtility;
  constexpr std::string_view kTracked[] = {MenuScene, BattleScene, StartScene, SplashScene, TutorialScene};
  // Other scenes leave the history alone. Going from the menu to a battle gives last = menu and
  // current = battle, and a popup scene loaded in between would change neither.
  if (std::ranges::count(kTracked, scene.name) == 0) return;
  SceneHistory& history = Global<SceneHistory>();
  history.last = std::exchange(history.current, scene.name);
}

// With isOver set the answer is no even if the wallet still holds the item, which lets a timed one
// expire without being removed.
bool OwnsSkipAds(int id, std::string_view kind, bool isOver = false) {
  CurrencyRoammingData& wallet = *PlayerData::Manager().CurrencyRoammingData;
  const bool owns = !isOver && wallet.GetQuantityCurrency(ItemType::SkipAds, id) > 0;
  Log::Info("Has Skip Ads - {}: {}", kind, owns ? "True" : "False");
  return owns;
}

ValueUserData& TimedSkipAds() {
  return PlayerData::Manager().CurrencyRoammingData->GetCurrency(ItemType::SkipAds, kSkipAdsTime);
}

// The placement gets a function and not a value, so the wallet and the clock are asked anew at
// each call.
IAdsRuntime::SkipAds SkipTestOf(Ref<GameData> gameData) {
  return [gameData] { return gameData->HasSkipedAds(); };
}

}  // namespace

GameData::GameData() = default;
GameData::~GameData() = default;

const std::string& GameData::LastScene() { return Global<SceneHistory>().last; }

const std::string& GameData::CurrentScene() { return Global<SceneHistory>().current; }

void GameData::Inject(Scope& scope) {
  resolver = scope;
  battleData = scope.Resolve<BattleData>();
  questManager = scope.Resolve<QuestManager>();
  EventStar = scope.Resolve<EventStarControllerCollection>();
  menuPopup = scope.Resolve<MainMenuPopupContainerService>();
  unlockFunction = scope.Resolve<UnlockFunctionService>();
  _remoteConfig = scope.Resolve<IRemoteConfigService>();
  gachaFactory = std::make_shared<GachaHandlerFactory>();
  // Comes last, because the features are injected in here and find the references above already
  // filled.
  Features = MakeMenuFeatures(scope);
}

void GameData::OnStart() {
  TimeSessionGame = TimeManager::GetRealtimeSinceStartup();
  Bus::Subscribe<OnAccountChangeLevel>(this, &GameData::HandleOnAccountChangeLevel);
  Bus::Subscribe<ReloadData>(this, &GameData::HandleReloadData);
  // The offers hear it first.
  Bus::Subscribe<CheckConditionBundle>(this, [] { Bus::Publish(OnRefreshMainMenu{}); });
  Bus::Subscribe<QuestChangeCurrency>(
      this, [this](const QuestChangeCurrency& change) { questManager->HandleQuestChangeCurrency(change); });
  Bus::Subscribe<NextTime>(this, &GameData::HandleNextTime);
  Bus::Subscribe<SyncTimeServer>(this, [this, isFirst = true]() mutable {
    // The first sync uses up isFirst even when Initialize has not finished. Nothing is lost then,
    // since Initialize starts the services itself. Later syncs stop here.
    if (!std::exchange(isFirst, false) || !IsInitialized) return;
    // The sign-in has ended behind the menu. Until then the services waited, and for the device's midnight.
    InitServices();
    // Takes the place of the wait that Initialize began by the device's clock.
    DelayNewDay().Forget();
    Bus::Publish(::NewDay{});
    Bus::Publish(OnRefreshMainMenu{});
  });
  // Quests count amounts and not directions, so the sign is dropped here and for the use below: -5
  // counts as 5.
  Bus::Subscribe<GetEnergy>(this,
                            [this](GetEnergy gain) { TriggerQuest(QuestType::GetEnergy, std::abs(gain.quantity)); });
  Bus::Subscribe<UseEnergy>(this,
                            [this](UseEnergy use) { TriggerQuest(QuestType::UseEnergy, std::abs(use.quantity)); });
  Scenes::OnLoaded().Subscribe(this, [this](Scene& scene, SceneMode) {
    TrackScene(scene);
    if (scene.name != PopupUtility::MenuScene) return;
    Music.Resume();
    battleData->gameMode = GameMode::Campaign;  // A dungeon's bonus is not part of the hero's power in the menu.
  });
}

void GameData::OnFrame() {
  // Users stays empty until InitUserModels has resolved it, and for good when the user server is
  // off.
  if (Users) Users->OnUpdate();
  for (const auto& feature : Features) feature->OnFrame();
}

void GameData::OnDestroy() {
  Singleton::OnDestroy();
  if (Users) Users->Dispose();
}

void GameData::Initialize(bool force) {
  // isInitAds is set before the real work starts, so a second unforced call returns here even
  // while the first is still under way.
  if (!force && isInitAds) return;
  Utils::Init();
  isInitAds = true;
  InitAds();
  BindServices();
  questManager->Clear();
  // A copy of the record's choice. HandleReloadData relies on it being read again here before it
  // hands the hero to the controller.
  HeroSelect = PlayerData::Manager().HeroRoammingData->HeroSelected;
  // All features finish this step before the first one starts its services. The gold mine needs
  // that order: its InitServices uses the SweepBundle that its Initialize has looked up.
  for (const auto& feature : Features) feature->Initialize(force);
  InitServices();
  DelayNewDay().Forget();
  heroController->Initialize(battleData);
  Music.Init();
  CheckAndRefreshPremiumCardsGemFree();
  // The wrapper holds its own reference to the star events and does not capture this. It puts the
  // star event's decorator around the handler that it is given.
  gachaFactory->Init([stars = EventStar](std::shared_ptr<IGachaHandler> gacha) {
    return std::make_shared<EventStarGachaDecorator>(std::move(gacha), stars);
  });
  // Set only when the services are running, because the handler of the first sync takes it as
  // leave to start them again.
  IsInitialized = true;
  CheckAndResetURL();
}

void GameData::InitAds() {
  for (const AdsType type : EnumValues<AdsType>()) {
    const auto placement = std::make_shared<AdsRuntime>(type, SkipTestOf(this));
    placement->Inject(*resolver);
    // A forced run replaces the placement of each type, so a pointer that was taken from
    // GetAdsRuntime earlier still leads to the old one. Callers do better to ask again than to
    // keep it.
    AdsRuntimes[type] = std::make_shared<EventStarAdsDecorator>(placement, EventStar);
  }
}

std::shared_ptr<IAdsRuntime> GameData::GetAdsRuntime(AdsType adsType) const {
  // A type without a placement gives null, as does any type before InitAds has run.
  const auto found = AdsRuntimes.find(adsType);
  return found == AdsRuntimes.end() ? nullptr : found->second;
}

std::optional<int> GameData::RunningStarEventId() {
  const auto event = EventStar->IsInEvent();
  return event ? std::optional(event->ID()) : std::nullopt;
}

// The function captures the quest manager and not this. Running it again only overwrites the same
// globals, so a forced Initialize can repeat it.
void GameData::BindServices() {
  Global<RewardServices>().quests = questManager;
  Global<BattleServices>().triggerQuest = [quests = questManager](QuestType type, int count, bool canSave) {
    quests->Trigger(type, count, {}, canSave);
  };
  Global<ItemChecks>() = {Utils::CanUpgrade, Utils::HasFuseItem, Utils::HasFuseItemRune};
}

void GameData::InitServices() {
  InitDailyLogin();
  RefreshDailyLogin();
  InitDailyQuest();
  InitWeeklyQuest();
  CheckAndInitSevenDay();
  for (const auto& feature : Features) feature->InitServices();
  CheckAndRefreshPremiumCardsGemFree();

  auto& wallet = PlayerData::Manager().CurrencyRoammingData;
  // Passes the whole balance of points and not a gain, as the quest is about reaching a total.
  TriggerQuest(QuestType::ReachDailyQuestPoint, wallet->GetQuantityCurrency(ItemType::DailyQuestPoint));
  // The tickets are set and not added: 2 or 8 become 5 on each run until an arena battle has been
  // played today. From then on the count is left alone, so a restart on the same day does not fill
  // it up again.
  if (!PlayerData::Manager().ArenaRoammingData->UserData.IsPlayBattleToday) {
    wallet->SetCurrency(ItemType::Ticket, kDailyArenaTickets, kArenaTicketId);
    wallet.Save();
  }
}

Task<> GameData::InitUserModels() {
  // A second call keeps the services that are already there.
  if (!GameSetup::Instance()->UserServerEnable || Users) co_return;
  Users = resolver->Resolve<UserModelsServices>();
  Users->Inject();
}

void GameData::ConvertEquipment() {
  InventoryRoammingData& inventory = *PlayerData::Manager().InventoryRoammingData;
  // No conversion counts as an empty list. Entries that end with a quantity of 0 are dropped
  // below, so that ConvertItem is empty exactly when there is nothing to hand out.
  ConvertItem = Utils::CombineBaseItem(inventory.Convert().value_or(ItemList()));
  std::erase_if(ConvertItem, [](const ItemPtr& item) { return item->Quantity == 0; });
  // What is still to be handed out must outlast a game that is closed before.
  inventory.IsConvert = ConvertItem.empty();
  inventory.FixData();
  Utils::CheckAndAddEquipment();
}

void GameData::CheckAndResetURL() {
  const std::string url = AzureFunctionsUtility::EndPointUrl();
  // With nothing stored the current address serves as the default, so a first start counts as
  // unchanged and keeps the profile.
  if (Preferences::GetString(kServerUrlPreference, url) != url)
    PlayerData::Manager().AccountRoamingData->UserModels = {};
  Preferences::SetString(kServerUrlPreference, url);
}

bool GameData::HasSkipedAds() {
  if (OwnsSkipAds(kSkipAdsForever, "Forever")) return true;
  // One that has run out stays on record: the clock that says so may be wrong.
  const int64_t end = TimedSkipAds().timeEnd;
  // An end of 0 means that none is set, and the item does not run out. With an end of 1000 it
  // still counts at 999 and is over at 1000.
  return OwnsSkipAds(kSkipAdsTime, "Time", end > 0 && end <= TimeManager::Instance().NowInSeconds());
}

BasePassController GameData::GetBasePassController(BasePassType type) const { return BasePassController(type); }

void GameData::LogRemoveAdsLeftTime() const {
  const ValueUserData& timed = TimedSkipAds();
  if (timed.value <= 0) return;
  const int64_t left = timed.timeEnd - TimeManager::Instance().NowInSeconds();
  Log::Info("[Remove Ads Time Left]: {}", TimeManager::FormatByAutoDetect(left).first);
}

std::vector<std::shared_ptr<ItemState>> GameData::GetEquipment(EquipmentType equipmentType) {
  // The order comes from the record's own list, so that is sorted before the items of one type are
  // picked from it.
  CheckAndSortEquipment();
  return PlayerData::Manager().InventoryRoammingData->GetEquipment(equipmentType);
}

void GameData::CheckAndSortEquipment() {
  PlayerData::Manager().InventoryRoammingData.Update([](InventoryRoammingData& inventory) {
    SortEquipment sorter;
    sorter.AddEquipment(inventory.Items);
    sorter.DoSort();
    const auto before = std::exchange(inventory.Items, sorter.GetItem());
    const bool wasSorted = std::exchange(inventory.IsSorted, true);
    // Tells Update whether anything changed: true for a record that was never marked as sorted, or
    // whose items have moved. A list already in order gives false.
    return !wasSorted || inventory.Items != before;
  });
}

Ref<AgentAttributes> GameData::GetHeroAttributes() const { return heroController->GetHeroAttributes(); }

const BaseEventSeasonConfigServer* GameData::BossRaidSeasons() const {
  // Null while the mode or its config is not there. Otherwise the caller gets a pointer to the
  // controller's config and no copy. ArenaSeasons works the same way.
  return BossRaidMode && BossRaidMode->ConfigData ? &*BossRaidMode->ConfigData : nullptr;
}

const BaseEventSeasonConfigServer* GameData::ArenaSeasons() const {
  return ArenaMode && ArenaMode->ConfigData() ? &*ArenaMode->ConfigData() : nullptr;
}

IGameData::HeroPower GameData::GetHeroPower() {
  heroController->InitHeroAttributes();  // Training and artifacts raise them without a word.
  const Ref<AgentAttributes> stats = GetHeroAttributes();
  return {stats->GetAttack(), stats->GetModifiedValue(AttributeType::HealthMax)};
}

UserPowerModels GameData::GetProfilePower() {
  const HeroPower power = GetHeroPower();
  return {Math::ToInt64(power.attack), Math::ToInt64(power.maxHealth)};
}

void GameData::TriggerQuest(QuestType type, int64_t count) const {
  // Balances come in as 64-bit numbers, while the quest manager counts in int.
  questManager->Trigger(type, static_cast<int>(count));
}

void GameData::HandleOnAccountChangeLevel(const OnAccountChangeLevel& message) {
  // Sets everything up if no one has yet, and returns at once on later level changes. The features
  // hear of the level only after this, so their controllers have been through Initialize by then.
  Initialize(false);
  CheckAndInitSevenDay();
  InitDailyLogin();
  questManager->HandleOnAccountChangeLevel(message);
  for (const auto& feature : Features) feature->OnAccountLevel(message);
  ZQAnalyticsService::set_account_level(PlayerData::Manager().AccountRoamingData->Level());
}

// The order matters. The records are repaired before Initialize, which copies the chosen hero from
// them and starts the services on them. The equipment is converted before the hero's controller
// gets its data, and ReloadDataComplete goes out last, so that its listeners find the finished
// state.
void GameData::HandleReloadData() {
  if (Users) Users->Clear();
  RepairRecords();
  FixDataLogin();
  menuPopup->ClearAll();  // Only here: what follows may have something to announce.
  Initialize(true);
  unlockFunction->LockUnmetFeatures();
  Utils::FixDataCurrency();
  ConvertEquipment();
  heroController->SetData(HeroSelect);  // Its stats were worked out from the records that are gone.
  Bus::Publish(ReloadDataComplete{});
}

REGISTER_COMPONENT(GameData)
