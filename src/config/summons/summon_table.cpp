/*
 * Indexes the summon tables by key and answers lookups, prices, odds and weighted draws from them.
 * `Init` must run before whatever reads an index; the season hero banner, the pool of one banner
 * and the artifact pools are searched in their lists instead. A rarity question about a menu takes
 * two steps: `GetBoxIdEquimentInGacha` picks one of the menu's boxes, then that box's rarity table
 * is read.
 */
#include "config/summons/summon_table.h"

#include <algorithm>

#include "config/core/row_queries.h"

REGISTER_TYPE(GachaScriptableObject)

std::vector<const GachaPoolEquipmentBox*> GachaPoolEquipmentConfig::GetEquipmentsByType(EquipmentType type) const {
  return SelectRows(equipments, [&](const GachaPoolEquipmentBox& entry) {
    return entry.equipmentType == type && entry.baseRate > 0;
  });
}

void GachaScriptableObject::Init() {
  runSummons.Build(gachasIngame, &GachaConfig::id);
  runBoxes.Build(boxsIngame, &GachaBoxConfig::idBox);
  menus.Build(gachaMenu, &GachaMenuItemConfig::id);
  menuBoxes.Build(boxsMenu, &GachaBoxMenuConfig::idBox);
  rarityTables.Build(boxEquipmentRaritys, &BoxEquipmentRarityConfig::idBox);
  prices.Build(costs, &GachaCostConfig::gachaBoxType);
  equipmentBanners.Build(seasonEquipmentBanner, &SeasonBanner::seasonId);
  equipmentPools.Build(poolEquipmentGacha, &GachaPoolEquipmentConfig::boxId);
  heroes.Build(heroSummonBanners, &HeroSummonBanner::heroId);
  // Runs before the rows are indexed, because `GetBoxRarityPity` reads them through `pities`.
  for (GachaPityRarityConfig& pity : gachaPityRarity) pity.Cache();
  pities.Build(gachaPityRarity, &GachaPityRarityConfig::pityCount);
  scenarios.Build(scenarioOpen, &GachaScenarioConfig::poolId);
  // The key is the type and the id together, so two types may share an id.
  wishlists.Build(gachaWishlistPool,
                  [](const GachaWishlistConfig& row) { return std::pair(row.gachaType, row.gachaId); });
}

std::vector<const GachaBoxMenuConfig*> GachaScriptableObject::GetBoxMenu(int gachaMenuId) const {
  std::vector<const GachaBoxMenuConfig*> boxes;
  // `Find` keeps a place for an unknown box, so entry 1 here still answers to `idBox[1]` of the
  // menu.
  for (const int idBox : menus.At(gachaMenuId).idBox) boxes.push_back(menuBoxes.Find(idBox));
  return boxes;
}

int GachaScriptableObject::GetBoxIdEquimentInGacha(int gachaId, int id) const {
  const auto isWanted = [id](const GachaTypeConfig& drop) {
    return id == -1 || static_cast<int>(drop.gachaType) == id;
  };
  for (const GachaBoxMenuConfig* box : GetBoxMenu(gachaId)) {
    // A box with an empty `gachaTypes` is passed over even for -1, since `any_of` finds nothing in
    // an empty list.
    if (box && std::ranges::any_of(box->gachaTypes, isWanted)) return box->idBox;
  }
  return -1;
}

int GachaScriptableObject::GetCost(GachaBoxType type) const {
  const GachaCostConfig* price = prices.Find(type);
  return price ? price->quantity : 0;
}

ItemPtr GachaScriptableObject::GetItemScenarioGacha(int poolId, int openTime) const {
  const GachaScenarioConfig* script = scenarios.Find(poolId);
  const auto* opening = script ? FindRow(script->rewards, &GachaScenarioRewardConfig::openTime, openTime) : nullptr;
  return opening ? opening->reward.GetBaseItem() : nullptr;
}

const BoxEquipmentRarityConfig* GachaScriptableObject::GetRarityConfigByGachaId(int gachaId, int id) const {
  return GetRarityConfig(GetBoxIdEquimentInGacha(gachaId, id));
}

ItemRarity GachaScriptableObject::GetRandomRarity(int boxId) const {
  return rarityTables.At(boxId).GetRandomRarity().itemRarity;
}

const EquipmentRarityConfig& GachaScriptableObject::GetRandomRarityId(int gachaId, int id) const {
  // When no box of the menu matches, the id is -1 and `At` throws, whereas
  // `GetRarityConfigByGachaId` gives null for the same input.
  return rarityTables.At(GetBoxIdEquimentInGacha(gachaId, id)).GetRandomRarity();
}

float GachaScriptableObject::GetRateRarity(ItemRarity rarity, ItemTier tier, int gachaId) const {
  float share = 0;
  float total = 0;
  // The odds are those of the menu's first box with drops, not of all its boxes together. With
  // rates 1, 3 and 6 the total is 10, so the second row gives 3 * 100 / 10 = 30.
  for (const EquipmentRarityConfig& row : rarityTables.At(GetBoxIdEquimentInGacha(gachaId, -1)).raritys) {
    if (row.itemRarity == rarity && row.itemTier == tier) share = row.rate;
    total += row.rate;
  }
  return share * 100 / total;
}

const SeasonBanner* GachaScriptableObject::GetSeasonHeroBanner(int seasonId) const {
  return FindRow(seasonHeroBanner, &SeasonBanner::seasonId, seasonId);
}

std::vector<const HeroSummonBanner*> GachaScriptableObject::GetHeroesSummonData(int banner) const {
  return SelectRows(heroSummonBanners, [&](const HeroSummonBanner& hero) { return hero.isBanner == banner; });
}

float GachaScriptableObject::GetRateHeroSummonData(int heroId, int banner) const {
  float share = 0;
  float total = 0;
  for (const HeroSummonBanner* hero : GetHeroesSummonData(banner)) {
    // A hero outside this banner's pool leaves `share` at 0. Rates of 2 and 6 give the first hero
    // 25.
    if (hero->heroId == heroId) share = hero->rate;
    total += hero->rate;
  }
  return share * 100 / total;
}

const PoolRateGachaType* GachaScriptableObject::GetRandomArtifactPoolRateGacha() const {
  return MathUtils::RandomWeight(artifactTypePool, &PoolRateGachaType::rate);
}

const PoolRateGachaType& GachaScriptableObject::GetRandomArtifactGachaTypeInclude(
    const std::vector<int>& include) const {
  // Naming a pool twice in `include` does not double its weight.
  const auto pools = SelectRows(
      artifactTypePool, [&](const PoolRateGachaType& row) { return std::ranges::count(include, row.pool) > 0; });
  // One pick is asked for, and `at(0)` throws when the draw comes back empty.
  return *MathUtils::RandomWeight(pools, &PoolRateGachaType::rate, 1).at(0);
}
