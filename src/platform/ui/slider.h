#pragma once

#include "platform/core/event.h"
#include "platform/ui/selectable.h"

class Image;

/// A number that is set by dragging a handle from left to right. The handle travels across its parent.
class Slider : public Selectable, public IDragHandler {
 public:
  Event<float> onValueChanged;

  float Value() const { return value; }
  void SetValue(float newValue);
  void SetValueWithoutNotify(float newValue);
  /// The value as a share of the range.
  float NormalizedValue() const { return Math::InverseLerp(minValue, maxValue, value); }

  float MinValue() const { return minValue; }
  float MaxValue() const { return maxValue; }
  /// A value that falls outside is moved in, with the change event.
  void SetRange(float min, float max);

  void OnBind() override;
  void OnPointerDown(const PointerEvent& event) override;
  bool DragsAtOnce() const override { return true; }
  void OnDrag(const PointerEvent& event) override;

 private:
  float value = 0;
  float minValue = 0;
  float maxValue = 1;
  bool wholeNumbers = false;
  Ref<Image> fill;
  Ref<RectTransform> handle;
  FIELDS(Slider, value, minValue, maxValue, wholeNumbers, fill, handle)
};
