/*
 * Checks the HTTP client first against handlers in the same process, then over a real socket.
 * Http::Serve ties a handler to an address prefix, and Network::Conditions makes such exchanges
 * slow, lossy or failing. For the wire, Listener opens a port, routes its address to curl and lets
 * the test read the raw request and pick the bytes that come back. Everything is driven by
 * stepping frames until a task or a condition is done.
 */
#include "platform/net/http.h"

#include <arpa/inet.h>
#include <gmock/gmock.h>
#include <sys/socket.h>
#include <unistd.h>

#include "platform/core/clock.h"
#include "platform/net/curl_transport.h"
#include "platform/net/network.h"
#include "support/engine_test.h"

namespace {

using testing::EndsWith;
using testing::HasSubstr;
using testing::StartsWith;

/// A port on this machine that shows a request byte for byte, and answers only when told to.
class Listener {
 public:
  Listener() {
    // The port is left at zero, so the system picks a free one, and getsockname reads it back for
    // the url.
    sockaddr_in address{.sin_family = AF_INET, .sin_addr = {htonl(INADDR_LOOPBACK)}};
    socklen_t size = sizeof address;
    EXPECT_EQ(bind(listening, reinterpret_cast<sockaddr*>(&address), size), 0);
    listen(listening, 4);
    getsockname(listening, reinterpret_cast<sockaddr*>(&address), &size);
    url = fmt::format("http://127.0.0.1:{}", ntohs(address.sin_port));
    Http::Route(url, std::make_shared<CurlTransport>());
  }
  ~Listener() {
    close(connection);
    close(listening);
  }

  // Meant to be called again and again: it accepts a client if there is none yet, adds whatever
  // bytes have arrived and never waits. Before a client connects, accept4 and read both give -1
  // and the text stays as it is.
  const std::string& Received() {
    if (connection < 0) connection = accept4(listening, nullptr, nullptr, SOCK_NONBLOCK);
    char block[4096];
    for (ssize_t count; (count = read(connection, block, sizeof block)) > 0;) received.append(block, count);
    return received;
  }

  void AnswerAndHangUp(std::string_view bytes) {
    // Without MSG_NOSIGNAL, a client that has already gone would end the whole test program with
    // SIGPIPE.
    send(connection, bytes.data(), bytes.size(), MSG_NOSIGNAL);
    // Back at -1, the next call to Received can accept another client.
    close(std::exchange(connection, -1));
    received.clear();
  }

  std::string url;

 private:
  int listening = socket(AF_INET, SOCK_STREAM | SOCK_NONBLOCK, 0);
  int connection = -1;
  std::string received;
};

class HttpTest : public EngineTest {
 protected:
  /// Sockets take real time, however fast frames go.
  void StepUntil(const std::function<bool()>& done) {
    // The limit ends a wait that would never succeed after 10,000 frames, at least ten seconds.
    for (int frame = 0; frame < 10'000 && !done(); ++frame) {
      Step();
      usleep(1000);
    }
  }

