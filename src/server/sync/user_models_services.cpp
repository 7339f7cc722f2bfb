/*
 * Keeps a public profile in line with the local save, uploads it, and caches the arena and
 * boss-raid records that belong to it. Bus messages change parts of the profile and save it; a
 * forced change also raises a counter, which OnUpdate turns into an upload through SendProfile.
 * The server's reply then replaces the profile, unless the account has changed meanwhile. Record
 * requests carry the profile's UID, and a fetched record is cached only if it matches the UID at
 * that time, so a profile has to be registered before its records are of use.
 */
#include "server/sync/user_models_services.h"

#include "config/equipment/base_equipment.h"
#include "config/setup/game_setup.h"
#include "domain/messages/app_messages.h"
#include "domain/messages/economy_messages.h"
#include "domain/messages/item_messages.h"
#include "domain/player/player_data.h"
#include "domain/records/account_record.h"
#include "domain/records/claims_record.h"
#include "domain/records/currency_record.h"
#include "domain/records/hero_record.h"
#include "domain/records/inventory_record.h"
#include "domain/records/mastery_record.h"
#include "domain/records/ranked_records.h"
#include "domain/records/rune_inventory_record.h"
#include "domain/rewards/inventory_operations.h"
#include "domain/time/time_manager.h"
#include "foundation/logging/debug.h"
#include "platform/core/bus.h"
#include "platform/core/clock.h"
#include "platform/core/scope.h"
#include "server/auth/auth_service.h"
#include "server/auth/auto_ban.h"
#include "server/cloud/server_hooks.h"
#include "server/title/schedules.h"
#include "server/title/server_manager.h"

using ResponseExtensions::GetData;

namespace {

// In seconds of real time, compared with the start of the last upload that OnUpdate made, not with
// its end.
constexpr double kUploadInterval = 0.5;
constexpr float kUploadSeconds = 8;
constexpr char kBossRaidErrorLead[] = "<color=red>Bug in load rank boss </color>";

bool IsEnabled() { return GameSetup::Instance()->UserServerEnable; }
bool IsOnline() { return Global<ServerHooks>().connectInternet(); }
AccountRoamingData& Account() { return *PlayerData::Manager().AccountRoamingData; }

UserHeroModels HeroPart(const HeroUserData& hero) { return {hero.ID, hero.Level, hero.Star, hero.SkillTree}; }

std::vector<UserItemModels> EquippedRunes() {
  std::vector<UserItemModels> runes;
  for (const auto& rune : PlayerData::Manager().RuneInventoryRoammingData->GetRunesEquiped()) {
    runes.push_back({rune->Definition().RuneId, rune->rarity, rune->Promote});
  }
  return runes;
}

std::vector<UserEquipmentModels> EquippedGear() {
  std::vector<UserEquipmentModels> gear;
  for (const auto& item : PlayerData::Manager().InventoryRoammingData->GetEquipmentEquiped()) {
    gear.push_back(
        {{item->DbKey, item->rarity, item->Promote, Utils::GetItemLevelSlot(*item)}, item->Definition().equipmentType});
  }
  return gear;
}

// A missing record or missing seasons count as not current. For example, a record of season 11 is
// stale once the calculated season is 12.
template <class Record>
bool IsCurrent(const std::shared_ptr<Record>& record, const BaseEventSeasonConfigServer* seasons) {
  return record && seasons && record->SeasonId() == seasons->CalculateArenaSeasonCurrent();
}

// Requests carry a copy, so a later change to the cached record does not alter what is being sent.
// Without a record the field stays empty.
template <class Record>
std::optional<Record> CopyOf(const std::shared_ptr<Record>& record) {
  return record ? std::optional(*record) : std::nullopt;
}

// A reply that carries a ban command does not count as taken, even when it is marked as
// successful.
bool WasTaken(const ResponsePtr& reply) {
  return reply && reply->IsSuccess && !ResponseExtensions::IsBanCommand(reply);
}

// Sets the wallet to totals instead of adding to it, so running it again with the same data
// changes nothing. Claims of another kind or another account are skipped before their details are
// parsed. For example, 120 coins in the record and one pending claim of 30 set the wallet to 150.
void MirrorCurrencies(const ArenaUserServerData& arena) {
  // A ticket is spent when its battle begins.
  int tickets = arena.Ticket.Ticket + (PlayerData::Manager().ArenaRoammingData->HasPaidBattle ? 1 : 0);
  int coins = arena.ExchangeShop.ExchangeShopCurrency;
  // What is still on its way to the server is the player's already.
  for (const PendingClaim& claim : PlayerData::Manager().ClaimsRoamingData->Claims) {
    if (claim.kind != ArenaCredit::kClaim || !claim.IsOf(PlayerData::Manager().AccountRoamingData->userId)) continue;
    const auto credit = FromJson<ArenaCredit>(claim.details);
    tickets += credit.tickets;
    coins += credit.coins;
  }
  auto& wallet = PlayerData::Manager().CurrencyRoammingData;
  wallet->SetCurrency(ItemType::Ticket, tickets, static_cast<int>(TicketType::Arena));
  wallet->SetCurrency(ItemType::ExchangeShop, coins);
}

}  // namespace

