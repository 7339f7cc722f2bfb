#pragma once

#include <cstdint>
#include <string>

#include "config/shop/bundle_condition.h"
#include "config/shop/products.h"

/// How statistics group bundles.
ENUM(BundleCategory, None = -1, Flashsale, Fuse, Key)

/// Which tab shows an offer.
ENUM(EOffer, Normal, Rune)

/// At the end of what an offer's purchases are forgotten. `Other` is a day as well.
ENUM(EOfferCategory, Daily, Weekly, Monthly, Other)

/// A product that appears on a trigger and then shows in a window of each season. Times are in seconds.
struct TimedBundleConfig : IapConfigItem {
  std::string profit;
  int64_t repeatAfter = 0;        // from the end of one window to the start of the next
  int64_t availableDuration = 0;  // the window; below 1 it stays
  int64_t durationShowPopup = 0;  // until its popup may show again; 0 or less: never in the main menu
  bool exitConditionBougth = false;
  int shopCategory = 0;  // below 1 the shop does not list it
  int loop = 0;          // 1: it starts again `loopAfter` after it has ended
  int loopAfter = 0;
  int showPopupFirstTrigger = 0;  // 0: its popup never opens by itself
  FIELDS(TimedBundleConfig, profit, repeatAfter, availableDuration, durationShowPopup, exitConditionBougth,
         shopCategory, loop, loopAfter, showPopupFirstTrigger)
};

/// An offer bundle.
struct BundleConfigItem : TimedBundleConfig {
  int slotShow = 0;  // its button's slot in the main menu
  int priority = 0;
  BundleCondition availableCondition;
  ExitBundleCondition exitCondition;
  int indextextTile = 0;
  std::string background;
  std::string icon;
  BundleCategory bundleGroup = BundleCategory::Flashsale;
  std::string prefabBundleName;    // its popup
  std::string prefabBestDealName;  // its cell among the best deals
  std::string iconBundleNameMenu;
  FIELDS(BundleConfigItem, slotShow, priority, availableCondition, exitCondition, indextextTile, background, icon,
         bundleGroup, prefabBundleName, prefabBestDealName, iconBundleNameMenu)
};

/// A pack of the offers tab, which can be bought `limit` times in each period.
struct OfferConfigItem : IapConfigItem {
  EOffer offer = EOffer::Normal;
  EOfferCategory category = EOfferCategory::Daily;
  std::string profit;
  int64_t duration = 0;
  int limit = 0;
  BundleCondition availableCondition;  // once it has passed, the offer stays
  FIELDS(OfferConfigItem, offer, category, profit, duration, limit, availableCondition)
};
