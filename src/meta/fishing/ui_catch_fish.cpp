/*
 * Runs a timed struggle in which a catch meter must reach 1 before the time is out. SetData takes
 * the numbers of the cast's tier and starts play. From then on OnFrame advances the auto-catch,
 * the zone and the fish in that order, measures how they overlap, and raises or lowers the meter.
 * The pointer and button handlers leave flags and states for the next frame to act on. OnComplete
 * fires at most once in a run, and nothing moves again until the next SetData.
 */
#include "meta/fishing/ui_catch_fish.h"

#include <cmath>

#include "config/core/localize_utils.h"
#include "config/sound/sound_list.h"
#include "meta/fishing/event_summer_controller.h"
#include "meta/fishing/fishing_bar.h"
#include "platform/animation/animator.h"
#include "platform/core/clock.h"
#include "platform/draw/screen.h"
#include "platform/math/random.h"
#include "platform/ui/image.h"
#include "platform/ui/label.h"
#include "platform/ui/progress_bar.h"
#include "platform/ui/rect_transform.h"
#include "ui/framework/buttons/base_button.h"

REGISTER_COMPONENT(UICatchFish)

namespace {

// There is no zero, so a jump always asks for another place. At an end of the bar the clamp in
// CatchZoneJump may still hold the zone where it is.
constexpr std::array kJumps{-2, -1, 1, 2};  // in units of the bar
constexpr int kMostJumps = 100;
constexpr float kInsidePercent = 70;
constexpr float kNearlyCaught = 0.4f;
constexpr int kWideScreen = 1920;

}  // namespace

void UICatchFish::OnStart() {
  buttonAutoCatch->AddListener(this, &UICatchFish::OnClickButtonAutoCatch);
  buttonClick->actonPointerDown = [this] { OnPointerDown(); };
  buttonClick->actonPointerUp = [this] { OnPointerUp(); };
}

// Hiding the view ends the run without OnComplete, and showing it again does not resume it. The
// hold is dropped too, since the release may never reach a hidden button.
void UICatchFish::OnDisable() {
  _isPlaying = false;
  _isHoldingButton = false;
}

void UICatchFish::SetData(const EventSummerController& controller, int gachaTier) {
  // Kept as a pointer, so the tier's row must outlive the run. It has to be set before Reset,
  // which reads intervalTime from it.
  _gachaTierConfig = &controller.GetGachaTierConfig(gachaTier);
  for (size_t i = 0; i < strInfos.size(); ++i) {
    strInfos[i] = LocalizeUtils::GetLocalizeEvent(Format("event_summer_tut_{0}", i + 1));
  }
  // catchBarSize counts bar units: a size of 3 with a unit 10 wide gives a zone 30 wide.
  catchZoneBG->SetSize(kAxisX, BarUnit(*posLeft, *posRight) * controller.GetRodConfig().catchBarSize);
  Reset();
}

void UICatchFish::Reset() {
  SetBarPosition(catchZoneBG->GetTransform(), 0);
  jumpFrom = jumpTo = jumpTime = 0;
  // Without a positive interval nextJump would never rise above zero and the zone would jump on
  // every frame, so such a tier gets no jumps and its zone stays put.
  jumpsLeft = _gachaTierConfig->intervalTime > 0 ? kMostJumps : 0;
  nextJump = 0;
  timeLeft = coolDown;
  _processFish = 0;
  processFish->fillAmount = 0;
  _isHoldingButton = false;
  _isPlaying = true;
  SetAutoCatch(AutoCatch::Cooling);
}

void UICatchFish::OnPointerDown() {
  _isHoldingButton = true;
  Audio::PlaySound(ZQAudioLibrarySounds::SFX_InsideCatchZone);
}

void UICatchFish::OnClickButtonAutoCatch() {
  if (!_isPlaying || autoCatch != AutoCatch::Ready) return;
  SetAutoCatch(AutoCatch::Running);
  Audio::PlaySound(ZQAudioLibrarySounds::SFX_AutoCatch);
}

// Enters a state with its full time on the clock; Ready has none. The closing RunAutoCatch(0)
// passes no time and only brings the dial and the number up to date.
void UICatchFish::SetAutoCatch(AutoCatch state) {
  autoCatch = state;
  autoCatchLeft = state == AutoCatch::Cooling   ? timeCooldownAutoCatch
                  : state == AutoCatch::Running ? timeRemainAutoCatch
                                                : 0;
  const bool isRunning = state == AutoCatch::Running;
  fxCanAutoCatch->SetActive(state != AutoCatch::Cooling);
  processFish->box->fill = paintsProcessFish.at(isRunning ? 0 : 1);
  animatorFishIncrease->SetBool("IsAutoCatch", isRunning);
  goFxNormal->SetActive(!isRunning);
  goFxPower->SetActive(isRunning);
  RunAutoCatch(0);
}

// Time beyond the end of a state is dropped, not carried into the next. The number is rounded up,
// so 0.2 seconds left still reads 1, and it vanishes at zero. Ready waits for the button, while
// the other two states move on by themselves.
void UICatchFish::RunAutoCatch(float seconds) {
  autoCatchLeft = std::max(0.0f, autoCatchLeft - seconds);
  coolDownAutoCatch->fillAmount =
      autoCatchLeft / (autoCatch == AutoCatch::Running ? timeRemainAutoCatch : timeCooldownAutoCatch);
  textAutoCatch->SetText(autoCatchLeft > 0 ? ToText(static_cast<int>(std::ceil(autoCatchLeft))) : "");
  if (autoCatchLeft > 0 || autoCatch == AutoCatch::Ready) return;
  if (autoCatch == AutoCatch::Running) return SetAutoCatch(AutoCatch::Cooling);
  SetAutoCatch(AutoCatch::Ready);
  Audio::PlaySound(ZQAudioLibrarySounds::SFX_AutoCatchAvailable);
}

