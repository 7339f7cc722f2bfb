#include "domain/records/pass_lane.h"

#include <algorithm>

#include "domain/player/player_data.h"
#include "domain/records/periods_record.h"
#include "domain/time/time_manager.h"

namespace {

/// After these somebody would have noticed that the clock is wrong.
constexpr int kDaysUnsettled = 5;

}  // namespace

void PassLane::Buy() const {
  if (std::exchange(isOpen, true)) return;
  PaidFor& paid = Periods::Buy(product, seasonEnd);
  paid.season = season;
  timeOpened = paid.moment;
}

PaidFor* PassLane::OwnPayment() const {
  PaidFor* paid = isOpen ? Periods::Payment(product) : nullptr;
  return paid && (timeOpened == 0 || timeOpened == paid->moment) ? paid : nullptr;
}

void PassLane::PutOn() const {
  PaidFor* paid = Periods::Payment(product);
  if (!paid) return;
  const bool isElsewhere = paid->season != season;
  if (paid->isSettled) {
    if (isElsewhere && OwnPayment()) isOpen = false;
    return;
  }
  // In an earlier season the clock is behind, or was ahead.
  paid->isAstray |= season < paid->season;
  if (isElsewhere && paid->isAstray && !std::exchange(isOpen, true)) timeOpened = 0;
  // Before the day of the payment, this season may not run yet.
  const bool isToCome = !isElsewhere && TimeManager::Instance().NowInSeconds() < paid->moment;
  if (isToCome || !OwnPayment()) return;
  Periods::Use(product);
  Settle(*paid);
}

void PassLane::Settle(PaidFor& paid) const {
  if (paid.isSettled || (paid.daysUsed <= kDaysUnsettled && paid.levels.size() * 2 <= levels)) return;
  paid.isSettled = true;
  paid.season = season;
}

void PassLane::Share(int level, bool& isClaimed) const {
  isClaimed &= isOpen;
  PaidFor* paid = OwnPayment();
  if (!paid) return;
  if (std::ranges::count(paid->levels, level) > 0) {
    isClaimed = true;
  } else if (isClaimed) {
    paid->levels.push_back(level);
    Settle(*paid);
    PlayerData::Manager().PeriodsRoamingData.Save();
  }
}
