/*
 * Keeps the shop's state: offers by product, subscriptions, ad rewards and payments. A purchase
 * passes through Ask, which notes its period, and then CountPayment, which takes that note back
 * through Answer and books the payment once per transaction. Some methods save by themselves,
 * while others, such as Ask and Reset, leave that to the caller.
 */
#include "domain/records/shop_record.h"

#include <algorithm>
#include <utility>

#include "config/ads/mega_ads_table.h"
#include "domain/player/player_data.h"
#include "domain/records/account_record.h"
#include "domain/records/analytics_record.h"

REGISTER_TYPE(ShopRoammingData)

namespace {

void Save() { PlayerData::Manager().ShopRoammingData.Save(); }

}  // namespace

bool BundleUserData::CanShowNoti(int season) {
  // With noti.id at -1, a call for season 4 stores 4 and lights the badge. Later calls for 4 leave
  // the value alone, so a badge set to 0 stays off until the season changes.
  if (std::exchange(noti.id, season) != season) noti.value = 1;
  return noti.value != 0;
}

// Only the product and timeExit survive; the bought flag, popup time and badge fall back to their
// defaults.
void BundleUserData::Reset(int64_t triggerTime) {
  *this = {.productId = productId, .timeTrigger = triggerTime, .timeExit = timeExit};
}

void SubscriptionBundleUserData::ActiveSubscription(bool active) {
  // IsActive still holds the old state while either hook runs.
  if (IsActive && !active) StopSubscription();
  if (!IsActive && active) StartSubscription();
  IsActive = active;
}

void MonthlyBundleUserData::NewDay() {
  ClaimedRewardDay = false;
  Save();
}

void MonthlyBundleUserData::SetEndTimeDay(int64_t time) {
  EndTimeDay = time;
  Save();
}

void MegaAdsUserData::AfterLoad() {
  DropMissingItems(unclaimedRewards);
  DropMissingItems(randomRewards);
  // A ladder that lost a step is drawn anew, or the window would leave that step as if it were open.
  if (std::ssize(randomRewards) < MegaAdsConfig::LADDER_STEPS) randomRewards.clear();
  megaAdsMilestone = std::max(megaAdsMilestone, 0);
}

BundleUserData& ShopRoammingData::GetBundleUserData(const std::string& productId) {
  return Bundles.FindOrAdd(&BundleUserData::productId, productId);
}

OfferUserData& ShopRoammingData::GetOfferUserData(EOffer offer, const std::string& productId) {
  return (offer == EOffer::Rune ? Offer_Rune : Offer).FindOrAdd(&OfferUserData::productId, productId);
}

bool PaymentUserData::IsOwn() const {
  return userId.empty() || userId == PlayerData::Manager().AccountRoamingData->userId;
}

void ShopRoammingData::Ask(const std::string& productId, int64_t periodEnd) {
  // Dropping the earlier note first leaves at most one per product.
  Answer(productId);
  if (periodEnd > 0) asked.push_back({productId, periodEnd});
}

int64_t ShopRoammingData::Answer(const std::string& productId) {
  const auto found = std::ranges::find(asked, productId, &AskedPurchase::productId);
  if (found == asked.end()) return 0;
  const int64_t periodEnd = found->periodEnd;
  asked.erase(found);
  return periodEnd;
}

bool ShopRoammingData::CountPayment(const PaymentUserData& made) {
  PaymentUserData& payment = GetPayment(made.transactionId);
  // A transaction reported twice stops here, before the purchase and the statistics could be
  // counted again.
  if (std::exchange(payment.isCounted, true)) return false;
  payment.productId = made.productId;
  payment.price = made.price;
  if (payment.userId.empty()) {
    payment.userId = made.userId;
    // Answer runs even if the payment brings its own period, so the note never outlives it. A
    // reported 0 with a noted 500 gives 500.
    const int64_t periodEnd = Answer(made.productId);
    payment.periodEnd = made.periodEnd > 0 ? made.periodEnd : periodEnd;
  }
  Save();
  // Another account's payment stays recorded but enters neither this player's purchases nor the
  // statistics.
  if (!payment.IsOwn()) return false;
  BuyBundle(made.productId);
  PlayerData::Manager().AnalyticsRoamingData.Update([&](AnalyticsRoamingData& statistics) {
    ++statistics.iapCount;
    statistics.totalPurchase += made.price;
  });
  return true;
}

MonthlyBundleUserData& ShopRoammingData::GetMonthlyBundleData(const std::string& productId) {
  return MonthlyPacks.FindOrAdd(&MonthlyBundleUserData::productId, productId);
}

bool ShopRoammingData::HasBoughtProduct(const std::string& productId) const {
  return std::ranges::count(productIds, productId) > 0;
}

void ShopRoammingData::ClaimFirstPurchaseReward() {
  isClaimFirstPurchase = true;
  Save();
}

void ShopRoammingData::NewDay() {
  for (MonthlyBundleUserData& pack : MonthlyPacks) pack.NewDay();
}