void UICatchFish::OnFrame() {
  if (!_isPlaying || isPlayerAway) return;
  const float seconds = Clock::DeltaTime();
  RunAutoCatch(seconds);
  // The zone moves before the fish because a running auto-catch puts the fish on the zone's new
  // place.
  MoveCatchZone(seconds);
  MoveFish(seconds);

  const float overlap = Overlap();
  const bool isInside = overlap >= kInsidePercent;
  const float gain = autoCatch == AutoCatch::Running ? autoCatchProgessionBarIncreaseSpeed
                                                     : _gachaTierConfig->progessionBarIncreaseSpeed;
  // Under auto-catch at the default 0.08, a quarter of a second inside adds 0.02. The clamp keeps
  // a long spell outside from building up a debt below zero.
  _processFish =
      Math::Clamp01(_processFish + seconds * (isInside ? gain : -_gachaTierConfig->progessionBarDecreaseSpeed));
  processFish->fillAmount = _processFish;
  fxFishIncrease->SetActive(isInside);
  animatorFishIncrease->SetBool("Idle", !isInside);
  if (!isInside) animatorFishIncrease->SetBool("IsAutoCatch", false);
  UpdateTextInfo(overlap);

  timeLeft -= seconds;
  processCooldown->SetValue(timeLeft / coolDown);
  // Checked before the time, so a fish landed on the very last frame counts as caught.
  if (_processFish >= 1) return EndSuccess();
  if (timeLeft <= 0) EndFail();
}

void UICatchFish::CatchZoneJump() {
  const float width = catchZoneBG->Size().x;
  // On a narrow screen the zone may leave the bar in part.
  const float margin = width * (Screen::Width() >= kWideScreen ? 0.5f : 0.25f);
  const float target = catchZoneBG->GetTransform().LocalPosition().x +
                       static_cast<float>(Random::Pick(kJumps)) * BarUnit(*posLeft, *posRight);
  jumpFrom = catchZoneBG->GetTransform().LocalPosition().x;
  // With ends at -50 and 50 and a zone 30 wide, a wide screen keeps its middle within -35 and 35.
  // From 30, two units of 10 would lead to 50 and are cut to 35.
  jumpTo = Math::Clamp(target, posLeft->LocalPosition().x + margin, posRight->LocalPosition().x - margin);
  jumpTime = 0;
}

void UICatchFish::MoveCatchZone(float seconds) {
  if (jumpsLeft > 0 && nextJump <= 0) {
    CatchZoneJump();
    --jumpsLeft;
    // Added rather than assigned, so lateness is not lost: at -0.02 with an interval of 1 the next
    // jump is due in 0.98 seconds. A jump that comes before the last has ended starts from where
    // the zone has got to.
    nextJump += _gachaTierConfig->intervalTime;
  }
  nextJump -= seconds;
  jumpTime += seconds;
  SetBarPosition(catchZoneBG->GetTransform(), Math::Lerp(jumpFrom, jumpTo, jumpTime / timeCatchZoneBGMove));
}

void UICatchFish::MoveFish(float seconds) {
  Transform& place = fish->GetTransform();
  const float from = place.LocalPosition().x;
  float to = catchZoneBG->GetTransform().LocalPosition().x;
  // A running auto-catch ignores the button and the speed. Otherwise the fish is never at rest: at
  // the default 30 it goes 3 units in 0.1 seconds, until its edge meets the end of the bar.
  if (autoCatch != AutoCatch::Running) {
    const float half = fish->Size().x / 2;
    to = Math::Clamp(from + (_isHoldingButton ? speedFishReduce : -speedFishReduce) * seconds,
                     posLeft->LocalPosition().x + half, posRight->LocalPosition().x - half);
  }
  SetBarPosition(place, to);
  // It looks where it swims.
  if (to != from) place.SetLocalScale({to > from ? 1 : -1, 1, 1});
}

// Compares areas on the screen, so height counts as well as width. A fish of 40 by 20 with 30 of
// its width inside, at full height, gives 600 / 800, or 75 percent.
float UICatchFish::Overlap() const {
  const Rect whole = fish->ScreenRect();
  const Rect inside = whole.Intersection(catchZoneBG->ScreenRect());
  return inside.width * inside.height / (whole.width * whole.height) * 100;
}

void UICatchFish::UpdateTextInfo(float overlap) {
  const bool isReady = autoCatch == AutoCatch::Ready;
  // The first match wins: a waiting auto-catch, then a fish inside, then a meter at 0.4 or more,
  // then the rest. Index 3 holds event_summer_tut_4.
  textInfo->SetText(strInfos[isReady ? 3 : overlap >= kInsidePercent ? 1 : _processFish >= kNearlyCaught ? 0 : 2]);
  imageInfo->sprite = spriteInfo.at(isReady ? 1 : 0);
}

void UICatchFish::End(bool isSuccess) {
  // Cleared before the event, so that a listener may call SetData at once without its new run
  // being stopped here.
  _isPlaying = false;
  OnComplete(isSuccess, _gachaTierConfig->gachaTier);
}
