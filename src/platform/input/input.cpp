/*
 * Collects what the devices report at any moment and gives the game a steady picture for each
 * frame. `InputFeed` writes to the shared `InputState`, mostly into queues; `Update` takes from
 * them once in the input phase, and `Input` reads the result. Buttons and pointers change step by
 * step, so that a press and release between two frames are both seen. Sticks and the mouse's
 * position skip the queues and apply at once. Device buttons advance before the pointers, and
 * buttons on the screen after them.
 */
#include "platform/input/input.h"

#include "platform/core/frame_loop.h"
#include "platform/core/global.h"
#include "platform/core/object.h"

namespace {

/// One button of one device, with the changes that later frames have yet to see.
class QueuedButton {
 public:
  float value = 0;

  // Values on the same side of the press point are merged while one is waiting: 0.2 and then 0.4
  // leave just 0.4. A value that crosses it gets its own entry, so that no press is lost.
  void Push(float next) {
    const float last = pending.empty() ? value : pending.back();
    const bool sameSide = (last > kPressPoint) == (next > kPressPoint);
    if (sameSide && !pending.empty()) {
      pending.back() = next;
    } else if (next != last) {
      pending.push_back(next);
    }
  }

  void BeginFrame() { flipped = false; }

  // Lets the value cross the press point at most once a frame. With 1 and 0 waiting on a released
  // button, this frame takes the 1 and stops at the 0, which the next frame takes.
  void Advance() {
    while (!pending.empty()) {
      const bool flips = (pending.front() > kPressPoint) != (value > kPressPoint);
      if (flips && std::exchange(flipped, true)) return;
      value = pending.front();
      pending.erase(pending.begin());
    }
  }

 private:
  std::vector<float> pending;
  bool flipped = false;
};

struct ControlState {
  QueuedButton device;
  QueuedButton onScreen;
  bool wasHeld = false;

  // The larger one wins, so releasing the key does not end a press of the same control on the
  // screen.
  float Value() const { return std::max(device.value, onScreen.value); }
  bool IsHeld() const { return Value() > kPressPoint; }
};

struct StickState {
  Vec2 device;
  Vec2 onScreen;
};

struct PointerChange {
  int id;
  PointerPhase phase;
  Vec2 position;
};

class InputState : public Object {
 public:
  InputState() { FrameLoop::On(Phase::Input).Subscribe(this, &InputState::Update); }

  ControlState& operator[](Control control) { return controls.at(static_cast<size_t>(control)); }
  StickState& operator[](Stick stick) { return sticks.at(static_cast<size_t>(stick)); }

  std::array<ControlState, kControlCount> controls;
  std::array<StickState, 2> sticks;
  std::vector<Pointer> pointers;
  std::vector<PointerChange> pointerChanges;
  std::optional<Vec2> mouse;
  Vec2 wheel;
  Vec2 pendingWheel;
  std::vector<TextEdit> edits;
  std::vector<TextEdit> pendingEdits;
  bool textEntry = false;
  InputDevice device = InputDevice::Touch;
  InputDevice nextDevice = InputDevice::Touch;
  bool gamepadRemoved = false;
  Event<> deviceChanged;
  Event<> gamepadLost;
  Event<> pointersUpdated;
  Event<> controlsUpdated;
  Event<Vec2> fingerDown;

 private:
  void Update() {
    // Emptying the queues here means that what arrives later in the frame waits for the next one.
    wheel = std::exchange(pendingWheel, {});
    edits = std::exchange(pendingEdits, {});
    if (std::exchange(device, nextDevice) != nextDevice) deviceChanged();
    // A player who has meanwhile moved on to another device is not told of the loss.
    if (std::exchange(gamepadRemoved, false) && device == InputDevice::Gamepad) gamepadLost();
    for (ControlState& control : controls) {
      // Has to be noted before either button advances, because `WasPressed` and `WasReleased`
      // compare it with the new value.
      control.wasHeld = control.IsHeld();
      control.device.BeginFrame();
      control.onScreen.BeginFrame();
      control.device.Advance();
    }
    UpdatePointers();
    for (const Pointer& pointer : pointers) {
      if (pointer.phase == PointerPhase::Began) fingerDown(pointer.position);
    }
    pointersUpdated();
    // Kept until after the event above, so that a listener can turn a touch into
    // `SetVirtualButton` and have it count in this same frame.
    for (ControlState& control : controls) control.onScreen.Advance();
    controlsUpdated();
  }

