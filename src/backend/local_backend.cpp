/*
 * Answers the game's HTTP requests out of one SQLite file. Handle turns away bodies that are too
 * large, lets requests of one client wait for each other, parses the body and then runs Answer in
 * a transaction under `mutex`. Answer checks the route, its keys, the session, bans and the role,
 * in that order, before the route's handler runs. A request with a claim's id passes through
 * AnswerOnce, which keeps the reply for a repetition. A client's turn is taken before `mutex`, and
 * that order must stay.
 */
#include "backend/local_backend.h"

#include <future>

#include "backend/schema.h"
#include "config/core/config_constants.h"
#include "platform/core/clock.h"
#include "platform/core/log.h"
#include "platform/data/untrusted_json.h"
#include "platform/net/http.h"
#include "platform/services/game_backend_client.h"
#include "platform/storage/files.h"
#include "platform/text/number_text.h"
#include "platform/text/secrets.h"
#include "server/cloud/claim_scope.h"

namespace {

constexpr size_t kLargestBodyOfStranger = 4 << 10;
constexpr size_t kMostValues = 20'000;  // also of a save's upload, which is a few long texts
constexpr size_t kLongestClaimId = 64;
// Of a player. A game asks again at its next start, or when it has loaded an older save.
constexpr int64_t kClaimsKept = 1000;
// Compared with SQL's length(), which counts characters of text, not bytes.
constexpr int64_t kClaimsSize = 2 << 20;
constexpr int kMostDaysLate = 30;

struct Address {
  explicit Address(std::string_view url) {
    // An address that starts with a slash has no scheme, so a "://" further on belongs to its path
    // or query and must not cut it.
    if (!url.starts_with('/') && url.find("://") != url.npos) url.remove_prefix(url.find("://") + 3);
    // Without a question mark this is the whole length, and the clamped start below then leaves an
    // empty query.
    const size_t query = std::min(url.find('?'), url.size());
    segments = Strings::Split(url.substr(0, query), "/");
    segments.erase(segments.begin());  // the host
    for (const std::string& pair : Strings::Split(url.substr(std::min(query + 1, url.size())), "&")) {
      if (pair.starts_with("code=")) accessKey = Url::Unescape(pair.substr(5));
    }
  }

  /// The values of the path's placeholders, if this is that path.
  std::optional<std::vector<std::string>> Match(std::string_view path) const {
    const std::vector<std::string> expected = Strings::Split(path, "/");
    if (expected.size() != segments.size()) return std::nullopt;
    std::vector<std::string> values;
    for (size_t i = 0; i < expected.size(); ++i) {
      if (expected[i].starts_with('{')) {
        // Unescaped only after the split, so an escaped slash stays inside its value.
        values.push_back(Url::Unescape(segments[i]));
      } else if (expected[i] != segments[i]) {
        return std::nullopt;
      }
    }
    return values;
  }

