#pragma once

#include <functional>

#include "meta/shop/i_bundle_runtime.h"

enum class BasePassType;

/// The premium lane of a pass. Its purchase opens the lane, whose rewards the player then claims in the pass.
class PassTrackRuntime : public IBundleRuntime {
 public:
  /// `open` sets the lane's flag, and saves.
  PassTrackRuntime(std::string productId, std::function<bool()> isOpen, std::function<void()> open)
      : productId(std::move(productId)), isOpen(std::move(isOpen)), open(std::move(open)) {}

  std::string ProductId() const override { return productId; }
  bool CanBuy() const override { return !isOpen(); }
  bool CanShowPopupToastSuccess() const override { return true; }
  void BuyBundle() override { open(); }

 private:
  std::string productId;
  std::function<bool()> isOpen;
  std::function<void()> open;
};

/// The first premium lane of the seasonal battle pass, or both.
class SeasonPassBundleRuntime : public PassTrackRuntime {
 public:
  int64_t PeriodEnd() const override;
  ItemList TakeLate(int64_t periodEnd) override;

 protected:
  explicit SeasonPassBundleRuntime(bool plus);

 private:
  bool plus;
};

struct BattlePassNormalBundleRuntime : SeasonPassBundleRuntime {
  BattlePassNormalBundleRuntime() : SeasonPassBundleRuntime(false) {}
  std::string IncludedIn() const override;
};

struct BattlePassPremiumBundleRuntime : SeasonPassBundleRuntime {
  BattlePassPremiumBundleRuntime() : SeasonPassBundleRuntime(true) {}
};

/// A lane of the account pass, for one group of its levels.
struct AccountPassBundleRuntime : PassTrackRuntime {
  AccountPassBundleRuntime(int group, const std::string& productId, int premiumIndex);
};

/// A lane of the pass of the tower, for one group of its levels.
struct BasePassBundleRuntime : PassTrackRuntime {
  BasePassBundleRuntime(BasePassType pass, int group, const std::string& productId, int premiumIndex);

 protected:
  BasePassBundleRuntime(BasePassType pass, int group, const std::string& productId, std::vector<int> premiumIndices);
};

/// The campaign's sells both lanes of a group at once.
struct CampaignPassBundleRuntime : BasePassBundleRuntime {
  CampaignPassBundleRuntime(int group, const std::string& productId);
};
