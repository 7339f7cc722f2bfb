#pragma once

#include "platform/animation/track_director.h"

/// Varies a scripted scene: it leaves one of its groups unmuted, never the same one twice running if there is a choice,
/// and either loops that group from its "LoopStart" marker or moves on to another.
class RandomTrackGroupUnmuter : public Component {
 public:
  void OnCreate() override;

  void PreselectRandomTrack();
  void RandomUnmuteAndPlay();
  void TransitionToNextGroup();
  void OnTimelineStopped(TrackDirector& dir);
  void LoopFromSignal();
  /// Takes the director's tracks as they are now.
  void RefreshTrackState() { cachedTimeline = director; }
  /// Null without a director.
  const std::vector<DirectedTrack>* GetRootTracks() const { return cachedTimeline ? &cachedTimeline->tracks : nullptr; }

  Ref<TrackDirector> director;
  float frameRate = 60;  // only for the log
  bool autoTransitionAfterCurrent = false;
  Ref<SceneObject> transitionEffect;
  std::string loopSignal = "LoopEnd";  // the signal that calls LoopFromSignal
  FIELDS(RandomTrackGroupUnmuter, director, frameRate, autoTransitionAfterCurrent, transitionEffect, loopSignal)

  std::string currentActiveTrackName;

 private:
  void PlayFrom(float time);

  Ref<TrackDirector> cachedTimeline;
};
