#pragma once

#include <string>

#include "platform/core/event.h"
#include "platform/core/task.h"
#include "platform/math/color.h"
#include "platform/storage/save_files.h"
#include "server/cloud/response.h"
#include "ui/framework/overlays/while_loading.h"

class ILiveOpsService;

/// What operators do to other players and their saves, for every window that offers it. It outlives them all, and
/// reports to the operators' log. The server checks who may.
class OperatorService : public Object {
 public:
  /// The id by which the operator is signed in.
  static const std::string& OwnId();

  /// Whose save the game runs on; empty while that is the operator's own.
  const std::string& LoadedPlayer() const { return loadedPlayer; }
  Event<> onLoadedPlayerChanged;

  void Report(const std::string& message, Color color);
  void ReportSuccess(const std::string& message) { Report(message, Color(0, 1, 0, 1)); }
  void ReportFailure(const std::string& message) { Report(message, Color(1, 0, 0, 1)); }
  /// Whether there is a value. Reports it if not.
  bool Validate(const std::string& value, const std::string& message);

  /// Whether the server takes the operator for one. Fails when it gives no verdict.
  Task<bool> CheckPermission();

  /// Switches the game over to another player's save, until `UnloadUserData`. The old console names
  /// that player in the reports of the permission, toasts no failure and logs no success.
  Task<bool> CheckUserData(std::string playerId, bool isOldConsole = false);
  /// Shows another player's save in a popup.
  Task<bool> LoadPreviewData(std::string playerId);
  /// Uploads the open save as that player's. It must be the one of `owner`.
  Task<> SaveUserData(std::string playerId, std::string owner);
  /// Back to the operator's own save.
  void UnloadUserData();
  /// Lets the player load their cloud save at once.
  Task<> ResetLoadLimit(std::string playerId);

  /// The operators' log tells the outcome. With `done` a toast does too: that text, or that it failed.
  Task<bool> BanUser(std::string playerId, std::string reason, std::string done = {});
  Task<bool> UnBanUser(std::string playerId, std::string done = {});

  /// By the id of a games account or a device. Empty when there is no such player.
  Task<std::string> FindPlayer(std::string genericId);
  /// Toasts the outcome.
  static Task<> ClearServerCache();

  void Inject(Scope& scope) override;

 private:
  /// `named` is the player whom its reports name.
  Task<bool> Verify(std::string named);
  /// Like `Verify`, but no verdict is a no.
  Task<bool> TryVerify(std::string named);
  void ReportUnverified(const std::string& named, const std::exception& error);
  Task<bool> SwitchTo(std::string playerId, bool isOldConsole);
  Task<bool> Preview(std::string playerId);
  Task<> Upload(std::string playerId, std::string owner);
  bool IsLoaded(const std::string& playerId);
  void OnSwitched(const std::string& playerId, const SaveSettings& previous);
  void AnnounceSwitch();
  Task<bool> Finish(Task<ResponsePtr> request, std::string done, std::string failed);

  Ref<ILiveOpsService> _liveOps;
  std::string loadedPlayer;
  SaveSettings ownFile;  // while another player's is open
};
