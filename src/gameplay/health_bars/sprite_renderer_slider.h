#pragma once

#include "foundation/helpers/reactive_extensions.h"
#include "platform/data/fields.h"
#include "platform/scene/component.h"

/// A bar in the world. A hit shortens it at once, and leaves a trail that catches up.
class SpriteRendererSlider : public Component {
 public:
  /// Shows the value without writing `CurrentValue`.
  void SetValue(float value, bool immediate);
  void ResetSlider() { SetValue(1, true); }
  void SetForegroundScale(float value);
  void SetDelayForegroundScale(float value);
  void AnimateForeground(float value);
  void AnimateDelayForeground(float value);
  void TestAnimation();

  void OnStart() override;
  void OnDisable() override;

  /// The bar moves to it whenever it changes.
  ClampedReactiveProperty<float> CurrentValue{1, 0, 1};
  // Both shrink towards their origin. The background's x scale is the full width.
  Ref<Transform> foreground;
  Ref<Transform> delayForeground;
  Ref<Transform> background;

 private:
  Vec3 ScaleFor(const Transform& sprite, float value) const;

  float _value = 1;
  float foregroundAnimationDuration = 0.1f;
  float delayForegroundAnimationDuration = 0.5f;
  float animationDelay1 = 0.1f;  // before the foreground moves
  float animationDelay = 0.25f;  // before the trail does
  FIELDS(SpriteRendererSlider, foreground, delayForeground, background, foregroundAnimationDuration,
         delayForegroundAnimationDuration, animationDelay1, animationDelay)
};

/// A bar that shows a number.
template <class T>
class IValueSliderBar {
 public:
  virtual ~IValueSliderBar() = default;
  virtual T GetCurrentValue() const = 0;
  virtual void UpdateBar(T value) = 0;

  Subject<T> ValueChangedSubject;
};

/// A slider that takes whole numbers, and does not turn with its character.
class HitBar : public Component, public IValueSliderBar<int> {
 public:
  int GetCurrentValue() const override { return static_cast<int>(sliderBar->CurrentValue.Value()); }
  void UpdateBar(int value) override;

  void OnLateFrame() override;

  Ref<SpriteRendererSlider> sliderBar;
  FIELDS(HitBar, sliderBar)
};
