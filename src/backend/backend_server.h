#pragma once

#include <chrono>
#include <memory>
#include <string>
#include <thread>

class LocalBackend;

/// Serves a back end over HTTP, on threads of its own, for as long as it exists.
class BackendServer {
 public:
  /// Port 0 takes any that is free. Throws when it cannot listen there. A request that takes longer is broken off.
  BackendServer(LocalBackend& backend, const std::string& host, int port,
                std::chrono::milliseconds longestRequest = std::chrono::seconds(10));
  ~BackendServer();

  const std::string& Url() const { return url; }

 private:
  class Listener;

  std::unique_ptr<Listener> server;
  std::string url;
  std::thread thread;
};
