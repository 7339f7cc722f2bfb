/*
 * Plays a running game by random moves, all drawn from one generator that the seed starts.
 * RunMonkey makes one Monkey and calls Act once a step; Act turns a draw into a call on the
 * playtest, which feeds the input and steps the frames. As every choice takes numbers from the
 * same sequence, adding, removing or reordering a draw changes all that follows it for a given
 * seed.
 */
#include "platform/playtest/monkey.h"

#include "platform/core/global.h"
#include "platform/device/device.h"
#include "platform/draw/renderer.h"
#include "platform/draw/screen.h"
#include "platform/input/input.h"
#include "platform/math/random.h"
#include "platform/playtest/playtest.h"
#include "platform/playtest/playtest_command.h"
#include "platform/playtest/showing.h"

namespace {

constexpr int kStepsBetweenDrawings = 50;
// A control listed twice is picked twice as often.
constexpr std::array kKeys = {Control::A,     Control::D, Control::D, Control::S, Control::Space,
                              Control::Shift, Control::R, Control::R, Control::Q};
constexpr std::array kPadButtons = {Control::DpadLeft,     Control::DpadRight,     Control::DpadUp,
                                    Control::DpadDown,     Control::ButtonSouth,   Control::ButtonSouth,
                                    Control::ButtonSouth,  Control::ButtonWest,    Control::ButtonEast,
                                    Control::LeftShoulder, Control::RightShoulder, Control::Select};
constexpr std::array kTexts = {"Gloam", "7", "-1", "99999999999", " ", "<color=red>{0}", "ünï 日本語", "../'\"%s"};

class Monkey {
 public:
  Monkey(Playtest& playtest, uint64_t seed) : playtest(playtest), random(seed) {}

  void Act() {
    struct Move {
      double weight;
      void (Monkey::*make)();
    };
    // These are relative weights, not percentages: they add up to 115.
    static constexpr std::array<Move, 7> kMoves = {{{45, &Monkey::TapTarget},
                                                    {7, &Monkey::TapAnywhere},
                                                    {8, &Monkey::Drag},
                                                    {25, &Monkey::HoldKeys},
                                                    {15, &Monkey::UseGamepad},
                                                    {7, &Monkey::Back},
                                                    {8, &Monkey::Idle}}};
    // After a quit the playtest steps no more frames, so another move would do nothing. The
    // restart uses up this step.
    if (Device::IsQuitRequested()) return playtest.Restart();
    if (Input::IsTextEntry() && random.Chance(0.5f)) return playtest.Type(random.Pick(kTexts));
    (this->*random.PickWeighted(kMoves, &Move::weight).make)();
  }

 private:
  // Braces evaluate from left to right, so x gets the first number and y the second with any
  // compiler.
  Vec2 AnyPixel() { return Vec2{random.Value(), random.Value()} * Screen::Size(); }

  // AnyPixel is evaluated even when there is a target, so this draws its two numbers either way.
  void TapTarget() { playtest.TapAt(Showing::AnyTapPoint(random).value_or(AnyPixel())); }
  void TapAnywhere() { playtest.TapAt(AnyPixel()); }
  void Drag() {
    const Vec2 from = AnyPixel();
    // DragFrom takes an offset, so the start is subtracted to end at the second pixel.
    playtest.DragFrom(from, AnyPixel() - from, 0.2);
  }
  void HoldKeys() {
    const std::vector<Control> keys{random.Pick(kKeys), random.Pick(kKeys)};
    playtest.Hold(keys, random.Range(0.f, 0.5f));
  }
  void UseGamepad() {
    for (int press = 0; press < 6; ++press) playtest.Hold({random.Pick(kPadButtons)}, random.Range(0.f, 0.2f));
    if (random.Chance(0.05f)) InputFeed::GamepadRemoved();
  }
  void Back() { playtest.Back(); }
  void Idle() { playtest.Wait(random.Range(0.f, 1.f)); }

  Playtest& playtest;
  RandomGenerator random;
};

}  // namespace

void RunMonkey(Playtest& playtest, int steps, uint64_t seed) {
  Monkey monkey(playtest, seed);
  for (int step = 1; step <= steps; ++step) {
    try {
      monkey.Act();
      // Inside the try, so that a failure to draw also names its step and seed.
      if (step % kStepsBetweenDrawings == 0) Global<Renderer>().Record();
    } catch (const std::exception& error) {
      throw PlaytestFailure(fmt::format("monkey step {} with seed {}: {}", step, seed, error.what()));
    }
  }
}

PLAYTEST_COMMAND(Monkey, "monkey STEPS", "taps and presses at random") {
  // Each call starts a new generator, so two of these commands in one script draw from the same
  // sequence.
  RunMonkey(playtest, words.Whole(), Engine::Options().seed);
}
