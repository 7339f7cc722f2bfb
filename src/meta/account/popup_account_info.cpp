/*
 * Fills the profile popup from the player's records and the hero's computed power, and keeps it
 * current while it is open. Initialize shows the account at once, then again after the mastery
 * boost, and listens for a changed nickname. The rename button only opens another popup; the new
 * name comes back as a message on the bus.
 */
#include "meta/account/popup_account_info.h"

#include "combat/heroes/mastery_bonus.h"
#include "domain/player/player_data.h"
#include "domain/records/account_record.h"
#include "domain/records/hero_record.h"
#include "foundation/helpers/number_extensions.h"
#include "platform/text/format.h"
#include "platform/ui/button.h"
#include "platform/ui/image.h"
#include "platform/ui/label.h"
#include "server/sync/profile_messages.h"
#include "services/analytics/analytics_service.h"
#include "services/analytics/button_click.h"
#include "ui/framework/icons/item_icons.h"
#include "ui/framework/navigation/screen_navigator.h"
#include "ui/framework/windows/game_data_access.h"

REGISTER_COMPONENT(PopupAccountInfo)

void PopupAccountInfo::OnStart() {
  // Subscribed in OnStart rather than Initialize, apart from the subscriptions that last for one
  // rental.
  changeNameButton->onClick.Subscribe(this, &PopupAccountInfo::OnChangeNameButtonClicked);
}

Task<> PopupAccountInfo::Initialize(Args args) {
  ShowAccount();
  MasteryBonus::AfterBoost([this] { ShowAccount(); }, RentalToken()).Forget();
  // Bound to the rental, so a popup that is closed and reused does not keep its old subscription.
  Bus::Subscribe<ChangeNickNameMessage>(this, &PopupAccountInfo::OnChangeNickName).Until(RentalToken());
  return BasePopup::Initialize(std::move(args));
}

void PopupAccountInfo::ShowAccount() {
  const PlayerData& player = PlayerData::Manager();
  // Without game data the popup still opens, showing the values of a default HeroPower.
  const IGameData::HeroPower power = gameData ? gameData->GetHeroPower() : IGameData::HeroPower{};
  SetData(player.AccountRoamingData->UserName(), player.AccountRoamingData->Level(), Math::RoundToInt(power.attack),
          Math::ToInt64(power.maxHealth), Utils::GetHeroIcon(player.HeroRoammingData->HeroSelected));
}

void PopupAccountInfo::SetData(std::string displayName, int level, int64_t attack, int64_t health, Sprite avatar) {
  nameText->SetText(std::move(displayName));
  // Levels are stored from zero: a stored 0 reads as 1.
  levelText->SetKey(levelFormat, {ToText(level + 1)});
  attackText->SetText(NumberExtensions::FormatNumber(attack, 1));
  healthText->SetText(NumberExtensions::FormatNumber(health, 1));
  avatarImage->sprite = std::move(avatar);
}

void PopupAccountInfo::OnChangeNameButtonClicked() {
  ZQAnalyticsService::button_click(ButtonClickCategory::profile, ButtonClick::change_name, 0);
  ScreenNavigator::ContainerManager()->LoadModalAsync("PopupChangeNickname").Forget();
}

void PopupAccountInfo::OnChangeNickName(const ChangeNickNameMessage& message) { nameText->SetText(message.NickName); }
