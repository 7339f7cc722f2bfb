#pragma once

#include "app/game_data/game_data.h"
#include "app/start_game.h"
#include "domain/player/player_data.h"
#include "support/playtest_test.h"

/// Plays the whole game, from its boot.
class AppTest : public PlaytestTest {
 protected:
  /// Boots past the tutorial. `prepare` sets up the save or the world before the boot's first step.
  void BootToMenu(std::function<void()> prepare = [] {}) {
    Start(StartGame, {.scene = "QuickMenu"});
    prepare();
    Play("wait-for MainMenu \n wait-gone TapToPlay");
  }

  static PlayerData& Player() { return PlayerData::Manager(); }
  static GameData& Root() { return *GameData::Instance(); }
};
