/*
 * Holds the shop's product lists, finds products in them and checks them against what the shop can
 * show. Init builds an index by product id and a map of kinds; lookups that span several lists
 * read these, so Init has to run first. Other lookups search a single list directly. CheckRules
 * joins both ways, and also walks the lists that the index leaves out.
 */
#include "config/shop/shop_table.h"

#include "config/core/config_constants.h"
#include "config/core/row_queries.h"
#include "config/core/table_rules.h"
#include "config/shop/iap_product_ids.h"
#include "platform/assets/assets.h"

REGISTER_TYPE(ShopScriptableObject)

namespace {

// As many as the shop's pages show.
constexpr size_t kOffersOfAPeriod = 4;
constexpr size_t kGemPacks = 6;
constexpr size_t kCoinPacks = 3;

// Covers looks at the rows against the places, and the second rule adds the upper bound, so that
// no row is left without a place.
void CheckPlaces(const std::string& name, const auto& rows, size_t places, TableRules& rules) {
  rules.Covers(name, rows, places);
  rules.Require(std::size(rows) <= places, "the shop shows only {} {}", places, name);
}

}  // namespace

// The order of the lists matters when an id is repeated: the index keeps the first product, and
// try_emplace keeps the first kind.
void ShopScriptableObject::Init() {
  products.Clear();
  const auto add = [this](const IapBaseItem& product, ShopIAPType kind) {
    products.Add(product.productId, product);
    // Common products get no entry, and GetShopIAPType answers None for whatever the map lacks.
    if (kind != ShopIAPType::None) kinds.try_emplace(product.productId, kind);
  };
  for (const auto& product : gems) add(product, ShopIAPType::Gem);
  for (const auto& product : bundle) add(product, ShopIAPType::Bundle);
  for (const auto& product : offer) add(product, ShopIAPType::Offer);
  for (const auto& product : common) add(product, ShopIAPType::None);
  for (const auto& product : premiumCards) add(product, ShopIAPType::PremiumCard);
  // Rune offers share the kind of the normal ones, so the kind alone doesn't tell the two tabs
  // apart.
  for (const auto& product : rune_Offer) add(product, ShopIAPType::Offer);
  for (const auto& product : monthly) add(product, ShopIAPType::Monthly);
  for (const auto& product : starterPack) add(product, ShopIAPType::StarterPack);
  for (const auto& entry : eventStar) add(entry.Configs, ShopIAPType::Event);
}

std::vector<const IapBaseItem*> ShopScriptableObject::StoreProducts() const {
  // This local list hides the index of the same name. Its pointers lead into the table's vectors
  // and hold only while those are unchanged.
  std::vector<const IapBaseItem*> products;
  const auto add = [&products](const auto&... lists) {
    (std::ranges::transform(lists, std::back_inserter(products), [](const IapBaseItem& row) { return &row; }), ...);
  };
  add(gems, bundle, offer, common, premiumCards, rune_Offer, eventDice, eventLottery, eventSummer, monthly,
      starterPack);
  // The product sits inside the entry, so these rows can't go through the conversion above.
  for (const EventStarBundleConfig& entry : eventStar) products.push_back(&entry.Configs);
  return products;
}

ShopIAPType ShopScriptableObject::GetShopIAPType(const std::string& productId) const {
  const auto kind = kinds.find(productId);
  return kind == kinds.end() ? ShopIAPType::None : kind->second;
}

const IapConfigItem* ShopScriptableObject::GetCommon(const std::string& productId) const {
  // Searches only the common list, so an id that belongs to another list gives null, even though
  // GetProduct would find it.
  return FindRow(common, &IapBaseItem::productId, productId);
}

const BundleConfigItem* ShopScriptableObject::GetBundle(const std::string& productId) const {
  return FindRow(bundle, &IapBaseItem::productId, productId);
}

const OfferConfigItem* ShopScriptableObject::GetOffer(const std::string& productId) const {
  // The index covers both offer lists, and the cast turns a product of any other type into null. A
  // missing product stays null as well.
  return dynamic_cast<const OfferConfigItem*>(GetProduct(productId));
}

const MonthlyBundleConfigItem* ShopScriptableObject::GetMonthly(const std::string& productId) const {
  return dynamic_cast<const MonthlyBundleConfigItem*>(GetProduct(productId));
}

const StarterPackItemConfig* ShopScriptableObject::GetStarterPack(int packId) const {
  return FindRow(starterPack, &StarterPackItemConfig::packId, packId);
}

const StarterPackItemConfig* ShopScriptableObject::GetStarterPack(const std::string& productId) const {
  return FindRow(starterPack, &IapBaseItem::productId, productId);
}

