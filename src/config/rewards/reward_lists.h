#pragma once

#include <vector>

#include "config/core/base_item_config.h"

class TableRules;

/// One prize of a wheel or a box.
struct BaseItemRate {
  int itemId = 0;
  BaseItemConfig reward;
  float rate = 0;  // a weight; they need not add up to 100
  FIELDS(BaseItemRate, itemId, reward, rate)
};

/// Prizes drawn by weight. The weights are fixed by the first draw, so a prize added later is never drawn.
class ListBaseItemRate {
 public:
  ListBaseItemRate() = default;
  explicit ListBaseItemRate(std::vector<BaseItemRate> prizes) : itemRates(std::move(prizes)) {}

  void Add(const std::vector<BaseItemRate>& prizes);
  /// Drawing throws when there are no prizes.
  const BaseItemRate& GetRandom() const { return itemRates.at(GetRandomIndex()); }
  int GetRandomIndex() const;

  std::vector<BaseItemRate> itemRates;
  FIELDS(ListBaseItemRate, itemRates)

 private:
  mutable std::vector<float> _rates;
};

/// One offer of an exchange shop.
struct ExchangeItemConfig {
  int exchangeItemId = 0;  // saves count purchases under it
  int limit = 0;
  int spentAmount = 0;
  std::vector<BaseItemConfig> rewards;
  FIELDS(ExchangeItemConfig, exchangeItemId, limit, spentAmount, rewards)
};

/// An offer that names its own currency.
struct ExchangeExtendItemConfig : ExchangeItemConfig {
  /// One unit of the currency, to show beside the price.
  ItemPtr GetSpentItem() const { return MakeItem(spentType, 1, spentId); }

  int spentId = 0;
  ItemType spentType = ItemType::Gem;
  FIELDS(ExchangeExtendItemConfig, spentId, spentType)
};

/// A shop has offers, each of them sound and with an id of its own.
void CheckExchangeShop(std::string_view list, const std::vector<ExchangeItemConfig>& offers, TableRules& rules);
