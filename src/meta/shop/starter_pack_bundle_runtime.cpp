/*
 * Tracks a starter pack whose purchase opens one reward day after another. The state lives in the
 * player's record under recordId: BuyBundle starts it, Update opens the days that have passed, and
 * Claim marks a day as taken. Update has to be called again as days go by, since CurrentDay only
 * reports what is stored.
 */
#include "meta/shop/starter_pack_bundle_runtime.h"

#include "config/core/config_utils.h"
#include "config/shop/shop_table.h"
#include "domain/player/player_data.h"
#include "domain/records/periods_record.h"
#include "domain/records/starter_pack_record.h"
#include "domain/time/time_manager.h"

namespace {

const TimeManager& Time() { return TimeManager::Instance(); }

auto& Packs() { return PlayerData::Manager().StarterPackRoammingData; }

}  // namespace

// The packs of all sets share one numbering: if PackCount were 3, pack 1 of set 2 would get 1 + 3
// * 2 = 7.
StarterPackBundleRuntime::StarterPackBundleRuntime(int packId, int selectedPack)
    : packId(packId),
      recordId(packId + StarterPackRoammingData::PackCount * selectedPack),
      dataConfig(ConfigUtils::GetDatabase<ShopScriptableObject>()->GetStarterPack(recordId)) {}

StarterPackUserBundle& StarterPackBundleRuntime::UserData() const { return Packs()->GetBundle(recordId); }

std::string StarterPackBundleRuntime::ProductId() const { return dataConfig ? dataConfig->productId : ""; }

bool StarterPackBundleRuntime::IsActive() const { return UserData().IsActive; }
int StarterPackBundleRuntime::CurrentDay() const { return UserData().CurrentDay; }
bool StarterPackBundleRuntime::IsExpired() const { return UserData().IsExpired(); }
bool StarterPackBundleRuntime::IsClaimed(int day) const { return UserData().IsClaimed(day); }

void StarterPackBundleRuntime::Claim(int day) {
  Packs().Update([&](StarterPackRoammingData&) { UserData().Claimed(day); });
}

void StarterPackBundleRuntime::BuyBundle() {
  // The start of today is passed and not the moment of purchase, so that the next day opens when
  // the day turns.
  Packs().Update([&](StarterPackRoammingData& packs) { packs.BuyBundle(recordId, Time().StartTimeOfDaySeconds()); });
}

void StarterPackBundleRuntime::Update() {
  StarterPackUserBundle& pack = UserData();
  const int64_t dayEnd = Time().EndTimeOfDaySeconds();
  if (!pack.IsActive || pack.IsExpired() || pack.TimeEndDay == dayEnd) return;
  Periods::PullBack(ProductId(), pack.TimeStart, Time().StartTimeOfDaySeconds());
  // If 3 days have passed and CurrentDay is 1, NextDay runs twice, which catches up on days
  // without a call.
  const int64_t newDays = TimeManager::DayFromTime(Time().NowInSeconds() - pack.TimeStart) - pack.CurrentDay;
  for (int64_t day = 0; day < newDays; ++day) pack.NextDay();
  // With today's end stored, further calls on the same day return early.
  pack.TimeEndDay = dayEnd;
  Packs().Save();
}
