#include "foundation/presentation/random_track_group_unmuter.h"

#include <algorithm>

#include "platform/core/log.h"
#include "platform/draw/particle_system.h"
#include "platform/math/random.h"

REGISTER_COMPONENT(RandomTrackGroupUnmuter)

void RandomTrackGroupUnmuter::OnCreate() {
  if (!director) return;
  PreselectRandomTrack();
  director->stopped.Subscribe(this, &RandomTrackGroupUnmuter::OnTimelineStopped);
  director->signalled.Subscribe(this, [this](const std::string& signal) {
    if (signal == loopSignal) LoopFromSignal();
  });
}

void RandomTrackGroupUnmuter::PreselectRandomTrack() {
  RefreshTrackState();
  if (!cachedTimeline) return;
  std::vector<DirectedTrack*> groups, others;
  for (DirectedTrack& track : cachedTimeline->tracks) {
    if (!track.IsGroup()) continue;
    track.muted = true;
    groups.push_back(&track);
    if (track.name != currentActiveTrackName) others.push_back(&track);
  }
  if (groups.empty()) return;
  DirectedTrack& pick = *Random::Pick(others.empty() ? groups : others);
  pick.muted = false;
  currentActiveTrackName = pick.name;
  director->RebuildGraph();
  Log::Info("🎲 Selected new track group: {}", pick.name);
}

void RandomTrackGroupUnmuter::RandomUnmuteAndPlay() {
  PreselectRandomTrack();
  PlayFrom(0);
}

void RandomTrackGroupUnmuter::TransitionToNextGroup() {
  for (DirectedTrack& track : director->tracks) track.muted = true;
  RandomUnmuteAndPlay();
  if (transitionEffect) {
    if (const auto particles = transitionEffect->GetComponent<ParticleSystem>()) {
      particles->Play();
      Log::Info("✨ Played transition effect.");
    } else {
      Log::Warning("⚠️ TransitionEffect assigned but has no ParticleSystem.");
    }
  }
  Log::Info("✅ Auto transitioned to: {}", currentActiveTrackName);
}

void RandomTrackGroupUnmuter::OnTimelineStopped(TrackDirector&) {
  if (!autoTransitionAfterCurrent) return;
  Log::Info("🌀 Auto transition: timeline ended → switching to new track immediately.");
  TransitionToNextGroup();
}

void RandomTrackGroupUnmuter::LoopFromSignal() {
  if (autoTransitionAfterCurrent) {
    Log::Info("🔁 [LoopFromSignal] Skipping loop → doing auto transition.");
    director->Stop();
    // The stop has usually made the transition already, and a second could lead back to the same group.
    if (!director->IsPlaying()) TransitionToNextGroup();
    return;
  }
  RefreshTrackState();
  if (!cachedTimeline) return Log::Warning("❌ TimelineAsset is null.");
  for (const DirectedTrack& group : cachedTimeline->tracks) {
    if (group.name != currentActiveTrackName) continue;
    for (const DirectedTrack& track : group.tracks) {
      const auto start = std::ranges::find(track.markers, "LoopStart", &SignalMarker::signal);
      if (start == track.markers.end()) continue;
      PlayFrom(start->time);
      return Log::Info("🔁 Looping from '{0}' at {1:.2f}s (~frame {2})", track.name, start->time,
                       static_cast<int>(start->time * frameRate));
    }
  }
  Log::Warning("❌ No 'LoopStart' signal emitter found in group '{}'", currentActiveTrackName);
}

void RandomTrackGroupUnmuter::PlayFrom(float time) {
  director->SetTime(time);
  director->Play();
}
