/*
 * Holds each record in a shared_ptr of its own, so that inserting, erasing and sorting shift
 * pointers and leave the records where they are. Iterators wrap positions in the vector of
 * pointers and look through both layers to the record. They follow the vector's rules, so growth
 * can invalidate an iterator while a reference to the record stays good. A record dies when it
 * leaves the list, unless a pointer from Share still holds it.
 */
#pragma once

#include <algorithm>
#include <initializer_list>
#include <iterator>
#include <memory>
#include <type_traits>
#include <utility>
#include <vector>

/// A list of records that keep their addresses while it grows, shrinks or is sorted, so that callers can hold on to
/// one. It reads like std::vector, checks every index, and copies its records when it is copied.
template <class T>
class StableList {
  using Slots = std::vector<std::shared_ptr<T>>;

  // Both kinds of iterator store a const slot iterator. Whether the record can be changed depends
  // on Item alone, since a const shared_ptr still gives access to a mutable target.
  template <class Item>
  class Iterator {
   public:
    using value_type = T;
    using difference_type = std::ptrdiff_t;
    using reference = Item&;
    using pointer = Item*;
    using iterator_category = std::bidirectional_iterator_tag;  // Keeps std::sort, which moves records, away.

    Iterator() = default;
    explicit Iterator(typename Slots::const_iterator slot) : slot(slot) {}
    // Lets erase and insert, which take a const_iterator, accept an iterator too.
    operator Iterator<const T>() const
      requires(!std::is_const_v<Item>)
    {
      return Iterator<const T>(slot);
    }

    Item& operator*() const { return **slot; }
    Item* operator->() const { return slot->get(); }
    Iterator& operator++() { return *this = Iterator(slot + 1); }
    Iterator& operator--() { return *this = Iterator(slot - 1); }
    Iterator operator++(int) { return Iterator(slot++); }
    Iterator operator--(int) { return Iterator(slot--); }
    Iterator operator+(difference_type steps) const { return Iterator(slot + steps); }
    difference_type operator-(const Iterator& other) const { return slot - other.slot; }
    bool operator==(const Iterator& other) const = default;

   private:
    friend StableList;
    typename Slots::const_iterator slot;
  };

 public:
  using value_type = T;
  using iterator = Iterator<T>;
  using const_iterator = Iterator<const T>;

  StableList() = default;
  StableList(std::initializer_list<T> initial) {
    for (const T& item : initial) push_back(item);
  }
  // Makes new records, so a change to one list does not show in the other.
  StableList(const StableList& other) {
    for (const T& item : other) push_back(item);
  }
  // Moving hands over the pointers, so the records keep their addresses in the new list.
  StableList(StableList&&) noexcept = default;
  StableList& operator=(StableList other) noexcept {
    slots.swap(other.slots);
    return *this;
  }

  iterator begin() { return iterator(slots.begin()); }
  iterator end() { return iterator(slots.end()); }
  const_iterator begin() const { return const_iterator(slots.begin()); }
  const_iterator end() const { return const_iterator(slots.end()); }
  size_t size() const { return slots.size(); }
  bool empty() const { return slots.empty(); }

  // Throws std::out_of_range for a bad index, and so do the accessors built on it.
  T& at(size_t index) { return *slots.at(index); }
  const T& at(size_t index) const { return *slots.at(index); }
  T& operator[](size_t index) { return at(index); }
  const T& operator[](size_t index) const { return at(index); }
  T& front() { return at(0); }
  const T& front() const { return at(0); }
  // In an empty list the index wraps around to the largest size_t, which `at` rejects.
  T& back() { return at(size() - 1); }
  const T& back() const { return at(size() - 1); }
  /// A hold on a record that stays good even after the record has left the list.
  std::shared_ptr<T> Share(size_t index) { return slots.at(index); }

  T& push_back(T item) { return emplace_back(std::move(item)); }
  template <class... Arguments>
  T& emplace_back(Arguments&&... arguments) {
    // The record is built before the vector grows, so an argument may refer to a record of this
    // same list.
    return *slots.emplace_back(std::make_shared<T>(std::forward<Arguments>(arguments)...));
  }
  iterator insert(const_iterator before, T item) {
    return iterator(slots.insert(before.slot, std::make_shared<T>(std::move(item))));
  }
  // Returns the position after the erased record.
  iterator erase(const_iterator item) { return iterator(slots.erase(item.slot)); }
  void clear() { slots.clear(); }

  /// Returns how many records were removed.
  template <class Predicate>
  size_t RemoveIf(Predicate matches) {
    return std::erase_if(slots, [&](const std::shared_ptr<T>& slot) { return matches(*slot); });
  }
  /// Equal records keep their order.
  template <class Less>
  void Sort(Less less) {
    // Iterators keep their positions through a sort, so they may show another record afterwards,
    // while references stay with theirs.
    std::stable_sort(slots.begin(), slots.end(), [&](const auto& a, const auto& b) { return less(*a, *b); });
  }

  // Compares the records and not the pointers, in order. Lists of different length are unequal.
  bool operator==(const StableList& other) const { return std::equal(begin(), end(), other.begin(), other.end()); }

 private:
  Slots slots;
};
