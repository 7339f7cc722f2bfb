#pragma once

#include <string>
#include <utility>
#include <vector>

#include "config/core/table.h"
#include "config/enums/equipment_types.h"
#include "config/summons/run_drops.h"
#include "config/summons/summon_boxes.h"

/// The ids of boxes, of equipment pools and of scripted openings. Two of the artifact pools are one.
ENUM(GachaBoxPoolId, EquipmentNormalPool = 1001, EquipmentSilverPool = 1010, HeroNormalPoolResource = 1020,
     HeroNormalHeroShard = 1021, HeroNormalHeroElement = 1022, EquipmentBannerBoxPool = 1030,
     EquipmentEventLimitedBoxPool = 1040, RuneBoxPool = 1050, ArtifactMythic = 2001, ArtifactLegendary = 2002,
     ArtifactEpic = 2003, ArtifactRare = 2004, ArtifactShardEpic = 2004, ArtifactShardRare = 2005)

/// A summon and its boxes.
struct GachaMenuItemConfig {
  int id = 0;  // a `GachaBoxType`
  std::vector<int> idBox;
  FIELDS(GachaMenuItemConfig, id, idBox)
};

/// The gems that one summon costs.
struct GachaCostConfig {
  GachaBoxType gachaBoxType = GachaBoxType::EquipmentNormal;
  int quantity = 0;
  FIELDS(GachaCostConfig, gachaBoxType, quantity)
};

struct ItemSummonBanner {
  int itemId = 0;
  float rate = 0;
  FIELDS(ItemSummonBanner, itemId, rate)
};

/// What an event banner features in one season.
struct SeasonBanner {
  int seasonId = 0;
  std::vector<ItemSummonBanner> rewardIds;
  FIELDS(SeasonBanner, seasonId, rewardIds)
};

struct GachaPoolEquipmentBox {
  int equipmentId = 0;
  int baseRate = 0;  // 0 or less keeps it out of the pool
  EquipmentType equipmentType = EquipmentType::Weapon;
  FIELDS(GachaPoolEquipmentBox, equipmentId, baseRate, equipmentType)
};

/// The equipment that a box can give.
struct GachaPoolEquipmentConfig {
  /// Leaves out the entries without weight.
  std::vector<const GachaPoolEquipmentBox*> GetEquipmentsByType(EquipmentType type) const;

  int boxId = 0;
  std::vector<GachaPoolEquipmentBox> equipments;
  FIELDS(GachaPoolEquipmentConfig, boxId, equipments)
};

/// A hero's weight in the hero summons.
struct HeroSummonBanner {
  int heroId = 0;
  int isBanner = 0;  // 0 is the normal pool, 1 the banner pool and 2 the featured heroes
  float rate = 0;
  FIELDS(HeroSummonBanner, heroId, isBanner, rate)
};

struct GachaScenarioRewardConfig {
  int openTime = 0;  // 1 is the first opening
  BaseItemConfig reward;
  FIELDS(GachaScenarioRewardConfig, openTime, reward)
};

/// The scripted results of a pool's first openings.
struct GachaScenarioConfig {
  int poolId = 0;
  std::vector<GachaScenarioRewardConfig> rewards;
  FIELDS(GachaScenarioConfig, poolId, rewards)
};

/// An artifact pool and its weight.
struct PoolRateGachaType {
  int pool = 0;
  std::string name;
  ItemRarity rarity = ItemRarity::Common;
  float rate = 0;
  FIELDS(PoolRateGachaType, pool, name, rarity, rate)
};

/// A reward of the player's choice after `milestone` summons.
struct GachaWishlistConfig {
  GachaBoxType gachaType = GachaBoxType::EquipmentNormal;
  int gachaId = 0;
  int milestone = 0;
  bool useCategory = false;  // the choice is of single items, not of sets
  std::vector<BaseItemConfig> selectItem;
  FIELDS(GachaWishlistConfig, gachaType, gachaId, milestone, useCategory, selectItem)
};

/// Everything that is drawn from a box: the summons of the menus and the drops of a run. A lookup that gives a pointer
/// gives null on a miss; whatever must first find a menu, a box or a pity table throws without it.
class GachaScriptableObject : public BaseDatabaseScriptableObject {
 public:
  void Init() override;
  void CheckRules(TableRules& rules) const override;

  const GachaConfig* GetGachaConfig(int id) const { return runSummons.Find(id); }
  const GachaBoxConfig* GetBox(int idBox) const { return runBoxes.Find(idBox); }

