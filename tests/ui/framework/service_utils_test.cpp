/*
 * Tests three helpers that act on player data or report a purchase: the currency repair, the
 * showing of ads and the names given to gem purchases. The repair reads and changes the shared
 * player record, so its test sets the amounts first and looks at the heroes afterwards. The ad
 * test instead records which callback ran.
 */
#include "ui/framework/utils/service_utils.h"

#include "config/heroes/hero_collection.h"
#include "config/setup/game_setup.h"
#include "domain/records/currency_record.h"
#include "domain/records/hero_record.h"
#include "platform/net/network.h"
#include "support/window_test.h"

namespace {

using ServiceUtilsTest = WindowTest;

TEST_F(ServiceUtilsTest, TheRepairUnlocksHeroTwoAlone) {
  // Hero 3 is active too and gets 1000 shards, so it stays locked because of the repair's own
  // limit, not for want of shards.
  GameSetup::Instance()->ListHeroActive = {0, 1, 2, 3};
  CurrencyRoammingData& held = *Player().CurrencyRoammingData;
  const int price = Table<HeroCollection>().GetHero(2)->shardUnlock;
  held.GetCurrency(ItemType::HeroShard, 3).value = 1000;
  ValueUserData& shards = held.GetCurrency(ItemType::HeroShard, 2);
  // One shard short of the price must change nothing. The next one reaches it exactly, and
  // unlocking then spends them all, leaving 0.
  shards.value = price - 1;
  Utils::FixDataCurrency();
  EXPECT_FALSE(Player().HeroRoammingData->GetHeroUserData(2).IsUnlock);

  ++shards.value;
  Utils::FixDataCurrency();
  EXPECT_TRUE(Player().HeroRoammingData->GetHeroUserData(2).IsUnlock);
  EXPECT_FALSE(Player().HeroRoammingData->GetHeroUserData(3).IsUnlock);
  EXPECT_EQ(shards.value, 0);
}

TEST_F(ServiceUtilsTest, AnAdPaysWhenSkippedFallsBackWhenNoneIsReadyAndDoesNeitherOffline) {
  const auto show = [](bool skips) {
    // The callbacks hold their own share of the string, so it stays valid even if one of them is
    // kept after show returns.
    const auto outcome = std::make_shared<std::string>();
    Utils::ShowAds(
        AdsType::ShopGem, [=] { *outcome += "paid"; }, [=] { *outcome += "fallback"; }, [=] { return skips; });
    return *outcome;
  };
  EXPECT_EQ(show(false), "fallback");
  EXPECT_EQ(show(true), "paid");
  // Being offline is decided before skipping: the same call that paid a moment ago now runs
  // neither callback.
  Network::SetOffline(true);
  EXPECT_EQ(show(true), "");
}

TEST_F(ServiceUtilsTest, GemPurchasesAreNamedByWhatWasBought) {
  // The box type is written in lower case with underscores, followed by the amount; the currency
  // form has no amount.
  EXPECT_EQ(Utils::BuyGachaKeyByGem(GachaBoxType::EquipmentNormal, 5), "buy_gacha_key_equipment_normal_5_by_gem");
  EXPECT_EQ(Utils::BuyCurrencyByGem(ItemType::Energy), "buy_energy_by_gem");
}

}  // namespace
