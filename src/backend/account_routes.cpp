// The game back end: signing in, player data, title data, bans and its own leaderboards.

#include "backend/local_backend.h"
#include "config/core/config_constants.h"
#include "platform/services/backend_error.h"
#include "platform/services/games_services_client.h"
#include "platform/services/player_data_client.h"
#include "platform/text/number_text.h"
#include "platform/text/secrets.h"

namespace {

constexpr int kSessionsKept = 8;
constexpr int kMostKeys = 64;
constexpr int64_t kLargestStore = 4 << 20;  // a save takes a quarter of a megabyte
constexpr int kMostGenericIds = 16;
constexpr int kMostBoards = 16;
constexpr int kLargestPage = 100;
constexpr size_t kLongestName = 256;
constexpr size_t kLargestEntry = 4096;

std::string NameIn(const Json& body, const char* member) {
  const std::string& name = body.At(member).AsString();
  RequireValid(!name.empty() && name.size() <= kLongestName, "A name or id is empty or too long");
  return name;
}

std::string ExistingPlayer(const BackendCall& call, const std::string& id) {
  if (!call.db.Number("SELECT 1 FROM players WHERE id = ?", {id})) {
    throw Refusal{404, BackendError::kAccountNotFound, "There is no such account"};
  }
  return id;
}

std::string DeviceCredential(const Json& body) { return DigestOf(NameIn(body, "DeviceId")); }

/// It begins with the games account's public id and a colon, as the digest cannot give that back.
std::string GamesCredential(const Json& body) {
  const std::string code = NameIn(body, "ServerAuthCode");
  return LocalGamesServicesClient::UserIdOf(code) + ':' + DigestOf(code);
}

/// `column` is the one of the players' table that holds this kind of credential.
Json Login(const BackendCall& call, std::string_view column, std::string (*credentialIn)(const Json&)) {
  const Json body = call.Body();
  if (body.At("TitleId").AsString() != call.rules.keys.titleId) throw Refusal::Forbidden();
  const std::string credential = credentialIn(body);

  LoginResult login;
  // A column name cannot be bound as a parameter, so it is formatted into the statement; the
  // routes below pass it as a literal, while the credential is bound.
  login.PlayerId = call.db.Text(fmt::format("SELECT id FROM players WHERE {} = ?", column), {credential}).value_or("");
  login.NewlyCreated = login.PlayerId.empty();
  if (login.NewlyCreated) {
    // Called for its refusal: no player has an empty id, so this ends in a 404.
    if (!body.At("CreateAccount").AsBool()) ExistingPlayer(call, "");
    call.limits.newAccounts.Count(call.client, call.now);
    login.PlayerId = call.db.RandomId(8);
    // If the clock stands before FirstYear, the first of January of that year is stored instead.
    call.db.Run(fmt::format("INSERT INTO players(id, title_id, created, {}) VALUES(?, ?, ?, ?)", column),
                {login.PlayerId, call.db.RandomId(8),
                 std::max(call.now, DateTime::Utc(ConfigConstants::FirstYear, 1, 1)).Ticks(), credential});
  }
  if (call.IsAccountBanned(login.PlayerId)) {
    throw Refusal{403, BackendError::kAccountBanned, "The account is banned"};
  }

  login.SessionTicket = call.db.RandomId(24);
  call.db.Run("INSERT INTO sessions VALUES(?, ?)", {DigestOf(login.SessionTicket), login.PlayerId});
  // Keeps the player's newest sessions by rowid: a ninth sign-in drops the oldest of the nine.
  // SQLite allows no OFFSET without a LIMIT, and -1 stands for no limit.
  call.db.Run(
      "DELETE FROM sessions WHERE rowid IN (SELECT rowid FROM sessions WHERE player = ? ORDER BY rowid DESC "
      "LIMIT -1 OFFSET ?)",
      {login.PlayerId, kSessionsKept});

  if (FromJson<CombinedInfoRequestParams>(body.At("InfoRequestParameters")).GetUserAccountInfo) {
    SqlRows account = call.db.Query("SELECT created, title_id, games_code FROM players WHERE id = ?", {login.PlayerId});
    // The row exists, as the player was either found or inserted above, so the result of Next is
    // not tested.
    account.Next();
    login.AccountInfo = {DateTime::FromTicks(account.Int64(0), DateTimeKind::Utc), account.Text(1)};
    if (const std::string games = account.Text(2); !games.empty()) {
      // The digest stands after the last colon, so an id that contains colons itself is kept
      // whole.
      login.AccountInfo->GamesServicesPlayerId = games.substr(0, games.rfind(':'));
    }
  }
  return ToJson(login);
}

Json Link(const BackendCall& call, std::string_view column, const std::string& credential) {
  // This comes first, so that a credential held by another player is told apart from the caller's
  // having a different one linked.
  if (call.db.Number(fmt::format("SELECT 1 FROM players WHERE {} = ? AND id != ?", column),
                     {credential, call.player})) {
    throw Refusal{409, BackendError::kLinkedAccountAlreadyClaimed, "Another player has linked that account"};
  }
  // Whoever has missed the answer asks for the same link again.
  if (!call.db.Run(fmt::format("UPDATE players SET {0} = ?1 WHERE id = ?2 AND ifnull({0}, ?1) = ?1", column),
                   {credential, call.player})) {
    // ifnull lets an empty column match whatever is asked for. With A linked, asking for A again
    // updates the row and succeeds, whereas asking for B changes no row and ends here.
    throw Refusal{409, BackendError::kAccountAlreadyLinked, "An account is linked already"};
  }
  return Json::Object();
}

Json Unlinked(bool wasLinked) {
  if (!wasLinked) throw Refusal{409, BackendError::kAccountNotLinked, "No such account is linked"};
  return Json::Object();
}

/// By an id that one of the services knows the player by.
Json FindPlayer(const BackendCall& call) {
  const Json body = call.Body();
  const std::string id = NameIn(body, "UserId");
  std::optional<std::string> player;
  for (const std::string& service : FromJson<std::vector<std::string>>(body.At("ServiceNames"))) {
    // The services are tried in the order sent, and the first that knows the id decides.
    if (player) break;
    if (service == "GooglePlayGames") {
      constexpr int kDigestAndColon = 65;
      // The stored code is the public id, a colon and a digest of 64 characters. With an id of 10
      // characters it is 75 long, and cutting 65 leaves the 10 to compare. A null code matches
      // nothing.
      player = call.db.Text("SELECT id FROM players WHERE substr(games_code, 1, length(games_code) - ?) = ?",
                            {kDigestAndColon, id});
    } else {
      // AddGenericId stores digests of the ids, so the one asked for is digested before the
      // comparison.
      player = call.db.Text("SELECT player FROM generic_ids WHERE service = ? AND id = ?", {service, DigestOf(id)});
    }
  }
  return ToJson(FindPlayerResult{player.value_or("")});
}

Json GetUserData(const BackendCall& call, const Json& body, const std::string& owner, bool privateToo) {
  const auto keys = FromJson<std::vector<std::string>>(body.At("Keys"));
  GetUserDataResult result;
  for (SqlRows rows = call.db.Query("SELECT key, value FROM player_data WHERE player = ? AND (is_public OR ?)",
                                    {owner, privateToo});
       rows.Next();) {
    // An empty list of keys asks for everything that the query let through.
    if (keys.empty() || std::ranges::count(keys, rows.Text(0))) result.Data[rows.Text(0)] = rows.Text(1);
  }
  return ToJson(result);
}

Json UpdateUserData(const BackendCall& call, const Json& body, const std::string& owner) {
  RequireValid(body.At("Data").Size() <= kMostKeys, "There are too many keys");
  for (const JsonMember& entry : body.At("Data").Members()) {
    RequireValid(entry.name.size() <= kLongestName, "A key is too long");
    // Any other permission stores the value as private, and the choice covers every key of the
    // request, even one that was public before.
    call.db.Run("REPLACE INTO player_data VALUES(?, ?, ?, ?)",
                {owner, entry.name, entry.value.AsString(), body["Permission"] == Json("Public")});
  }
  // Counted after the writes, since a replaced key adds nothing: 60 stored keys and 10 sent, 8 of
  // them known, make 62 and pass.
  RequireValid(call.db.Number("SELECT count(*) FROM player_data WHERE player = ?", {owner}) <= kMostKeys,
               "There are too many keys");
  // Of a text, `length` counts no more than what comes before a null character.
  constexpr char kSize[] = "SELECT sum(length(CAST(value AS BLOB))) FROM player_data WHERE player = ?";
  RequireValid(call.db.Number(kSize, {owner}).value_or(0) <= kLargestStore, "There is no room for so much data");
  // value() throws where the player has no row, so the owner must be known to exist: callers pass
  // either the signed-in player or the result of ExistingPlayer.
  const auto version =
      call.db.Number("UPDATE players SET data_version = data_version + 1 WHERE id = ? RETURNING data_version", {owner});
  return ToJson(UpdateUserDataResult{static_cast<int>(version.value())});
}

Json UpdateEntry(const BackendCall& call) {
  const Json body = call.Body();
  auto entry = FromJson<EntityLeaderboardEntry>(body.At("Entry"));
  call.RequireSelfOrOperator(entry.Entity.Id);
  // Just the first score counts, and it arrives as text; one that is no whole number is refused
  // like a missing one.
  const std::optional<int64_t> score = entry.Scores.empty() ? std::nullopt : TryParse<int64_t>(entry.Scores[0]);
  RequireValid(score && call.body.size() <= kLargestEntry, "The entry has no score, or is too large");
  // The time and the name are set here over whatever the client sent.
  entry.LastUpdated = call.now;
  entry.DisplayName = call.ProfileOf(entry.Entity.Id).value_or(UserModels()).Username;
  // Score and time are stored beside the JSON, because EntryPage sorts by these columns and
  // returns the JSON.
  call.db.Run("REPLACE INTO entries VALUES(?, ?, ?, ?, ?)",
              {NameIn(body, "Name"), entry.Entity.Id, *score, call.now.Ticks(), ToJson(entry).Dump()});
  RequireValid(call.db.Number("SELECT count(*) FROM entries WHERE player = ?", {entry.Entity.Id}) <= kMostBoards,
               "There are too many boards");
  return Json::Object();
}

// `first` counts from 1, and anything lower is raised to 1. Ranks are not stored but numbered
// while reading: first 101 with size 100 skips 100 rows and gives ranks 101 to 200. Equal scores
// get different ranks, the earlier entry the better one.
Json EntryPage(const BackendCall& call, const std::string& board, int64_t first, int64_t size) {
  Json page = Json::Array();
  int64_t rank = std::max<int64_t>(first, 1);
  for (const std::string& json :
       call.db.Texts("SELECT json FROM entries WHERE board = ? ORDER BY score DESC, time, rowid LIMIT ? OFFSET ?",
                     {board, std::clamp<int64_t>(size, 0, kLargestPage), rank - 1})) {
    Json entry = Json::Parse(json);
    entry["Rank"] = rank++;
    page.Push(std::move(entry));
  }
  return Json::Object({{"Rankings", std::move(page)}});
}

Json EntriesAround(const BackendCall& call) {
  const Json body = call.Body();
  const std::string board = NameIn(body, "Name");
  // This condition must mirror the ORDER BY of EntryPage: a higher score, or on a tie the earlier
  // time and then the smaller rowid. If the two differed, the page could miss the player it is
  // built around.
  const auto ahead = call.db.Number(
      "SELECT (SELECT count(*) FROM entries e WHERE e.board = me.board AND e.score >= me.score AND "
      "(e.score > me.score OR (e.time, e.rowid) < (me.time, me.rowid))) FROM entries me WHERE board = ? AND player = ?",
      {board, NameIn(body.At("Entity"), "Id")});
  if (!ahead) return EntryPage(call, board, 1, 0);
  // At most 49 on each side, which with the player makes 99 and stays within kLargestPage.
  const int64_t each = std::clamp(body.At("MaxSurroundingEntries").AsInt(), 0, kLargestPage / 2 - 1);
  // Near the top there are fewer to show above. With 3 ahead and 10 asked for, the page starts at
  // rank 1 and holds 14; with 20 ahead and 5 asked for, it starts at 16 and holds 11.
  const int64_t above = std::min(each, *ahead);
  return EntryPage(call, board, *ahead + 1 - above, above + 1 + each);
}

}  // namespace

