#pragma once

#include <memory>
#include <string>
#include <thread>

class LocalBackend;

namespace httplib {
class Server;
}

/// Serves a back end over HTTP, on threads of its own, for as long as it exists.
class BackendServer {
 public:
  /// Port 0 takes any that is free. Throws when it cannot listen there.
  BackendServer(LocalBackend& backend, const std::string& host, int port);
  ~BackendServer();

  const std::string& Url() const { return url; }

 private:
  std::unique_ptr<httplib::Server> server;
  std::string url;
  std::thread listener;
};
