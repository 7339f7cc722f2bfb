#pragma once

#include <optional>
#include <string_view>

#include "platform/data/fields.h"
#include "platform/input/input_action.h"
#include "platform/scene/component.h"

/// The game's input actions, from assets/input/CharacterActions.json. One that the file lacks is null.
class InputActionCollection : public InputActionSet {
 public:
  InputActionCollection();

  /// The map "character_controller".
  struct {
    InputAction *move, *jump, *dash, *attack, *skill, *run, *crouch;
  } characterController{};

  struct {
    InputAction *Navigate, *Submit, *Cancel, *Point, *Click, *ScrollWheel, *MiddleClick, *RightClick,
        *TrackedDevicePosition, *TrackedDeviceOrientation;
  } UI{};
};

/// Tells the player's hero what keyboard, gamepad and on-screen controls are holding.
class DeviceInputHandler : public Component {
 public:
  bool GetJump() const;
  bool GetRun() const;
  bool GetDash() const;
  bool GetCrouch() const;
  bool GetAttack() const;
  bool GetActiveSkill() const;
  Vec2 GetMovement() const;

  /// While they are off, everything reads as released. What is down as they come on again is no press.
  void SetActiveInputActions(bool isActive);

  void OnCreate() override;
  void OnDestroy() override { SetActiveInputActions(false); }

 private:
  static bool IsHeld(const InputAction* action, std::string_view actionName);
  static void PrintInputWarning(std::string_view actionName);

  std::optional<InputActionCollection> inputActions;
  InputAction* moveAction = nullptr;
  InputAction* jumpAction = nullptr;
  InputAction* runAction = nullptr;
  InputAction* dashAction = nullptr;
  InputAction* crouchAction = nullptr;
  InputAction* attackAction = nullptr;
  InputAction* activeSkillAction = nullptr;
};
