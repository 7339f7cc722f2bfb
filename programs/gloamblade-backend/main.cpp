/*
 * Runs the game's back end as a process of its own. The options choose the data folder and the
 * address, the allocator is tuned before the database opens, and then the program either prints
 * the gift codes or serves until SIGINT or SIGTERM. An exception ends it with its message on
 * stderr and exit code 1.
 */
#include <malloc.h>

#include <CLI/CLI.hpp>
#include <chrono>
#include <csignal>

#include "backend/backend_server.h"
#include "backend/local_backend.h"
#include "platform/core/paths.h"

namespace {

DateTime SystemTime() {
  using namespace std::chrono;
  return DateTime::FromUnixMilliseconds(duration_cast<milliseconds>(system_clock::now().time_since_epoch()).count());
}

void ServeUntilStopped(LocalBackend& backend, const std::string& host, int port) {
  sigset_t stops;
  sigemptyset(&stops);
  sigaddset(&stops, SIGINT);
  sigaddset(&stops, SIGTERM);
  pthread_sigmask(SIG_BLOCK, &stops, nullptr);  // before the server's threads, which inherit it

  const BackendServer server(backend, host, port);
  fmt::print("Listening on {}\n", server.Url());
  // Output to a pipe or a file is buffered in blocks, so without this a waiting program might not
  // see the address while the server runs.
  std::fflush(stdout);
  int received = 0;
  // Takes the blocked signal here instead of letting it kill the process, so the server and then
  // the backend are destroyed in order.
  sigwait(&stops, &received);
}

}  // namespace

int main(int argc, char** argv) {
  std::string folder = Paths::DefaultData().string();
  std::string host = "127.0.0.1";
  int port = 8470;
  CLI::App app("Gloamblade's back end, for several players: start each game with --backend URL");
  app.add_option("--data", folder, "Where the database is kept")->type_name("DIR")->capture_default_str();
  app.add_option("--host", host, "The address to listen on")->capture_default_str();
  app.add_option("--port", port, "0 takes any that is free")->check(CLI::Range(0, 65535))->capture_default_str();
  // Falling through lets options of the main program, such as --data, follow the subcommand.
  const CLI::App* codes =
      app.add_subcommand("codes", "Print the gift codes that grant the cheat panel and Admin")->fallthrough();
  CLI11_PARSE(app, argc, argv);

  // Each of the server's threads would keep what its largest request took, in a heap of its own.
  mallopt(M_ARENA_MAX, 4);
  // Blocks from 262,144 bytes up get their own mapping, which goes back to the system when they
  // are freed.
  mallopt(M_MMAP_THRESHOLD, 256 << 10);

  try {
    LocalBackend backend(folder, SystemTime, /*isShared=*/true);
    if (codes->parsed()) {
      fmt::print("Cheat panel: {}\nAdmin: {}\n", backend.CodeThatGrants(BackendRole::Tester),
                 backend.CodeThatGrants(BackendRole::Operator));
    } else {
      ServeUntilStopped(backend, host, port);
    }
    return 0;
  } catch (const std::exception& error) {
    fmt::print(stderr, "{}\n", error.what());
    return 1;
  }
}
