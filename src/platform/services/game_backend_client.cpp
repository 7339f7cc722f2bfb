/*
 * Sends each operation of the game back end as a JSON POST and turns the reply into a typed result
 * or a BackendError. The operations build a body and hand it to Call, which adds the session
 * ticket, awaits the reply, lets Read decode it and runs one callback. Sign-ins go through Login,
 * which stores the player id and the ticket that later calls carry. A 401 ends the session through
 * EndSession, unless another sign-in has replaced it meanwhile. Calls are not queued here, so
 * those in flight may finish in any order.
 */
#include "platform/services/game_backend_client.h"

#include "platform/core/wait.h"
#include "platform/device/device.h"
#include "platform/net/http.h"

namespace {

constexpr int kUnauthorized = 401;

// Shared by the three calls that write user data. It owns its entries, so the values can be moved
// into the object.
Json EntriesOf(UserDataEntries entries) {
  Json data = Json::Object();
  for (auto& [key, value] : entries) data[key] = std::move(value);
  return data;
}

/// Empty for a success, which fills the result.
template <class Result>
std::optional<BackendError> Read(const HttpResponse& reply, Result& result) {
  // Without a reply there is no status, so `httpCode` keeps its default of 0.
  if (reply.outcome != HttpOutcome::Replied) return BackendError{BackendError::kConnectionError, reply.error};
  try {
    const Json body = Json::Parse(reply.body);
    // An error reply must be JSON as well. A 502 that carries an HTML page fails to parse and ends
    // in the catch, as kUnknown with `httpCode` 502.
    if (!reply.IsSuccess()) return BackendError{body.At("error").AsInt(), body.At("message").AsString(), reply.status};
    FromJson(body.At("data"), result);
    return std::nullopt;
  } catch (const JsonError&) {
    // The parser's message may quote the reply, which may hold a session ticket.
    return BackendError{BackendError::kUnknown, fmt::format("Unreadable reply with status {}", reply.status),
                        reply.status};
  }
}

}  // namespace

// The parameters are taken by value because the coroutine outlives the caller's statement, and
// references could dangle after the first wait. `Result` is deduced from a typed `onResult`;
// callers that pass a lambda or `{}` have to name it.
template <class Result>
Task<> GameBackendClient::Call(std::string operation, Json body, On<Result> onResult, OnError onError) {
  // A copy, since a sign-in may replace the member while the request is under way. EndSession
  // needs the ticket that was really sent.
  const std::string ticket = sessionTicket;
  HttpResponse reply = HttpResponse::Failed("No back end is set up");
  if (baseUrl.empty()) {
    // Waits a frame so that the error callback does not run inside the caller's own call. The
    // failed reply from above then becomes a kConnectionError.
    co_await NextFrame();
  } else {
    HttpHeaders headers{{"Content-Type", "application/json"}};
    // Sign-ins pass here too, so one made during a session still carries the old ticket.
    if (!ticket.empty()) headers.emplace_back(kSessionHeader, ticket);
    reply = co_await Http::Send({"POST", baseUrl + "game/" + operation, std::move(headers), body.Dump()});
  }
  // Done before the callbacks, so an `onError` that checks IsLoggedIn() already sees the session
  // that was refused as ended.
  if (reply.status == kUnauthorized) EndSession(ticket);

  // Lives only as long as this coroutine, so a callback must copy what it wants to keep.
  Result result;
  if (const std::optional<BackendError> error = Read(reply, result)) {
    if (onError) onError(*error);
  } else if (onResult) {
    onResult(result);
  }
}

void GameBackendClient::EndSession(const std::string& ticket) {
  // If ticket A was refused after a sign-in brought ticket B, the two differ and B stays in use.
  if (ticket != sessionTicket) return;
  sessionTicket.clear();
  playerId.clear();
  // Raised last, so that handlers find both the id and the ticket empty and may start a new
  // sign-in.
  OnSessionEnded();
}

