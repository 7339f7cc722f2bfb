/*
 * Opens the gold chest and words the gold and silver ones. OpenBox draws a rarity, grants a box
 * through the common rewards path and stamps the rarity on the equipment while it is being
 * granted. The pity record is read and updated in that same callback.
 */
#include "meta/summons/chests.h"

#include <algorithm>

#include "config/core/config_utils.h"
#include "config/core/localize_utils.h"
#include "config/summons/summon_table.h"
#include "domain/items/item_state.h"
#include "domain/player/player_data.h"
#include "domain/records/gacha_record.h"
#include "domain/rewards/rewards.h"
#include "meta/gacha/pity.h"
#include "platform/ui/label.h"
#include "ui/framework/utils/text_utils.h"

namespace {

std::string ColoredName(ItemRarity rarity) { return Utils::ChangeColor(LocalizeUtils::GetItemRarity(rarity), rarity); }

}  // namespace

void UIGachaEquipmentChestNormal::SetDescription() {
  const std::string epic = Utils::ChangeColorYellow("1") + " " + ColoredName(ItemRarity::Epic);
  const std::string when = Utils::ChangeColor(AfterBox(0), Utils::ColorWhite);
  textNormalDesc->SetText(LocalizeUtils::GetLocalizeShop("gacha_equipment_normal_desc", {epic, when}));
}

ItemList UIGachaEquipmentChestNormal::OpenBox(const std::string& source, bool usePity, GrantOptions options) {
  const int summon = static_cast<int>(BannerType);
  ItemRarity rarity = ConfigUtils::GetDatabase<GachaScriptableObject>()->GetRandomRarityId(summon, -1).itemRarity;
  PityGachaUserData& pity = PlayerData::Manager().GachaRoammingData->GetPityGacha(BannerType, 0);
  options.showPopup = false;
  // The callback borrows the local rarity and pity, so it must run before AddRewards returns.
  // Items other than equipment pass through untouched and do not move the count.
  options.setDataItem = [&](const ItemPtr& item) {
    if (item->ItemType != ItemType::Equipment) return;
    if (usePity) {
      // The guarantee is applied before the count is updated. A Rare draw that is raised to Epic
      // therefore resets the count to 0, just as a lucky Epic does, while a Rare draw that is not
      // raised takes a count of 4 to 5. Without usePity neither the rarity nor the count changes.
      if (rarity <= ItemRarity::Rare && pity.GetGacha(Pity::kShortInterval)) rarity = ItemRarity::Epic;
      pity.QuantityPity = rarity <= ItemRarity::Rare ? pity.QuantityPity + 1 : 0;
    }
    static_cast<ItemState&>(*item).rarity = rarity;
    item->BranchType = static_cast<int>(rarity);
  };
  return Utils::AddRewards(MakeItem(ItemType::GachaBox, 1, summon), source, options);
}

// No keys still gives 1, 4 keys give 4, and 37 give 10. Clamping happens in 64 bits, so the cast
// to int cannot overflow.
int UIGachaEquipmentChestSilver::OpenQuantity10() const {
  return static_cast<int>(std::clamp<int64_t>(HeldKeys(), 1, 10));
}

void UIGachaEquipmentChestSilver::SetDescription() {
  textNormalDesc->SetText(LocalizeUtils::GetLocalizeShop(
      "gacha_equipment_silver_desc", {ColoredName(ItemRarity::Common), ColoredName(ItemRarity::Uncommon)}));
}

REGISTER_COMPONENT(UIGachaEquipmentChestNormal)
REGISTER_COMPONENT(UIGachaEquipmentChestSilver)
REGISTER_COMPONENT(UIGachaRune)
