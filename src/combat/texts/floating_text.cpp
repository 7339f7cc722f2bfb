/*
 * Runs the life of a floating text. ShowValue resets it to full size and strength, WaitFadeOut
 * holds it, and StartFadeOut starts the shrinking tween while OnFrame lowers the strength. The end
 * of the tween calls OnComplete, where subclasses clean up.
 */
#include "combat/texts/floating_text.h"

#include "foundation/helpers/number_extensions.h"
#include "platform/core/clock.h"
#include "platform/core/wait.h"
#include "platform/draw/world_text.h"
#include "platform/scene/transform.h"

REGISTER_COMPONENT(InGameFloatingText)

void FloatingText::OnBind() {
  if (!sortingGroup) sortingGroup = GetComponent<SortingGroup>();
  if (!valueText) valueText = GetComponentInChildren<WorldText>(Inactive::Include);
}

void FloatingText::OnFrame() {
  if (!canFade) return;
  _timeFadeCount += Clock::DeltaTime();
  // With a fade of 0.5 seconds, the strength is half after 0.25.
  if (_timeFadeCount < timeFadeOut) Fade(_colorChange.a * (1 - _timeFadeCount / timeFadeOut));
}

void FloatingText::OnDisable() {
  if (valueText) valueText->SetEnabled(false);
  canFade = false;
  tweenMove.Kill();
  // A pending hold must not start a fade on a disabled text.
  _cancellationTokenSource.Cancel();
  Tweens::Kill(GetTransform());
}

void FloatingText::SetOrderLayer(int order) { sortingGroup->sortingOrder = order; }

void FloatingText::Apply(float value, Vec2, bool, int, bool) { ShowValue(value); }

void FloatingText::Fade(float a) { valueText->color.a = a; }

void FloatingText::ShowValue(float value) {
  valueText->text = NumberExtensions::FormatNumber(value);
  valueText->SetEnabled(true);
  // A text may be shown again in mid-fade, so both the fade and the shrink stop before size and
  // strength are restored.
  canFade = false;
  shrink.Kill();
  Fade(1);
  GetTransform().SetLocalScale(Vec3(1));
}

Task<> FloatingText::WaitFadeOut() {
  co_await Delay(lifeTime, _cancellationTokenSource.Renew());
  StartFadeOut();
}

void FloatingText::StartFadeOut() {
  canFade = true;
  _timeFadeCount = 0;
  shrink = Tweens::Scale(GetTransform(), scaleTarget, timeFadeOut).OnComplete([this] { OnComplete(); });
}
