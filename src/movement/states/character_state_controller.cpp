/*
 * Drives a hero's state machine. OnCreate collects the states under the body, and the first
 * physics step that finds the initial state active starts the machine. Each step then gathers
 * wishes in a queue, takes the first candidate that accepts, swaps, and updates whichever state is
 * now current. ForceState goes round the queue and swaps on the spot, even from within a state's
 * own exit check.
 */
#include "movement/states/character_state_controller.h"

#include "combat/attributes/agent_attributes.h"
#include "combat/vitals/agent_vitals.h"
#include "foundation/helpers/component_utilities.h"
#include "movement/body/character_actor.h"
#include "movement/input/character_brain.h"
#include "platform/animation/animator.h"
#include "platform/core/clock.h"

REGISTER_COMPONENT(CharacterStateController)

namespace {

bool IsDead(const Ref<AgentAttributes>& stats) { return stats && stats->Vitals && stats->Vitals->IsDead; }

}  // namespace

std::string CharacterStateController::SimpleName(const std::type_info& type) {
  const std::string name = TypeName(type);
  // "a::Dash" becomes "Dash". Without a colon rfind gives npos, and npos + 1 wraps to 0, which
  // keeps the whole name.
  return name.substr(name.rfind(':') + 1);
}

void CharacterStateController::OnCreate() {
  characterActor = ComponentUtilities::GetComponentInBranch<CharacterActor>(*this);
  // Without a body the controller stays idle: OnEnable and TryStart test for it as well.
  if (!characterActor) return;
  animator = characterActor->GetComponentInChildren<Animator>();
  characterBrain = characterActor->GetComponentInChildren<CharacterBrain>(Inactive::Include);
  AddStates();
}

void CharacterStateController::AddStates() {
  for (const Ref<CharacterState>& state : characterActor->GetComponentsInChildren<CharacterState>()) {
    std::string name = state->ClassName();
    // The first state of a name wins, and later ones are only logged.
    if (GetState(name)) {
      Log::Info("Warning: GameObject {} has the state {} repeated in the hierarchy.", state->Owner().name, name);
    } else {
      states.emplace_back(std::move(name), state);
    }
  }
}

void CharacterStateController::OnEnable() {
  if (!characterActor) return;
  using Self = CharacterStateController;
  // Tied to the disable token, so that enabling again does not leave two subscriptions.
  characterActor->OnPreSimulation.Subscribe(this, &Self::PreCharacterSimulation).Until(DisableToken());
  characterActor->OnPostSimulation.Subscribe(this, &Self::PostCharacterSimulation).Until(DisableToken());
  if (animator) characterActor->OnAnimatorIKEvent.Subscribe(this, &Self::OnAnimatorIK).Until(DisableToken());
}

Ref<CharacterState> CharacterStateController::GetState(std::string_view stateName) const {
  for (const auto& [name, state] : states) {
    if (name == stateName) return state;
  }
  return {};
}

Ref<CharacterState> CharacterStateController::GetState(StateRole role) const {
  for (const auto& [name, state] : states) {
    if (state && state->Role() == role) return state;
  }
  return {};
}

void CharacterStateController::EnqueueTransition(Ref<CharacterState> state) {
  if (state) transitionsQueue.push_back(std::move(state));
}

void CharacterStateController::ForceState(Ref<CharacterState> state) {
  if (!state) return;
  PreviousState = std::exchange(CurrentState, std::move(state));
  Swap(Clock::DeltaTime());
}

bool CharacterStateController::TryStart() {
  if (!initialState) {
    SetEnabled(false);
    return false;
  }
  CurrentState = initialState;
  // An inactive initial state is not an error: machineStarted stays false, and the next step tries
  // again.
  if (!characterActor || !CurrentState->IsActiveAndEnabled()) return false;
  machineStarted = true;
  // There is no state to come from yet, so it is given itself.
  CurrentState->EnterBehaviour(0, *CurrentState);
  OverrideAnimatorController();
  return true;
}

