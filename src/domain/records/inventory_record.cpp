/*
 * Manages the player's equipment, the slots it is worn in and the stacks of kits. A worn item is
 * linked from both sides: its `slotIndex` names the slot, and the slot's value holds the item's
 * unique key, so change them together. Kits with the same `DbKey` and `BranchType` share a stack.
 * `CountEquipment` and `HasFuse` read `equipmentCount`, which `CheckAndInitCache` has to fill
 * beforehand. `Convert` moves levels from items to slots once, and `FixData` repairs stacks and
 * retired equipment.
 */
#include "domain/records/inventory_record.h"

#include <algorithm>
#include <functional>
#include <optional>
#include <utility>

#include "config/core/config_utils.h"
#include "config/equipment/base_equipment.h"
#include "config/equipment/equipment_upgrade_table.h"
#include "config/tables/random_item_table.h"
#include "domain/player/player_data.h"
#include "domain/records/seen_items_record.h"

REGISTER_TYPE(InventoryRoammingData)

namespace {

// The random lists that retired equipment is replaced from.
constexpr int kReplacements = 14;
constexpr int kTierSReplacements = 15;

/// An item that the game has no definition of is of no type.
bool IsOfType(ItemState& item, EquipmentType type) { return item.Config() && item.Config()->equipmentType == type; }

// `All` lets through even an item without a definition, which `IsOfType` turns down.
bool MatchesFilter(ItemState& item, EquipmentType type) { return type == EquipmentType::All || IsOfType(item, type); }

using KitStacks = std::vector<std::shared_ptr<EquipmentKitItem>>;

std::shared_ptr<EquipmentKitItem> FindStack(const KitStacks& stacks, int category, int rarity) {
  const auto found = std::ranges::find_if(
      stacks, [&](const auto& stack) { return stack->DbKey == category && stack->BranchType == rarity; });
  return found == stacks.end() ? nullptr : *found;
}

std::shared_ptr<EquipmentKitItem> CopyAsKit(const BaseItem& item) {
  auto kit = std::make_shared<EquipmentKitItem>();
  kit->SetData(item);
  return kit;
}

}  // namespace

void EquipmentCountCache::Decrease(ItemRarity rarity) {
  // The check keeps the count from falling below 0, and keeps `[]` from adding an entry for a
  // rarity that was not counted.
  if (GetRarityCount(rarity) > 0) --rarityCache[rarity];
}

int EquipmentCountCache::Count() const {
  int total = 0;
  for (const auto& [rarity, count] : rarityCache) total += count;
  return total;
}

int EquipmentCountCache::GetRarityCount(ItemRarity rarity) const {
  return rarityCache.contains(rarity) ? rarityCache.at(rarity) : 0;
}

// The loops over these lists use their entries without a null check, so missing ones have to go
// right after loading.
void InventoryRoammingData::AfterLoad() {
  DropMissingItems(Items);
  DropMissingItems(UnknownItems);
  DropMissingItems(EquipmentKit);
}

std::optional<ItemList> InventoryRoammingData::Convert() {
  // No value means that the conversion was done before; an empty list means that it ran now and
  // there was nothing to refund. Handing out the refund is left to the caller.
  if (std::exchange(IsConvert, true)) return std::nullopt;

  List stillEquipped;
  for (ValueUserData& slot : ItemEquiped) {
    const Ptr item = slot.value == SlotEmpty ? nullptr : GetItem(slot.value);
    if (!item) continue;
    // Worn items that have a level are taken off, and those at level 0 stay on. Clearing the slot
    // is half of it; the loop over `Items` below clears `slotIndex`.
    if (item->level >= 1) {
      slot.value = SlotEmpty;
    } else {
      stillEquipped.push_back(item);
    }
  }

  List kept;
  for (const EquipmentType type : GetEnumsEquipmentType()) {
    const Ptr best = GetMaxLevelEquipment(type);
    if (!best) continue;
    // The slot takes over the highest level among the items of its type. With armor at levels 5
    // and 12 the slot gets 12, and the armor at level 5 is refunded.
    GetSlotUserData(type).value = best->level;
    kept.push_back(best);
  }

  ItemList refund;
  for (const Ptr& item : Items) {
    if (std::ranges::count(stillEquipped, item) == 0) item->slotIndex = SlotEmpty;
    const bool isKept = std::ranges::any_of(kept, [&](const Ptr& best) { return best->IsSameItem(*item); });
    // The kept item is not refunded, since its level lives on in the slot. Without a definition
    // there is no type to look up a refund for.
    if (!isKept && item->Config()) {
      const auto upgrades = ConfigUtils::GetDatabase<EquipmentUpgradeConfig>();
      // A damaged save may hold a level that could never be bought.
      const int level = std::min(item->level, static_cast<int>(upgrades->levelUpItemsOld.size()));
      std::ranges::copy(upgrades->ConvertItem(static_cast<int>(item->Config()->equipmentType), level),
                        std::back_inserter(refund));
    }
    // Applies to kept and refunded items alike, after the refund is worked out.
    item->rarity = std::min(item->rarity, ItemRarity::Mythic);
  }
  return refund;
}

