#pragma once

#include <filesystem>
#include <functional>
#include <map>
#include <memory>
#include <mutex>
#include <string>

#include "backend/backend_call.h"
#include "platform/net/http_message.h"

/// The game back end and the cloud functions in one request handler, over one database. See docs/backend.md.
class LocalBackend {
 public:
  /// Who asks, which only the server may say.
  static constexpr char kClientHeader[] = "X-Client-Address";
  static constexpr char kFileName[] = "backend.sqlite";
  static constexpr size_t kLargestBody = 4 << 20;  // on the routes that take the most

  /// Answers this address from inside the process, on the game's clock. The database opens with the first
  /// request; a new one is created at once, beside the frames.
  static void ServeInProcess(std::string baseUrl, std::filesystem::path folder);

  /// A damaged database is set aside for a new one, which suits a game's own. A shared one must rather not open.
  LocalBackend(const std::filesystem::path& folder, std::function<DateTime()> utcNow, bool isShared = false);
  ~LocalBackend();

  /// From any thread. The address may lack its scheme and host. Throws only when the database fails.
  HttpResponse Handle(const HttpRequest& request);

  bool HasRoute(const HttpRequest& request) const;

  /// The status that refuses a body of that size, as its sender may not send so much there; 0 if it may come. The
  /// request needs no body yet.
  int RefusalOfBody(const HttpRequest& request, size_t bodySize);

  /// This database's gift code that makes a player a tester (the cheat panel) or an operator (Admin).
  std::string CodeThatGrants(BackendRole role);

 private:
  /// A clock with an empty battery begins anew, years before the game. Then it is noon of the day after the last.
  DateTime Now();
  std::string Answer(const HttpRequest& request, const std::string& body, const std::optional<Json>& json);
  /// Requests from one address are answered one after the other, so whoever sends many, or large ones, holds up others
  /// by no more than one.
  std::shared_ptr<std::mutex> QueueOf(const std::string& client);

  const BackendRules rules = BackendRules::Load();
  BackendRoutes routes;
  std::function<DateTime()> utcNow;
  std::mutex mutex;
  std::mutex queuesMutex;
  std::map<std::string, std::weak_ptr<std::mutex>> queues;
  BackendLimits limits;
  Database db;
};
