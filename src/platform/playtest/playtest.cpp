/*
 * Drives an engine frame by frame and feeds it the input of a player. The actions come down to
 * Step, which runs frames of fixed length and checks for logged errors, and to RunUntil, which
 * steps until a condition holds; taps and drags first wait for a point that can be reached, then
 * send pointer events with frames between them. Restart and Quit hand the virtual clock from one
 * run to the next through a small file in the data folder. The engine belongs to the caller, while
 * the options kept here carry scene and language over a restart.
 */
#include "platform/playtest/playtest.h"

#include <chrono>
#include <filesystem>
#include <sstream>

#include "platform/assets/string_tables.h"
#include "platform/core/clock.h"
#include "platform/core/global.h"
#include "platform/device/desktop.h"
#include "platform/device/device.h"
#include "platform/draw/renderer.h"
#include "platform/draw/screen.h"
#include "platform/input/input.h"
#include "platform/navigation/window_layers.h"
#include "platform/net/network.h"
#include "platform/playtest/film.h"
#include "platform/playtest/playtest_command.h"
#include "platform/playtest/recording.h"
#include "platform/playtest/showing.h"
#include "platform/storage/files.h"
#include "platform/storage/save_files.h"
#include "platform/text/strings.h"
#include "platform/time/date_time.h"
#include "platform/ui/pointer_router.h"
#include "platform/ui/press_guard.h"

namespace {

constexpr int64_t kFirstDate = 639'032'112'000'000'000;  // Monday, 5 January 2026, 12:00 UTC
constexpr const char* kClockFile = "playtest-clock";
constexpr double kPatienceSeconds = 2;
constexpr double kLongestDelay = 10;  // of a control that waits for something of its own, as for a reel
constexpr int kTapFrames = 3;
// With the kTapFrames of the press, one round of Hammer takes 12 frames, or 0.2 s.
constexpr int kHammerFrames = 9;

/// When the last playtest in that folder ended, or began if it was killed. Without one, when a player's own save there
/// was written.
int64_t LastDate(const std::filesystem::path& folder) {
  if (const auto date = Files::Read(folder / kClockFile)) return std::stoll(*date);
  const std::filesystem::path save = folder / SaveSettings().path;
  if (!std::filesystem::exists(save)) return kFirstDate;
  // The epoch of file_clock is up to the library, so the time is converted to the system clock,
  // which counts from 1970.
  const auto written = std::chrono::file_clock::to_sys(std::filesystem::last_write_time(save)).time_since_epoch();
  return DateTime::FromUnixMilliseconds(std::chrono::duration_cast<std::chrono::milliseconds>(written).count()).Ticks();
}

void KeepDate(const std::filesystem::path& folder, int64_t date) {
  Files::WriteAtomically(folder / kClockFile, std::to_string(date));
}

int FramesIn(double seconds) { return static_cast<int>(std::lround(seconds / Playtest::kFrameSeconds)); }

/// If this begins with the key of a text, its wording, with the values that follow in its places. Where those run out,
/// the longest piece that no place interrupts.
std::string Wording(std::string_view text) {
  const std::vector<std::string> words = Strings::Split(text, " ");
  const std::string* entry = Global<StringTables>().Find(words.front());
  if (!entry) return std::string(text);
  // With the entry "{0} of {1} coins" and the one value 3, the first piece grows to "3 of ". No
  // value is left for the second place, so a new piece begins there and becomes " coins". That is
  // the longer one and is returned. Values go into the places in the order in which these stand,
  // and each value is a single word.
  std::vector<std::string> pieces(1);
  auto value = words.begin() + 1;
  for (std::string_view rest = *entry;;) {
    const size_t place = rest.find('{');
    pieces.back() += rest.substr(0, place);
    if (place == rest.npos) break;
    // Without a closing brace, find gives npos and the minimum drops all the rest, which ends the
    // loop on its next round.
    rest.remove_prefix(std::min(rest.find('}', place), rest.size() - 1) + 1);
    if (value == words.end()) {
      pieces.emplace_back();
    } else {
      pieces.back() += *value++;
    }
  }
  return *std::ranges::max_element(pieces, {}, &std::string::size);
}

}  // namespace

Playtest::Playtest(std::optional<Engine>& engine, IErrorJudge& errors, LaunchOptions options, GameStart start)
    : engine(engine), errors(errors), options(std::move(options)), start(std::move(start)) {
  Restart();
}

void Playtest::Restart(double secondsAway) {
  // Read before Quit destroys the engine, and put back once the new one stands, so that a restart
  // keeps the conditions a script has set.
  const NetworkConditions network = engine ? Network::Conditions() : NetworkConditions();
  // Must come before LastDate, because it writes the date that LastDate reads.
  Quit();
  // Runs draw their rooms and boons by the clock, so each seed starts it at another moment.
  const auto moment = static_cast<int64_t>((options.seed - 1) % Clock::kTicksPerSecond);
  // Seed 1 adds no ticks and seed 5 adds 4; the remainder keeps this part under a second.
  const int64_t date = LastDate(options.dataFolder) + std::llround(secondsAway * Clock::kTicksPerSecond) + moment;
  engine.emplace(EngineOptions{.dataFolder = options.dataFolder, .seed = options.seed, .virtualStartTicks = date});
  KeepDate(options.dataFolder, date);  // for one that gets killed
  Network::Conditions() = network;
  // Size and language are set between the engine's creation and the start of the game, so that the
  // game boots with them.
  Screen::SetSize(options.width, options.height);
  SetLanguage(options.language);
  start(options);
  Step();
}