std::optional<std::string> ShopScriptableObject::GetStarterPackProductId(int packId,
                                                                         const std::string& variantId) const {
  const StarterPackItemConfig* pack = GetStarterPack(packId);
  // The pack's own identifier counts as well as its variants. A pack "a" with variants "b" and "c"
  // accepts those three and gives nothing for "d". The null test comes first because the pack id
  // may be unknown.
  const bool isSold = pack && (pack->productId == variantId ||
                               FindRow(pack->priceVariants, &ProductPriceVariant::productVariantId, variantId));
  return isSold ? std::optional(variantId) : std::nullopt;
}

const FirstPurchaseRewardConfig* ShopScriptableObject::GetFirstPurchaseReward(int abValue) const {
  return FindRow(firstPurchase, &FirstPurchaseRewardConfig::abValue, abValue);
}

std::vector<const EventStarBundleConfig*> ShopScriptableObject::GetEventStarsEventBundle(EventStarType type) const {
  return SelectRows(eventStar, [&](const EventStarBundleConfig& entry) { return entry.Event == type; });
}

void ShopScriptableObject::CheckRules(TableRules& rules) const {
  std::vector<std::string> ids;
  // StoreProducts leaves out the coin packs, so they are added here to make ids unique across both
  // groups.
  std::ranges::transform(coins, std::back_inserter(ids), &IapBaseItem::productId);
  std::ranges::transform(StoreProducts(), std::back_inserter(ids), &IapBaseItem::productId);
  rules.Unique("the shop", ids);
  for (const std::string& id : ids) rules.Text("shop", id);

  // The revive packs are gem packs too but take no place on the shop's page: 6 places and 2 revive
  // packs allow 8 rows.
  CheckPlaces("gem packs", gems, kGemPacks + IAPProductIds::ReviveGems.size(), rules);
  CheckPlaces("coin packs", coins, kCoinPacks, rules);
  for (const BundleConfigItem& row : bundle) {
    rules.Text("shop", row.productId + "_desc");
    CheckCondition(row.productId, row.availableCondition, rules);
    CheckCondition(row.productId, row.exitCondition, rules);
    // The form check accepts any one-line values for None, so a missing exit condition has to be
    // caught here.
    rules.Require(row.exitCondition.exitConditionType != TriggerBundleType::None, "{} ends as soon as it appears",
                  row.productId);
    for (const std::string& view : {row.prefabBundleName, row.prefabBestDealName}) {
      rules.Require(Assets::Exists(view), "{} has no view \"{}\"", row.productId, view);
    }
  }
  // Each tab is checked by itself, so each may fill all 4 places of a period.
  for (const auto* offers : {&offer, &rune_Offer}) {
    for (const OfferConfigItem& row : *offers) {
      CheckCondition(row.productId, row.availableCondition, rules);
      rules.Require(row.limit > 0, "{} can never be bought", row.productId);
    }
    // Offers in the category Other are held to no number of places.
    for (const EOfferCategory period : {EOfferCategory::Daily, EOfferCategory::Weekly, EOfferCategory::Monthly}) {
      const auto rows = SelectRows(*offers, [&](const OfferConfigItem& row) { return row.category == period; });
      CheckPlaces(EnumName(period) + " offers", rows, kOffersOfAPeriod, rules);
      // A price of 0 in the first row is what marks the offer as paid by an ad. Table order
      // decides which row is first, so moving rows within a period can break this rule. The test
      // for an empty list must stay ahead of the access.
      rules.Require(!rows.empty() && rows[0]->price == 0, "the first of the {} offers is not paid by an ad", period);
    }
  }
  for (const auto* packs : {&eventLottery, &eventSummer}) {
    for (const EventBundleConfig& row : *packs) {
      // Only packs paid in the store are held to this. The comparison is strict, so a reset of
      // exactly TimeOfDaySeconds fails too.
      rules.Require(row.rewardType != RewardType::IAP || row.timeReset > ConfigConstants::TimeOfDaySeconds,
                    "{} says that it comes back tomorrow, but it does so with the next season", row.productId);
    }
  }
  rules.Unique("starterPack", starterPack, &StarterPackItemConfig::packId);
  for (const StarterPackItemConfig& pack : starterPack) {
    rules.Numbered(pack.productId, pack.dayRewards, &StarterPackDayItemConfig::day);
  }
  // The code names these four products itself, so the table must hold each as a monthly pack. The
  // lookup uses the index, where a product of another type under the same id also counts as
  // missing.
  for (const char* pack : {IAPProductIds::MonthlyPack, IAPProductIds::SpecialMonthlyPack, IAPProductIds::GemCard,
                           IAPProductIds::PermanentGemCard}) {
    rules.Require(GetMonthly(pack), "{} is no monthly pack", pack);
  }
  // GetFirstPurchaseReward returns a single row, so each test group may have only one gift.
  rules.Unique("firstPurchase", firstPurchase, &FirstPurchaseRewardConfig::abValue);
}
