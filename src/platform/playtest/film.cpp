/*
 * Numbers the frames of a playtest and saves a screenshot of every so many, as the film command
 * asks.
 */
#include "platform/playtest/film.h"

#include "platform/core/global.h"
#include "platform/playtest/playtest.h"
#include "platform/playtest/playtest_command.h"

void Film::Start(std::string folder, int framesApart) {
  this->folder = std::move(folder);
  this->framesApart = framesApart;
  frame = 0;
}

void Film::AfterFrame(const Playtest& playtest) {
  if (framesApart == 0) return;
  // With 3 frames apart, frames 0, 3 and 6 become 0000, 0001 and 0002.
  if (frame % framesApart == 0) playtest.Screenshot(fmt::format("{}/{:04}.png", folder, frame / framesApart));
  ++frame;
}

PLAYTEST_COMMAND(Film, "film FOLDER|off [SECONDS]", "from here on, draws a picture every 0.05 s or so many") {
  const std::string folder = words.Word();
  const double apart = words.SecondsOr(0.05);
  if (folder == "off") return Global<Film>().Stop();
  // At least 1, because 0 means that the film is off.
  Global<Film>().Start(folder, std::max(1, static_cast<int>(std::lround(apart / Playtest::kFrameSeconds))));
}
