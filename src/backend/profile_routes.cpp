// Public profiles, bans from the boards, and reports of cheating.

#include "backend/board.h"
#include "platform/text/number_text.h"

namespace {

// GetUsers looks each id up by itself, so this bounds what one request may cost. A list of exactly
// 256 ids still passes.
constexpr size_t kMostProfiles = 256;

// The body tells two requests apart. Without "Models" it is the caller's own profile; with it, a
// bot's profile that may bring scores along.
Json CreateUser(const BackendCall& call) {
  if (!call.Body().Has("Models")) return ToJson(StoreOwnProfile(call, call.Body<UserModels>()));

  const auto request = call.Body<AddBotModel>();
  const UserModels bot = AddBotProfile(call, request.Models);
  // The scores are filed under the UID of the profile that AddBotProfile returned, so the bot has
  // to be added first.
  if (request.TowerScore) Board::Tower(call).SetScore(bot.UID, bot.UserId, request.TowerScore->Score);
  if (request.BossScore) {
    Board::Join(call, GameMode::BossRaid, Board::SeasonNow(call, GameMode::BossRaid), request.BossScore->RankTier,
                bot.UID)
        .SetScore(bot.UID, bot.UserId, request.BossScore->Score);
  }
  return ToJson(bot);
}

Json GetUser(const BackendCall& call) {
  // The value is tried as a player's id first and as a UID second, so an id made of digits wins
  // over the same UID.
  std::optional<UserModels> profile = call.ProfileOf(call.values[0]);
  if (const auto uid = TryParse<int>(call.values[0]); uid && !profile) profile = call.ProfileOf(*uid);
  if (!profile) throw Refusal::NotFound("There is no such profile");
  return ToJson(*profile);
}

Json GetUsers(const BackendCall& call) {
  const Json ids = call.Body();
  RequireValid(ids.Size() <= kMostProfiles, "There are too many ids");
  Json users = Json::Array();
  for (const Json& id : ids.Items()) {
    // A string is looked up as a player's id, anything else as a UID. Unknown ids are skipped, so
    // the answer can be shorter than the question and must not be matched to it by position.
    if (const auto profile = id.IsString() ? call.ProfileOf(id.AsString()) : call.ProfileOf(id.AsInt64()))
      users.Push(ToJson(*profile));
  }
  return users;
}

Json DeleteUser(const BackendCall& call) {
  // These tables know a player only by uid, which `profiles` translates, so they must be emptied
  // before his profile goes: afterwards the subquery would find nothing. SQL takes no placeholder
  // for a table's name, hence the formatting from this fixed list.
  for (const char* table : {"records", "left_seasons", "rewarded_seasons", "paid_places"}) {
    call.db.Run(fmt::format("DELETE FROM {} WHERE uid IN (SELECT uid FROM profiles WHERE player = ?)", table),
                {call.values[0]});
  }
  call.db.Run("DELETE FROM scores WHERE player = ?", {call.values[0]});
  call.db.Run("DELETE FROM profiles WHERE player = ?", {call.values[0]});
  // A game that is running signs in again, and then registers anew.
  call.db.Run("DELETE FROM sessions WHERE player = ?", {call.values[0]});
  return true;
}

Json SetBan(const BackendCall& call, bool banned) {
  const auto request = call.Body<BanUserRequest>();
  RequireValid(!request.UserId.empty(), "Nobody is named");
  if (banned) {
    // The table has one row for each player, so a new ban overwrites the reason and time of an
    // earlier one.
    call.db.Run("REPLACE INTO board_bans VALUES(?, ?, ?, TRUE)", {request.UserId, request.BanReason, call.now.Ticks()});
  } else {  // A ban that is lifted still tells why it was made.
    call.db.Run("UPDATE board_bans SET active = FALSE WHERE player = ?", {request.UserId});
  }
  // A ban hides the scores and keeps them, so that lifting it can show them again.
  call.db.Run("UPDATE scores SET hidden = ? WHERE player = ?", {banned, request.UserId});
  // Somebody without a profile can be banned too; there is just nothing to store then.
  if (const auto profile = call.ProfileOf(request.UserId)) call.StoreProfile(*profile);
  return true;
}

// Works for a player without a profile or a ban as well: the fields that nothing fills keep their
// defaults.
BanUserRequest BanOf(const BackendCall& call, const std::string& player) {
  BanUserRequest ban{
      .UID = call.ProfileOf(player).value_or(UserModels()).UID, .UserId = player, .Status = call.IsBanned(player)};
  // The row is read whatever its `active` says, so a lifted ban still gives its reason and time.
  if (SqlRows row = call.db.Query("SELECT reason, time FROM board_bans WHERE player = ?", {player}); row.Next()) {
    ban.BanReason = row.Text(0);
    ban.TimeStamp = DateTime::FromTicks(row.Int64(1), DateTimeKind::Utc);
  }
  return ban;
}

/// The lifted ones too.
Json GetBans(const BackendCall& call) {
  Json bans = Json::Array();
  // SQLite takes a negative LIMIT for no limit at all, so a negative count is raised to 0 and
  // lists nobody.
  for (const std::string& player :
       call.db.Texts("SELECT player FROM board_bans ORDER BY time DESC LIMIT ?", {std::max(call.Body().AsInt(), 0)})) {
    bans.Push(ToJson(BanOf(call, player)));
  }
  return bans;
}

Json SendHackReport(const BackendCall& call) {
  const auto report = call.Body<HackReportRequest>();
  // A report can be made only in the caller's own name.
  if (report.UserReportId != call.player) throw Refusal::Forbidden();
  if (!call.ProfileOf(report.UserHackId)) throw Refusal::NotFound("There is no such profile");
  // Suspect and reporter together are the key, so reporting the same player again only renews the
  // time.
  call.db.Run("REPLACE INTO hack_reports VALUES(?, ?, ?)", {report.UserHackId, call.player, call.now.Ticks()});
  return true;
}

Json GetHackReports(const BackendCall& call) {
  std::vector<HackReportRequest> reports;
  // The columns are read by position below, with the reporter before the suspect, unlike their
  // order in the table.
  for (SqlRows rows = call.db.Query("SELECT reporter, suspect, time FROM hack_reports ORDER BY time DESC");
       rows.Next();) {
    reports.push_back({rows.Text(0), rows.Text(1), DateTime::FromTicks(rows.Int64(2), DateTimeKind::Utc)});
  }
  return ToJson(reports);
}

}  // namespace

