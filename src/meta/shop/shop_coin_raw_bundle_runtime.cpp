/*
 * Sells gem packs and remembers in the shop record which products have been bought. Rewards must
 * be read before BuyBundle, which uses up the bonus.
 */
#include "meta/shop/shop_coin_raw_bundle_runtime.h"

#include <algorithm>

#include "config/shop/products.h"
#include "domain/player/player_data.h"
#include "domain/records/shop_record.h"
#include "domain/rewards/reward_lists.h"
#include "platform/text/format.h"
#include "services/analytics/analytics_sources.h"

std::string ShopCoinRawBundleRuntime::ProductId() const { return ConfigData.productId; }

ItemList ShopCoinRawBundleRuntime::Rewards() const {
  ItemList rewards = Utils::ConvertBaseItem(ConfigData.rewards);
  const auto& bonusUsed = PlayerData::Manager().ShopRoammingData->bonusProducts;
  // Keeps only the first reward once the pack was bought: a list of two becomes one. The min stops
  // an empty list from growing by an empty item.
  if (std::ranges::count(bonusUsed, ProductId()) > 0) rewards.resize(std::min<size_t>(rewards.size(), 1));
  return rewards;
}

std::string ShopCoinRawBundleRuntime::RewardSource() const {
  return Format(ZQAnalyticsServiceSource::iap_product_tracking, ProductId());
}

void ShopCoinRawBundleRuntime::BuyBundle() {
  // A repeated purchase adds the id again, which changes nothing for the count above.
  PlayerData::Manager().ShopRoammingData.Update(
      [this](ShopRoammingData& shop) { shop.bonusProducts.push_back(ProductId()); });
}
