#pragma once

#include <cstdint>
#include <string>

#include "config/core/base_item.h"
#include "platform/core/object.h"

/// Something that the player can buy for real money. The offer controller knows it by its product.
class IBundleRuntime : public Object {
 public:
  virtual std::string ProductId() const = 0;
  /// Whether another purchase would bring what it costs. What can be owned once, or is limited, can run out.
  virtual bool CanBuy() const { return true; }
  /// When its limit begins anew, or the season ends whose rewards it opens, or 0.
  virtual int64_t PeriodEnd() const { return 0; }
  /// Another product that brings the same and more, if there is one.
  virtual std::string IncludedIn() const { return {}; }
  /// Whether a purchase is confirmed by a toast. Rewards have a popup of their own.
  virtual bool CanShowPopupToastSuccess() const { return false; }
  /// What a purchase gives at once: new items each time.
  virtual ItemList Rewards() const { return {}; }
  /// The source of the rewards for analytics. Without one it is named after the product.
  virtual std::string RewardSource() const { return {}; }
  /// Takes note of a completed purchase. The rewards have been granted.
  virtual void BuyBundle() = 0;
  /// For a payment that began in a period which has ended since: takes note of the purchase in that one, and gives what
  /// has been reached there. Each thing comes once.
  virtual ItemList TakeLate(int64_t periodEnd) { return {}; }

  /// Once, when everything that is for sale is known.
  virtual void Init() {}
  virtual void Update() {}
  virtual void OnRefreshNextDay() {}
};
