#pragma once

#include <functional>

#include "meta/shop/i_bundle_runtime.h"

/// A card that brings gems and a privilege in one mode. Buying it again starts its time anew.
class PremiumCardRuntime : public IBundleRuntime {
 public:
  std::string ProductId() const final { return productId; }
  ItemList Rewards() const final;
  std::string RewardSource() const final { return source; }
  void BuyBundle() final;

 protected:
  /// `activate` switches the privilege on, and saves.
  PremiumCardRuntime(const char* productId, const char* source, ItemList rewards, std::function<void()> activate)
      : productId(productId), source(source), rewards(std::move(rewards)), activate(std::move(activate)) {}

 private:
  const char* productId;
  const char* source;
  ItemList rewards;
  std::function<void()> activate;
};

/// Sweeps raids, and brings one more ticket each day.
class BossRaidSweepCardBundleRuntime : public PremiumCardRuntime {
 public:
  BossRaidSweepCardBundleRuntime();
  void Update() override;
  /// Belongs to the raid's own daily reset, which takes back yesterday's tickets first.
  void GrantDailyTicket();
};

/// Sweeps the gold mine, which gives more tickets while the card is active.
class GoldMineSweepCardBundleRuntime : public PremiumCardRuntime {
 public:
  GoldMineSweepCardBundleRuntime();
  void Update() override;
  bool IsActived() const;
};

/// Unlimited quick hunts, a richer idle chest and more energy.
struct IdleQuickHuntPremiumCardBundleRuntime : PremiumCardRuntime {
  IdleQuickHuntPremiumCardBundleRuntime();
  void Update() override;
};

/// Sweeps dungeons for good.
struct DungeonForeverPremiumCardBundleRuntime : PremiumCardRuntime {
  DungeonForeverPremiumCardBundleRuntime();
};

/// Sweeps dungeons for thirty days.
struct DungeonPremiumCardBundleRuntime : PremiumCardRuntime {
  DungeonPremiumCardBundleRuntime();
  void Update() override;
};
