/*
 * Shows a value from 0 to 1 by scaling two sprites against the width of a third. Writes to
 * CurrentValue arrive through the subscription made in OnStart and are tweened, by default the
 * foreground sooner and faster than its trail. ResetSlider sets both at once instead. HitBar feeds
 * whole numbers into such a slider and passes them on to its own subscribers.
 */
#include "gameplay/health_bars/sprite_renderer_slider.h"

#include "platform/scene/transform.h"
#include "platform/tween/tween.h"

REGISTER_COMPONENT(SpriteRendererSlider)
REGISTER_COMPONENT(HitBar)

void SpriteRendererSlider::OnStart() {
  CurrentValue.Subscribe(this, [this](float value) { SetValue(value, false); });
}

void SpriteRendererSlider::OnDisable() {
  // The tweens die before the reset, or they would go on scaling the sprites after it.
  if (!foreground || !delayForeground || !background) return;
  Tweens::Kill(foreground);
  Tweens::Kill(delayForeground);
  ResetSlider();
}

void SpriteRendererSlider::SetValue(float value, bool immediate) {
  _value = value;
  if (immediate) {
    SetForegroundScale(value);
    SetDelayForegroundScale(value);
  } else {
    AnimateForeground(value);
    AnimateDelayForeground(value);
  }
}

// Only x follows the value: a background 2 wide and a value of 0.25 give 0.5, while y and z stay
// the sprite's own.
Vec3 SpriteRendererSlider::ScaleFor(const Transform& sprite, float value) const {
  return {background->LocalScale().x * value, sprite.LocalScale().y, sprite.LocalScale().z};
}

void SpriteRendererSlider::SetForegroundScale(float value) { foreground->SetLocalScale(ScaleFor(*foreground, value)); }

void SpriteRendererSlider::SetDelayForegroundScale(float value) {
  delayForeground->SetLocalScale(ScaleFor(*delayForeground, value));
}

void SpriteRendererSlider::AnimateForeground(float value) {
  Tweens::Scale(foreground, ScaleFor(*foreground, value), foregroundAnimationDuration).SetDelay(animationDelay1);
}

void SpriteRendererSlider::AnimateDelayForeground(float value) {
  Tweens::Scale(delayForeground, ScaleFor(*delayForeground, value), delayForegroundAnimationDuration)
      .SetDelay(animationDelay);
}

void SpriteRendererSlider::TestAnimation() {
  AnimateForeground(0.5f);
  AnimateDelayForeground(0.5f);
}

void HitBar::UpdateBar(int value) {
  sliderBar->CurrentValue.Set(static_cast<float>(value));
  ValueChangedSubject.OnNext(value);
}

void HitBar::OnLateFrame() { GetTransform().SetRotation({1, 0, 0, 0}); }