  std::vector<std::string> segments;
  std::string accessKey;
};

// The first match in the order of registration wins, which matters if two paths with placeholders
// fit the same address. The pointer leads into `routes.all` and holds because only the constructor
// adds routes.
const BackendRoutes::Route* FindRoute(const BackendRoutes& routes, const std::string& method, const Address& address) {
  const auto route = std::ranges::find_if(routes.all, [&](const BackendRoutes::Route& candidate) {
    return candidate.method == method && address.Match(candidate.path);
  });
  return route == routes.all.end() ? nullptr : &*route;
}

/// Who is signed in.
std::pair<std::string, BackendRole> CallerOf(Database& db, const HttpRequest& request) {
  // The table is searched by the ticket's digest, not by the ticket itself.
  SqlRows caller = db.Query("SELECT id, role FROM sessions JOIN players ON id = player WHERE ticket = ?",
                            {DigestOf(request.Header(GameBackendClient::kSessionHeader).value_or(""))});
  if (!caller.Next()) return {"", BackendRole::Nobody};
  return {caller.Text(0), static_cast<BackendRole>(caller.Int(1))};
}

// A body that is not JSON is no error yet, as some routes read it as plain text, such as the one
// that lists a gift code's receivers.
std::optional<Json> ParseIfJson(const std::string& body) {
  try {
    return ParseUntrusted(body, kMostValues);
  } catch (const JsonError&) {
    return std::nullopt;
  }
}

/// A damaged database is set aside for a new one, which each player's own save then fills again.
Database OpenOrBeginAnew(const std::filesystem::path& file) {
  try {
    return {file, kBackendSchema};
  } catch (const DamagedDatabase& damage) {
    // Only damage leads here; a file that is locked or cannot be opened keeps its place and the
    // error goes on. The failed Database has closed its connection by now, so the files can be
    // moved.
    const std::string aside = Files::SetAside(file);
    // Its journal belongs to it and would damage the new one.
    for (const char* part : {"-wal", "-shm"}) {
      std::error_code missing;
      // Either file may be missing, so the error is dropped. The same suffix after the new name
      // keeps the journal with its database.
      std::filesystem::rename(file.string() + part, file.parent_path() / (aside + part), missing);
    }
    Log::Error("{} is damaged and was set aside as {}: {}", file.string(), aside, damage.what());
    return {file, kBackendSchema};
  }
}

HttpResponse Refuse(const Refusal& refusal) {
  return {refusal.status, Json::Object({{"error", refusal.error}, {"message", refusal.message}}).Dump()};
}

/// Answers a claim, whose second request gets the first one's reply. `time` is that of the player's tap.
std::string AnswerOnce(BackendCall& call, const BackendRoutes::Route& route, const std::string& claim,
                       const std::optional<std::string>& time) {
  RequireValid(claim.size() <= kLongestClaimId, "That is no claim's id");
  // The lookup, the handler's writes and the stored reply share one transaction. If the handler
  // throws, no reply is kept, and the same claim may be tried again.
  if (const auto known = call.db.Text("SELECT reply FROM claims WHERE player = ? AND id = ?", {call.player, claim})) {
    return *known;
  }
  call.isClaim = true;
  // If the time is missing or is no number, `asked` stays the present time.
  if (const auto tapped = TryParse<int64_t>(time.value_or(""))) {
    const int64_t earliest = call.now.AddDays(-kMostDaysLate).ToUnixSeconds();
    // A tap 40 days ago counts as one 30 days ago, and a tap in the future counts as now.
    call.asked = DateTime::FromUnixSeconds(std::clamp(*tapped, earliest, call.now.ToUnixSeconds()));
  }
  const std::string reply = route.handle(call).Dump();
  call.db.Run("INSERT INTO claims VALUES(?, ?, ?)", {call.player, claim, reply});
  // Numbers the player's claims from the newest back and adds up their sizes on the way. With
  // replies of 1.5 and then 1 million characters, the sum at the second is 2.5 million, above the
  // limit of 2,097,152, so that one goes. The newest always stays, however long it is, as it is
  // the reply just given.
  call.db.Run(
      "DELETE FROM claims WHERE rowid IN (SELECT row FROM (SELECT rowid AS row, count(*) OVER newer AS number, "
      "sum(length(reply)) OVER newer AS size FROM claims WHERE player = ? WINDOW newer AS (ORDER BY rowid DESC)) "
      "WHERE number > 1 AND (number > ? OR size > ?))",
      {call.player, kClaimsKept, kClaimsSize});
  return reply;
}

/// Changing the device's date while the game runs moves the game's clock no more than this one, so that they agree.
std::function<DateTime()> SteadyClock() {
  return
      [start = DateTime::UtcNow(), since = Clock::RealTime()] { return start.AddSeconds(Clock::RealTime() - since); };
}

}  // namespace

