/*
 * Runs the game in a window, from the command line to the exit code. `RunInWindow` reads the
 * options, builds a `WindowHost`, lets the game start in its engine and then stays in `Run` until
 * someone asks to quit. Each turn of that loop handles the waiting events, advances the engine by
 * the real time that has passed, draws, and sleeps until the next frame is due. `lastFrame` is
 * shared by the normal frames and the way back from being minimised, so that no stretch of time is
 * counted twice.
 */
#include "platform/host/window_host.h"

#include <SDL.h>

#include <chrono>
#include <ctime>
#include <random>
#include <thread>

#include "platform/audio/speakers.h"
#include "platform/core/clock.h"
#include "platform/core/global.h"
#include "platform/core/log.h"
#include "platform/core/paths.h"
#include "platform/device/device.h"
#include "platform/draw/renderer.h"
#include "platform/draw/screen.h"
#include "platform/host/command_line.h"
#include "platform/host/sdl_desktop.h"
#include "platform/host/sdl_input.h"
#include "platform/host/sdl_window.h"
#include "platform/input/input.h"
#include "platform/scene/engine.h"
#include "platform/storage/data_folder_lock.h"
#include "platform/storage/preferences.h"

namespace {

/// Unlike the standard's steady clock, this one goes on while the computer sleeps. The game's date follows it.
struct WallClock {
  using duration = std::chrono::nanoseconds;
  using rep = duration::rep;
  using period = duration::period;
  using time_point = std::chrono::time_point<WallClock>;
  static constexpr bool is_steady = true;

  static time_point now() {
    // Counts from the start of the computer, so setting the system's date does not move it.
    std::timespec time{};
    clock_gettime(CLOCK_BOOTTIME, &time);
    return time_point(std::chrono::seconds(time.tv_sec) + std::chrono::nanoseconds(time.tv_nsec));
  }
};

constexpr int kUsualRefreshRate = 60;
constexpr std::chrono::seconds kAsleep(10);   // no frame takes so long
constexpr char kFullScreen[] = "FullScreen";  // in the preferences

/// The game in its window, on real time.
class WindowHost {
 public:
  WindowHost(const std::string& title, const LaunchOptions& options)
      : lock(options.dataFolder),
        window(title, options.width, options.height),
        input(window.handle),
        engine({.dataFolder = options.dataFolder, .seed = options.seed}) {
    Desktop::Install(std::make_unique<SdlDesktop>());
    Global<Renderer>().SetWindow(window.handle);
    // Applies the stored choice without storing it again, as `ToggleFullScreen` would. The size is
    // read afterwards.
    if (Preferences::GetInt(kFullScreen)) SetFullScreen(true);
    FitScreen();
    // `InputState` starts out with touch, which would be wrong until the first key is pressed.
    if (!SdlInput::HasTouchScreen()) InputFeed::SetDevice(InputDevice::Keyboard);
  }

  void Run() {
    auto nextFrame = lastFrame = WallClock::now();
    for (HandleEvents(); !Device::IsQuitRequested(); HandleEvents()) {
      // A long gap goes through `SetMinimised`, which hands it to `PassTime` instead of to one
      // giant frame. After an hour asleep `PassTime` gets 3600 seconds, and the `Frame` below gets
      // next to nothing.
      if (WallClock::now() - lastFrame > kAsleep) {
        SetMinimised(true);
        SetMinimised(false);
      }
      engine.Frame(SecondsPassed());
      speakers.ReopenIfLost();
      // Looked at after the frame, in which the game may have opened or closed a text field. SDL
      // is told only when the two differ.
      if (Input::IsTextEntry() != static_cast<bool>(SDL_IsTextInputActive())) {
        Input::IsTextEntry() ? SDL_StartTextInput() : SDL_StopTextInput();
      }
      Guarded("drawing", [] { Global<Renderer>().Present(); });
      if (Clock::FrameCount() == 1) Log::Info("Start: the first frame is drawn");
      // Frames are planned from the last due time, so small delays do not add up. A late frame
      // moves the plan to now: after 50 ms at 60 Hz the next one starts at once, with no burst to
      // catch up.
      nextFrame = std::max(nextFrame + FrameLength(), WallClock::now());
      std::this_thread::sleep_until(nextFrame);
    }
  }

 private:
  /// Since the last frame, or since this was last asked.
  double SecondsPassed() {
    const auto now = WallClock::now();
    return std::chrono::duration<double>(now - std::exchange(lastFrame, now)).count();
  }

