#pragma once

#include <map>
#include <optional>
#include <string>
#include <string_view>
#include <vector>

#include "platform/animation/animation_clip.h"
#include "platform/animation/skin.h"
#include "platform/draw/affine.h"

/// A kind of figure: its bones, the slots that carry pictures, and all its skins and clips. See docs/animation.md.
/// Lengths are in the pixels of its drawings. Files are y down and clockwise like the SVG; here all is y up.
class Rig {
 public:
  struct Bone {
    std::string name;
    int parent = -1;  // earlier in the list, as is `turnsWith`
    Vec2 at{0};
    int turnsWith = -1;  // takes its angle and scale from this bone and only its place from the parent
    float trails = 0;    // repeats the parent's angle this many seconds later
    Vec3 sway{0};        // degrees, period and phase of a wave that never stops
  };

  /// Two bones that bend so that they end at a third.
  struct Limb {
    int upper;
    int lower;
    int target;
    bool bendsBack;
  };

  struct Slot {
    std::string name;
    int bone = 0;
    std::vector<int> bends;  // a chain of bones along which the picture is bent
    float smear = 0;         // the picture is dragged along the last so many seconds of the bone's path
  };

  enum BoneValue { kX, kY, kAngle, kScaleX, kScaleY, kValuesPerBone };
  enum SlotValue { kRed, kGreen, kBlue, kAlpha, kPart, kValuesPerSlot };

  int BoneChannel(int bone) const { return bone * kValuesPerBone; }
  int SlotChannel(int slot) const { return BoneChannel(static_cast<int>(bones.size())) + slot * kValuesPerSlot; }
  /// The colour of the whole figure is kept like that of one more slot.
  int FigureChannel() const { return SlotChannel(static_cast<int>(slots.size())); }

  /// Finding gives -1 or null when there is none of that name.
  int FindBone(std::string_view name) const;
  int FindSlot(std::string_view name) const;
  const AnimationClip* FindClip(std::string_view name) const;
  const Skin* FindSkin(std::string_view name) const;
  /// Getting throws when there is none of that name.
  const AnimationClip& GetClip(std::string_view name) const;
  const Skin& GetSkin(std::string_view name) const;

  /// Moves `pose` the share `t` of the way to `to`, turning each bone the short way round.
  void Blend(Pose& pose, const Pose& to, float t) const;
  /// Works out where each bone is. `time` drives the sway, and `pinned` holds some bones at places of their own.
  void Place(const Pose& pose, double time, const std::map<int, Vec2>& pinned, std::vector<Affine>& placed) const;

  float pixelsPerUnit = 32;
  std::vector<Bone> bones;
  std::vector<Limb> limbs;
  std::vector<Slot> slots;             // from back to front
  std::vector<std::string> partNames;  // what a `kPart` channel counts in; begins with the slots' own names
  Pose restPose;
  std::vector<AnimationClip> clips;
  std::vector<Skin> skins;
  std::vector<std::string> initialSkins;
};

void ReadJson(const Json& json, Rig& rig, JsonReader& reader);
