/*
 * Offers the bot as a playtest command and checks that its habits load. The command reads its
 * words, then gives the player turn after turn until the goal shows or the time is up.
 */
#include "bots/autoplay/auto_player.h"
#include "platform/assets/asset_check.h"
#include "platform/assets/assets.h"
#include "platform/core/clock.h"
#include "platform/playtest/playtest.h"
#include "platform/playtest/playtest_command.h"
#include "platform/playtest/showing.h"

ASSET_CHECK(Autoplay) { Assets::Load<AutoplayHabits>(AutoplayHabits::kKey); }

PLAYTEST_COMMAND(
    Autoplay, "autoplay SECONDS [by-thumbs|by-gamepad] [until NAME]",
    "lets a bot play, by keys, with two thumbs on the screen or a gamepad; fails if NAME does not show in time") {
  const double seconds = words.Seconds();
  std::string word = words.AtEnd() ? "" : words.Word();
  const PlayedWith means = word == "by-thumbs"    ? PlayedWith::Thumbs
                           : word == "by-gamepad" ? PlayedWith::Gamepad
                                                  : PlayedWith::Keys;
  // In "60 by-thumbs until Shop" the first word named the means, so the next must be "until". In
  // "60 until Shop" the word already read is checked.
  if (means != PlayedWith::Keys) word = words.AtEnd() ? "" : words.Word();
  if (!word.empty() && word != "until") throw PlaytestFailure("there is no \"" + word + "\" after the seconds");
  const std::string goal = words.Rest();
  AutoPlayer player(playtest, means);
  // The goal is looked for before each turn, so one that shows already ends the command without
  // any play.
  for (const double end = Clock::RealTime() + seconds; Clock::RealTime() < end; player.Play()) {
    if (!goal.empty() && !Showing::Find(goal).empty()) return playtest.WaitFor(goal);
  }
  if (!goal.empty()) throw PlaytestFailure(fmt::format("{} did not show within {} s", goal, seconds));
}
