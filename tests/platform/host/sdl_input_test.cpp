/*
 * Feeds SdlInput with SDL events and checks what Input, the cursor and the rumble motor make of
 * them. Gamepads are virtual joysticks of SDL, whose changes pass through its own event queue and
 * arrive by way of Pump. Fingers, mouse, keys and window changes are built by hand and given
 * straight to Handle. Presses, sticks and pointer phases are read after a Step, which publishes
 * the new frame.
 */
#include "platform/host/sdl_input.h"

#include <SDL.h>

#include "platform/device/device.h"
#include "platform/draw/screen.h"
#include "platform/host/sdl_desktop.h"
#include "platform/input/input.h"
#include "support/engine_test.h"

namespace {

/// SDL itself, with a window that nobody sees and a gamepad that is only software.
class SdlInputTest : public EngineTest {
 protected:
  SdlInputTest() {
    // Has to come before SDL_Init, and the override priority beats a driver chosen in the
    // environment.
    SDL_SetHintWithPriority(SDL_HINT_VIDEODRIVER, "dummy", SDL_HINT_OVERRIDE);
    // Without this SDL drops joystick events while no window has the focus.
    SDL_SetHint(SDL_HINT_JOYSTICK_ALLOW_BACKGROUND_EVENTS, "1");
    EXPECT_EQ(SDL_Init(SDL_INIT_VIDEO | SDL_INIT_GAMECONTROLLER), 0) << SDL_GetError();
    // Half as many points as pixels, as on a dense display.
    Screen::SetSize(1000, 500);
    // Made only now, because a window needs SDL to be running; hence the optional.
    input.emplace(SDL_CreateWindow("", 0, 0, 500, 250, 0));
  }
  ~SdlInputTest() override { SDL_Quit(); }

  // Polling also makes SDL read the virtual joysticks, so values set on them turn into events
  // here.
  void Pump() {
    for (SDL_Event event; SDL_PollEvent(&event);) input->Handle(event);
    Step();
  }

  /// Returns its device index.
  int PlugInGamepad() {
    // SDL hands userdata back as the first argument of Rumble, which is how a plain function
    // pointer reaches the fixture's field. Only the low-frequency motor is recorded.
    const SDL_VirtualJoystickDesc gamepad{.version = SDL_VIRTUAL_JOYSTICK_DESC_VERSION,
                                          .type = SDL_JOYSTICK_TYPE_GAMECONTROLLER,
                                          .naxes = SDL_CONTROLLER_AXIS_MAX,
                                          .nbuttons = SDL_CONTROLLER_BUTTON_MAX,
                                          .userdata = &rumble,
                                          .Rumble = [](void* strength, Uint16 low, Uint16) {
                                            *static_cast<int*>(strength) = low;
                                            return 0;
                                          }};
    const int index = SDL_JoystickAttachVirtualEx(&gamepad);
    // Lets SdlInput see the new device and open it. SDL_JoystickFromInstanceID finds only
    // joysticks that are open, so the tests depend on this.
    Pump();
    return index;
  }

  // The position is given as fractions of the window, with y counted from the top.
  void Touch(SDL_EventType type, SDL_FingerID finger, float x, float y) {
    input->Handle({.tfinger = {.type = type, .touchId = 1, .fingerId = finger, .x = x, .y = y}});
  }

