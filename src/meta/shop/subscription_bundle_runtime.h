#pragma once

#include "meta/shop/i_bundle_runtime.h"

struct MonthlyBundleConfigItem;
struct MonthlyBundleUserData;

/// Something that is bought for a time, in which it pays a reward on each day. Another purchase adds its time.
class SubscriptionBundleRuntime : public IBundleRuntime {
 public:
  std::string ProductId() const final { return productId; }
  ItemList Rewards() const override { return GetInstantReward(); }
  void BuyBundle() override;
  /// Notices the end of each day of the subscription.
  void Update() override;

  const MonthlyBundleConfigItem& Config() const { return *config; }
  MonthlyBundleUserData& UserData() const;
  int64_t RemainTime() const;
  bool IsExpired() const { return RemainTime() <= 0; }
  bool IsActive() const;
  /// Whether today's reward was taken.
  bool IsClaimedDaily() const;
  ItemList GetInstantReward() const;
  ItemList GetDailyReward() const;
  void ClaimDailyReward(bool showPopup = true);

 protected:
  /// `dailySource` names the daily rewards for analytics.
  SubscriptionBundleRuntime(std::string productId, const char* dailySource);
  /// The seconds that a purchase lasts.
  virtual int64_t BoughtTime() const = 0;
  std::string DailySource() const;

 private:
  std::string productId;
  const char* dailySource;
  const MonthlyBundleConfigItem* config;
};

/// A monthly pack. So many periods of it can be stacked.
class MonthlyPackBundleRuntime : public SubscriptionBundleRuntime {
 public:
  explicit MonthlyPackBundleRuntime(const std::string& productId);

  /// The periods that still run, the current one included.
  int GetStack() const;
  bool IsLimitOffPack() const;
  /// Everything that a purchase pays over its time, with like items merged. Passes and effects are left out.
  ItemList GetRewardTotals() const;
  std::string GetPriceText() const;
  /// Whether its popup is due.
  bool CanShowPopup() const;
  /// Does not save.
  void SetNextTimeShowPopup();

 private:
  int64_t BoughtTime() const override;
};

/// A gem card. Its purchase also pays the first day.
class NewMonthlyPackBundleRuntime : public SubscriptionBundleRuntime {
 public:
  static constexpr int kPermanent = -1;

  /// `canSkipRerollBoon` is how many rerolls of boons are free in each run while it is active.
  NewMonthlyPackBundleRuntime(const std::string& productId, int canSkipRerollBoon, int duration);

  ItemList Rewards() const override;
  std::string RewardSource() const override { return DailySource(); }
  void BuyBundle() override;

  const int SkipReroll;
  const int Duration;

 private:
  int64_t BoughtTime() const override;
};
