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
  paid.season = paid.seasonUsed = season;
  timeOpened = paid.moment;
}

PaidFor* PassLane::OwnPayment() const {
  PaidFor* paid = isOpen ? Periods::Payment(product) : nullptr;
  return paid && (timeOpened == 0 || timeOpened == paid->moment) ? paid : nullptr;
}

void PassLane::PutOn() const {
  PaidFor* paid = Periods::Payment(product);
  if (!paid) return;
  // In an earlier season the clock is behind, or was ahead. In a later one it was behind, or time has passed.
  const bool isEarlier = season < paid->season;
  const bool isLater = season > paid->season;
  if (isLater && paid->isSettled && OwnPayment()) isOpen = false;
  const bool isDue = isEarlier || (isLater && paid->isAstray && !paid->isSettled);
  if (isDue && !std::exchange(isOpen, true)) timeOpened = 0;
  // Before the day of the payment, this season may not run yet.
  const bool isToCome = !isEarlier && !isLater && TimeManager::Instance().NowInSeconds() < paid->moment;
  if (isToCome || !OwnPayment()) return;
  if (std::exchange(paid->seasonUsed, season) != season) {
    paid->daysUsed = 0;
    paid->levelsBefore = paid->levels.size();
  }
  Periods::Use(product);
  Settle(*paid);
}

void PassLane::Settle(PaidFor& paid) const {
  const bool hasPaidHalf = paid.levels.size() > paid.levelsBefore + levels / 2;
  if (paid.seasonUsed != season || (paid.daysUsed <= kDaysUnsettled && !hasPaidHalf)) return;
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
