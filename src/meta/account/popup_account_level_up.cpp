/*
 * Shows the old and new level with the rewards, and refuses to close too soon after opening.
 * Initialize must record the opening time, since Close measures from it.
 */
#include "meta/account/popup_account_level_up.h"

#include "config/core/localize_utils.h"
#include "platform/core/clock.h"
#include "platform/ui/label.h"
#include "ui/framework/items/item_lists.h"

REGISTER_COMPONENT(PopupAccountLevelUp)

namespace {

constexpr float kLeastSecondsOpen = 0.5f;

}  // namespace

Task<> PopupAccountLevelUp::Initialize(Args args) {
  openedAt = Clock::UnscaledTime();
  const auto data = args.Get<PopupAccountLevelUpData>(0);
  if (data.callback) callbackExit.Subscribe(this, data.callback);
  SetUI(data);
  return BasePopup::Initialize(std::move(args));
}

void PopupAccountLevelUp::SetUI(const PopupAccountLevelUpData& data) {
  m_LastLevelTxt->SetText(LocalizeUtils::GetLocalizeCommon("level_sort", {data.levelData.fromlevel + 1}));
  m_CurrentLevelTxt->SetText(ToText(data.levelData.tolevel + 1));
  m_Items->SetData(data.rewards);
}

void PopupAccountLevelUp::Close(std::function<void()> callback) {
  // A close at 0.3 seconds is dropped along with its callback, not postponed; one at 0.5 goes
  // through.
  if (Clock::UnscaledTime() - openedAt >= kLeastSecondsOpen) BasePopup::Close(std::move(callback));
}
