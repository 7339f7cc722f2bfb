#pragma once

#include <cstdint>

#include "domain/records/entry_list.h"

/// A number kept under an id: an amount held, the item in a slot, how often a reward was claimed.
struct ValueUserData {
  ValueUserData() = default;
  explicit ValueUserData(int id, int64_t value = 0, int64_t timeEnd = -1) : id(id), value(value), timeEnd(timeEnd) {}

  bool CanClaim() const { return value == 0; }
  void Claim() { ++value; }
  void Reset() { value = 0; }

  int id = 0;
  int64_t value = 0;
  int64_t timeEnd = 0;  // when the value expires, in server seconds; -1 for never
  FIELDS(ValueUserData, id, value, timeEnd)
};

/// Numbers by id.
struct ValueList : EntryList<ValueUserData> {
  /// An id that is asked about for the first time is added, with the given value and no end time.
  ValueUserData& Get(int id, int64_t initial = 0) {
    return FindOrAdd(&ValueUserData::id, id, ValueUserData(id, initial));
  }
};

/// A ValueList that is saved as an object of its own.
struct ListValueUserData {
  ValueUserData& GetItem(int id) { return items.Get(id); }
  /// The entries stay, with the value 0.
  void Reset() {
    for (ValueUserData& item : items) item.Reset();
  }

  ValueList items;
  FIELDS(ListValueUserData, items)
};
