/*
 * Hides objects some time after they are enabled, and plays a pooled effect at each finger press
 * while its view is enabled.
 */
#include "ui/battle/toasts/touch_feedback.h"

#include "platform/core/wait.h"
#include "platform/input/input.h"
#include "platform/ui/rect_transform.h"
#include "ui/battle/flourish.h"

REGISTER_COMPONENT(AutoDisable)
REGISTER_COMPONENT(TouchPointerView)

void AutoDisable::OnEnable() {
  if (!wfs) wfs = duration;
  CallAfter(*wfs, DisableToken(), [this] { Owner().SetActive(false); });
}

void TouchPointerView::OnEnable() {
  Input::FingerDown().Subscribe(this, &TouchPointerView::OnFingerDown).Until(DisableToken());
}

void TouchPointerView::OnFingerDown(Vec2 screenPoint) {
  SceneObject& effect = *effPool.at(index);
  // With 3 effects the index runs 0, 1, 2, 0, so a fourth touch restarts the first effect, even if
  // it is still playing.
  index = (index + 1) % effPool.size();
  RectTransform::Of(effect).SetAnchoredPosition(parentRect->ScreenToLocal(screenPoint));
  RestartEffect(effect);
}
