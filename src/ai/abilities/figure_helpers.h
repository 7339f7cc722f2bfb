#pragma once

// Small aids to how an enemy looks.

#include <string>
#include <vector>

#include "platform/data/fields.h"
#include "platform/math/rect.h"
#include "platform/scene/transform.h"

class FigureRenderer;

/// Dresses the figure of its branch in other skins.
class SkeletonHelper : public Component {
 public:
  void OnBind() override;
  /// An unknown name changes nothing, with a warning.
  void ChangeSkin(const std::string& newSkinName) const;
  /// Later skins cover earlier ones.
  void ChangeMultipleSkins(const std::vector<std::string>& newSkinNames) const;

 private:
  Ref<FigureRenderer> _skeletonAnimation;
};

/// Keeps an object, which steers a bone, as near to the hero as a box lets it.
class BoneFollowTarget : public Component {
 public:
  void OnStart() override;
  void OnFrame() override;
  Vec3 LimitInBounds(Vec3 currentPosition) const { return ToVec3(bounds.ToRect().ClosestPoint(currentPosition)); }

  Ref<Transform> boneFollower;
  Ref<Transform> _target;  // the hero, unless set
  Bounds bounds;           // in the world
  FIELDS(BoneFollowTarget, boneFollower, Named("target", _target), bounds)
};

/// Shows a pooled object's trails only a moment after it is enabled, so that they do not streak from its last place.
class DelayShowTrail : public Component {
 public:
  void OnEnable() override;
  void OnDisable() override { Show(false); }

  std::vector<Ref<SceneObject>> trails;
  float timeDelay = 0.1f;
  FIELDS(DelayShowTrail, trails, timeDelay)

 private:
  void Show(bool active) const;
};