void UserModelsServices::Inject(Scope& scope) {
  userServices = scope.Resolve<IUserServices>();
  _arenaService = scope.Resolve<IArenaServices>();
  _bossRaidService = scope.Resolve<IBossRaidServices>();
  gameData = scope.Resolve<IUserModelsOwner>();
}

// Clearing the bag first keeps a repeated call from subscribing the handlers twice. The
// subscriptions are made even if there is no saved profile; the handlers check for one when they
// run.
void UserModelsServices::Inject() {
  if (!IsEnabled()) return;
  bag.Clear();
  bag += Bus::Subscribe<UserUpdateInventory>(this, &UserModelsServices::OnUpdateInventory);
  bag += Bus::Subscribe<UserUpdateRune>(this, &UserModelsServices::OnUpdateRune);
  bag += Bus::Subscribe<ChangeHeroStat>(this, &UserModelsServices::OnUpdateHero);
  bag += Bus::Subscribe<ChangeNickNameMessage>(this, &UserModelsServices::OnUpdateName);
  bag += Bus::Subscribe<ReloadData>(this, &UserModelsServices::ReloadDataHandle);
  bag += PlayFabAuthService::Instance().OnLoginSuccess.Subscribe(this, [this](const LoginResult& login) {
    if (!UserModels) return;
    if (UserModels->UserId != login.PlayerId) return ReloadDataHandle();
    CreateUserData().Forget();  // The back end may have lost it with the session.
  });
  InstallFromCache(Account().UserModels);
  // The player may have taken another name while there was no profile.
  if (UserModels) UserModels->Username = Account().UserName();
}

// Drops only what is in memory: nothing is saved, and the subscriptions stay.
void UserModelsServices::Clear() {
  UserModels.reset();
  BossRaidData.reset();
  ArenaData.reset();
}

CancelToken UserModelsServices::OwnerToken() const {
  const Ref<Component> owner = gameData.As<Component>();
  return owner ? owner->DisableToken() : CancelToken();
}

// The profile

void UserModelsServices::OnUpdateInventory() {
  if (!UserModels) return;
  UserModels->Inventory.Equipments = EquippedGear();
  PowerMayHaveChanged();
}

void UserModelsServices::OnUpdateRune() {
  if (!UserModels) return;
  UserModels->Inventory.Runes = EquippedRunes();
  PowerMayHaveChanged();
}

void UserModelsServices::OnUpdateHero(const ChangeHeroStat& message) {
  if (!UserModels) return;
  UserModels->Hero = HeroPart(PlayerData::Manager().HeroRoammingData->GetHeroUserData(message.HeroId));
  PowerMayHaveChanged();
}

// Not forced, so the change is saved at once but does not cause an upload. It reaches the server
// with the next one that something else causes.
void UserModelsServices::PowerMayHaveChanged() {
  UpdatePower();
  RequestUpdate(false);
}

// A new name is forced, so OnUpdate uploads it, together with gear, rune and hero changes made
// since the last upload.
void UserModelsServices::OnUpdateName(const ChangeNickNameMessage& message) {
  if (!UserModels) return;
  UserModels->Username = message.NickName;
  RequestUpdate(true);
}

// The records go first and at once, because Init runs on in the background and callers could
// otherwise read the old ones meanwhile.
void UserModelsServices::ReloadDataHandle() {
  // They may be another account's.
  BossRaidData.reset();
  ArenaData.reset();
  if (UserModels) Init().Forget();
}

// The id and the ban flag are copied from the account to the profile, but the name goes the other
// way, so a caller that renames has to set it on the profile first.
void UserModelsServices::RequestUpdate(bool force) {
  if (IsAdmin() || !UserModels) return;
  UserModels->UserId = Account().userId;
  UserModels->IsBanned = Account().isBanned;
  Account().userName = UserModels->Username;
  if (force) ++countRequest;
  SaveData();
}

