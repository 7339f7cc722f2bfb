#pragma once

#include <limits>

#include "movement/input/character_actions.h"
#include "platform/scene/component.h"

/// Owns a hero's `CharacterActions`. It fills them from the devices, or leaves that to the AI, and keeps each press
/// latched until a physics step has seen it.
class CharacterBrain : public Component {
 public:
  static constexpr int kExecutionOrder = std::numeric_limits<int>::min();

  bool IsAI() const { return isAI; }
  void SetBrainType(bool isAI);
  void SetAIBehaviour() { characterActions.Reset(); }
  /// Replaces latches and times too.
  void SetAction(const CharacterActions& actions) { characterActions = actions; }

  void UpdateBrainValues(float dt) { isAI ? UpdateAIBrainValues(dt) : UpdateHumanBrainValues(dt); }
  void UpdateHumanBrainValues(float dt);
  void UpdateAIBrainValues(float dt) { characterActions.Update(dt); }

  void OnBind() override;
  void OnEnable() override { characterActions.InitializeActions(); }
  void OnStart() override { characterActions.InitializeActions(); }
  void OnPhysicsStep() override;
  void OnFrame() override;
  void OnDisable() override { characterActions.Reset(); }

  /// The AI writes here. The stick is centred after every physics step, so it must be set each frame.
  CharacterActions characterActions;
  Ref<DeviceInputHandler> inputHandler;

 private:
  bool isAI = false;
  FIELDS(CharacterBrain, isAI, inputHandler)

  bool firstUpdateFlag = false;  // a physics step has seen the latches
};