  /// Does not return while the window is minimised.
  void HandleEvents() {
    SDL_Event event;
    // Waiting instead of polling keeps a minimised game from using the processor. `minimised` is
    // read anew for each event, since handling one may change it.
    while (!Device::IsQuitRequested() && (minimised ? SDL_WaitEvent(&event) : SDL_PollEvent(&event))) {
      // Input comes first, so that held controls are let go of before the engine hears of a lost
      // focus.
      input.Handle(event);
      if (event.type == SDL_QUIT) Device::Quit();
      if (event.type == SDL_WINDOWEVENT) OnWindowEvent(event.window.event);
      if (event.type == SDL_KEYDOWN && event.key.keysym.sym == SDLK_F11 && !event.key.repeat) ToggleFullScreen();
    }
  }

  void OnWindowEvent(int what) {
    switch (what) {
      case SDL_WINDOWEVENT_SIZE_CHANGED:
        return FitScreen();
      case SDL_WINDOWEVENT_FOCUS_GAINED:
        SetMinimised(false);
        return engine.SetFocused(true);
      case SDL_WINDOWEVENT_FOCUS_LOST:
        return engine.SetFocused(false);
      case SDL_WINDOWEVENT_MINIMIZED:
        return SetMinimised(true);
      case SDL_WINDOWEVENT_RESTORED:
      case SDL_WINDOWEVENT_MAXIMIZED:
        return SetMinimised(false);
    }
  }

  void SetMinimised(bool now) {
    // Several window events may announce the same return. Just the first one finds `minimised`
    // set, so time passes once.
    if (minimised && !now) {
      engine.PassTime(SecondsPassed());
      Global<Renderer>().RestoreTextures();  // the computer may have slept
    }
    minimised = now;
    speakers.SetSuspended(now);
    engine.SetPaused(now);
  }

  void FitScreen() const {
    int width = 0;
    int height = 0;
    // In pixels, which may be more than the window's points. `SdlInput::MousePosition` scales the
    // mouse to this size.
    SDL_GetWindowSizeInPixels(window.handle, &width, &height);
    Screen::SetSize(width, height);
  }

  void ToggleFullScreen() const {
    const bool isFull = SDL_GetWindowFlags(window.handle) & SDL_WINDOW_FULLSCREEN;
    SetFullScreen(!isFull);
    Preferences::SetInt(kFullScreen, !isFull);
  }

  void SetFullScreen(bool isFull) const {
    SDL_SetWindowFullscreen(window.handle, isFull ? SDL_WINDOW_FULLSCREEN_DESKTOP : 0);
  }

  // Asked anew each frame, so it follows a change of the target rate or display mode. A target of
  // 0 leaves the choice to the display, and 60 stands in when that is unknown too: 1,000,000,000 /
  // 60 gives 16,666,666 ns.
  WallClock::duration FrameLength() const {
    int rate = Device::TargetFrameRate();
    if (SDL_DisplayMode mode; rate == 0 && SDL_GetWindowDisplayMode(window.handle, &mode) == 0)
      rate = mode.refresh_rate;
    return WallClock::duration(std::chrono::seconds(1)) / (rate > 0 ? rate : kUsualRefreshRate);
  }

  // The order matters, as members are built from the top and destroyed from the bottom: the engine
  // goes before the window that it draws in, and the lock on the data folder goes last.
  DataFolderLock lock;
  SdlWindow window;
  SdlInput input;
  Engine engine;
  Speakers speakers;
  WallClock::time_point lastFrame;
  bool minimised = false;
};

}  // namespace

int RunInWindow(int argc, char** argv, const std::string& title, const GameStart& start) {
  // A random seed unless the command line sets another. It is logged below, so that a run can be
  // repeated.
  LaunchOptions options{.seed = std::random_device()()};
  if (const auto exitCode = CommandLine(title, options).Parse(argc, argv)) return *exitCode;
  try {
    if (options.dataFolder.empty()) options.dataFolder = Paths::DefaultData();
    WindowHost host(title, options);
    Log::Info("{} {}, seed {}, data in {}", title, Device::AppVersion(), options.seed, options.dataFolder.string());
    // Needs the engine, which the host's constructor has started. If it throws, the host is taken
    // down before the error is logged.
    start(options);
    host.Run();
    return EXIT_SUCCESS;
  } catch (const std::exception& error) {
    Log::Error("{}", error.what());
    return EXIT_FAILURE;
  }
}
