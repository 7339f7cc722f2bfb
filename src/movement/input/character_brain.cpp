/*
 * Refreshes the actions in every physics step and every frame, and clears what a step has seen in
 * the first frame after it.
 */
#include "movement/input/character_brain.h"

#include "movement/input/device_input_handler.h"
#include "platform/core/clock.h"

REGISTER_COMPONENT(CharacterBrain)

void CharacterBrain::OnBind() {
  if (!inputHandler) inputHandler = GetComponent<DeviceInputHandler>();
}

void CharacterBrain::SetBrainType(bool isAI) {
  characterActions.Reset();
  this->isAI = isAI;
}

void CharacterBrain::UpdateHumanBrainValues(float dt) {
  characterActions.SetValues(*inputHandler);
  characterActions.Update(dt);
}

void CharacterBrain::OnPhysicsStep() {
  UpdateBrainValues(0);
  firstUpdateFlag = true;
}

void CharacterBrain::OnFrame() {
  // Several steps before one frame lead to one reset, and a frame with no step before it keeps its
  // latches.
  if (std::exchange(firstUpdateFlag, false)) {
    characterActions.ResetAfterStep();
    if (isAI) characterActions.attack.Reset();  // It attacks again by itself.
  }
  UpdateBrainValues(Clock::DeltaTime());
}
