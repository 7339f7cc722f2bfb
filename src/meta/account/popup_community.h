#pragma once

#include "config/core/base_item_config.h"
#include "domain/records/account_record.h"
#include "ui/framework/windows/base_popup.h"

class UIBaseItem;

/// Links to the three places where players meet. Opening each pays a gift once.
class PopupCommunity : public BasePopup {
 public:
  Task<> Initialize(Args args) override;
  void Refresh();

  void OnStart() override;
  /// The gift is shown when the player is back from the browser.
  void OnAppFocus(bool focused) override;

 private:
  void Join(Community community, const char* buttonName, const char* urlSetting);
  void ClaimedRewards();

  Ref<Button> discordButton;
  Ref<Button> facebookButton;
  Ref<Button> facebookGroupButton;
  BaseItemConfig rewardJoinCommunity;
  Ref<SceneObject> titleDesc_1GO;  // once every gift is taken
  Ref<SceneObject> titleDesc_2GO;  // until then
  Ref<UIBaseItem> itemRewardUI_Discord;
  Ref<UIBaseItem> itemRewardUI_FacebookFanpage;
  Ref<UIBaseItem> itemRewardUI_FacebookGroup;
  FIELDS(PopupCommunity, discordButton, facebookButton, facebookGroupButton, rewardJoinCommunity, titleDesc_1GO,
         titleDesc_2GO, itemRewardUI_Discord, itemRewardUI_FacebookFanpage, itemRewardUI_FacebookGroup)

  Community currentSelectCommunity = Community::None;
  bool isOpenCommunity = false;  // a gift was paid and is still to be shown
};
