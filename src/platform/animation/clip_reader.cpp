/*
 * Turns poses and clips from JSON into the channels of a rig's animation clips. ReadDraft builds a
 * clip as a list of keyed poses, starting from its base if it has one, and Compile turns that list
 * into one row of values per channel. Pose names are resolved while keys are read, and ReadChannel
 * maps each name in a pose to channel numbers. The rig must already have its bones, slots and rest
 * pose; finished clips and new part names are added to it.
 */
#include "platform/animation/clip_reader.h"

#include "platform/animation/reading.h"
#include "platform/animation/rig.h"
#include "platform/math/color.h"

using detail::ReadItems, detail::ReadMembers, detail::Unknown;

namespace {

// Poses may name poses and clips may build on clips. A circle is noticed by its depth and
// reported, where it would otherwise recurse without end.
constexpr int kMaxNesting = 32;

/// The channels that a key sets.
using PoseValues = std::map<int, float>;

// Channels that are missing from `values` take the rest pose when the clip is compiled.
struct Key {
  float time = 0;
  PoseValues values;
  std::optional<Ease> ease;
};

/// A clip whose keys are still poses, so that another clip can change them.
struct Draft {
  AnimationClip clip;
  std::vector<Key> keys;

  // Keys, smear and timeline move together, or events would drift away from the poses they belong
  // to.
  void Retime(const std::function<float(float)>& newTime) {
    for (Key& key : keys) key.time = newTime(key.time);
    if (clip.smear) clip.smear = {newTime(clip.smear->from), newTime(clip.smear->to)};
    clip.timeline.Retime(newTime);
  }
};

/// Stretches time evenly between the (old, new) pairs, and only shifts what comes after the last.
float Warp(const std::vector<Vec2>& pairs, float time) {
  // The pairs start from an implied (0, 0) and must be in ascending order. With (1, 2) and (3, 5),
  // time 2 lies halfway between them and becomes 3.5, while time 4 comes after the last and
  // becomes 4 - 3 + 5 = 6.
  Vec2 from{0, 0};
  for (const Vec2& to : pairs) {
    if (time <= to.x) return Math::Lerp(from.y, to.y, Math::InverseLerp(from.x, to.x, time));
    from = to;
  }
  return time - from.x + from.y;
}

class ClipReader {
 public:
  ClipReader(const Json& poses, const Json& clips, Rig& rig) : poses(poses), clips(clips), rig(rig) {}

  /// A name, an object of channels, or a list of those laid one over another.
  void ReadPose(const Json& json, PoseValues& values, bool swapSides = false, int depth = 0) {
    if (depth > kMaxNesting) throw JsonError("the pose contains itself");
    if (json.IsArray()) {
      // Later items overwrite the channels of earlier ones, or add to them where the name ends in
      // "+".
      ReadItems(json, [&](const Json& item) { ReadPose(item, values, swapSides, depth + 1); });
    } else if (json.IsString()) {
      // A leading "~" swaps front and back for the whole named pose.
      const bool swaps = json.AsString().starts_with('~');
      const Json* named = poses.Find(json.AsString().substr(swaps));
      // Mentions eases too, because a misspelt ease in a key ends up here as a pose name.
      if (!named) throw Unknown("pose or ease", json.AsString());
      // Two swaps cancel out: a "~" inside a pose that is itself swapped gives the original sides.
      ReadPose(*named, values, swapSides != swaps, depth + 1);
    } else {
      ReadMembers(json,
                  [&](const std::string& name, const Json& value) { ReadChannel(name, value, swapSides, values); });
    }
  }