  std::optional<SdlInput> input;
  int rumble = 0;
};

TEST_F(SdlInputTest, AGamepadSteersRumblesAndLetsGoWhenItIsUnplugged) {
  const int index = PlugInGamepad();
  SDL_Joystick* gamepad = SDL_JoystickFromInstanceID(SDL_JoystickGetDeviceInstanceID(index));
  ASSERT_NE(gamepad, nullptr);

  // About 9% of the full range of 32767, which must fall inside the dead zone.
  SDL_JoystickSetVirtualAxis(gamepad, SDL_CONTROLLER_AXIS_LEFTX, 3000);
  Pump();
  EXPECT_EQ(Input::Value(Stick::Left), Vec2(0)) << "a worn stick must not make the hero creep";

  SDL_JoystickSetVirtualAxis(gamepad, SDL_CONTROLLER_AXIS_LEFTX, 0);
  // SDL's y axis points down, so its minimum is fully up, (0, 1).
  SDL_JoystickSetVirtualAxis(gamepad, SDL_CONTROLLER_AXIS_LEFTY, SDL_JOYSTICK_AXIS_MIN);
  SDL_JoystickSetVirtualAxis(gamepad, SDL_CONTROLLER_AXIS_TRIGGERRIGHT, SDL_JOYSTICK_AXIS_MAX);
  SDL_JoystickSetVirtualButton(gamepad, SDL_CONTROLLER_BUTTON_A, SDL_PRESSED);
  SDL_JoystickSetVirtualButton(gamepad, SDL_CONTROLLER_BUTTON_START, SDL_PRESSED);
  Pump();
  EXPECT_EQ(Input::Value(Stick::Left), Vec2(0, 1));
  // The trigger is an axis to SDL but has to count as a press, and Start acts as Escape.
  for (const Control control : {Control::ButtonSouth, Control::RightTrigger, Control::Escape}) {
    EXPECT_TRUE(Input::WasPressed(control));
  }

  // Haptics go through the installed desktop, which has to find the open gamepad.
  Desktop::Install(std::make_unique<SdlDesktop>());
  Device::PlayHaptic(HapticImpact::Heavy);
  EXPECT_EQ(rumble, UINT16_MAX);

  // The test lets go of nothing first: unplugging alone must centre the stick and release the
  // button.
  SDL_JoystickDetachVirtual(index);
  Pump();
  EXPECT_EQ(Input::Value(Stick::Left), Vec2(0));
  EXPECT_FALSE(Input::IsHeld(Control::ButtonSouth));
}

TEST_F(SdlInputTest, AnIdleGamepadDoesNotDisturbTheOther) {
  SDL_Joystick* played = SDL_JoystickFromInstanceID(SDL_JoystickGetDeviceInstanceID(PlugInGamepad()));
  const int idle = PlugInGamepad();
  SDL_Joystick* other = SDL_JoystickFromInstanceID(SDL_JoystickGetDeviceInstanceID(idle));
  int losses = 0;
  Input::GamepadLost().Subscribe([&] { ++losses; });
  SDL_JoystickSetVirtualAxis(played, SDL_CONTROLLER_AXIS_LEFTX, SDL_JOYSTICK_AXIS_MAX);
  Pump();
  // The second gamepad reports a tilt of about 1.5%. It must not replace the full tilt held on the
  // first.
  SDL_JoystickSetVirtualAxis(other, SDL_CONTROLLER_AXIS_LEFTX, 500);
  Pump();
  EXPECT_EQ(Input::Value(Stick::Left), Vec2(1, 0)) << "a worn stick must not make the hero halt";

  SDL_JoystickDetachVirtual(idle);
  Pump();
  EXPECT_EQ(Input::Value(Stick::Left), Vec2(1, 0));
  EXPECT_EQ(losses, 0) << "it has switched itself off, and the fight goes on";
}

TEST_F(SdlInputTest, FingersAndTheMouseArePointersOfTheirOwnInScreenPixels) {
  Touch(SDL_FINGERDOWN, 7, 0.25f, 0.75f);
  Touch(SDL_FINGERDOWN, 8, 0.75f, 0.5f);
  // The window has 500 points for 1000 pixels. The middle of point 50 is at 50.5 * 2 = 101, and y
  // = 0 gives 500 - 0.5 * 2 = 499, since Input counts y from the bottom.
  input->Handle({.button = {.type = SDL_MOUSEBUTTONDOWN, .button = SDL_BUTTON_LEFT, .state = SDL_PRESSED, .x = 50}});
  Step();
  ASSERT_EQ(Input::Pointers().size(), 3);
  // 0.25 * 1000 and (1 - 0.75) * 500.
  EXPECT_EQ(Input::Pointers()[0].position, Vec2(250, 125));
  EXPECT_LT(glm::distance(Input::Pointers()[2].position, Vec2(101, 499)), 0.01f);

  Touch(SDL_FINGERMOTION, 7, 0.5f, 0.75f);
  Touch(SDL_FINGERUP, 8, 0.75f, 0.5f);
  Step();
  EXPECT_EQ(Input::Pointers()[0].delta, Vec2(250, 0));
  // A lifted finger is still listed in the frame in which it ends, so the mouse keeps its index.
  EXPECT_EQ(Input::Pointers()[1].phase, PointerPhase::Ended);
  EXPECT_EQ(Input::Pointers()[2].phase, PointerPhase::Held);
}

TEST_F(SdlInputTest, WhatIsHeldAsTheWindowGoesIsLetGoAndClicksNothing) {
  SDL_Joystick* gamepad = SDL_JoystickFromInstanceID(SDL_JoystickGetDeviceInstanceID(PlugInGamepad()));
  const auto tilt = [&](Sint16 value) {
    SDL_JoystickSetVirtualAxis(gamepad, SDL_CONTROLLER_AXIS_LEFTX, value);
    Pump();
    return Input::Value(Stick::Left).x;
  };
  const auto becomes = [&](SDL_WindowEventID what) {
    input->Handle({.window = {.type = SDL_WINDOWEVENT, .event = static_cast<Uint8>(what)}});
    Step();
  };
  EXPECT_EQ(tilt(SDL_JOYSTICK_AXIS_MAX), 1);
  // The left button makes a pointer, while the right one is followed as a control.
  for (const Uint8 button : {SDL_BUTTON_LEFT, SDL_BUTTON_RIGHT}) {
    input->Handle({.button = {.type = SDL_MOUSEBUTTONDOWN, .button = button, .state = SDL_PRESSED}});
  }
  Step();
  becomes(SDL_WINDOWEVENT_MINIMIZED);
  // Cancelled and not Ended, so that nothing takes it for a click.
  EXPECT_EQ(Input::Pointers()[0].phase, PointerPhase::Cancelled);
  EXPECT_TRUE(Input::WasReleased(Control::MouseRight) && !Input::MousePosition());
  becomes(SDL_WINDOWEVENT_FOCUS_LOST);
  // The event does arrive, as background events are allowed, but the stick must read 0 while the
  // focus is away.
  EXPECT_EQ(tilt(SDL_JOYSTICK_AXIS_MAX / 2), 0) << "it springs back";
  becomes(SDL_WINDOWEVENT_FOCUS_GAINED);
  // Differs from the half tilt before it, as SDL sends no event for an axis value that has not
  // changed.
  EXPECT_EQ(tilt(SDL_JOYSTICK_AXIS_MAX), 1);
}

TEST_F(SdlInputTest, AnEnterThatIsStillHeldSubmitsNothing) {
  Input::SetTextEntry(true);
  const SDL_Keysym enter{.scancode = SDL_SCANCODE_RETURN, .sym = SDLK_RETURN};
  const auto submits = [&](Uint8 repeat) {
    input->Handle({.key = {.type = SDL_KEYDOWN, .state = SDL_PRESSED, .repeat = repeat, .keysym = enter}});
    Step();
    return !Input::TextEdits().empty();
  };
  // A repeat without a press before it stands for a key held down since before the text entry
  // began. It must give no edit, while a fresh press does.
  EXPECT_FALSE(submits(1));
  EXPECT_TRUE(submits(0));
}

TEST_F(SdlInputTest, TheMouseIsGoneWhileKeysAreUsed) {
  // Both must agree: the system's cursor is visible and Input knows a position. Handle changes
  // them at once, so no Step is needed here.
  const auto isShown = [] { return SDL_ShowCursor(SDL_QUERY) == SDL_ENABLE && Input::MousePosition(); };
  input->Handle({.motion = {.type = SDL_MOUSEMOTION, .x = 50}});
  EXPECT_TRUE(isShown());
  input->Handle({.key = {.type = SDL_KEYDOWN, .state = SDL_PRESSED}});
  EXPECT_FALSE(Input::MousePosition() || isShown());
  // A wheel event carries the mouse's position, so it can bring the mouse back without any motion.
  input->Handle({.wheel = {.type = SDL_MOUSEWHEEL, .mouseX = 50}});
  EXPECT_TRUE(isShown()) << "or the list below it would not scroll";
}

}  // namespace
