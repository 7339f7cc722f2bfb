#pragma once

#include <algorithm>
#include <cstdint>
#include <iterator>
#include <memory>
#include <unordered_map>
#include <utility>
#include <vector>

#include "config/enums/item_types.h"
#include "domain/records/entry_list.h"

/// What the equipment and the rune inventories share: a list of owned instances, each with a key of its own.
template <class State>
class OwnedItems {
 public:
  using Ptr = std::shared_ptr<State>;
  using List = std::vector<Ptr>;

  /// What a slot holds, and an item's `slotIndex`, when nothing is equipped.
  static constexpr int SlotEmpty = -1;

  /// Null when no item has the key.
  Ptr GetItem(int64_t uniqueKey) const {
    const auto found = byUniqueKey.find(uniqueKey);
    return found == byUniqueKey.end() ? nullptr : found->second;
  }
  int CountItems() const { return static_cast<int>(Items.size()); }

  bool IsNew(int uniqueKey) const {
    const Ptr item = First([&](State& item) { return item.uniqueKey == uniqueKey; });
    return item && item->isNew;
  }
  bool HasEquipment(int dbKey, ItemRarity rarity, int star) const {
    return Any([&](State& item) { return item.DbKey == dbKey && item.rarity == rarity && item.star == star; });
  }

  /// Whether this version of the game has a definition of it.
  static bool IsKnown(State& item) { return item.Config() && IsEnumMember(item.rarity); }
  /// Keeps what is not known out of everybody's way until a version comes that knows it.
  void SetUnknownAside() {
    List all = std::exchange(Items, {});
    std::ranges::copy(std::exchange(UnknownItems, {}), std::back_inserter(all));
    for (const Ptr& item : all) {
      if (!IsKnown(*item)) item->slotIndex = SlotEmpty;
      (IsKnown(*item) ? Items : UnknownItems).push_back(item);
    }
    BuildIndex();
  }

  List Items;
  List UnknownItems;
  int uniqueKeyMax = 0;  // the last key given out; none is given twice

 protected:
  /// An item whose key a damaged save has lost or given twice gets a new one, and is no longer equipped: whoever wore
  /// or sold it by that key would get hold of another.
  void BuildIndex() {
    constexpr int kHighestKey = 1'000'000'000;
    if (uniqueKeyMax < 0 || uniqueKeyMax > kHighestKey) uniqueKeyMax = 0;
    byUniqueKey.clear();
    List keyless;
    for (const Ptr& item : Items) {
      const int key = item->uniqueKey;
      if (key >= 1 && key <= kHighestKey && byUniqueKey.try_emplace(key, item).second) {
        uniqueKeyMax = std::max(uniqueKeyMax, key);
      } else {
        keyless.push_back(item);
      }
    }
    for (const Ptr& item : keyless) {
      item->uniqueKey = ++uniqueKeyMax;
      item->slotIndex = SlotEmpty;
      byUniqueKey.emplace(item->uniqueKey, item);
    }
  }
  Ptr Add(int dbKey) {
    const Ptr item = std::make_shared<State>(dbKey, SlotEmpty, 1, ++uniqueKeyMax);
    item->isNew = true;
    byUniqueKey.try_emplace(item->uniqueKey, item);
    return Items.emplace_back(item);
  }
  /// Gives the item that was removed, if any.
  Ptr Remove(int uniqueKey) {
    const Ptr item = GetItem(uniqueKey);
    byUniqueKey.erase(uniqueKey);
    std::erase(Items, item);
    return item;
  }
  /// Tells whether there was a badge to take off.
  bool ClearNew(int uniqueKey) {
    const Ptr item = First([&](State& item) { return item.uniqueKey == uniqueKey && item.isNew; });
    return item && std::exchange(item->isNew, false);
  }

  Ptr First(auto matches) const {
    const auto found = std::ranges::find_if(Items, [&](const Ptr& item) { return matches(*item); });
    return found == Items.end() ? nullptr : *found;
  }
  bool Any(auto matches) const { return First(matches) != nullptr; }
  List Where(auto matches) const {
    List found;
    std::ranges::copy_if(Items, std::back_inserter(found), [&](const Ptr& item) { return matches(*item); });
    return found;
  }

 private:
  std::unordered_map<int64_t, Ptr> byUniqueKey;
};
