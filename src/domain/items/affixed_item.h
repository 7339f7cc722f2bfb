#pragma once

#include <memory>
#include <optional>
#include <vector>

#include "config/core/base_item.h"
#include "config/equipment/rarity_affix.h"

enum class AttributeType;

using ModifierPresets = std::vector<std::shared_ptr<AttributeModifierPreset>>;

/// What equipment, runes and artifacts have in common: affixes that come into force with rarity and may raise the main
/// stats. A clone shares the cached affixes and main attributes until either is rebuilt.
class AffixedItem : public BaseItem {
 public:
  /// This item's own copies; empty before the first `InitCache`.
  const std::vector<RarityAffixPreset>& RarityAffixes() const;
  /// Null when that rarity brings no affix.
  const RarityAffixPreset* GetRarityAffix(ItemRarity rarity) const;

 protected:
  struct StatBonus {
    float Over(float base) const { return flat + base * (1 + percent); }

    float flat = 0;
    float percent = 0;  // 0.2 is 20 %
  };

  using BaseItem::BaseItem;

  bool HasCache() const { return _rarityAffixPreset != nullptr; }
  void CopyAffixesIfMissing(const std::vector<RarityAffixPreset>& rows);
  /// What the affixes in force at `rarity` add to one attribute, or without a target to whichever is the main one.
  StatBonus SumAffixes(ItemRarity rarity, std::optional<AttributeType> target) const;

 private:
  std::shared_ptr<const std::vector<RarityAffixPreset>> _rarityAffixPreset;
};