  Draft ReadDraft(const Json& json, int depth = 0) {
    Draft draft;
    if (const Json* base = json.Find("base")) {
      if (!clips.Has(base->AsString())) throw Unknown("clip", base->AsString());
      if (depth > kMaxNesting) throw JsonError("the clip is its own base");
      // The base comes back complete, with its own base, retiming and overlay already applied.
      draft = ReadDraft(clips.At(base->AsString()), depth + 1);
    }
    Timeline& timeline = draft.clip.timeline;

    // What is inherited is retimed first, because the clip's own times are final.
    if (const Json* retime = json.Find("retime")) {
      draft.Retime(std::bind_front(Warp, FromJson<std::vector<Vec2>>(*retime, JsonStyle::Asset)));
    }
    // A new length without new keys stretches what was inherited: from 0.8 to 0.4, a key at 0.6
    // moves to 0.3. It applies after "retime", to the length which that left.
    if (json.Has("length") && !json.Has("keys") && timeline.length > 0) {
      draft.Retime([factor = json["length"].AsFloat() / timeline.length](float time) { return time * factor; });
    }

    ReadMembers(json, [&](const std::string& name, const Json& value) {
      if (name == "keys") {
        // Replaces the inherited keys as a whole; the two lists are not merged.
        draft.keys = ReadKeys(value);
        if (!json.Has("length")) timeline.length = draft.keys.empty() ? 0 : draft.keys.back().time;
      } else if (name == "loop") {
        draft.clip.loop = value.AsBool();
      } else if (name == "mix") {
        draft.clip.mix = value.AsFloat();
      } else if (name == "smear") {
        // A null removes the smear that came from the base.
        draft.clip.smear.reset();
        if (!value.IsNull()) draft.clip.smear = {value.At(0).AsFloat(), value.At(1).AsFloat()};
      } else if (name != "base" && name != "retime" && name != "with" && !timeline.ReadMember(name, value)) {
        throw Unknown("field", name);
      }
    });
    // After the members, so that it covers the keys whether they are inherited or the clip's own.
    // Relative channels add to each key's own value.
    if (const Json* overlay = json.Find("with")) {
      for (Key& key : draft.keys) ReadPose(*overlay, key.values);
    }
    return draft;
  }

  AnimationClip Compile(Draft draft) const {
    AnimationClip& clip = draft.clip;
    std::vector<Key>& keys = draft.keys;
    const float last = std::max(clip.timeline.LastMoment(), keys.empty() ? 0 : keys.back().time);
    // Keys and timeline moments must fit within the clip, so a length that was given too short is
    // an error and is not extended.
    if (last > clip.Duration()) throw JsonError(fmt::format("the clip ends at {}, before {}", clip.Duration(), last));
    // A loop returns to its first pose. Keys at 0 and 0.4 in a loop of length 0.6 get a third at
    // 0.6 with the values of the first.
    if (clip.loop && !keys.empty() && keys.back().time < clip.Duration()) {
      keys.push_back({clip.Duration(), keys.front().values, keys.front().ease});
    }

    std::map<int, AnimationClip::Channel> channels;
    for (const Key& key : keys) {
      // Times must strictly increase, so two keys at the same time are refused as well.
      if (!clip.keyTimes.empty() && key.time <= clip.keyTimes.back()) throw JsonError("the keys are out of order");
      clip.keyTimes.push_back(key.time);
      clip.keyEases.push_back(key.ease);
      for (const auto& [index, value] : key.values) channels[index].index = index;
    }
    for (auto& [index, channel] : channels) {
      // A part is an index into a list of names, and a value between two of them would mean
      // nothing.
      channel.stepped = index >= rig.SlotChannel(0) && (index - rig.SlotChannel(0)) % Rig::kValuesPerSlot == Rig::kPart;
      // One value for each key, so that position i in each row belongs to `keyTimes[i]`, even
      // where the key does not mention the channel.
      for (const Key& key : keys) channel.values.push_back(ValueOf(key.values, index));
    }
    AddTrailingBones(channels);

    for (auto& [index, channel] : channels) clip.channels.push_back(std::move(channel));
    // Orders by delay and keeps channels of equal delay in the order of their numbers.
    std::ranges::stable_sort(clip.channels, {}, &AnimationClip::Channel::delay);
    clip.Smooth();
    // `clip` is a reference, so without the move it would be copied.
    return std::move(clip);
  }

 private:
  float ValueOf(const PoseValues& values, int channel) const {
    const auto found = values.find(channel);
    return found == values.end() ? rig.restPose[channel] : found->second;
  }

  void AddTrailingBones(std::map<int, AnimationClip::Channel>& channels) const {
    for (int i = 0; i < std::ssize(rig.bones); ++i) {
      const Rig::Bone& bone = rig.bones[i];
      const auto leader = channels.find(rig.BoneChannel(bone.parent) + Rig::kAngle);
      if (bone.trails <= 0 || leader == channels.end()) continue;
      // The copy includes the leader's delay, so delays add up along a chain: two bones in a row
      // that trail by 0.1 follow at 0.1 and 0.2. For that, a parent must come before its children
      // in `bones`.
      AnimationClip::Channel follower = leader->second;
      follower.index = rig.BoneChannel(i) + Rig::kAngle;
      follower.delay += bone.trails;
      // A bone whose angle the clip sets itself keeps that and does not trail.
      channels.try_emplace(follower.index, follower);
    }
  }