void CharacterStateController::OnPhysicsStep() {
  if (!machineStarted && !TryStart()) return;
  if (!characterActor || !CurrentState || !CurrentState->IsActiveAndEnabled()) return;

  const float dt = Clock::PhysicsStep();
  // Remembered because CheckExitTransition may call ForceState, as the air combo does for a dash.
  // CheckForTransitions can then return false although the state has changed, and only this
  // comparison shows it.
  const Ref<CharacterState> asked = CurrentState;
  movementReferenceParameters.UpdateData(characterBrain ? characterBrain->characterActions.movement.value : Vec2(0));
  const bool changed = CheckForTransitions();
  // Wishes that were not taken lapse here. Clearing before Swap keeps whatever a state enqueues
  // while it is entered or left for the next step.
  transitionsQueue.clear();
  if (changed) Swap(dt);
  if (characterBrain && (changed || CurrentState != asked)) characterBrain->characterActions.Defer();
  CurrentState->PreUpdateBehaviour(dt);
  // Runs after the swap, so a state just entered moves the body in the same step.
  CurrentState->UpdateBehaviour(dt);
  CurrentState->PostUpdateBehaviour(dt);
}

bool CharacterStateController::CheckForTransitions() {
  const bool isDead = IsDead(CurrentState->agentAttributes);
  if (isDead && characterBrain) characterBrain->characterActions.Forget();
  // A state that cannot be cancelled is not even asked for its exits, so it must clear
  // IsProcessing itself once it is done.
  if (isDead || (CurrentState->IsProcessing && !CanCancelAttack)) {
    // The dead take no orders, nor will they once revived. A state that nothing may cut short can still be died in.
    std::erase_if(transitionsQueue, [&](const Ref<CharacterState>& candidate) {
      // Dropping the current state keeps a hero who is already in his death state from entering it
      // again.
      return !candidate || candidate->Role() != StateRole::Death || candidate == CurrentState;
    });
  } else {
    CurrentState->CheckExitTransition();
  }

  while (!transitionsQueue.empty()) {
    const Ref<CharacterState> candidate = std::move(transitionsQueue.front());
    transitionsQueue.pop_front();
    // A candidate that refuses is discarded and the next one tried: with Dash and then Jump
    // queued, a refused dash still lets the jump through.
    if (!candidate || !candidate->IsEnabled() || !candidate->CheckEnterTransition(*CurrentState)) continue;
    // Raised while CurrentState is still the old state, so listeners get both sides of the change.
    OnStateChange(*CurrentState, *candidate);
    PreviousState = std::exchange(CurrentState, candidate);
    return true;
  }
  return false;
}

void CharacterStateController::Swap(float dt) {
  // The old state leaves before the new one enters, and the graph is set in between, so that a
  // clip started in EnterBehaviour finds its own state's graph in place.
  if (PreviousState) PreviousState->ExitBehaviour(dt, *CurrentState);
  OverrideAnimatorController();
  CurrentState->EnterBehaviour(dt, PreviousState ? *PreviousState : *CurrentState);
}

bool CharacterStateController::CanCurrentStateOverrideAnimatorController() const {
  // A state without a graph of its own keeps the one already in the animator.
  return CurrentState->overrideAnimatorController && animator && CurrentState->runtimeAnimatorController;
}

void CharacterStateController::OverrideAnimatorController() {
  if (CanCurrentStateOverrideAnimatorController()) animator->SetController(CurrentState->runtimeAnimatorController);
}

void CharacterStateController::PreCharacterSimulation(float dt) {
  // The body may simulate before the machine has started, when no state is current.
  if (CurrentState) CurrentState->PreCharacterSimulation(dt);
}

void CharacterStateController::PostCharacterSimulation(float dt) {
  if (CurrentState) CurrentState->PostCharacterSimulation(dt);
}

void CharacterStateController::OnAnimatorIK(int layerIndex) {
  if (CurrentState) CurrentState->UpdateIK(layerIndex);
}

// These four go straight to the body, so they may be called only once OnCreate has found one.
void CharacterStateController::ResetIKWeights() { characterActor->ResetIKWeights(); }
bool& CharacterStateController::UseRootMotion() { return characterActor->UseRootMotion; }
bool& CharacterStateController::UpdateRootPosition() { return characterActor->UpdateRootPosition; }
bool& CharacterStateController::UpdateRootRotation() { return characterActor->UpdateRootRotation; }
