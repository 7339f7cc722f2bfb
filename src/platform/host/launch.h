#pragma once

#include <cstdint>
#include <filesystem>
#include <functional>
#include <string>

/// What the command line says about a run of the game, with or without a window.
struct LaunchOptions {
  std::filesystem::path dataFolder;
  /// Empty for the back end inside the game.
  std::string backendUrl;
  /// A scene to start in without booting; empty for the game as a player gets it.
  std::string scene;
  /// What the desktop speaks, in a game without a window.
  std::string language = "en";
  uint64_t seed = 1;
  int width = 1280;
  int height = 720;
};

/// Sets the game going in an engine that has just started. This is all that the platform knows of the game.
using GameStart = std::function<void(const LaunchOptions&)>;
