#pragma once

#include <optional>
#include <string>
#include <vector>

#include "platform/animation/timeline.h"

/// Every number that a clip can change, laid out by `Rig::BoneChannel` and `Rig::SlotChannel`.
using Pose = std::vector<float>;

/// One movement of a rig: key poses in time, and a timeline.
struct AnimationClip {
  /// One number of the pose through all the keys.
  struct Channel {
    int index = 0;
    bool stepped = false;
    float delay = 0;            // for a bone that trails its parent
    std::vector<float> values;  // one for each key
    std::vector<float> slopes;
  };

  float Duration() const { return timeline.length; }
  /// Writes the channels that the clip uses and leaves the others. `time` may run on past the end.
  void Sample(double time, bool looping, Pose& pose) const;
  /// Gives the channels slopes that carry motion through a key without overshooting it.
  void Smooth();

  std::string name;
  bool loop = false;  // when whoever plays it does not say
  float mix = 0.08f;  // seconds of blending from what played before
  std::optional<ClipSpan> smear;
  Timeline timeline;

  std::vector<float> keyTimes;
  std::vector<std::optional<Ease>> keyEases;  // into each key; none follows the slopes
  std::vector<Channel> channels;              // in order of delay
};
