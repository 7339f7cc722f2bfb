#pragma once

#include <cstdint>

#include "config/enums/gacha_types.h"
#include "domain/records/entry_list.h"
#include "platform/time/date_time.h"

/// Counts the pulls since the last guaranteed one. The draw adds to it.
struct PityGachaUserData {
  /// Whether the next pull is the guaranteed one.
  bool IsPity(int pityCap) const { return QuantityPity >= pityCap - 1; }
  /// Whether the next pull is the guaranteed one. If so the count starts again.
  bool GetGacha(int pityCap);

  int id = 0;  // 0 for a box's lesser guarantee, 1 for its greater
  GachaBoxType BoxType = GachaBoxType::EquipmentNormal;
  int QuantityPity = 0;
  FIELDS(PityGachaUserData, id, BoxType, Named("quantityPity", QuantityPity))
};

/// Counts the pulls for a banner whose content rotates.
struct PityGachaSeasonUserData : PityGachaUserData {
  int seasonId = 0;
  FIELDS(PityGachaSeasonUserData, seasonId)
};

/// An item whose odds are raised for a while.
struct GachaRateUpItem {
  int dbKey = 0;
  int64_t timeExit = 0;  // its last server second
  float rateUp = 0;
  FIELDS(GachaRateUpItem, dbKey, timeExit, rateUp)
};

/// The raised odds of one box in one season.
struct GachaRateUpUserData {
  void Clear() { Rates.clear(); }
  bool IsRateUpItem(int64_t now, int dbKey, float& rate) const;
  bool HasItemInRateUpPool(int dbKey) const { return Rates.Find(&GachaRateUpItem::dbKey, dbKey); }
  void AddRateUpItemPool(int dbKey, int64_t timeExit) { Rates.push_back({dbKey, timeExit}); }

  int seasonId = 0;
  GachaBoxType BoxType = GachaBoxType::EquipmentNormal;
  EntryList<GachaRateUpItem> Rates;
  FIELDS(GachaRateUpUserData, seasonId, BoxType, Rates)
};

/// Where a rotating banner stood when the player last saw it.
struct IndexGachaLastSeason {
  int currentLoop = 0;  // periods begun
  int index = 0;
  GachaBoxType boxType = GachaBoxType::EquipmentNormal;
  int seasonId = -1;
  bool isSetted = false;
  DateTime lastTimeStart;
  FIELDS(IndexGachaLastSeason, currentLoop, index, boxType, seasonId, isSetted, lastTimeStart)
};

/// How often a scripted pool was opened.
struct GachaScenarioOpenUserData {
  int poolId = 0;
  int openTime = 0;
  FIELDS(GachaScenarioOpenUserData, poolId, openTime)
};

/// The progress towards one gacha's wishlist rewards.
struct GachaPityWishlistUserData {
  bool CanClaimWishlist(int milestone) const { return ClaimIndex < (milestone == 0 ? 0 : TotalGacha / milestone); }
  void Claim() { ++ClaimIndex; }

  GachaBoxType GachaType = GachaBoxType::EquipmentNormal;
  int Id = 0;
  int TotalGacha = 0;
  int ClaimIndex = 0;
  FIELDS(GachaPityWishlistUserData, GachaType, Id, TotalGacha, ClaimIndex)
};

/// What the rules of summoning need to know of the player's earlier draws. `SaveAll` leaves it out, so save each
/// change.
struct GachaRoammingData {
  /// Once: a player who summoned before there were scripted first openings never gets them.
  void FixData();

  PityGachaUserData& GetPityGacha(GachaBoxType box, int id);
  PityGachaSeasonUserData& GetPitySeason(int season, GachaBoxType box, int id);
  /// Gives what it has removed.
  std::vector<PityGachaSeasonUserData> RemovePitySeason(int season, GachaBoxType box);
  GachaScenarioOpenUserData& GetScenario(int poolId);
  IndexGachaLastSeason& GetLastSeason(GachaBoxType box, int index);
  GachaPityWishlistUserData& GetPityWishlist(GachaBoxType box, int gachaId);

  /// Forgets the box's pools of all other seasons.
  GachaRateUpUserData& GetRateUpBox(int season, GachaBoxType box);
  bool IsRateUpItem(int64_t now, int dbKey, int season, GachaBoxType box, float& rate) {
    return GetRateUpBox(season, box).IsRateUpItem(now, dbKey, rate);
  }
  bool HasItemInRateUpPool(int dbKey, int season, GachaBoxType box) {
    return GetRateUpBox(season, box).HasItemInRateUpPool(dbKey);
  }
  void AddRateUpItemPool(int dbKey, int season, GachaBoxType box, int64_t timeExit) {
    GetRateUpBox(season, box).AddRateUpItemPool(dbKey, timeExit);
  }

  EntryList<PityGachaUserData> PityGachas;
  EntryList<PityGachaSeasonUserData> PityGachasSeason;
  EntryList<GachaRateUpUserData> RateUpGacha;
  bool IsFirstGachaHero = false;
  EntryList<IndexGachaLastSeason> LastSeason;
  EntryList<GachaScenarioOpenUserData> GachaScenarios;
  EntryList<GachaPityWishlistUserData> GachaPityWishlist;
  bool IsCheckNewUserForGacha = false;
  bool IsConvertPityWishlist = false;
  FIELDS(GachaRoammingData, PityGachas, PityGachasSeason, RateUpGacha, IsFirstGachaHero, LastSeason, GachaScenarios,
         GachaPityWishlist, IsCheckNewUserForGacha, IsConvertPityWishlist)
};
