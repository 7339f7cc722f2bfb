/*
 * Turns SDL's events into calls of `InputFeed`. `Handle` takes one event at a time and passes it
 * by type to a handler, which works out a control, a text edit or a position in the screen's
 * pixels. Between events the class remembers which keys hold down each control, how each gamepad's
 * sticks lie, which gamepad was used last, and whether a click or a lost mouse button needs
 * special care. Losing the focus lets go of all that is held, and gaining it starts a short time
 * in which a click is swallowed.
 */
#include "platform/host/sdl_input.h"

#include <SDL.h>

#include "platform/device/device.h"
#include "platform/draw/screen.h"
#include "platform/input/input.h"

namespace {

constexpr float kStickDeadZone = 0.2f;
constexpr float kStickFullTilt = 0.92f;
constexpr int kFocusingClick = 100;  // milliseconds within which it may follow the focus that it brings

// `type_identity_t` keeps the second argument out of the deduction, so `Key` comes from the table
// alone and the argument converts to it.
template <class Key, class Value>
std::optional<Value> Lookup(const std::map<Key, Value>& table, std::type_identity_t<Key> key) {
  const auto found = table.find(key);
  return found == table.end() ? std::nullopt : std::optional(found->second);
}

// Counts on the enumerators being consecutive: two steps after `Digit1` is `Digit3`. Reordering
// `Control` would break the ranges in `ControlOfKey`.
Control After(Control first, int steps) { return static_cast<Control>(static_cast<int>(first) + steps); }

// By position, so that W, A, S and D lie together on any keyboard layout.
std::optional<Control> ControlOfKey(SDL_Scancode key) {
  static const std::map<SDL_Scancode, Control> kKeys = {
      {SDL_SCANCODE_0, Control::Digit0},        {SDL_SCANCODE_SPACE, Control::Space},
      {SDL_SCANCODE_RETURN, Control::Enter},    {SDL_SCANCODE_KP_ENTER, Control::Enter},
      {SDL_SCANCODE_ESCAPE, Control::Escape},   {SDL_SCANCODE_AC_BACK, Control::Escape},
      {SDL_SCANCODE_TAB, Control::Tab},         {SDL_SCANCODE_BACKSPACE, Control::Backspace},
      {SDL_SCANCODE_GRAVE, Control::Backquote}, {SDL_SCANCODE_LSHIFT, Control::Shift},
      {SDL_SCANCODE_RSHIFT, Control::Shift},    {SDL_SCANCODE_LCTRL, Control::Ctrl},
      {SDL_SCANCODE_RCTRL, Control::Ctrl},      {SDL_SCANCODE_LALT, Control::Alt},
      {SDL_SCANCODE_RALT, Control::Alt},        {SDL_SCANCODE_UP, Control::UpArrow},
      {SDL_SCANCODE_DOWN, Control::DownArrow},  {SDL_SCANCODE_LEFT, Control::LeftArrow},
      {SDL_SCANCODE_RIGHT, Control::RightArrow}};
  // Letters, digits and function keys run in the same order in SDL and in `Control`. Zero is the
  // exception: SDL has it after 9 and `Control` before 1, so it stands in the table.
  if (key >= SDL_SCANCODE_A && key <= SDL_SCANCODE_Z) return After(Control::A, key - SDL_SCANCODE_A);
  if (key >= SDL_SCANCODE_1 && key <= SDL_SCANCODE_9) return After(Control::Digit1, key - SDL_SCANCODE_1);
  if (key >= SDL_SCANCODE_F1 && key <= SDL_SCANCODE_F12) return After(Control::F1, key - SDL_SCANCODE_F1);
  return Lookup(kKeys, key);
}

std::optional<Control> ControlOfButton(int button) {
  static const std::map<int, Control> kButtons = {{SDL_CONTROLLER_BUTTON_A, Control::ButtonSouth},
                                                  {SDL_CONTROLLER_BUTTON_B, Control::ButtonEast},
                                                  {SDL_CONTROLLER_BUTTON_X, Control::ButtonWest},
                                                  {SDL_CONTROLLER_BUTTON_Y, Control::ButtonNorth},
                                                  {SDL_CONTROLLER_BUTTON_LEFTSHOULDER, Control::LeftShoulder},
                                                  {SDL_CONTROLLER_BUTTON_RIGHTSHOULDER, Control::RightShoulder},
                                                  {SDL_CONTROLLER_BUTTON_START, Control::Escape},  // so it pauses
                                                  {SDL_CONTROLLER_BUTTON_BACK, Control::Select},
                                                  {SDL_CONTROLLER_BUTTON_DPAD_UP, Control::DpadUp},
                                                  {SDL_CONTROLLER_BUTTON_DPAD_DOWN, Control::DpadDown},
                                                  {SDL_CONTROLLER_BUTTON_DPAD_LEFT, Control::DpadLeft},
                                                  {SDL_CONTROLLER_BUTTON_DPAD_RIGHT, Control::DpadRight}};
  return Lookup(kButtons, button);
}

// The editing keys are taken by what the layout says they are, not by position as in
// `ControlOfKey`. Ordinary characters do not come this way but as `SDL_TEXTINPUT`. A paste reads
// the clipboard at the moment of the key press.
std::optional<TextEdit> EditOfKey(const SDL_Keysym& key) {
  using enum TextEdit::Kind;
  static const std::map<SDL_Keycode, TextEdit> kEdits = {
      {SDLK_BACKSPACE, {Backspace}}, {SDLK_DELETE, {Delete}}, {SDLK_LEFT, {Left}},     {SDLK_RIGHT, {Right}},
      {SDLK_HOME, {Home}},           {SDLK_END, {End}},       {SDLK_RETURN, {Submit}}, {SDLK_KP_ENTER, {Submit}}};
  if (key.sym == SDLK_v && (key.mod & KMOD_CTRL)) return TextEdit{Insert, Device::Clipboard()};
  return Lookup(kEdits, key.sym);
}

Vec2 WithoutDeadZone(Vec2 stick) {
  const float tilt = glm::length(stick);
  // A stick at rest has length 0 and leaves here, before the division by it.
  if (tilt <= kStickDeadZone) return {};
  // Keeps the direction and stretches the rest of the range, so that the value grows from 0 at the
  // edge of the dead zone without a jump. A tilt of 0.56 gives (0.56 - 0.2) / 0.72 = 0.5, and from
  // 0.92 on it is 1, since many sticks do not reach the full circle.
  return stick / tilt * std::min(1.f, (tilt - kStickDeadZone) / (kStickFullTilt - kStickDeadZone));
}

/// What the desktop says, also of a button that SDL has not seen. Wayland does not tell.
bool IsMouseDown() { return SDL_GetGlobalMouseState(nullptr, nullptr) & SDL_BUTTON_LMASK; }

bool IsTouchpad(SDL_TouchID device) {
  const SDL_TouchDeviceType type = SDL_GetTouchDeviceType(device);
  return type == SDL_TOUCH_DEVICE_INDIRECT_ABSOLUTE || type == SDL_TOUCH_DEVICE_INDIRECT_RELATIVE;
}

}  // namespace

