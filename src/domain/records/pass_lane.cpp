#include "domain/records/pass_lane.h"

#include <algorithm>
#include <utility>

#include "domain/player/player_data.h"
#include "domain/records/periods_record.h"
#include "domain/time/time_manager.h"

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

bool PassLane::Takes(const PaidFor& paid) const {
  if (paid.season == season) return true;
  if (paid.levels.size() > levels / 2) return false;
  if (season > paid.season) return paid.isAstray;
  // If this one ends within a day, the payment may as well wait.
  return isOpen || TimeManager::Instance().NowInSeconds() + TimeManager::TIME_SECONDS_OF_DAY < seasonEnd;
}

void PassLane::PutOn() const {
  PaidFor* paid = Periods::Payment(product);
  if (!paid || (isOpen && !OwnPayment())) return;
  const bool wasOpen = std::exchange(isOpen, Takes(*paid));
  if (!isOpen) return;
  if (!wasOpen) timeOpened = 0;
  if (!Periods::IsBehind()) Settle(*paid);
}

void PassLane::Settle(PaidFor& paid) const {
  paid.season = season;
  paid.isAstray = false;
}

bool PassLane::Leave() const {
  PaidFor* paid = OwnPayment();
  if (!paid || seasonEnd == 0 || timeOpened < seasonEnd) return false;
  isOpen = false;
  paid->isAstray = true;
  return true;
}

void PassLane::Share(int level, bool& isClaimed) const {
  isClaimed &= isOpen;
  PaidFor* paid = OwnPayment();
  if (!paid) return;
  if (std::ranges::count(paid->levels, level) > 0) {
    isClaimed = true;
  } else if (isClaimed) {
    paid->levels.push_back(level);
    if (paid->levels.size() == levels / 2 + 1) Settle(*paid);
    PlayerData::Manager().PeriodsRoamingData.Save();
  }
}
