/*
 * Counts and sums up the purchases in the tally, where a product bought twice stands twice.
 */
#include "domain/records/iap_record.h"

#include <algorithm>

#include "config/core/config_utils.h"
#include "config/shop/shop_table.h"

int IAPRoammingData::CountBuyIAPByProductID(const std::string& productId) const {
  return static_cast<int>(std::ranges::count(ProductIDs, productId));
}

float IAPRoammingData::GetTotalPrice() const {
  float total = 0;
  for (const std::string& productId : ProductIDs) {
    // The price is the one the shop table lists now, not one stored with the purchase.
    const auto* product = ConfigUtils::GetDatabase<ShopScriptableObject>()->GetProduct(productId);
    if (!product) throw std::out_of_range("The shop has no product " + productId);
    total += product->price;
  }
  return total;
}
