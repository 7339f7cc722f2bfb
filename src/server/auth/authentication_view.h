#pragma once

#include <map>
#include <string>

#include "foundation/helpers/singleton.h"
#include "platform/core/task.h"
#include "platform/services/backend_error.h"
#include "platform/services/game_backend_models.h"

/// Starts the sign-in, and acts on its outcome: fills in the account record, syncs the clock, tells analytics who is
/// playing, and shows a banned player the notice.
class AuthenticationView : public Singleton<AuthenticationView> {
 public:
  /// Ends when no sign-in is running any more, however it went.
  Task<> Authenticate();
  /// Appends entries of the player's data to "serverData.json", for a developer to look at.
  void SyncDataWithServer(const std::map<std::string, std::string, std::less<>>& records);

  void OnCreate() override;

 private:
  void OnLoginSuccess(const LoginResult& reply);
  void OnPlayFabError(const BackendError& error, const std::string& authCode);

  CombinedInfoRequestParams infoRequestParams{.GetUserAccountInfo = true};
  FIELDS(AuthenticationView, infoRequestParams)
};
