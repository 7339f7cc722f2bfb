#include "backend/backend_server.h"

#include <httplib.h>

#include "backend/local_backend.h"

namespace {

// The library reads no body after "GET", though most of the game's reads send one. Such a request is therefore made to
// look like a POST before it is routed, and this header remembers what it was.
constexpr char kRealMethod[] = "X-Real-Method";

httplib::Server::HandlerResponse Admit(const httplib::Request& incoming, httplib::Response& response) {
  // The library's limit on size does not cover a body that comes in chunks or compressed.
  if (incoming.has_header("Transfer-Encoding") || incoming.has_header("Content-Encoding")) {
    response.status = 411;
    return httplib::Server::HandlerResponse::Handled;
  }
  auto& request = const_cast<httplib::Request&>(incoming);
  request.headers.erase(kRealMethod);
  request.set_header(kRealMethod, request.method);
  if (!request.has_header("Content-Length")) request.set_header("Content-Length", "0");
  request.method = "POST";
  return httplib::Server::HandlerResponse::Unhandled;
}

}  // namespace

BackendServer::BackendServer(LocalBackend& backend, const std::string& host, int port)
    : server(std::make_unique<httplib::Server>()) {
  server->set_payload_max_length(LocalBackend::kLargestBody);
  server->set_keep_alive_max_count(1);  // An idle player must not hold one of the few threads.
  server->set_tcp_nodelay(true);
  server->set_socket_options([](socket_t socket) {
    const int on = 1;  // Not the library's SO_REUSEPORT, which lets a second server share the port unnoticed.
    setsockopt(socket, SOL_SOCKET, SO_REUSEADDR, &on, sizeof on);
  });
  server->set_pre_routing_handler(Admit);
  server->Post(".*", [&backend](const httplib::Request& request, httplib::Response& response) {
    HttpResponse answer{.status = 500};
    try {
      answer = backend.Handle({request.get_header_value(kRealMethod),
                               request.target,
                               {request.headers.begin(), request.headers.end()},
                               request.body});
    } catch (const std::exception& error) {
      fmt::print(stderr, "{}\n", error.what());
    }
    response.status = answer.status;
    response.set_content(answer.body, "application/json");
  });

  const int bound = port == 0 ? server->bind_to_any_port(host) : server->bind_to_port(host, port) ? port : -1;
  if (bound < 0) throw std::runtime_error(fmt::format("Cannot listen on {}:{}", host, port));
  url = fmt::format("http://{}:{}/", host, bound);
  listener = std::thread([this] { server->listen_after_bind(); });
  while (!server->is_running()) std::this_thread::yield();  // Until then `stop` would be missed.
}

BackendServer::~BackendServer() {
  server->stop();
  listener.join();
}
