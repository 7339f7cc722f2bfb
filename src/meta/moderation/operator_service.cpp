/*
 * Lets an operator look at, open, overwrite and ban other players' accounts, and reports the
 * results through the live ops service. Opening a save replaces the one the game runs on: the
 * settings of the operator's own file are kept aside, loadedPlayer names the guest, and listeners
 * are told to reload. Uploading requires that loadedPlayer still matches the expected owner, and
 * unloading restores the kept settings. Backend calls that answer through callbacks are turned
 * into awaitable tasks with a TaskSource that each answer completes.
 */
#include "meta/moderation/operator_service.h"

#include "domain/cloud/cloud_save.h"
#include "domain/messages/app_messages.h"
#include "domain/messages/economy_messages.h"
#include "domain/messages/menu_messages.h"
#include "domain/player/player_data.h"
#include "domain/time/time_manager.h"
#include "meta/settings/popup_setting.h"
#include "platform/core/log.h"
#include "platform/core/scope.h"
#include "platform/core/wait.h"
#include "platform/services/game_backend_client.h"
#include "server/auth/auth_service.h"
#include "server/cloud/cloud_call.h"
#include "server/gift_codes/gift_code_api.h"
#include "server/live_ops/live_ops_service.h"
#include "ui/framework/navigation/screen_navigator.h"

namespace {

// The limit that Finish sets on a ban or unban request, counted in scaled time.
constexpr float kBanSeconds = 5;

void Toast(std::string message) { PopupUtility::ShowToastMessage(std::move(message)).Forget(); }

}  // namespace

const std::string& OperatorService::OwnId() { return PlayFabAuthService::PlayFabId(); }

void OperatorService::Inject(Scope& scope) { _liveOps = scope.Resolve<ILiveOpsService>(); }

void OperatorService::Report(const std::string& message, Color color) { _liveOps->Log(message, color); }

// The message is the label of the value: "Reason" is reported as "Reason is empty!".
bool OperatorService::Validate(const std::string& value, const std::string& message) {
  if (value.empty()) ReportFailure(message + " is empty!");
  return !value.empty();
}

Task<bool> OperatorService::CheckPermission() { return WhileAwaited(Verify(OwnId())); }

// The server is asked about the signed-in operator whatever `named` holds, since that text goes
// into the reports alone. A failed call or an unreadable reply leaves as an exception, which
// TryVerify turns into false and CheckPermission passes on.
Task<bool> OperatorService::Verify(std::string named) {
  const std::string reply = co_await GiftCodeAPI::Verify(OwnId());
  const ResponseCode code{Json::Parse(reply).At("error").AsInt()};
  if (code == ResponseCode::Success) {
    ReportSuccess("Verify permission success for " + named);
  } else {
    ReportFailure(fmt::format("Failed to verify permission of {}, error: {}", named, EnumName(code)));
  }
  co_return code == ResponseCode::Success;
}

Task<bool> OperatorService::TryVerify(std::string named) {
  try {
    co_return co_await Verify(named);
  } catch (const std::exception& error) {
    ReportUnverified(named, error);
    co_return false;
  }
}

void OperatorService::ReportUnverified(const std::string& named, const std::exception& error) {
  ReportFailure(fmt::format("Failed to verify permission of {}, error: {}", named, error.what()));
}

Task<bool> OperatorService::CheckUserData(std::string playerId, bool isOldConsole) {
  return WhileLoading(SwitchTo(playerId, isOldConsole));
}

Task<bool> OperatorService::SwitchTo(std::string playerId, bool isOldConsole) {
  const WaitingPlayer player;
  // The open save is about to be replaced, so it is stored first. If that fails, the switch ends
  // before the server is asked for anything.
  if (!PlayerData::Manager().SaveAll()) {
    ReportFailure("The open save could not be stored");
    co_return false;
  }
  if (!co_await TryVerify(isOldConsole ? playerId : OwnId())) co_return false;

  // Completed by whichever callback answers, so that the coroutine can wait for the load.
  const TaskSource<bool> switched;
  const Ref self(this);
  const auto refuse = [=](const std::string& reason) {
    self->ReportFailure(reason);
    switched.SetResult(false);
  };
  // `previous` is copied while the callback is being built, before the load starts, so it still
  // describes the file that was open until then.
  CloudSave::LoadAllPlayerDataAdmin(
      playerId,
      [=, previous = SaveFiles::DefaultSettings()](const GetUserDataResult&) {
        self->OnSwitched(playerId, previous);
        if (!isOldConsole) self->ReportSuccess("Loaded data for user: " + playerId);
        switched.SetResult(true);
      },
      [=](const BackendError& error) {
        if (!isOldConsole) Toast("Not found data");
        refuse("Failed to get user data " + playerId + ", error: " + error.GenerateErrorReport());
      },
      [=] { refuse("No data found for user " + playerId); }, [=] { return !player.IsGone(); });
  co_return co_await switched.GetTask();
}

