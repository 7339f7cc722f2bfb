#pragma once

#include <map>
#include <memory>
#include <optional>
#include <string>
#include <string_view>
#include <vector>

#include "platform/animation/timeline.h"

class Animator;

/// The name of an animator's parameter or state, as a number that is the same in every run.
struct AnimatorId {
  constexpr AnimatorId(int hash) : hash(hash) {}
  constexpr AnimatorId(const char* name) : AnimatorId(std::string_view(name)) {}
  constexpr AnimatorId(const std::string& name) : AnimatorId(std::string_view(name)) {}
  constexpr AnimatorId(std::string_view name) {
    uint32_t mixed = 2166136261u;
    for (const char letter : name) mixed = (mixed ^ static_cast<uint8_t>(letter)) * 16777619u;
    hash = static_cast<int>(mixed);
  }

  int hash = 0;
};

struct AnimatorState;

/// Code that runs when an animator enters a state. Every animator has copies of its own.
class StateBehaviour {
 public:
  virtual ~StateBehaviour() = default;
  virtual void OnStateEnter(Animator& animator, const AnimatorState& state, int layerIndex) = 0;
};

/// One thing that an animator can be doing: playing a figure's clip, running a timeline of its own, or both.
struct AnimatorState {
  std::string name;
  int shortNameHash = 0;
  std::string clip;          // the state's name, unless the graph says otherwise
  std::optional<bool> loop;  // otherwise as the clip says
  float speed = 1;
  Timeline timeline;
  std::vector<std::shared_ptr<StateBehaviour>> behaviours;
};

/// States, and the conditions on which an animator moves between them. See docs/animation.md.
struct AnimatorGraph {
  static constexpr int kAnyState = -1;

  struct Condition {
    enum class Test { On, Off, Above, Below, Playing, Ended } test = Test::Ended;
    int parameter = 0;  // or the clip that is playing
    float value = 0;
  };

  struct Transition {
    int from;
    int to;
    std::vector<Condition> conditions;  // all must hold
  };

  struct Layer {
    std::vector<AnimatorState> states;    // the first is the entry
    std::vector<Transition> transitions;  // the first that applies is taken
  };

  std::vector<Layer> layers;
  std::map<int, float> parameters;  // with their starting values
};

void ReadJson(const Json& json, AnimatorGraph& graph, JsonReader& reader);

/// A graph, or none. In data it is a key that begins with "animators/", or the graph itself: "attack_0" is one.
class AnimatorController {
 public:
  AnimatorController() = default;
  /// From any of the forms that data has.
  static AnimatorController Parse(const Json& json);

  explicit operator bool() const { return graph != nullptr; }
  const AnimatorGraph* operator->() const { return graph.get(); }
  bool operator==(const AnimatorController&) const = default;

  friend void ReadJson(const Json& json, AnimatorController& controller, JsonReader&) { controller = Parse(json); }

 private:
  std::shared_ptr<const AnimatorGraph> graph;
};
