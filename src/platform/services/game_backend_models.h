#pragma once

// What the game back end answers.

#include <map>
#include <optional>
#include <string>
#include <vector>

#include "platform/data/fields.h"
#include "platform/time/date_time.h"

/// Which parts of the account a sign-in should bring back.
struct CombinedInfoRequestParams {
  bool GetUserAccountInfo = false;
  FIELDS(CombinedInfoRequestParams, GetUserAccountInfo)
};

/// An account, and the outside accounts linked to it.
struct UserAccountInfo {
  DateTime Created;
  std::string TitlePlayerAccountId;
  std::optional<std::string> GamesServicesPlayerId;
  std::optional<std::string> GameCenterId;
  FIELDS(UserAccountInfo, Created, TitlePlayerAccountId, GamesServicesPlayerId, GameCenterId)
};

struct LoginResult {
  std::string PlayerId;
  std::string SessionTicket;
  bool NewlyCreated = false;
  std::optional<UserAccountInfo> AccountInfo;  // if it was asked for
  FIELDS(LoginResult, PlayerId, SessionTicket, NewlyCreated, AccountInfo)
};

/// The answer of a call that has nothing to tell.
struct EmptyResult {};

struct DisplayNameResult {
  std::string DisplayName;
  FIELDS(DisplayNameResult, DisplayName)
};

struct GetTimeResult {
  DateTime Time;  // UTC
  FIELDS(GetTimeResult, Time)
};

/// The JSON documents by which operators schedule events, by key.
using TitleData = std::map<std::string, std::string, std::less<>>;

struct GetTitleDataResult {
  TitleData Data;
  FIELDS(GetTitleDataResult, Data)
};

/// A ban has no end but its revocation.
struct BanInfo {
  std::string PlayerId;
  std::string Reason;
  std::string BanId;
  bool Active = false;
  std::optional<DateTime> Created;  // filled in by the back end, as far as it is known
  FIELDS(BanInfo, PlayerId, Reason, BanId, Active, Created)
};

/// No id when there is no such player.
struct FindPlayerResult {
  std::string PlayerId;
  FIELDS(FindPlayerResult, PlayerId)
};

struct GetUserBansResult {
  std::vector<BanInfo> BanData;
  FIELDS(GetUserBansResult, BanData)
};

/// Names whoever owns an entry of a leaderboard.
struct EntityKey {
  static constexpr char kPlayerType[] = "master_player_account";

  std::string Id;
  std::string Type = kPlayerType;
  FIELDS(EntityKey, Id, Type)
};

/// One line of a leaderboard, which is sorted by the first score column. The back end fills in the last three.
struct EntityLeaderboardEntry {
  EntityKey Entity;
  std::vector<std::string> Scores;
  std::string Metadata;
  std::string DisplayName;
  int Rank = 0;  // from 1
  DateTime LastUpdated;
  FIELDS(EntityLeaderboardEntry, Entity, Scores, Metadata, DisplayName, Rank, LastUpdated)
};

struct GetEntityLeaderboardResponse {
  std::vector<EntityLeaderboardEntry> Rankings;
  FIELDS(GetEntityLeaderboardResponse, Rankings)
};
