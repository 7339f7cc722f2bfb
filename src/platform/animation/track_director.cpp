/*
 * Flattens the unmuted tracks into one sorted list of markers, which the frame clock then runs
 * through, raising each signal that it passes.
 */
#include "platform/animation/track_director.h"

#include <algorithm>

#include "platform/core/clock.h"

REGISTER_COMPONENT(TrackDirector)

void TrackDirector::OnStart() {
  RebuildGraph();
  if (playOnStart) Play();
}

void TrackDirector::OnFrame() {
  if (!playing) return;
  const float from = std::exchange(time, time + Clock::DeltaTime());
  jumped = false;
  // Goes over a copy, as a handler may call `RebuildGraph`.
  for (const SignalMarker& marker : std::vector(markers)) {
    // The end is left out, so a marker exactly at `time` falls to the next frame and is raised
    // once.
    if (marker.time < from || marker.time >= time) continue;
    signalled(marker.signal);
    if (jumped) return;
  }
  if (time > duration) Stop();
}

void TrackDirector::Stop() {
  SetTime(0);
  if (std::exchange(playing, false)) stopped(*this);
}

void TrackDirector::SetTime(float seconds) {
  time = seconds;
  jumped = true;
}

void TrackDirector::RebuildGraph() {
  markers.clear();
  for (const DirectedTrack& track : tracks) Apply(track, true);
  std::ranges::stable_sort(markers, {}, &SignalMarker::time);
}

void TrackDirector::Apply(const DirectedTrack& track, bool heard) {
  heard = heard && !track.muted;
  if (track.shows) track.shows->SetActive(heard);
  if (heard) markers.insert(markers.end(), track.markers.begin(), track.markers.end());
  for (const DirectedTrack& inner : track.tracks) Apply(inner, heard);
}
