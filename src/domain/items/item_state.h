#pragma once

#include <memory>
#include <string>

#include "domain/items/affixed_item.h"

class BaseEquipment;

/// One piece of equipment. Levels belong to slots, so the stats take the level of the item's slot as an argument. They
/// throw for a key without a definition.
class ItemState : public AffixedItem {
 public:
  ItemState() : ItemState(0, -1, 0) {}
  ItemState(int key, int slot, int64_t quantity, int uniqueKey = 0);
  /// One that nobody owns, for display.
  static std::shared_ptr<ItemState> CreateItem(int key, ItemRarity rarity, int level = 0, float bonusMastery = 0,
                                               int star = 0);

  /// Null for a key without a definition.
  std::shared_ptr<BaseEquipment> Config() const;
  /// Like `Config`, but throws for a key without a definition.
  const BaseEquipment& Definition() const;
  void SetConfig(std::shared_ptr<BaseEquipment> config) { _config = std::move(config); }
  /// Looks the definition up again, after the key was changed.
  void Update() { _config.reset(); }

  bool IsEquiped() const { return slotIndex >= 0; }
  std::string GetRarityAnalytics() const;
  using BaseItem::SetData;
  void SetData(ItemRarity newRarity, int newStar, int slotLevel);
  void Fuse(int slotLevel);

  /// Without `force` it works only the first time, whatever the level.
  void InitCache(int slotLevel, bool force = false);
  /// The main stat as of the last rebuild, with the mastery bonus; null before the first.
  const std::shared_ptr<AttributeModifierPreset>& MainAttribute() const { return _mainAttribute; }
  /// Gives the `MainAttribute`, rebuilt if the bonus has changed.
  std::shared_ptr<AttributeModifierPreset> GetMainAttributeModifierPresetConfig(int slotLevel, float bonusMastery);
  /// Gives the `MainAttribute`, always rebuilt.
  std::shared_ptr<AttributeModifierPreset> GetAttributeBase(int slotLevel, float bonusMastery);
  void UpdateBonusMastery(int slotLevel, float bonusMastery);
  /// The main stat with its affixes, but without the mastery bonus.
  float GetBaseStatLevel(int slotLevel, bool isInit = true);
  /// The table's value alone.
  float GetBaseStat() const;

  int slotIndex = -1;  // -1 when not equipped
  int level = 0;       // from the time when levels belonged to items
  ItemRarity rarity = ItemRarity::Common;
  bool isNew = false;
  int star = 0;

 private:
  ItemPtr CloneItem() const override { return std::make_shared<ItemState>(*this); }

  mutable std::shared_ptr<BaseEquipment> _config;
  float _bonusMastery = 0;
  std::shared_ptr<AttributeModifierPreset> _mainAttribute;
  FIELDS(ItemState, slotIndex, level, rarity, isNew, star)
};
