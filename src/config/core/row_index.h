#pragma once

#include <fmt/format.h>
#include <fmt/ranges.h>

#include <functional>
#include <map>
#include <stdexcept>
#include <string>
#include <typeinfo>

#include "platform/data/enum.h"

/// What an index does with a second row of one key.
enum class Duplicates { KeepFirst, Reject };

namespace detail {

[[noreturn]] void ThrowDuplicateRow(const std::type_info& row, const std::string& key);
[[noreturn]] void ThrowMissingRow(const std::type_info& row, const std::string& key);

}  // namespace detail

/// Finds a table's rows by a key: a number, an ENUM, a text, or a pair or tuple of those. It points at the rows, so a
/// list that grows after `Init` must be a StableList.
template <class Key, class Row>
class RowIndex {
 public:
  explicit RowIndex(Duplicates duplicates) : duplicates(duplicates) {}

  /// Starts afresh. `keyOf` is a pointer to a field, or a function of the row.
  template <class Rows, class KeyOf>
  void Build(Rows& rows, KeyOf keyOf) {
    Clear();
    AddAll(rows, keyOf);
  }
  template <class Rows, class KeyOf>
  void AddAll(Rows& rows, KeyOf keyOf) {
    for (auto& row : rows) Add(std::invoke(keyOf, row), row);
  }
  void Add(const Key& key, const Row& row) {
    if (!byKey.try_emplace(key, &row).second && duplicates == Duplicates::Reject) {
      detail::ThrowDuplicateRow(typeid(Row), fmt::format("{}", key));
    }
  }
  void Clear() { byKey.clear(); }

  /// Null when there is none.
  const Row* Find(const Key& key) const {
    const auto entry = byKey.find(key);
    return entry == byKey.end() ? nullptr : entry->second;
  }
  /// Throws std::out_of_range when there is none.
  const Row& At(const Key& key) const {
    const Row* row = Find(key);
    if (!row) detail::ThrowMissingRow(typeid(Row), fmt::format("{}", key));
    return *row;
  }
  bool Contains(const Key& key) const { return byKey.contains(key); }

  /// Pairs of a key and a pointer to its row, in key order.
  auto begin() const { return byKey.begin(); }
  auto end() const { return byKey.end(); }
  size_t size() const { return byKey.size(); }

 private:
  Duplicates duplicates;
  std::map<Key, const Row*> byKey;
};

/// For lists too short to index: the first row whose key equals `key`, or null.
template <class Rows, class KeyOf, class Key>
auto FindRow(Rows& rows, KeyOf keyOf, const Key& key) -> decltype(&*rows.begin()) {
  for (auto& row : rows) {
    if (std::invoke(keyOf, row) == key) return &row;
  }
  return nullptr;
}

/// Like `FindRow`, but throws std::out_of_range when there is none.
template <class Rows, class KeyOf, class Key>
auto& RequireRow(Rows& rows, KeyOf keyOf, const Key& key) {
  auto* row = FindRow(rows, keyOf, key);
  if (!row) detail::ThrowMissingRow(typeid(decltype(*row)), fmt::format("{}", key));
  return *row;
}