void Playtest::RestartIn(std::string scene) {
  // Kept in the options, so a later plain Restart comes back to this scene too.
  options.scene = std::move(scene);
  Restart();
}

void Playtest::SetLanguage(std::string code) {
  options.language = std::move(code);
  Desktop::Current().language = options.language;
  Global<StringTables>().SetLocale(options.language);
}

void Playtest::Quit() {
  // Without an engine there is nothing to end, so calling this twice does no harm to the date
  // noted the first time.
  if (!engine) return;
  // Read while the engine whose virtual clock this is still exists.
  const int64_t date = Clock::UtcTicks();
  engine.reset();
  KeepDate(options.dataFolder, date);
}

void Playtest::RunScript(std::string_view script, std::string_view origin) {
  std::istringstream lines{std::string(script)};
  RunScript(lines, origin);
}

void Playtest::RunScript(std::istream& script, std::string_view origin) {
  int number = 0;
  for (std::string text; std::getline(script, text);) {
    // Blank lines and comments count too, so that the number matches the line in the script's
    // file.
    ++number;
    const std::string line = Strings::Trim(text);
    if (line.empty() || line.starts_with('#')) continue;
    try {
      PlaytestCommands::Run(*this, line);
    } catch (const std::exception& error) {
      throw PlaytestFailure(fmt::format("{}:{}: {}: {}", origin, number, line, error.what()));
    }
  }
}

void Playtest::Step(int frames) {
  // A quit ends the stepping without an error, so callers may get fewer frames than they asked
  // for.
  for (int i = 0; i < frames && !Device::IsQuitRequested(); ++i) {
    engine->Frame(kFrameSeconds);
    // The first frame is judged with the next, so that a script can begin by allowing an error of the start.
    if (Clock::FrameCount() > 1) errors.Check();
    // Comes after the check, so a frame that fails it reaches neither the film nor the recording.
    Global<Film>().AfterFrame(*this);
    Global<Recording>().AfterFrame();
  }
}

void Playtest::Wait(double seconds) { Step(FramesIn(seconds)); }

bool Playtest::RunUntil(const std::function<bool()>& condition, double seconds) {
  // The condition is asked before the first frame and again after the last: 2 s allow 120 frames
  // and 121 looks. With 0 s it is asked once and no frame runs.
  for (int framesLeft = FramesIn(seconds); !condition(); --framesLeft) {
    if (framesLeft <= 0) return false;
    Step();
  }
  return true;
}

void Playtest::WaitFor(std::string_view name, double seconds) {
  if (!RunUntil([&] { return !Showing::Find(name).empty(); }, seconds)) {
    throw PlaytestFailure(fmt::format("\"{}\" did not show within {} s", name, seconds));
  }
  LetWindowsSettle();
}

void Playtest::WaitGone(std::string_view name, double seconds) {
  if (!RunUntil([&] { return Showing::Find(name).empty(); }, seconds)) {
    throw PlaytestFailure(fmt::format("\"{}\" is still showing after {} s", name, seconds));
  }
  LetWindowsSettle();
}

void Playtest::LetWindowsSettle() {
  // The result is dropped on purpose of the flow: a window still in transition after the wait
  // fails nothing here, and no window at all counts as settled.
  RunUntil([] { return !WindowLayers::Current() || !WindowLayers::Current()->IsInTransition(); }, kPatienceSeconds);
}

Vec2 Playtest::WaitForTapPoint(std::string_view name) {
  std::optional<Vec2> point;
  // Leaves the tap point in `point` as it goes. any_of stops at the first object that has one, so
  // a true answer means that `point` is filled.
  const auto isReachable = [&] {
    return std::ranges::any_of(Showing::Find(name),
                               [&](const auto& object) { return (point = Showing::TapPoint(*object)).has_value(); });
  };
  if (RunUntil(isReachable, kPatienceSeconds)) return *point;
  // Throws if nothing of that name is showing, so the line below has an object to ask for its
  // reason.
  Expect(name);
  throw PlaytestFailure(fmt::format("\"{}\" {}", name, Showing::WhyUntappable(*Showing::Find(name).front())));
}

void Playtest::Tap(std::string_view name) { TapAt(WaitForTapPoint(name)); }

