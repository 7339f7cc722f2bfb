#include "platform/host/sdl_window.h"

#include <SDL.h>

#include <csignal>

#include "platform/core/log.h"

namespace {

constexpr int kSmallestWidth = 640;
constexpr int kSmallestHeight = 360;
constexpr int kTitleBar = 40;

// Without a desktop SDL falls back to a window that nobody can see, and the game would seem to hang.
bool HasDisplay() {
  const std::string_view driver = SDL_GetCurrentVideoDriver();
  if (SDL_getenv("SDL_VIDEODRIVER") || (driver != "offscreen" && driver != "dummy")) return true;
  SDL_SetError("there is no display");
  return false;
}

// On a small screen too, the window's title bar and the game's buttons stay within reach.
void FitOnScreen(int& width, int& height) {
  SDL_Rect room;
  if (SDL_GetDisplayUsableBounds(0, &room) != 0) return;
  width = std::min(width, room.w);
  height = std::min(height, room.h - kTitleBar);
}

// SDL sees to the two signals that ask a program to end. A closed terminal asks as well, and also takes the log away.
void OutliveTerminal() {
  std::signal(SIGPIPE, SIG_IGN);
  if (std::signal(SIGHUP, [](int) { std::raise(SIGTERM); }) == SIG_IGN) std::signal(SIGHUP, SIG_IGN);
}

}  // namespace

SdlWindow::SdlWindow(const std::string& title, int width, int height) {
  // Touches and the mouse are both pointers already, so neither may pose as the other.
  SDL_SetHint(SDL_HINT_TOUCH_MOUSE_EVENTS, "0");
  SDL_SetHint(SDL_HINT_MOUSE_TOUCH_EVENTS, "0");
  SDL_SetHint(SDL_HINT_MOUSE_FOCUS_CLICKTHROUGH, "1");
  if (SDL_Init(SDL_INIT_VIDEO) == 0 && HasDisplay()) {
    FitOnScreen(width, height);
    handle = SDL_CreateWindow(title.c_str(), SDL_WINDOWPOS_CENTERED, SDL_WINDOWPOS_CENTERED, width, height,
                              SDL_WINDOW_RESIZABLE | SDL_WINDOW_ALLOW_HIGHDPI);
  }
  if (!handle) throw std::runtime_error(fmt::format("Cannot open a window: {}", SDL_GetError()));
  OutliveTerminal();
  SDL_SetWindowMinimumSize(handle, kSmallestWidth, kSmallestHeight);
  if (SDL_InitSubSystem(SDL_INIT_GAMECONTROLLER) != 0) Log::Info("Running without gamepads: {}", SDL_GetError());
}

SdlWindow::~SdlWindow() {
  SDL_DestroyWindow(handle);
  SDL_Quit();
}
