/*
 * Serves player data from a map of player ids to their keys and values. The two user calls go to
 * the admin calls under one fixed id, and both admin calls go through Answer, so data is read or
 * written when the answer is due and not when the call is made.
 */
#pragma once

#include <map>
#include <string>

#include "platform/core/wait.h"
#include "platform/services/player_data_client.h"

/// The back end's player data, in memory. It answers on the next frame.
class FakePlayerDataClient : public Object, public IPlayerDataClient {
 public:
  static constexpr char kSignedIn[] = "me";

  void GetUserData(std::vector<std::string> keys, OnGet onResult, BackendErrorCallback onError) override {
    AdminGetUserData(kSignedIn, keys, onResult, onError);
  }
  void UpdateUserData(UserDataEntries entries, OnUpdate onResult, BackendErrorCallback onError) override {
    AdminUpdateUserData(kSignedIn, entries, onResult, onError);
  }
  void AdminGetUserData(std::string playerId, std::vector<std::string> keys, OnGet onResult,
                        BackendErrorCallback onError) override {
    Answer(onError, [=, this] {
      GetUserDataResult result;
      for (const std::string& key : keys) {
        // Keys the player does not have are left out of the result.
        if (players[playerId].contains(key)) result.Data[key] = players[playerId][key];
      }
      onResult(result);
    });
  }
  void AdminUpdateUserData(std::string playerId, UserDataEntries entries, OnUpdate onResult,
                           BackendErrorCallback onError) override {
    Answer(onError, [=, this] {
      for (const auto& [key, value] : entries) players[playerId][key] = value;
      onResult({++updates});
    });
  }

  std::map<std::string, std::map<std::string, std::string>> players;
  int updates = 0;
  bool failing = false;

 private:
  void Answer(BackendErrorCallback onError, std::function<void()> serve) {
    // The switch is read when the answer is due. A failed update changes neither players nor
    // updates.
    const auto answer = [=, this] { failing ? onError({BackendError::kConnectionError, "unreachable"}) : serve(); };
    // Unscaled, so answers do not depend on the game's time scale.
    CallAfter(0, DestroyToken(), answer, TimeKind::Unscaled);
  }
};
