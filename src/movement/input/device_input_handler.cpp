/*
 * Binds the actions of the preset and answers what is held at the moment of the call. OnCreate
 * builds the collection and looks up its actions; the getters read through those pointers, and a
 * missing action reads as released or as no movement. When input is switched back on, the hero's
 * brain is filled from here and told to ignore what is already down.
 */
#include "movement/input/device_input_handler.h"

#include "movement/input/character_brain.h"
#include "platform/core/log.h"

REGISTER_COMPONENT(DeviceInputHandler)

InputActionCollection::InputActionCollection() : InputActionSet(Load("input/CharacterActions")) {
  const auto hero = [this](std::string name) { return FindAction("character_controller/" + name); };
  // Filled by position, so this list has to follow the order in which the struct declares its
  // members; two swapped names would still compile.
  characterController = {hero("move"),  hero("jump"), hero("dash"),  hero("attack"),
                         hero("skill"), hero("run"),  hero("crouch")};
  const auto ui = [this](std::string name) { return FindAction("UI/" + name); };
  UI = {ui("Navigate"),
        ui("Submit"),
        ui("Cancel"),
        ui("Point"),
        ui("Click"),
        ui("ScrollWheel"),
        ui("MiddleClick"),
        ui("RightClick"),
        ui("TrackedDevicePosition"),
        ui("TrackedDeviceOrientation")};
}

void DeviceInputHandler::OnCreate() {
  // The collection must exist before the lookups below, which go through it.
  inputActions.emplace().Enable();
  moveAction = inputActions->FindAction(CharacterActions::movementName);
  jumpAction = inputActions->FindAction(CharacterActions::jumpName);
  runAction = inputActions->FindAction(CharacterActions::runName);
  dashAction = inputActions->FindAction(CharacterActions::dashName);
  crouchAction = inputActions->FindAction(CharacterActions::crouchName);
  attackAction = inputActions->FindAction(CharacterActions::attackName);
  activeSkillAction = inputActions->FindAction(CharacterActions::activeSkillName);
}

bool DeviceInputHandler::GetJump() const { return IsHeld(jumpAction, CharacterActions::jumpName); }
bool DeviceInputHandler::GetRun() const { return IsHeld(runAction, CharacterActions::runName); }
bool DeviceInputHandler::GetDash() const { return IsHeld(dashAction, CharacterActions::dashName); }
bool DeviceInputHandler::GetCrouch() const { return IsHeld(crouchAction, CharacterActions::crouchName); }
bool DeviceInputHandler::GetAttack() const { return IsHeld(attackAction, CharacterActions::attackName); }
bool DeviceInputHandler::GetActiveSkill() const { return IsHeld(activeSkillAction, CharacterActions::activeSkillName); }

Vec2 DeviceInputHandler::GetMovement() const {
  if (moveAction) return moveAction->ReadVector();
  PrintInputWarning(CharacterActions::movementName);
  return Vec2(0);
}

void DeviceInputHandler::SetActiveInputActions(bool isActive) {
  // OnDestroy comes here too, and the collection is empty if OnCreate never ran.
  if (!inputActions) return;
  if (!isActive) return inputActions->Disable();
  inputActions->Enable();
  if (const Ref<CharacterBrain> brain = GetComponent<CharacterBrain>()) {
    // The order matters: the actions must be enabled to read as held, and SetValues has to see a
    // held button before IgnoreHeld can discount it.
    brain->characterActions.SetValues(*this);
    brain->characterActions.IgnoreHeld();
  }
}

bool DeviceInputHandler::IsHeld(const InputAction* action, std::string_view actionName) {
  // Nothing remembers the warning, so a missing action logs one at every query.
  if (!action) PrintInputWarning(actionName);
  return action && action->IsPressed();
}

void DeviceInputHandler::PrintInputWarning(std::string_view actionName) {
  Log::Warning(
      "{} action not found! Please make sure this action is included in your input settings. "
      "The game's own preset is assets/input/CharacterActions.json.",
      actionName);
}
