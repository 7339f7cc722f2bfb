#pragma once

#include <functional>
#include <memory>
#include <vector>

#include "config/core/base_item.h"
#include "platform/data/fields.h"
#include "platform/data/stable_list.h"

/// The list in which a record keeps its entries. Features hold on to an entry for as long as they like, so an entry
/// keeps its address while the list grows, and its memory after it was removed: one from a past season is stale, but
/// harmless to touch.
template <class Entry>
class EntryList : public StableList<Entry> {
  using Base = StableList<Entry>;

 public:
  using Base::Base;
  EntryList(const EntryList& other) : Base(other) {}
  EntryList(EntryList&&) noexcept = default;
  EntryList& operator=(EntryList other) {
    clear();
    Base::operator=(std::move(other));
    return *this;
  }

  /// The first entry whose key equals `key`, or null. `keyOf` is a pointer to a field, or a function of the entry.
  template <class KeyOf, class Key>
  const Entry* Find(KeyOf keyOf, const Key& key) const {
    for (const Entry& entry : *this) {
      if (std::invoke(keyOf, entry) == key) return &entry;
    }
    return nullptr;
  }
  template <class KeyOf, class Key>
  Entry* Find(KeyOf keyOf, const Key& key) {
    return const_cast<Entry*>(std::as_const(*this).Find(keyOf, key));
  }

  /// The first entry whose `field` equals `key`. If there is none, `fresh` gets that key and is appended.
  template <class Field, class Key>
  Entry& FindOrAdd(Field field, const Key& key, Entry fresh = {}) {
    if (Entry* found = Find(field, key)) return *found;
    fresh.*field = key;
    return this->push_back(std::move(fresh));
  }

  /// `FindOrAdd` for a key of two fields.
  template <class Field, class Key, class Field2, class Key2>
  Entry& FindOrAdd(Field field, const Key& key, Field2 field2, const Key2& key2) {
    const auto matches = [&](const Entry& entry) { return entry.*field == key && entry.*field2 == key2; };
    if (Entry* found = Find(matches, true)) return *found;
    Entry& added = this->emplace_back();
    added.*field = key;
    added.*field2 = key2;
    return added;
  }

  /// Returns how many entries were removed.
  template <class Predicate>
  size_t RemoveIf(Predicate matches) {
    for (size_t index = 0; index < this->size(); ++index) {
      if (matches(this->at(index))) removed.push_back(this->Share(index));
    }
    return Base::RemoveIf(matches);
  }
  void clear() {
    RemoveIf([](const Entry&) { return true; });
  }

 private:
  using Base::erase;

  std::vector<std::shared_ptr<Entry>> removed;
};

/// For a record's `AfterLoad`: a damaged save may hold nulls in a list of items, rewards of no type, and equipment,
/// runes or artifacts of another.
template <class Item>
void DropMissingItems(std::vector<std::shared_ptr<Item>>& items) {
  std::erase(items, nullptr);
  if constexpr (std::is_same_v<Item, BaseItem>) {
    std::erase_if(items, [](const auto& item) { return !IsEnumMember(item->ItemType); });
  } else {
    for (const auto& item : items) item->ItemType = Item().ItemType;
  }
}