  const GachaMenuItemConfig* GetGachaMenuItemConfig(int id) const { return menus.Find(id); }
  const GachaBoxMenuConfig* GetGachaBoxMenuConfig(int idBox) const { return menuBoxes.Find(idBox); }
  /// In the menu's order, with null for a box that does not exist.
  std::vector<const GachaBoxMenuConfig*> GetBoxMenu(int gachaMenuId) const;
  /// The menu's first box that drops the `GachaType` `id`, or anything at all for -1. -1 when there is none.
  int GetBoxIdEquimentInGacha(int gachaId, int id) const;
  /// In gems; 0 without a row.
  int GetCost(GachaBoxType type) const;
  const GachaWishlistConfig* GetWishlist(GachaBoxType type, int id) const { return wishlists.Find({type, id}); }
  /// Null when that opening is not scripted.
  ItemPtr GetItemScenarioGacha(int poolId, int openTime) const;

  const BoxEquipmentRarityConfig* GetRarityConfig(int boxId) const { return rarityTables.Find(boxId); }
  const BoxEquipmentRarityConfig* GetRarityConfigByGachaId(int gachaId, int id) const;
  ItemRarity GetRandomRarity(int boxId) const;
  const EquipmentRarityConfig& GetRandomRarityId(int gachaId, int id) const;
  /// In percent.
  float GetRateRarity(ItemRarity rarity, ItemTier tier, int gachaId) const;
  const GachaBoxPityRarityConfig* GetBoxRarityPity(int pity, int boxId) const { return pities.At(pity).Get(boxId); }
  const GachaPoolEquipmentConfig* GetGachaPoolEquipmentConfig(int boxId) const { return equipmentPools.Find(boxId); }
  const SeasonBanner* GetSeasonEquipmentBaner(int seasonId) const { return equipmentBanners.Find(seasonId); }

  const SeasonBanner* GetSeasonHeroBanner(int seasonId) const;
  std::vector<const HeroSummonBanner*> GetHeroesSummonData(int banner) const;
  const HeroSummonBanner* GetHeroSummonData(int heroId) const { return heroes.Find(heroId); }
  /// In percent of that banner's pool.
  float GetRateHeroSummonData(int heroId, int banner) const;

  /// Null when no pool has any weight.
  const PoolRateGachaType* GetRandomArtifactPoolRateGacha() const;
  /// Throws when none of those pools has any weight.
  const PoolRateGachaType& GetRandomArtifactGachaTypeInclude(const std::vector<int>& include) const;
  const GachaTypeConfig& GetRandomArtifactGacha(int poolId) const { return menuBoxes.At(poolId).GetRandom(); }

  std::vector<GachaConfig> gachasIngame;
  std::vector<GachaBoxConfig> boxsIngame;
  std::vector<GachaMenuItemConfig> gachaMenu;
  std::vector<GachaBoxMenuConfig> boxsMenu;
  std::vector<BoxEquipmentRarityConfig> boxEquipmentRaritys;
  std::vector<GachaCostConfig> costs;
  std::vector<SeasonBanner> seasonEquipmentBanner;
  std::vector<GachaPoolEquipmentConfig> poolEquipmentGacha;
  std::vector<SeasonBanner> seasonHeroBanner;
  std::vector<HeroSummonBanner> heroSummonBanners;
  std::vector<GachaScenarioConfig> scenarioOpen;
  std::vector<PoolRateGachaType> artifactTypePool;
  std::vector<GachaWishlistConfig> gachaWishlistPool;
  std::vector<GachaPityRarityConfig> gachaPityRarity;
  FIELDS(GachaScriptableObject, gachasIngame, boxsIngame, gachaMenu, boxsMenu, boxEquipmentRaritys, costs,
         seasonEquipmentBanner, poolEquipmentGacha, seasonHeroBanner, heroSummonBanners, scenarioOpen, artifactTypePool,
         gachaWishlistPool, gachaPityRarity)

 private:
  RowIndex<int, GachaConfig> runSummons{Duplicates::Reject};
  RowIndex<int, GachaBoxConfig> runBoxes{Duplicates::Reject};
  RowIndex<int, GachaMenuItemConfig> menus{Duplicates::Reject};
  RowIndex<int, GachaBoxMenuConfig> menuBoxes{Duplicates::Reject};
  RowIndex<int, BoxEquipmentRarityConfig> rarityTables{Duplicates::Reject};
  RowIndex<GachaBoxType, GachaCostConfig> prices{Duplicates::Reject};
  RowIndex<int, SeasonBanner> equipmentBanners{Duplicates::Reject};
  RowIndex<int, GachaPoolEquipmentConfig> equipmentPools{Duplicates::Reject};
  RowIndex<int, HeroSummonBanner> heroes{Duplicates::Reject};
  RowIndex<int, GachaPityRarityConfig> pities{Duplicates::Reject};
  RowIndex<int, GachaScenarioConfig> scenarios{Duplicates::Reject};
  RowIndex<std::pair<GachaBoxType, int>, GachaWishlistConfig> wishlists{Duplicates::Reject};
};