// Adds the fields common to all sign-ins, and puts a check between the reply and the caller's
// `onResult`.
void GameBackendClient::Login(std::string operation, Json body, CombinedInfoRequestParams info,
                              On<LoginResult> onResult, OnError onError) {
  body["TitleId"] = titleId;
  body["InfoRequestParameters"] = ToJson(info);
  const auto begin = [this, onResult, onError](const LoginResult& login) {
    // Escape changes characters such as spaces and line breaks, so a ticket that holds one no
    // longer equals itself and is refused.
    const bool usable = !login.PlayerId.empty() && !login.SessionTicket.empty() &&
                        Url::Escape(login.SessionTicket) == login.SessionTicket;  // it goes into a header
    // Returns before anything is stored, so an earlier session stays as it was.
    if (!usable) return onError ? onError({BackendError::kUnknown, "The reply holds no session"}) : void();
    // Both are set before `onResult` runs, so the calls it makes already carry the new ticket.
    playerId = login.PlayerId;
    sessionTicket = login.SessionTicket;
    if (onResult) onResult(login);
  };
  Call<LoginResult>(std::move(operation), std::move(body), begin, onError).Forget();
}

void GameBackendClient::LoginWithDeviceId(CombinedInfoRequestParams info, On<LoginResult> onResult, OnError onError) {
  Login("LoginWithDeviceId",
        Json::Object({{"DeviceId", Device::UniqueId()},
                      {"Device", Device::Model()},
                      {"OS", Device::OperatingSystem()},
                      {"CreateAccount", true}}),
        info, onResult, onError);
}

void GameBackendClient::LoginWithGamesServices(std::string serverAuthCode, CombinedInfoRequestParams info,
                                               On<LoginResult> onResult, OnError onError) {
  Login("LoginWithGamesServices", Json::Object({{"ServerAuthCode", serverAuthCode}, {"CreateAccount", false}}), info,
        onResult, onError);
}

void GameBackendClient::AddGenericId(std::string serviceName, std::string userId) {
  // With both callbacks empty the outcome is dropped, though a 401 still ends the session.
  Call<EmptyResult>("AddGenericId", Json::Object({{"ServiceName", serviceName}, {"UserId", userId}}), {}, {}).Forget();
}

void GameBackendClient::LinkGamesServices(std::string serverAuthCode, On<EmptyResult> onResult, OnError onError) {
  Call("LinkGamesServices", Json::Object({{"ServerAuthCode", serverAuthCode}}), onResult, onError).Forget();
}

void GameBackendClient::UnlinkGamesServices(On<EmptyResult> onResult, OnError onError) {
  Call("UnlinkGamesServices", Json::Object(), onResult, onError).Forget();
}

void GameBackendClient::UpdateDisplayName(std::string name, On<DisplayNameResult> onResult, OnError onError) {
  Call("UpdateDisplayName", Json::Object({{"DisplayName", std::move(name)}}), onResult, onError).Forget();
}

void GameBackendClient::UnlinkGameCenter(On<EmptyResult> onResult, OnError onError) {
  Call("UnlinkGameCenter", Json::Object(), onResult, onError).Forget();
}

void GameBackendClient::LinkDeviceId(std::string deviceId, On<EmptyResult> onResult, OnError onError) {
  Call("LinkDeviceId", Json::Object({{"DeviceId", deviceId}}), onResult, onError).Forget();
}

void GameBackendClient::UnlinkDeviceId(std::string deviceId) {
  Call<EmptyResult>("UnlinkDeviceId", Json::Object({{"DeviceId", deviceId}}), {}, {}).Forget();
}

void GameBackendClient::GetTime(On<GetTimeResult> onResult, OnError onError) {
  const auto check = [onResult, onError](const GetTimeResult& result) {
    // A time before 1970 counts as missing: the call then ends in `onError`, although the reply
    // itself was a success.
    if (result.Time < DateTime::UnixEpoch()) {
      if (onError) onError({BackendError::kUnknown, "The reply holds no time"});
    } else if (onResult) {
      onResult(result);
    }
  };
  Call<GetTimeResult>("GetTime", Json::Object(), check, onError).Forget();
}

void GameBackendClient::GetTitleData(On<GetTitleDataResult> onResult, OnError onError) {
  Call("GetTitleData", Json::Object(), onResult, onError).Forget();
}

void GameBackendClient::GetUserData(std::vector<std::string> keys, OnGet onResult, OnError onError) {
  Call("GetUserData", Json::Object({{"Keys", ToJson(keys)}}), onResult, onError).Forget();
}

