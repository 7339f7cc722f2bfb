/*
 * Opens the community links and pays a gift for the first opening of each. Join pays as soon as
 * the link is opened, while the gift is shown only when the app regains focus. Two fields link
 * these steps: currentSelectCommunity tells ClaimedRewards whom to pay for, and isOpenCommunity
 * tells OnAppFocus that a gift is due on screen. The account record decides what has been paid.
 */
#include "meta/account/popup_community.h"

#include "config/core/game_config_value.h"
#include "domain/player/player_data.h"
#include "domain/rewards/rewards.h"
#include "platform/device/device.h"
#include "platform/ui/button.h"
#include "services/analytics/analytics_service.h"
#include "services/analytics/analytics_sources.h"
#include "services/analytics/button_click.h"
#include "ui/framework/items/item_slot.h"
#include "ui/framework/popup_utility.h"

REGISTER_COMPONENT(PopupCommunity)

namespace {

bool IsRewarded(Community community) { return PlayerData::Manager().AccountRoamingData->IsDoneCommunity(community); }

}  // namespace

void PopupCommunity::OnStart() {
  discordButton->onClick.Subscribe(this,
                                   [this] { Join(Community::Discord, ButtonClick::discord_group, "CommunityUrl"); });
  facebookButton->onClick.Subscribe(
      this, [this] { Join(Community::Fanpage, ButtonClick::facebook_fanpage, "CommunityPageUrl"); });
  facebookGroupButton->onClick.Subscribe(
      this, [this] { Join(Community::FbGroup, ButtonClick::facebook_group, "CommunityGroupUrl"); });
}

Task<> PopupCommunity::Initialize(Args args) {
  isOpenCommunity = false;
  Refresh();
  return BasePopup::Initialize(std::move(args));
}

void PopupCommunity::Refresh() {
  bool hasJoinedAll = true;
  for (const auto& [community, view] : {std::pair(Community::Discord, itemRewardUI_Discord),
                                        std::pair(Community::Fanpage, itemRewardUI_FacebookFanpage),
                                        std::pair(Community::FbGroup, itemRewardUI_FacebookGroup)}) {
    view->SetData(rewardJoinCommunity.GetBaseItem()).Forget();
    // The parent is switched, so everything under it goes out of sight together with the gift.
    view->GetTransform().Parent()->Owner().SetActive(!IsRewarded(community));
    hasJoinedAll &= IsRewarded(community);
  }
  titleDesc_1GO->SetActive(hasJoinedAll);
  titleDesc_2GO->SetActive(!hasJoinedAll);
}

void PopupCommunity::Join(Community community, const char* buttonName, const char* urlSetting) {
  ZQAnalyticsService::button_click(ButtonClickCategory::community, buttonName, 0);
  if (!PopupUtility::ConnectInternet()) return;
  currentSelectCommunity = community;
  // This must be read before ClaimedRewards ticks the community off. Afterwards IsRewarded is
  // true, and the gift would never be shown.
  if (!IsRewarded(community)) isOpenCommunity = true;
  Device::OpenUrl(GameConfigValue(urlSetting).StringValue());
  ClaimedRewards();
  Refresh();
}

void PopupCommunity::ClaimedRewards() {
  // A link can be opened again at any time, but a community that is ticked off pays nothing more.
  if (IsRewarded(currentSelectCommunity)) return;
  PlayerData::Manager().AccountRoamingData.Update(
      [this](AccountRoamingData& account) { account.TickDone(currentSelectCommunity); });
  // The popup is held back here because OnAppFocus shows the gift.
  Utils::AddRewards(rewardJoinCommunity.GetBaseItem(),
                    ZQAnalyticsServiceSource::JoinCommunitySource(currentSelectCommunity), {.showPopup = false});
}

void PopupCommunity::OnAppFocus(bool focused) {
  // Losing focus leaves the flag up, since the test stops at the first condition. Regaining it
  // takes the flag down, so one gift is shown once.
  if (!focused || !std::exchange(isOpenCommunity, false)) return;
  PopupUtility::ShowPopupReward(rewardJoinCommunity.GetBaseItem());
  Refresh();
}
