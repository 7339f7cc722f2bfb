#pragma once

#include <functional>
#include <string>

#include "platform/core/event.h"
#include "platform/core/global.h"
#include "platform/core/task.h"
#include "platform/services/backend_error.h"
#include "platform/services/game_backend_models.h"
#include "platform/services/games_services_client.h"

/// A way of signing in. The preferences hold the number.
enum class AuthType { None, Anonymous, GoogleAccount, Apple, GameCenter, GooglePlayGames };

/// Signs the player in to the game back end, and links their account to the platform's games services.
class PlayFabAuthService : public Object {
 public:
  /// Given null when the sign-in failed.
  using Callback = std::function<void(const LoginResult*)>;
  using Action = std::function<void()>;

  static constexpr char _PlayFabAuthTypeKey[] = "PlayFabAuthType";

  static PlayFabAuthService& Instance() { return Global<PlayFabAuthService>(); }
  /// Of the last successful sign-in; empty before it.
  static const std::string& PlayFabId() { return Instance().s_playFabId; }
  static const std::string& SessionTicket() { return Instance().s_sessionTicket; }

  /// The method that is remembered.
  ::AuthType AuthType() const;
  void SetAuthType(::AuthType authType);
  void ClearRememberedAuthType();

  void Authenticate(::AuthType authType);
  /// By the remembered method. The callback is not called while another sign-in runs, nor for a method that signs
  /// nobody in, so whoever waits for it needs a time limit.
  void Authenticate(Callback callback = {});
  /// With a callback, it raises no event.
  void AuthenticateAnonymous(Callback callback = {});
  /// Falls back on the device's id when it is cancelled. Raises the events with or without a callback.
  void AuthenticateWithGooglePlayGames(Callback callback = {});
  /// No platform of ours has it, so this signs nobody in.
  Task<> LoginWithGameCenter();
  /// Runs the first action once the player is signed in, or the second if that fails, also when a sign-in is running.
  void CheckAuthenticated(Action byPass, Action notByPass = {});

  void LinkGooglePlayGames();
  void UnlinkGooglePlayGames();
  /// After a link: the device's id stops leading to this account.
  void UnlinkAnonymousAuth();
  void UnlinkGameCenter();

  Event<LoginResult> OnLoginSuccess;
  /// With the id that was tried: the device's, or that of the games account.
  Event<BackendError, std::string> OnPlayFabError;
  // The failures carry the back end's error code.
  Event<> OnLinkGooglePlayGamesServicesAccount;
  Event<int> OnLinkGooglePlayGamesServicesAccountFailed;
  Event<> OnUnlinkGooglePlayGamesServicesAccount;
  Event<int> OnUnlinkGooglePlayGamesServicesAccountFailed;

  CombinedInfoRequestParams InfoRequestParams;
  bool _isLoggingIn = false;  // or linking

 private:
  static Task<> AfterSignIn(Action byPass, Action notByPass);
  void LoginWithDevice(Callback callback, bool raisesEvents);
  void ProcessGooglePlayGamesAuthentication(GameSignInStatus status, Callback callback);
  void ProcessServerAuthCode(const std::string& serverAuthCode, Callback callback);
  void ProcessLinkGooglePlayGamesServicesAccount(GameSignInStatus status);
  void ProcessLinkGooglePlayGamesServicesAccount(const std::string& serverAuthCode);
  void RequestCodeForLink();
  void BeginSession(const LoginResult& login);

  std::string s_playFabId;
  std::string s_sessionTicket;
};