  void UpdatePointers() {
    // An ended pointer stays in the list for one frame, in which the game can see that it ended.
    std::erase_if(pointers, [](const Pointer& pointer) { return pointer.phase >= PointerPhase::Ended; });
    for (Pointer& pointer : pointers) {
      pointer.phase = PointerPhase::Held;
      pointer.delta = {};
    }
    // The queue is emptied first, so that changes put back in the loop wait for the next frame in
    // their old order. Down, move and up within one frame give a pointer that begins now, then
    // moves and ends in the next.
    for (const PointerChange& change : std::exchange(pointerChanges, {})) {
      const auto pointer = std::ranges::find(pointers, change.id, &Pointer::id);
      if (pointer == pointers.end()) {
        // Without a press there is no pointer, so the moves of a mouse with no button down are
        // dropped here.
        if (change.phase == PointerPhase::Began) {
          pointers.push_back({.id = change.id, .position = change.position, .startPosition = change.position});
        }
      } else if (pointer->phase != PointerPhase::Held) {
        pointerChanges.push_back(change);  // It has begun or ended in this frame already.
      } else if (change.phase == PointerPhase::Cancelled) {
        pointer->phase = PointerPhase::Cancelled;
      } else {
        // Several moves in a frame add up: from x = 10 to 14 and then 20 gives a delta of 10.
        pointer->delta += change.position - pointer->position;
        pointer->position = change.position;
        if (change.phase == PointerPhase::Ended) pointer->phase = PointerPhase::Ended;
      }
    }
  }
};

InputState& State() { return Global<InputState>(); }

void QueuePointer(int id, PointerPhase phase, Vec2 position) {
  if (id == Pointer::kMouse) State().mouse = position;
  State().pointerChanges.push_back({id, phase, position});
}

}  // namespace

namespace Input {

float Value(Control control) { return State()[control].Value(); }
bool IsHeld(Control control) { return State()[control].IsHeld(); }
bool WasPressed(Control control) { return IsHeld(control) && !State()[control].wasHeld; }
bool WasReleased(Control control) { return !IsHeld(control) && State()[control].wasHeld; }

// The stick that is tilted further counts, and the one on the screen if both are equal.
Vec2 Value(Stick stick) {
  const auto& [device, onScreen] = State()[stick];
  return glm::length(device) > glm::length(onScreen) ? device : onScreen;
}

std::span<const Pointer> Pointers() { return State().pointers; }
std::optional<Vec2> MousePosition() { return State().mouse; }
Vec2 Wheel() { return State().wheel; }
std::span<const TextEdit> TextEdits() { return State().edits; }

InputDevice Device() { return State().device; }
Event<>& DeviceChanged() { return State().deviceChanged; }
Event<>& GamepadLost() { return State().gamepadLost; }

void SetTextEntry(bool active) { State().textEntry = active; }
bool IsTextEntry() { return State().textEntry; }

Event<>& PointersUpdated() { return State().pointersUpdated; }
Event<>& ControlsUpdated() { return State().controlsUpdated; }
Event<Vec2>& FingerDown() { return State().fingerDown; }

}  // namespace Input

namespace InputFeed {

void SetControl(Control control, float value) {
  // While text is entered, keys count as released, so typing does not steer the game. Escape still
  // works as a control.
  const bool typed = State().textEntry && IsKeyboardKey(control) && control != Control::Escape;
  State()[control].device.Push(typed ? 0 : value);
  // Every device has a back key.
  if (value <= kPressPoint || control == Control::MouseRight || control == Control::Escape) return;
  SetDevice(IsKeyboardKey(control) ? InputDevice::Keyboard : InputDevice::Gamepad);
}

void SetDevice(InputDevice device) { State().nextDevice = device; }

void SetStick(Stick stick, Vec2 value) {
  State()[stick].device = value;
  if (glm::length(value) > kPressPoint) SetDevice(InputDevice::Gamepad);
}

void SetVirtualButton(Control control, bool held) { State()[control].onScreen.Push(held ? 1 : 0); }
void SetVirtualStick(Stick stick, Vec2 value) { State()[stick].onScreen = value; }

void PointerDown(int id, Vec2 position) {
  QueuePointer(id, PointerPhase::Began, position);
  // A negative id leaves the device unchanged.
  if (id >= 0) SetDevice(InputDevice::Touch);
}

void PointerMove(int id, Vec2 position) { QueuePointer(id, PointerPhase::Held, position); }
void PointerUp(int id, Vec2 position) { QueuePointer(id, PointerPhase::Ended, position); }
void MouseLeft() { State().mouse.reset(); }
void Wheel(Vec2 notches) { State().pendingWheel += notches; }
void Edit(TextEdit edit) { State().pendingEdits.push_back(std::move(edit)); }

void GamepadRemoved() {
  ReleaseAll();
  State().gamepadRemoved = true;
}

// Lets go of what real devices hold; buttons and sticks on the screen are left alone. Button
// releases go through the queue, so a press still waiting there is seen first.
void ReleaseAll() {
  InputState& state = State();
  for (ControlState& control : state.controls) control.device.Push(0);
  for (StickState& stick : state.sticks) stick.device = {};
  // Pointers whose press is still queued have to be cancelled too, or they would begin later and
  // stay held. The set gives each id one cancellation, even if it has several changes waiting.
  std::set<int> ids;
  for (const Pointer& pointer : state.pointers) ids.insert(pointer.id);
  for (const PointerChange& change : state.pointerChanges) ids.insert(change.id);
  for (int id : ids) state.pointerChanges.push_back({id, PointerPhase::Cancelled});
  MouseLeft();  // so that its right button clicks on nothing
}

}  // namespace InputFeed
