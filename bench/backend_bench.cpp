/*
 * Times one leaderboard request against a local backend whose database holds a hundred thousand
 * generated players. The rows go in through a direct connection first; the backend is then built
 * on the same folder and answers the same request over and over.
 */
#include <benchmark/benchmark.h>

#include "backend/local_backend.h"
#include "backend/schema.h"
#include "platform/scene/engine.h"
#include "platform/storage/temporary_folder.h"
#include "platform/text/secrets.h"
#include "server/cloud/cloud_call.h"
#include "tower_board.h"

namespace {

/// The top hundred, with their profiles.
void TowerPageOf100000Players(benchmark::State& state) {
  const TemporaryFolder folder;
  const Engine engine({.dataFolder = folder.Path()});
  Database db(folder.Path() / LocalBackend::kFileName, kBackendSchema);
  db.Run("INSERT INTO players(id) VALUES('me')");
  // The table holds the digest, while the request below sends the ticket itself, so the two must
  // stay in step.
  db.Run("INSERT INTO sessions VALUES(?, 'me')", {DigestOf("ticket")});
  AddTowerPlayers(db, 100'000);

  LocalBackend backend(folder.Path(), DateTime::UtcNow);
  const HttpRequest request{"GET",
                            Cloud::AddressOf(CloudRoutes::Tower::kBoard.URL_GetRank, {}),
                            {{"X-Api-Key", AzureFunctionSettings::Instance().Api_Tower}, {"X-Authorization", "ticket"}},
                            "{}"};
  // An untimed request first, so that a refused or short answer is never what gets timed.
  if (Json::Parse(backend.Handle(request).body)["Users"].Size() != 100)
    return state.SkipWithError("The page is not full");
  for (auto _ : state) benchmark::DoNotOptimize(backend.Handle(request));
}
BENCHMARK(TowerPageOf100000Players)->Unit(benchmark::kMillisecond);

}  // namespace
