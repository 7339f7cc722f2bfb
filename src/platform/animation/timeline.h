#pragma once

#include <functional>
#include <string>
#include <vector>

#include "platform/core/ref.h"
#include "platform/data/fields.h"
#include "platform/math/vector.h"
#include "platform/tween/ease.h"

class SceneObject;

/// A named moment of a clip, to which the game times a hit, a shot or a lunge.
struct AnimationEvent {
  std::string name;
  float time = 0;
};

/// A stretch of a clip, in seconds. In data: `[from, to]`.
struct ClipSpan {
  float from = 0;
  float to = 0;
};

/// What happens while a clip or an animator state plays, apart from the posing of bones.
struct Timeline {
  struct Cue {
    AnimationEvent event;
    bool isCall = false;  // the name is that of a method
  };

  /// Keeps an object, or only its colliders, on for a while.
  struct Switch {
    std::string object;
    bool collidersOnly = false;
    ClipSpan span;
  };

  /// Moves, turns or scales an object.
  struct Motion {
    NESTED_ENUM(Property, position, angle, scale)
    struct Key {
      float time = 0;
      Vec2 value{0};
      Ease ease = Ease::InOutSine;
    };

    std::string object;
    Property property = Property::position;
    std::vector<Key> keys;

    Vec2 At(float time) const;
  };

  /// Reads the member of that name over what is here. False when the name is not one of a timeline's.
  bool ReadMember(const std::string& name, const Json& value);
  /// Moves every moment to `newTime(moment)`, which must keep their order.
  void Retime(const std::function<float(float)>& newTime);
  /// The time of the last thing that happens.
  float LastMoment() const;

  float length = 0;
  std::vector<Cue> cues;  // in order of time
  std::vector<Switch> switches;
  std::vector<Motion> motions;
};

/// One run through a timeline, acting on the objects at and below a stage. Objects that the stage lacks are passed
/// over, because units with different hit boxes share their clips.
class Playhead {
 public:
  /// Is given each event that is reached, and null at the end of each pass.
  using Listener = std::function<void(const AnimationEvent*)>;

  /// The listener and the called methods may `Stop` the playhead, after which nothing more is reported.
  void Advance(const Timeline& timeline, bool loop, float seconds, Ref<SceneObject> stage, const Listener& listener);
  /// For good.
  void Stop();
  /// Switches off what the timeline has switched on, until it advances again.
  void SwitchOff();

  /// Seconds played. It runs on past the end.
  double Time() const { return time; }
  int Passes() const { return passes; }
  bool HasBegun() const { return begun; }

 private:
  struct OpenSwitch {
    Ref<SceneObject> object;
    bool collidersOnly;

    void Set(bool on) const;
    bool operator==(const OpenSwitch&) const = default;
  };

  void UpdateSwitches(const Timeline& timeline, bool loop, double before, SceneObject& stage);

  double time = 0;
  int passes = 0;
  size_t nextCue = 0;
  bool begun = false;
  bool stopped = false;
  std::vector<OpenSwitch> open;
};
