#pragma once

#include <map>
#include <memory>
#include <vector>

#include "config/core/base_item.h"
#include "config/enums/gacha_types.h"
#include "platform/core/global.h"

class BaseEquipment;

/// A piece of equipment and its weight in a pool.
struct EquipmentGachaRate {
  int DbKey() const;

  std::shared_ptr<BaseEquipment> item;
  float originalRate = 0;
  float rate = 0;
};

using EquipmentPool = std::vector<EquipmentGachaRate>;

/// The pool of the event banners in one season.
struct EquipmentBannerEventSetGachaRate {
  int seasonId = 0;
  EquipmentPool equipmentsEventBannerCanGacha;
  float totalRateEventBanner = 0;
};

/// The equipment that the chests and banners can give: what their pools list, without what is retired.
class EquipmentCanGacha {
 public:
  /// Builds the three permanent pools, once unless forced.
  void Init(bool force = false);
  /// Builds the permanent pools anew. The seasons' pools stay.
  void Clean() { Init(true); }

  const EquipmentPool& GetAllEquipmentNormal() const { return equipmentsNormalCanGacha; }
  const EquipmentPool& GetAllEquipmentSilver() const { return equipmentsSilverCanGacha; }
  const EquipmentPool& GetAllEquipmentBannerS() const { return equipmentsBannerSCanGacha; }
  const EquipmentPool& GetAllEquipmentEventBanner(int season) { return SetOf(season).equipmentsEventBannerCanGacha; }
  float GetTotalRateNormal() const;
  float GetTotalRateSilver() const;
  float GetTotalRateBannerS() const;
  float GetTotalRateEventBanner(int season) { return SetOf(season).totalRateEventBanner; }

  /// Null for a summon that gives no equipment. Throws when its pool is empty. The chests never give tier S.
  ItemPtr GetRandomEquipment(int season, GachaBoxType gachaBoxType, bool isIncludeSTier);

 private:
  const EquipmentBannerEventSetGachaRate& SetOf(int season);

  EquipmentPool equipmentsSilverCanGacha;
  EquipmentPool equipmentsNormalCanGacha;
  EquipmentPool equipmentsBannerSCanGacha;
  std::map<int, EquipmentBannerEventSetGachaRate> _equipmentsEventBannerCanGachaSeason;
  bool isinit = false;
};

namespace Utils {
inline EquipmentCanGacha& equipmentGachaCache() { return Global<EquipmentCanGacha>(); }
}  // namespace Utils
