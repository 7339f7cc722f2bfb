/*
 * Finds or creates the counters that summoning goes by: guarantees, scripted openings, rotating
 * banners, wishlists and raised odds. Most getters add an entry when there is none, so asking can
 * already change the record. They return a reference into the lists, through which the caller
 * changes the counter.
 */
#include "domain/records/gacha_record.h"

#include <algorithm>
#include <iterator>
#include <utility>

#include "domain/player/player_data.h"
#include "domain/records/analytics_record.h"

REGISTER_TYPE(GachaRoammingData)

namespace {

constexpr int kFirstOpeningPools[] = {1010, 1001};
constexpr int kPastEveryScriptedOpening = 100;

}  // namespace

// With a cap of 10, a count of 9 gives true and goes back to 0, while a count of 8 gives false and
// stays, since adding is left to the draw.
bool PityGachaUserData::GetGacha(int pityCap) {
  if (!IsPity(pityCap)) return false;
  QuantityPity = 0;
  return true;
}

bool GachaRateUpUserData::IsRateUpItem(int64_t now, int dbKey, float& rate) const {
  const GachaRateUpItem* running =
      Rates.Find([&](const GachaRateUpItem& item) { return item.dbKey == dbKey && item.timeExit >= now; }, true);
  // Written in both cases, so a caller's old value does not survive. Go by the result and not by
  // the rate: an entry from `AddRateUpItemPool` runs with a rate of 0.
  rate = running ? running->rateUp : 0;
  return running;
}

void GachaRoammingData::FixData() {
  // The flag goes up whatever the history says. A player without earlier openings is therefore not
  // looked at again once they have opened chests.
  if (std::exchange(IsCheckNewUserForGacha, true)) return;
  const AnalyticsRoamingData& history = *PlayerData::Manager().AnalyticsRoamingData;
  if (history.openChestSilver || history.openChestGold || history.openChestEquipmentS ||
      history.openChestEquipmentBanner) {
    for (const int pool : kFirstOpeningPools) GetScenario(pool).openTime = kPastEveryScriptedOpening;
  }
}

PityGachaUserData& GachaRoammingData::GetPityGacha(GachaBoxType box, int id) {
  return PityGachas.FindOrAdd(&PityGachaUserData::BoxType, box, &PityGachaUserData::id, id);
}

PityGachaSeasonUserData& GachaRoammingData::GetPitySeason(int season, GachaBoxType box, int id) {
  for (PityGachaSeasonUserData& pity : PityGachasSeason) {
    if (pity.seasonId == season && pity.BoxType == box && pity.id == id) return pity;
  }
  return PityGachasSeason.push_back({{.id = id, .BoxType = box}, season});
}

std::vector<PityGachaSeasonUserData> GachaRoammingData::RemovePitySeason(int season, GachaBoxType box) {
  const auto isTaken = [&](const auto& pity) { return pity.seasonId == season && pity.BoxType == box; };
  std::vector<PityGachaSeasonUserData> taken;
  std::ranges::copy_if(PityGachasSeason, std::back_inserter(taken), isTaken);
  // The copies are made first, because the caller still needs the counts after the entries are
  // gone.
  PityGachasSeason.RemoveIf(isTaken);
  return taken;
}

GachaScenarioOpenUserData& GachaRoammingData::GetScenario(int poolId) {
  return GachaScenarios.FindOrAdd(&GachaScenarioOpenUserData::poolId, poolId);
}

IndexGachaLastSeason& GachaRoammingData::GetLastSeason(GachaBoxType box, int index) {
  return LastSeason.FindOrAdd(&IndexGachaLastSeason::boxType, box, &IndexGachaLastSeason::index, index);
}

GachaPityWishlistUserData& GachaRoammingData::GetPityWishlist(GachaBoxType box, int gachaId) {
  return GachaPityWishlist.FindOrAdd(&GachaPityWishlistUserData::GachaType, box, &GachaPityWishlistUserData::Id,
                                     gachaId);
}

GachaRateUpUserData& GachaRoammingData::GetRateUpBox(int season, GachaBoxType box) {
  // Queries come through here too: asking about season 4 while the box holds season 3 deletes the
  // rates of season 3.
  RateUpGacha.RemoveIf([&](const auto& pool) { return pool.BoxType == box && pool.seasonId != season; });
  return RateUpGacha.FindOrAdd(&GachaRateUpUserData::BoxType, box, &GachaRateUpUserData::seasonId, season);
}
