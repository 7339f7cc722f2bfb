/*
 * Delivers each request to the transport registered for its address, under the simulated network
 * conditions. Send validates the request, waits out the latency, checks the conditions and only
 * then picks a transport, which gets what is left of the timeout. Route and Serve fill a global
 * table that Send reads after the wait, so a route added during the latency still counts.
 */
#include "platform/net/http.h"

#include "platform/core/global.h"
#include "platform/core/log.h"
#include "platform/core/wait.h"
#include "platform/net/network.h"
#include "platform/text/strings.h"

namespace {

class InProcessTransport : public HttpTransport {
 public:
  explicit InProcessTransport(std::function<HttpResponse(const HttpRequest&)> handler) : handler(std::move(handler)) {}

  Task<HttpResponse> Send(HttpRequest request) override {
    // The 500 stands if the handler throws, because the assignment is then never reached.
    HttpResponse response{.status = 500};
    Guarded("HTTP handler", [&] { response = handler(request); });
    co_return response;
  }

 private:
  std::function<HttpResponse(const HttpRequest&)> handler;
};

struct HttpRoutes {
  std::map<std::string, std::shared_ptr<HttpTransport>> byBaseUrl;  // each ends in '/'
};

std::string WithSlash(std::string url) { return url.ends_with('/') ? url : url + '/'; }

std::shared_ptr<HttpTransport> TransportFor(const std::string& url) {
  const std::string path = WithSlash(url.substr(0, url.find('?')));
  std::shared_ptr<HttpTransport> longest;
  // The map runs in ascending order, in which a prefix comes before the longer keys that begin
  // with it, so the last match is the longest. A null entry is passed over, which lets a shorter
  // route take the address again.
  for (const auto& [baseUrl, transport] : Global<HttpRoutes>().byBaseUrl) {
    if (transport && path.starts_with(baseUrl)) longest = transport;
  }
  return longest;
}

void Validate(const HttpRequest& request) {
  const std::string url = Strings::ToLower(request.url);
  if (!url.starts_with("http://") && !url.starts_with("https://")) {
    throw std::invalid_argument(fmt::format("\"{}\" is not an absolute web address", request.url));
  }
  std::string head = request.method + request.url;
  for (const auto& [name, value] : request.headers) head += name + value;
  // The explicit length keeps the null character in the set, which a plain literal would lose as
  // its terminator.
  if (head.find_first_of(std::string_view("\r\n\0", 3)) != head.npos) {
    throw std::invalid_argument("A request cannot have a line break in its address, method or headers");
  }
}

}  // namespace

Task<HttpResponse> Http::Send(HttpRequest request) {
  Validate(request);
  const float latency = Network::IsReachable() ? Network::Conditions().latency : 0;
  // Awaited even when the latency is zero, since the promise that a request never ends in its
  // first frame rests on it.
  co_await DelayUnscaled(std::min(latency, request.timeout));
  if (latency >= request.timeout) co_return HttpResponse::TimedOut();
  // The conditions are read again because they may have changed during the wait.
  if (!Network::IsReachable()) co_return HttpResponse::Failed("The network is unreachable");
  if (Network::Conditions().failing) co_return HttpResponse::Failed("The connection was refused");

  // This copy of the pointer keeps the transport alive across the awaits below, even if its route
  // is replaced meanwhile.
  const std::shared_ptr<HttpTransport> transport = TransportFor(request.url);
  if (!transport) co_return HttpResponse::Failed("No server is set up for this address");
  // With a timeout of 30 and a latency of 5, the transport gets 25 seconds.
  request.timeout -= latency;
  // The first delivery sends a copy and drops its reply; the caller gets the reply to the second.
  if (Network::Conditions().repeating) co_await transport->Send(request);
  const float timeout = request.timeout;
  HttpResponse response = co_await transport->Send(std::move(request));
  if (!Network::Conditions().forgetful) co_return response;
  // The server has handled the request by now, but its reply is dropped and the caller sees a
  // timeout.
  co_await DelayUnscaled(timeout);
  co_return HttpResponse::TimedOut();
}

void Http::Route(std::string baseUrl, std::shared_ptr<HttpTransport> transport) {
  Global<HttpRoutes>().byBaseUrl[WithSlash(std::move(baseUrl))] = std::move(transport);
}

void Http::Serve(std::string baseUrl, std::function<HttpResponse(const HttpRequest&)> handler) {
  Route(std::move(baseUrl), std::make_shared<InProcessTransport>(std::move(handler)));
}