void UserModelsServices::UpdateModels(Profile models) {
  UserModels = std::move(models);
  SaveData();
}

// Takes the profile and refreshes it from the save, but does not store it, unlike UpdateModels,
// which stores it and refreshes nothing.
void UserModelsServices::InstallFromCache(Profile models) {
  UserModels = std::move(models);
  UpdateHero();
}

void UserModelsServices::UpdateHero() {
  if (!UserModels) return;
  UserModels->Hero = HeroPart(PlayerData::Manager().HeroRoammingData->GetCurrentHeroUserData());
  UserModels->Inventory.Runes = EquippedRunes();
  UserModels->Inventory.Equipments = EquippedGear();
  UpdateInventories();
  UpdatePower();
}

// The lists are cleared before they are filled, so that repeated calls do not pile up duplicates.
// Masteries at level 0 are left out: levels 3, 0 and 1 give two entries. Artifacts are listed
// without such a test.
void UserModelsServices::UpdateInventories() {
  if (!UserModels) return;
  auto& masteries = PlayerData::Manager().MasteryRoamingData;
  UserInventoryModels& inventory = UserModels->Inventory;
  inventory.Materies.clear();
  for (const MasteryItemUserData& mastery : masteries->Items) {
    if (mastery.Level != 0) inventory.Materies.push_back({static_cast<int>(mastery.masteryType), mastery.Level});
  }
  inventory.Artifacts.clear();
  for (const auto& artifact : masteries->Artifact.ArtifactItems) {
    inventory.Artifacts.push_back({artifact->DbKey, artifact->Promote});
  }
}

void UserModelsServices::UpdatePower() {
  if (UserModels) UserModels->Power = gameData->GetProfilePower();
}

// Without a profile the account's stored one is emptied too, but its userName is kept.
void UserModelsServices::SaveData() {
  if (!IsEnabled()) return;
  Account().UserModels = UserModels;
  if (UserModels) Account().userName = UserModels->Username;
  PlayerData::Manager().AccountRoamingData.Save();
}

// Joins forced changes into one upload. If the last began at 10.0 and changes come at 10.2 and
// 10.4, a single upload starts in the first frame after 10.5. While the user id is empty the count
// is kept, so the upload happens once the id is known.
void UserModelsServices::OnUpdate() {
  if (!IsEnabled() || !UserModels || IsAdmin()) return;
  if (UserModels->UserId.empty()) UserModels->UserId = Account().userId;
  if (UserModels->UserId.empty() || countRequest < 1 || Clock::RealTime() - lastTimeRequest <= kUploadInterval) return;
  lastTimeRequest = Clock::RealTime();
  // Reset before the upload starts, so a change made while it runs is counted anew and gets its
  // own upload.
  countRequest = 0;
  UpdateUserData().Forget();
}

Task<> UserModelsServices::SendProfile(bool isUpdate) {
  if (!IsEnabled() || !IsOnline()) co_return;
  co_await Task<>(task);  // a copy, as another caller may replace it meanwhile
  const TaskSource<> gate;
  task = gate.GetTask();
  try {
    if (UserModels && !UserModels->UserId.empty()) {
      UpdateHero();
      // A copy, because the profile can be changed or replaced while the request is pending, and
      // the checks below compare the reply with what was really sent.
      const ::UserModels sent = *UserModels;
      const Task<ResponsePtr> request = isUpdate ? userServices->UpdateUser(sent) : userServices->CreateUser(sent);
      const bool inTime =
          co_await FinishesWithin(request.WithCancellation(OwnerToken()), kUploadSeconds, TimeKind::Scaled);
      // The result is read only if the request has finished in time. After a timeout there is
      // nothing stored, and the present profile stays.
      const Profile stored = inTime ? GetData<::UserModels>(request.Result()) : nullptr;
      // There may be none any more, or another account's; a garbled reply is nobody's.
      if (stored && UserModels && stored->UserId == UserModels->UserId) {
        // Keeps a rename made during the wait: if Ann was sent and the player is Bea by now, the
        // reply's Ann must not bring the old name back. Hero, runes and gear need no such care, as
        // UpdateHero rebuilds them before the next upload.
        if (UserModels->Username != sent.Username) stored->Username = UserModels->Username;
        if (isUpdate) stored->IsLinked = true;
        // A first registration, from -1 to 57, keeps the records. A change from 57 to 90 drops
        // them, since they carry the old UID.
        if (sent.UID != -1 && sent.UID != stored->UID) {  // The records have gone with the old profile.
          BossRaidData.reset();
          ArenaData.reset();
        }
        UpdateModels(stored);
      }
    }
  } catch (...) {
    Log::Exception("Uploading the profile");
  }
  // Placed after the catch, so a failed upload also opens the gate and does not leave a later
  // caller waiting.
  gate.SetResult();
}

