/*
 * Signs the player in with a code kept in the preferences. NewCode makes one and ReadCode tidies a
 * typed one; both end in InGroups, so an account has a single spelling. Keep puts the code on disk
 * before `account` takes it, and an empty `account` means signed out even when a code is stored.
 */
#include "platform/services/games_services_client.h"

#include "platform/core/global.h"
#include "platform/core/wait.h"
#include "platform/math/random.h"
#include "platform/services/games_account_card.h"
#include "platform/storage/preferences.h"
#include "platform/text/secrets.h"
#include "platform/text/strings.h"

namespace {

// An account's code is 23 letters and digits that cannot be mistaken for each other, and one that checks them.
constexpr std::string_view kSigns = "0123456789ABCDEFGHJKMNPQRSTVWXYZ";
constexpr size_t kLength = 24;
constexpr size_t kGroup = 4;

// The order of the signs counts: "10" gives 2, then 2 * 3 + 0 + 1 = 7, so '7', while "01" gives
// '5'. Each sign must come from kSigns.
char CheckSign(std::string_view signs) {
  size_t sum = 0;
  for (const char sign : signs) sum = (sum * 3 + kSigns.find(sign) + 1) % 31;
  return kSigns[sum];
}

std::string InGroups(std::string_view signs) {
  std::string code;
  for (size_t i = 0; i < signs.size(); ++i) {
    if (i > 0 && i % kGroup == 0) code += '-';
    code += signs[i];
  }
  return code;
}

std::string NewCode() {
  const std::string digits = DigestOf(NewSecret());
  std::string signs;
  // Two hex digits make a byte, and 256 is a multiple of 32, so the remainder favours no sign:
  // "ff" is 255, and 255 % 32 = 31 gives 'Z'.
  for (size_t i = 0; i + 1 < kLength; ++i) signs += kSigns[std::stoul(digits.substr(2 * i, 2), nullptr, 16) % 32];
  return InGroups(signs + CheckSign(signs));
}

/// As it is kept; empty if this is no account's code.
std::string ReadCode(std::string_view typed) {
  std::string signs;
  for (const char sign : Strings::ToUpper(typed)) {
    // Dashes and spaces drop out here, as do I, L, O and U, which kSigns lacks.
    if (kSigns.find(sign) != kSigns.npos) signs += sign;
  }
  if (signs.size() != kLength || signs.back() != CheckSign(std::string_view(signs).substr(0, kLength - 1))) return "";
  return InGroups(signs);
}

}  // namespace

void LocalGamesServicesClient::SignIn(bool askedFor, std::function<void(GameSignInStatus)> onStatus) {
  const auto answer = [this, askedFor, onStatus] {
    if (failure) return onStatus(*failure);
    // A stored code is used again; a new one is made only if the player asks and there is none.
    if (askedFor && !Preferences::HasKey(kAccountKey)) {
      if (!Keep(NewCode())) return onStatus(GameSignInStatus::InternalError);
    }
    account = Preferences::GetString(kAccountKey);
    onStatus(IsSignedIn() ? GameSignInStatus::Success : GameSignInStatus::Canceled);
  };
  CallAfter(0, DestroyToken(), answer, TimeKind::Unscaled);
}

bool LocalGamesServicesClient::Keep(const std::string& code) {
  const std::string before = Preferences::GetString(kAccountKey);
  Preferences::SetString(kAccountKey, code);
  // Once linked it is the only way into the game account, so it must be on disk first.
  if (Preferences::Save()) return true;
  // The value in memory goes back too, or a later Save would store the refused code.
  before.empty() ? Preferences::DeleteKey(kAccountKey) : Preferences::SetString(kAccountKey, before);
  return false;
}

bool LocalGamesServicesClient::SignInWithCode(std::string_view typed) {
  const std::string code = ReadCode(typed);
  if (code.empty() || !Keep(code)) return false;
  account = code;
  return true;
}

void LocalGamesServicesClient::OpenAccountPage(std::function<void()> onSignedIn) {
  // Before a sign-in in this run the stored code is shown, so a known player is not asked for one.
  GamesAccountCard::Open(IsSignedIn() ? account : Preferences::GetString(kAccountKey), std::move(onSignedIn));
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
