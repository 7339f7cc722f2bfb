/*
 * Turns held buttons into latched presses that a physics step can answer. `SetValues` stores what
 * is down, `Update` compares it with the last update to latch the edges, and `ResetAfterStep`
 * drops what the step left over. A button that goes down and up between two updates leaves no
 * trace. `PressAge` and `PressedIn` outlive the latches, so that `Spend` can tell which press came
 * first.
 */
#include "movement/input/character_actions.h"

#include "movement/input/device_input_handler.h"
#include "platform/core/clock.h"
#include "platform/math/scalar.h"

REGISTER_TYPE(CharacterActionsAsset)

namespace {

constexpr BoolAction CharacterActions::* kButtons[] = {&CharacterActions::jump,   &CharacterActions::run,
                                                       &CharacterActions::dash,   &CharacterActions::crouch,
                                                       &CharacterActions::attack, &CharacterActions::activeSkill};
constexpr float kAttackPatience = 0.2f;  // as long as a blow staggers him
constexpr float kTogether = 0.03f;       // an attack pressed so shortly before a move belongs to it, and follows

}  // namespace

void BoolAction::Initialize() {
  value = previousValue = previousStarted = previousCanceled = false;
  // With infinite times, a button that was never pressed looks like one pressed too long ago to
  // matter.
  StartedElapsedTime = CanceledElapsedTime = PressAge = Math::kInfinity;
}

void BoolAction::Update(float dt) {
  PressAge += dt;
  if (!previousValue && value) {
    Started = true;
    ++Presses;
    PressAge = dt - Clock::UnscaledDeltaTime();  // A physics step comes before this frame's time is added.
  }
  // Adds to the latch and never clears it, so a press and its release can both be waiting for the
  // same step.
  Canceled |= previousValue && !value;
  StartedElapsedTime = Started ? 0 : StartedElapsedTime + dt;
  CanceledElapsedTime = Canceled ? 0 : CanceledElapsedTime + dt;
  // Must run before the times are updated below: `InactiveTime` still holds how long the button
  // was up.
  if (Started && !previousStarted) {
    LastActiveTime = 0;
    LastInactiveTime = InactiveTime;
  }
  if (Canceled && !previousCanceled) {
    LastInactiveTime = 0;
    LastActiveTime = ActiveTime;
  }
  ActiveTime = value ? ActiveTime + dt : 0;
  InactiveTime = value ? 0 : InactiveTime + dt;
  previousValue = value;
  previousStarted = Started;
  previousCanceled = Canceled;
}

// The assignment also clears the update counter and the deferral; the loop then sets the times
// that must not start at zero.
void CharacterActions::InitializeActions() {
  *this = {};
  for (const auto button : kButtons) (this->*button).Initialize();
}

void CharacterActions::Reset() {
  for (const auto button : kButtons) (this->*button).Reset();
  movement.Reset();
}

// The held values stay, so a button that is still down makes no new press until it is let go.
void CharacterActions::Forget() {
  for (const auto button : kButtons) {
    (this->*button).Reset();
    (this->*button).PressAge = Math::kInfinity;
  }
}

void CharacterActions::Spend(const BoolAction& press) {
  // Of two moves pressed at once one is made.
  for (BoolAction* move : {&jump, &dash}) {
    // If jump was pressed in update 7 and dash in update 8, spending the dash clears both, while
    // spending the jump leaves the dash.
    if (move->PressedIn <= press.PressedIn) move->Reset();
  }
  // An attack made 0.02 s before the move survives, one made 0.05 s before is dropped.
  if (attack.PressAge > press.PressAge + kTogether) attack.Reset();
}

void CharacterActions::ResetAfterStep() {
  // The copy keeps the latches that `Reset` is about to clear.
  const CharacterActions pressed = *this;
  const bool waits = std::exchange(isDeferred, false);
  Reset();
  // An attack outlasts steps that could have answered it until it is 0.2 s old, and a deferred
  // step whatever its age. Jump and dash outlast only a deferred one.
  attack.Started = pressed.attack.Started && (waits || attack.PressAge <= kAttackPatience);
  if (!waits) return;
  jump.Started = pressed.jump.Started;
  dash.Started = pressed.dash.Started;
  // The stick has just been centred, so a pull down survives only as this flag.
  movement.wasDown = pressed.movement.Down();
}

void CharacterActions::SetValues(const DeviceInputHandler& inputHandler) {
  SetJump(inputHandler.GetJump());
  SetRun(inputHandler.GetRun());
  SetDash(inputHandler.GetDash());
  SetCrouch(inputHandler.GetCrouch());
  SetAttack(inputHandler.GetAttack());
  SetActiveSkill(inputHandler.GetActiveSkill());
  SetMovement(inputHandler.GetMovement());
  if (Clock::TimeScale() == 0) IgnoreHeld();  // The keys are answering a popup.
}

void CharacterActions::IgnoreHeld() {
  // With both values equal the next `Update` sees no edge, so a held button must be released and
  // pressed again to count.
  for (const auto button : kButtons) (this->*button).previousValue = (this->*button).value;
}

void CharacterActions::SetValues(const CharacterActions& characterActions) {
  for (const auto button : kButtons) (this->*button).value = (characterActions.*button).value;
  movement.value = characterActions.movement.value;
}

void CharacterActions::Update(float dt) {
  ++updates;
  for (const auto button : kButtons) {
    const int before = (this->*button).Presses;
    (this->*button).Update(dt);
    // The count is compared because `Started` may still be latched from an earlier press.
    if ((this->*button).Presses > before) (this->*button).PressedIn = updates;
  }
}
