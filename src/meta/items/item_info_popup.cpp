/*
 * Fills the part that the item popups share, choosing between a tinted rarity label and a separate
 * one for ascended items.
 */
#include "meta/items/item_info_popup.h"

#include "config/core/localize_utils.h"
#include "platform/ui/image.h"
#include "platform/ui/label.h"
#include "ui/framework/icons/sprites.h"
#include "ui/framework/items/item_slot.h"
#include "ui/framework/utils/text_utils.h"
#include "ui/framework/widgets/show.h"

void ItemInfoPopup::ShowHeader(const ItemPtr& item, ItemRarity rarity, const std::string& title,
                               const std::string& description) {
  textTitle->SetText(title);
  textStatDesc->SetText(description);
  const bool isAscended = rarity == ItemRarity::Ascended;
  ShowPart(textRarityAscended, isAscended);
  ShowPart(textRarity, !isAscended);
  textRarity->SetText(Utils::ChangeColor(LocalizeUtils::GetItemRarity(rarity), rarity));
  // The ribbons share one background for the rarity. Their loading is not awaited, so the sprites
  // may appear after this method has returned.
  for (const Ref<Image>& ribbon : titleBackgroundImgs) {
    Utils::ShowSprite(ribbon, Utils::GetSpriteAtlasBackgroundRarityItem(rarity)).Forget();
  }
  uiItem->SetData(item, {}, {}, 0, 0, item, false).Forget();
}
