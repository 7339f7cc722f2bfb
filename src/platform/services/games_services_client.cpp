#include "platform/services/games_services_client.h"

#include "platform/core/global.h"
#include "platform/core/wait.h"
#include "platform/math/random.h"
#include "platform/storage/preferences.h"

void LocalGamesServicesClient::SignIn(bool askedFor, std::function<void(GameSignInStatus)> onStatus) {
  const auto answer = [this, askedFor, onStatus] {
    if (failure) return onStatus(*failure);
    if (askedFor && !Preferences::HasKey(kAccountKey)) {
      Preferences::SetString(kAccountKey, Random::NewGuid());
      // Once linked it is the only way into the game account, so it must be on disk first.
      if (!Preferences::Save()) {
        Preferences::DeleteKey(kAccountKey);
        return onStatus(GameSignInStatus::InternalError);
      }
    }
    account = Preferences::GetString(kAccountKey);
    onStatus(IsSignedIn() ? GameSignInStatus::Success : GameSignInStatus::Canceled);
  };
  CallAfter(0, DestroyToken(), answer, TimeKind::Unscaled);
}

void LocalGamesServicesClient::SignOut() {
  account.clear();
  Preferences::DeleteKey(kAccountKey);
  Preferences::Save();
}

void LocalGamesServicesClient::RequestServerAuthCode(std::function<void(const std::string&)> onCode) {
  CallAfter(0, DestroyToken(), [this, onCode] { onCode(account); }, TimeKind::Unscaled);
}

IGamesServicesClient& GamesServicesClient() { return Global<LocalGamesServicesClient>(); }
