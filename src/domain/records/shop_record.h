#pragma once

#include <cstdint>
#include <string>
#include <vector>

#include "config/ads/ads_type.h"
#include "config/core/base_item.h"
#include "config/shop/offers.h"
#include "domain/records/value_user_data.h"
#include "platform/time/date_time.h"

/// The ads watched at one placement.
struct AdsUserData {
  AdsType adsType = AdsType::ShopGem;
  int Count = 0;
  int64_t timeRefresh = 0;  // when the count starts again
  FIELDS(AdsUserData, adsType, Named("count", Count), timeRefresh)
};

/// The state of a bundle that is offered once something triggers it.
struct BundleUserData {
  bool IsTrigger() const { return timeTrigger > 0; }
  /// The badge comes back once in each season.
  bool CanShowNoti(int season);
  /// Offers it anew.
  void Reset(int64_t triggerTime);

  std::string productId;
  bool isBougth = false;
  int64_t timeTrigger = 0;
  int64_t timeShowPopup = 0;  // until when its popup stays away
  bool isExit = false;
  int seasionBougth = 0;
  ValueUserData noti{-1};  // the season last asked about, and 1 while the badge shows
  int64_t timeExit = 0;
  bool isFirstShowPopup = false;
  FIELDS(BundleUserData, productId, isBougth, timeTrigger, timeShowPopup, isExit, seasionBougth, noti, timeExit,
         isFirstShowPopup)
};

/// A bundle that runs for a time after it was bought.
struct SubscriptionBundleUserData : BundleUserData {
  virtual ~SubscriptionBundleUserData() = default;

  void SetEndTime(int64_t time) { EndTime = time; }
  void AddEndTime(int64_t seconds) { EndTime += seconds; }
  bool IsExpired(int64_t now) const { return now >= EndTime; }
  /// Calls `StartSubscription` or `StopSubscription` when that is a change.
  void ActiveSubscription(bool active);

  virtual void StartSubscription() {}
  virtual void StopSubscription() {}
  virtual void BuyBundle() {}
  virtual void NewDay() {}

  int BoughtCount = 0;
  int64_t EndTime = 0;
  bool IsActive = false;
  FIELDS(SubscriptionBundleUserData, BoughtCount, EndTime, IsActive)
};

/// A subscription with a reward for each day.
struct MonthlyBundleUserData : SubscriptionBundleUserData {
  void StartSubscription() override { ClaimedRewardDay = false; }
  /// Saves.
  void NewDay() override;
  void ClaimRewardDay() { ClaimedRewardDay = true; }
  bool IsClaimDaily() const { return ClaimedRewardDay; }
  /// Saves.
  void SetEndTimeDay(int64_t time);
  void SetNextTimeShowPopup(int64_t time) { NextTimeShowPopup = time; }

  bool ClaimedRewardDay = false;
  int64_t EndTimeDay = 0;
  int64_t NextTimeShowPopup = 0;
  FIELDS(MonthlyBundleUserData, ClaimedRewardDay, EndTimeDay, NextTimeShowPopup)
};

/// How often a daily, weekly or monthly offer was bought in this period.
struct OfferUserData {
  std::string productId;
  int Bougth = 0;
  int64_t timeRefresh = 0;  // the end of the period
  bool IsTrigger = false;   // it has been available once, and so stays
  FIELDS(OfferUserData, productId, Bougth, timeRefresh, IsTrigger)
};

/// The way to the chest that every tenth ad brings.
struct MegaAdsUserData {
  int adsCount = 0;          // towards the next chest
  int currentMilestone = 0;  // what the bar shows
  int megaAdsMilestone = 0;  // watched today in the mega-ads popup itself
  int megaChestCountToday = 0;
  DateTime lastRefreshTime;
  ItemList unclaimedRewards;
  int megaChestStackToClaim = 0;
  ItemList randomRewards;  // today's, one for each step of the ladder

 private:
  void AfterLoad();

  FIELDS(MegaAdsUserData, adsCount, currentMilestone, megaAdsMilestone, megaChestCountToday, lastRefreshTime,
         unclaimedRewards, megaChestStackToClaim, randomRewards)
};

/// A payment that the store has reported. It is kept beside what it bought, so that neither is stored without the
/// other.
struct PaymentUserData {
  /// What another account has paid for waits until that is signed in again.
  bool IsOwn() const;

  std::string transactionId;
  std::string productId;
  std::string userId;  // of the account that it was made with
  float price = 0;
  bool isCounted = false;  // among the player's purchases
  bool isGiven = false;    // the player has what it paid for
  bool hasBonus = false;   // it was put off, and the bonus of the pack's first purchase waits for it
  int64_t periodEnd = 0;   // of the period in which it began, if the product has any
  FIELDS(PaymentUserData, transactionId, productId, userId, price, isCounted, isGiven, hasBonus, periodEnd)
};

/// What the store was asked for and has not reported yet. Only what has a period is noted.
struct AskedPurchase {
  std::string productId;
  int64_t periodEnd = 0;
  FIELDS(AskedPurchase, productId, periodEnd)
};

/// What the player has bought, been offered and watched in the shop.
struct ShopRoammingData {
  AdsUserData& GetAdsUserData(AdsType placement) { return AdsUserDatas.FindOrAdd(&AdsUserData::adsType, placement); }
  BundleUserData& GetBundleUserData(const std::string& productId);
  OfferUserData& GetOfferUserData(EOffer offer, const std::string& productId);
  MonthlyBundleUserData& GetMonthlyBundleData(const std::string& productId);

  /// The player is about to pay for the product, in the period with this end, or 0.
  void Ask(const std::string& productId, int64_t periodEnd);
  /// The store has answered. Gives the end of that period.
  int64_t Answer(const std::string& productId);
  PaymentUserData& GetPayment(const std::string& transactionId) {
    return payments.FindOrAdd(&PaymentUserData::transactionId, transactionId);
  }
  /// Adds it to the player's purchases, and saves. False if it is among them already, or will be among another's.
  bool CountPayment(const PaymentUserData& made);
  void BuyBundle(const std::string& productId) { productIds.push_back(productId); }
  bool HasBoughtProduct(const std::string& productId) const;
  /// Saves.
  void ClaimFirstPurchaseReward();
  bool IsClaimedFirstPurchase() const { return isClaimFirstPurchase; }
  void NewDay();

  EntryList<AdsUserData> AdsUserDatas;
  EntryList<BundleUserData> Bundles;
  EntryList<OfferUserData> Offer;
  EntryList<MonthlyBundleUserData> MonthlyPacks;
  int64_t timeShowBundleInMainMenu = 0;
  MegaAdsUserData megaAdsUserData;
  bool isClaimFirstPurchase = false;
  int64_t nextTimeFirstPurchaseShow = 0;
  std::vector<std::string> productIds;  // one for each purchase
  EntryList<OfferUserData> Offer_Rune;
  std::vector<std::string> bonusProducts;  // coin packs whose first-purchase bonus is used up
  int64_t timeNewDay = 0;
  EntryList<PaymentUserData> payments;  // all of them: by these the save is compared with the cloud's copy
  std::vector<AskedPurchase> asked;
  FIELDS(ShopRoammingData, AdsUserDatas, Bundles, Offer, MonthlyPacks, timeShowBundleInMainMenu, megaAdsUserData,
         isClaimFirstPurchase, nextTimeFirstPurchaseShow, productIds, Offer_Rune, bonusProducts, timeNewDay, payments,
         asked)
};