void InventoryRoammingData::FixData() {
  const bool merged = MergeKitStacks();
  // The merge has run by now, and the replacement stands first in the condition. The other way
  // round, a merge would short-circuit it and leave retired equipment in place.
  if (ReplaceRetiredEquipment() || merged) PlayerData::Manager().InventoryRoammingData.Save();
}

bool InventoryRoammingData::MergeKitStacks() {
  KitStacks merged;
  for (const auto& stack : EquipmentKit) {
    if (const auto earlier = FindStack(merged, stack->DbKey, stack->BranchType)) {
      earlier->Quantity += stack->Quantity;
    } else {
      merged.push_back(stack);
    }
  }
  // After the swap `merged` holds the old list, so the sizes differ exactly when stacks were
  // joined: three stacks with two alike give 3 against 2.
  EquipmentKit.swap(merged);
  return merged.size() != EquipmentKit.size();
}

bool InventoryRoammingData::ReplaceRetiredEquipment() {
  const List retired = Where([](ItemState& item) { return item.Config() && !item.Config()->isActive; });
  for (auto next = retired.rbegin(); next != retired.rend(); ++next) {
    ItemState& item = **next;
    // `exchange` empties the item's side of the link and hands its old slot on, so that the slot's
    // side can be emptied too.
    if (item.slotIndex != SlotEmpty) GetItemEquiped(std::exchange(item.slotIndex, SlotEmpty)).value = SlotEmpty;
    // The tier is read while the item still has its retired key, because it decides which list the
    // replacement comes from.
    const int list = item.Config()->tier == ItemTier::S ? kTierSReplacements : kReplacements;
    item.DbKey = ConfigUtils::GetDatabase<RandomItemScriptableObject>()->GetRandom(list).id;
    item.Update();
    item.InitCache(0, true);
  }
  return !retired.empty();
}

InventoryRoammingData::Ptr InventoryRoammingData::AddItem(int dbKey,
                                                          const std::function<void(EquipmentType)>& onFirstOwned) {
  const Ptr item = Add(dbKey);
  IsSorted = false;
  const auto config = item->Config();
  // The key is remembered, so `onFirstOwned` runs once for it. `RemoveItem` does not strike it off
  // the list, so getting the item again later does not call back.
  if (config && config->dropOnlyIfYouOwn && std::ranges::count(EquipmentDropOnlyIfYouOwn, dbKey) == 0) {
    EquipmentDropOnlyIfYouOwn.push_back(dbKey);
    if (onFirstOwned) onFirstOwned(config->equipmentType);
  }
  return item;
}

void InventoryRoammingData::RemoveItem(int uniqueKey) {
  const Ptr item = Remove(uniqueKey);
  if (!item) return;
  // The counts go by key and rarity, which are read from the removed item. An unknown key has
  // already returned and changes nothing.
  RemoveCacheItem(*item);
  IsSorted = false;
}

void InventoryRoammingData::TriggerTagNew(int uniqueKey) {
  if (ClearNew(uniqueKey)) PlayerData::Manager().InventoryRoammingData.Save();
}

// Goes by the type alone and does not look whether the slot is taken. The range relies on the
// order of the enum; types outside it get 0.
int InventoryRoammingData::GetEmptySlot(EquipmentType type) {
  return type >= EquipmentType::Weapon && type <= EquipmentType::Shoe ? static_cast<int>(type) : 0;
}

