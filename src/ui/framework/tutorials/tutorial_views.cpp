#include "ui/framework/tutorials/tutorial_views.h"

#include <array>

#include "platform/navigation/window.h"
#include "platform/ui/button.h"
#include "platform/ui/inspect.h"
#include "ui/framework/tutorials/tutorial_step.h"

namespace {

constexpr float kReach = 70;
constexpr std::array<Vec2, 4> kSides{Vec2(1, 0), Vec2(-1, 0), Vec2(0, -1), Vec2(0, 1)};

}  // namespace

REGISTER_COMPONENT(UISoftTutorialView)
REGISTER_COMPONENT(UIForceTutorialView)

void UIBaseTutorialView::Initialize(const FeatureTutorialStepRuntime& runtime) {
  for (const Ref<SceneObject>& hand : handSigns) hand->SetActive(false);
  stepRuntime = runtime;
}

void UIBaseTutorialView::EquipTargetObject() {
  FollowTarget();
  const Vec2 fromCenter = Vec2(dynamicObjectParent->Position()) - GetRectTransform().ScreenRect().Center();
  const bool beside = stepRuntime->Request().handSignHorizontal;
  const size_t side = beside ? (fromCenter.x < 0 ? 0 : 1) : (fromCenter.y > 0 ? 2 : 3);
  SceneObject& hand = *handSigns.at(side);
  hand.SetActive(true);
  // It reaches in from the edge, so that it does not cover what a wide button says.
  const Vec2 edge = glm::max(stepRuntime->TargetObject()->LocalRect().Size() / 2.0f - kReach, Vec2(0));
  RectTransform::Of(hand).SetAnchoredPosition(kSides.at(side) * edge);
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
