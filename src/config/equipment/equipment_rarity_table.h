#pragma once

#include <string>
#include <vector>

#include "config/core/table.h"
#include "config/enums/item_types.h"

/// A step of the rarity ladder.
struct EquipmentRarityData {
  /// Throws std::invalid_argument when `rarity` is neither the name nor the number of one, as on an empty row.
  ItemRarity Rarity() const;

  std::string rarity;
  int star = 0;
  FIELDS(EquipmentRarityData, rarity, star)
};

/// The ladder that fusing climbs, from the bottom.
class EquipmentRarityDataScriptableObject : public BaseDatabaseScriptableObject {
 public:
  /// The top step for one that is not on the ladder.
  EquipmentRarityData Get(ItemRarity rarity, int star) const;
  /// Null at the top and for a step that is not on the ladder.
  const EquipmentRarityData* GetNext(ItemRarity rarity, int star) const;
  /// An empty row at the bottom; the top step for one that is not on the ladder.
  EquipmentRarityData GetPrevious(ItemRarity rarity, int star) const;
  bool Contains(ItemRarity rarity, int star) const { return IndexOf(rarity, star) < rarityDatas.size(); }
  void CheckRules(TableRules& rules) const override;

  std::vector<EquipmentRarityData> rarityDatas;
  FIELDS(EquipmentRarityDataScriptableObject, rarityDatas)

 private:
  /// The number of steps when there is no such step.
  size_t IndexOf(ItemRarity rarity, int star) const;
};
