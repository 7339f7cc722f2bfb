#pragma once

#include <cstdint>

#include "config/enums/item_types.h"
#include "domain/records/value_user_data.h"

class BaseItem;

/// The amounts of one item type, by id.
struct ListCurrencyUserData {
  ValueUserData& GetValue(int id) { return values.Get(id); }

  ItemType itemType = ItemType::Gem;
  ValueList values;
  FIELDS(ListCurrencyUserData, itemType, values)
};

/// Everything the player holds as a plain amount: coins, gems, shards, keys, tickets, and energy.
struct CurrencyRoammingData {
  CurrencyRoammingData();

  ValueUserData& GetCurrency(ItemType type, int id = 0);
  /// Never negative. For `Energy`, the energy.
  int64_t GetQuantityCurrency(ItemType type, int id = 0);
  int64_t GetQuantityCurrency(const BaseItem& item);

  /// Setting and adding count the change in the analytics record and publish the new amount. Only `SetCurrency` tells
  /// the quests.
  void SetCurrency(ItemType type, int64_t quantity, int id = 0);
  void AddCurrency(ItemType type, int64_t quantity, int id = 0);

  int64_t Energy() const { return energy; }
  /// Publishes the difference.
  void SetEnergy(int64_t value);

  void Reset();
  void SaveRoammingData() const;

  EntryList<ListCurrencyUserData> currencys;
  int64_t TimeCooldowEnergy = 0;  // the server second from which the next point of energy is counted
  int64_t energy = 0;
  bool IsInit = false;  // the starting amounts have been given
  FIELDS(CurrencyRoammingData, currencys, TimeCooldowEnergy, energy, IsInit)
};
