#pragma once

#include <benchmark/benchmark.h>

#include <optional>
#include <string>
#include <string_view>
#include <vector>

#include "platform/audio/speakers.h"
#include "platform/core/log.h"
#include "platform/host/sdl_window.h"
#include "platform/playtest/playtest.h"
#include "platform/storage/temporary_folder.h"

/// The whole game on fresh data and virtual time. A logged error fails the step that it happened in.
class BenchGame : private IErrorJudge {
 public:
  /// Leads to the menu of somebody who has collected for a quarter of a year, and has everything.
  static constexpr std::string_view kMonthsOfPlay = "wait-for MainMenu\nmonths 3";

  static constexpr double kFrame = Playtest::kFrameSeconds * 1e3;  // milliseconds

  explicit BenchGame(std::string scene = "", uint64_t seed = 1);

  Playtest* operator->() { return &playtest; }

  /// Shows one in so many frames in a real window, with sound. Without a display it skips the benchmark, and is false.
  bool OpenWindow(benchmark::State& state, int framesPerPicture = 1);

  /// Plays the script, and gives the milliseconds that each of its frames took. Without a window
  /// they are the thread's own, which other work on the machine hardly disturbs.
  std::vector<double> Play(std::string_view script);
  void Report(benchmark::State& state, std::vector<double> frames) const;
  void TimeFrames(benchmark::State& state, std::string_view script);

  /// A figure that the system keeps about this process.
  static double Megabytes(std::string_view name);

 private:
  void Allow(std::string) override {}
  void Check() override;

  TemporaryFolder folder;
  std::string firstError;
  LogCapture capture;
  std::optional<SdlWindow> window;
  std::optional<Engine> engine;
  std::optional<Speakers> speakers;
  int mostDrawCalls = 0;
  Playtest playtest;
};
