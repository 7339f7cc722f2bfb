/*
 * Decides when a notification dot is visible. Events and SetData only mark the badge as due; the
 * next late frame runs the rules once and keeps the result in isLit. Visibility is then worked out
 * apart from that result, because a lesson's hand or the open tab can darken a dot that is still
 * lit.
 */
#include "ui/framework/badges/ui_noti.h"

#include <algorithm>

#include "domain/messages/app_messages.h"
#include "domain/messages/economy_messages.h"
#include "domain/messages/menu_messages.h"
#include "domain/player/player_data.h"
#include "domain/records/account_record.h"
#include "platform/core/bus.h"
#include "platform/core/log.h"
#include "platform/navigation/window.h"
#include "platform/scene/transform.h"
#include "platform/ui/selectable.h"
#include "platform/ui/tab_strip.h"
#include "ui/framework/badges/badge_rules.h"
#include "ui/framework/features/feature_checks.h"
#include "ui/framework/tabs/tab_bar.h"
#include "ui/framework/tutorials/tutorial_step.h"
#include "ui/framework/widgets/show.h"
#include "ui/framework/windows/game_data_access.h"

void UINoti::OnBind() {
  if (!goNoti && GetTransform().ChildCount() > 0) goNoti = GetTransform().Child(0).Owner();
}

void UINoti::OnEnable() {
  // Keeps the dot dark until the first late frame has checked the rules, as it may still be
  // showing from before.
  ShowPart(goNoti, false);
  Refresh();
  Bus::Subscribe<ReloadData>(this, &UINoti::Refresh).Until(DisableToken());
  Bus::Subscribe<RefreshNoti>(this, &UINoti::Refresh).Until(DisableToken());
  Bus::Subscribe<ChangeCurrency>(this, &UINoti::Refresh).Until(DisableToken());
}

void UINoti::Inject(Scope& injected) {
  scope = injected;
  lessons = injected.TryResolve<IFeatureTutorialService>();
}

void UINoti::OnLateFrame() {
  // Leaves before isDue is cleared, so a pending refresh survives until the account is no longer
  // banned.
  if (PlayerData::Manager().AccountRoamingData->isBanned) return;
  // The flag is cleared before the rules run, so a refresh requested during the check is kept for
  // the next frame.
  if (std::exchange(isDue, false)) isLit = CanShowBadge(notiTypes);
  // Worked out each frame, since a lesson or a tab can change without a call to Refresh.
  ShowPart(goNoti, isLit && !IsBesideAHand() && !IsOnOpenTab());
}

bool UINoti::IsBesideAHand() const {
  const auto lesson = lessons ? lessons->GetCurrentTut() : nullptr;
  return lesson && lesson->ShowsTheWay() &&
         lesson->TargetObject()->GetComponentInParent<Window>() == GetComponentInParent<Window>();
}

bool UINoti::IsOnOpenTab() const {
  if (const auto tab = GetComponent<ButtonTab>()) return tab->IsOpen();
  const auto strip = GetComponentInParent<ITabStrip>();
  if (!strip) return false;
  const auto tabs = strip->TabControls();
  const int open = strip->OpenTab();
  // The strip's index may be negative, past the end or point to an empty slot, so all three are
  // ruled out before the owners are compared.
  return open >= 0 && open < std::ssize(tabs) && tabs[open] && &tabs[open]->Owner() == &Owner();
}

void UINoti::SetData(int contextId) {
  id = contextId;
  Refresh();
}

void UINoti::SetData(std::vector<NotiType> badges) {
  notiTypes = std::move(badges);
  Refresh();
}

void UINoti::SetData(std::string context) {
  value = std::move(context);
  Refresh();
}

bool UINoti::CanShowBadge(const std::vector<NotiType>& badgeTypes) {
  // Stops at the first type that holds; the rules of later types don't run.
  return std::ranges::any_of(badgeTypes, [this](NotiType type) { return CanShowBadge(type); });
}

bool UINoti::CanShowBadge(NotiType type) {
  const Ref<IGameData> gameData = scope ? scope->TryResolve<IGameData>() : nullptr;
  if (!gameData) return false;  // a test scene
  bool canShow = false;
  try {
    gameData->Initialize(false);
    const BadgeRule* rule = BadgeRules::Find(type);
    // A type without a rule, or whose feature is closed, never reaches its test.
    // AddMoreConditionNoti still runs after it and can light the badge.
    canShow = rule && Utils::IsOpen(rule->feature) && rule->test(*this);
    AddMoreConditionNoti(type, canShow);
  } catch (...) {
    // If the rule throws, canShow is still false, so one failing rule neither lights the dot nor
    // stops the other types from being checked.
    Log::Error("Error at Noti Checking: {} ({})", type, MessageOf(std::current_exception()));
  }
  return canShow;
}

void UIListNoti::SetData(int id) {
  for (const Ref<UINoti>& noti : notis) noti->SetData(id);
}

REGISTER_COMPONENT(UINoti)
REGISTER_COMPONENT(UIListNoti)