void Playtest::TapAt(Vec2 pixel) {
  const auto takesPress = [&] { return PointerRouter::TakesPress(pixel); };
  // Each round waits for the pixel to become ready, then gives whatever lies there a limited time
  // to take the press. If another object comes to lie there instead, the round starts over for
  // that one. The tap fails when the same object stays and still refuses.
  while (!takesPress()) {
    // Running out of time here is not yet a failure; the wait below decides.
    RunUntil([&] { return PointerRouter::IsReady(pixel); }, kLongestDelay);
    // What comes to lie there meanwhile takes its own time.
    const Ref<SceneObject> hit = PointerRouter::HitTest(pixel);
    const auto isSettled = [&] { return takesPress() || PointerRouter::HitTest(pixel) != hit.Get(); };
    // One that comes in this very frame is noted in the next.
    if (RunUntil(isSettled, PressGuard::kStopSeconds + 2 * kFrameSeconds)) continue;
    throw PlaytestFailure(fmt::format("{} refuses a press for over {} s", hit->Path(), PressGuard::kStopSeconds));
  }
  // A tap is a drag without a distance. DragFrom raises the 0 s to kTapFrames.
  DragFrom(pixel, {}, 0);
}

void Playtest::Hammer(std::string_view name, int times) {
  // Looked up once, before the first round, so later rounds hit the same pixel even if the object
  // has moved or gone.
  const Vec2 pixel = WaitForTapPoint(name);
  for (int i = 0; i < times; ++i) {
    for (const int finger : {0, 1}) InputFeed::PointerDown(finger, pixel);
    Step(kTapFrames);
    for (const int finger : {0, 1}) InputFeed::PointerUp(finger, pixel);
    Step(kHammerFrames);
  }
}

void Playtest::Drag(std::string_view name, Vec2 offset, double seconds) {
  DragFrom(WaitForTapPoint(name), offset, seconds);
}

void Playtest::DragFrom(Vec2 pixel, Vec2 offset, double seconds) {
  constexpr int kFinger = 0;
  InputFeed::PointerDown(kFinger, pixel);
  // Over 0.2 s and 120 pixels this makes 12 frames with a move of 10 pixels after each. For a tap
  // it is 3 frames, and 7 in all with those after the loop.
  const int frames = std::max(FramesIn(seconds), kTapFrames);
  for (int i = 1; i <= frames; ++i) {
    // Stepping before the move lets the game see the finger down at its starting point first.
    Step();
    InputFeed::PointerMove(kFinger, pixel + offset * (static_cast<float>(i) / static_cast<float>(frames)));
  }
  // Shows the game the finger at its final place before it is lifted there.
  Step();
  InputFeed::PointerUp(kFinger, pixel + offset);
  Step(kTapFrames);
}

void Playtest::Touch(int finger, std::string_view name, Vec2 offset) {
  InputFeed::PointerDown(finger, WaitForTapPoint(name) + offset);
  Step();
}

void Playtest::Lift(int finger) {
  // The finger is lifted where it last was, so lifting adds no movement. One that is not on the
  // screen is ignored.
  const auto pointer = std::ranges::find(Input::Pointers(), finger, &Pointer::id);
  if (pointer == Input::Pointers().end()) return;
  InputFeed::PointerUp(finger, pointer->position);
  Step();
}

void Playtest::Hold(const std::vector<Control>& controls, double seconds) {
  for (Control control : controls) InputFeed::Press(control);
  // Even 0 s, as Back asks for, holds the controls for 3 frames.
  Step(std::max(FramesIn(seconds), kTapFrames));
  for (Control control : controls) InputFeed::Release(control);
  // Gives the release a frame of its own, so that holding the same control again right away is a
  // new press.
  Step();
}

void Playtest::Type(std::string text) {
  if (!Input::IsTextEntry()) throw PlaytestFailure("no text field has the keyboard");
  InputFeed::Edit({.text = std::move(text)});
  Step();
}

void Playtest::Expect(std::string_view name, std::string_view text) const {
  const std::string wording = Wording(text);
  std::vector<std::string> texts;
  for (const auto& object : Showing::Find(name)) texts.push_back(Showing::TextOf(*object));
  if (texts.empty()) throw PlaytestFailure(fmt::format("\"{}\" is not showing", name));
  // With several objects of that name, it is enough that one of them says it; the failure quotes
  // them all.
  if (std::ranges::none_of(texts, [&](const std::string& said) { return Strings::Contains(said, wording); })) {
    throw PlaytestFailure(fmt::format("\"{}\" says \"{}\"", name, Strings::Join(texts, "\", \"")));
  }
}

void Playtest::Screenshot(const std::filesystem::path& file) const {
  if (file.has_parent_path()) std::filesystem::create_directories(file.parent_path());
  Global<Renderer>().SaveScreenshot(file);
  // Saving the picture happens outside Step, so what it logs is judged here and not with some
  // later frame.
  errors.Check();
}

void Playtest::SkipTime(double seconds) {
  // The same engine goes on, unlike with Restart. Coming back undoes the two changes in reverse
  // order, and the step at the end lets the game react.
  engine->SetFocused(false);
  engine->SetPaused(true);
  engine->PassTime(seconds);
  engine->SetPaused(false);
  engine->SetFocused(true);
  Step();
}
