/*
 * Clamps a share to 0 to 1, with NaN as 0, and shows it as an image's fill amount.
 */
#include "platform/ui/progress_bar.h"

#include "platform/ui/image.h"
#include "platform/ui/label.h"

void ProgressBar::SetValue(float share) {
  value = std::isnan(share) ? 0 : Math::Clamp01(share);
  if (fill) fill->fillAmount = value;
}

void ProgressBar::SetProgress(int64_t current, int64_t total) {
  // A total of 0 or less empties the bar, though the label still shows both numbers.
  SetValue(total > 0 ? static_cast<float>(current) / total : 0);
  if (label) label->SetText(fmt::format("{}/{}", current, total));
}

void ProgressBar::OnBind() {
  Widget::OnBind();
  SetValue(value);
}

REGISTER_COMPONENT(ProgressBar)
