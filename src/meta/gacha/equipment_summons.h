#pragma once

#include <optional>
#include <vector>

#include "meta/gacha/gacha_handler.h"

class Pity;

/// The normal chest. The tenth opening in a row that would fall below Epic is Epic.
class EquipmentNormalBoxGacha : public BaseGachaHandler {
 public:
  EquipmentNormalBoxGacha() : BaseGachaHandler(GachaBoxType::EquipmentNormal, 0) {}

 private:
  ItemList Draw(const GachaContext&) override;
};

/// The silver chest, which guarantees nothing.
class EquipmentSilverBoxGacha : public BaseGachaHandler {
 public:
  EquipmentSilverBoxGacha() : BaseGachaHandler(GachaBoxType::EquipmentSilver, 0) {}

 private:
  ItemList Draw(const GachaContext&) override;
};

/// A banner of equipment: with pity, Epic at the tenth opening at the latest, and tier S at the fiftieth.
class BaseEquipmentBannerGacha : public BaseGachaHandler {
 protected:
  static constexpr int kTierSInterval = 50;

  using BaseGachaHandler::BaseGachaHandler;

  /// `tierS` holds the keys of the banner's best equipment.
  ItemList Open(Pity pity, bool usePity, const std::vector<int>& tierS) const;
  /// Whether the banner decides what this item of an opening is.
  virtual bool Settles(const BaseItem& item) const = 0;
  static void Save();
};

/// The permanent banner.
class EquipmentBannerBoxGacha : public BaseEquipmentBannerGacha {
 public:
  EquipmentBannerBoxGacha() : BaseEquipmentBannerGacha(GachaBoxType::EquipmentBanner, 0) {}

 private:
  ItemList Draw(const GachaContext& gachaContext) override;
  bool Settles(const BaseItem& item) const override { return item.ItemType == ItemType::Equipment; }
};

/// The banner of one season's set, with counts of its own. It saves whenever they are in use.
class EquipmentBannerEventBoxGacha : public BaseEquipmentBannerGacha {
 public:
  explicit EquipmentBannerEventBoxGacha(int season)
      : BaseEquipmentBannerGacha(GachaBoxType::EquipmentEventBanner, season) {}

 private:
  ItemList Draw(const GachaContext& gachaContext) override;
  bool Settles(const BaseItem&) const override { return true; }
  const std::vector<int>& TierS();

  std::optional<std::vector<int>> _cachedBannerEventEquipmentSeason;
};