void GameBackendClient::UpdateUserData(UserDataEntries entries, OnUpdate onResult, OnError onError) {
  Call("UpdateUserData", Json::Object({{"Data", EntriesOf(std::move(entries))}}), onResult, onError).Forget();
}

void GameBackendClient::UpdatePublicUserData(UserDataEntries entries, OnUpdate onResult, OnError onError) {
  // The same operation as UpdateUserData; only the added "Permission" sets it apart.
  Call("UpdateUserData", Json::Object({{"Data", EntriesOf(std::move(entries))}, {"Permission", "Public"}}), onResult,
       onError)
      .Forget();
}

void GameBackendClient::UpdateLeaderboardEntry(std::string board, EntityLeaderboardEntry entry,
                                               On<EmptyResult> onResult, OnError onError) {
  Call("UpdateLeaderboardEntry", Json::Object({{"Name", board}, {"Entry", ToJson(entry)}}), onResult, onError).Forget();
}

void GameBackendClient::UpdateStatistic(std::string name, EntityLeaderboardEntry entry, On<EmptyResult> onResult,
                                        OnError onError) {
  Call("UpdateStatistic", Json::Object({{"Name", name}, {"Entry", ToJson(entry)}}), onResult, onError).Forget();
}

void GameBackendClient::GetLeaderboard(std::string board, uint32_t startPosition, uint32_t pageSize,
                                       On<GetEntityLeaderboardResponse> onResult, OnError onError) {
  // The start is a position and not a page number: with pages of 20, the second one starts at 21.
  Call("GetLeaderboard", Json::Object({{"Name", board}, {"StartingPosition", startPosition}, {"PageSize", pageSize}}),
       onResult, onError)
      .Forget();
}

void GameBackendClient::GetLeaderboardAroundEntity(std::string board, EntityKey entity, uint32_t surrounding,
                                                   On<GetEntityLeaderboardResponse> onResult, OnError onError) {
  Call("GetLeaderboardAroundEntity",
       Json::Object({{"Name", board}, {"Entity", ToJson(entity)}, {"MaxSurroundingEntries", surrounding}}), onResult,
       onError)
      .Forget();
}

void GameBackendClient::AdminGetUserData(std::string player, std::vector<std::string> keys, OnGet onResult,
                                         OnError onError) {
  // `player` is whose data is meant. The member `playerId` is whoever is signed in, and that
  // session's ticket goes along in the header.
  Call("AdminGetUserData", Json::Object({{"PlayerId", player}, {"Keys", ToJson(keys)}}), onResult, onError).Forget();
}

void GameBackendClient::AdminUpdateUserData(std::string player, UserDataEntries entries, OnUpdate onResult,
                                            OnError onError) {
  Call("AdminUpdateUserData", Json::Object({{"PlayerId", player}, {"Data", EntriesOf(std::move(entries))}}), onResult,
       onError)
      .Forget();
}

void GameBackendClient::BanUsers(std::vector<BanInfo> bans, std::map<std::string, std::string> customTags,
                                 On<EmptyResult> onResult, OnError onError) {
  Call("BanUsers", Json::Object({{"Bans", ToJson(bans)}, {"CustomTags", ToJson(customTags)}}), onResult, onError)
      .Forget();
}

void GameBackendClient::GetUserBans(std::string player, On<GetUserBansResult> onResult, OnError onError) {
  Call("GetUserBans", Json::Object({{"PlayerId", player}}), onResult, onError).Forget();
}

void GameBackendClient::RevokeBans(std::vector<std::string> banIds, On<EmptyResult> onResult, OnError onError) {
  // Takes the ids of bans, as GetUserBans gives them in `BanData`, not those of players.
  Call("RevokeBans", Json::Object({{"BanIds", ToJson(banIds)}}), onResult, onError).Forget();
}

void GameBackendClient::FindPlayer(std::vector<std::string> serviceNames, std::string userId,
                                   On<FindPlayerResult> onResult, OnError onError) {
  // Finding nobody can arrive as a success with an empty `PlayerId`, so `onResult` has to check
  // for that.
  Call("FindPlayer", Json::Object({{"ServiceNames", ToJson(serviceNames)}, {"UserId", userId}}), onResult, onError)
      .Forget();
}
