#pragma once

#include <functional>
#include <string>

#include "config/core/base_item.h"
#include "services/analytics/analytics_parameter.h"

struct GrantOptions {
  bool showPopup = true;
  /// Called with each item that the player received.
  std::function<void(const ItemPtr&)> setDataItem;
  bool saveNow = true;  // Without effect: every grant is stored within half a second.
  bool analytics = true;
  bool canPostEventRefreshCurrency = true;
  AnalyticsParameters optionSourceTracking;
};

struct PaymentOptions {
  bool isRefreshCurrency = true;
  bool canSave = true;  // without effect, likewise
  AnalyticsParameters optionSourceTracking;
};

// The one way in which features give and take. `source` names the feature for analytics. See docs/economy.md.
namespace Utils {

/// Opens boxes and random items, credits everything and returns what the player really received. An item that no table
/// knows is logged and skipped.
ItemList AddRewards(const ItemList& datas, const std::string& source, const GrantOptions& options = {});
ItemList AddRewards(const ItemPtr& data, const std::string& source, const GrantOptions& options = {});

/// Takes the whole price, or nothing where a part of it is not held. On false, nothing may be given for it: the button
/// or window that asks can be older than what the player holds.
[[nodiscard]] bool SpentRewards(const ItemList& datas, const std::string& source, const PaymentOptions& options = {});
/// Pays a plain copy, so owned gear and kits must go through the list form.
[[nodiscard]] bool SpentRewards(const ItemPtr& data, const std::string& source, const PaymentOptions& options = {});

/// For what the player has already, whoever has to wait for an answer or acts before he pays: takes what is still held
/// of the price, and leaves no debt.
void SettlePrice(const ItemList& price, const std::string& source, const PaymentOptions& options = {});

}  // namespace Utils
