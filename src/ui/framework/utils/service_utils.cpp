/*
 * Links the interface to ads, the store and analytics, and repairs a hero unlock that the saved
 * shards can pay for. ShowAds and PurchaseWithId first ask PopupUtility for a connection and
 * return false without one. Their true result does not mean a reward or a payment: an ad reports
 * its outcome through the callbacks, and a purchase has only been requested.
 */
#include "ui/framework/utils/service_utils.h"

#include "config/ads/ads_table.h"
#include "config/core/config_utils.h"
#include "config/core/item_texts.h"
#include "config/core/localize_utils.h"
#include "config/equipment/base_equipment.h"
#include "config/heroes/hero_collection.h"
#include "config/setup/game_setup.h"
#include "domain/cloud/cloud_save.h"
#include "domain/items/item_state.h"
#include "domain/items/rune_state.h"
#include "domain/player/player_data.h"
#include "domain/records/currency_record.h"
#include "domain/records/hero_record.h"
#include "domain/records/inventory_record.h"
#include "domain/records/rune_inventory_record.h"
#include "domain/rewards/reward_lists.h"
#include "domain/rewards/rewards.h"
#include "domain/run/battle_data.h"
#include "domain/run/stored_run.h"
#include "domain/time/time_manager.h"
#include "platform/services/store_client.h"
#include "services/ads/ad_manager.h"
#include "services/analytics/analytics_service.h"
#include "services/analytics/analytics_sources.h"
#include "ui/framework/popup_utility.h"
#include "ui/framework/utils/text_utils.h"
#include "ui/framework/windows/game_data_access.h"

namespace Utils {
namespace {

constexpr int kRepairedHero = 2;
constexpr size_t kReportedRunes = 10;

// Spends the shards in place through the reference, so the caller has to save the currencies
// afterwards.
void UnlockHeroWithShards(ValueUserData& shards) {
  const std::vector<int>& playable = GameSetup::Instance()->ListHeroActive;
  // Reads only the last playable id as the highest one, which holds while the list is rising.
  if (playable.empty() || playable.back() < kRepairedHero) return;
  auto& heroes = PlayerData::Manager().HeroRoammingData;
  // Once the hero is unlocked no more shards are taken, so running the repair again costs nothing.
  if (heroes->GetHeroUserData(kRepairedHero).IsUnlock) return;
  const int price = ConfigUtils::GetDatabase<HeroCollection>()->GetHero(kRepairedHero)->shardUnlock;
  if (shards.value < price) return;
  // With a price of 50, 70 shards leave 20 and unlock the hero; 49 are left untouched.
  shards.value -= price;
  heroes.Update([](HeroRoammingData& record) { record.GetHeroUserData(kRepairedHero).UnlockHero(); });
}

std::string BoughtByGem(const std::string& name, int id) {
  // An id of -1 means that there is none and leaves the name bare; otherwise a name "key" with id
  // 3 becomes "key_3".
  return Format(ZQAnalyticsServiceSource::buy_currency, id == -1 ? name : Format("{0}_{1}", name, id));
}

}  // namespace

void FixDataCurrency() {
  auto& currencies = PlayerData::Manager().CurrencyRoammingData;
  for (ListCurrencyUserData& entry : currencies->currencys) {
    for (ValueUserData& held : entry.values) {
      if (entry.itemType == ItemType::HeroShard && held.id == kRepairedHero) UnlockHeroWithShards(held);
    }
  }
  // Saved once after the loop, since the unlock changes the held shards directly in the record.
  currencies.Save();
}

void AnalyticsStartGame(IGameData& gameData, const BattleData& battleData) {
  StoredRun::Begin(battleData);
  PlayerData& player = PlayerData::Manager();
  // Reading a slot that has no entry through operator[] adds a 0, so an empty slot is reported as
  // key 0.
  std::map<EquipmentType, int> worn;
  for (const auto& item : player.InventoryRoammingData->GetEquipmentEquiped()) {
    worn[item->Definition().equipmentType] = item->uniqueKey;
  }
  std::vector<std::optional<RuneBattleInfoAnalytics>> runes;
  for (const auto& rune : player.RuneInventoryRoammingData->GetRunesEquiped()) {
    runes.push_back(RuneBattleInfoAnalytics{rune->uniqueKey});
  }
  // Pads the list with empty entries up to 10 and never shortens it: 3 runes get 7 empty entries,
  // while 12 stay 12.
  runes.resize(std::max(runes.size(), kReportedRunes));

  const HeroUserData& hero = player.HeroRoammingData->GetCurrentHeroUserData();
  const IGameData::HeroPower power = gameData.GetHeroPower();
  using enum EquipmentType;
  ZQAnalyticsService::battle_info(battleData.RunId, hero.ID, power.attack, power.maxHealth, hero.Level, hero.Star, "",
                                  worn[Weapon], worn[Armor], worn[Glove], worn[Shoe], worn[Earrings], worn[Orb], runes);
}

bool ShowAds(AdsType type, std::function<void()> complete, std::function<void()> fallback,
             const std::function<bool()>& hasSkippedAds) {
  if (!PopupUtility::ConnectInternet(true, true)) return false;
  // On this path no video is shown, and `complete` has already run when the function returns. Both
  // the check and `complete` may be empty.
  if (hasSkippedAds && hasSkippedAds()) {
    AdManager::Instance()->HandleMegaAd(type);
    if (complete) complete();
    return true;
  }
  // The callbacks are captured by copy because the ad may finish after this function has returned.
  // hasSkippedAds is used only before that, so a reference is enough for it.
  AdManager::Instance()->ShowRewardedVideo(type, [complete, fallback](bool isRewarded, AdsType) {
    // Exactly one outcome is chosen, and it is skipped when empty. An ad without a reward also
    // shows the toast, whether or not there is a fallback.
    if (const auto& outcome = isRewarded ? complete : fallback) outcome();
    if (!isRewarded) PopupUtility::ShowToastMessage(LocalizeUtils::GetLocalizeCommon("cant_show_ads")).Forget();
  });
  return true;
}

void RewardShowAds(AdsType type) {
  // Only these three shop places are rewarded here; for other types the call does nothing, and
  // likewise when the table has no entry for the place.
  if (type != AdsType::ShopGem && type != AdsType::ShopCoin && type != AdsType::ShopEnergy) return;
  if (const AdsConfigItem* place = ConfigUtils::GetDatabase<AdsScriptableObject>()->GetAds(type)) {
    AddRewards(ConvertBaseItem(place->rewards), Format(ZQAnalyticsServiceSource::ads_reward, ToSnakeCase(type)));
  }
}

bool PurchaseWithId(const std::string& productId) {
  const auto& canPurchase = Global<PurchaseServices>().canPurchase;
  // The connection is checked first, so canPurchase is not asked while offline. An unset
  // canPurchase allows every product.
  if (!PopupUtility::ConnectInternet(true, true) || (canPurchase && !canPurchase(productId))) return false;
  PopupUtility::SetActiveMiniLoading(true).Forget();
  StoreClient().Purchase(productId);
  SaveAllPlayerData(false);
  return true;
}

std::string BuyGachaKeyByGem(GachaBoxType type, int id) {
  return BoughtByGem(LocalizeUtils::GetGachaBoxType(static_cast<int>(type)), id);
}

std::string BuyCurrencyByGem(ItemType type, int id) { return BoughtByGem(EnumLowerName(type), id); }

}  // namespace Utils
