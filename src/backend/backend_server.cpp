#include "backend/backend_server.h"

#include <httplib.h>
#include <poll.h>

#include "backend/local_backend.h"
#include "platform/text/strings.h"

namespace {

constexpr size_t kThreads = 256;
constexpr int kThreadsOfAddress = 32;
constexpr size_t kMostWaiting = 96;  // of an address, so that some are left of what the system lets us open
constexpr size_t kLargestHead = 32 << 10;

/// Of a head only what the game sends goes on. The library does work for other lines too: it takes megabytes of stack
/// to read a range, which stay with the thread, and sends an answer as often as one line asks for it.
bool IsUsed(const std::string& line) {
  constexpr std::array<std::string_view, 5> kUsed{
      "X-", "Content-Length:", "Content-Encoding:", "Transfer-Encoding:", "Expect:"};
  return std::ranges::any_of(
      kUsed, [&](std::string_view name) { return strncasecmp(line.c_str(), name.data(), name.size()) == 0; });
}

constexpr char kThisMachine[] = "127.0.0.1";  // There a proxy may speak for everybody.

/// `nameOf` tells the address of one end.
std::string EndOf(socket_t connection, int (*nameOf)(int, sockaddr*, socklen_t*)) {
  sockaddr_storage address{};
  socklen_t size = sizeof address;
  char host[NI_MAXHOST] = "";
  if (nameOf(connection, reinterpret_cast<sockaddr*>(&address), &size) == 0) {
    getnameinfo(reinterpret_cast<sockaddr*>(&address), size, host, sizeof host, nullptr, 0, NI_NUMERICHOST);
  }
  return host;
}

/// Of the other end. Whoever asks from the address that he asks at is on this machine, whichever of its own that is.
std::string AddressOf(socket_t connection) {
  const std::string address = EndOf(connection, getpeername);
  return address == EndOf(connection, getsockname) ? kThisMachine : address;
}

using Moment = std::chrono::steady_clock::time_point;

Moment Now() { return std::chrono::steady_clock::now(); }

void Close(socket_t connection) {
  shutdown(connection, SHUT_RDWR);
  close(connection);
}

/// A connection that breaks off when its request takes too long or grows too large. The library limits only the wait
/// for each piece, so a client that sends a byte now and then could hold its thread for hours, and a million lines of
/// two letters before the body fill its memory.
class LimitedStream : public httplib::Stream {
 public:
  LimitedStream(int connection, Moment deadline) : connection(connection), deadline(deadline) { ofThread = this; }
  ~LimitedStream() override { ofThread = nullptr; }

  /// To be read first.
  void ReadHead() {
    bool isFirst = true;
    std::string line;
    for (char next = 0; line != "\r\n" && read(&next, 1) == 1;) {
      if (line.ends_with('\n')) line.clear();
      line += next;
      if (next == '\n' && (std::exchange(isFirst, false) || line == "\r\n" || IsUsed(line))) head += line;
    }
    head += received;
    received = head;
  }

  /// Once the head has been read, and its sender may go on.
  static void ExpectBody(size_t size) { ofThread->most += size; }

  /// For a request that is refused. Its sender reads no answer before all is sent, and loses it if the connection is
  /// closed on the rest.
  static void SkipBody(size_t size) {
    ExpectBody(size);
    char skipped[sizeof buffer];
    while (size > 0) {
      const ssize_t count = ofThread->read(skipped, std::min(size, sizeof skipped));
      if (count <= 0) return;
      size -= static_cast<size_t>(count);
    }
  }

  bool is_readable() const override { return !received.empty() || WaitFor(POLLIN); }
  bool is_writable() const override { return WaitFor(POLLOUT); }

  ssize_t read(char* data, size_t size) override {
    if (received.empty()) {
      if (total > most || !WaitFor(POLLIN)) return -1;
      const ssize_t count = recv(connection, buffer, sizeof buffer, 0);
      if (count <= 0) return count;
      total += count;
      received = {buffer, static_cast<size_t>(count)};
    }
    const size_t count = received.copy(data, size);
    received.remove_prefix(count);
    return static_cast<ssize_t>(count);
  }

  ssize_t write(const char* data, size_t size) override {
    while (WaitFor(POLLOUT)) {
      const ssize_t count = send(connection, data, size, MSG_DONTWAIT | MSG_NOSIGNAL);
      if (count >= 0 || (errno != EAGAIN && errno != EINTR)) return count;
    }
    return -1;
  }