void OperatorService::OnSwitched(const std::string& playerId, const SaveSettings& previous) {
  PlayerData::Manager().EnableAdminApi = true;  // Before anything can upload this save as the operator's.
  // Kept on the first switch alone. Going from the own save to player A and then to B, `previous`
  // is A's file the second time, and storing it would lose the way back.
  if (loadedPlayer.empty()) ownFile = previous;
  loadedPlayer = playerId;
  AnnounceSwitch();
  Toast("<color=green>Loaded data for user</color>" + playerId);
}

// Serves both directions. loadedPlayer has to be set or cleared before this call, because
// listeners may read it as soon as they are told.
void OperatorService::AnnounceSwitch() {
  Bus::Publish(ReloadData{});
  Bus::Publish(ChangeCurrency{});
  Bus::Publish(OnRefreshMainMenu{});
  onLoadedPlayerChanged();
}

Task<bool> OperatorService::LoadPreviewData(std::string playerId) { return WhileLoading(Preview(playerId)); }

// Unlike SwitchTo, this leaves loadedPlayer and the kept settings alone: the loaded store is
// handed to the popup.
Task<bool> OperatorService::Preview(std::string playerId) {
  const WaitingPlayer player;
  if (!co_await TryVerify(OwnId())) co_return false;
  try {
    const std::shared_ptr<PlayerData> store = co_await CloudSave::LoadAllPlayerDataAdminAsync(playerId);
    // The wait may have been given up during the load, and then no popup should open.
    if (player.IsGone()) co_return false;
    if (store) {
      ScreenNavigator::ContainerManager()->LoadModalAsync("PopupOperatorUserInfoView", {store}).Forget();
    } else {
      co_await PopupUtility::ShowToastMessage("Not found data");
    }
    co_return store != nullptr;
  } catch (const std::exception& error) {
    ReportUnverified(OwnId(), error);
    co_return false;
  }
}

// Requires an exact match with the loaded player and reports which of the two reasons made it
// fail. An empty id never matches.
bool OperatorService::IsLoaded(const std::string& playerId) {
  if (loadedPlayer.empty()) {
    ReportFailure("No user selected");
  } else if (playerId != loadedPlayer) {
    ReportFailure("The loaded data is that of " + loadedPlayer + ", not of " + playerId);
  }
  return !loadedPlayer.empty() && playerId == loadedPlayer;
}

Task<> OperatorService::SaveUserData(std::string playerId, std::string owner) {
  // Checked here so that a wrong owner is refused before the loading overlay appears. Upload
  // checks again.
  if (!IsLoaded(owner)) return {};
  return WhileLoading(Upload(playerId, owner));
}

Task<> OperatorService::Upload(std::string playerId, std::string owner) {
  // The permission check takes time, in which another save may have been opened or this one
  // unloaded. The second look at the owner keeps that save from being written to playerId.
  if (!co_await TryVerify(playerId) || !IsLoaded(owner)) co_return;
  // Its value is not read. It ends the wait on success and failure alike, and the log tells which
  // it was.
  const TaskSource<bool> uploaded;
  const Ref self(this);
  CloudSave::SaveAllPlayerDataAdmin(
      playerId,
      [=](const UpdateUserDataResult&) {
        self->ReportSuccess("User data saved for " + playerId);
        uploaded.SetResult(true);
      },
      [=](const BackendError& error) {
        self->ReportFailure("Failed to save user data " + playerId + ", error: " + error.GenerateErrorReport());
        uploaded.SetResult(false);
      });
  co_await uploaded.GetTask();
}

