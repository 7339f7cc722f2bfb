#pragma once

#include "ui/framework/windows/music_controller.h"

/// What the common windows need of `GameData`, the root of the menus' state, which lies in a higher layer. Its scope
/// registers it under this type too.
class IGameData {
 public:
  struct HeroPower {
    float attack = 0;
    float maxHealth = 0;
  };

  virtual ~IGameData() = default;

  /// Of the selected hero, with everything that he wears.
  virtual HeroPower GetHeroPower() = 0;
  /// None while no star event runs.
  virtual std::optional<int> RunningStarEventId() { return std::nullopt; }

  /// Whether everything outside a battle is set up.
  bool IsInitialized = false;
  float TimeSessionGame = 0;  // the real time at which this started
  MusicController Music;
};