void LocalBackend::ServeInProcess(std::string baseUrl, std::filesystem::path folder) {
  std::shared_future<std::shared_ptr<Database>> creation;
  if (const auto file = folder / kFileName; !std::filesystem::exists(file)) {
    // The disk takes as long as several frames, and nothing asks before the game has shown its first picture.
    creation = std::async(std::launch::async, [file] { return std::make_shared<Database>(file, kBackendSchema); });
  }
  // The handler's copy of the future also keeps this function from blocking: the last owner of a
  // future from std::async waits for its task when it is destroyed.
  Http::Serve(baseUrl, [folder, creation,
                        backend = std::shared_ptr<LocalBackend>()](const HttpRequest& request) mutable {
    // Taken out of the handler, so that only the first request waits and the extra connection
    // closes once that request is done.
    const auto created = std::exchange(creation, {});
    if (created.valid()) created.wait();  // what went wrong will do so again below
    // If the constructor throws, `backend` stays empty and the next request tries again.
    if (!backend) backend = std::make_shared<LocalBackend>(folder, SteadyClock());
    if (!backend->HasRoute(request)) {
      // The query is left out of the log because it may hold an access key.
      Log::Error("The back end has no route for {} {}", request.method, request.url.substr(0, request.url.find('?')));
    }
    return backend->Handle(request);
  });
}

LocalBackend::LocalBackend(const std::filesystem::path& folder, std::function<DateTime()> utcNow, bool isShared)
    : utcNow(std::move(utcNow)),
      db(isShared ? Database(folder / kFileName, kBackendSchema) : OpenOrBeginAnew(folder / kFileName)) {
  for (const auto add :
       {AddAccountRoutes, AddProfileRoutes, AddBoardRoutes, AddArenaRoutes, AddBossRaidRoutes, AddGiftCodeRoutes}) {
    add(routes);
  }
  // The transaction takes the write lock before looking for codes. If two processes open a new
  // file together, the second waits, finds the first one's rows and adds none.
  db.Transaction([&] { SeedGiftCodes(db, rules); });
}

LocalBackend::~LocalBackend() {
  // Records the time at the end, from which Now goes on if the device's clock has been reset by
  // the next start.
  Guarded("the last time", [this] { Now(); });
}

bool LocalBackend::HasRoute(const HttpRequest& request) const {
  return FindRoute(routes, request.method, Address(request.url)) != nullptr;
}

std::string LocalBackend::CodeThatGrants(BackendRole role) {
  const std::lock_guard lock(mutex);
  // Throws if no code grants this role. SeedGiftCodes adds one each for testers and operators.
  return db.Text("SELECT code FROM gift_codes WHERE grants_role = ?", {int(role)}).value();
}

int LocalBackend::RefusalOfBody(const HttpRequest& request, size_t bodySize) {
  // Small bodies pass without the lock or a look into the database.
  if (bodySize <= kLargestBodyOfStranger) return 0;
  const BackendRoutes::Route* route = FindRoute(routes, request.method, Address(request.url));
  if (!route || bodySize > route->largestBody) return 413;
  const std::lock_guard lock(mutex);
  const BackendRole role = CallerOf(db, request).second;
  // A ticket that no longer fits a session is told apart from a missing one, so that the game can
  // sign in and send the body again.
  if (role == BackendRole::Nobody && request.Header(GameBackendClient::kSessionHeader))
    return 401;  // it signs in again
  // Even a route open to strangers takes a large body only from a signed-in player.
  return role < std::max(route->least, BackendRole::Player) ? 413 : 0;
}

std::shared_ptr<std::mutex> LocalBackend::QueueOf(const std::string& client) {
  const std::lock_guard lock(queuesMutex);
  // The map does not keep the mutexes alive; the requests that hold or await them do. Entries
  // whose last request has ended are dropped here, so the map does not grow with every client ever
  // seen.
  std::erase_if(queues, [](const auto& queue) { return queue.second.expired(); });
  std::weak_ptr<std::mutex>& known = queues[client];
  auto queue = known.lock();
  if (!queue) known = queue = std::make_shared<std::mutex>();
  return queue;
}

HttpResponse LocalBackend::Handle(const HttpRequest& request) {
  static const std::string kNone;
  const std::string& body = request.body ? *request.body : kNone;
  if (const int status = RefusalOfBody(request, body.size())) {
    const char* reason = status == 401 ? "The session is over" : "The request is too large";
    return Refuse({status, int(ResponseCode::InvalidRequest), reason});
  }
  // Declared before the guard, so that the mutex outlives its unlocking.
  const auto queue = QueueOf(request.Header(kClientHeader).value_or(""));
  const std::lock_guard turn(*queue);
  const std::optional<Json> json = ParseIfJson(body);  // while others are answered
  // From here on one request runs at a time, as all share the connection and the limits.
  const std::lock_guard lock(mutex);
  try {
    HttpResponse response;
    // An exception leaves Transaction after the rollback, so a refused or banned request changes
    // nothing in the database. Errors other than those caught below go on to the caller.
    db.Transaction([&] { response.body = Answer(request, body, json); });
    return response;
  } catch (const Refusal& refusal) {
    return Refuse(refusal);
  } catch (const BannedCaller&) {
    return {.body = "Ban"};
  } catch (const JsonError&) {
    return Refuse(Refusal::Invalid("The request is malformed"));
  }
}

