/*
 * Shows stat changes as rows whose numbers run from the old value to the new. Initialize shows the
 * rows first, then gives each its change and calls SetUI, which draws the fixed parts and launches
 * Count. Count runs on by itself under the row's disable token, so Initialize doesn't wait for it.
 */
#include "ui/battle/toasts/power_toast.h"

#include "platform/core/clock.h"
#include "platform/math/scalar.h"
#include "platform/ui/image.h"
#include "platform/ui/label.h"
#include "ui/framework/icons/sprites.h"
#include "ui/framework/widgets/show.h"

REGISTER_COMPONENT(UIPowerChangeItem)
REGISTER_COMPONENT(ToastPowerChange)

void UIPowerChangeItem::SetUI() {
  const bool rises = attribute.lastValue < attribute.currentValue;
  Utils::ShowSprite(m_Icon, Utils::GetSpriteAttributeTypeChanged(attribute.type)).Forget();
  Utils::ShowSprite(m_IconState, Utils::GetSpriteAtlasCommon(rises ? up : down)).Forget();
  m_CurrentPowerTxt->SetText(std::to_string(Math::ToInt(attribute.lastValue)));
  m_ChangePowerTxt->SetText(std::to_string(Math::ToInt(std::abs(attribute.lastValue - attribute.currentValue))));
  m_ChangePowerTxt->SetTextColor(rises ? m_ColorUp : m_ColorDown);
  Count(DisableToken()).Forget();
}

Task<> UIPowerChangeItem::Count(CancelToken token) {
  co_await Delay(animDelay, token);
  const int from = Math::RoundToInt(attribute.lastValue);
  const int to = Math::RoundToInt(attribute.currentValue);
  for (float elapsed = 0; elapsed <= animDuration; elapsed += Clock::DeltaTime()) {
    // From 100 to 200, half of animDuration shows 150.
    m_CurrentPowerTxt->SetText(std::to_string(Math::RoundToInt(std::lerp(from, to, elapsed / animDuration))));
    co_await NextFrame(token);
  }
  // A frame seldom lands exactly on animDuration, so the loop can end short of the target.
  m_CurrentPowerTxt->SetText(std::to_string(to));
}

Task<> ToastPowerChange::Initialize(Args args) {
  const auto changes = args.Get<ToastPowerChangeData>(0).attributeChange;
  ShowFirstParts(_cache, changes.size());
  // Changes beyond the rows at hand are dropped: 5 changes on 3 rows show the first 3.
  for (size_t row = 0; row < std::min(_cache.size(), changes.size()); ++row) {
    _cache[row]->attribute = changes[row];
    _cache[row]->SetUI();
  }
  HideAfterDelay(TimeKind::Scaled);
  return {};
}
