/*
 * Plays clips on a figure's tracks and works out its bones on demand. Calls that set or add a clip
 * make an entry bound to this rig, which then starts or waits in the track's queue. Update moves
 * each track's current entry on, raises its events and hands over to the next when that is due.
 * All this only clears `posed`; EnsurePosed later samples the tracks from the lowest up and places
 * the bones. Handlers can change the tracks in the middle of an update, so entries are held by
 * shared pointers while they are worked on.
 */
#include "platform/animation/figure.h"

namespace {

// Known by its address and not by its name. It belongs to no rig, so it must not be looked up in
// one.
const AnimationClip kEmptyClip{.name = "<empty>"};

}  // namespace

void Figure::SetRig(std::shared_ptr<const Rig> newRig) {
  ClearTracks();
  // Pins go by bone index, which means another bone in another rig.
  pinned.clear();
  rig = std::move(newRig);
  if (rig) SetSkins(rig->initialSkins);
}

const Rig& Figure::GetRig() const {
  if (!rig) throw std::logic_error("The figure has no rig");
  return *rig;
}

void Figure::SetSkins(const std::vector<std::string>& names) {
  // No names give an empty skin, so that only the rig's "default" shows.
  Skin combined{names.size() > 1 ? "combined" : names.empty() ? "default" : names.front()};
  for (const std::string& name : names) combined.Add(GetRig().GetSkin(name));
  SetSkin(std::move(combined));
}

void Figure::SetSkin(Skin newSkin) {
  const Skin* underneath = GetRig().FindSkin("default");
  Skin worn = underneath ? *underneath : Skin{};
  worn.Add(newSkin);
  sprites.clear();
  restPixels.reset();
  // In the order of the rig's part names, because a pose gives a part as an index into this list.
  // `skin` keeps only what was put on, without the default underneath.
  for (const std::string& part : rig->partNames) sprites.push_back(worn.parts[part]);
  skin = std::move(newSkin);
}

TrackEntry& Figure::SetAnimation(int track, std::string_view name, bool loop) {
  return SetAnimation(track, GetRig().GetClip(name), loop);
}

TrackEntry& Figure::SetAnimation(int track, const AnimationClip& clip, bool loop) {
  // Made before the queue is cleared: an unknown clip throws here and leaves the track as it was.
  const auto entry = MakeEntry(track, clip, loop);
  tracks[track].queue.clear();
  return Start(entry);
}

TrackEntry& Figure::AddAnimation(int track, std::string_view name, bool loop, float delay) {
  return AddAnimation(track, GetRig().GetClip(name), loop, delay);
}

TrackEntry& Figure::AddAnimation(int track, const AnimationClip& clip, bool loop, float delay) {
  return Queue(MakeEntry(track, clip, loop), delay);
}

TrackEntry& Figure::SetEmptyAnimation(int track, float mix) {
  TrackEntry& entry = SetAnimation(track, kEmptyClip, false);
  entry.mix = mix;
  return entry;
}

void Figure::ClearTrack(int track) {
  if (track < 0 || track >= std::ssize(tracks)) return;
  // The track is empty before the playhead stops, and the local keeps the entry alive until then.
  const Track cleared = std::exchange(tracks[track], {});
  posed = false;
  if (cleared.current) cleared.current->playhead.Stop();
}

void Figure::ClearTracks() {
  for (int track = 0; track < std::ssize(tracks); ++track) ClearTrack(track);
  posed = false;
}

TrackEntry* Figure::GetCurrent(int track) const {
  return track >= 0 && track < std::ssize(tracks) ? tracks[track].current.get() : nullptr;
}

// Looks only at what waits, not at what plays. Clips are compared by address, so another rig's
// clip of the same name does not count.
bool Figure::IsQueued(int track, const AnimationClip& clip) const {
  return GetCurrent(track) &&
         std::ranges::any_of(tracks[track].queue, [&](const auto& entry) { return &entry->clip == &clip; });
}

