/*
 * Tracks the day-by-day rewards of the starter packs. Pack ids are grouped in threes, and
 * VersionSelectedPack picks the group that the look-ups search. Buying activates a pack, NextDay
 * moves it on, and a reward can be claimed once its day is reached. The look-ups go through
 * GetBundle, which adds a missing pack, so even a query can lengthen the list.
 */
#include "domain/records/starter_pack_record.h"

#include <algorithm>
#include <functional>
#include <utility>

#include "config/core/config_constants.h"
#include "config/core/config_utils.h"
#include "config/shop/shop_table.h"

REGISTER_TYPE(StarterPackRoammingData)

namespace {

int DaysOf(int packId) {
  const auto* pack = ConfigUtils::GetDatabase<ShopScriptableObject>()->GetStarterPack(packId);
  // Without a table row the number of days is unknown, so a new pack cannot be built.
  if (!pack) throw std::out_of_range(fmt::format("There is no starter pack {}", packId));
  return static_cast<int>(pack->dayRewards.size());
}

}  // namespace

StarterPackUserBundle::StarterPackUserBundle(int packId) : PackID(packId), Rewarded(DaysOf(packId), false) {}

bool StarterPackUserBundle::IsExpired() const { return std::count(Rewarded.begin(), Rewarded.end(), false) == 0; }

void StarterPackUserBundle::Active(int64_t timeStart) {
  if (!std::exchange(IsActive, true)) TimeStart = timeStart;
}

void StarterPackUserBundle::NextDay() {
  // The day stops at the last reward: a pack of 7 days stays at index 6 until all are claimed.
  if (IsActive && !IsExpired()) CurrentDay = std::min(CurrentDay + 1, DaysOf(PackID) - 1);
}

bool StarterPackUserBundle::CanClaimReward() const {
  const auto firstOpen = std::find(Rewarded.begin(), Rewarded.end(), false);
  // The earliest unclaimed day decides. With rewards {true, false, false} the first open index is
  // 1, so day 0 gives false and day 1 gives true.
  return IsActive && firstOpen != Rewarded.end() && firstOpen - Rewarded.begin() <= CurrentDay;
}

void StarterPackRoammingData::FixData() {
  for (StarterPackUserBundle& pack : Bundles) {
    // Rounds down to a whole day; a start already at midnight is unchanged, so repeating this does
    // no harm.
    if (pack.IsActive && !IsOfOlderSet(pack)) pack.TimeStart -= pack.TimeStart % ConfigConstants::TimeOfDaySeconds;
  }
}

StarterPackUserBundle& StarterPackRoammingData::GetBundle(int packId) {
  StarterPackUserBundle* pack = Bundles.Find(&StarterPackUserBundle::PackID, packId);
  return pack ? *pack : Bundles.emplace_back(packId);
}

StarterPackUserBundle* StarterPackRoammingData::FirstOfSet(const std::function<bool(StarterPackUserBundle&)>& matches) {
  for (int index = 0; index < PackCount; ++index) {
    // Set 2 covers the ids 6, 7 and 8.
    StarterPackUserBundle& pack = GetBundle(VersionSelectedPack * PackCount + index);
    if (matches(pack)) return &pack;
  }
  return nullptr;
}

bool StarterPackRoammingData::IsExpired() {
  // Searches for a pack that is unbought or unfinished; finding none means the set is used up.
  return !FirstOfSet([](auto& pack) { return !pack.IsActive || !pack.IsExpired(); });
}

StarterPackUserBundle* StarterPackRoammingData::GetBundleActive() {
  return FirstOfSet(&StarterPackUserBundle::IsActive);
}

std::vector<StarterPackUserBundle*> StarterPackRoammingData::GetBundlesActive() {
  std::vector<StarterPackUserBundle*> active;
  for (int index = 0; index < PackCount; ++index) {
    StarterPackUserBundle& pack = GetBundle(VersionSelectedPack * PackCount + index);
    if (pack.IsActive) active.push_back(&pack);
  }
  return active;
}

StarterPackUserBundle* StarterPackRoammingData::GetBundleCanClaim() {
  return FirstOfSet(&StarterPackUserBundle::CanClaimReward);
}

StarterPackUserBundle* StarterPackRoammingData::GetBundleNotActive() {
  return FirstOfSet([](auto& pack) { return !pack.IsActive; });
}

void StarterPackRoammingData::NextDay() {
  for (StarterPackUserBundle& pack : Bundles) {
    if (!IsOfOlderSet(pack)) pack.NextDay();
  }
}

bool StarterPackRoammingData::CanShowNoti() {
  // Before the first showing this returns without touching the set, which may not be chosen yet.
  if (!FirstShow) return true;
  return !IsExpired() &&
         std::ranges::any_of(Bundles, [&](const auto& pack) { return !IsOfOlderSet(pack) && pack.CanClaimReward(); });
}

bool StarterPackRoammingData::IsBuyAnyPack() const {
  return std::ranges::any_of(Bundles, [](const auto& pack) { return pack.TimeStart >= 1; });
}
