#pragma once

#include <string>

#include "movement/input/character_actions.h"
#include "platform/animation/animator_graph.h"
#include "platform/data/fields.h"
#include "platform/scene/component.h"

class AgentAttributes;
class CharacterActor;
class CharacterBrain;
class CharacterStateController;

/// What a state is for. States name each other by it, so a hero whose states are all derived from the standard ones
/// keeps the standard transitions.
ENUM(StateRole, None, Movement, Jump, JumpDown, Dash, GroundAttack, AirAttack, ActiveSkill, GetHurt, ExternalForce,
     Death)

/// Something that is updated in three passes.
class IUpdatable {
 public:
  virtual ~IUpdatable() = default;
  virtual void PreUpdateBehaviour(float dt) = 0;
  virtual void UpdateBehaviour(float dt) = 0;
  virtual void PostUpdateBehaviour(float dt) = 0;
};

/// One thing that a hero can be doing. While it is current it sets the body's velocity in each physics step, and says
/// which states it would leave for. See docs/characters.md.
class CharacterState : public Component, public IUpdatable {
 public:
  virtual StateRole Role() const { return StateRole::None; }
  /// Without any namespace.
  std::string ClassName() const;
  virtual std::string GetInfo() const { return {}; }

  /// Enqueues the states that it would leave for, the most wanted first.
  virtual void CheckExitTransition() {}
  virtual bool CheckEnterTransition(CharacterState& fromState) { return true; }
  virtual void EnterBehaviour(float dt, CharacterState& fromState) { IsProcessing = true; }
  virtual void ExitBehaviour(float dt, CharacterState& toState) { IsProcessing = false; }
  void PreUpdateBehaviour(float dt) override {}
  void PostUpdateBehaviour(float dt) override {}
  /// Around the body's own work in the step.
  virtual void PreCharacterSimulation(float dt) {}
  virtual void PostCharacterSimulation(float dt) {}
  virtual void UpdateIK(int layerIndex) {}

  /// A copy; all clear without a brain.
  CharacterActions Actions() const;
  bool IsAnimatorValid() const;

  void OnCreate() override;
  void OnStart() override;

  /// Whether the animator is given this graph when the state is entered.
  bool overrideAnimatorController = true;
  AnimatorController runtimeAnimatorController;
  FIELDS(CharacterState, overrideAnimatorController, runtimeAnimatorController)

  int StateNameHash = 0;
  /// While it is set, a hero who cannot cancel attacks leaves the state only by force or by dying.
  bool IsProcessing = false;
  Ref<CharacterActor> characterActor;
  Ref<AgentAttributes> agentAttributes;
  Ref<CharacterBrain> characterBrain;
  Ref<CharacterStateController> stateController;

 protected:
  void Enqueue(StateRole role) const;
  void Stop() const;
  /// Left or right as the stick is held, or else the way the hero faces.
  Vec3 HeldDirection() const;
  /// Fills a reference that the template left out with the first such part of this hero.
  template <class T>
  void FindInBody(Ref<T>& part) const {
    if (!part) part = BodyObject().GetComponentInChildren<T>(Inactive::Include);
  }

 private:
  SceneObject& BodyObject() const;
};
