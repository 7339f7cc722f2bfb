/*
 * Finds a rig's parts by name, blends poses and turns a pose into a transform for each bone. A
 * pose is one row of numbers, the bones' before the slots', and Blend tells from the index what a
 * number means. Place goes through the bones in order and builds each on ones already placed, with
 * Reach bending the limbs towards their targets.
 */
#include "platform/animation/rig.h"

#include "platform/math/geometry.h"

namespace {

template <class T>
int IndexOf(const std::vector<T>& list, std::string_view name) {
  // The first of equal names wins.
  const auto found = std::ranges::find(list, name, &T::name);
  return found == list.end() ? -1 : static_cast<int>(found - list.begin());
}

/// The turns of a limb's two bones that bring its end to `goal`, which is measured from the limb's top.
Vec2 Reach(const Rig& rig, const Rig::Limb& limb, Vec2 goal) {
  const Vec2 upper = rig.bones[limb.lower].at - rig.bones[limb.upper].at;
  const Vec2 lower = rig.bones[limb.target].at - rig.bones[limb.lower].at;
  const float a = glm::length(upper), b = glm::length(lower), distance = std::max(glm::length(goal), 0.01f);
  const auto corner = [](float side, float otherSide, float opposite) {
    // The law of cosines. Bones of 3 and 4 with the goal at 5 give 0.6 at the top, about 53
    // degrees. With the goal at 8 it comes to 1.19, which is held to 1: the limb is stretched
    // straight.
    const float cosine = (side * side + otherSide * otherSide - opposite * opposite) / (2 * side * otherSide);
    return std::acos(Math::Clamp(cosine, -1, 1)) * Math::kRadToDeg;
  };
  const float side = limb.bendsBack ? -1 : 1;
  const float upperTurn = Math::AngleOf(goal) + side * corner(a, distance, b) - Math::AngleOf(upper);
  const float lowerTurn = Math::AngleOf(goal) - side * corner(b, distance, a) - Math::AngleOf(lower);
  // The lower bone is carried round by the upper one, so only the difference is its own.
  return {upperTurn, lowerTurn - upperTurn};
}

}  // namespace

int Rig::FindBone(std::string_view name) const { return IndexOf(bones, name); }

int Rig::FindSlot(std::string_view name) const { return IndexOf(slots, name); }

const AnimationClip* Rig::FindClip(std::string_view name) const {
  const int index = IndexOf(clips, name);
  return index < 0 ? nullptr : &clips[index];
}

const Skin* Rig::FindSkin(std::string_view name) const {
  const int index = IndexOf(skins, name);
  return index < 0 ? nullptr : &skins[index];
}

const AnimationClip& Rig::GetClip(std::string_view name) const {
  if (const AnimationClip* clip = FindClip(name)) return *clip;
  throw std::invalid_argument(fmt::format("The rig has no clip \"{}\"", name));
}

const Skin& Rig::GetSkin(std::string_view name) const {
  if (const Skin* skin = FindSkin(name)) return *skin;
  throw std::invalid_argument(fmt::format("The rig has no skin \"{}\"", name));
}

void Rig::Blend(Pose& pose, const Pose& to, float t) const {
  const int firstSlot = SlotChannel(0);
  for (int i = 0; i < std::ssize(pose); ++i) {
    if (pose[i] == to[i]) continue;
    const bool isAngle = i < firstSlot && i % kValuesPerBone == kAngle;
    // A part is an index, so it switches at once: half way from 2 to 6 would be 4, a picture of
    // something else.
    const bool isPart = i >= firstSlot && (i - firstSlot) % kValuesPerSlot == kPart;
    pose[i] = isPart ? to[i] : isAngle ? Math::LerpAngle(pose[i], to[i], t) : Math::Lerp(pose[i], to[i], t);
  }
}

// Parents, and bones that others turn with, must come earlier in the list. So must a limb's target
// before its upper bone, and the upper before the lower.
void Rig::Place(const Pose& pose, double time, const std::map<int, Vec2>& pinned, std::vector<Affine>& placed) const {
  placed.resize(bones.size());
  std::vector<float> limbTurns(bones.size());
  for (int i = 0; i < std::ssize(bones); ++i) {
    const Bone& bone = bones[i];
    const float* value = &pose[BoneChannel(i)];
    const Affine parent = bone.parent < 0 ? Affine{} : placed[bone.parent];
    const Vec2 offset = bone.at - (bone.parent < 0 ? Vec2(0) : bones[bone.parent].at) + Vec2(value[kX], value[kY]);

    for (const Limb& limb : limbs) {
      if (limb.upper != i || parent.Determinant() == 0) continue;
      // The goal is brought into the parent's space and measured from the limb's top. A parent
      // scaled to nothing has no inverse, so its limbs are left to the clip.
      const Vec2 turns = Reach(*this, limb, parent.Inverse() * placed[limb.target].origin - offset);
      limbTurns[limb.upper] = turns.x;
      limbTurns[limb.lower] = turns.y;
    }

    float angle = value[kAngle] + limbTurns[i];
    // `x` is the swing in degrees, `y` the seconds it takes and `z` a shift in whole swings. With
    // 4, 2 and 0, the bone is 4 degrees over at half a second.
    if (bone.sway.x != 0) angle += bone.sway.x * std::sin(2 * Math::kPi * (time / bone.sway.y - bone.sway.z));
    const Affine& turner = bone.turnsWith < 0 ? parent : placed[bone.turnsWith];
    placed[i] = turner * Affine::Of({0, 0}, angle, {value[kScaleX], value[kScaleY]});
    const auto pin = pinned.find(i);
    // The place comes from the parent even when the turn comes from another bone. A pin replaces
    // only the place.
    placed[i].origin = pin == pinned.end() ? parent * offset : pin->second;

    // A foot that is out of reach stays on its leg.
    for (const Limb& limb : limbs) {
      // Moves the target to the end of the limb as placed, so bones that hang on it must come
      // after the lower bone.
      if (limb.lower == i) placed[limb.target].origin = placed[i] * (bones[limb.target].at - bone.at);
    }
  }
}