// Needs an earlier switch, as ownFile is filled in OnSwitched. The order matters: the default
// settings must point to the operator's own file again before Initialize, and loadedPlayer must be
// empty before the switch is announced, so that listeners see no guest.
void OperatorService::UnloadUserData() {
  PlayerData& player = PlayerData::Manager();
  player.EnableAdminApi = false;
  player.UnloadAll();
  SaveFiles::DeleteFile(player.EncryptionSettings);
  SaveFiles::DefaultSettings() = ownFile.At(SaveLocation::Cache);
  CloudSave::UnloadCheckUserData();
  player.Initialize(true);
  loadedPlayer.clear();
  AnnounceSwitch();
}

Task<> OperatorService::ResetLoadLimit(std::string playerId) {
  constexpr int kDaysAgo = 4;  // Longer than the wait between two loads.
  // On the 10th this stores the 6th as the time of the last load, with 0 beside it.
  const PopupSetting::LoadUserDataLimit limit{TimeManager::Instance().Now().AddDays(-kDaysAgo), 0};
  const TaskSource<bool> answered;
  const Ref self(this);
  GameBackendClient::Instance().AdminUpdateUserData(
      playerId, {{PopupSetting::LOAD_KEY, ToJson(limit).Dump()}},
      [=](const UpdateUserDataResult&) {
        self->Report("Saved lastLoadUserData to PlayFab, for user " + playerId, Color(0, 1, 1, 1));
        answered.SetResult(true);
      },
      [=](const BackendError& error) {
        self->ReportFailure(fmt::format("Failed to save lastLoadUserData to PlayFab: {} Error code: {} HTTP code: {}",
                                        error.message, BackendError::NameOf(error.code), error.httpCode));
        answered.SetResult(false);
      });
  co_await WhileLoading(answered.GetTask());
}

Task<bool> OperatorService::BanUser(std::string playerId, std::string reason, std::string done) {
  return WhileLoading(Finish(_liveOps->BanUser(playerId, reason), done, "Ban error! call dev"));
}

Task<bool> OperatorService::UnBanUser(std::string playerId, std::string done) {
  return WhileLoading(Finish(_liveOps->UnBanUser(playerId), done, "UnBan error! call dev"));
}

// Waits for a request that the caller has already started. An exception, a missing reply and a
// reply without success all give false. With an empty `done` no toast appears, even on failure.
Task<bool> OperatorService::Finish(Task<ResponsePtr> request, std::string done, std::string failed) {
  bool hasWorked = false;
  try {
    const ResponsePtr reply = co_await WithTimeout(request, kBanSeconds, TimeKind::Scaled);
    hasWorked = reply && reply->IsSuccess;
  } catch (const std::exception& error) {
    ReportFailure(error.what());
  }
  if (!done.empty()) Toast(hasWorked ? done : failed);
  co_return hasWorked;
}

// Asks for one platform at a time and stops at the first match, so an id known to both iOS and
// Android gives the iOS player. The two device services share the last request.
Task<std::string> OperatorService::FindPlayer(std::string genericId) {
  const std::vector<std::pair<std::string, std::vector<std::string>>> servicesInTurn{
      {"ios", {"GameCenter"}}, {"android", {"GooglePlayGames"}}, {"device", {"iOSDevice", "AndroidDevice"}}};
  for (const auto& [platform, services] : servicesInTurn) {
    const TaskSource<std::string> found;
    GameBackendClient::Instance().FindPlayer(
        services, genericId,
        [=](const FindPlayerResult& result) {
          if (result.PlayerId.empty()) Log::Info("❌ No match for: {}", platform);
          found.SetResult(result.PlayerId);
        },
        [=](const BackendError& error) {
          Log::Error("Error: {}", error.GenerateErrorReport());
          // An error counts as no match, so the next platform is still tried.
          found.SetResult("");
        });
    if (const std::string playerId = co_await found.GetTask(); !playerId.empty()) {
      Log::Info("✅ Found! Service: {}, PlayFabId: {}", platform, playerId);
      co_return playerId;
    }
  }
  co_return "";
}

// Static, so it has no live ops service to report to. The cause of an exception goes to the game's
// log, and the operator sees a toast or the general error.
Task<> OperatorService::ClearServerCache() {
  bool hasWorked = false;
  try {
    hasWorked = (co_await Cloud::Command(CloudRoutes::LiveOps::url_clear_cache))->IsSuccess;
  } catch (const std::exception& error) {
    Log::Warning("The server's cache was not cleared: {}", error.what());
  }
  hasWorked ? Toast("Clear cache server success") : PopupUtility::SomethingWentWrong();
}
