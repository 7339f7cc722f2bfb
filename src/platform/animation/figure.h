#pragma once

#include <deque>
#include <map>
#include <memory>
#include <string>
#include <string_view>
#include <vector>

#include "platform/animation/rig.h"
#include "platform/core/event.h"
#include "platform/math/color.h"
#include "platform/math/rect.h"

class Painter;

/// One clip playing, or waiting to play, on one track of a figure.
class TrackEntry {
 public:
  TrackEntry(const AnimationClip& clip, int track, bool loop) : clip(clip), track(track), loop(loop), mix(clip.mix) {}

  /// Seconds since it started. It runs on past the clip's end.
  float Time() const { return static_cast<float>(playhead.Time()); }
  /// Has played to the end at least once.
  bool IsComplete() const { return playhead.Passes() > 0; }

  const AnimationClip& clip;
  const int track;
  bool loop;
  float timeScale = 1;
  float mix;  // seconds of blending from the entry before
  /// At the end of each pass, before the figure's own `completed`.
  Event<TrackEntry&> completed;

 private:
  friend class Figure;

  std::shared_ptr<const Rig> rig;  // keeps the clip alive for a handler that gives the figure another rig
  Playhead playhead;
  float delay = 0;
  float mixTime = 0;
  std::shared_ptr<TrackEntry> mixingFrom;
};

/// A rig wearing a skin and playing clips on numbered tracks, of which a higher one overrides the bones that it moves.
/// Playing only counts time and raises events: the bones are posed when something asks for them.
/// Handlers may do anything to the figure. A clip that they replace raises nothing more.
class Figure {
 public:
  explicit Figure(std::shared_ptr<const Rig> rig = nullptr) { SetRig(std::move(rig)); }
  Figure(const Figure&) = delete;

  /// Clears the tracks and puts on the rig's initial skin. Subscriptions stay.
  void SetRig(std::shared_ptr<const Rig> newRig);
  bool HasRig() const { return rig != nullptr; }
  /// Throws when there is none.
  const Rig& GetRig() const;
  /// Null when there is no such clip.
  const AnimationClip* FindClip(std::string_view name) const { return rig ? rig->FindClip(name) : nullptr; }

  /// Parts that the skin lacks come from the rig's skin "default". Unknown names throw.
  void SetSkin(std::string_view name) { SetSkin(GetRig().GetSkin(name)); }
  /// Later skins cover earlier ones.
  void SetSkins(const std::vector<std::string>& names);
  void SetSkin(Skin newSkin);
  const Skin& GetSkin() const { return skin; }

  /// Replaces what plays and what is queued on the track. An unknown name throws.
  TrackEntry& SetAnimation(int track, std::string_view name, bool loop);
  TrackEntry& SetAnimation(int track, const AnimationClip& clip, bool loop);
  /// Queues a clip. A positive delay counts from the start of the one before; any other from the end of its pass.
  TrackEntry& AddAnimation(int track, std::string_view name, bool loop, float delay = 0);
  TrackEntry& AddAnimation(int track, const AnimationClip& clip, bool loop, float delay = 0);
  /// Blends the track out over `mix` seconds. It then counts as empty.
  TrackEntry& SetEmptyAnimation(int track, float mix);
  void ClearTrack(int track);
  void ClearTracks();

  /// Null when the track is empty.
  TrackEntry* GetCurrent(int track) const;
  bool IsQueued(int track, const AnimationClip& clip) const;
  /// Of track 0; empty when it is.
  std::string AnimationName() const;

  /// Lets time pass. The component that holds the figure does this every frame.
  void Update(float seconds);
  /// Until the next update, what the clips have switched on is off, and a new clip starts without blending: a unit
  /// that comes back from its pool must not rise from the pose it died in.
  void Suspend();

  /// In the figure's own units, where it stands on the origin.
  Affine BoneTransform(int bone) const;
  /// Holds a bone at a place until it is given none.
  void PinBone(int bone, std::optional<Vec2> position);
  /// The box around the pictures in the rest pose.
  Rect RestBounds() const;
  /// False in the frame that loaded its art, while that is being measured.
  bool IsReadyToDraw() const;
  void Draw(Painter& painter) const;

  /// How often the bones have been worked out, for the benchmarks.
  int TimesPosed() const { return timesPosed; }

  float timeScale = 1;
  Vec2 scale{1, 1};  // an x of -1 faces left
  /// The object on and below which clips switch colliders and call methods.
  Ref<SceneObject> stage;

  Event<TrackEntry&> started;
  Event<TrackEntry&, const AnimationEvent&> event;
  /// At the end of a clip, and of each pass of a looping one.
  Event<TrackEntry&> completed;

 private:
  struct Track {
    std::shared_ptr<TrackEntry> current;
    std::deque<std::shared_ptr<TrackEntry>> queue;
  };

  std::shared_ptr<TrackEntry> MakeEntry(int track, const AnimationClip& clip, bool loop);
  TrackEntry& Start(std::shared_ptr<TrackEntry> entry);
  TrackEntry& Queue(std::shared_ptr<TrackEntry> entry, float delay);
  void UpdateTrack(int track, float seconds);
  void Advance(TrackEntry& entry, float seconds);

  void EnsurePosed() const;
  void Apply(const TrackEntry& entry, Pose& target) const;
  Affine PixelsToUnits() const;
  const Sprite& SpriteIn(int slot) const;
  void DrawBent(Painter& painter, const Rig::Slot& slot, const Sprite& sprite) const;
  void DrawSmear(Painter& painter, const Rig::Slot& slot, const Sprite& sprite) const;

  std::shared_ptr<const Rig> rig;
  Skin skin;
  std::vector<Sprite> sprites;  // by the rig's part names
  std::vector<Track> tracks;
  std::map<int, Vec2> pinned;
  double age = 0;
  bool suspended = false;
  std::shared_ptr<TrackEntry> lastGiven;  // the caller's reference stays good if a `started` handler replaces it

  mutable bool posed = false;
  mutable int timesPosed = 0;
  mutable std::optional<Rect> restPixels;
  mutable Pose pose;
  mutable std::vector<Affine> placed;
};