bool UserModelsServices::IsReadyForServer() const { return IsEnabled() && UID() != -1 && Network::IsReachable(); }

// isRegistered starts as false, so the first call in a session registers again even if the cached
// profile has a UID. Later calls skip this while a UID is present and registration has succeeded.
Task<bool> UserModelsServices::CheckAndInitUserModels() {
  // The back end may have lost the profile since, or the device its account.
  if (IsEnabled() && (UID() == -1 || !isRegistered)) {
    co_await ServerManager::Instance()->Authenticate();  // The game may have started without a network.
    // Has to follow the sign-in: Init takes the user id from the account, and SendProfile sends
    // nothing while that id is empty.
    co_await Init();
    isRegistered = UID() != -1 && IsOnline();
  }
  co_return IsReadyForServer();
}

Task<> UserModelsServices::Init() {
  if (!IsEnabled()) co_return;
  InstallFromCache(Account().UserModels);
  co_await SetupUserModels(UserModels).WithCancellation(OwnerToken());
}

Task<> UserModelsServices::SetupUserModels(Profile models) {
  if (!IsEnabled() || !IsOnline()) co_return;
  // With the new profile as a fallback, UserModels is set from here on, which the lines below rely
  // on. They let the account's values replace those in a cached profile.
  InstallFromCache(models ? models : std::make_shared<::UserModels>(::UserModels{.Permission = UserPermission()}));
  UserModels->IsBanned = Account().isBanned;
  UserModels->UserId = Account().userId;
  UserModels->Username = Account().UserName();
  co_await CreateUserData();
}

// The records

Task<ResponsePtr> UserModelsServices::Heed(Task<ResponsePtr> request) {
  // The ban is carried out before the caller sees the reply. Failures and cancellation are not
  // caught here and pass to the caller, unlike in Cache.
  const ResponsePtr reply = co_await request.WithCancellation(OwnerToken());
  if (ResponseExtensions::IsBanCommand(reply)) AutoBan::ForceBanFromServer();
  co_return reply;
}

// Compares with the UID at the time of the call, not of the request: if 57 asked and 90 is signed
// in when the reply comes, the record of 57 is turned away.
bool UserModelsServices::IsOwn(const std::shared_ptr<const BaseUserSeverData>& record) const {
  return !record || record->UID == UID();
}

// The member pointer chooses which record to fill, so both modes share the same checks. An
// exception is logged and not passed on, and the caller then gets what was cached before.
template <class Record>
Task<std::shared_ptr<Record>> UserModelsServices::Cache(std::shared_ptr<Record> UserModelsServices::* cache,
                                                        Task<ResponsePtr> request, std::string errorLead) {
  try {
    const ResponsePtr reply = co_await request.WithCancellation(OwnerToken());
    const auto record = GetData<Record>(reply);
    // IsOwn accepts a missing record, so a successful reply without one empties the cache. A
    // refusal or a ban command leaves it alone.
    if (reply->IsSuccess && !ResponseExtensions::IsBanCommand(reply) && IsOwn(record)) this->*cache = record;
  } catch (const std::exception& error) {
    Debug::Log(errorLead + error.what());
  }
  co_return this->*cache;
}

// Needs a profile, as the record is stamped with its UID and user id. It gives true only when it
// has made a record, which lives in memory until something sends it.
bool UserModelsServices::CreateBossRaidData() {
  if (!IsEnabled() || BossRaidData || !UserModels) return false;
  BossRaidData = std::make_shared<BossRaidUserServerData>(BossRaidUserServerData{
      {UID(), UserId(), TimeManager::Instance().Now()},
      BossRaidRecordUserData(),
      RankServerUser{.UserId = UserId(), .UID = UID(), .Rank = RankServerUserData{.GroupId = -1}, .CurrentSeason = -1},
      BossRaidTreasurePlayUserData()});
  return true;
}

