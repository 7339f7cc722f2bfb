#include "ui/framework/tutorials/tutorial_views.h"

#include <algorithm>
#include <array>
#include <cmath>

#include "platform/draw/screen.h"
#include "platform/navigation/window.h"
#include "platform/ui/button.h"
#include "platform/ui/canvas.h"
#include "platform/ui/inspect.h"
#include "ui/framework/tutorials/tutorial_step.h"

namespace {

constexpr float kReach = 24;
constexpr float kRingGap = 10;
constexpr std::array<Vec2, 4> kSides{Vec2(1, 0), Vec2(-1, 0), Vec2(0, -1), Vec2(0, 1)};

/// From the fingertip along the arm of a hand on the right: the ways in which it may reach in.
constexpr std::array<Vec2, 4> kArms{Vec2(0.92f, -0.38f), Vec2(0.38f, -0.92f), Vec2(0.38f, 0.92f), Vec2(0.92f, 0.38f)};

/// How much of the arm would lie over texts or off the screen.
int Covers(Vec2 fingertip, Vec2 direction, float pixelsPerUnit, const Rect& screen, const std::vector<Rect>& letters) {
  int covered = 0;
  for (float along = 20; along <= 240; along += 20) {
    for (const float across : {-40.0f, 0.0f, 40.0f}) {
      const Vec2 point = fingertip + (direction * along + Vec2(-direction.y, direction.x) * across) * pixelsPerUnit;
      const bool hidesText = std::ranges::any_of(letters, [&](const Rect& text) { return text.Contains(point); });
      covered += hidesText || !screen.Contains(point);
    }
  }
  return covered;
}

}  // namespace

REGISTER_COMPONENT(UISoftTutorialView)
REGISTER_COMPONENT(UIForceTutorialView)

void UIBaseTutorialView::Initialize(const FeatureTutorialStepRuntime& runtime) {
  for (const Ref<SceneObject>& hand : handSigns) hand->SetActive(false);
  stepRuntime = runtime;
}

void UIBaseTutorialView::EquipTargetObject() {
  FollowTarget();
  const Rect screen = Rect::FromMinMax(Vec2(0), Screen::Size());
  const float pixelsPerUnit = Canvas::RootOf(Owner())->ScaleFactor();
  const Vec2 size = stepRuntime->TargetObject()->GetRectTransform().ScreenRect().Size() / pixelsPerUnit;
  ring->SetSize(size + 2 * kRingGap);

  const Vec2 target = dynamicObjectParent->Position(), fromCenter = target - screen.Center();
  const bool beside = stepRuntime->Request().handSignHorizontal;
  const size_t side = beside ? (fromCenter.x < 0 ? 0 : 1) : (fromCenter.y > 0 ? 2 : 3);
  // It only touches the edge, so that it covers nothing that the target shows.
  const Vec2 edge = kSides.at(side) * glm::max(size / 2.0f - kReach, Vec2(0));
  const std::vector<Rect> letters = UiInspect::Letters();
  const auto onItsSide = [&](Vec2 arm) {
    return beside ? Vec2(kSides.at(side).x * arm.x, arm.y) : Vec2(arm.y, kSides.at(side).y * arm.x);
  };
  const Vec2 arm = onItsSide(std::ranges::min(kArms, {}, [&](Vec2 candidate) {
    return Covers(target + edge * pixelsPerUnit, onItsSide(candidate), pixelsPerUnit, screen, letters);
  }));

  SceneObject& hand = *handSigns.at(side);
  hand.SetActive(true);
  RectTransform::Of(hand).SetAnchoredPosition(edge);
  hand.GetTransform().SetLocalRotation(RotationZ(glm::degrees(std::atan2(-arm.y, -arm.x))));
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
