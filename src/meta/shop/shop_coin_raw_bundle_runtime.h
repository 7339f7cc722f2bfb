#pragma once

#include "meta/shop/i_bundle_runtime.h"

struct RawIapConfigItem;

/// A pack of gems. The first purchase of each pack also pays its bonus.
class ShopCoinRawBundleRuntime : public IBundleRuntime {
 public:
  explicit ShopCoinRawBundleRuntime(const RawIapConfigItem& pack) : ConfigData(pack) {}

  std::string ProductId() const override;
  ItemList Rewards() const override;
  std::string RewardSource() const override;
  void BuyBundle() override;

  const RawIapConfigItem& ConfigData;
};
