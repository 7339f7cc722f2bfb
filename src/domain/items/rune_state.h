#pragma once

#include <memory>
#include <string>

#include "domain/items/affixed_item.h"

struct RuneData;

/// One rune. Its stats throw for a key without a definition.
class RuneState : public AffixedItem {
 public:
  RuneState() : RuneState(0, -1, 0) {}
  RuneState(int key, int slot, int64_t quantity, int uniqueKey = 0);
  /// One that nobody owns, for display.
  static std::shared_ptr<RuneState> CreateItem(int key, ItemRarity rarity, int star);

  /// Null for a key without a definition.
  const RuneData* Config() const;
  /// Like `Config`, but throws for a key without a definition.
  const RuneData& Definition() const;
  void SetConfig(const RuneData* config) { _config = config; }

  bool IsEquipped() const { return slotIndex != -1; }
  std::string GetRarityAnalytics() const;
  using BaseItem::SetData;
  void SetData(ItemRarity newRarity, int newStar);
  void Fuse();

  /// Without `force` it works only the first time.
  void InitCache(bool force = false);
  /// One for each base attribute of the definition; empty before the first `InitCache`.
  const ModifierPresets& MainAttribute() const { return _mainAttribute; }
  const ModifierPresets& GetAttributeBase() const { return _mainAttribute; }
  float GetBaseStatLevel(int index = 0, bool isInit = true);

  int slotIndex = -1;  // among the sockets of its shape; -1 when not equipped
  ItemRarity rarity = ItemRarity::Common;
  int star = 0;
  bool isNew = false;

 private:
  ItemPtr CloneItem() const override { return std::make_shared<RuneState>(*this); }

  mutable const RuneData* _config = nullptr;
  ModifierPresets _mainAttribute;
  FIELDS(RuneState, slotIndex, rarity, star, isNew)
};
