#pragma once

#include <cstdint>
#include <functional>
#include <vector>

#include "domain/records/entry_list.h"

/// One starter pack, which gives a reward on each of the days after its purchase.
struct StarterPackUserBundle {
  StarterPackUserBundle() = default;
  /// The pack must be in the shop's table.
  explicit StarterPackUserBundle(int packId);

  /// Whether every day's reward was taken.
  bool IsExpired() const;
  /// Only the first call counts.
  void Active(int64_t timeStart);
  void Claimed(int day) { Rewarded.at(day) = true; }
  bool IsClaimed(int day) const { return Rewarded.at(day); }
  void NextDay();
  bool CanClaimReward() const;

  bool IsActive = false;  // bought
  int PackID = 0;
  int CurrentDay = 0;
  int64_t TimeStart = 0;
  int64_t TimeEndDay = 0;
  std::vector<bool> Rewarded;  // by day
  FIELDS(StarterPackUserBundle, IsActive, PackID, CurrentDay, TimeStart, TimeEndDay, Rewarded)
};

/// The player's starter packs. They come in sets, of which one applies. Look-ups that find no pack give null.
struct StarterPackRoammingData {
  static constexpr int PackCount = 3;

  /// Makes the packs' days begin at midnight.
  void FixData();

  StarterPackUserBundle& GetBundle(int packId);
  /// Whether every pack of the set was bought and used up.
  bool IsExpired();
  StarterPackUserBundle* GetBundleActive();
  std::vector<StarterPackUserBundle*> GetBundlesActive();
  StarterPackUserBundle* GetBundleCanClaim();
  StarterPackUserBundle* GetBundleNotActive();
  void BuyBundle(int packId, int64_t timeStart) { GetBundle(packId).Active(timeStart); }
  void NextDay();
  bool CanShowNoti();
  /// Of any set.
  bool IsBuyAnyPack() const;

  EntryList<StarterPackUserBundle> Bundles;
  bool FirstShow = false;
  int64_t NextTimeShow = 0;
  int VersionSelectedPack = -1;  // the set; -1 until the offers have chosen one

 private:
  StarterPackUserBundle* FirstOfSet(const std::function<bool(StarterPackUserBundle&)>& matches);
  bool IsOfOlderSet(const StarterPackUserBundle& pack) const {
    return pack.PackID < int64_t{VersionSelectedPack} * PackCount;
  }

  FIELDS(StarterPackRoammingData, Bundles, FirstShow, NextTimeShow, VersionSelectedPack)
};
