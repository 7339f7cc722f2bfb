#include "ui/framework/tutorials/tutorial_views.h"

#include <array>

#include "platform/navigation/window.h"
#include "platform/ui/button.h"
#include "platform/ui/inspect.h"
#include "ui/framework/tutorials/tutorial_step.h"

namespace {

constexpr float kReach = 70;
constexpr float kLow = 0.35f;  // of the screen's height, below its middle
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
  const Rect screen = GetRectTransform().ScreenRect();
  const Vec2 fromCenter = Vec2(dynamicObjectParent->Position()) - screen.Center();
  const bool beside = stepRuntime->Request().handSignHorizontal;
  const size_t side = beside ? (fromCenter.x < 0 ? 0 : 1) : (fromCenter.y > 0 ? 2 : 3);
  SceneObject& hand = *handSigns.at(side);
  hand.SetActive(true);
  // It reaches in from the edge, so that it does not cover what a wide button says.
  const Vec2 edge = glm::max(stepRuntime->TargetObject()->LocalRect().Size() / 2.0f - kReach, Vec2(0));
  RectTransform::Of(hand).SetAnchoredPosition(kSides.at(side) * edge);
  if (!beside || fromCenter.y > -kLow * screen.height) return;
  // The arm comes from below, where there is no room. Mirrored, it comes from above.
  hand.GetTransform().SetLocalRotation(glm::inverse(hand.GetTransform().LocalRotation()));
  hand.GetTransform().SetLocalScale(hand.GetTransform().LocalScale() * Vec3(1, -1, 1));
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
