/*
 * Ties payments for a premium lane to the season they count in. The lane's flag and opening time
 * are references to data outside it, which is how const methods change them, while the payments
 * lie in the shared periods record. A payment and an open lane belong together when product and
 * moment match, so whatever opens the lane for a payment must set `timeOpened` to that payment's
 * moment.
 */
#include "domain/records/pass_lane.h"

#include <algorithm>
#include <ranges>
#include <utility>

#include "domain/player/player_data.h"
#include "domain/records/periods_record.h"
#include "domain/time/time_manager.h"

namespace {

constexpr size_t kPaymentsKept = 60;

int64_t Now() { return TimeManager::Instance().NowInSeconds(); }
std::vector<PassPayment>& Payments() { return PlayerData::Manager().PeriodsRoamingData->PassPayments; }

}  // namespace

void PassLane::Buy() const {
  const bool isOver = seasonEnd > 0 && Now() >= seasonEnd;  // The next one has it.
  if (isOpen && !isOver) return;
  if (!isOver) Open();
  std::vector<PassPayment>& payments = Payments();
  if (payments.size() >= kPaymentsKept) payments.erase(payments.begin());
  // After the season's end the payment goes to the next one: if season 7 is over, `season +
  // isOver` is 8, and the payment is marked astray.
  payments.push_back({product, Now(), season + isOver, isOver || Periods::HasShown(seasonEnd)});
  PlayerData::Manager().PeriodsRoamingData.Save();
}

void PassLane::Open() const {
  if (!std::exchange(isOpen, true)) timeOpened = Now();
}

PassPayment* PassLane::OwnPayment() const {
  std::vector<PassPayment>& payments = Payments();
  const auto own = std::ranges::find_if(
      payments, [&](const PassPayment& paid) { return paid.product == product && paid.moment == timeOpened; });
  return isOpen && own != payments.end() ? &*own : nullptr;
}

bool PassLane::Takes(const PassPayment& paid) const {
  if (paid.season == season) return true;
  if (paid.levels.size() > levels / 2) return false;
  if (paid.season < season) return paid.isAstray && !Periods::HasShown(seasonEnd);
  // A season that is nearly over leaves it to the next.
  constexpr int64_t kSoon = TimeManager::TIME_SECONDS_OF_DAY;
  return Now() + kSoon < seasonEnd || OwnPayment() == &paid;
}

void PassLane::PutOn() const {
  PassPayment* paid = OwnPayment();
  // An open lane whose payment is not on the list stays open.
  if (isOpen && !paid) return;
  if (!paid || !Takes(*paid)) {
    auto latestFirst = Payments() | std::views::reverse;
    const auto other = std::ranges::find_if(
        latestFirst, [&](const PassPayment& each) { return each.product == product && Takes(each); });
    isOpen = other != latestFirst.end();
    if (!isOpen) return;
    paid = &*other;
    timeOpened = paid->moment;
  }
  if (!Periods::IsBehind()) Settle(*paid);
}

void PassLane::Leave() const {
  const PassPayment* paid = OwnPayment();
  if (paid && (paid->season == season ? paid->isAstray && !Periods::IsBehind() : paid->moment <= Now())) isOpen = false;
}

void PassLane::Settle(PassPayment& paid) const {
  paid.season = season;
  paid.isAstray = false;
}

void PassLane::Share(int level, bool& isClaimed) const {
  // A closed lane has nothing claimed.
  isClaimed &= isOpen;
  PassPayment* paid = OwnPayment();
  if (!paid) return;
  if (std::ranges::count(paid->levels, level) > 0) {
    isClaimed = true;
  } else if (isClaimed) {
    paid->levels.push_back(level);
    // With 30 levels the 16th settles it; from then on `Takes` refuses it for other seasons, as 16
    // > 15.
    if (paid->levels.size() == levels / 2 + 1) Settle(*paid);
    PlayerData::Manager().PeriodsRoamingData.Save();
  }
}
