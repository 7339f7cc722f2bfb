#include <algorithm>

#include "platform/assets/asset_check.h"
#include "platform/assets/assets.h"
#include "platform/core/clock.h"
#include "platform/data/fields.h"
#include "platform/input/input.h"
#include "platform/navigation/window_layers.h"
#include "platform/navigation/window_stack.h"
#include "platform/playtest/playtest.h"
#include "platform/playtest/playtest_command.h"
#include "platform/playtest/showing.h"
#include "platform/scene/scene_object.h"
#include "tools/autoplay/hero_pilot.h"
#include "tools/autoplay/run_witness.h"

namespace {

constexpr char kHabitsKey[] = "playtests/autoplay";
constexpr int kFramesBetweenLooks = 15;

/// How the bot answers the windows that stop a run.
struct AutoplayHabits {
  /// Groups of names. It taps one button, at random, of the first group that has any within reach.
  std::vector<std::vector<std::string>> buttons;
  FIELDS(AutoplayHabits, buttons)
};

/// Fights, picks boons, answers room events, declines revives and leaves the results, all through input.
class AutoPlayer {
 public:
  explicit AutoPlayer(Playtest& playtest) : playtest(playtest) {}
  ~AutoPlayer() { Hold({}); }

  /// Plays for a quarter of a second.
  void Play() {
    if (const auto button = ChooseButton()) {
      Hold({});
      playtest.TapAt(*button);
    }
    for (int frame = 0; frame < kFramesBetweenLooks; ++frame) {
      Hold(pilot.Decide());
      playtest.Step();
    }
    witness.Look();
  }

 private:
  std::optional<Vec2> ChooseButton() {
    const auto layers = WindowLayers::Current();
    if (!layers || !layers->Find<ModalContainer>()->Top()) return std::nullopt;
    for (const auto& group : habits->buttons) {
      std::vector<Vec2> points;
      for (const std::string& name : group) {
        for (const auto& button : Showing::Find(name)) {
          if (const auto point = Showing::TapPoint(*button)) points.push_back(*point);
        }
      }
      if (!points.empty()) return taste.Pick(points);
    }
    return std::nullopt;
  }

  void Hold(std::vector<Control> keys) {
    for (const Control key : held) {
      if (std::ranges::count(keys, key) == 0) InputFeed::Release(key);
    }
    for (const Control key : keys) {
      if (std::ranges::count(held, key) == 0) InputFeed::Press(key);
    }
    held = std::move(keys);
  }

  Playtest& playtest;
  const std::shared_ptr<AutoplayHabits> habits = Assets::Load<AutoplayHabits>(kHabitsKey);
  // Generators of its own, so that the bot's choices do not disturb the game's draws.
  HeroPilot pilot{Engine::Options().seed};
  RandomGenerator taste{Engine::Options().seed + 1};
  std::vector<Control> held;
  RunWitness witness;
};

}  // namespace

ASSET_CHECK(Autoplay) { Assets::Load<AutoplayHabits>(kHabitsKey); }

PLAYTEST_COMMAND(Autoplay, "autoplay SECONDS [until NAME]", "lets a bot play; fails if NAME does not show in time") {
  const double seconds = words.Seconds();
  std::string goal;
  if (!words.AtEnd()) {
    if (words.Word() != "until") throw PlaytestFailure("only \"until NAME\" may follow the seconds");
    goal = words.Rest();
  }
  AutoPlayer player(playtest);
  for (const double end = Clock::RealTime() + seconds; Clock::RealTime() < end; player.Play()) {
    if (!goal.empty() && !Showing::Find(goal).empty()) return playtest.WaitFor(goal);
  }
  if (!goal.empty()) throw PlaytestFailure(fmt::format("{} did not show within {} s", goal, seconds));
}
