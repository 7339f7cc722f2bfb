/*
 * Fills the views of currency packs and passes a click on with the pack's row. The base writes
 * icon, name and first reward; the IAP view then adds the store's price and the bonus badge.
 */
#include "ui/framework/items/shop_pack_items.h"

#include <algorithm>

#include "config/core/item_texts.h"
#include "config/core/localize_utils.h"
#include "domain/player/player_data.h"
#include "domain/records/shop_record.h"
#include "platform/scene/transform.h"
#include "platform/services/store_client.h"
#include "platform/ui/button.h"
#include "platform/ui/image.h"
#include "platform/ui/label.h"
#include "ui/framework/icons/sprites.h"

REGISTER_COMPONENT(UIShopRawIAPItem)

void UIShopRawItem::OnCreate() {
  buttonClick->onClick.Subscribe(this, [this] { HandleOnClick(); });
}

void UIShopRawItem::HandleOnClick() {
  const ClickAction action = onClick;  // It may fill this item anew.
  action(*data);
}

void UIShopRawItem::SetData(const RawIapConfigItem& pack, ClickAction action) {
  // Only the address is kept, so the row must outlive the view or its next filling.
  data = &pack;
  onClick = std::move(action);
  // Throws if the pack has no rewards; the first entry is what the name line shows.
  const BaseItemConfig& content = pack.rewards.at(0);
  Utils::ShowSprite(icon, Utils::GetSpriteAtlasItem(pack.icon)).Forget();
  textName->SetText(
      Format("{0} <color=white>{1}</color>", LocalizeUtils::GetLocalizeItem(content.itemType, 0), content.quantity));
}

void UIShopRawIAPItem::SetData(const RawIapConfigItem& pack, ClickAction action) {
  UIShopRawItem::SetData(pack, std::move(action));
  textIAP->SetText(StoreClient().PriceText(pack.productId));
  if (!bonusText) return;
  const auto& bonusUsed = PlayerData::Manager().ShopRoammingData->bonusProducts;
  // The second reward is the bonus. With quantities 100 and 20 the badge shows 20, until the
  // product's id is listed in bonusProducts.
  const bool hasBonus = pack.rewards.size() > 1 && std::ranges::count(bonusUsed, pack.productId) == 0;
  // The label's parent is switched, so the whole badge goes with its text.
  bonusText->GetTransform().Parent()->Owner().SetActive(hasBonus);
  if (hasBonus)
    bonusText->SetText(Format("{0} {1}", LocalizeUtils::GetLocalizeShop("bonus"), pack.rewards[1].quantity));
}