bool SdlInput::HasTouchScreen() {
  for (int i = 0; i < SDL_GetNumTouchDevices(); ++i) {
    if (!IsTouchpad(SDL_GetTouchDevice(i))) return true;
  }
  return false;
}

void SdlInput::Handle(const SDL_Event& event) {
  switch (event.type) {
    case SDL_KEYDOWN:
      HideMouse();
      [[fallthrough]];
    case SDL_KEYUP:
      return OnKey(event);
    case SDL_TEXTINPUT:
      return InputFeed::Edit({.text = event.text.text});
    case SDL_MOUSEMOTION:
      ShowMouse(event.motion.x, event.motion.y);
      // The press that SDL missed is made up for as soon as the mouse moves with its button down.
      if (missesPress && IsMouseDown()) PressMouse(event.motion.x, event.motion.y);
      return;
    case SDL_MOUSEBUTTONDOWN:
    case SDL_MOUSEBUTTONUP:
      return OnMouseButton(event);
    case SDL_MOUSEWHEEL:
      ShowMouse(event.wheel.mouseX, event.wheel.mouseY);
      return InputFeed::Wheel({event.wheel.preciseX, event.wheel.preciseY});
    case SDL_FINGERDOWN:
    case SDL_FINGERMOTION:
    case SDL_FINGERUP:
      return OnFinger(event);
    case SDL_CONTROLLERDEVICEADDED:
      // Here `which` is an index in SDL's list of devices, but in the other gamepad events it is
      // the instance's id. Without being opened, a gamepad sends no button or axis events.
      SDL_GameControllerOpen(event.cdevice.which);
      return;
    case SDL_CONTROLLERDEVICEREMOVED:
      return OnGamepadRemoved(event.cdevice.which);
    case SDL_CONTROLLERBUTTONDOWN:
      gamepadInUse = event.cbutton.which;
      HideMouse();
      [[fallthrough]];
    case SDL_CONTROLLERBUTTONUP:
      if (const auto control = ControlOfButton(event.cbutton.button))
        InputFeed::SetControl(*control, event.cbutton.state);
      return;
    case SDL_CONTROLLERAXISMOTION:
      return OnAxis(event.caxis.which, event.caxis.axis, static_cast<float>(event.caxis.value) / SDL_JOYSTICK_AXIS_MAX);
    case SDL_WINDOWEVENT:
      return OnWindow(event.window.event);
  }
}

