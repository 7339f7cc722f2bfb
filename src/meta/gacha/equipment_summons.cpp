/*
 * Opens the equipment chests and banners. Each Draw takes its items from the menu, then settles
 * their rarity, stored in BranchType; the banners also settle which piece it is. The two banners
 * share Open and differ in where their pity is kept, which tier S pieces they offer and when they
 * save. Rarity is drawn once for an opening, not for each item.
 */
#include "meta/gacha/equipment_summons.h"

#include "config/equipment/base_equipment.h"
#include "config/summons/summon_table.h"
#include "domain/player/player_data.h"
#include "domain/records/gacha_record.h"
#include "domain/records/inventory_record.h"
#include "domain/rewards/reward_draws.h"
#include "foundation/datalab/data_lab.h"
#include "meta/gacha/equipment_can_gacha.h"
#include "meta/gacha/pity.h"

ItemList EquipmentNormalBoxGacha::Draw(const GachaContext&) {
  GachaRoammingData& record = *PlayerData::Manager().GachaRoammingData;
  constexpr int kPool = static_cast<int>(GachaBoxPoolId::EquipmentNormalPool);
  ItemRarity rarity = DrawRarity().itemRarity;
  // Looks up the opening about to happen: with 4 behind the player it asks for the fifth. A
  // scripted rarity replaces the drawn one.
  if (const ItemPtr scripted = Table().GetItemScenarioGacha(kPool, record.GetScenario(kPool).openTime + 1)) {
    rarity = static_cast<ItemRarity>(scripted->BranchType);
  }

  const ItemList items = Utils::GetRandomGacha(Menu());
  PityGachaUserData& pity = record.GetPityGacha(GachaBoxType(), 0);
  for (const ItemPtr& item : items) {
    if (rarity > ItemRarity::Rare) {
      pity.QuantityPity = 0;
    } else if (pity.GetGacha(Pity::kShortInterval)) {
      // The raised rarity carries over to the items after it. If the second of three is raised,
      // the third is Epic as well and sets the count to zero.
      rarity = ItemRarity::Epic;
    } else {
      ++pity.QuantityPity;
    }
    item->BranchType = static_cast<int>(rarity);
  }
  return items;
}

ItemList EquipmentSilverBoxGacha::Draw(const GachaContext&) {
  const ItemRarity rarity = DrawRarity().itemRarity;
  const ItemList items = Utils::GetRandomGacha(Menu());
  for (const ItemPtr& item : items) {
    // A rarity that the menu has already set is kept, and so is anything that is not equipment.
    if (item->ItemType == ItemType::Equipment && item->BranchType == 0) item->BranchType = static_cast<int>(rarity);
  }
  return items;
}

ItemList BaseEquipmentBannerGacha::Open(Pity pity, bool usePity, const std::vector<int>& tierS) const {
  // What a guarantee makes of these two holds for the rest of the opening.
  const EquipmentRarityConfig& drawn = DrawRarity();
  ItemRarity rarity = drawn.itemRarity;
  ItemTier tier = drawn.itemTier;
  const ItemList items = Utils::GetRandomGacha(Menu(), GachaId());
  // Counted once for the whole opening and before the loop, so this opening is included when the
  // guarantees are tested.
  if (usePity) pity.CountOpening();

  for (const ItemPtr& item : items) {
    if (!Settles(*item)) continue;
    // The long guarantee goes first, so when both are due the item is tier S.
    if (usePity && pity.IsLongDue()) {
      rarity = ItemRarity::Epic;
      tier = ItemTier::S;
    } else if (usePity && pity.IsShortDue() && rarity < ItemRarity::Epic) {
      rarity = ItemRarity::Epic;
      // Basic keeps the short guarantee from giving tier S, even if the draw had named that tier
      // together with a lower rarity.
      tier = ItemTier::Basic;
    }

    const bool isEpic = rarity >= ItemRarity::Epic;
    item->BranchType = static_cast<int>(rarity);
    // Tier S comes only from the given list; the other branch draws with tier S shut out. Just the
    // key is taken over, so the item keeps its other values.
    item->DbKey = isEpic && tier == ItemTier::S
                      ? Random::Pick(tierS)
                      : Utils::equipmentGachaCache().GetRandomEquipment(GachaId(), GachaBoxType(), false)->DbKey;
    // Judged by the key that was given. A tier S piece restarts both counts, another epic only the
    // short one, and anything lower leaves them running.
    if (isEpic) std::ranges::count(tierS, item->DbKey) > 0 ? pity.RestartBoth() : pity.RestartShort();
  }
  return items;
}

void BaseEquipmentBannerGacha::Save() {
  PlayerData::Manager().InventoryRoammingData->CheckAndInitCache();
  PlayerData::Manager().GachaRoammingData.Save();
}

ItemList EquipmentBannerBoxGacha::Draw(const GachaContext& gachaContext) {
  EquipmentCanGacha& pools = Utils::equipmentGachaCache();
  // Needed first, as the getter below would return an empty pool before it has been built.
  pools.Init();
  std::vector<int> tierS;
  for (const EquipmentGachaRate& row : pools.GetAllEquipmentBannerS()) {
    if (row.item->isActive == 1 && row.item->tier == ItemTier::S) tierS.push_back(row.DbKey());
  }

  const ItemList items =
      Open(Pity::Of(GachaBoxType(), kTierSInterval), gachaContext.Get<bool>(GachaContextKey::UsePity), tierS);
  if (gachaContext.Get<bool>(GachaContextKey::SaveNow)) Save();
  return items;
}

const std::vector<int>& EquipmentBannerEventBoxGacha::TierS() {
  // Worked out once for this object. The optional tells a season without tier S, which is
  // remembered as an empty list, from one not yet looked up.
  if (!_cachedBannerEventEquipmentSeason) {
    std::vector<int> keys;
    const SeasonBanner& banner = RequireRow(Table().seasonEquipmentBanner, &SeasonBanner::seasonId, GachaId());
    for (const ItemSummonBanner& row : banner.rewardIds) {
      const auto item = DataLab::Get<BaseEquipment>(row.itemId);
      if (item && item->tier == ItemTier::S) keys.push_back(row.itemId);
    }
    _cachedBannerEventEquipmentSeason = std::move(keys);
  }
  return *_cachedBannerEventEquipmentSeason;
}

ItemList EquipmentBannerEventBoxGacha::Draw(const GachaContext& gachaContext) {
  const bool usePity = gachaContext.Get<bool>(GachaContextKey::UsePity);
  const ItemList items = Open(Pity::OfSeason(GachaId(), GachaBoxType(), kTierSInterval), usePity, TierS());
  // Saves only when pity was in use, while the other banner goes by SaveNow.
  if (usePity) Save();
  return items;
}
