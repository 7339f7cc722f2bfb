/*
 * Times a single press against an arrow that sweeps a bar. Play lays out the zones and starts the
 * clock, OnFrame moves the arrow, and the run ends in Stop with a tier, in TimeOut without one, or
 * silently when the view is hidden. All of these clear _isPlaying, so a run reports at most one
 * outcome.
 */
#include "meta/fishing/ui_reel_it_in.h"

#include "config/live_events/fishing_records.h"
#include "meta/fishing/fishing_bar.h"
#include "platform/core/clock.h"
#include "platform/math/random.h"
#include "platform/tween/tween.h"
#include "platform/ui/progress_bar.h"
#include "platform/ui/rect_transform.h"

REGISTER_COMPONENT(UIReelItIn)

namespace {

// How far from the zone's middle the arrow may stop, in units of the bar.
constexpr float kLegendaryReach = 0.5f;
// Half of the default rangeEpic. A change to that field alters the drawn zone but not this reach.
constexpr float kEpicReach = 1.75f;
constexpr float kLuckPercent = 20;

}  // namespace

void UIReelItIn::Play() {
  const float unit = BarUnit(*posLeft, *posRight);
  // Half a zone is kept free at both ends, so the epic zone always lies wholly on the bar.
  const float place = Random::Range(rangeEpic / 2, kBarUnits - rangeEpic / 2);
  SetBarPosition(epic->GetTransform(), posLeft->LocalPosition().x + place * unit);
  epic->SetSize(kAxisX, rangeEpic * unit);
  Legendary->SetSize(kAxisX, rangeLegendary * unit);
  _timeMoveing = 0;
  _timeProcess = timeCooldown;
  _isPlaying = true;
  MoveArrow();
}

void UIReelItIn::OnFrame() {
  if (!_isPlaying || isPlayerAway) return;
  _timeMoveing += speed * Clock::DeltaTime();
  MoveArrow();
  // Keeps the overshoot: 2.03 becomes 0.03. MoveArrow has already run with 2.03, and its clamp
  // held the arrow at the left end.
  if (_timeMoveing >= 2) _timeMoveing -= 2;
  _timeProcess -= Clock::DeltaTime();
  processTime->SetValue(_timeProcess / timeCooldown);
  if (_timeProcess <= 0) TimeOut();
}

void UIReelItIn::MoveArrow() const {
  // Folds 0 to 2 into there and back: 1.25 gives a share of 0.75, on the way home.
  const float share = _timeMoveing <= 1 ? _timeMoveing : 1 - Math::Clamp01(_timeMoveing - 1);
  SetBarPosition(*arrow, Math::Lerp(posLeft->LocalPosition().x, posRight->LocalPosition().x, share));
}

void UIReelItIn::TimeOut() {
  _isPlaying = false;
  OnTimeOut();
}

bool UIReelItIn::Stop() {
  if (!_isPlaying) return false;
  _isPlaying = false;
  // Both zones are judged from the middle of epic, the only one that Play places.
  const float miss = std::abs(arrow->LocalPosition().x - epic->GetTransform().LocalPosition().x);
  const float unit = BarUnit(*posLeft, *posRight);
  const RarityFishType zone = miss <= kLegendaryReach * unit ? RarityFishType::Legendary
                              : miss <= kEpicReach * unit    ? RarityFishType::Epic
                                                             : RarityFishType::Rare;
  const Ref<Transform> hit = zone == RarityFishType::Legendary ? Ref(&Legendary->GetTransform())
                             : zone == RarityFishType::Epic    ? Ref(&epic->GetTransform())
                                                               : arrow;
  Tweens::PunchScale(hit, Vec3(0.25f), 0.5f, 4).SetUnscaled();
  OnComplete(CalculatorGachaTier(zone));
  return true;
}

// Lower is better. A zone with the value 2 usually gives tier 1, and tier 0 with luck; a value
// above 2 could fall below the best tier.
int UIReelItIn::CalculatorGachaTier(RarityFishType zone) {
  const int usual = 3 - static_cast<int>(zone);
  return Random::Range(0.0f, 100.0f) < kLuckPercent ? usual - 1 : usual;
}
