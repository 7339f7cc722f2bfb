#include "bots/autoplay/auto_player.h"
#include "platform/assets/asset_check.h"
#include "platform/assets/assets.h"
#include "platform/core/clock.h"
#include "platform/playtest/playtest.h"
#include "platform/playtest/playtest_command.h"
#include "platform/playtest/showing.h"

ASSET_CHECK(Autoplay) { Assets::Load<AutoplayHabits>(AutoplayHabits::kKey); }

PLAYTEST_COMMAND(Autoplay, "autoplay SECONDS [by-thumbs] [until NAME]",
                 "lets a bot play, by keys or with two thumbs on the screen; fails if NAME does not show in time") {
  const double seconds = words.Seconds();
  std::string word = words.AtEnd() ? "" : words.Word();
  const bool byThumbs = word == "by-thumbs";
  if (byThumbs) word = words.AtEnd() ? "" : words.Word();
  if (!word.empty() && word != "until") throw PlaytestFailure("there is no \"" + word + "\" after the seconds");
  const std::string goal = words.Rest();
  AutoPlayer player(playtest, byThumbs);
  for (const double end = Clock::RealTime() + seconds; Clock::RealTime() < end; player.Play()) {
    if (!goal.empty() && !Showing::Find(goal).empty()) return playtest.WaitFor(goal);
  }
  if (!goal.empty()) throw PlaytestFailure(fmt::format("{} did not show within {} s", goal, seconds));
}
