#pragma once

#include <functional>
#include <optional>
#include <string>
#include <string_view>

#include "platform/core/object.h"

enum class GameSignInStatus { Success, InternalError, Canceled };

/// The player's account with the platform's games services, which carries a game account from device to device. Every
/// callback comes later, on the frame loop.
class IGamesServicesClient {
 public:
  virtual ~IGamesServicesClient() = default;

  virtual void Activate() = 0;
  /// `askedFor` is whether the player has just pressed a button for it.
  virtual void SignIn(bool askedFor, std::function<void(GameSignInStatus)> onStatus) = 0;
  /// After it, only a sign-in that the player asks for succeeds.
  virtual void SignOut() = 0;
  virtual bool IsSignedIn() const = 0;
  /// A secret with which the back end can tell who is signed in.
  virtual void RequestServerAuthCode(std::function<void(const std::string&)> onCode) = 0;
  virtual std::string UserId() const = 0;
  /// The platform's own page of the account. Whoever has none on this device can sign in to the one from another, and
  /// `onSignedIn` follows if he does.
  virtual void OpenAccountPage(std::function<void()> onSignedIn) = 0;
};

/// The stand-in, as `Global<LocalGamesServicesClient>()`. It has no account, and so cancels every sign-in, until the
/// player asks for one; that account is then kept in the preferences. Its page shows a code, with which another device
/// signs in to the same account.
class LocalGamesServicesClient : public Object, public IGamesServicesClient {
 public:
  static constexpr char kAccountKey[] = "GamesServicesAccount";

  /// The part of an account's code that is no secret.
  static std::string UserIdOf(const std::string& serverAuthCode) { return "g" + serverAuthCode.substr(0, 8); }

  void Activate() override {}
  void SignIn(bool askedFor, std::function<void(GameSignInStatus)> onStatus) override;
  void SignOut() override;
  bool IsSignedIn() const override { return !account.empty(); }
  void RequestServerAuthCode(std::function<void(const std::string&)> onCode) override;
  std::string UserId() const override { return IsSignedIn() ? UserIdOf(account) : ""; }

  void OpenAccountPage(std::function<void()> onSignedIn) override;
  /// Gives false if it is not the code of an account, or could not be stored.
  bool SignInWithCode(std::string_view typed);

  std::optional<GameSignInStatus> failure;  // for tests: how every sign-in ends

 private:
  bool Keep(const std::string& code);

  std::string account;
};

/// The client that the game talks to.
IGamesServicesClient& GamesServicesClient();
