/*
 * Shows a pass for sale with the rewards it adds, and closes the window shortly after a purchase
 * is accepted. SetData fills the card and decides whether the button sells or only states that the
 * pass is owned; a click then relies on the product id and flag stored there.
 */
#include "meta/passes/buy_battle_pass_item.h"

#include <algorithm>

#include "config/attributes/attribute_type.h"
#include "config/core/localize_utils.h"
#include "platform/core/wait.h"
#include "platform/services/store_client.h"
#include "platform/ui/label.h"
#include "ui/framework/buttons/base_button.h"
#include "ui/framework/items/item_slot.h"
#include "ui/framework/navigation/screen_navigator.h"
#include "ui/framework/popup_utility.h"
#include "ui/framework/utils/service_utils.h"
#include "ui/framework/utils/text_utils.h"
#include "ui/framework/widgets/show.h"

REGISTER_COMPONENT(UIBuyBattlePassReward)
REGISTER_COMPONENT(UIBuyBattlePassItem)

namespace {

constexpr float kSecondsBeforeClose = 0.2f;

// For attribute items the DbKey is the attribute's number, so the type must be checked before the
// cast.
bool IsPercent(const BaseItem& item) {
  return item.ItemType == ItemType::AttributeType &&
         AttributeExtensions::IsAttributePercent(static_cast<AttributeType>(item.DbKey));
}

}  // namespace

void UIBuyBattlePassReward::SetData(const ItemPtr& reward) {
  Item->SetData(reward).Forget();
  // The description already carries the amount, so the slot's own number is hidden. A quantity of
  // 20 reads "x20%" for a percent attribute and "x20" for other items.
  Item->SetActiveQuantity(false);
  const char* amount = IsPercent(*reward) ? "x{0}% " : "x{0} ";
  textDescription->SetText(Utils::ChangeColorYellow(Format(amount, reward->Quantity)) + Utils::GetTitle(*reward));
}

void UIBuyBattlePassItem::OnStart() { buttonIAP->AddListener(this, &UIBuyBattlePassItem::HandleOnClickButtonIAP); }

void UIBuyBattlePassItem::SetData(std::string productId, const ItemList& rewards, bool canBuyIAP) {
  _productId = std::move(productId);
  _canBuyIAP = canBuyIAP;
  buttonIAP->SetText(canBuyIAP ? StoreClient().PriceText(_productId) : LocalizeUtils::GetLocalizeShop("bougth"));
  ShowPart(bonus, canBuyIAP && hasBonus);
  buttonIAP->SetActiveButton(canBuyIAP);
  ShowFirstParts(uiRewards, static_cast<int>(rewards.size()));
  // The scene has a fixed number of lines: with five rewards and three lines, only the first three
  // rewards are shown.
  for (size_t i = 0; i < std::min(rewards.size(), uiRewards.size()); ++i) uiRewards[i]->SetData(rewards[i]);
}

void UIBuyBattlePassItem::HandleOnClickButtonIAP() {
  // _canBuyIAP is tested first, so no purchase starts for a pass that is not on sale.
  if (_canBuyIAP && Utils::PurchaseWithId(_productId)) DelayClose().Forget();
}

Task<> UIBuyBattlePassItem::DelayClose() {
  // DestroyToken ties the wait to this component's life.
  co_await DelayUnscaled(kSecondsBeforeClose, DestroyToken());
  ScreenNavigator::ContainerManager()->CloseWindow(GetComponentInParent<ScreenWindow>()).Forget();
}
