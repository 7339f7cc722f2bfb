/*
 * Turns the values of controls into named actions that can be read or listened to. A set is built
 * from JSON, which binds each action to controls and sticks by path. After that every action hears
 * `ControlsUpdated` once a frame, compares `IsPressed` with the state it remembers, and raises
 * `pressed` or `released` when they differ. Reads go to `Input` each time, and a disabled action
 * reads as zero.
 */
#include "platform/input/input_action.h"

#include "platform/assets/asset_check.h"
#include "platform/assets/asset_fault.h"
#include "platform/assets/assets.h"
#include "platform/data/json.h"
#include "platform/input/input.h"

namespace {

// Each direction holds a list of paths, all bound with the same unit vector.
void BindDirections(InputAction& action, const Json& directions) {
  static const std::map<std::string, Vec2> kDirections = {
      {"up", {0, 1}}, {"down", {0, -1}}, {"left", {-1, 0}}, {"right", {1, 0}}};
  for (const auto& [name, paths] : directions.Members()) {
    if (!kDirections.contains(name)) throw JsonError(fmt::format("\"{}\" is not a direction", name));
    for (const Json& path : paths.Items()) action.Bind(path.AsString(), kDirections.at(name));
  }
}

}  // namespace

InputAction::InputAction(std::string name) : name(std::move(name)) {
  Input::ControlsUpdated().Subscribe(this, &InputAction::Update);
}

void InputAction::Bind(std::string_view path) {
  if (const auto stick = ParseStick(path)) return sticks.push_back(*stick);
  // With a zero direction the control counts for `ReadFloat` and `IsPressed` but never moves
  // `ReadVector`.
  Bind(path, {});
}

void InputAction::Bind(std::string_view path, Vec2 direction) {
  const auto control = ParseControl(path);
  if (!control) throw std::invalid_argument(fmt::format("There is no control \"{}\" for action \"{}\"", path, name));
  bindings.push_back({*control, direction});
}

void InputAction::Enable() {
  // Taking over the present state means that a key already down is no change at the next `Update`,
  // though letting go of it still raises `released`. Enabling twice changes nothing.
  if (!std::exchange(enabled, true)) wasPressed = IsPressed();
}

void InputAction::Disable() {
  // Must come before `Update`, which then reads zero and raises `released` if the action was
  // pressed.
  enabled = false;
  Update();
}

float InputAction::ReadFloat() const {
  if (!enabled) return 0;
  float value = 0;
  for (const Binding& binding : bindings) value = std::max(value, Input::Value(binding.control));
  for (Stick stick : sticks) value = std::max(value, glm::length(Input::Value(stick)));
  return value;
}

Vec2 InputAction::ReadVector() const {
  if (!enabled) return {};
  // Two keys for one direction count once, so that they do not outweigh the opposite key.
  Vec2 positive;
  Vec2 negative;
  for (const Binding& binding : bindings) {
    if (!Input::IsHeld(binding.control)) continue;
    positive = glm::max(positive, binding.direction);
    negative = glm::min(negative, binding.direction);
  }
  // With two up keys and one down key held this is (0, 1) + (0, -1), so zero; a plain sum of all
  // three would leave (0, 1).
  Vec2 value = positive + negative;
  for (Stick stick : sticks) {
    const Vec2 tilt = Input::Value(stick);
    if (glm::length(tilt) > glm::length(value)) value = glm::length(tilt) > 1 ? glm::normalize(tilt) : tilt;
  }
  return value;
}

void InputAction::Update() {
  if (IsPressed() == wasPressed) return;
  // Flipped before the event goes out, so a handler that disables the action finds it pressed and
  // gets `released` at once.
  wasPressed = !wasPressed;
  (wasPressed ? pressed : released)();
}

InputActionSet::InputActionSet(const Json& description) {
  for (const auto& [map, actions] : description.Members()) {
    for (const auto& [name, bindings] : actions.Members()) {
      InputAction& action = *entries.emplace_back(map, std::make_shared<InputAction>(name)).action;
      try {
        for (const Json& binding : bindings.Items()) {
          binding.IsObject() ? BindDirections(action, binding) : action.Bind(binding.AsString());
        }
      } catch (JsonError& error) {
        error.InMember(map + "." + name);
        throw;
      }
    }
  }
}

InputActionSet InputActionSet::Load(std::string_view key) {
  const Json& description = Assets::LoadJson(key);
  return InAsset(key, "", [&] { return InputActionSet(description); });
}

// A bare name that occurs in two maps finds the earlier entry; the map's name in front tells them
// apart.
InputAction* InputActionSet::FindAction(std::string_view name) const {
  for (const auto& [map, action] : entries) {
    if (name == action->name || name == map + "/" + action->name) return action.get();
  }
  return nullptr;
}

void InputActionSet::Enable() {
  for (const Entry& entry : entries) entry.action->Enable();
}

void InputActionSet::Disable() {
  for (const Entry& entry : entries) entry.action->Disable();
}

ASSET_CHECK(InputActions) { check.Each("input", InputActionSet::Load); }
