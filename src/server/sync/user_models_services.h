#pragma once

#include <memory>
#include <optional>
#include <string>

#include "platform/core/event.h"
#include "server/arena/arena_services.h"
#include "server/boss_raid/boss_raid_services.h"
#include "server/sync/profile_messages.h"

struct BaseEventSeasonConfigServer;
struct ChangeHeroStat;

/// What the record sync needs of `GameData`, which lies in a higher layer. Its scope registers it under this type too.
/// If it is a component, every wait for the server ends when it is disabled.
class IUserModelsOwner {
 public:
  virtual ~IUserModelsOwner() = default;

  virtual ActionPermission GetUserPermission() const = 0;
  /// Of the selected hero, with everything that he wears.
  virtual UserPowerModels GetProfilePower() = 0;
  /// While a mode has not loaded its seasons, no cached record counts as current.
  virtual const BaseEventSeasonConfigServer* BossRaidSeasons() const { return nullptr; }
  virtual const BaseEventSeasonConfigServer* ArenaSeasons() const { return nullptr; }
};

/// Keeps the player's public profile in step with the save, and holds their arena and boss-raid records.
class UserModelsServices : public Object {
 public:
  using Profile = std::shared_ptr<::UserModels>;
  using BossRaidRecord = std::shared_ptr<BossRaidUserServerData>;
  using ArenaRecord = std::shared_ptr<ArenaUserServerData>;
  using BossRaidBoard = GetLeaderboardResponseModels<BossRaidLeaderboardScoreModel>;

  void Inject(Scope& scope) override;
  /// To be called after the other `Inject`: takes the saved profile and starts to follow the player's changes.
  void Inject();
  /// Every frame: uploads forced changes, at most twice a second.
  void OnUpdate();
  void Clear();
  void Dispose() { bag.Clear(); }

  int UID() const { return UserModels ? UserModels->UID : -1; }
  /// Whether an operator plays, whose records are neither saved nor uploaded.
  bool IsAdmin() const { return gameData->GetUserPermission() == ActionPermission::Admin; }
  std::string UserId() const { return UserModels ? UserModels->UserId : ""; }
  bool IsReadyForServer() const;
  /// Registers the profile if need be, and tells whether it can be used.
  Task<bool> CheckAndInitUserModels();
  Task<> Init();
  /// Without a profile it builds one.
  Task<> SetupUserModels(Profile models);

  /// Saves the profile and, if forced, has it uploaded. Does nothing for an Admin.
  void RequestUpdate(bool force);
  void UpdateModels(Profile models);
  void InstallFromCache(Profile models);
  /// `UpdateHero` rebuilds the profile from the save, `UpdateInventories` only the masteries and artifacts, and
  /// `UpdatePower` the power.
  void UpdateHero();
  void UpdateInventories();
  void UpdatePower();
  void SaveData();
  /// Each waits for the one before it. A failure leaves the profile as it is.
  Task<> CreateUserData() { return SendProfile(false); }
  Task<> UpdateUserData() { return SendProfile(true); }

  /// Starts an empty record, without asking the server, unless there is one.
  bool CreateBossRaidData();
  /// Without `force`, the next three keep a record of the present season. Offline and on failure they give the cached
  /// one.
  Task<BossRaidRecord> FetchBossRaidUserDataFromServer(bool force);
  Task<BossRaidRecord> CheckAndResetRankBossRaidUserDataFromServer(bool force, bool needCreate);
  Task<ArenaRecord> CheckAndResetRankArenaUserDataFromServer(bool force);
  /// False when the server has not taken it.
  Task<bool> UpdateBossRaidUserData(bool isChangeScore);
  Task<std::shared_ptr<BossRaidBoard>> BossRaidSweepUserData(bool isChangeScore);

  /// Null when offline or banned. A fetched record's tickets and coins go into the wallet.
  Task<ArenaRecord> GetOrCreateArenaUserData(bool force);
  /// False when the server has not taken it.
  Task<bool> UpdateArenaUserData(bool isChangeScore);
  void UpdateArenaUserDataLocal(const ArenaUserServerData& arena);

  // Null while there is none.
  Profile UserModels;
  BossRaidRecord BossRaidData;
  ArenaRecord ArenaData;

  Ref<IUserServices> userServices;

 private:
  void OnUpdateInventory();
  void OnUpdateRune();
  void OnUpdateHero(const ChangeHeroStat& message);
  void OnUpdateName(const ChangeNickNameMessage& message);
  void ReloadDataHandle();
  void PowerMayHaveChanged();

  CancelToken OwnerToken() const;
  Task<> SendProfile(bool isUpdate);
  /// The reply, once a ban in it has been carried out.
  Task<ResponsePtr> Heed(Task<ResponsePtr> request);
  /// Not if another account has signed in since it was asked for. One that is missing is nobody's.
  bool IsOwn(const std::shared_ptr<const BaseUserSeverData>& record) const;
  /// Caches the record of a successful reply, and gives what is cached then.
  template <class Record>
  Task<std::shared_ptr<Record>> Cache(std::shared_ptr<Record> UserModelsServices::* cache, Task<ResponsePtr> request,
                                      std::string errorLead);

  Ref<IArenaServices> _arenaService;
  Ref<IBossRaidServices> _bossRaidService;
  Ref<IUserModelsOwner> gameData;
  Subscriptions bag;
  Task<> task;  // ends with the latest create or update
  double lastTimeRequest = 0;
  bool isRegistered = false;  // in this session
  int countRequest = 0;       // forced changes that have not been uploaded
};
