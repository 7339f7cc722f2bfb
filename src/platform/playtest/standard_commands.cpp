/*
 * Defines commands that drive a playtest. The bodies take their arguments from `words` from left
 * to right, then hand them to `playtest` or straight to the input, the network or the gallery.
 * Where a call needs several arguments, the earlier ones are read into locals first, because C++
 * does not fix the order in which function arguments are evaluated. ReadKeys, Picture, Offline and
 * AllowError throw a PlaytestFailure for a bad argument before they change anything.
 */
#include "platform/assets/assets.h"
#include "platform/assets/instantiate.h"
#include "platform/input/input.h"
#include "platform/navigation/window.h"
#include "platform/net/network.h"
#include "platform/playtest/gallery.h"
#include "platform/playtest/playtest.h"
#include "platform/playtest/playtest_command.h"
#include "platform/playtest/showing.h"
#include "platform/text/strings.h"

namespace {

/// Long enough for a number that counts up to its value to get there.
constexpr double kCountUpSeconds = 3;

// Turns names joined by "+" into controls, in their order. One unknown name throws before the
// caller gets a list, so no half of a combination is pressed.
std::vector<Control> ReadKeys(CommandWords& words) {
  std::vector<Control> controls;
  for (const std::string& name : Strings::Split(words.Word(), "+")) {
    const auto control = ParseControl(name);
    if (!control) throw PlaytestFailure(fmt::format("there is no key \"{}\"", name));
    controls.push_back(*control);
  }
  return controls;
}

}  // namespace

PLAYTEST_COMMAND(Wait, "wait SECONDS", "lets time pass") { playtest.Wait(words.Seconds()); }

PLAYTEST_COMMAND(WaitFor, "wait-for NAME [SECONDS]", "waits until an object of that name is showing") {
  const std::string name = words.Word();
  playtest.WaitFor(name, words.SecondsOr(Playtest::kUsualTimeout));
}

PLAYTEST_COMMAND(WaitGone, "wait-gone NAME [SECONDS]", "waits until no object of that name is showing") {
  const std::string name = words.Word();
  playtest.WaitGone(name, words.SecondsOr(Playtest::kUsualTimeout));
}

PLAYTEST_COMMAND(Tap, "tap NAME", "taps an object; a covered or hidden one cannot be tapped") {
  playtest.Tap(words.Rest());
}

PLAYTEST_COMMAND(Hammer, "hammer NAME TIMES", "taps the object's place with two fingers, whatever comes to lie there") {
  const std::string name = words.Word();
  playtest.Hammer(name, words.Whole());
}

PLAYTEST_COMMAND(Drag, "drag NAME DX DY [SECONDS]", "drags from an object by so many pixels, right and up") {
  const std::string name = words.Word();
  // Braces evaluate from left to right, unlike the parentheses of a call, so the first number is
  // x: "drag Card 40 -10" gives (40, -10), with the usual 0.3 seconds.
  const Vec2 offset{words.Number(), words.Number()};
  playtest.Drag(name, offset, words.SecondsOr(0.3));
}

PLAYTEST_COMMAND(Back, "back", "presses the back key") { playtest.Back(); }

PLAYTEST_COMMAND(Type, "type TEXT", "types into the text field that was tapped") { playtest.Type(words.Rest()); }

PLAYTEST_COMMAND(Hold, "hold KEY[+KEY] SECONDS", "holds keys or gamepad buttons") {
  const std::vector<Control> keys = ReadKeys(words);
  playtest.Hold(keys, words.Seconds());
}

PLAYTEST_COMMAND(Press, "press KEY[+KEY]", "presses keys, and keeps them down") {
  for (Control key : ReadKeys(words)) InputFeed::Press(key);
}

PLAYTEST_COMMAND(Release, "release KEY[+KEY]", "lets go of keys that were pressed") {
  for (Control key : ReadKeys(words)) InputFeed::Release(key);
}

PLAYTEST_COMMAND(
    Touch, "touch FINGER NAME [DX DY]",
    "puts a finger on an object, or so many pixels beside it, and keeps it there; one that is down slides") {
  const int finger = words.Whole();
  const std::string name = words.Word();
  // With no words left the finger goes to the object itself; "touch 1 Card 10 -5" gives the offset
  // (10, -5). Once a word is left, both numbers are read.
  const Vec2 offset = words.AtEnd() ? Vec2() : Vec2{words.Number(), words.Number()};
  playtest.Touch(finger, name, offset);
}

PLAYTEST_COMMAND(Lift, "lift FINGER", "takes a finger away that touches the screen") { playtest.Lift(words.Whole()); }

PLAYTEST_COMMAND(Stick, "stick X Y", "tilts the gamepad's left stick by -1 to 1, and keeps it there") {
  const Vec2 tilt{words.Number(), words.Number()};
  InputFeed::SetStick(Stick::Left, tilt);
}