  std::vector<Key> ReadKeys(const Json& json) {
    std::vector<Key> keys;
    ReadItems(json, [&](const Json& entry) {
      Key key{entry.At(0).AsFloat()};
      bool hasPose = false;
      for (const Json& item : std::span(entry.Items()).subspan(1)) {
        // An ease's name wins over a pose of the same name.
        if (const auto ease = item.IsString() ? ParseEnum<Ease>(item.AsString()) : std::nullopt) {
          key.ease = ease;
          continue;
        }
        // A key that begins with an object of channels changes just those and keeps the rest of
        // the previous key. One that begins with a pose name or a list starts afresh, and what it
        // leaves out goes to the rest pose.
        if (!std::exchange(hasPose, true) && item.IsObject() && !keys.empty()) key.values = keys.back().values;
        ReadPose(item, key.values);
      }
      // A key with no pose holds the previous one.
      if (!hasPose && !keys.empty()) key.values = keys.back().values;
      keys.push_back(std::move(key));
    });
    return keys;
  }

  void ReadChannel(std::string name, const Json& json, bool swapSides, PoseValues& values) {
    const bool adds = name.ends_with('+');
    if (adds) name.pop_back();
    // Relative to what the key has so far, or else to the rest pose. The right side is evaluated
    // first, so the lookup happens before `values[channel]` can create an entry of 0.
    const auto set = [&](int channel, float value) { values[channel] = value + (adds ? ValueOf(values, channel) : 0); };

    // Without a slot's name these two apply to the whole figure.
    if (name == "alpha" || name == "tint") name.insert(0, ".");
    const size_t dot = name.find('.');
    std::string target = name.substr(0, dot);
    const std::string property = dot == std::string::npos ? "" : name.substr(dot + 1);
    // The side is the last letter of the bone's or slot's name, and other names stay as they are.
    if (swapSides && target.ends_with('F')) {
      target.back() = 'B';
    } else if (swapSides && target.ends_with('B')) {
      target.back() = 'F';
    }

    if (property.empty() || property == "scale") {
      if (rig.FindBone(target) < 0) throw Unknown("bone", target);
      const int bone = rig.BoneChannel(rig.FindBone(target));
      if (property == "scale") {
        const auto scale = FromJson<Vec2>(json, JsonStyle::Asset);
        set(bone + Rig::kScaleX, scale.x);
        set(bone + Rig::kScaleY, scale.y);
      } else if (json.IsNumber()) {
        set(bone + Rig::kAngle, -json.AsFloat());
      } else {
        // Data has y and angles in the opposite sense to the rig: [3, 4, 30] is stored as 3, -4
        // and -30.
        if (json.Size() != 2 && json.Size() != 3) json.Expected("an angle, [x, y] or [x, y, angle]");
        set(bone + Rig::kX, json.At(0).AsFloat());
        set(bone + Rig::kY, -json.At(1).AsFloat());
        if (json.Size() == 3) set(bone + Rig::kAngle, -json.At(2).AsFloat());
      }
      return;
    }

    if (!target.empty() && rig.FindSlot(target) < 0) throw Unknown("slot", target);
    const int slot = target.empty() ? rig.FigureChannel() : rig.SlotChannel(rig.FindSlot(target));
    if (property == "alpha") {
      set(slot + Rig::kAlpha, json.AsFloat());
    } else if (property == "tint") {
      const std::optional<Color> tint = Color::FromHtml(json.AsString());
      if (!tint) json.Expected("a colour");
      set(slot + Rig::kRed, tint->r);
      set(slot + Rig::kGreen, tint->g);
      set(slot + Rig::kBlue, tint->b);
    } else if (property == "part") {
      std::vector<std::string>& parts = rig.partNames;
      // For an unknown name the search gives the list's size, which is the index that the name
      // gets when it is appended. A "+" has no effect here.
      values[slot + Rig::kPart] = std::ranges::find(parts, json.AsString()) - parts.begin();
      if (values[slot + Rig::kPart] == parts.size()) parts.push_back(json.AsString());
    } else {
      throw Unknown("property", property);
    }
  }

  const Json& poses;
  const Json& clips;
  Rig& rig;
};

}  // namespace

void ReadClips(const Json& poses, const Json& clips, Rig& rig) {
  ClipReader reader(poses, clips, rig);
  ReadMembers(Json::Object({{"poses", poses}, {"clips", clips}}), [&](const std::string& section, const Json& entries) {
    ReadMembers(entries, [&](const std::string& name, const Json& json) {
      if (section == "poses") {
        // The result is thrown away: reading it makes a mistake show even in a pose that no clip
        // uses.
        PoseValues checked;
        // Clips with the hidden prefix are not compiled and serve only as bases for others, so a
        // mistake in one shows up when a clip builds on it.
        reader.ReadPose(json, checked);
      } else if (!name.starts_with(kHiddenClip)) {
        rig.clips.push_back(reader.Compile(reader.ReadDraft(json)));
        rig.clips.back().name = name;
      }
    });
  });
}
