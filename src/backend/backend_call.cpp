/*
 * Checks who may do what in a request, and reads and writes player profiles as JSON rows. A failed
 * check throws a Refusal, so a handler simply runs its checks before the work they guard. The
 * profile methods share the call's database, and storing a profile also consults the board bans.
 */
#include "backend/backend_call.h"

namespace {

std::optional<UserModels> Parsed(const std::optional<std::string>& json) {
  return json ? std::optional(FromJson<UserModels>(Json::Parse(*json))) : std::nullopt;
}

}  // namespace

void RequireValid(bool condition, const char* otherwise) {
  if (!condition) throw Refusal::Invalid(otherwise);
}

// Tells two failures apart: a caller with role Nobody gets 401 and can sign in, while a Player
// where Operator is needed gets 403.
void BackendCall::Require(BackendRole least) const {
  if (role >= least) return;
  if (role == BackendRole::Nobody) throw Refusal{401, int(ResponseCode::YouDontHavePermission), "Sign in first"};
  throw Refusal::Forbidden();
}

void BackendCall::RequireSelfOrOperator(const std::string& playerId) const {
  if (playerId != player) Require(BackendRole::Operator);
}

// Looks up by the signed-in player, not by `uid`, so another's number yields 403 and never that
// player's profile.
UserModels BackendCall::OwnProfile(int64_t uid) const {
  const std::optional<UserModels> profile = ProfileOf(player);
  if (!profile) throw Refusal::NotFound("You have no profile yet");
  if (profile->UID != uid) throw Refusal::Forbidden();
  return *profile;
}

std::optional<UserModels> BackendCall::ProfileOf(const std::string& playerId) const {
  return Parsed(db.Text("SELECT json FROM profiles WHERE player = ?", {playerId}));
}

std::optional<UserModels> BackendCall::ProfileOf(int64_t uid) const {
  return Parsed(db.Text("SELECT json FROM profiles WHERE uid = ?", {uid}));
}

UserModels BackendCall::StoreProfile(UserModels profile) const {
  constexpr size_t kLargestProfile = 16 << 10;
  constexpr char kFindUid[] = "SELECT uid FROM profiles WHERE player = ?";
  if (!db.Number(kFindUid, {profile.UserId})) db.Run("INSERT INTO profiles(player) VALUES(?)", {profile.UserId});
  // Read back after the insert and set before the dump, because OwnProfile compares the UID inside
  // the JSON.
  profile.UID = static_cast<int>(db.Number(kFindUid, {profile.UserId}).value());
  // Overwrites whatever flag the given profile carried.
  profile.IsBanned = IsBanned(profile.UserId);
  const std::string json = ToJson(profile).Dump();
  RequireValid(json.size() <= kLargestProfile, "The profile is too large");
  db.Run("UPDATE profiles SET json = ? WHERE uid = ?", {json, profile.UID});
  return profile;
}

bool BackendCall::IsBanned(const std::string& playerId) const {
  return db.Number("SELECT 1 FROM board_bans WHERE player = ? AND active", {playerId}).has_value();
}

bool BackendCall::IsAccountBanned(const std::string& playerId) const {
  return db.Number("SELECT 1 FROM account_bans WHERE player = ? AND active", {playerId}).has_value();
}
