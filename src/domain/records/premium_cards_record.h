#pragma once

#include <cstdint>

#include "platform/data/fields.h"

/// A card that lets the player sweep a mode for a month.
struct SweepCardUserData {
  void Active(int64_t activeTime, int64_t endTime) {
    IsActive = true;
    EndTime = endTime;
    ActiveTime = activeTime;
  }
  void Deactive() { IsActive = false; }
  /// The card has nothing of its own to renew: its mode hands out the daily grant.
  void RefreshDaily() {}

  bool IsActive = false;
  int64_t EndTime = 0;
  int64_t ActiveTime = 0;
  int64_t timeRefreshDaily = 0;  // the end of the day of the last grant
  FIELDS(SweepCardUserData, IsActive, EndTime, ActiveTime, timeRefreshDaily)
};

using BossRaidPremiumCardUserData = SweepCardUserData;
using GoldMinePremiumCardUserData = SweepCardUserData;

/// The sweep cards, and the free gems that their screen gives each day.
struct PremiumCardsRoamingData {
  bool IsClaimedGemFree = false;
  int64_t TimeRefresh = 0;  // the end of the day that the claim belongs to
  BossRaidPremiumCardUserData BossRaidPremiumCards;
  GoldMinePremiumCardUserData GoldMinePremiumCards;
  FIELDS(PremiumCardsRoamingData, IsClaimedGemFree, TimeRefresh, BossRaidPremiumCards, GoldMinePremiumCards)
};
