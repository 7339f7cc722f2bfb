/*
 * Gives the store's products one common view of their rewards, whichever list a product type keeps
 * them in. RewardItems goes through the virtual Rewards, so a derived type only has to override
 * that one. The starter pack adds its rewards by day and its choice of price variant.
 */
#include "config/shop/products.h"

#include "config/core/row_index.h"

namespace {

// The pointers lead into the product's own list, so they hold only while that list is unchanged.
// Monthly rewards keep their overrides, as no entry is copied.
std::vector<const BaseItemConfig*> EntriesOf(const auto& rewards) {
  std::vector<const BaseItemConfig*> entries;
  for (const BaseItemConfig& reward : rewards) entries.push_back(&reward);
  return entries;
}

}  // namespace

std::vector<const BaseItemConfig*> IapBaseItem::Rewards() const { return EntriesOf(plainRewards); }

ItemList IapBaseItem::RewardItems() const {
  ItemList items;
  for (const BaseItemConfig* reward : Rewards()) items.push_back(reward->GetBaseItem());
  return items;
}

std::vector<const BaseItemConfig*> IapConfigItem::Rewards() const { return EntriesOf(rewards); }

ItemPtr BaseItemConfigMonthly::GetBaseItem() const {
  ItemPtr item = BaseItemConfig::GetBaseItem();
  item->CustomPathIcon = customIcon;
  return item;
}

std::vector<const BaseItemConfig*> MonthlyBundleConfigItem::Rewards() const { return EntriesOf(InstantRewards); }

ItemList StarterPackItemConfig::GetDayRewards(int day) const {
  return RequireRow(dayRewards, &StarterPackDayItemConfig::day, day).GetTotalItems();
}

std::string StarterPackItemConfig::GetProductIdVariant(int variantIndex) const {
  // With two variants, 0 and 1 pick one, while -1 and 2 fall back to the pack's own identifier.
  const bool exists = variantIndex >= 0 && variantIndex < std::ssize(priceVariants);
  return exists ? priceVariants[variantIndex].productVariantId : productId;
}

std::string StarterPackItemConfig::GetProductIdVariant(std::string_view remoteConfigId) const {
  return priceVariants.empty() ? productId : std::string(remoteConfigId);
}
