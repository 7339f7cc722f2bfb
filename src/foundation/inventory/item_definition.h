#pragma once

#include <array>
#include <string>
#include <vector>

#include "foundation/datalab/data_entity.h"
#include "foundation/datalab/data_lab.h"
#include "foundation/inventory/item_kinds.h"
#include "platform/assets/string_tables.h"
#include "platform/math/color.h"

class Interaction;

namespace ItemRarityColors {

/// By `ItemRarity`.
inline constexpr std::array RarityColors{
    Color::FromBytes(130, 130, 130), Color::FromBytes(112, 229, 117), Color::FromBytes(8, 153, 255),
    Color::FromBytes(180, 100, 180), Color::FromBytes(255, 215, 0),   Color::FromBytes(255, 77, 77),
    Color::FromBytes(95, 240, 220),  Color::FromBytes(255, 170, 240),
};

}  // namespace ItemRarityColors

/// A kind of inventory slot, such as the one for weapons. Two restrictions are the same only when they are one entity.
class SlotRestriction : public DataEntity {
 public:
  std::string UiIcon;  // drawn in an empty slot of this kind
  FIELDS(SlotRestriction, UiIcon)
};

/// What all items of one kind have in common.
class ItemDefinition : public DataEntity {
 public:
  const std::string& Icon() const { return icon; }
  virtual Color GetRarityColor() const;
  /// The title in the colour of the rarity.
  virtual std::string GetUiTitle() const;
  virtual std::string GetDescriptionSimple() const { return description; }
  /// Three lines: the description, the kind of slot and the price.
  virtual std::string GetDescriptionComplex() const;
  void Reset() override;

  ItemRarity rarity = ItemRarity::Common;
  ItemTier tier = ItemTier::A;
  std::string icon;
  std::string iconUi;                      // for the equipment screens
  EntityRef<SlotRestriction> restriction;  // none for a generic item
  EquipmentType equipmentType = EquipmentType::Weapon;
  bool dropOnlyIfYouOwn = false;
  LocalizedString localizedName;
  LocalizedString localizedDescription;
  int maxStackSize = 1;  // 1 or less does not stack
  int value = 1;         // a merchant's price for one
  std::vector<EntityRef<Interaction>> extraInteractions;

 protected:
  ItemDefinition() = default;
  std::string GetDataIconInternal() const override { return icon; }

  FIELDS(ItemDefinition, rarity, tier, icon, iconUi, restriction, equipmentType, dropOnlyIfYouOwn, localizedName,
         localizedDescription, maxStackSize, value, extraInteractions)
};
