/*
 * Points the player at a step's target with a ring and one of four hands, and for forced steps
 * blocks the rest of the page. Initialize must come before EquipTargetObject, which places the
 * ring and hand and starts TurnArm. From then on FollowTarget keeps the parent object on the
 * target each frame, while TurnArm looks at intervals for an arm angle that hides less text.
 */
#include "ui/framework/tutorials/tutorial_views.h"

#include <algorithm>
#include <array>
#include <cmath>
#include <optional>

#include "platform/core/wait.h"
#include "platform/draw/screen.h"
#include "platform/navigation/window.h"
#include "platform/ui/button.h"
#include "platform/ui/canvas.h"
#include "platform/ui/inspect.h"
#include "ui/framework/tutorials/tutorial_step.h"

namespace {

// How far the fingertip reaches in from the target's edge, in canvas units. On a target 100 units
// wide it lies 50 - 24 = 26 units from the centre; below 48 units it lies on the centre.
constexpr float kReach = 24;
constexpr float kRingGap = 10;
constexpr float kLookInterval = 0.25f;  // seconds
// Same order as handSigns, since one index picks from both. Positive y is up.
constexpr std::array<Vec2, 4> kSides{Vec2(1, 0), Vec2(-1, 0), Vec2(0, -1), Vec2(0, 1)};

/// From the fingertip along the arm of a hand on the right: the ways in which it may reach in.
constexpr std::array<Vec2, 4> kArms{Vec2(0.92f, -0.38f), Vec2(0.38f, -0.92f), Vec2(0.38f, 0.92f), Vec2(0.92f, 0.38f)};

/// How much of the arm would lie over texts or off the screen.
int Covers(Vec2 fingertip, Vec2 direction, float pixelsPerUnit, const Rect& screen, const std::vector<Rect>& letters) {
  // Samples 12 distances along the arm in 3 lanes, so the result runs from 0 to 36. A point that
  // is both over text and off the screen counts once.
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
  // Must come first, because the side is chosen below from the parent's position.
  FollowTarget();
  const float pixelsPerUnit = Canvas::RootOf(Owner())->ScaleFactor();
  // Screen pixels divided by the scale give canvas units. The ring adds its gap on both sides, so
  // a target of 200 by 80 gets a ring of 220 by 100.
  const Vec2 size = stepRuntime->TargetObject()->GetRectTransform().ScreenRect().Size() / pixelsPerUnit;
  ring->SetSize(size + 2 * kRingGap);

  const Vec2 fromCenter = dynamicObjectParent->Position() - Vec3(Screen::Size() / 2.0f, 0);
  const bool beside = stepRuntime->Request().handSignHorizontal;
  // Picks the side that faces the middle of the screen, where there is more room: a target in the
  // left half gets the hand on its right, one in the upper half the hand below.
  const size_t side = beside ? (fromCenter.x < 0 ? 0 : 1) : (fromCenter.y > 0 ? 2 : 3);
  // It only touches the edge, so that it covers nothing that the target shows.
  const Vec2 edge = kSides.at(side) * glm::max(size / 2.0f - kReach, Vec2(0));
  SceneObject& hand = *handSigns.at(side);
  hand.SetActive(true);
  RectTransform::Of(hand).SetAnchoredPosition(edge);
  // TurnArm loops without an exit of its own, so the token is what stops it.
  TurnArm(hand, kSides.at(side), edge, DisableToken()).Forget();
}

Task<> UIBaseTutorialView::TurnArm(Ref<SceneObject> hand, Vec2 side, Vec2 edge, CancelToken token) {
  // Mirrors the arm for a hand on the left and swaps the axes for one above or below. Below, with
  // side (0, -1), the arm (0.92, -0.38) becomes (-0.38, -0.92), which runs mostly downwards.
  const auto onItsSide = [side](Vec2 arm) {
    return side.x != 0 ? Vec2(side.x * arm.x, arm.y) : Vec2(arm.y, side.y * arm.x);
  };
  // The page below may show other texts by and by. The arm rests as long as it hides no more than it had to.
  std::optional<Vec2> arm;
  // The delay sits in the loop's increment, so the first angle is set without waiting, and
  // `continue` still waits before the next look.
  for (int hidden = 0;; co_await DelayUnscaled(kLookInterval, token)) {
    const Rect screen = Rect::FromMinMax(Vec2(0), Screen::Size());
    const float pixelsPerUnit = Canvas::RootOf(Owner())->ScaleFactor();
    const Vec2 fingertip = Vec2(dynamicObjectParent->Position()) + edge * pixelsPerUnit;
    const std::vector<Rect> letters = UiInspect::Letters();
    const auto hides = [&](Vec2 candidate) {
      return Covers(fingertip, onItsSide(candidate), pixelsPerUnit, screen, letters);
    };
    if (arm && hides(*arm) <= hidden) continue;
    // Where several arms hide equally little, the first in kArms wins.
    arm = std::ranges::min(kArms, {}, hides);
    hidden = hides(*arm);
    const Vec2 direction = onItsSide(*arm);
    // The angle is that of the reversed direction: an arm running left from the fingertip, (-1,
    // 0), needs no rotation, and one running right needs half a turn.
    hand->GetTransform().SetLocalRotation(RotationZ(glm::degrees(std::atan2(-direction.y, -direction.x))));
  }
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

// Returning true means that this view takes the pointer. Over the target it returns false, so the
// press can reach the button below.
bool UIForceTutorialView::LetsPointerIn(Vec2 localPoint) const {
  if (!stepRuntime || !stepRuntime->TargetObject()) return false;
  const Rect target = UiInspect::VisibleRect(stepRuntime->TargetObject()->Owner());
  return !target.IsEmpty() && !target.Contains(GetTransform().TransformPoint(Vec3(localPoint, 0)));
}
