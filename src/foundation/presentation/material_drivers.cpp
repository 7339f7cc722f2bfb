#include "foundation/presentation/material_drivers.h"

#include "platform/core/clock.h"

REGISTER_COMPONENT(Blur_Para)
REGISTER_COMPONENT(UnscaledTime)

void Blur_Para::OnBind() {
  if (!image) image = GetComponent<Image>();
}

void Blur_Para::OnFrame() {
  if (!image) return;
  image->material.SetFloat(AmountGradientPropertyId, _AmountGradient);
  image->material.SetFloat(BlurPropertyId, _Blur);
}

void UnscaledTime::OnFrame() {
  if (image) image->material.SetFloat(_UnscaledTime, Clock::UnscaledTime());
}
