#pragma once

#include <memory>
#include <string>
#include <string_view>
#include <vector>

#include "platform/core/event.h"
#include "platform/core/object.h"
#include "platform/input/control.h"
#include "platform/math/vector.h"

class Json;

/// Something the player can do, such as "jump", and the controls that do it. It starts disabled, and while it is
/// disabled it reads as released.
class InputAction : public Object {
 public:
  explicit InputAction(std::string name);

  /// Adds a key, button or stick by its path, such as "<Keyboard>/escape". Throws when there is no such control.
  void Bind(std::string_view path);
  /// Adds a key or button that pushes the action's vector in a direction.
  void Bind(std::string_view path, Vec2 direction);

  void Enable();
  void Disable();
  bool IsEnabled() const { return enabled; }

  /// The value of the control that is pushed furthest.
  float ReadFloat() const;
  /// A stick's is no longer than 1, but keys for two directions at once give a full 1 in each.
  Vec2 ReadVector() const;
  bool IsPressed() const { return ReadFloat() > kPressPoint; }

  const std::string name;
  /// A control that is already down when the action is enabled raises nothing until it is pressed again.
  Event<> pressed;
  Event<> released;

 private:
  struct Binding {
    Control control;
    Vec2 direction;
  };

  void Update();

  std::vector<Binding> bindings;
  std::vector<Stick> sticks;
  bool enabled = false;
  bool wasPressed = false;
};

/// Named maps of actions, as in assets/input/CharacterActions.json. Each owner makes a set of its own.
class InputActionSet {
 public:
  explicit InputActionSet(const Json& description);
  static InputActionSet Load(std::string_view key);

  /// By "jump" or "character_controller/jump"; null when there is none.
  InputAction* FindAction(std::string_view name) const;

  void Enable();
  void Disable();

 private:
  struct Entry {
    std::string map;
    std::shared_ptr<InputAction> action;
  };

  std::vector<Entry> entries;
};