  HttpResponse Finish(Task<HttpResponse> task) {
    StepUntil([&] { return task.IsDone(); });
    return Await(task);
  }
};

TEST_F(HttpTest, RequestsGoToTheLongestMatchingRouteAndNowhereElse) {
  Http::Serve("http://game", [](const HttpRequest& request) { return HttpResponse{404, *request.body}; });
  Http::Serve("http://game/broken/", [](const HttpRequest&) -> HttpResponse { throw std::runtime_error("oops"); });

  // A route matches whole path segments: "brokenness" isn't under "broken/", so the shorter route
  // answers. Below, "broken?x" does reach the throwing handler, which becomes a 500.
  const Task<HttpResponse> echo = Http::Send({.url = "http://game/brokenness?x=1", .body = "hello"});
  // Even a handler in the same process never answers within Send itself.
  EXPECT_FALSE(echo.IsDone());
  EXPECT_EQ(Await(echo).body, "hello");
  ExpectError("oops");
  EXPECT_EQ(Await(Http::Send({.url = "http://game/broken?x"})).status, 500);
  EXPECT_EQ(Await(Http::Send({.url = "http://game.example/"})).outcome, HttpOutcome::Failed);

  EXPECT_THROW(Await(Http::Send({.url = "user/get"})), std::invalid_argument);
  // A line break inside a value would start another header line in the request, so it is refused.
  EXPECT_THROW(Await(Http::Send({.url = "http://game", .headers = {{"Key", "a\r\nAdmin: 1"}}})), std::invalid_argument);
}

TEST_F(HttpTest, TheNetworkCanBeSlowFailingOrOffline) {
  int served = 0;
  Http::Serve("http://game", [&](const HttpRequest&) { return HttpResponse{200, std::to_string(++served)}; });
  const std::tuple<NetworkConditions, HttpOutcome, float> cases[] = {
      {{.latency = 2}, HttpOutcome::Replied, 2},       {{.latency = 9}, HttpOutcome::TimedOut, 3},
      {{.failing = true}, HttpOutcome::Failed, 0},     {{true, false, 9}, HttpOutcome::Failed, 0},
      {{.forgetful = true}, HttpOutcome::TimedOut, 3}, {{.repeating = true}, HttpOutcome::Replied, 0}};
  // Latency and timeouts have to run on unscaled time, or these cases would never end.
  Clock::SetTimeScale(0);
  for (const auto& [conditions, outcome, seconds] : cases) {
    Network::Conditions() = conditions;
    const double start = Clock::UnscaledTime();
    EXPECT_EQ(Await(Http::Send({.url = "http://game", .timeout = 3})).outcome, outcome);
    EXPECT_NEAR(Clock::UnscaledTime() - start, seconds, 0.1);
  }
  // Only two of the six requests get a reply, yet the handler runs four times. A missing reply
  // doesn't prove that nothing was done.
  EXPECT_EQ(served, 1 + 1 + 2);
}

TEST_F(HttpTest, AGetCarriesItsBodyAndEmptyHeadersOverTheWire) {
  Listener server;
  const auto task = Http::Send({.url = server.url + "/rank", .headers = {{"X-Api-Key", ""}}, .body = "página 2"});
  StepUntil([&] { return server.Received().ends_with("página 2"); });
  // Given a bare name and colon, curl drops the header, so an empty value needs special care to be
  // sent.
  EXPECT_THAT(server.Received(), testing::AllOf(StartsWith("GET /rank HTTP/1.1"), HasSubstr("\r\nX-Api-Key:\r\n"),
                                                HasSubstr("Content-Type: text/plain"), EndsWith("\r\n\r\npágina 2")));
  server.AnswerAndHangUp("HTTP/1.1 500 Oops\r\nContent-Length: 3\r\n\r\nBan");
  const HttpResponse response = Finish(task);
  EXPECT_EQ(response.status, 500);
  EXPECT_EQ(response.body, "Ban");
}

TEST_F(HttpTest, AReplyCutShortFailsAndSilenceTimesOut) {
  Listener server;
  const auto task = Http::Send({.method = "DELETE", .url = server.url});
  StepUntil([&] { return server.Received().ends_with("\r\n\r\n"); });
  // Thirty bytes are promised and four are sent, so the reply fails in spite of its status 200.
  server.AnswerAndHangUp("HTTP/1.1 200 OK\r\nContent-Length: 30\r\n\r\nhalf");
  EXPECT_EQ(Finish(task).outcome, HttpOutcome::Failed);

  // This one is still in flight when the engine stops.
  Http::Send({.url = server.url}).Forget();
  // The system completes the connection by itself, but nobody reads or answers, so only the
  // timeout can end this request.
  EXPECT_EQ(Finish(Http::Send({.url = server.url, .timeout = 0.05f})).outcome, HttpOutcome::TimedOut);
}

TEST(Url, AnEscapedTextStaysOneSegment) {
  EXPECT_EQ(Url::Escape("a-1.b/é ?%"), "a-1.b%2F%C3%A9%20%3F%25");
  // Dots are kept inside a longer text, but a segment of just ".." would mean the parent folder,
  // so it is escaped.
  EXPECT_EQ(Url::Escape(".."), "%2E%2E");
  // Lower-case digits are read as well, while "%zz" and the cut-off "%2" stay as they are.
  EXPECT_EQ(Url::Unescape("a%2f%C3%A9%zz%2"), "a/é%zz%2");
}

}  // namespace