bool InventoryRoammingData::IsEquipedAnySlot(const std::vector<EquipmentType>& types) {
  return std::ranges::any_of(types, [&](EquipmentType type) { return IsEquipedSlot(type); });
}

// Searches by the item's own `slotIndex`, while the overload below goes by `ItemEquiped`.
InventoryRoammingData::Ptr InventoryRoammingData::GetEquipmentEquiped(int slotIndex) const {
  return First([&](ItemState& item) { return item.slotIndex == slotIndex; });
}

InventoryRoammingData::List InventoryRoammingData::GetEquipmentEquiped() {
  // Drops slots whose item is gone, so that `GetItem` below finds one for each remaining key. The
  // getter thereby changes the record, and does not save it.
  ItemEquiped.RemoveIf([&](const ValueUserData& slot) { return slot.value >= 0 && !GetItem(slot.value); });
  List equipped;
  for (const ValueUserData& slot : ItemEquiped) {
    if (slot.value >= 0) equipped.push_back(GetItem(slot.value));
  }
  std::ranges::reverse(equipped);
  return equipped;
}

bool InventoryRoammingData::HasEquippableItem() {
  return std::ranges::any_of(GetEnumsEquipmentType(),
                             [&](EquipmentType type) { return !IsEquipedSlot(type) && HasEquipmentType(type); });
}

void InventoryRoammingData::UpgradeAllSlot(int value) {
  // Counts from 1 where the slots count from 0: a value of 10 stores 9, and 0 or less stores 0.
  for (const EquipmentType type : GetEnumsEquipmentType()) GetSlotUserData(type).value = std::max(value - 1, 0);
}

void InventoryRoammingData::ClearSlot() {
  for (ValueUserData& level : LevelSlot) level.Reset();
}

int InventoryRoammingData::GetMaxLevelSlot() const {
  // `max` needs at least one element, hence the answer of 0 for an empty list.
  return LevelSlot.empty() ? 0 : static_cast<int>(std::ranges::max(LevelSlot, {}, &ValueUserData::value).value);
}

std::shared_ptr<EquipmentKitItem> InventoryRoammingData::AddEquipmentKit(const ItemPtr& item) {
  if (!item) return nullptr;
  const auto shown = CopyAsKit(*item);
  if (const auto stack = FindStack(EquipmentKit, item->DbKey, item->BranchType)) {
    stack->Quantity += item->Quantity;
  } else {
    // The stack gets a copy of its own, so later additions do not alter the one handed back for
    // display. Adding 3 to a stack of 5 makes it 8, and the returned kit still describes the 3.
    EquipmentKit.push_back(CopyAsKit(*item));
  }
  return shown;
}

bool InventoryRoammingData::HasEquipmentKit(KitCategory category, ItemRarity rarity, int64_t& quantity) const {
  const auto stack = FindStack(EquipmentKit, static_cast<int>(category), static_cast<int>(rarity));
  quantity = stack ? stack->Quantity : 0;
  return stack != nullptr;
}

void InventoryRoammingData::RemoveItemKit(const BaseItem& item) {
  // Another kind of item may carry the same two numbers, and without this test it would draw from
  // a kit stack.
  if (!dynamic_cast<const EquipmentKitItem*>(&item)) return;
  const auto stack = FindStack(EquipmentKit, item.DbKey, item.BranchType);
  // The subtraction happens within the condition. Taking 5 or 7 from a stack of 5 leaves 0 or -2,
  // and either way the stack goes; check the quantity beforehand if it must suffice.
  if (stack && (stack->Quantity -= item.Quantity) < 1) std::erase(EquipmentKit, stack);
}

ItemList InventoryRoammingData::GetEquipmentKitByType(const std::vector<KitCategory>& categories) const {
  ItemList stacks;
  for (const auto& stack : EquipmentKit) {
    // These are the stacks themselves and not copies, so changing one changes the inventory.
    if (std::ranges::count(categories, static_cast<KitCategory>(stack->DbKey)) > 0) stacks.push_back(stack);
  }
  return stacks;
}