void AddProfileRoutes(BackendRoutes& routes) {
  using namespace CloudRoutes;
  using enum BackendRole;
  using Call = const BackendCall&;
  routes.Add(Users::kCreate, CreateUser);
  routes.Add(Users::kUpdate, [](Call call) { return ToJson(StoreOwnProfile(call, call.Body<UserModels>())); });
  routes.Add(Users::kGet, GetUser);
  routes.Add(Users::kGetMany, GetUsers);
  routes.Add(Users::kDelete, Operator, DeleteUser);

  routes.Add(LiveOps::url_ban, Operator, [](Call call) { return SetBan(call, true); });
  routes.Add(LiveOps::url_unban, Operator, [](Call call) { return SetBan(call, false); });
  // The body itself is the player's id here, whereas SetBan parses a BanUserRequest from it.
  routes.Add(LiveOps::url_banInfo, Operator, [](Call call) { return ToJson(BanOf(call, call.body)); });
  routes.Add(LiveOps::url_getbans, Operator, GetBans);
  routes.Add(LiveOps::url_send_hack_report, SendHackReport);
  routes.Add(LiveOps::url_get_hack_report, Operator, GetHackReports);
  // Removes the reports of all reporters against this suspect at once.
  routes.Add(LiveOps::url_delete_hack_report, Operator,
             [](Call call) { return Json(call.db.Run("DELETE FROM hack_reports WHERE suspect = ?", {call.body})); });
  routes.Add(LiveOps::url_clear_cache, [](Call) { return Json(true); });  // It keeps none: every answer is read anew.
  routes.Add(LiveOps::url_health, Nobody, [](Call) { return Json("Healthy"); });
}