Task<UserModelsServices::BossRaidRecord> UserModelsServices::FetchBossRaidUserDataFromServer(bool force) {
  if (!GameSetup::Instance()->BossRaidServerEnable) return Completed(BossRaidRecord());
  // Without force, a missing or stale record leads to a request and a current one does not.
  // Offline, even a stale record is returned, and force makes no difference.
  if (!IsOnline() || (!force && IsCurrent(BossRaidData, gameData->BossRaidSeasons()))) return Completed(BossRaidData);
  return Cache(&UserModelsServices::BossRaidData, _bossRaidService->GetBossRaidUserData({UID(), UserId()}),
               kBossRaidErrorLead);
}

Task<UserModelsServices::BossRaidRecord> UserModelsServices::CheckAndResetRankBossRaidUserDataFromServer(
    bool force, bool needCreate) {
  if (!GameSetup::Instance()->BossRaidServerEnable) return Completed(BossRaidRecord());
  // Unlike the fetch above, a missing record does not lead to a request unless forced, since there
  // is no old season to reset. When forced without one, the request goes out with an empty record.
  if (!IsOnline() || (!force && (!BossRaidData || IsCurrent(BossRaidData, gameData->BossRaidSeasons())))) {
    return Completed(BossRaidData);
  }
  return Cache(&UserModelsServices::BossRaidData,
               _bossRaidService->CheckAndResetRank({CopyOf(BossRaidData), UID(), UserId(), needCreate}),
               kBossRaidErrorLead);
}

Task<UserModelsServices::ArenaRecord> UserModelsServices::CheckAndResetRankArenaUserDataFromServer(bool force) {
  if (!GameSetup::Instance()->ArenaServerEnable) return Completed(ArenaRecord());
  if (!IsOnline() || (!force && (!ArenaData || IsCurrent(ArenaData, gameData->ArenaSeasons()))))
    return Completed(ArenaData);
  // Only the cache is filled here. The wallet follows when UpdateArenaUserDataLocal is called with
  // the record.
  return Cache(&UserModelsServices::ArenaData, _arenaService->CheckAndResetRank({CopyOf(ArenaData), UID(), UserId()}),
               "");
}

// Sends the cached record as it is now, so the caller has to change BossRaidData first. The reply
// only decides the result and does not alter the cache.
Task<bool> UserModelsServices::UpdateBossRaidUserData(bool isChangeScore) {
  co_return WasTaken(co_await Heed(_bossRaidService->UpdateUserData({CopyOf(BossRaidData), isChangeScore})));
}

// The board goes to the caller alone; BossRaidData is not updated from it.
Task<std::shared_ptr<UserModelsServices::BossRaidBoard>> UserModelsServices::BossRaidSweepUserData(bool isChangeScore) {
  co_return GetData<BossRaidBoard>(co_await Heed(_bossRaidService->SweepBattle({CopyOf(BossRaidData), isChangeScore})));
}

Task<UserModelsServices::ArenaRecord> UserModelsServices::GetOrCreateArenaUserData(bool force) {
  if (!GameSetup::Instance()->ArenaServerEnable || !IsOnline()) co_return nullptr;
  // Any cached record will do here, whatever its season, and the wallet is not touched. Only force
  // fetches it anew.
  if (ArenaData && !force) co_return ArenaData;
  const ResponsePtr reply = co_await Heed(_arenaService->ArenaGetUserData({UID(), UserId()}));
  if (ResponseExtensions::IsBanCommand(reply)) co_return nullptr;
  if (const auto fetched = GetData<ArenaUserServerData>(reply); reply->IsSuccess && IsOwn(fetched)) ArenaData = fetched;
  // Also runs after a refused request if an older record is cached, and then sets the wallet from
  // that one. The local pointer keeps the record alive while it is passed by reference, even if
  // ArenaData is reset meanwhile.
  if (const ArenaRecord record = ArenaData) UpdateArenaUserDataLocal(*record);
  co_return ArenaData;
}

Task<bool> UserModelsServices::UpdateArenaUserData(bool isChangeScore) {
  co_return WasTaken(co_await Heed(_arenaService->ArenaUpdateUserData({CopyOf(ArenaData), isChangeScore})));
}

// The wallet is set before the message is published, so that subscribers read the new amounts.
void UserModelsServices::UpdateArenaUserDataLocal(const ArenaUserServerData& arena) {
  MirrorCurrencies(arena);
  Bus::Publish(ChangeCurrency{});
}
