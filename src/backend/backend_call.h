#pragma once

#include <functional>
#include <string>
#include <vector>

#include "backend/backend_rules.h"
#include "backend/database.h"
#include "backend/rate_limit.h"
#include "domain/records/user_models.h"
#include "server/cloud/cloud_routes.h"

/// What an account may do. Each role has the rights of those before it.
enum class BackendRole { Nobody = -1, Player, Tester, Operator };

/// Thrown to answer with an error, which undoes whatever the request has written.
struct Refusal {
  static Refusal Invalid(std::string message) { return {400, int(ResponseCode::InvalidRequest), std::move(message)}; }
  static Refusal NotFound(std::string message) { return {404, int(ResponseCode::InvalidRequest), std::move(message)}; }
  /// For the time being: whoever asks again later may get it.
  static Refusal TooSoon(std::string message) { return {429, int(ResponseCode::InvalidRequest), std::move(message)}; }
  static Refusal Forbidden() { return {403, int(ResponseCode::YouDontHavePermission), "You may not do that"}; }

  int status;
  int error;  // a ResponseCode, or the code of a BackendError
  std::string message;
};

/// Thrown to answer "Ban".
struct BannedCaller {};

inline constexpr char kTakenBefore[] = "That has been taken before";

/// Refuses the request as invalid unless the condition holds.
void RequireValid(bool condition, const char* otherwise);

/// One request on its way through the back end, inside its transaction.
struct BackendCall {
  /// A body that is not JSON of that shape refuses the request.
  template <class T = Json>
  T Body() const {
    RequireValid(json.has_value(), "The request is malformed");
    RequireValid(!json->IsNull(), "The request is empty");
    return FromJson<T>(*json);
  }

  void Require(BackendRole least) const;
  /// Refuses unless it is the caller, or the caller is an operator.
  void RequireSelfOrOperator(const std::string& playerId) const;
  /// The caller's profile. Refuses when there is none, or when `uid` is another's.
  UserModels OwnProfile(int64_t uid) const;
  std::optional<UserModels> ProfileOf(const std::string& playerId) const;
  std::optional<UserModels> ProfileOf(int64_t uid) const;
  /// Gives it its UID if it is new.
  UserModels StoreProfile(UserModels profile) const;
  /// From the boards, and from signing in.
  bool IsBanned(const std::string& playerId) const;
  bool IsAccountBanned(const std::string& playerId) const;

  Database& db;
  const BackendRules& rules;
  DateTime now;
  DateTime asked;  // when the player did what this is about, which for a claim may be long ago
  const std::string& body;
  const std::optional<Json>& json;  // what the body says, if it is JSON
  BackendLimits& limits;
  std::string client;               // the address that asks; empty within the game
  std::vector<std::string> values;  // of the path's placeholders
  std::string player;               // who is signed in
  BackendRole role = BackendRole::Nobody;
  bool isClaim = false;  // the caller grants something when this succeeds, so it must bring something new
};

/// The routes that the back end answers.
struct BackendRoutes {
  static constexpr size_t kLargestBody = 256 << 10;

  using Handler = std::function<Json(const BackendCall&)>;
  struct Route {
    std::string method;
    std::string path;
    CloudKey key;
    bool mayBan;
    BackendRole least;
    Handler handle;
    size_t largestBody = kLargestBody;  // of somebody who may call it
  };

  void Add(const CloudRoute& route, BackendRole least, Handler handle) {
    all.push_back({route.method, route.path, route.key, route.mayBan, least, std::move(handle)});
  }
  /// For a route that any signed-in player may call.
  void Add(const CloudRoute& route, Handler handle) { Add(route, BackendRole::Player, std::move(handle)); }

  std::vector<Route> all;
};

void AddAccountRoutes(BackendRoutes& routes);
void AddProfileRoutes(BackendRoutes& routes);
void AddBoardRoutes(BackendRoutes& routes);
void AddArenaRoutes(BackendRoutes& routes);
void AddBossRaidRoutes(BackendRoutes& routes);
void AddGiftCodeRoutes(BackendRoutes& routes);

/// Gives a new database the sample codes, and its own two that grant the hidden tools.
void SeedGiftCodes(Database& db, const BackendRules& rules);