  void get_remote_ip_and_port(std::string& ip, int& port) const override {
    ip = AddressOf(connection);
    port = 0;
  }
  void get_local_ip_and_port(std::string&, int&) const override {}
  socket_t socket() const override { return connection; }

 private:
  bool WaitFor(short event) const {
    for (;;) {
      const auto left = std::chrono::ceil<std::chrono::milliseconds>(deadline - Now()).count();
      pollfd wanted{connection, event, 0};
      const int ready = left > 0 ? poll(&wanted, 1, static_cast<int>(left)) : 0;
      if (ready >= 0 || errno != EINTR) return ready > 0;
    }
  }

  int connection;
  Moment deadline;
  static thread_local inline LimitedStream* ofThread = nullptr;  // which answers one request at a time

  size_t most = kLargestHead;
  size_t total = 0;
  std::string head;
  std::string_view received;  // what has not been handed on yet, of the head or the buffer
  char buffer[4096];
};

// The library reads no body after "GET", though most of the game's reads send one. Such a request is therefore made to
// look like a POST before it is routed, and this header remembers what it was.
constexpr char kRealMethod[] = "X-Real-Method";

/// One name for whoever asks from there, in whichever way the address is written: a proxy may add the port, and a
/// socket for both kinds puts IPv4 into IPv6. One line may have all the IPv6 networks that begin with the same 48 bits.
std::string ClientAt(std::string address) {
  if (address.starts_with('[')) {
    address = address.substr(1, address.find(']') - 1);
  } else if (std::ranges::count(address, ':') == 1) {
    address.resize(address.find(':'));
  }
  address.resize(std::min(address.find('%'), address.size()));  // the network card
  in6_addr full{};
  if (inet_pton(AF_INET6, address.c_str(), &full) != 1) return address;
  if (IN6_IS_ADDR_LOOPBACK(&full)) return kThisMachine;
  char text[INET6_ADDRSTRLEN];
  if (IN6_IS_ADDR_V4MAPPED(&full)) return inet_ntop(AF_INET, full.s6_addr + 12, text, sizeof text);
  std::fill(full.s6_addr + 6, std::end(full.s6_addr), 0);
  return inet_ntop(AF_INET6, &full, text, sizeof text);
}

/// Who asks. A proxy on this machine says for whom it does, at the end of the last such header: what comes before are
/// the client's own words.
std::string ClientOf(const httplib::Request& request) {
  constexpr char kForwarded[] = "X-Forwarded-For";
  const std::string asking = ClientAt(request.remote_addr);
  const size_t lines = request.get_header_value_count(kForwarded);
  if (lines == 0 || asking != kThisMachine) return asking;
  const std::string behind = request.get_header_value(kForwarded, lines - 1);
  return ClientAt(Strings::Trim(behind.substr(behind.rfind(',') + 1)));
}

struct Visit {
  socket_t connection;
  Moment deadline;  // also for one that has to wait, or a slow client's would keep the threads for as long again
};

/// Whose requests are on the threads. One client gets only some of them, however slow he is, and his next connections
/// wait until one of those is done.
class Guests {
 public:
  /// Whether it is his turn. If not, the connection has been taken care of.
  bool Enter(const std::string& client, const Visit& visit) {
    const std::lock_guard lock(mutex);
    Guest& guest = guests[client];
    if (guest.threads < kThreadsOfAddress || client == kThisMachine) {
      ++guest.threads;
      return true;
    }
    if (guest.waiting.size() < kMostWaiting) {
      guest.waiting.push_back(visit);
    } else {
      Close(visit.connection);
    }
    return false;
  }
  /// For the thread that has answered him: his next connection, if one waits.
  std::optional<Visit> Next(const std::string& client) {
    const std::lock_guard lock(mutex);
    const auto guest = guests.find(client);
    std::deque<Visit>& waiting = guest->second.waiting;
    if (waiting.empty()) {
      if (--guest->second.threads == 0) guests.erase(guest);
      return std::nullopt;
    }
    const Visit next = waiting.front();
    waiting.pop_front();
    return next;
  }

 private:
  struct Guest {
    int threads = 0;
    std::deque<Visit> waiting;
  };

