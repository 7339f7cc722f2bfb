#pragma once

#include <deque>
#include <string>
#include <string_view>
#include <typeinfo>
#include <vector>

#include "movement/states/character_state.h"
#include "movement/states/movement_reference.h"
#include "platform/core/event.h"

class Animator;

/// Runs a hero's states. In each physics step it takes the first queued state that will have the hero, and then lets
/// the current state move the body. Wherever a state is named, one that the hero lacks is passed over.
class CharacterStateController : public Component {
 public:
  static std::string SimpleName(const std::type_info& type);

  /// By its exact class: a derived state is not found by the name of its base.
  Ref<CharacterState> GetState(std::string_view stateName) const;
  template <class T>
  Ref<T> GetState() const {
    return GetState(SimpleName(typeid(T))).template As<T>();
  }
  /// Whichever class has that role in this hero.
  Ref<CharacterState> GetState(StateRole role) const;

  /// Offers a state for the next step only. Those offered from outside come before the current state's own choices.
  void EnqueueTransition(Ref<CharacterState> state);
  void EnqueueTransition(StateRole role) { EnqueueTransition(GetState(role)); }
  template <class T>
  void EnqueueTransition() {
    EnqueueTransition(GetState<T>());
  }
  void EnqueueTransitionToPreviousState() { EnqueueTransition(PreviousState); }

  /// Switches at once, without asking the state and without `OnStateChange`.
  void ForceState(Ref<CharacterState> state);
  void ForceState(StateRole role) { ForceState(GetState(role)); }
  template <class T>
  void ForceState() {
    ForceState(GetState<T>());
  }

  bool IsIn(StateRole role) const { return CurrentState && CurrentState->Role() == role; }
  bool CanCurrentStateOverrideAnimatorController() const;
  void ResetIKWeights();
  /// For a hero whose visual is exchanged: the new animator takes up the current state's graph.
  void SetAnimator(Ref<Animator> newAnimator) {
    animator = std::move(newAnimator);
    OverrideAnimatorController();
  }

  Vec3 InputMovementReference() const { return movementReferenceParameters.InputMovementReference; }
  Vec3 MovementReferenceForward() const { return movementReferenceParameters.MovementReferenceForward; }
  Vec3 MovementReferenceRight() const { return movementReferenceParameters.MovementReferenceRight; }
  Ref<Transform>& ExternalReference() { return movementReferenceParameters.externalReference; }
  MovementReferenceMode& ReferenceMode() { return movementReferenceParameters.movementReferenceMode; }
  /// The body's own flags.
  bool& UseRootMotion();
  bool& UpdateRootPosition();
  bool& UpdateRootRotation();

  void OnCreate() override;
  void OnEnable() override;
  void OnStart() override { movementReferenceParameters.Initialize(characterActor); }
  void OnPhysicsStep() override;

  Ref<CharacterState> initialState;
  MovementReferenceParameters movementReferenceParameters;
  FIELDS(CharacterStateController, initialState, movementReferenceParameters)

  Ref<CharacterState> CurrentState;
  Ref<CharacterState> PreviousState;
  Ref<CharacterActor> characterActor;
  Ref<CharacterBrain> characterBrain;
  Ref<Animator> animator;
  /// The step that the combo will play next.
  int NextAttack = 0;
  /// Off for the arena's heroes, who see every skill through.
  bool CanCancelAttack = true;
  /// With the state left and the state entered, before the swap. Only for states taken from the queue.
  Event<CharacterState&, CharacterState&> OnStateChange;

 private:
  void AddStates();
  bool TryStart();
  bool CheckForTransitions();
  void Swap(float dt);
  void OverrideAnimatorController();
  void PreCharacterSimulation(float dt);
  void PostCharacterSimulation(float dt);
  void OnAnimatorIK(int layerIndex);

  std::vector<std::pair<std::string, Ref<CharacterState>>> states;
  std::deque<Ref<CharacterState>> transitionsQueue;
  bool machineStarted = false;
};