DateTime LocalBackend::Now() {
  // Linux draws a new id at each boot, which shows whether two readings of the clock belong to the
  // same run of the device.
  static const std::string kBoot = Files::Read("/proc/sys/kernel/random/boot_id").value_or("");
  const DateTime shown = utcNow();
  DateTime now = shown;
  SqlRows told = db.Query("SELECT time, shown, boot FROM told");
  // The record is consulted only when the clock shows a year before the game's first. If there is
  // none yet, the clock's own time stands.
  if (shown.Year() < ConfigConstants::FirstYear && told.Next()) {
    const DateTime last = DateTime::FromTicks(told.Int64(0), DateTimeKind::Utc);
    const int64_t passed = shown.Ticks() - told.Int64(1);
    // Within one boot the time that has passed is added: last told 20:00 and two hours later gives
    // 22:00. After a restart, or if the clock went back, 20:00 on the 10th becomes noon on the
    // 11th, as 1.5 days are added to the start of the 10th.
    now = passed >= 0 && told.Text(2) == kBoot ? last.AddTicks(passed) : last.Date().AddDays(1.5);
  }
  // The row changes only after a new boot, a step back or more than a minute, which spares most
  // requests a write. Skipping it loses nothing within a boot, as `time` and `shown` are stored as
  // a pair and the difference is taken from them.
  db.Run(
      "INSERT INTO told VALUES(0, ?1, ?2, ?3) ON CONFLICT DO UPDATE SET time = ?1, shown = ?2, boot = ?3 WHERE boot != "
      "?3 OR ?2 NOT BETWEEN shown AND shown + ?4",
      {now.Ticks(), shown.Ticks(), kBoot, TimeSpan::FromMinutes(1).Ticks()});
  return now;
}

std::string LocalBackend::Answer(const HttpRequest& request, const std::string& body, const std::optional<Json>& json) {
  const Address address(request.url);
  const BackendRoutes::Route* route = FindRoute(routes, request.method, address);
  if (!route) throw Refusal::NotFound("There is no such route");

  if (rules.keys.ApiKey(route->key).value_or("") != request.Header("X-Api-Key").value_or(""))
    throw Refusal::Forbidden();
  // Only paths listed among the access keys need a matching `code` in their query.
  const auto accessKey = rules.keys.accessKeys.find(route->path);
  if (accessKey != rules.keys.accessKeys.end() && accessKey->second != address.accessKey) throw Refusal::Forbidden();

  const DateTime now = Now();
  // `now` and `asked` start out equal; only AnswerOnce moves the second. Match surely has a value,
  // as FindRoute chose this route by it.
  BackendCall call{
      db, rules, now, now, body, json, limits, request.Header(kClientHeader).value_or(""), *address.Match(route->path)};
  std::tie(call.player, call.role) = CallerOf(db, request);
  // A ban leaves the session, through which the game hears of it and uploads its save, but none of its powers.
  if (call.role > BackendRole::Player && (call.IsBanned(call.player) || call.IsAccountBanned(call.player))) {
    call.role = BackendRole::Player;
  }
  // Must follow the demotion above, so that a banned operator is held to a player's routes.
  call.Require(route->least);
  if (route->mayBan && call.IsBanned(call.player)) throw BannedCaller();
  const std::string claim = request.Header(ClaimScope::kHeader).value_or("");
  // Replies are kept per player, so without a claim or a signed-in caller the handler simply runs
  // anew each time.
  if (claim.empty() || call.player.empty()) return route->handle(call).Dump();
  return AnswerOnce(call, *route, claim, request.Header(ClaimScope::kTimeHeader));
}