std::string Figure::AnimationName() const { return GetCurrent(0) ? GetCurrent(0)->clip.name : ""; }

std::shared_ptr<TrackEntry> Figure::MakeEntry(int track, const AnimationClip& clip, bool loop) {
  if (track < 0) throw std::out_of_range("A track's number is negative");
  // This can move every track in memory, so a reference to a track must not be held while an entry
  // for a new track is made.
  if (track >= std::ssize(tracks)) tracks.resize(track + 1);
  // A clip of another rig stands for this rig's clip of that name: its channels are laid out for other bones.
  auto entry = std::make_shared<TrackEntry>(&clip == &kEmptyClip ? clip : GetRig().GetClip(clip.name), track, loop);
  entry->rig = rig;
  return entry;
}

TrackEntry& Figure::Start(std::shared_ptr<TrackEntry> entry) {
  const auto replaced = std::exchange(tracks[entry->track].current, entry);
  posed = false;
  if (replaced) {
    // What was replaced before it could be seen is not blended from.
    const bool seen = replaced->playhead.HasBegun();
    // If run and then jump replace walk before the next update, jump blends from walk. Had run a
    // mix of 0, it would have cut walk off, and so does jump.
    if (!suspended) entry->mixingFrom = seen ? replaced : replaced->mix > 0 ? replaced->mixingFrom : nullptr;
    replaced->playhead.Stop();
  }
  if (&entry->clip != &kEmptyClip) started(*entry);
  // Set after `started`, because a handler that starts another clip sets it too.
  lastGiven = std::move(entry);
  return *lastGiven;
}

TrackEntry& Figure::Queue(std::shared_ptr<TrackEntry> entry, float delay) {
  Track& track = tracks[entry->track];
  // On an empty track the empty clip holds the place, to give the delay a start to count from.
  // Without a positive delay the clip starts at once.
  if (!track.current && delay > 0) track.current = MakeEntry(entry->track, kEmptyClip, false);
  if (!track.current) return Start(std::move(entry));

  const TrackEntry& before = track.queue.empty() ? *track.current : *track.queue.back();
  // The delay is kept on the clock of the entry before. If that loops over 2 seconds and has one
  // pass behind it, `pass` is 2: a delay of 0 becomes 4, the end of the running pass, and -0.5
  // becomes 3.5.
  const int pass = before.loop ? before.playhead.Passes() + 1 : 1;
  entry->delay = delay > 0 ? delay : before.clip.Duration() * pass + delay;
  return *track.queue.emplace_back(std::move(entry));
}

void Figure::Update(float seconds) {
  seconds *= timeScale;
  // A step of nothing neither ends a suspension nor has the bones worked out again.
  if (seconds <= 0) return;
  age += seconds;
  suspended = false;
  for (int track = 0; track < std::ssize(tracks); ++track) UpdateTrack(track, seconds);
  // Once more at the end, since a handler may have had the bones posed half way through.
  posed = false;
}

void Figure::Suspend() {
  suspended = true;
  for (int track = 0; track < std::ssize(tracks); ++track) {
    // Unlike ClearTrack this leaves the entry on its track, to go on at the next update.
    if (const auto entry = tracks[track].current) entry->playhead.SwitchOff();
  }
}

// Spends the step piece by piece, so that no time is lost between clips. With a step of 0.1 and
// 0.04 left until the next clip, the current one gets 0.04 and the next starts and gets 0.06.
void Figure::UpdateTrack(int track, float seconds) {
  while (const auto entry = tracks[track].current) {
    const auto next = tracks[track].queue.empty() ? nullptr : tracks[track].queue.front();
    const float untilNext =
        next && entry->timeScale > 0 ? std::max(0.0f, next->delay - entry->Time()) / entry->timeScale : Math::kInfinity;
    Advance(*entry, std::min(seconds, untilNext));
    // A handler has replaced or cleared the clip. What is left of the step is dropped, and a new
    // clip begins with the next update.
    if (tracks[track].current != entry) return;

    if (untilNext > seconds) {
      if (&entry->clip == &kEmptyClip && !entry->mixingFrom && tracks[track].queue.empty()) ClearTrack(track);
      return;
    }
    seconds -= untilNext;
    // Taken off before it starts, because a `started` handler may clear or fill the queue.
    tracks[track].queue.pop_front();
    Start(next);
  }
}

