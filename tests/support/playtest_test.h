#pragma once

#include "platform/playtest/playtest.h"
#include "support/engine_test.h"

/// A test that acts as a player, with the driver of the `playtest` program:
///
///     Start(StartGame);  // or Start([](const LaunchOptions&) { ...build a scene... });
///     Play("tap Play \n wait-for UIBattle");
///     playtest->Hold({Control::D}, 2);
class PlaytestTest : public EngineTest, private IErrorJudge {
 protected:
  /// Begins in a new engine, so whatever the test needs in it is set up by `start`, which a restart runs again.
  void Start(GameStart start, LaunchOptions options = {}) {
    options.dataFolder = dataFolder;
    playtest.emplace(engine, static_cast<IErrorJudge&>(*this), std::move(options), std::move(start));
  }
  void Play(std::string_view script) { playtest.value().RunScript(script); }

  std::optional<Playtest> playtest;

 private:
  void Allow(std::string text) override { AllowError(std::move(text)); }
  void Check() override {}  // The test runner fails the test as the error is logged.
};
