#pragma once

#include <string>
#include <string_view>
#include <vector>

#include "config/core/base_item_config.h"
#include "config/enums/event_types.h"

/// Which part of the shop sells a product.
ENUM(ShopIAPType, None, Gem, Bundle, Offer, Monthly, StarterPack, PremiumCard, Event)

/// How a bundle is paid for.
ENUM(RewardType, Free, Ads, IAP, Gem)

/// The two groups of rewards of a monthly pack.
ENUM(ERewardTag, Instant, Daily)

/// Anything that the store sells.
struct IapBaseItem {
  IapBaseItem() = default;
  IapBaseItem(const IapBaseItem&) = default;
  IapBaseItem& operator=(const IapBaseItem&) = default;
  virtual ~IapBaseItem() = default;

  /// What the purchase gives at once.
  virtual std::vector<const BaseItemConfig*> Rewards() const;
  /// The shared records of `Rewards`.
  ItemList RewardItems() const;

  std::string productId;
  float price = 0;  // for reference: the store's own price is the one shown and charged

 private:
  std::vector<BaseItemConfig> plainRewards;
  FIELDS(IapBaseItem, productId, price, Named("grants", plainRewards))
};

/// A product with a plain list of rewards.
struct IapConfigItem : IapBaseItem {
  std::vector<const BaseItemConfig*> Rewards() const override;

  std::vector<BaseItemConfig> rewards;
  FIELDS(IapConfigItem, rewards)
};

/// A pack of coins.
struct RawIapConfigItem : IapConfigItem {
  std::string icon;
  FIELDS(RawIapConfigItem, icon)
};

/// A pack of gems.
struct RawIapConfigBonusItem : RawIapConfigItem {};

/// A reward of a monthly pack, which may bring its own icon.
struct BaseItemConfigMonthly : BaseItemConfig {
  ItemPtr GetBaseItem() const override;
  std::string CustomIconPath() const override { return customIcon; }

  std::string customIcon;
  FIELDS(BaseItemConfigMonthly, customIcon)
};

/// A pack that pays on every day of its duration.
struct MonthlyBundleConfigItem : IapBaseItem {
  std::vector<const BaseItemConfig*> Rewards() const override;

  std::string profit;
  int max_buy = 0;   // how many can be stacked
  int duration = 0;  // seconds that one purchase lasts
  std::string icon;
  int priority = 0;
  int time_show = 0;  // seconds until its popup may show again
  std::vector<BaseItemConfigMonthly> InstantRewards;
  std::vector<BaseItemConfigMonthly> DailyRewards;
  FIELDS(MonthlyBundleConfigItem, profit, max_buy, duration, icon, priority, time_show, InstantRewards, DailyRewards)
};

struct StarterPackDayItemConfig {
  ItemList GetTotalItems() const { return GetBaseItems(itemRewards); }

  int day = 0;
  std::vector<BaseItemConfig> itemRewards;
  FIELDS(StarterPackDayItemConfig, day, itemRewards)
};

/// A pack as another store product, at another price.
struct ProductPriceVariant {
  std::string productVariantId;
  float priceVariant = 0;
  FIELDS(ProductPriceVariant, productVariantId, priceVariant)
};

/// A pack for new players that pays over a few days.
struct StarterPackItemConfig : IapBaseItem {
  /// Throws for a day that the pack does not have.
  ItemList GetDayRewards(int day) const;
  /// The pack's own identifier when it has no such variant.
  std::string GetProductIdVariant(int variantIndex) const;
  /// A pack without variants keeps its own identifier; any other takes the remote value, listed or not.
  std::string GetProductIdVariant(std::string_view remoteConfigId) const;

  int packId = 0;
  int profit = 0;  // percent
  std::vector<StarterPackDayItemConfig> dayRewards;
  std::vector<ProductPriceVariant> priceVariants;
  FIELDS(StarterPackItemConfig, packId, profit, dayRewards, priceVariants)
};

/// The gift that comes with a first purchase, for one test group.
struct FirstPurchaseRewardConfig {
  ItemList GetTotalItems() const { return GetBaseItems(rewards); }

  int abValue = 0;
  std::vector<BaseItemConfig> rewards;
  FIELDS(FirstPurchaseRewardConfig, abValue, rewards)
};

/// A bundle in an event's shop.
struct EventBundleConfig : IapConfigItem {
  int bundleId = 0;
  RewardType rewardType = RewardType::Free;
  int limit = 0;      // purchases between resets
  int profit = 0;     // percent
  int saleOff = 0;    // percent; 0 hides the tag
  int timeReset = 0;  // seconds; up to 86400 for what is offered daily
  FIELDS(EventBundleConfig, bundleId, rewardType, limit, profit, saleOff, timeReset)
};

struct EventStarBundleConfig {
  EventStarType Event = EventStarType::HeroStarEvent;
  EventBundleConfig Configs;
  FIELDS(EventStarBundleConfig, Event, Configs)
};
