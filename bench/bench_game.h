#pragma once

#include <benchmark/benchmark.h>

#include <optional>
#include <string>

#include "platform/audio/speakers.h"
#include "platform/core/log.h"
#include "platform/host/sdl_window.h"
#include "platform/playtest/playtest.h"
#include "platform/storage/temporary_folder.h"

/// A figure that the system keeps about this process.
double MegabytesOf(std::string_view name);

/// The whole game on fresh data and virtual time. A logged error fails the step that it happened in.
class BenchGame : private IErrorJudge {
 public:
  explicit BenchGame(std::string scene = "", uint64_t seed = 1);

  Playtest* operator->() { return &playtest; }

  /// Shows one in so many frames in a real window, with sound. Without a display it skips the benchmark, and is false.
  bool OpenWindow(benchmark::State& state, int framesPerPicture = 1);

  /// Plays the script, and reports the milliseconds that its frames took. Without a window
  /// they are the thread's own, which other work on the machine hardly disturbs. With one it also reports the most
  /// memory that the process has had.
  void TimeFrames(benchmark::State& state, std::string_view script);

 private:
  void Allow(std::string) override {}
  void Check() override;

  TemporaryFolder folder;
  std::string firstError;
  LogCapture capture;
  std::optional<SdlWindow> window;
  std::optional<Engine> engine;
  std::optional<Speakers> speakers;
  Playtest playtest;
};
