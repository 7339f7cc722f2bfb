/*
 * Places treasure markers along a bar and fills it as time passes. Init sets the scale and the
 * markers' times, which SetTime then measures against.
 */
#include "ui/battle/survival/treasure_bar.h"

#include "platform/ui/image.h"
#include "platform/ui/label.h"
#include "platform/ui/rect_transform.h"
#include "ui/framework/widgets/show.h"

REGISTER_COMPONENT(UISurvivalTreasureItem)
REGISTER_COMPONENT(UIGameplaySurvivalTreasure)

void UISurvivalTreasureItem::Init(float configTime) {
  time = configTime;
  m_TimeMilestoneTxt->SetText(fmt::format("{}", time));
}

void UIGameplaySurvivalTreasure::Init(int seconds, const std::vector<SurvivalTreasureConfig>& runtimes) {
  duration = seconds;
  // At least 1, so the division below is never by zero. A later treasure stretches the scale: 60
  // seconds with a treasure at 90 gives 90.
  int span = std::max(duration, 1);
  for (const SurvivalTreasureConfig& row : runtimes) span = std::max(span, row.time);
  const float width = RectTransform::Of(m_FilledProgressImg->Owner()).ParentRect()->Size().x;

  ShowFirstParts(m_Items, runtimes.size());
  for (size_t slot = 0; slot < std::min(m_Items.size(), runtimes.size()); ++slot) {
    m_Items[slot]->Init(runtimes[slot].time);
    // With a width of 300 and a span of 60, second 20 lies at 100.
    RectTransform::Of(m_Items[slot]->Owner()).SetAnchoredPosition({width * runtimes[slot].time / span, 0});
  }
  m_FilledProgressImg->fillAmount = 0;
}

void UIGameplaySurvivalTreasure::SetTime(float time) {
  for (const Ref<UISurvivalTreasureItem>& item : m_Items) item->OnUpdateTime(time);
  m_FilledProgressImg->fillAmount = duration > 0 ? time / duration : 0;
  m_TimeLeftTxt->SetText(fmt::format("{}s", static_cast<int>(time)));
}
