/*
 * Maps the pointer's place along the track to a value in the range and passes it to the fill and
 * the handle. Presses and drags both end in `SetValue`, which raises the event only if the stored
 * value has changed.
 */
#include "platform/ui/slider.h"

#include "platform/ui/image.h"

void Slider::SetValue(float newValue) {
  const float before = value;
  SetValueWithoutNotify(newValue);
  if (value != before) onValueChanged(value);
}

void Slider::SetValueWithoutNotify(float newValue) {
  // Clamping comes last, so a limit wins over whole numbers: with a maximum of 2.5, 2.6 rounds to
  // 3 and ends as 2.5.
  value = Math::Clamp(wholeNumbers ? Math::Round(newValue) : newValue, minValue, maxValue);
  if (fill) fill->fillAmount = NormalizedValue();
  if (handle) handle->SetAnchors(Anchors::Point({NormalizedValue(), 0.5f}));
}

void Slider::SetRange(float min, float max) {
  minValue = min;
  maxValue = max;
  SetValue(value);
}

void Slider::OnBind() {
  Selectable::OnBind();
  SetValueWithoutNotify(value);
}

void Slider::OnPointerDown(const PointerEvent& event) {
  Selectable::OnPointerDown(event);
  OnDrag(event);
}

void Slider::OnDrag(const PointerEvent& event) {
  if (!IsInteractable()) return;
  const RectTransform& track = handle ? *handle->ParentRect() : GetRectTransform();
  const Rect rect = track.LocalRect();
  SetValue(
      Math::Lerp(minValue, maxValue, Math::InverseLerp(rect.x, rect.XMax(), track.ScreenToLocal(event.position).x)));
}

REGISTER_COMPONENT(Slider)
