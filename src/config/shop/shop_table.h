#pragma once

#include <map>
#include <optional>
#include <string>
#include <vector>

#include "config/core/table.h"
#include "config/shop/offers.h"
#include "config/shop/products.h"

/// Everything that the shop sells. A lookup that misses gives null.
class ShopScriptableObject : public BaseDatabaseScriptableObject {
 public:
  void Init() override;
  void CheckRules(TableRules& rules) const override;

  /// All but the coin packs, which are priced in gems.
  std::vector<const IapBaseItem*> StoreProducts() const;
  /// Coin packs, price variants and the bundles of the dice, lottery and summer events are not found this way.
  const IapBaseItem* GetProduct(const std::string& productId) const { return products.Find(productId); }
  /// `None` for those too, and for the common products.
  ShopIAPType GetShopIAPType(const std::string& productId) const;
  const IapConfigItem* GetCommon(const std::string& productId) const;
  const BundleConfigItem* GetBundle(const std::string& productId) const;
  const OfferConfigItem* GetOffer(const std::string& productId) const;
  const MonthlyBundleConfigItem* GetMonthly(const std::string& productId) const;
  const StarterPackItemConfig* GetStarterPack(int packId) const;
  const StarterPackItemConfig* GetStarterPack(const std::string& productId) const;
  /// `variantId`, if the pack is sold under it.
  std::optional<std::string> GetStarterPackProductId(int packId, const std::string& variantId) const;
  const FirstPurchaseRewardConfig* GetFirstPurchaseReward(int abValue) const;
  std::vector<const EventStarBundleConfig*> GetEventStarsEventBundle(EventStarType type) const;

  std::vector<RawIapConfigBonusItem> gems;
  std::vector<RawIapConfigItem> coins;
  std::vector<BundleConfigItem> bundle;
  std::vector<OfferConfigItem> offer;
  std::vector<IapConfigItem> common;
  std::vector<IapBaseItem> premiumCards;
  std::vector<OfferConfigItem> rune_Offer;
  std::vector<EventBundleConfig> eventDice;
  std::vector<EventBundleConfig> eventLottery;
  std::vector<EventBundleConfig> eventSummer;
  std::vector<EventStarBundleConfig> eventStar;
  std::vector<MonthlyBundleConfigItem> monthly;
  std::vector<StarterPackItemConfig> starterPack;
  std::vector<FirstPurchaseRewardConfig> firstPurchase;
  FIELDS(ShopScriptableObject, gems, coins, bundle, offer, common, premiumCards, rune_Offer, eventDice, eventLottery,
         eventSummer, eventStar, monthly, starterPack, firstPurchase)

 private:
  RowIndex<std::string, IapBaseItem> products{Duplicates::KeepFirst};
  std::map<std::string, ShopIAPType> kinds;
};