void InventoryRoammingData::CheckAndInitCache() {
  // Starting from nothing lets this run repeatedly without counting items twice.
  equipmentCount.clear();
  for (const Ptr& item : Items) AddItemCache(*item);
}

void InventoryRoammingData::AddItemCache(const ItemState& item) {
  // `try_emplace` leaves an existing entry as it is, so earlier counts survive.
  equipmentCount.try_emplace(item.DbKey, EquipmentCountCache{item.DbKey}).first->second.Increase(item.rarity);
}

void InventoryRoammingData::RemoveCacheItem(const ItemState& item) {
  if (equipmentCount.contains(item.DbKey)) equipmentCount.at(item.DbKey).Decrease(item.rarity);
}

int InventoryRoammingData::CountEquipment(int dbKey) const {
  return equipmentCount.contains(dbKey) ? equipmentCount.at(dbKey).Count() : 0;
}

int InventoryRoammingData::CountEquipment(int dbKey, ItemRarity rarity) const {
  return equipmentCount.contains(dbKey) ? equipmentCount.at(dbKey).GetRarityCount(rarity) : 0;
}

bool InventoryRoammingData::HasFuse(int dbKey, ItemRarity rarity) const {
  // Two copies are enough at Mythic and Divine, while the other rarities take three.
  const int needed = rarity == ItemRarity::Mythic || rarity == ItemRarity::Divine ? 2 : 3;
  return CountEquipment(dbKey, rarity) >= needed;
}

bool InventoryRoammingData::HasFuse() const {
  for (const auto& [dbKey, counts] : equipmentCount) {
    for (const auto& [rarity, count] : counts.rarityCache) {
      if (HasFuse(dbKey, rarity)) return true;
    }
  }
  return false;
}

InventoryRoammingData::List InventoryRoammingData::GetEquipment(EquipmentType type) const {
  return Where([&](ItemState& item) { return MatchesFilter(item, type); });
}

InventoryRoammingData::List InventoryRoammingData::GetEquipmentUnequip(EquipmentType type) const {
  return Where([&](ItemState& item) { return item.slotIndex == SlotEmpty && MatchesFilter(item, type); });
}

bool InventoryRoammingData::HasEquipmentType(EquipmentType type) const {
  return Any([&](ItemState& item) { return IsOfType(item, type); });
}

int InventoryRoammingData::GetMaxLevelEquipment(int dbKey) const {
  // Stays -1 when there is no such item, which sets that apart from owning one at level 0.
  int highest = -1;
  for (const Ptr& item : Items) {
    if (item->DbKey == dbKey) highest = std::max(highest, item->level);
  }
  return highest;
}

int InventoryRoammingData::GetMaxLevelEquipment() const {
  int highest = -1;
  for (const Ptr& item : Items) highest = std::max(highest, item->level);
  return highest;
}

InventoryRoammingData::Ptr InventoryRoammingData::GetMaxLevelEquipment(EquipmentType type) const {
  Ptr best;
  for (const Ptr& item : Items) {
    // With `>=` the later of two equal items wins, which also decides which one `Convert` keeps.
    if (IsOfType(*item, type) && (!best || item->level >= best->level)) best = item;
  }
  return best;
}

bool InventoryRoammingData::HasEquipment(KitCategory category, ItemRarity rarity, int star) const {
  return Any([&](ItemState& item) {
    // A negative star fits all stars. Categories other than `Weapon` match whatever is not a
    // weapon, including an item without a definition.
    return item.rarity == rarity && (star < 0 || item.star == star) &&
           IsOfType(item, EquipmentType::Weapon) == (category == KitCategory::Weapon);
  });
}

bool InventoryRoammingData::HasNewItem() const {
  const auto& seen = *PlayerData::Manager().InventoryCacheNewRoammingData;
  // Newness goes by key and rarity, so copies that agree in both are new together.
  return Any([&](ItemState& item) { return seen.HasEquipmentNew(item.DbKey, item.rarity); });
}

std::vector<EquipmentType> InventoryRoammingData::GetEnumsEquipmentType() {
  std::vector<EquipmentType> types = EnumValues<EquipmentType>();
  // `All` is a filter and has no slot; left in, `UpgradeAllSlot` would set a level for it.
  std::erase(types, EquipmentType::All);
  return types;
}
