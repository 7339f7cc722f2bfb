/*
 * Runs a shop offer whose purchases are counted against a limit for the current period. The table
 * row gives the rewards, limit, category and showing condition, while the count, the period's end
 * and the trigger flag sit in the player's shop record. CanBuy and PeriodEnd go through Refresh
 * before they read, so that a period which is over is closed first. Inject has to come before
 * Init, which builds the condition from the stored scope.
 */
#include "meta/shop/shop_offer_runtime.h"

#include "config/core/config_utils.h"
#include "config/core/localize_utils.h"
#include "config/shop/shop_table.h"
#include "domain/player/player_data.h"
#include "domain/records/periods_record.h"
#include "domain/records/shop_record.h"
#include "domain/rewards/reward_lists.h"
#include "domain/time/time_manager.h"
#include "meta/shop/bundle_conditions.h"
#include "ui/framework/utils/text_utils.h"

namespace {

int64_t EndOfPeriod(EOfferCategory category) {
  const TimeManager& time = TimeManager::Instance();
  if (category == EOfferCategory::Weekly) return time.GetEndTimeOfWeekSeconds();
  if (category == EOfferCategory::Monthly) return time.EndTimeOfMonthSeconds();
  return time.EndTimeOfDaySeconds();
}

}  // namespace

// The lookup uses this->productId, because the parameter has been moved from by then; productId
// must stay declared before config.
ShopOfferRuntime::ShopOfferRuntime(std::string productId)
    : productId(std::move(productId)),
      config(ConfigUtils::GetDatabase<ShopScriptableObject>()->GetOffer(this->productId)) {}

OfferUserData& ShopOfferRuntime::UserData() const {
  return PlayerData::Manager().ShopRoammingData->GetOfferUserData(config->offer, productId);
}

ItemList ShopOfferRuntime::Rewards() const { return Utils::ConvertBaseItem(config->rewards); }

void ShopOfferRuntime::Init() {
  enterCondition = BundleExtensions::CreateConditionBundle(config->availableCondition, *resolver);
}

void ShopOfferRuntime::Refresh() const {
  OfferUserData& offer = UserData();
  // That of a week is the next one's first second, in which the shop is already drawn anew.
  if (!Periods::Begins(offer.productId, offer.timeRefresh, EndOfPeriod(config->category), offer.Bougth)) return;
  offer.Bougth = 0;
  PlayerData::Manager().ShopRoammingData.Save();
}

bool ShopOfferRuntime::CanBuy() const {
  Refresh();
  return UserData().Bougth < config->limit;
}

int64_t ShopOfferRuntime::PeriodEnd() const {
  Refresh();
  return UserData().timeRefresh;
}

// Before Init has run there is no condition, and the answer is false.
bool ShopOfferRuntime::IsPassCondition() const { return enterCondition && enterCondition->Validate(); }

// The condition is asked only until it first passes; from then on the stored flag answers.
bool ShopOfferRuntime::CanShow() {
  OfferUserData& offer = UserData();
  if (!offer.IsTrigger) offer.IsTrigger = IsPassCondition();
  return offer.IsTrigger;
}

void ShopOfferRuntime::BuyBundle() {
  ++UserData().Bougth;
  PlayerData::Manager().ShopRoammingData.Save();
}

// With a limit of 5 and 2 bought, the text gets 3 and 5.
std::string ShopOfferRuntime::GetLimit() const {
  return LocalizeUtils::GetLocalizeCommon("limit",
                                          {Utils::ChangeColorOrange(std::to_string(config->limit - UserData().Bougth)),
                                           Utils::ChangeColor(std::to_string(config->limit), "FFFFFF")});
}
