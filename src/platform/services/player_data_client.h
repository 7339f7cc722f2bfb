#pragma once

#include <functional>
#include <map>
#include <string>
#include <utility>
#include <vector>

#include "platform/data/fields.h"
#include "platform/services/backend_error.h"

/// Texts by key, in the order in which they are sent.
using UserDataEntries = std::vector<std::pair<std::string, std::string>>;

struct GetUserDataResult {
  std::map<std::string, std::string, std::less<>> Data;  // without the keys that the player lacks
  FIELDS(GetUserDataResult, Data)
};

struct UpdateUserDataResult {
  int DataVersion = 0;
  FIELDS(UpdateUserDataResult, DataVersion)
};

/// The texts that the game back end keeps for each player. Every call answers later, on the frame loop, through exactly
/// one of its callbacks. An update creates or replaces the given entries and leaves the others.
class IPlayerDataClient {
 public:
  using OnGet = std::function<void(const GetUserDataResult&)>;
  using OnUpdate = std::function<void(const UpdateUserDataResult&)>;

  virtual ~IPlayerDataClient() = default;

  /// For the player who is signed in.
  virtual void GetUserData(std::vector<std::string> keys, OnGet onResult, BackendErrorCallback onError) = 0;
  virtual void UpdateUserData(UserDataEntries entries, OnUpdate onResult, BackendErrorCallback onError) = 0;

  /// For any player, with an operator's rights.
  virtual void AdminGetUserData(std::string playerId, std::vector<std::string> keys, OnGet onResult,
                                BackendErrorCallback onError) = 0;
  virtual void AdminUpdateUserData(std::string playerId, UserDataEntries entries, OnUpdate onResult,
                                   BackendErrorCallback onError) = 0;
};
