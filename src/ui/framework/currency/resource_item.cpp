/*
 * Shows amounts beside icons and follows the wallet while enabled. UIResourceItem is given its
 * item by SetData, and RefreshUI picks one of three texts from the two flags. UIDisplayCurrency
 * has its currency in fields instead, and reloads amount and icon on enable and when a
 * ChangeCurrency names its type. Both subscribe anew at each enable, because DisableToken ends the
 * old subscription.
 */
#include "ui/framework/currency/resource_item.h"
#include "platform/core/log.h"

#include "domain/messages/economy_messages.h"
#include "domain/player/player_data.h"
#include "domain/records/currency_record.h"
#include "foundation/helpers/number_extensions.h"
#include "platform/core/bus.h"
#include "platform/ui/label.h"
#include "ui/framework/buttons/base_button.h"
#include "ui/framework/icons/item_icons.h"
#include "ui/framework/popup_utility.h"
#include "ui/framework/utils/text_utils.h"

using NumberExtensions::FormatNumber;

void UIResourceItem::OnStart() {
  if (!button) return;
  button->AddListener(this, [this] {
    if (item) PopupUtility::ShowItemInfo(item, icon->GetTransform().Position(), true).Forget();
  });
}

void UIResourceItem::OnEnable() {
  Bus::Subscribe<ChangeCurrency>(this, [this](const ChangeCurrency& change) {
    // An enable can come before SetData, hence the test of item. The id is not compared, so a
    // change to another id of the same type redraws too.
    if (item && change.itemType == item->ItemType) RefreshUI();
  }).Until(DisableToken());
}

void UIResourceItem::SetData(ItemPtr shown, bool showMine, bool isOnlyMe) {
  item = std::move(shown);
  isShowMine = showMine;
  isOnlyme = isOnlyMe;
  Utils::ShowSprite(icon, Utils::GetIcon(*item)).Forget();
  RefreshUI();
}

void UIResourceItem::RefreshUI() {
  const auto owned = [this] { return PlayerData::Manager().CurrencyRoammingData->GetQuantityCurrency(*item); };
  if (isShowMine && !isOnlyme) {
    // With the default desc the colour falls on the needed amount: 5 owned of 10 puts the 10 in
    // notEnoughColor. Equal amounts are enough.
    const Color color = owned() >= item->Quantity ? enoughColor : notEnoughColor;
    return valueTxt->SetText(
        Format(desc, FormatNumber(owned()), Utils::ToHexColor(color), FormatNumber(item->Quantity)));
  }
  valueTxt->SetText(isOnlyme ? std::to_string(owned()) : FormatNumber(item->Quantity));
  valueTxt->SetTextColor(Color(1, 1, 1, 1));
}

void UIDisplayCurrency::OnEnable() {
  Bus::Subscribe<ChangeCurrency>(this, [this](const ChangeCurrency& change) {
    if (change.itemType == currencyType) ReloadUI().Forget();
  }).Until(DisableToken());
  ReloadUI().Forget();
}

Task<> UIDisplayCurrency::ReloadUI() {
  // The amount is written before the function returns, since this is no coroutine; the returned
  // task covers the icon alone.
  SetQuantity(PlayerData::Manager().CurrencyRoammingData->GetQuantityCurrency(currencyType, currencyId));
  return SetIcon(currencyId, currencyType);
}

void UIDisplayCurrency::SetQuantity(int64_t currencyQuantity) {
  // A negative balance is shown as 0.
  const int64_t amount = std::max<int64_t>(currencyQuantity, 0);
  quantityText->SetText(Format(displayFormat, toFormatNumber ? FormatNumber(amount) : std::to_string(amount)));
}

Task<> UIDisplayCurrency::SetIcon(int id, ItemType type) {
  if (const Sprite sprite = co_await Utils::GetIcon(type, id).WithCancellation(DestroyToken())) {
    iconImg->sprite = sprite;
  } else {
    Log::Warning("Cannot get icon for currency type: {0}, id: {1}", type, id);
  }
}

REGISTER_COMPONENT(UIResourceItem)
REGISTER_COMPONENT(UIDisplayCurrency)
