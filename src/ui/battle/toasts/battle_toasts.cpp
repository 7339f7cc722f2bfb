/*
 * Shows a boon in a toast that slides in, rests and slides out again. Initialize fills it and
 * starts Slide without waiting for the end, while OnFrame decides whether the content is visible.
 */
#include "ui/battle/toasts/battle_toasts.h"

#include "combat/boons/boon.h"
#include "platform/core/clock.h"
#include "platform/scene/transform.h"
#include "platform/ui/canvas_group.h"
#include "platform/ui/image.h"
#include "platform/ui/label.h"
#include "ui/framework/icons/sprites.h"
#include "ui/framework/navigation/screen_navigator.h"

REGISTER_COMPONENT(ToastRoomCleared)
REGISTER_COMPONENT(ToastRewardBoon)

Task<> ToastRewardBoon::Initialize(Args args) {
  if (!args.Empty()) args.Read(_boon);
  // Without arguments a boon from an earlier call is used again; it throws when there is none.
  if (!_boon) throw BadArgument("ToastRewardBoon needs a boon");
  txtTitle->SetText(_boon->LocalizedTitle());
  txtDesc->SetText(_boon->LocalizedDescription());
  icon->sprite = _boon->icon;
  for (const Ref<Image>& bg : bgs) Utils::ShowSprite(bg, Utils::GetBackgroundBoonCover(_boon->CoverName())).Forget();
  Slide(timer.Renew()).Forget();
  return {};
}

void ToastRewardBoon::OnFrame() {
  // Both must hold: a modal over a running game leaves the toast in sight.
  const bool waits = Clock::TimeScale() == 0 && ScreenNavigator::ContainerManager()->IsOpeningAModal();
  goContent->Owner().SetActive(!waits);
}

Task<> ToastRewardBoon::Slide(CancelToken token) {
  canvasGroup->alpha = 0;
  co_await StartEffect(timeIn, [this](float share) { Place(*positionLeft, *positionMid, share, share); }, {}, token);
  co_await Delay(timeDelay, token);
  co_await StartEffect(
      timeOut, [this](float share) { Place(*positionMid, *positionRight, share, 1 - share); }, [this] { HideToast(); },
      token);
}

// A share of 0.25 is a quarter of the way; alpha is then 0.25 coming in and 0.75 going out.
void ToastRewardBoon::Place(const Transform& from, const Transform& to, float share, float alpha) {
  canvasGroup->alpha = alpha;
  goContent->SetPosition(glm::mix(from.Position(), to.Position(), share));
}
