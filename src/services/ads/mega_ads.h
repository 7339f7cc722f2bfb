#pragma once

enum class AdsType;

/// The daily ladder that every rewarded ad climbs, kept in the shop record.
namespace MegaAds {

/// Counts one ad, watched or skipped, and saves. Every tenth fills a chest. One `fromBefore` today takes none of
/// today's steps.
void Count(AdsType adsType, bool fromBefore = false);

/// How many steps of the ladder were taken today.
int StepsToday();

/// The day's refresh is these two in turn. The first clears the counters of another day, and saves; chests stay.
void ResetIfNewDay();
/// Sets out the day's rewards and stamps the day, unless that has been done. Does not save.
void RandomTheRewards();

}  // namespace MegaAds
