#pragma once

#include <functional>
#include <string>

#include "config/ads/ads_type.h"
#include "config/enums/gacha_types.h"
#include "config/enums/item_types.h"

class BattleData;
class IGameData;

/// What a purchase asks of the shop, which fills `Global<PurchaseServices>()`.
struct PurchaseServices {
  /// Whether the player can buy the product now. If not, it says why.
  std::function<bool(const std::string& productId)> canPurchase;
};

namespace Utils {

/// After the records were loaded: unlocks hero 2 if its shards suffice.
void FixDataCurrency();

/// To be called in the frame in which the player pays for a run: begins it on disk, and reports the hero and the gear.
void AnalyticsStartGame(IGameData& gameData, const BattleData& battleData);

/// Plays a rewarded ad, unless the player may skip it. Offline it gives false, and neither callback runs.
bool ShowAds(AdsType type, std::function<void()> complete, std::function<void()> fallback = {},
             const std::function<bool()>& hasSkippedAds = {});
/// Grants what one of the shop's three currency ads pays, without the ad.
void RewardShowAds(AdsType type);

/// Asks the store for a product, behind the small loading overlay. The outcome arrives as a report of the store. Gives
/// false if the product cannot be bought now, which the player has then been told.
bool PurchaseWithId(const std::string& productId);

/// How analytics name a purchase that was paid in gems.
std::string BuyGachaKeyByGem(GachaBoxType type, int id = -1);
std::string BuyCurrencyByGem(ItemType type, int id = -1);

}  // namespace Utils