void AddAccountRoutes(BackendRoutes& routes) {
  using enum BackendRole;
  using Call = const BackendCall&;
  // Puts each handler's result under "data". The handler is captured by value, since the route
  // outlives this function.
  const auto add = [&](const std::string& operation, BackendRole least, BackendRoutes::Handler handle) {
    routes.Add({"POST", ("game/" + operation).c_str()}, least, [handle](Call call) {
      Json reply;
      reply["data"] = handle(call);
      return reply;
    });
  };

  add("LoginWithDeviceId", Nobody, [](Call call) { return Login(call, "device_id", DeviceCredential); });
  add("LoginWithGamesServices", Nobody, [](Call call) { return Login(call, "games_code", GamesCredential); });
  add("AddGenericId", Player, [](Call call) {
    const Json body = call.Body();
    call.db.Run("INSERT OR IGNORE INTO generic_ids VALUES(?, ?, ?)",
                {NameIn(body, "ServiceName"), DigestOf(NameIn(body, "UserId")), call.player});
    // Counting after the insert lets a player at the limit repeat an id already there, which the
    // insert ignores.
    RequireValid(call.db.Number("SELECT count(*) FROM generic_ids WHERE player = ?", {call.player}) <= kMostGenericIds,
                 "There are too many ids");
    return Json::Object();
  });
  add("FindPlayer", Operator, FindPlayer);
  add("LinkGamesServices", Player, [](Call call) { return Link(call, "games_code", GamesCredential(call.Body())); });
  add("LinkDeviceId", Player, [](Call call) { return Link(call, "device_id", DeviceCredential(call.Body())); });
  add("UnlinkGamesServices", Player, [](Call call) {
    return Unlinked(
        call.db.Run("UPDATE players SET games_code = NULL WHERE id = ? AND games_code NOT NULL", {call.player}));
  });
  // The device must be named, so a request from another device unlinks nothing and is refused.
  add("UnlinkDeviceId", Player, [](Call call) {
    return Unlinked(call.db.Run("UPDATE players SET device_id = NULL WHERE id = ? AND device_id = ?",
                                {call.player, DeviceCredential(call.Body())}));
  });
  add("UnlinkGameCenter", Player, [](Call) { return Unlinked(false); });

  add("UpdateDisplayName", Player, [](Call call) {
    const std::string name = NameIn(call.Body(), "DisplayName");
    // Stored as a public key of the player's data, so others can read it through GetUserData.
    call.db.Run("REPLACE INTO player_data VALUES(?, 'DisplayName', ?, TRUE)", {call.player, name});
    return ToJson(DisplayNameResult{name});
  });

  add("GetTime", Player, [](Call call) { return ToJson(GetTimeResult{call.now}); });
  add("GetTitleData", Player, [](Call call) { return ToJson(GetTitleDataResult{call.rules.TitleDataAt(call.now)}); });

  add("GetUserData", Player, [](Call call) {
    const Json body = call.Body();
    const std::string owner = body.Has("PlayerId") ? NameIn(body, "PlayerId") : call.player;
    return GetUserData(call, body, owner, owner == call.player);
  });
  add("UpdateUserData", Player, [](Call call) { return UpdateUserData(call, call.Body(), call.player); });
  // Applies to the route added last, so it has to follow its add directly.
  routes.all.back().largestBody = LocalBackend::kLargestBody;
  add("AdminGetUserData", Operator, [](Call call) {
    const Json body = call.Body();
    return GetUserData(call, body, ExistingPlayer(call, NameIn(body, "PlayerId")), true);
  });
  add("AdminUpdateUserData", Operator, [](Call call) {
    const Json body = call.Body();
    return UpdateUserData(call, body, ExistingPlayer(call, NameIn(body, "PlayerId")));
  });
  routes.all.back().largestBody = LocalBackend::kLargestBody;

  add("UpdateLeaderboardEntry", Player, UpdateEntry);
  add("UpdateStatistic", Player, UpdateEntry);
  add("GetLeaderboard", Player, [](Call call) {
    const Json body = call.Body();
    return EntryPage(call, NameIn(body, "Name"), body.At("StartingPosition").AsInt(), body.At("PageSize").AsInt());
  });
  add("GetLeaderboardAroundEntity", Player, EntriesAround);

  add("BanUsers", Operator, [](Call call) {
    for (const BanInfo& ban : FromJson<std::vector<BanInfo>>(call.Body().At("Bans"))) {
      const std::string id = call.db.RandomId(8);
      call.db.Run("INSERT INTO account_bans VALUES(?, ?, ?, 1)", {id, ExistingPlayer(call, ban.PlayerId), ban.Reason});
      call.db.Run("INSERT INTO account_ban_times VALUES(?, ?)", {id, call.now.Ticks()});
    }
    return Json::Object();
  });
  add("GetUserBans", Operator, [](Call call) {
    const std::string player = ExistingPlayer(call, NameIn(call.Body(), "PlayerId"));
    GetUserBansResult result;
    for (SqlRows rows = call.db.Query("SELECT reason, id, active, coalesce(created, 0) FROM account_bans "
                                      "LEFT JOIN account_ban_times ON ban = id WHERE player = ?",
                                      {player});
         rows.Next();) {
      BanInfo& ban = result.BanData.emplace_back(player, rows.Text(0), rows.Text(1), rows.Int(2) != 0);
      // Bans without a row in account_ban_times come as 0 and leave Created unset.
      if (rows.Int64(3) != 0) ban.Created = DateTime::FromTicks(rows.Int64(3), DateTimeKind::Utc);
    }
    return ToJson(result);
  });
  add("RevokeBans", Operator, [](Call call) {
    const Json body = call.Body();
    // A revoked ban keeps its row, so GetUserBans still lists it as inactive.
    for (const Json& id : body.At("BanIds").Items())
      call.db.Run("UPDATE account_bans SET active = 0 WHERE id = ?", {id.AsString()});
    return Json::Object();
  });
}
