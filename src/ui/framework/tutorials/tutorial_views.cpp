#include "ui/framework/tutorials/tutorial_views.h"

#include "platform/navigation/window.h"
#include "platform/ui/button.h"
#include "platform/ui/inspect.h"
#include "ui/framework/tutorials/tutorial_step.h"

REGISTER_COMPONENT(UISoftTutorialView)
REGISTER_COMPONENT(UIForceTutorialView)

void UIBaseTutorialView::Initialize(const FeatureTutorialStepRuntime& runtime) {
  for (const Ref<SceneObject>& hand : handSigns) hand->SetActive(false);
  stepRuntime = runtime;
}

void UIBaseTutorialView::EquipTargetObject() {
  FollowTarget();
  const Vec2 fromCenter = Vec2(dynamicObjectParent->Position()) - GetRectTransform().ScreenRect().Center();
  const size_t side =
      stepRuntime->Request().handSignHorizontal ? (fromCenter.x < 0 ? 0 : 1) : (fromCenter.y > 0 ? 2 : 3);
  handSigns.at(side)->SetActive(true);
}

void UIBaseTutorialView::FollowTarget() {
  if (!stepRuntime || !stepRuntime->TargetObject()) return;
  const Vec2 center = stepRuntime->TargetObject()->GetRectTransform().ScreenRect().Center();
  dynamicObjectParent->SetPosition(Vec3(center, 0));
}

void UIForceTutorialView::EquipTargetObject() {
  UIBaseTutorialView::EquipTargetObject();
  window = stepRuntime->GetView<StackedWindow>();
  if (window) window->dontHandleBackKey = true;
}

void UIForceTutorialView::UnequipTargetObject() {
  if (window) window->dontHandleBackKey = false;
}

bool UIForceTutorialView::LetsPointerIn(Vec2 localPoint) const {
  if (!stepRuntime || !stepRuntime->TargetObject()) return false;
  const Rect target = UiInspect::VisibleRect(stepRuntime->TargetObject()->Owner());
  return !target.IsEmpty() && !target.Contains(GetTransform().TransformPoint(Vec3(localPoint, 0)));
}