void SdlInput::OnWindow(int what) {
  switch (what) {
    case SDL_WINDOWEVENT_LEAVE:
      return InputFeed::MouseLeft();
    case SDL_WINDOWEVENT_FOCUS_LOST:
      // Stays in force until the focus is back. Falling through releases everything, because the
      // key that goes up in another window is not reported to this one.
      behindUntil = kBehind;
      [[fallthrough]];
    case SDL_WINDOWEVENT_MINIMIZED:
      keysDown.clear();
      return InputFeed::ReleaseAll();
    case SDL_WINDOWEVENT_FOCUS_GAINED:
      // Focus gained at 5000 ms means that a press before 5100 ms is taken for the click that
      // brought it.
      behindUntil = SDL_GetTicks64() + kFocusingClick;
      [[fallthrough]];
    case SDL_WINDOWEVENT_ENTER:
      // If SDL believes the button is down while the desktop says it is up, SDL has missed the
      // release and will not report the next press.
      missesPress = (SDL_GetMouseState(nullptr, nullptr) & SDL_BUTTON_LMASK) && !IsMouseDown();
      return;
  }
}

// The first press after the focus changes uses up `behindUntil`, so a second click counts even
// within the time limit. The release of a swallowed press is still passed on, but does nothing, as
// no pointer with that id has begun.
void SdlInput::OnMouseButton(const SDL_Event& event) {
  const int x = event.button.x;
  const int y = event.button.y;
  const bool isDown = event.button.state == SDL_PRESSED;
  // Whoever clicks on a window behind others means no button in it.
  if (isDown && SDL_GetTicks64() < std::exchange(behindUntil, 0)) return;
  ShowMouse(x, y);
  if (event.button.button == SDL_BUTTON_RIGHT) InputFeed::SetControl(Control::MouseRight, isDown);
  if (event.button.button != SDL_BUTTON_LEFT) return;
  // When SDL reports just the release, the press is fed first, so that the click is whole.
  // `InputState` then spreads the two over separate frames.
  if (isDown || missesPress) PressMouse(x, y);
  if (!isDown) InputFeed::PointerUp(Pointer::kMouse, MousePosition(x, y));
}

void SdlInput::PressMouse(int x, int y) {
  // Cleared at once, or each further motion with the button held would press again.
  missesPress = false;
  InputFeed::PointerDown(Pointer::kMouse, MousePosition(x, y));
}

void SdlInput::ShowMouse(int x, int y) {
  SDL_ShowCursor(SDL_ENABLE);
  InputFeed::PointerMove(Pointer::kMouse, MousePosition(x, y));
}

void SdlInput::HideMouse() {
  SDL_ShowCursor(SDL_DISABLE);
  InputFeed::MouseLeft();
}

void SdlInput::OnKey(const SDL_Event& event) {
  const SDL_Keysym& key = event.key.keysym;
  const bool down = event.key.state == SDL_PRESSED;
  // Edits accept key repeats, so a held Backspace goes on deleting. The controls below do not.
  if (down && Input::IsTextEntry()) {
    const auto edit = EditOfKey(key);
    // Enter may still be held from the button that opened the field's window.
    const bool isStray = event.key.repeat && edit && edit->kind == TextEdit::Kind::Submit;
    if (edit && !isStray) InputFeed::Edit(*edit);
  }
  const auto control = ControlOfKey(key.scancode);
  if (!control || event.key.repeat) return;
  // With both Shift keys held the set has two entries. Letting go of one leaves the other, and
  // `Control::Shift` stays held until the set is empty.
  std::set<int>& keys = keysDown[*control];
  if (down) {
    keys.insert(key.scancode);
  } else {
    keys.erase(key.scancode);
  }
  InputFeed::SetControl(*control, keys.empty() ? 0 : 1);
}

