/*
 * Ties an object to a bone of a figure, in one direction or the other. Follow either pins the bone
 * to the object's position or moves the object to the bone, and disabling releases a pinned bone.
 */
#include "platform/animation/bone_follower.h"

#include "platform/animation/figure_holder.h"
#include "platform/math/geometry.h"
#include "platform/scene/transform.h"

REGISTER_COMPONENT(BoneFollower)

void BoneFollower::OnBind() {
  if (!figure) figure = GetComponentInParent<FigureHolder>();
}

void BoneFollower::OnDisable() {
  if (drivesBone && figure && figure->figure.HasRig())
    figure->figure.PinBone(figure->figure.GetRig().FindBone(bone), {});
}

void BoneFollower::Follow() {
  if (!figure || !figure->figure.HasRig()) return;
  const int index = figure->figure.GetRig().FindBone(bone);
  if (index < 0) {
    // Disabled before the throw, so a wrong name is reported once and not in every frame.
    SetEnabled(false);
    throw std::invalid_argument(fmt::format("{}: the rig has no bone \"{}\"", Owner().Path(), bone));
  }

  const Transform& figureTransform = figure.As<Component>()->GetTransform();
  Transform& own = GetTransform();
  if (drivesBone) {
    const Vec2 local = ToVec2(figureTransform.InverseTransformPoint(own.Position()));
    return figure->figure.PinBone(index, figure->FigureToLocal().Inverse() * local);
  }

  const Affine place = figure->FigureToLocal() * figure->figure.BoneTransform(index);
  // From the bone's space through the figure and the world into the space of the object's parent.
  const auto inParent = [&](Vec2 point) {
    const Vec3 world = figureTransform.TransformPoint(ToVec3(place * point));
    return own.Parent() ? own.Parent()->InverseTransformPoint(world) : world;
  };
  const Vec3 position = inParent(offset);
  own.SetLocalPosition(position);
  // The angle comes from two mapped points, so it takes in the figure's own turning and mirroring.
  if (followsRotation) own.SetLocalRotation(RotationZ(Math::AngleOf(ToVec2(inParent(offset + Vec2(1, 0)) - position))));
}
