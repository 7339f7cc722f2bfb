#pragma once

#include <cstdint>
#include <memory>
#include <optional>
#include <string>
#include <vector>

#include "bots/autoplay/hero_pilot.h"
#include "bots/autoplay/run_witness.h"
#include "bots/autoplay/thumbs.h"
#include "platform/data/fields.h"

class Playtest;
class StackedWindow;

/// How the bot answers the windows that stop a run.
struct AutoplayHabits {
  static constexpr char kKey[] = "playtests/autoplay";

  /// Groups of names. It taps one button, at random, of the first group that has any within reach.
  std::vector<std::vector<std::string>> buttons;
  FIELDS(AutoplayHabits, buttons)
};

enum class PlayedWith : uint8_t { Keys, Thumbs, Gamepad };

/// Fights, picks boons, answers room events, declines revives and leaves the results, all through input.
class AutoPlayer {
 public:
  explicit AutoPlayer(Playtest& playtest, PlayedWith means = PlayedWith::Keys);
  AutoPlayer(const AutoPlayer&) = delete;
  ~AutoPlayer() { Hold({}); }

  /// Plays for a quarter of a second.
  void Play();

  /// Who stands where in the room, for a failure's message.
  std::string Situation() const { return witness.Situation(); }

 private:
  /// None while nothing asks. Throws once a window has long waited for a button that the habits lack.
  std::optional<Vec2> ChooseButton();
  /// Takes the ring there with the gamepad's cross.
  void PressByGamepad(Vec2 button);
  void Hold(std::vector<Control> keys);

  Playtest& playtest;
  const std::shared_ptr<AutoplayHabits> habits;
  // Generators of its own, so that the bot's choices do not disturb the game's draws.
  HeroPilot pilot;
  RandomGenerator taste;
  const PlayedWith means;
  Thumbs thumbs;
  std::vector<Control> held;
  Ref<StackedWindow> unanswered;
  double unansweredSince = 0;
  RunWitness witness;
};
