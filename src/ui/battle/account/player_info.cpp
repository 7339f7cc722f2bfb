/*
 * Keeps the account card in step with the player's data. The start subscribes to the bus and then
 * draws everything once. A currency change or a re-enable redraws the whole card, while a new
 * nickname or hero touches only its own widget, straight from the message.
 */
#include "ui/battle/account/player_info.h"

#include "config/core/config_utils.h"
#include "config/core/localize_utils.h"
#include "config/tables/account_table.h"
#include "domain/messages/economy_messages.h"
#include "domain/messages/item_messages.h"
#include "domain/player/player_data.h"
#include "domain/records/account_record.h"
#include "domain/records/currency_record.h"
#include "domain/records/hero_record.h"
#include "platform/core/bus.h"
#include "platform/ui/button.h"
#include "platform/ui/image.h"
#include "platform/ui/label.h"
#include "platform/ui/rect_transform.h"
#include "server/sync/profile_messages.h"
#include "ui/framework/icons/item_icons.h"
#include "ui/framework/navigation/screen_navigator.h"

REGISTER_COMPONENT(UIPlayerInfo)

void UIPlayerInfo::OnStart() {
  Bus::Subscribe<ChangeCurrency>(this, &UIPlayerInfo::OnChanageCurrency);
  Bus::Subscribe<ChangeHero>(this, &UIPlayerInfo::OnChangeHero);
  Bus::Subscribe<ChangeNickNameMessage>(this, &UIPlayerInfo::OnChangeNickName);
  accountButton->onClick.Subscribe(this, &UIPlayerInfo::OnclickAccount);
  // OnEnable can come before OnStart, and its refresh returns early until this is set. It must
  // therefore be set before the call below, or the first draw would be skipped too.
  isStarted = true;
  OnRefresh().Forget();
}

Task<> UIPlayerInfo::OnRefresh() {
  if (!isStarted) return {};
  const AccountRoamingData& account = *PlayerData::Manager().AccountRoamingData;
  textName->SetText(account.UserName());
  // The stored level counts from zero, so level 0 is shown as 1.
  textLevel->SetText(LocalizeUtils::GetLocalizeCommon("level_sort", {account.Level() + 1}));
  RefreshExp();
  return {};
}

void UIPlayerInfo::RefreshExp() {
  PlayerData& player = PlayerData::Manager();
  const auto& levels = ConfigUtils::GetDatabase<AccountScriptableObject>()->accountConfigDatas;
  // Levels past the end of the table use its last row: with 30 rows, level 35 reads row 29. The
  // table must have at least one row.
  const double need = levels.at(std::min<size_t>(player.AccountRoamingData->Level(), levels.size() - 1)).expRequire;
  const double have = player.CurrencyRoammingData->GetQuantityCurrency(ItemType::ExpAccount);
  // Holding 50 of 200 experience with a full width of 300 gives a bar of 75. The clamp keeps the
  // bar at full width when more is held than the level needs.
  RectTransform::Of(imageEXP->Owner()).SetSize(kAxisX, std::clamp(have / need, 0.0, 1.0) * sizeImgEXP);
  // Reads the stored selection, which covers the first draw; OnChangeHero takes later changes from
  // its message.
  iconHero->sprite = Utils::GetHeroIcon(player.HeroRoammingData->HeroSelected);
}

void UIPlayerInfo::OnclickAccount() {
  ScreenNavigator::ContainerManager()->LoadModalAsync("PopupAccountInfo").Forget();
}

void UIPlayerInfo::OnChangeNickName(const ChangeNickNameMessage& message) { textName->SetText(message.NickName); }

void UIPlayerInfo::OnChangeHero(const ChangeHero& message) { iconHero->sprite = Utils::GetHeroIcon(message.HeroId); }