void SdlInput::OnFinger(const SDL_Event& event) {
  if (IsTouchpad(event.tfinger.touchId)) return;  // It moves the mouse.
  const auto feed = event.type == SDL_FINGERDOWN ? InputFeed::PointerDown
                    : event.type == SDL_FINGERUP ? InputFeed::PointerUp
                                                 : InputFeed::PointerMove;
  // The mask keeps the id from being negative, since `InputFeed::PointerDown` takes ids from 0 up
  // for touches. SDL gives the position as a fraction measured from the top, while the game's y
  // grows upwards: a y of 0.25 lands at three quarters of the height.
  feed(static_cast<int>(event.tfinger.fingerId & INT32_MAX),
       Vec2(event.tfinger.x, 1 - event.tfinger.y) * Screen::Size());
}

void SdlInput::OnAxis(int gamepad, int axis, float value) {
  // The first event of a gamepad makes its entry here, with both sticks centred. An axis event
  // carries one coordinate, so the other has to be remembered.
  auto& [left, right] = sticks[gamepad];
  switch (axis) {
    case SDL_CONTROLLER_AXIS_TRIGGERLEFT:
      return InputFeed::SetControl(Control::LeftTrigger, value);
    case SDL_CONTROLLER_AXIS_TRIGGERRIGHT:
      return InputFeed::SetControl(Control::RightTrigger, value);
    case SDL_CONTROLLER_AXIS_LEFTX:
      left.x = value;
      break;
    case SDL_CONTROLLER_AXIS_LEFTY:
      // SDL's stick axes grow downwards, the game's upwards.
      left.y = -value;
      break;
    case SDL_CONTROLLER_AXIS_RIGHTX:
      right.x = value;
      break;
    case SDL_CONTROLLER_AXIS_RIGHTY:
      right.y = -value;
      break;
  }
  // Tested behind the dead zone, so that a worn stick that never quite centres does not keep
  // hiding the mouse.
  if (WithoutDeadZone(left) != Vec2(0)) {
    gamepadInUse = gamepad;
    HideMouse();
  }
  FeedSticks();
}

void SdlInput::OnGamepadRemoved(int gamepad) {
  SDL_GameControllerClose(SDL_GameControllerFromInstanceID(gamepad));
  sticks.erase(gamepad);
  // Unplugging a gamepad that lies idle must not release what is held on the one in use.
  if (gamepad == gamepadInUse) InputFeed::GamepadRemoved();
  // Comes after the erasing, so that the last tilt of the removed gamepad no longer counts.
  FeedSticks();
}

void SdlInput::FeedSticks() const {
  std::array<Vec2, 2> farthest{};
  // Each side is chosen by itself: the left stick may come from one gamepad and the right from
  // another. With tilts of 0.1 and 0.8 the second wins.
  for (const auto& [gamepad, pair] : sticks) {
    for (size_t i = 0; i < pair.size(); ++i) {
      if (glm::length(pair[i]) > glm::length(farthest[i])) farthest[i] = pair[i];
    }
  }
  if (behindUntil == kBehind) farthest = {};  // One that was let go of still springs back.
  InputFeed::SetStick(Stick::Left, WithoutDeadZone(farthest[0]));
  InputFeed::SetStick(Stick::Right, WithoutDeadZone(farthest[1]));
}

// The mouse is reported in the window's points, which on a dense display are larger than its pixels.
Vec2 SdlInput::MousePosition(int x, int y) const {
  // Half a point is added to aim at the middle of a point, and y is turned to grow upwards. In a
  // window 720 points high, y = 0 is 719.5 from the bottom; on a screen of 1440 pixels that
  // becomes 1439.
  int width = 1;
  int height = 1;
  SDL_GetWindowSize(window, &width, &height);
  return Vec2(x + 0.5f, height - y - 0.5f) / Vec2(width, height) * Screen::Size();
}
