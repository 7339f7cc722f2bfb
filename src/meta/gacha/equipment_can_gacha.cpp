/*
 * Builds weighted lists of equipment from the summon tables and draws from them. The permanent
 * pools are filled together by Init, while a season's pool is made by SetOf when first asked for
 * and then kept. GetRandomEquipment picks the pool for the kind of summon and hands back a single
 * item.
 */
#include "meta/gacha/equipment_can_gacha.h"

#include "config/core/config_utils.h"
#include "config/core/row_queries.h"
#include "config/equipment/base_equipment.h"
#include "config/summons/summon_table.h"
#include "foundation/datalab/data_lab.h"

namespace {

const GachaScriptableObject& Table() { return *ConfigUtils::GetDatabase<GachaScriptableObject>(); }

bool IsTierS(const EquipmentGachaRate& row) { return row.item->tier == ItemTier::S; }

// Rows whose equipment is unknown or inactive are left out, so the remaining weights need not add
// up to what the table lists.
void AddIfActive(EquipmentPool& pool, int equipmentId, float weight) {
  const auto item = DataLab::Get<BaseEquipment>(equipmentId);
  if (item && item->isActive != 0) pool.push_back({item, weight, weight});
}

EquipmentPool ReadPool(GachaBoxPoolId id) {
  EquipmentPool pool;
  if (const GachaPoolEquipmentConfig* listed = Table().GetGachaPoolEquipmentConfig(static_cast<int>(id))) {
    for (const GachaPoolEquipmentBox& row : listed->equipments) {
      AddIfActive(pool, row.equipmentId, static_cast<float>(row.baseRate));
    }
  }
  return pool;
}

float TotalRate(const EquipmentPool& pool) {
  float total = 0;
  for (const EquipmentGachaRate& row : pool) total += row.rate;
  return total;
}

ItemPtr OneOf(const EquipmentGachaRate& row) { return MakeItem(ItemType::Equipment, 1, row.DbKey()); }

// Tier S is given no weight instead of being removed, as the pool is shared. With weights of 1 for
// S and 3 and 6 for the others, leaving S out makes the odds 3 in 9 and 6 in 9.
ItemPtr DrawByWeight(const EquipmentPool& pool, bool isIncludeSTier) {
  return OneOf(
      DrawRow(pool, [=](const EquipmentGachaRate& row) { return IsTierS(row) && !isIncludeSTier ? 0 : row.rate; }));
}

}  // namespace

int EquipmentGachaRate::DbKey() const { return item->GetDbKey(); }

void EquipmentCanGacha::Init(bool force) {
  if (isinit && !force) return;
  isinit = true;
  equipmentsSilverCanGacha = ReadPool(GachaBoxPoolId::EquipmentSilverPool);
  std::erase_if(equipmentsSilverCanGacha, IsTierS);
  // The listed weights are replaced by 1, in keeping with the even pick in GetRandomEquipment. The
  // total is then the number of pieces.
  for (EquipmentGachaRate& row : equipmentsSilverCanGacha) row.originalRate = row.rate = 1;
  equipmentsNormalCanGacha = ReadPool(GachaBoxPoolId::EquipmentNormalPool);
  std::erase_if(equipmentsNormalCanGacha, IsTierS);
  // Tier S stays in this pool, and each draw decides whether it may come up.
  equipmentsBannerSCanGacha = ReadPool(GachaBoxPoolId::EquipmentBannerBoxPool);
}

// A season without a banner is remembered as an empty pool with a total of 0. References stay
// valid as seasons are added, because map entries do not move.
const EquipmentBannerEventSetGachaRate& EquipmentCanGacha::SetOf(int season) {
  const auto [entry, isNew] = _equipmentsEventBannerCanGachaSeason.try_emplace(season);
  EquipmentBannerEventSetGachaRate& set = entry->second;
  if (!isNew) return set;

  set.seasonId = season;
  if (const SeasonBanner* banner = Table().GetSeasonEquipmentBaner(season)) {
    for (const ItemSummonBanner& row : banner->rewardIds) {
      AddIfActive(set.equipmentsEventBannerCanGacha, row.itemId, row.rate);
    }
  }
  set.totalRateEventBanner = TotalRate(set.equipmentsEventBannerCanGacha);
  return set;
}

// These totals do not build the pools, so they are 0 until Init has run.
float EquipmentCanGacha::GetTotalRateNormal() const { return TotalRate(equipmentsNormalCanGacha); }
float EquipmentCanGacha::GetTotalRateSilver() const { return TotalRate(equipmentsSilverCanGacha); }
float EquipmentCanGacha::GetTotalRateBannerS() const { return TotalRate(equipmentsBannerSCanGacha); }

ItemPtr EquipmentCanGacha::GetRandomEquipment(int season, GachaBoxType gachaBoxType, bool isIncludeSTier) {
  Init();
  switch (gachaBoxType) {
    case GachaBoxType::EquipmentNormal:
      return DrawByWeight(equipmentsNormalCanGacha, false);
    case GachaBoxType::EquipmentSilver:
      return OneOf(Random::Pick(equipmentsSilverCanGacha));
    case GachaBoxType::EquipmentBanner:
      return DrawByWeight(equipmentsBannerSCanGacha, isIncludeSTier);
    case GachaBoxType::EquipmentEventBanner:
      // Does not depend on the Init above: SetOf fills the season's pool on demand.
      return DrawByWeight(GetAllEquipmentEventBanner(season), isIncludeSTier);
    default:
      return nullptr;
  }
}
