/*
 * Derives the main stat of a piece of equipment from its tier, type, rarity, star and slot level,
 * and raises it by the affixes and the mastery bonus. `SetData`, `Fuse` and `UpdateBonusMastery`
 * change an input and then force `InitCache`, which stores the result as a modifier. The slot
 * level is not kept, so a rebuild needs it from the caller.
 */
#include "domain/items/item_state.h"

#include "config/core/config_utils.h"
#include "config/equipment/base_equipment.h"
#include "config/equipment/equipment_upgrade_table.h"
#include "platform/text/format.h"

REGISTER_TYPE(ItemState)

ItemState::ItemState(int key, int slot, int64_t quantity, int uniqueKey)
    : AffixedItem(key, quantity, ItemType::Equipment), slotIndex(slot) {
  this->uniqueKey = uniqueKey;
}

std::shared_ptr<ItemState> ItemState::CreateItem(int key, ItemRarity rarity, int level, float bonusMastery, int star) {
  auto item = std::make_shared<ItemState>(key, -1, 1, -1);
  item->level = level;
  item->rarity = rarity;
  item->BranchType = static_cast<int>(rarity);
  item->star = star;
  // Comes last because it builds the cache from the rarity and star set above. The stat is that of
  // slot level 0; `level` has no part in it.
  item->UpdateBonusMastery(0, bonusMastery);
  return item;
}

std::shared_ptr<BaseEquipment> ItemState::Config() const {
  if (!_config) _config = DataLab::Get<BaseEquipment>(DbKey);
  return _config;
}

const BaseEquipment& ItemState::Definition() const {
  if (!Config()) DataLab::ThrowMissing(DbKey, typeid(BaseEquipment));
  return *_config;
}

std::string ItemState::GetRarityAnalytics() const { return Format("{0}{1}", static_cast<int>(rarity), star); }

void ItemState::SetData(ItemRarity newRarity, int newStar, int slotLevel) {
  rarity = newRarity;
  BranchType = static_cast<int>(newRarity);
  star = Promote = newStar;
  InitCache(slotLevel, true);
}

// Rarity selects both the table rows and the affixes in force, so the stat is rebuilt at once.
void ItemState::Fuse(int slotLevel) {
  rarity = static_cast<ItemRarity>(static_cast<int>(rarity) + 1);
  InitCache(slotLevel, true);
}

void ItemState::InitCache(int slotLevel, bool force) {
  if (HasCache() && !force) return;
  if (force) _config.reset();
  const BaseEquipment& definition = Definition();
  CopyAffixesIfMissing(definition.rarityAffixesPresets);
  // The bonus is added after the affixes, so their percentages do not scale it. The pointer is
  // replaced rather than its object changed, since clones of this item may still share the old
  // one.
  _mainAttribute = definition.MainAttribute->Clone(GetBaseStatLevel(slotLevel, false) + _bonusMastery);
}

std::shared_ptr<AttributeModifierPreset> ItemState::GetMainAttributeModifierPresetConfig(int slotLevel,
                                                                                         float bonusMastery) {
  // `exchange` stores the new bonus and yields the old one, so a rebuild is forced only when they
  // differ and already sees the new value. A new slot level alone forces none.
  InitCache(slotLevel, std::exchange(_bonusMastery, bonusMastery) != bonusMastery);
  return _mainAttribute;
}

std::shared_ptr<AttributeModifierPreset> ItemState::GetAttributeBase(int slotLevel, float bonusMastery) {
  UpdateBonusMastery(slotLevel, bonusMastery);
  return _mainAttribute;
}

void ItemState::UpdateBonusMastery(int slotLevel, float bonusMastery) {
  _bonusMastery = bonusMastery;
  InitCache(slotLevel, true);
}

float ItemState::GetBaseStatLevel(int slotLevel, bool isInit) {
  if (isInit) InitCache(slotLevel);
  const BaseEquipment& definition = Definition();
  const auto perLevel = ConfigUtils::GetDatabase<EquipmentUpgradeConfig>()->GetStatPerLevel(
      definition.tier, definition.equipmentType, rarity, star);
  // Without a target, affixes count whatever attribute they name. A base of 100 at slot level 10
  // with 5 per level is 150, and a 20 % affix makes it 180.
  return SumAffixes(rarity, std::nullopt).Over(GetBaseStat() + static_cast<float>(int64_t{slotLevel} * perLevel.value));
}

float ItemState::GetBaseStat() const {
  const BaseEquipment& definition = Definition();
  const auto table = ConfigUtils::GetDatabase<EquipmentUpgradeConfig>();
  return static_cast<float>(table->GetBaseStat(definition.tier, definition.equipmentType, rarity, star).value);
}
