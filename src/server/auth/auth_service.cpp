/*
 * Signs the player in by the remembered method, and links or unlinks the games services account. A
 * sign-in sets `_isLoggingIn`, goes through the games services if the method needs them, and ends
 * at the back end, whose answer clears the flag before events and callbacks run. The device's id
 * is the fallback when the games sign-in is cancelled or its account is unknown to the back end.
 * Answers arrive in callbacks, so each step starts the next from there.
 */
#include "server/auth/auth_service.h"

#include "foundation/logging/debug.h"
#include "platform/core/wait.h"
#include "platform/device/device.h"
#include "platform/services/game_backend_client.h"
#include "platform/storage/preferences.h"

// The callbacks below capture `this`: the service lasts for as long as frames run.

namespace {

GameBackendClient& Client() { return GameBackendClient::Instance(); }

void LogReport(const BackendError& error) { Debug::LogError(error.GenerateErrorReport()); }

}  // namespace

AuthType PlayFabAuthService::AuthType() const {
  return static_cast<::AuthType>(Preferences::GetInt(_PlayFabAuthTypeKey));
}

void PlayFabAuthService::SetAuthType(::AuthType authType) {
  // Saved as the enumerator's number, such as 1 for `Anonymous` and 5 for `GooglePlayGames`.
  // Inserting a value before these would change what stored preferences mean.
  Preferences::SetInt(_PlayFabAuthTypeKey, static_cast<int>(authType));
}

void PlayFabAuthService::ClearRememberedAuthType() { Preferences::DeleteKey(_PlayFabAuthTypeKey); }

void PlayFabAuthService::Authenticate(::AuthType authType) {
  // Remembered before the outcome is known, so the choice stays after a failure, and also when a
  // running sign-in keeps this one from starting.
  SetAuthType(authType);
  Authenticate();
}

void PlayFabAuthService::Authenticate(Callback callback) {
  if (_isLoggingIn) return Debug::Log("Already logging in");
  switch (AuthType()) {
    case AuthType::Anonymous:
      // With the events: it may be the session's only sign-in, and they bring the account's id and the title data.
      return LoginWithDevice(std::move(callback), true);
    case AuthType::GameCenter:
      return LoginWithGameCenter().Forget();
    case AuthType::GooglePlayGames:
      return AuthenticateWithGooglePlayGames(std::move(callback));
    default:
      return;
  }
}

// The actions are taken by value, so they live in the coroutine while it waits. The flag only
// tells that the other attempt has ended; the client tells whether the player is signed in.
Task<> PlayFabAuthService::AfterSignIn(Action byPass, Action notByPass) {
  co_await WaitWhile([] { return Instance()._isLoggingIn; });
  if (const Action& action = Client().IsLoggedIn() ? byPass : notByPass) action();
}

void PlayFabAuthService::CheckAuthenticated(Action byPass, Action notByPass) {
  // This path calls `byPass` untested, so it must hold a function. `notByPass` may be empty.
  if (Client().IsLoggedIn()) return byPass();
  if (_isLoggingIn) return AfterSignIn(std::move(byPass), std::move(notByPass)).Forget();
  Authenticate([byPass, notByPass](const LoginResult* login) {
    if (const Action& action = login ? byPass : notByPass) action();
  });
}

// Runs before the events and callbacks of a sign-in, so that their handlers can read the new id
// and ticket, and can start another sign-in with the flag already clear.
void PlayFabAuthService::BeginSession(const LoginResult& login) {
  s_playFabId = login.PlayerId;
  s_sessionTicket = login.SessionTicket;
  _isLoggingIn = false;
}

// The callback is copied, not moved, because the second argument reads it and the order in which
// arguments are evaluated is not fixed.
void PlayFabAuthService::AuthenticateAnonymous(Callback callback) { LoginWithDevice(callback, !callback); }

void PlayFabAuthService::LoginWithDevice(Callback callback, bool raisesEvents) {
  _isLoggingIn = true;
  Client().LoginWithDeviceId(
      InfoRequestParams,
      [=, this](const LoginResult& login) {
        BeginSession(login);
        Client().AddGenericId("AndroidDevice", Device::PublicId());
        if (raisesEvents) OnLoginSuccess(login);
        if (callback) callback(&login);
      },
      [=, this](const BackendError& error) {
        _isLoggingIn = false;
        if (raisesEvents) OnPlayFabError(error, Device::PublicId());
        if (callback) callback(nullptr);
        // Without the event nobody but the callback hears of the failure, and that gets only null,
        // so the error's details go to the log.
        if (!raisesEvents) LogReport(error);
      });
}

void PlayFabAuthService::AuthenticateWithGooglePlayGames(Callback callback) {
  _isLoggingIn = true;
  GamesServicesClient().SignIn(
      false, [=, this](GameSignInStatus status) { ProcessGooglePlayGamesAuthentication(status, callback); });
}

void PlayFabAuthService::ProcessGooglePlayGamesAuthentication(GameSignInStatus status, Callback callback) {
  switch (status) {
    case GameSignInStatus::Success:
      // The flag stays set here, as the code and the back end's login are still to come.
      return GamesServicesClient().RequestServerAuthCode(
          [=, this](const std::string& code) { ProcessServerAuthCode(code, callback); });
    case GameSignInStatus::InternalError:
      Debug::LogError("Google Play Games Services Internal Error");
      _isLoggingIn = false;
      if (callback) callback(nullptr);
      return;
    case GameSignInStatus::Canceled:
      Debug::Log("Google Play Games Services Canceled");
      // Remembers the device, so that the next `Authenticate` does not go to the games services
      // again.
      SetAuthType(AuthType::Anonymous);
      return LoginWithDevice(callback, true);
  }
  throw std::out_of_range("status");
}

