/*
 * Runs the game under a playtest and turns its frames into benchmark counters. While a script
 * plays, a handler at the end of each frame notes how long it took, and the sorted times then give
 * the median, the percentile and the worst. A window has to be opened before the timing, because
 * it decides both which clock is read and which counters are reported.
 */
#include "bench_game.h"

#include <algorithm>
#include <ctime>
#include <fstream>

#include "app/start_game.h"
#include "platform/core/clock.h"
#include "platform/core/frame_loop.h"
#include "platform/core/global.h"
#include "platform/draw/renderer.h"
#include "platform/draw/screen.h"

namespace {

double MillisecondsOn(clockid_t clock) {
  timespec now{};
  clock_gettime(clock, &now);
  return static_cast<double>(now.tv_sec) * 1e3 + static_cast<double>(now.tv_nsec) / 1e6;
}

}  // namespace

// The members declared before playtest exist by the time it is built, so an error logged while it
// starts is caught too.
BenchGame::BenchGame(std::string scene, uint64_t seed)
    : capture([this](LogLevel level, std::string_view text) {
        // Only the first error is kept, and nothing clears it, so each later Check throws as well.
        if (level == LogLevel::Error && firstError.empty()) firstError = text;
      }),
      playtest(engine, *this, {.dataFolder = folder.Path(), .scene = std::move(scene), .seed = seed}, StartGame) {}

// Reads word by word up to the label, which includes its colon, and takes the number after it:
// "VmHWM: 204800 kB" gives 200. A label that is not found gives 0.
double BenchGame::Megabytes(std::string_view name) {
  std::ifstream status("/proc/self/status");
  for (std::string word; status >> word && word != name;) {
  }
  double kilobytes = 0;
  status >> kilobytes;
  return kilobytes / 1024;
}

void BenchGame::Check() {
  if (!firstError.empty()) throw PlaytestFailure("an error was logged: " + firstError);
}

bool BenchGame::OpenWindow(benchmark::State& state, int framesPerPicture) {
  try {
    window.emplace("Gloamblade benchmark", Screen::Width(), Screen::Height());
  } catch (const std::runtime_error& error) {
    state.SkipWithError(error.what());
    return false;
  }
  speakers.emplace();
  Global<Renderer>().SetWindow(window->handle);
  // With 60 frames per picture, frames 60, 120 and so on are presented, and those between still
  // run. The number is a divisor, so it must not be 0.
  FrameLoop::On(Phase::EndOfFrame).Subscribe([framesPerPicture] {
    if (Clock::FrameCount() % framesPerPicture == 0) Global<Renderer>().Present();
  });
  return true;
}

std::vector<double> BenchGame::Play(std::string_view script) {
  const clockid_t clock = window ? CLOCK_MONOTONIC : CLOCK_THREAD_CPUTIME_ID;
  std::vector<double> frames;
  double last = MillisecondsOn(clock);
  Subscriptions watching;
  // The handler refers to locals of this call. They are declared before watching, and so are
  // destroyed after it.
  watching += FrameLoop::On(Phase::EndOfFrame).Subscribe([&] {
    const double now = MillisecondsOn(clock);
    // Measures from one frame's end to the next: from 10, ends at 26 and 45 give 16 and 19.
    frames.push_back(now - std::exchange(last, now));
    mostDrawCalls = std::max(mostDrawCalls, Global<Renderer>().DrawCalls());
  });
  playtest.RunScript(script);
  return frames;
}

void BenchGame::Report(benchmark::State& state, std::vector<double> frames) const {
  std::ranges::sort(frames);
  state.counters["frames"] = static_cast<double>(frames.size());
  // Needs at least one frame. Of 200 sorted frames, the median is at index 100 and the percentile
  // at 198.
  state.counters["median_ms"] = frames[frames.size() / 2];
  state.counters["p99_ms"] = frames[frames.size() * 99 / 100];
  state.counters["worst_ms"] = frames.back();
  if (!window) return;
  // As the game's own loop would show them: it sleeps away what is left of a quick frame.
  double paced = 0;
  // If kFrame were 16, frames of 5 and 30 ms would count as 16 + 30 = 46, which makes about 43
  // fps.
  for (const double frame : frames) paced += std::max(frame, kFrame);
  state.counters["fps"] = static_cast<double>(frames.size()) * 1e3 / paced;
  state.counters["most_draw_calls"] = mostDrawCalls;
  state.counters["peak_mb"] = Megabytes("VmHWM:");
}

void BenchGame::TimeFrames(benchmark::State& state, std::string_view script) {
  std::vector<double> frames;
  // Each iteration replaces the frames, so the report covers the last one.
  for (auto _ : state) frames = Play(script);
  Report(state, std::move(frames));
}