PLAYTEST_COMMAND(UnplugGamepad, "unplug-gamepad", "takes the gamepad away") { InputFeed::GamepadRemoved(); }

PLAYTEST_COMMAND(Expect, "expect NAME [TEXT]", "fails unless the object is showing, and says the text") {
  const std::string name = words.Word();
  playtest.Expect(name, words.Rest());
}

PLAYTEST_COMMAND(Dump, "dump", "lists what is showing") { fmt::print("{}", Showing::Describe()); }

PLAYTEST_COMMAND(Picture, "picture NAME",
                 "starts anew as the gallery does for that picture, and can play on from there") {
  const std::string name = words.Rest();
  // Kept in a variable because `entry` points into it until the last line.
  const std::vector<Gallery::Entry> entries = Gallery::Entries();
  const auto entry = std::ranges::find(entries, name, &Gallery::Entry::name);
  if (entry == entries.end()) throw PlaytestFailure("the gallery has no picture " + name);
  // Comes after the name check, so that a misspelt name leaves the game as it is, and before show,
  // which plays on in the new run.
  playtest.RestartIn(entry->scene);
  entry->show(playtest);
}

PLAYTEST_COMMAND(Windows, "windows", "lists every window that there is") {
  for (const std::string& key : Assets::KeysIn("templates")) {
    // Whether a template holds a Window shows once it is built. It is built inactive, so that its
    // components get neither OnCreate nor OnEnable.
    const Ref<SceneObject> object = Instantiate(key, {.active = false});
    if (object->GetComponent<Window>()) fmt::print("{}\n", key);
    // Destroyed at once, so that copies do not pile up while the loop goes through the templates.
    object->DestroyNow();
  }
}

PLAYTEST_COMMAND(Screenshot, "screenshot FILE", "draws what is showing to a PNG file") {
  playtest.Screenshot(words.Rest());
}

PLAYTEST_COMMAND(Restart, "restart [SECONDS]", "quits, and starts again so much later") {
  playtest.Restart(words.SecondsOr(0));
}

PLAYTEST_COMMAND(Scene, "scene [NAME]", "restarts in a test scene, or without a name in the game itself") {
  playtest.RestartIn(words.Rest());
}

PLAYTEST_COMMAND(Language, "language CODE", "from here on the desktop speaks it, which a first start follows") {
  playtest.SetLanguage(words.Word());
}

PLAYTEST_COMMAND(SkipTime, "skip-time SECONDS", "leaves the game in the background for so long") {
  playtest.SkipTime(words.Seconds());
}

PLAYTEST_COMMAND(Offline, "offline on|off", "cuts or restores the network") {
  const std::string state = words.Word();
  // Without this check a misspelt "on" would count as "off" and restore the network.
  if (state != "on" && state != "off") throw PlaytestFailure("say on or off");
  Network::SetOffline(state == "on");
}

PLAYTEST_COMMAND(Line, "line good|SECONDS|lost|down|twice",
                 "from here on requests arrive so much later, not at all or twice, or their replies are lost") {
  const std::string state = words.Word();
  NetworkConditions& line = Network::Conditions();
  // Clears what an earlier command set, so conditions replace one another: "twice" and then "lost"
  // leaves just `forgetful` on.
  line = {};
  if (state == "lost") {
    line.forgetful = true;
  } else if (state == "down") {
    line.failing = true;
  } else if (state == "twice") {
    line.repeating = true;
  } else if (state != "good") {
    // Word has already taken the text out of `words`, so it is wrapped anew to be read as seconds:
    // "2" sets a latency of 2.
    line.latency = static_cast<float>(CommandWords(state).Seconds());
  }
}

PLAYTEST_COMMAND(AllowError, "allow-error TEXT", "from here on, a logged error that contains the text is expected") {
  // Every message contains an empty text, so without this check one command would excuse every
  // error.
  if (words.AtEnd()) throw PlaytestFailure("say which error");
  playtest.AllowError(words.Rest());
}

PLAYTEST_COMMAND(ExpectKept, "expect-kept NAME", "restarts, and fails unless the object then says what it says now") {
  const std::string name = words.Rest();
  // Runs once on each side of the restart. The pause lets a counting number settle, and Expect
  // checks again after it because the object may have gone meanwhile, and front needs a match.
  const auto read = [&] {
    playtest.WaitFor(name);
    playtest.Wait(kCountUpSeconds);
    playtest.Expect(name);
    return Showing::TextOf(*Showing::Find(name).front());
  };
  const std::string before = read();
  playtest.Restart();
  // "120" before and "100" after fails. The whole text is compared, so "1,200" and "1200" differ
  // too.
  if (const std::string after = read(); after != before) {
    throw PlaytestFailure(fmt::format("\"{}\" said \"{}\", and now says \"{}\"", name, before, after));
  }
}