void Figure::Advance(TrackEntry& entry, float seconds) {
  entry.mixTime += seconds;
  // The entry blended from is not advanced any more: it stands still at the moment it was
  // replaced, and is let go when the blend is over.
  if (entry.mixTime >= entry.mix) entry.mixingFrom = nullptr;
  // So that a figure which changes its clip faster than it blends does not gather them without end.
  TrackEntry* oldest = &entry;
  // Three earlier entries stay. If D blends from C, B, A and Z in turn, the third step lands on A,
  // and Z is dropped.
  for (int depth = 0; depth < 3 && oldest; ++depth) oldest = oldest->mixingFrom.get();
  if (oldest) oldest->mixingFrom = nullptr;

  entry.playhead.Advance(entry.clip.timeline, entry.loop, seconds * entry.timeScale, stage,
                         [this, &entry](const AnimationEvent* reached) {
                           // Cleared before every handler, so that one which asks for a bone does
                           // not get a pose from before this step. A null `reached` is the end of
                           // a pass.
                           posed = false;
                           if (reached) return event(entry, *reached);
                           if (&entry.clip == &kEmptyClip) return;
                           entry.completed(entry);
                           completed(entry);
                         });
}

void Figure::Apply(const TrackEntry& entry, Pose& target) const {
  // The first clip of an upper track blends in from the tracks below; on track 0 there is only the rest pose.
  if (entry.mixTime >= entry.mix || (!entry.mixingFrom && entry.track == 0)) {
    return entry.clip.Sample(entry.playhead.Time(), entry.loop, target);
  }
  // Copied before the old clip writes to `target`: bones that the new clip does not move then
  // blend back to the tracks below and do not stick to the old clip. Half way through the mix the
  // new clip already weighs about 0.71.
  Pose own = target;
  entry.clip.Sample(entry.playhead.Time(), entry.loop, own);
  if (entry.mixingFrom) Apply(*entry.mixingFrom, target);
  rig->Blend(target, own, Eased(Ease::OutSine, entry.mixTime / entry.mix));
}

void Figure::EnsurePosed() const {
  if (posed) return;
  // Starts from the rest pose each time, so nothing is left over from clips that have gone.
  // `scale` is not part of the result, so a change to it needs no new posing.
  pose = GetRig().restPose;
  for (const Track& track : tracks) {
    if (track.current) Apply(*track.current, pose);
  }
  rig->Place(pose, age, pinned, placed);
  posed = true;
  ++timesPosed;
}

Affine Figure::PixelsToUnits() const { return Affine::Scaling(scale / GetRig().pixelsPerUnit); }

Affine Figure::BoneTransform(int bone) const {
  EnsurePosed();
  // The scaling on the right cancels the one from pixels to units, so that what hangs on a bone
  // keeps its own size. With 100 pixels to a unit, 1/100 times 100 gives 1, and only the place is
  // converted.
  return PixelsToUnits() * placed.at(bone) * Affine::Scaling(Vec2(rig->pixelsPerUnit));
}

void Figure::PinBone(int bone, std::optional<Vec2> position) {
  if (position && scale.x != 0 && scale.y != 0) {
    // Kept in the rig's pixels at the present scale. If the figure is flipped or resized later,
    // the pin moves with it until it is set again. A scale of 0 has no inverse, so it removes the
    // pin.
    pinned[bone] = PixelsToUnits().Inverse() * *position;
  } else {
    pinned.erase(bone);
  }
  posed = false;
}
