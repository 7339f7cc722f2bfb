#pragma once

#include "platform/data/fields.h"
#include "platform/scene/transform.h"

/// Keeps a label, a bar or an icon upright while its parent turns.
class RotateHandler : public Component {
 public:
  static constexpr bool DEFAULT_NOT_FOLLOW_PARENT = true;
  static constexpr bool DEFAULT_LOCK_SCALE = true;

  Quat InitialRotation() const { return _initialRotation; }
  Vec3 InitialScale() const { return _initialScale; }
  /// Mirrors it by its parent's facing, unless the scale is locked.
  void ConfigScale();
  void ConfigRotation() { GetTransform().SetRotation(_initialRotation); }

  void OnBind() override;
  void OnStart() override;
  void OnLateFrame() override;

  bool NotFollowParent = DEFAULT_NOT_FOLLOW_PARENT;
  bool LockScale = DEFAULT_LOCK_SCALE;

 private:
  Ref<Transform> parent;
  Quat _initialRotation{1, 0, 0, 0};
  Vec3 _initialScale{1};
  FIELDS(RotateHandler, Named("notFollowParent", NotFollowParent), Named("lockScale", LockScale), parent)
};