  std::mutex mutex;
  std::map<std::string, Guest> guests;
};

HttpRequest ToRequest(const httplib::Request& request, const std::string& method) {
  return {method, request.target, {request.headers.begin(), request.headers.end()}, {}};
}

httplib::Server::HandlerResponse Admit(LocalBackend& backend, const httplib::Request& incoming,
                                       httplib::Response& response) {
  // The library's limit on size does not cover a body that comes in chunks or compressed.
  if (incoming.has_header("Transfer-Encoding") || incoming.has_header("Content-Encoding")) {
    response.status = 411;
    return httplib::Server::HandlerResponse::Handled;
  }
  const auto bodySize = incoming.get_header_value<uint64_t>("Content-Length");
  if (const int status = backend.RefusalOfBody(ToRequest(incoming, incoming.method), bodySize)) {
    LimitedStream::SkipBody(std::min<uint64_t>(bodySize, LocalBackend::kLargestBody));
    response.status = status;
    return httplib::Server::HandlerResponse::Handled;
  }
  LimitedStream::ExpectBody(bodySize);
  auto& request = const_cast<httplib::Request&>(incoming);
  request.headers.erase(kRealMethod);
  request.headers.erase(LocalBackend::kClientHeader);
  request.set_header(LocalBackend::kClientHeader, ClientOf(request));
  request.set_header(kRealMethod, request.method);
  if (!request.has_header("Content-Length")) request.set_header("Content-Length", "0");
  request.method = "POST";
  request.path = "/";  // To match a long one the library takes megabytes of stack, which stay with the thread.
  return httplib::Server::HandlerResponse::Unhandled;
}

}  // namespace

/// Answers one request on each connection. An idle player must not hold a thread.
class BackendServer::Listener : public httplib::Server {
 public:
  explicit Listener(std::chrono::milliseconds longestRequest) : longestRequest(longestRequest) {
    new_task_queue = [] { return new httplib::ThreadPool(kThreads); };
  }

  /// For use once it is bound. Of more than five at once, the library lets the others wait for seconds.
  void QueueConnections() const { ::listen(svr_sock_, SOMAXCONN); }

 private:
  bool process_and_close_socket(socket_t connection) override {
    const std::string client = ClientAt(AddressOf(connection));
    const Visit visit{connection, Now() + longestRequest};
    if (!guests.Enter(client, visit)) return false;
    for (std::optional<Visit> next = visit; next; next = guests.Next(client)) Answer(*next);
    return true;
  }

  void Answer(const Visit& visit) {
    LimitedStream stream(visit.connection, visit.deadline);
    stream.ReadHead();
    bool isClosed = false;
    process_request(stream, /*close_connection=*/true, isClosed, nullptr);
    Close(visit.connection);
  }

  std::chrono::milliseconds longestRequest;
  Guests guests;
};

BackendServer::BackendServer(LocalBackend& backend, const std::string& host, int port,
                             std::chrono::milliseconds longestRequest)
    : server(std::make_unique<Listener>(longestRequest)) {
  server->set_payload_max_length(LocalBackend::kLargestBody);
  server->set_tcp_nodelay(true);
  server->set_socket_options([](socket_t socket) {
    const int on = 1;  // Not the library's SO_REUSEPORT, which lets a second server share the port unnoticed.
    setsockopt(socket, SOL_SOCKET, SO_REUSEADDR, &on, sizeof on);
  });
  server->set_pre_routing_handler([&backend](const httplib::Request& request, httplib::Response& response) {
    return Admit(backend, request, response);
  });
  server->Post(".*", [&backend](const httplib::Request& request, httplib::Response& response) {
    HttpResponse answer{.status = 500};
    try {
      HttpRequest own = ToRequest(request, request.get_header_value(kRealMethod));
      own.body = std::move(const_cast<httplib::Request&>(request).body);  // Many large ones may wait at once.
      answer = backend.Handle(own);
    } catch (const std::exception& error) {
      fmt::print(stderr, "{}\n", error.what());
    }
    response.status = answer.status;
    response.set_content(answer.body, "application/json");
  });

  const int bound = port == 0 ? server->bind_to_any_port(host) : server->bind_to_port(host, port) ? port : -1;
  if (bound < 0) throw std::runtime_error(fmt::format("Cannot listen on {}:{}", host, port));
  server->QueueConnections();
  url = fmt::format("http://{}:{}/", host, bound);
  thread = std::thread([this] { server->listen_after_bind(); });
  while (!server->is_running()) std::this_thread::yield();  // Until then `stop` would be missed.
}

BackendServer::~BackendServer() {
  server->stop();
  thread.join();
}
