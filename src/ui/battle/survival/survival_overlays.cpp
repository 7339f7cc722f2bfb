/*
 * Drives the overlay of a survival room and the timer of a visitor. The room's view is handed its
 * time through OnUpdate, while UINpcTimer counts down by itself on each frame. Both format through
 * FormatClock and differ in their text for zero.
 */
#include "ui/battle/survival/survival_overlays.h"

#include "domain/messages/battle_messages.h"
#include "platform/core/bus.h"
#include "platform/core/clock.h"
#include "platform/draw/world_text.h"
#include "platform/ui/label.h"
#include "ui/battle/survival/treasure_bar.h"

REGISTER_COMPONENT(UICampaignSurvivalGameplayView)
REGISTER_COMPONENT(UINpcTimer)

namespace {

std::string FormatClock(int64_t seconds, const char* zero) {
  if (seconds < 1) return zero;
  // 59 gives "59s" and 65 gives "01m:05s"; below 1, negative values included, `zero` is returned.
  return seconds < 60 ? fmt::format("{:02}s", seconds) : fmt::format("{:02}m:{:02}s", seconds / 60, seconds % 60);
}

}  // namespace

std::string UICampaignSurvivalGameplayView::FormatSecondsToMMSS(int64_t duration) {
  return FormatClock(duration, "0:00s");
}

void UICampaignSurvivalGameplayView::Init(const std::vector<SurvivalTreasureConfig>& survivalTreasureConfigs) {
  // The last row sets the length of the bar, so the rows should come in rising order: 30, 60, 90
  // gives 90.
  survivalTreasure->Init(survivalTreasureConfigs.empty() ? 0 : survivalTreasureConfigs.back().time,
                         survivalTreasureConfigs);
  battleTime->SetText("");
  warnings.Dispose();
  warnings = Bus::Subscribe<BannerData>(this, [this](const BannerData& banner) { DisplayBossBanner(banner.IsActive); });
  DisplayBossBanner(false);
}

void UICampaignSurvivalGameplayView::OnUpdate(float time) {
  survivalTreasure->SetTime(time);
  battleTime->SetText(FormatSecondsToMMSS(static_cast<int64_t>(time)));
}

std::string UINpcTimer::FormatSecondsToMMSS(int64_t duration) { return FormatClock(duration, "0s"); }

void UINpcTimer::Init(float seconds) {
  timeCountDown = seconds;
  timerText->text.clear();
}

void UINpcTimer::OnFrame() {
  timeCountDown -= Clock::DeltaTime();
  timerText->text = FormatSecondsToMMSS(static_cast<int64_t>(timeCountDown));
}
