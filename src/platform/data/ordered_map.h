/*
 * Keeps the entries in a list, in the order they were added, and beside it a sorted index from
 * each key to its place in that list. Lookups go through the index and walking goes through the
 * list. The two must hold the same keys, so additions pass through try_emplace and removals change
 * both. A key is stored twice and must therefore be copyable as well as ordered.
 */
#pragma once

#include <functional>
#include <initializer_list>
#include <list>
#include <map>
#include <stdexcept>
#include <tuple>
#include <utility>

/// A map that is walked in the order its keys were added. It reads like std::map, and its entries keep their addresses.
template <class Key, class Value>
class OrderedMap {
 public:
  using key_type = Key;
  using mapped_type = Value;
  using value_type = std::pair<const Key, Value>;
  using iterator = typename std::list<value_type>::iterator;
  using const_iterator = typename std::list<value_type>::const_iterator;

  OrderedMap() = default;
  // Of two entries with one key, the first is kept.
  OrderedMap(std::initializer_list<value_type> initial) {
    for (const auto& [key, value] : initial) try_emplace(key, value);
  }
  // Adds the entries one by one, because a copied index would still point into the other map's
  // list.
  OrderedMap(const OrderedMap& other) {
    for (const auto& [key, value] : other) try_emplace(key, value);
  }
  OrderedMap(OrderedMap&&) noexcept = default;
  OrderedMap& operator=(OrderedMap other) noexcept {
    // Swapped lists keep their nodes, so the iterators in the swapped indexes still fit.
    entries.swap(other.entries);
    index.swap(other.index);
    return *this;
  }

  iterator begin() { return entries.begin(); }
  iterator end() { return entries.end(); }
  const_iterator begin() const { return entries.begin(); }
  const_iterator end() const { return entries.end(); }
  size_t size() const { return entries.size(); }
  bool empty() const { return entries.empty(); }

  bool contains(const Key& key) const { return index.contains(key); }
  iterator find(const Key& key) {
    const auto found = index.find(key);
    return found == index.end() ? end() : found->second;
  }
  const_iterator find(const Key& key) const {
    const auto found = index.find(key);
    return found == index.end() ? end() : const_iterator(found->second);
  }
  // Throws std::out_of_range for a missing key.
  Value& at(const Key& key) { return index.at(key)->second; }
  const Value& at(const Key& key) const { return index.at(key)->second; }
  // A missing key is added at the end with a value-initialised value, such as 0 for an int.
  Value& operator[](const Key& key) { return try_emplace(key).first->second; }

  template <class... Arguments>
  std::pair<iterator, bool> try_emplace(const Key& key, Arguments&&... arguments) {
    // A key that is already there keeps its value and its place, and the arguments stay unused.
    if (const iterator found = find(key); found != end()) return {found, false};
    const iterator added = entries.emplace(end(), std::piecewise_construct, std::forward_as_tuple(key),
                                           std::forward_as_tuple(std::forward<Arguments>(arguments)...));
    index.emplace(key, added);
    return {added, true};
  }

  iterator erase(const_iterator entry) {
    // The index goes first, because the key is read from the list node that the next line
    // destroys. `entry` must not be end().
    index.erase(entry->first);
    return entries.erase(entry);
  }
  size_t erase(const Key& key) {
    const iterator found = find(key);
    if (found == end()) return 0;
    erase(found);
    return 1;
  }
  void clear() {
    index.clear();
    entries.clear();
  }

  // Order counts here: a, b differs from b, a even with equal values.
  bool operator==(const OrderedMap& other) const { return entries == other.entries; }

 private:
  std::list<value_type> entries;
  std::map<Key, iterator> index;
};
