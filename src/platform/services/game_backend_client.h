#pragma once

#include <cstdint>
#include <functional>
#include <map>
#include <string>
#include <vector>

#include "platform/core/event.h"
#include "platform/core/global.h"
#include "platform/core/task.h"
#include "platform/services/game_backend_models.h"
#include "platform/services/player_data_client.h"

/// The client of the game back end: accounts, player data, title data, the time, bans and leaderboards. It speaks HTTP,
/// so whatever is routed for `baseUrl` answers it. Every call ends later, on the frame loop, in exactly one of its
/// callbacks, either of which may be empty.
class GameBackendClient : public Object, public IPlayerDataClient {
 public:
  template <class Result>
  using On = std::function<void(const Result&)>;
  using OnError = BackendErrorCallback;

  static constexpr char kSessionHeader[] = "X-Authorization";

  static GameBackendClient& Instance() { return Global<GameBackendClient>(); }

  bool IsLoggedIn() const { return !sessionTicket.empty(); }
  /// Empty while nobody is signed in, as is the ticket.
  const std::string& PlayerId() const { return playerId; }
  const std::string& SessionTicket() const { return sessionTicket; }
  /// For a ticket that the back end no longer knows. Does nothing if there has been a new sign-in since.
  void EndSession(const std::string& ticket);
  Event<> OnSessionEnded;

  /// Creates the account if there is none.
  void LoginWithDeviceId(CombinedInfoRequestParams info, On<LoginResult> onResult, OnError onError);
  /// Only to an account that is linked.
  void LoginWithGamesServices(std::string serverAuthCode, CombinedInfoRequestParams info, On<LoginResult> onResult,
                              OnError onError);
  void AddGenericId(std::string serviceName, std::string userId);
  /// Never takes the games account away from another player.
  void LinkGamesServices(std::string serverAuthCode, On<EmptyResult> onResult, OnError onError);
  void UnlinkGamesServices(On<EmptyResult> onResult, OnError onError);
  void UnlinkGameCenter(On<EmptyResult> onResult, OnError onError);
  /// Never takes the device away from another player.
  void LinkDeviceId(std::string deviceId, On<EmptyResult> onResult, OnError onError);
  void UnlinkDeviceId(std::string deviceId);

  /// Answers with the name as it was stored.
  void UpdateDisplayName(std::string name, On<DisplayNameResult> onResult, OnError onError);
  void GetTime(On<GetTimeResult> onResult, OnError onError);
  void GetTitleData(On<GetTitleDataResult> onResult, OnError onError);

  void GetUserData(std::vector<std::string> keys, OnGet onResult, OnError onError) override;
  void UpdateUserData(UserDataEntries entries, OnUpdate onResult, OnError onError) override;
  /// Entries that other players may read.
  void UpdatePublicUserData(UserDataEntries entries, OnUpdate onResult, OnError onError);

  /// A statistic shows on the leaderboard of its name.
  void UpdateLeaderboardEntry(std::string board, EntityLeaderboardEntry entry, On<EmptyResult> onResult,
                              OnError onError);
  void UpdateStatistic(std::string name, EntityLeaderboardEntry entry, On<EmptyResult> onResult, OnError onError);
  /// Positions count from 1.
  void GetLeaderboard(std::string board, uint32_t startPosition, uint32_t pageSize,
                      On<GetEntityLeaderboardResponse> onResult, OnError onError);
  void GetLeaderboardAroundEntity(std::string board, EntityKey entity, uint32_t surrounding,
                                  On<GetEntityLeaderboardResponse> onResult, OnError onError);

  // For operators.
  void AdminGetUserData(std::string playerId, std::vector<std::string> keys, OnGet onResult, OnError onError) override;
  void AdminUpdateUserData(std::string playerId, UserDataEntries entries, OnUpdate onResult, OnError onError) override;
  void BanUsers(std::vector<BanInfo> bans, std::map<std::string, std::string> customTags, On<EmptyResult> onResult,
                OnError onError);
  void GetUserBans(std::string playerId, On<GetUserBansResult> onResult, OnError onError);
  void RevokeBans(std::vector<std::string> banIds, On<EmptyResult> onResult, OnError onError);
  /// The player whom the first of the services that knows the id has by it: "GameCenter", "GooglePlayGames", or what
  /// `AddGenericId` was told.
  void FindPlayer(std::vector<std::string> serviceNames, std::string userId, On<FindPlayerResult> onResult,
                  OnError onError);

  std::string baseUrl;  // ends in '/'; while it is empty every call fails
  std::string titleId;

 private:
  template <class Result>
  Task<> Call(std::string operation, Json body, On<Result> onResult, OnError onError);
  void Login(std::string operation, Json body, CombinedInfoRequestParams info, On<LoginResult> onResult,
             OnError onError);

  std::string playerId;
  std::string sessionTicket;
};
