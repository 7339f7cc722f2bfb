#pragma once

#include <cstdint>
#include <filesystem>
#include <optional>

struct EngineOptions {
  /// Where the player's data lives.
  std::filesystem::path dataFolder;
  /// Seeds the shared random generator.
  uint64_t seed = 0;
  /// If set, the date starts here (in Clock ticks) and moves only with the frames; otherwise it is the system's.
  std::optional<int64_t> virtualStartTicks;
};

/// One run of the app, from start to quit. The window, a playtest or a test owns it and feeds it frames. There is one
/// at a time, and nothing of it is left for the next.
class Engine {
 public:
  explicit Engine(EngineOptions options = {});
  Engine(const Engine&) = delete;
  /// Quits in good order: the quit hooks, then every scene, task and Global.
  ~Engine();

  /// The running engine's options, or the defaults when there is none.
  static const EngineOptions& Options();

  /// Runs one frame, without drawing it. `seconds` is the real time since the last.
  void Frame(double seconds);
  /// Moves the date on while no frames run: whoever hears that the game goes on looks at the clock.
  void PassTime(double seconds);
  void SetPaused(bool paused);
  void SetFocused(bool focused);

 private:
  bool paused = false;
  bool focused = true;
};

/// Ends every scene, task and Global without the quit hooks. For code that used them without an Engine.
void ShutDownEngineState();
