#pragma once

#include <string>
#include <vector>

#include "platform/core/event.h"
#include "platform/data/fields.h"
#include "platform/scene/component.h"

/// A named moment on a track.
struct SignalMarker {
  float time = 0;
  std::string signal;
  FIELDS(SignalMarker, time, signal)
};

/// One line of a scripted scene. A track with tracks of its own is a group, and muting it mutes them.
struct DirectedTrack {
  bool IsGroup() const { return !tracks.empty(); }

  std::string name;
  bool muted = false;
  Ref<SceneObject> shows;  // active while the track is heard
  std::vector<SignalMarker> markers;
  std::vector<DirectedTrack> tracks;
  FIELDS(DirectedTrack, name, muted, shows, markers, tracks)
};

/// Plays a scripted scene: it runs a clock over tracks, and raises the signals of those that are not muted.
class TrackDirector : public Component {
 public:
  void OnStart() override;
  void OnFrame() override;

  void Play() { playing = true; }
  /// Rewinds, and raises `stopped` if it was playing.
  void Stop();
  bool IsPlaying() const { return playing; }
  float Time() const { return time; }
  /// Jumps, raising nothing on the way.
  void SetTime(float seconds);
  /// Makes a change of muting take effect.
  void RebuildGraph();

  float duration = 0;
  bool playOnStart = true;
  std::vector<DirectedTrack> tracks;
  FIELDS(TrackDirector, duration, playOnStart, tracks)

  Event<TrackDirector&> stopped;
  Event<std::string> signalled;

 private:
  void Apply(const DirectedTrack& track, bool heard);

  std::vector<SignalMarker> markers;  // of the tracks that are heard, in order of time
  float time = 0;
  bool playing = false;
  bool jumped = false;
};
