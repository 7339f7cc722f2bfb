/*
 * Lists the shop table's store products for the store client, each with its id, a "shop" path and
 * its price.
 */
#include "meta/shop/store_catalogue.h"

#include "config/core/config_utils.h"
#include "config/shop/shop_table.h"

std::vector<StoreProduct> StoreCatalogue() {
  std::vector<StoreProduct> catalogue;
  for (const IapBaseItem* product : ConfigUtils::GetDatabase<ShopScriptableObject>()->StoreProducts()) {
    catalogue.push_back({product->productId, {"shop", product->productId}, product->price});
  }
  return catalogue;
}
