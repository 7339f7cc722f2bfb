/*
 * Sets its object back to its starting rotation late in each frame, as long as a parent is known
 * and NotFollowParent is on.
 */
#include "gameplay/scene/rotate_handler.h"

REGISTER_COMPONENT(RotateHandler)

void RotateHandler::OnBind() {
  // A parent set through the fields takes precedence over the one in the hierarchy.
  if (!parent) parent = GetTransform().Parent();
}

void RotateHandler::OnStart() {
  _initialRotation = GetTransform().Rotation();
  _initialScale = GetTransform().LocalScale();
}

void RotateHandler::OnLateFrame() {
  if (!parent || !NotFollowParent) return;
  ConfigScale();
  ConfigRotation();
}

void RotateHandler::ConfigScale() {
  if (LockScale) return;
  Vec3 scale = GetTransform().LocalScale();
  scale.x = parent->Rotation().y <= 0 ? -1 : 1;
  GetTransform().SetLocalScale(scale);
}
