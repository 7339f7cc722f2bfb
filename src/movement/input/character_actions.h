#pragma once

#include <string>
#include <vector>

#include "platform/data/fields.h"
#include "platform/math/vector.h"

class DeviceInputHandler;

/// One button of a hero. Its edges are latched until `Reset`, so that a tap between two physics steps is not lost.
struct BoolAction {
  void Initialize();
  /// Consumes the latched press and release.
  void Reset() { Started = Canceled = false; }
  void Update(float dt);

  bool value = false;
  bool Started = false;
  bool Canceled = false;
  float StartedElapsedTime = 0;  // infinite until the first press
  int Presses = 0;               // so far
  float PressAge = 0;            // of the last one, since the end of the frame that saw it
  int PressedIn = 0;             // the update that saw it
  float CanceledElapsedTime = 0;
  float ActiveTime = 0;
  float InactiveTime = 0;
  float LastActiveTime = 0;
  float LastInactiveTime = 0;
  bool previousValue = false;
  bool previousStarted = false;
  bool previousCanceled = false;
  FIELDS(BoolAction, value)
};

/// An analogue button.
struct FloatAction {
  void Reset() { value = 0; }

  float value = 0;
};

/// A stick, or the keys in its place. Held down past the threshold it means "drop", and no longer "walk".
struct Vector2Action {
  static constexpr float downThreshold = -0.9f;

  bool Detected() const { return value.x != 0 && value.y >= downThreshold; }
  bool Right() const { return value.x > 0; }
  bool Left() const { return value.x < 0; }
  bool Up() const { return value.y > 0; }
  bool Down() const { return value.y < downThreshold || wasDown; }
  void Reset() { *this = {}; }

  Vec2 value{0};
  bool wasDown = false;  // when the hero was not free to drop
  FIELDS(Vector2Action, value)
};

/// All that a player, or the AI in his place, is asking a hero to do. The movement states read nothing else.
///
/// A press is spent by the move that it starts, and all older ones with it. Until then it lasts for one physics step in
/// which the hero is free to answer it, or, if it is an attack, for a moment longer.
struct CharacterActions {
  static constexpr char jumpName[] = "jump";
  static constexpr char runName[] = "run";
  static constexpr char dashName[] = "dash";
  static constexpr char crouchName[] = "crouch";
  static constexpr char attackName[] = "attack";
  static constexpr char movementName[] = "move";
  static constexpr char activeSkillName[] = "skill";

  void InitializeActions();
  /// Consumes every latched edge, and centres the stick.
  void Reset();
  /// The hero never answers what has been pressed so far.
  void Forget();
  /// What is down by now was pressed for something else, and is no press for the hero once that has gone.
  void IgnoreHeld();
  /// Spends the press of `jump` or `dash` that has started a move, and what was pressed before it.
  void Spend(const BoolAction& press);
  /// The hero was not free to answer a press in this physics step, so it waits for the next.
  void Defer() { isDeferred = true; }
  /// An attack that was pressed after a jump which is still to come has all its time left.
  void HoldAttack() { attack.PressAge = 0; }
  /// What a physics step has not answered is over, unless it may still follow.
  void ResetAfterStep();
  /// Setting the values takes what is held now, and leaves latches and times alone.
  void SetValues(const DeviceInputHandler& inputHandler);
  void SetValues(const CharacterActions& characterActions);
  void Update(float dt);

  void SetJump(bool value) { jump.value = value; }
  void SetRun(bool value) { run.value = value; }
  void SetDash(bool value) { dash.value = value; }
  void SetCrouch(bool value) { crouch.value = value; }
  void SetAttack(bool value) { attack.value = value; }
  void SetActiveSkill(bool value) { activeSkill.value = value; }
  void SetMovement(Vec2 value) { movement.value = value; }

  BoolAction jump;
  BoolAction run;
  BoolAction dash;
  BoolAction crouch;
  BoolAction attack;
  BoolAction activeSkill;
  Vector2Action movement;
  FIELDS(CharacterActions, jump, run, dash, crouch, attack, activeSkill, movement)

 private:
  bool isDeferred = false;
  int updates = 0;
};

/// The names of a character's actions, by kind.
struct CharacterActionsAsset {
  std::vector<std::string> boolActions;
  std::vector<std::string> floatActions;
  std::vector<std::string> vector2Actions;
  FIELDS(CharacterActionsAsset, boolActions, floatActions, vector2Actions)
};
