/*
 * Draws the index of a prize by weight, and checks the offers of an exchange shop.
 */
#include "config/rewards/reward_lists.h"

#include <stdexcept>

#include "config/core/table_rules.h"
#include "foundation/math/random_utils.h"

void ListBaseItemRate::Add(const std::vector<BaseItemRate>& prizes) {
  itemRates.insert(itemRates.end(), prizes.begin(), prizes.end());
}

int ListBaseItemRate::GetRandomIndex() const {
  if (itemRates.empty()) throw std::out_of_range("There are no prizes to draw");
  // Filled in the order of itemRates, so an index drawn from the weights is also the index of the
  // prize.
  if (_rates.empty()) {
    for (const BaseItemRate& prize : itemRates) _rates.push_back(prize.rate);
  }
  return MathUtils::RandomRate(_rates);
}

void CheckExchangeShop(std::string_view list, const std::vector<ExchangeItemConfig>& offers, TableRules& rules) {
  rules.Covers(list, offers, 1);
  // Saves count purchases by this id, so two offers with the same one would share a count.
  rules.Unique(list, offers, &ExchangeItemConfig::exchangeItemId);
  for (const ExchangeItemConfig& offer : offers) {
    rules.Require(offer.limit > 0 && offer.spentAmount > 0 && !offer.rewards.empty(),
                  "offer {} of {} needs a limit, a price and a reward", offer.exchangeItemId, list);
  }
}