void PlayFabAuthService::ProcessServerAuthCode(const std::string& serverAuthCode, Callback callback) {
  // When the back end knows no account for this code, the device signs in instead, but the
  // remembered method stays. The next `Authenticate` therefore tries the games services again,
  // unlike after a cancel.
  Client().LoginWithGamesServices(
      serverAuthCode, InfoRequestParams,
      [=, this](const LoginResult& login) {
        BeginSession(login);
        OnLoginSuccess(login);
        Debug::Log("PlayFab Login with Google Play Games Success, PlayFabId: " + login.PlayerId);
        if (callback) callback(&login);
      },
      [=, this](const BackendError& error) {
        // The link to it has not come through. The player's progress is with the device.
        if (error.code == BackendError::kAccountNotFound) return LoginWithDevice(callback, true);
        _isLoggingIn = false;
        OnPlayFabError(error, GamesServicesClient().UserId());
        LogReport(error);
        if (callback) callback(nullptr);
      });
}

Task<> PlayFabAuthService::LoginWithGameCenter() {
  Debug::Log("Start Login with Game Center");
  return {};
}

void PlayFabAuthService::LinkGooglePlayGames() {
  _isLoggingIn = true;
  // A player already signed in to the games services skips to the code. Otherwise the status
  // overload below asks for the code after the sign-in, and the string overload then links with
  // it.
  if (GamesServicesClient().IsSignedIn()) return RequestCodeForLink();
  GamesServicesClient().SignIn(true,
                               [this](GameSignInStatus status) { ProcessLinkGooglePlayGamesServicesAccount(status); });
}

void PlayFabAuthService::RequestCodeForLink() {
  GamesServicesClient().RequestServerAuthCode(
      [this](const std::string& code) { ProcessLinkGooglePlayGamesServicesAccount(code); });
}

void PlayFabAuthService::ProcessLinkGooglePlayGamesServicesAccount(GameSignInStatus status) {
  _isLoggingIn = false;
  switch (status) {
    case GameSignInStatus::Success:
      return RequestCodeForLink();
    case GameSignInStatus::InternalError:
    case GameSignInStatus::Canceled:
      // The back end has not been asked yet, so there is no code of its own to pass on.
      return OnLinkGooglePlayGamesServicesAccountFailed(BackendError::kUnknown);
  }
  throw std::out_of_range("status");
}

void PlayFabAuthService::ProcessLinkGooglePlayGamesServicesAccount(const std::string& serverAuthCode) {
  _isLoggingIn = false;
  Client().LinkGamesServices(
      serverAuthCode, [this](const EmptyResult&) { OnLinkGooglePlayGamesServicesAccount(); },
      [this](const BackendError& error) {
        OnLinkGooglePlayGamesServicesAccountFailed(error.code);
        LogReport(error);
      });
}

// Works in order: link the device's id, unlink the games account, sign out of the games services.
// If the device belongs to another account, `leave` switches to that one and unlinks nothing.
void PlayFabAuthService::UnlinkGooglePlayGames() {
  const auto onUnlinked = [this](const EmptyResult&) {
    GamesServicesClient().SignOut();
    OnUnlinkGooglePlayGamesServicesAccount();
  };
  const auto fail = [this](const BackendError& error) {
    // Another device has done it, or an earlier answer was lost.
    if (error.code == BackendError::kAccountNotLinked) GamesServicesClient().SignOut();
    OnUnlinkGooglePlayGamesServicesAccountFailed(error.code);
    LogReport(error);
  };
  // The lambdas hold copies of one another, because the answers come after this method has
  // returned and its locals are gone.
  const auto unlink = [=] { Client().UnlinkGamesServices(onUnlinked, fail); };
  const auto leave = [=, this] {
    GamesServicesClient().SignOut();
    SetAuthType(AuthType::Anonymous);
    // Passes true because the session moves to another account, so listeners need the login event
    // besides the unlink result.
    LoginWithDevice(
        [this](const LoginResult* login) {
          login ? OnUnlinkGooglePlayGamesServicesAccount()
                : OnUnlinkGooglePlayGamesServicesAccountFailed(BackendError::kConnectionError);
        },
        true);
  };
  // The link took away the device's way into this account. That comes back first, so that there always is one.
  Client().LinkDeviceId(
      Device::UniqueId(), [=](const EmptyResult&) { unlink(); },
      [=](const BackendError& error) {
        // The device already leads to an account in the way this step wants, so the unlinking can
        // go on.
        if (error.code == BackendError::kAccountAlreadyLinked) return unlink();
        // This device has an account of its own, and goes back to that. The other devices keep theirs.
        if (error.code == BackendError::kLinkedAccountAlreadyClaimed) return leave();
        // Nothing has been unlinked at this point, so the games account still leads to the
        // player's account.
        fail(error);
      });
}

void PlayFabAuthService::UnlinkAnonymousAuth() {
  // Signs in with the device's id first and sends the unlink from the callback, once that attempt
  // has ended. Giving a callback also keeps the login events from being raised.
  AuthenticateAnonymous([](const LoginResult*) { Client().UnlinkDeviceId(Device::UniqueId()); });
}

void PlayFabAuthService::UnlinkGameCenter() {
  // The outcome goes only to the log; no event reports it.
  Client().UnlinkGameCenter([](const EmptyResult&) { Debug::Log("Unlink Game Center Account Success"); }, LogReport);
}
