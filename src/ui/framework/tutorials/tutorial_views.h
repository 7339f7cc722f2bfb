#pragma once

#include <vector>

#include "platform/core/task.h"
#include "platform/ui/widget.h"

class FeatureTutorialStepRuntime;
class StackedWindow;

/// Points at the target of a tutorial's step: a ring around it, and a hand whose arm hides as little text as can be.
class UIBaseTutorialView : public Widget {
 public:
  void Initialize(const FeatureTutorialStepRuntime& runtime);
  virtual void EquipTargetObject();
  virtual void UnequipTargetObject() {}

  void OnLateFrame() override { FollowTarget(); }

 protected:
  Ref<const FeatureTutorialStepRuntime> stepRuntime;

 private:
  void FollowTarget();
  Task<> TurnArm(Ref<SceneObject> hand, Vec2 side, Vec2 edge, CancelToken token);

  Ref<Transform> dynamicObjectParent;
  Ref<RectTransform> ring;
  std::vector<Ref<SceneObject>> handSigns;  // right of, left of, below and above the target
  FIELDS(UIBaseTutorialView, dynamicObjectParent, ring, handSigns)
};

class UISoftTutorialView : public UIBaseTutorialView {
  FIELDS(UISoftTutorialView)
};

/// Keeps the player from everything but the target: the rest of the window, and the back key.
class UIForceTutorialView : public UIBaseTutorialView {
 public:
  void EquipTargetObject() override;
  void UnequipTargetObject() override;

  bool StopsPointer() const override { return true; }
  /// It takes what misses the target, and nothing while that is hidden.
  bool LetsPointerIn(Vec2 localPoint) const override;

 private:
  FIELDS(UIForceTutorialView)

  Ref<StackedWindow> window;
};
