#pragma once

#include "meta/shop/i_bundle_runtime.h"

struct StarterPackItemConfig;
struct StarterPackUserBundle;

/// A starter pack. Its purchase pays nothing by itself: it opens a reward on that day and on each of the next ones.
class StarterPackBundleRuntime : public IBundleRuntime {
 public:
  /// The pack within its set, and the set.
  StarterPackBundleRuntime(int packId, int selectedPack);

  std::string ProductId() const override;
  bool CanShowPopupToastSuccess() const override { return true; }
  bool CanBuy() const override { return !IsActive(); }
  void BuyBundle() override;
  /// Opens the days that have begun.
  void Update() override;

  bool IsActive() const;
  /// The last day that is open, from 0.
  int CurrentDay() const;
  /// Whether every day's reward was taken.
  bool IsExpired() const;
  bool IsClaimed(int day) const;
  void Claim(int day);

  const int packId;

 private:
  StarterPackUserBundle& UserData() const;

  int recordId;
  const StarterPackItemConfig* dataConfig;
};
