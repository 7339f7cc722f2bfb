/*
 * Builds addresses for the cloud functions and sends single HTTP requests to them. Send adds the
 * headers for the API key, the player's session and the current claim, waits for the reply, and
 * ends the session if the server answers 401. The method-named helpers wrap it and keep just the
 * body, so a caller that needs the status must use Send itself.
 */
#include "server/cloud/cloud_transport.h"

#include "foundation/logging/debug.h"
#include "platform/core/wait.h"
#include "platform/net/http.h"
#include "platform/services/game_backend_client.h"
#include "platform/text/number_text.h"
#include "server/cloud/claim_scope.h"
#include "server/cloud/cloud_settings.h"

namespace AzureFunctionAPI {
namespace {

constexpr int kUnauthorized = 401;

Task<std::string> BodyOf(Task<HttpResponse> reply) { co_return (co_await reply).body; }

}  // namespace

Task<HttpResponse> Send(std::string method, std::string url, OptionalText body, OptionalText apiKey, bool isSecret) {
  HttpHeaders headers{{"Content-Type", "application/json"}};
  // Tests for presence and not for text, so an empty key still sends its header.
  if (apiKey) headers.emplace_back("X-Api-Key", *apiKey);
  // Every copy of the game has the keys, so only the session can tell the server who is asking.
  const std::string ticket = GameBackendClient::Instance().SessionTicket();
  if (!ticket.empty()) headers.emplace_back(GameBackendClient::kSessionHeader, ticket);

  // Read before the wait below, since the global claim may be another one by the time the reply
  // arrives.
  if (const ClaimScope::Claim& claim = ClaimScope::Current(); !claim.id.empty()) {
    headers.emplace_back(ClaimScope::kHeader, claim.id);
    headers.emplace_back(ClaimScope::kTimeHeader, std::to_string(claim.time));
  }

  HttpResponse reply = co_await Http::Send({std::move(method), std::move(url), std::move(headers), std::move(body)});
  // Thrown before anything is logged or returned, so a time-out can't be taken for an ordinary
  // failed reply.
  if (reply.outcome == HttpOutcome::TimedOut) throw TimeoutError();
  if (reply.outcome == HttpOutcome::Failed) {
    // A failed request is logged but not thrown; the caller gets the reply and has to check it.
    Debug::LogError("Error: " + reply.error);
  } else if (!isSecret) {
    Debug::Log("Response: " + reply.body);
  }
  // Passes the ticket that this request carried, as the player may have signed in anew during the
  // wait.
  if (reply.status == kUnauthorized) GameBackendClient::Instance().EndSession(ticket);
  co_return reply;
}

Task<std::string> GetAzureFunction(std::string url, OptionalText apiKey) {
  return BodyOf(Send("GET", url, std::nullopt, apiKey));
}

Task<std::string> GetAzureFunction(std::string url, std::string jsonBody, OptionalText apiKey) {
  return BodyOf(Send("GET", url, jsonBody, apiKey));
}

Task<std::string> PostAzureFunction(std::string url, std::string jsonBody, OptionalText apiKey) {
  return BodyOf(Send("POST", url, jsonBody, apiKey));
}

Task<std::string> PutAzureFunction(std::string url, std::string jsonBody, OptionalText apiKey) {
  return BodyOf(Send("PUT", url, jsonBody, apiKey));
}

Task<std::string> DeleteAzureFunction(std::string url, OptionalText apiKey) {
  return BodyOf(Send("DELETE", url, std::nullopt, apiKey));
}

}  // namespace AzureFunctionAPI

namespace AzureFunctionsUtility {

std::string EndPointUrl() { return AzureFunctionSettings::Instance().URL; }

std::string GetEndPointUrl(std::string methodUrl, const std::vector<std::string>& data) {
  return EndPointUrl() + FillRoute(std::move(methodUrl), data);
}

std::string FillRoute(std::string route, const std::vector<std::string>& data) {
  // Without data the route comes back unchanged, braces included.
  if (data.empty()) return route;
  // Escaping leaves no brace behind, so each search can start over.
  for (int next = 0; route.find('{') != route.npos; ++next) {
    const size_t open = route.find('{');
    const size_t length = route.find('}', open) - open;
    // In "user/delete/{0}" the brace opens at 12 and length is 2, so "0" is read and three
    // characters are replaced. "{code}" is no number and takes next, which also counts the
    // numbered placeholders passed.
    const int item = TryParse<int>(route.substr(open + 1, length - 1)).value_or(next);
    // A missing item makes at throw, so no half-filled address is sent.
    route.replace(open, length + 1, Url::Escape(data.at(item)));
  }
  return route;
}

}  // namespace AzureFunctionsUtility
