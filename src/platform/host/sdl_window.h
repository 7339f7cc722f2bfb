#pragma once

#include <string>

struct SDL_Window;

/// SDL and its window, which must outlast the engine.
class SdlWindow {
 public:
  /// Throws when there is no display.
  SdlWindow(const std::string& title, int width, int height);
  SdlWindow(const SdlWindow&) = delete;
  ~SdlWindow();

  SDL_Window* handle = nullptr;
};
