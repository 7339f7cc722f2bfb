#pragma once

#include <filesystem>
#include <functional>
#include <iosfwd>
#include <optional>
#include <stdexcept>
#include <string>
#include <string_view>
#include <vector>

#include "platform/host/launch.h"
#include "platform/input/control.h"
#include "platform/math/vector.h"
#include "platform/scene/engine.h"

/// A step of a playtest did not go as it should.
struct PlaytestFailure : std::runtime_error {
  using std::runtime_error::runtime_error;
};

/// Who keeps the logged errors of a playtest: the program does it itself, and a C++ test leaves it to the test runner.
class IErrorJudge {
 public:
  virtual void Allow(std::string text) = 0;
  /// Throws PlaytestFailure if an error has been logged that was not allowed.
  virtual void Check() = 0;

 protected:
  ~IErrorJudge() = default;
};

/// Plays the game without a window, on virtual time, and only as a player can: by keys, and by a pointer that goes
/// through hit testing. Steps throw PlaytestFailure. Names are those of `Showing`. See docs/playtests.md.
class Playtest {
 public:
  static constexpr double kFrameSeconds = 1.0 / 60;
  static constexpr double kUsualTimeout = 30;

  /// Starts the game in `engine`, in place of whatever ran there.
  Playtest(std::optional<Engine>& engine, IErrorJudge& errors, LaunchOptions options, GameStart start);

  /// One command a line. A failure names `origin` and the line.
  void RunScript(std::string_view script, std::string_view origin = "script");
  /// One command a line, each as it comes.
  void RunScript(std::istream& script, std::string_view origin);

  void Step(int frames = 1);
  void Wait(double seconds);
  /// False if the condition did not come true in time.
  bool RunUntil(const std::function<bool()>& condition, double seconds = kUsualTimeout);
  /// Waiting for a window, or until it has gone, then gives those that are opening or closing a moment to finish.
  void WaitFor(std::string_view name, double seconds = kUsualTimeout);
  void WaitGone(std::string_view name, double seconds = kUsualTimeout);

  /// Like a player, it gives a window that is still opening a moment before it gives up.
  void Tap(std::string_view name);
  /// After a look at what lies there by now. Fails if that refuses the press for longer than `PressGuard` ever should.
  void TapAt(Vec2 pixel);
  /// Taps the object's place again and again, with two fingers, whatever comes to lie there.
  void Hammer(std::string_view name, int times);
  /// Presses on an object and moves by `offset` pixels over `seconds` before letting go.
  void Drag(std::string_view name, Vec2 offset, double seconds);
  void DragFrom(Vec2 pixel, Vec2 offset, double seconds);
  /// Puts a finger there, or slides it there if it is on the screen already, and leaves it.
  void Touch(int finger, std::string_view name, Vec2 offset = {});
  void Lift(int finger);
  void Hold(const std::vector<Control>& controls, double seconds);
  void Back() { Hold({Control::Escape}, 0); }
  /// Into the text field that has the keyboard.
  void Type(std::string text);

  /// The object is showing, and `text` is part of what it or its children say.
  void Expect(std::string_view name, std::string_view text = {}) const;
  void Screenshot(const std::filesystem::path& file) const;

  /// Quits, saving as closing the window does, and starts again on the same data.
  void Restart(double secondsAway = 0);
  /// Restarts in a test scene; with no name, in the game as a player gets it.
  void RestartIn(std::string scene);
  /// From now on the desktop speaks it, and what has not booted shows its texts in it.
  void SetLanguage(std::string code);
  /// The player leaves the game in the background and comes back.
  void SkipTime(double seconds);
  void AllowError(std::string text) { errors.Allow(std::move(text)); }
  /// Ends the game, and notes in the data folder how far the clock has come.
  void Quit();

 private:
  void LetWindowsSettle();
  Vec2 WaitForTapPoint(std::string_view name);

  std::optional<Engine>& engine;
  IErrorJudge& errors;
  LaunchOptions options;
  GameStart start;
};
