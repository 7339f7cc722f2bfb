#pragma once

#include <map>
#include <memory>
#include <vector>

#include "platform/animation/animator_graph.h"
#include "platform/core/event.h"
#include "platform/scene/component.h"

class Figure;
class FigureHolder;

ENUM(AnimatorUpdateMode, Normal, Physics, Unscaled)

/// Runs an `AnimatorGraph`: the game sets parameters, and the graph picks the states, whose clips play on the figure's
/// track of the same number as their layer. It starts from the entry states each time it is enabled or given a graph.
class Animator : public Component {
 public:
  static constexpr int StringToHash(std::string_view name) { return AnimatorId(name).hash; }

  const AnimatorController& Controller() const { return controller; }
  /// Also when it is the graph that is running. All parameters go back to their starting values. The entry state is
  /// entered at the next update, so that the parameters set right after this count.
  void SetController(AnimatorController newController);

  /// Any parameter can be set, whether the graph uses it or not. A trigger stays set until a transition takes it.
  void SetBool(AnimatorId parameter, bool value) { SetFloat(parameter, value); }
  void SetInteger(AnimatorId parameter, int value) { SetFloat(parameter, static_cast<float>(value)); }
  void SetFloat(AnimatorId parameter, float value) { parameters[parameter.hash] = {value}; }
  void SetTrigger(AnimatorId parameter) { parameters[parameter.hash] = {1, true}; }
  void ResetTrigger(AnimatorId parameter) { SetBool(parameter, false); }
  bool GetBool(AnimatorId parameter) const { return GetFloat(parameter) != 0; }
  float GetFloat(AnimatorId parameter) const;

  /// Whether the graph knows that parameter, or has a state with that clip.
  bool HasParameter(AnimatorId parameter) const;
  bool HasClip(std::string_view name) const;

  /// Enters the state at once, from its start. False when the layer has none of that name.
  bool Play(AnimatorId state, int layer = 0);
  /// Null until the layer has entered one.
  const AnimatorState* CurrentState(int layer = 0) const;

  void OnBind() override;
  void OnEnable() override;
  void OnDisable() override { SetController(controller); }

  float speed = 1;  // of the states' own timelines; a clip follows its figure's time scale
  AnimatorUpdateMode updateMode = AnimatorUpdateMode::Normal;
  Ref<FigureHolder> figure;  // the first on or below its object, unless set
  bool playsClips = true;    // off where a behaviour plays them
  /// For every state of every graph, ahead of the state's own.
  std::vector<std::shared_ptr<StateBehaviour>> behaviours;

  /// The events of the states' own timelines.
  Event<const AnimationEvent&> event;

 private:
  struct Parameter {
    float value = 0;
    bool isTrigger = false;
  };

  /// One stay in a state.
  struct Visit {
    int state = 0;
    Playhead playhead;
  };

  void Update(float seconds);
  void UpdateLayer(int layer, float seconds);
  /// The state that the transitions lead to from `from`, if any applies.
  std::optional<int> Settle(int layer, int from, bool ended);
  bool Holds(const AnimatorGraph::Condition& condition, int layer, bool ended) const;
  bool HasEnded(int layer, const AnimatorState& state, const Visit* visit) const;
  void Enter(int layer, int index);

  AnimatorController controller;
  FIELDS(Animator, controller, speed, updateMode, figure, playsClips, behaviours)

  std::map<int, Parameter> parameters;
  std::map<int, std::shared_ptr<Visit>> visits;  // by layer
  std::map<const AnimatorState*, std::vector<std::shared_ptr<StateBehaviour>>> stateBehaviours;
};
