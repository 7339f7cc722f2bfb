/*
 * Plays the summon shop as a player would, mostly through playtest scripts that open the shop, tap
 * chests and answer popups, and then checks the player's records and the texts on screen. The
 * fixture boots to the menu and fixes the starting balances, so expectations are differences from
 * known numbers. Tests shape their case beforehand by writing keys, pity counts or config rows,
 * and several restart the app to see that the outcome was saved. A few later tests skip the shop
 * screen and instantiate a single box, row or button from a template.
 */
#include "config/core/config_utils.h"
#include "config/core/localize_utils.h"
#include "config/heroes/hero_collection.h"
#include "config/setup/game_setup.h"
#include "config/summons/summon_table.h"
#include "domain/records/account_record.h"
#include "domain/records/analytics_record.h"
#include "domain/records/campaign_record.h"
#include "domain/records/feature_unlock_record.h"
#include "domain/records/gacha_record.h"
#include "domain/records/hero_record.h"
#include "domain/records/inventory_record.h"
#include "domain/records/rune_inventory_record.h"
#include "domain/time/time_manager.h"
#include "foundation/helpers/app_scope.h"
#include "meta/gacha/banner_controllers.h"
#include "meta/game_data/game_data.h"
#include "meta/shop_screen/screen_shop.h"
#include "meta/summons/rate_rows.h"
#include "meta/summons/ui_shop_equipment_box.h"
#include "platform/assets/instantiate.h"
#include "platform/audio/audio.h"
#include "platform/ui/inspect.h"
#include "support/add_template.h"
#include "support/app_test.h"
#include "ui/framework/buttons/base_button.h"
#include "ui/framework/features/go_to.h"
#include "ui/framework/navigation/screen_navigator.h"

namespace {

using enum GachaBoxType;

class SummonsScreenTest : public AppTest {
 protected:
  SummonsScreenTest() {
    // The constructor runs before each test, so every one starts with 10000 gems and no keys for
    // any summon type. Balances are set last, after the tutorials are skipped, which overwrites
    // whatever those steps left in them.
    BootToMenu([] {
      OpenEveryFeature();
      Player().AccountRoamingData->level = Player().AccountRoamingData->LastLevel = 20;
      Player().CampaignRoammingData->WorldUnlock = 1;
      Player().CampaignRoammingData->SetShowedUI(1);
      Player().ShopRoammingData->GetBundleUserData("bundle_world_0").isFirstShowPopup = true;
    });
    Play("skip-tutorials \n wait 1 \n back \n wait 1 \n back \n wait 1 \n back \n wait 1");
    SetHeld(ItemType::Gem, 10000);
    for (const GachaBoxType summon : EnumValues<GachaBoxType>()) SetKeys(summon, 0);
  }

  static void SetKeys(GachaBoxType summon, int64_t count) {
    // Keys of all summon types share one item type; the numeric value of the enum is the id that
    // tells them apart.
    SetHeld(ItemType::GachaKey, count, static_cast<int>(summon));
  }
  static int64_t Keys(GachaBoxType summon) { return Held(ItemType::GachaKey, static_cast<int>(summon)); }
  static int Cost(GachaBoxType summon) { return ConfigUtils::GetDatabase<GachaScriptableObject>()->GetCost(summon); }
  // Returns a reference into the player's record, so a test can write the count as well as read
  // it. Level 0 and level 1 are separate guarantees of the same summon.
  static int& Count(GachaBoxType summon, int level) {
    return Player().GachaRoammingData->GetPityGacha(summon, level).QuantityPity;
  }
  // The navigation is not awaited here; the script's wait-for is what holds the test until the
  // shop is there. An empty choice stays on whatever the shop opens with.
  void Go(GotoType place, const std::string& choice = {}) {
    PopupUtility::GoTo(place).Forget();
    Play("wait-for ScreenShop \n wait 1");
    if (!choice.empty()) Play("tap " + choice + " \n wait 1");
  }
  // Waits until the popup is gone, so it only suits a purchase that closes it. Where Buy must
  // leave the popup open, the test taps it directly.
  void BuyMissingKeys() {
    Play("wait-for PopupNotEnoughCurrency \n tap PopupNotEnoughCurrency/Buy \n wait-gone PopupNotEnoughCurrency");
  }
  // What a test reads after this comes from the restarted app, which is how it shows that a result
  // was saved.
  void Restart() { Play("wait 1 \n restart \n wait-for MainMenu \n wait-gone TapToPlay"); }
};

TEST_F(SummonsScreenTest, MissingKeysAreBoughtAndTheOpeningOutlastsARestart) {
  // Ten openings need ten keys, so 3 held leave 7 to pay in gems. A count of 4 leaves 10 - 4 = 6
  // openings to the guarantee, the number expected in Desc.
  SetKeys(EquipmentNormal, 3);
  Count(EquipmentNormal, 0) = 4;
  const size_t owned = Player().InventoryRoammingData->Items.size();
  Go(GotoType::ShopGachaEquipment, "Gold");
  const int price = 7 * Cost(EquipmentNormal);
  Play(fmt::format("expect NormalChest/Desc 6 \n expect NormalChest/Gem10 {} \n tap NormalChest/Gem10", price));
  // The popup was opened for 7 missing keys and still sells those 7 at the price shown. With 5 now
  // held, 5 + 7 - 10 = 2 keys remain.
  SetKeys(EquipmentNormal, 5);  // Two more come while the player thinks it over.
  BuyMissingKeys();
  Play(
      "wait-for PopupGachaEquipmentListItem \n tap Next \n wait 6 \n tap Next \n expect PopupGachaEquipmentListItem "
      "common/tab_to_close");
  // Taken before the restart and compared with itself afterwards, so the test needs no assumption
  // about what the ten chests did to the count.
  const int count = Count(EquipmentNormal, 0);
  Restart();
  EXPECT_EQ(Held(ItemType::Gem), 10000 - price);
  EXPECT_EQ(Keys(EquipmentNormal), 2);
  EXPECT_EQ(Player().InventoryRoammingData->Items.size(), owned + 10);
  EXPECT_EQ(Count(EquipmentNormal, 0), count);
  EXPECT_EQ(Player().AnalyticsRoamingData->openChestGold, 10);
}

TEST_F(SummonsScreenTest, AButtonThatIsBehindSellsNothingOnCredit) {
  SetKeys(EquipmentNormal, 3);
  Go(GotoType::ShopGachaEquipment, "Gold");
  Play("tap NormalChest/Gem10 \n wait-for PopupNotEnoughCurrency");
  // The popup still offers 7 keys, but now all 10 are missing. Buy must not go through at the old
  // price: the popup stays and asks for 10 keys instead, with gems and the chest counter
  // untouched.
  SetKeys(EquipmentNormal, 0);
  Play("tap PopupNotEnoughCurrency/Buy \n wait 1");
  Play(fmt::format("expect PopupNotEnoughCurrency/Buy {} \n back \n wait 1", 10 * Cost(EquipmentNormal)));
  EXPECT_EQ(std::tuple(Held(ItemType::Gem), Player().AnalyticsRoamingData->openChestGold), std::tuple(10000, 0));

  SetHeld(ItemType::Gem, 0);
  // Ten keys would pay for the opening, yet the tap must open nothing while the button has not
  // caught up. There is deliberately no wait between these changes and the tap.
  SetKeys(EquipmentNormal, 10);  // too soon after the gems to be shown
  Play("tap NormalChest/Gem10 \n wait 1");
  EXPECT_EQ(Player().AnalyticsRoamingData->openChestGold, 0);
}

TEST_F(SummonsScreenTest, WhatWasAskedAboutFeaturedHeroesEndsWithTheirFestival) {
  Go(GotoType::ShopGachaHero);
  Play("tap HeroBannerBox/Gem10 \n wait-for PopupNotEnoughCurrency");
  // Moves the server's time one second past the end of the banner while the popup is still open.
  // The purchase that follows must be refused with a toast and cost no gems.
  TimeManager::Instance().AddTimeServer(GameData::Instance()->HeroBanner->GetTimeRemain() + 1);
  BuyMissingKeys();
  Play("expect toast_message shop/summon_has_changed");
  EXPECT_EQ(Held(ItemType::Gem), 10000);
}

TEST_F(SummonsScreenTest, ASilverChestOpensUpToTenAtOnce) {
  SetKeys(EquipmentSilver, 25);
  Go(GotoType::ShopGachaEquipment, "Silver");
  // The label shows keys held against keys used, 25/10. One tap uses 10 and leaves 15, not the
  // whole stock.
  Play("expect SilverChest/Key10 25/10 \n tap SilverChest/Key10 \n wait-for PopupGachaEquipmentListItem");
  EXPECT_EQ(Keys(EquipmentSilver), 15);
  EXPECT_EQ(Audio::CurrentMusic(), "BGM_Summon");  // it goes on
}

TEST_F(SummonsScreenTest, RunesAreOpenedByTheFive) {
  Play("open-features");
  SetKeys(Rune, 3);
  Go(GotoType::ShopGachaRune);
  // Rune buttons keep the names of the other boxes, but this one opens five. With 3 keys, 2 are
  // bought, and 3 + 2 - 5 = 0 are left.
  Play("expect Rune/Key1 \n tap Rune/Gem10");
  BuyMissingKeys();
  Play("wait-for PopupGachaEquipmentListItem");
  EXPECT_EQ(Held(ItemType::Gem), 10000 - 2 * Cost(Rune));
  EXPECT_EQ(Keys(Rune), 0);
}

TEST_F(SummonsScreenTest, TheWayToTheArtifactsOpensWithThem) {
  // Takes back one of the features that the fixture opened, so that only the artifacts are locked.
  std::erase(Player().FeatureUnlockRoamingData->Features, EFeature::Artifact);
  // Go() cannot be used here, because it waits for a shop that must not open. The toast names the
  // account level needed, 23, while the fixture's player has 20.
  PopupUtility::GoTo(GotoType::ShopGachaArtifact).Forget();
  Play("expect toast_message common/feature_unlock_requirement_level_account 23");
  EXPECT_FALSE(ScreenNavigator::Instance()->GetScreen<ScreenShop>());
  Go(GotoType::ShopGachaRune);
  // The entry still exists in the hierarchy and is looked up there, so this checks that it is
  // hidden rather than removed.
  EXPECT_FALSE(UiInspect::IsShowing(ScreenNavigator::Instance()->GetTransform().FindDescendant("Relics")->Owner()));
}

TEST_F(SummonsScreenTest, GuaranteesCountDownInSight) {
  // The text shows what is left: a count of 4 leaves 6 of 10, and 12 leaves 38 of 50. On the hero
  // banner the second guarantee is at 30, so the same 12 leaves 18, although its label is also
  // named Desc50.
  for (const GachaBoxType banner : {EquipmentBanner, HeroBanner}) {
    Count(banner, 0) = 4;
    Count(banner, 1) = 12;
  }
  Go(GotoType::ShopGachaEquipment, "Royal");
  Play("expect BannerS/Desc shop/after_box 6 \n expect BannerS/Desc50 shop/after_box 38");
  // Replaces the 4 set above while the shop is already open; the hero page must show the new
  // count, 10 - 9 = 1.
  Count(HeroBanner, 0) = 9;
  Go(GotoType::ShopGachaHero);
  Play("expect HeroBannerBox/Desc shop/after_box 1 \n expect HeroBannerBox/Desc50 shop/after_box 18");
}

TEST_F(SummonsScreenTest, EveryMilestoneOfAWishlistPaysOnePick) {
  const auto table = ConfigUtils::GetDatabase<GachaScriptableObject>();
  // Changes the loaded table itself, so that the milestone is a known number. A total of 65 then
  // holds 65 / 30 = 2 picks with 5 left over.
  const_cast<GachaWishlistConfig*>(table->GetWishlist(EquipmentBanner, 0))->milestone = 30;
  Player().GachaRoammingData->GetPityWishlist(EquipmentBanner, 0).TotalGacha = 65;
  const size_t owned = Player().InventoryRoammingData->Items.size();
  Go(GotoType::ShopGachaEquipment, "Royal");
  for (int pick = 0; pick < 2; ++pick) {
    Play(
        "tap BannerS/Wishlist \n wait-for PopupSelectItems \n tap PopupSelectItems/Armor \n tap PopupSelectItems/Pick");
    Play("tap PopupSelectItems/Claim \n wait-for PopupRewardItem \n back \n wait-gone PopupRewardItem");
  }
  // The leading space makes the text differ from 65/30 and 35/30, which end in the same
  // characters. At 5/30 no pick is due, so the Pick button must be gone when the popup is opened
  // again.
  Play("expect BannerS/Wishlist \" 5/30\" \n tap BannerS/Wishlist \n wait-for PopupSelectItems");
  Play("wait-gone PopupSelectItems/Pick 1 \n back");
  Restart();
  EXPECT_EQ(Player().InventoryRoammingData->Items.size(), owned + 2);
  // The claims are counted apart from the total; two claimed milestones must survive the restart,
  // or the same picks could be taken again.
  EXPECT_EQ(Player().GachaRoammingData->GetPityWishlist(EquipmentBanner, 0).ClaimIndex, 2);
}

TEST_F(SummonsScreenTest, AHeroWhoseShardsSufficeStepsOutAndStays) {
  SetKeys(HeroNormal, 12);
  const int64_t needed = ConfigUtils::GetDatabase<HeroCollection>()->heroes.at(4).shardUnlock;
  // Heroes 1 to 5 are all owned except 4, which is one shard short. A single shard from the draw
  // is therefore enough to unlock it.
  for (int hero = 1; hero < 6; ++hero) {
    Player().HeroRoammingData->GetHeroUserData(hero).IsUnlock = hero != 4;
    SetHeld(ItemType::HeroShard, hero == 4 ? needed - 1 : 0, hero);
  }
  auto& boxes = ConfigUtils::GetDatabase<GachaScriptableObject>()->boxsMenu;
  // Turns every drop of this box into shards of hero 4, which removes chance from the draw. The
  // reward is emptied first so that nothing of the old one stays beside the new type and id.
  for (GachaTypeConfig& drop : RequireRow(boxes, &GachaBoxMenuConfig::idBox, 1021).gachaTypes) {
    drop.gachaType = GachaType::Item;
    drop.reward = {};
    drop.reward.itemType = ItemType::HeroShard;
    drop.reward.id = 4;
  }
  Go(GotoType::ShopGachaHero, "All");
  Play("tap HeroNormalBox/Key10 \n wait-for PopupListGachaItem");
  // Two pages are turned here; the Next after the third wait brings up the new hero. Once that
  // window is closed, the list goes on to its total and only then closes.
  for (int page = 0; page < 2; ++page) Play("wait 6 \n tap Next");
  Play("wait 6 \n tap Next \n wait-for UnlockHeroGacha \n wait 4 \n tap Close \n wait-gone UnlockHeroGacha");
  Play("expect TotalGachaItem \n tap Next \n wait-gone PopupListGachaItem");
  EXPECT_EQ(Keys(HeroNormal), 2);
  Restart();
  EXPECT_TRUE(Player().HeroRoammingData->GetHeroUserData(4).IsUnlock);
}

TEST_F(SummonsScreenTest, TheNextSetTakesThePlaceOfAnEventsBanner) {
  Go(GotoType::ShopGachaEquipment);
  // 604800 is 7 x 86400, the seconds in a week. The shop stays open meanwhile, so the banner has
  // to change by itself without a new visit.
  Play(
      "expect EventBanner shop/equipment_event_banner_rotate_1 \n skip-time 604800 \n wait 2 \n expect EventBanner "
      "shop/equipment_event_banner_rotate_2");
}

TEST_F(SummonsScreenTest, AnAdOpensOneChestAndIsUsedUp) {
  Go(GotoType::ShopGachaEquipment, "Gold");
  Play("tap NormalChest/Ads \n wait-for AdCard/Claim \n tap AdCard/Claim \n wait-for PopupGachaItem");
  // The button turns into a countdown once the ad is used. No keys were given, and the chest still
  // counts as one opened gold chest.
  Play(
      "tap Next \n tap Next \n wait 1 \n tap Next \n wait-gone PopupGachaItem \n expect NormalChest/Ads "
      "common/free_in 01d:23h");
  EXPECT_EQ(Player().AnalyticsRoamingData->openChestGold, 1);
}

TEST_F(SummonsScreenTest, ThePanelOfBothChestsSettlesTheirRarityItself) {
  // Each child starts from the SummonBox template and swaps its UISummonBox for the chest class
  // named here. The panel finds the two by the names Gold and Silver.
  AddTemplate("Panel", R"({"UIShopEquipmentBox": {"normal": "Gold", "silver": "Silver"}, "children": {
    "Gold": {"base": "SummonBox", "UIPanelChestNormal": {"replaces": "UISummonBox"}},
    "Silver": {"base": "SummonBox", "UIPanelChestSilver": {"replaces": "UISummonBox"}}}})");
  // With Common as the single entry for every box, an Epic cannot come from this table. The gold
  // chest's count of 9 makes the next opening its tenth, so the Epic there is the guarantee, and
  // the count returns to 0. Silver just follows the table.
  for (auto& box : ConfigUtils::GetDatabase<GachaScriptableObject>()->boxEquipmentRaritys) {
    box.raritys = {{ItemRarity::Common, ItemTier::Basic, 1}};
  }
  SetKeys(EquipmentNormal, 1);
  SetKeys(EquipmentSilver, 1);
  Count(EquipmentNormal, 0) = 9;
  const auto panel = Instantiate<UIShopEquipmentBox>(
      "Panel", {.parent = ScreenNavigator::GetScreenLast()->GetTransform(), .scope = Global<AppScope>().scope.Get()});
  panel->Refresh().Forget();
  Play("wait 0.1");
  // Opens one chest with a key and returns the rarity of the last item in the inventory, which
  // relies on new items being added at the end.
  const auto open = [&](const char* chest) {
    panel->GetTransform().Find(chest)->FindDescendant("Key1")->GetComponent<Button>()->Click();
    Play("wait-for PopupGachaItem \n back \n wait-gone PopupGachaItem");
    return Player().InventoryRoammingData->Items.back()->rarity;
  };
  EXPECT_EQ(open("Gold"), ItemRarity::Epic);
  EXPECT_EQ(Count(EquipmentNormal, 0), 0);
  EXPECT_EQ(open("Silver"), ItemRarity::Common);
}

TEST_F(SummonsScreenTest, ABannerOfAHeroEventTakesTheKeysOfTheHeroBanner) {
  AddTemplate("HeroEvent", R"({"base": "SummonBanner", "UIShopBoxHeroEventBanner": {"replaces": "UIShopBoxBanner"}})");
  SetKeys(HeroBanner, 10);
  const auto banner = Instantiate<UISummonBox>("HeroEvent", {.parent = ScreenNavigator::GetScreenLast()->GetTransform(),
                                                             .scope = Global<AppScope>().scope.Get()});
  banner->Refresh().Forget();
  Play("wait 0.1");
  banner->GetTransform().FindDescendant("Key10")->GetComponent<Button>()->Click();
  Play("wait-for PopupListGachaItem");
  // All ten keys of the ordinary hero banner are spent by the event's box, but the opening must
  // not be counted under openChestHeroS.
  EXPECT_EQ(Keys(HeroBanner), 0);
  EXPECT_EQ(Player().AnalyticsRoamingData->openChestHeroS, 0);
}

TEST_F(SummonsScreenTest, OddsCanBeToldInWordsToo) {
  // Creates a row on its own, hands it the odds and returns all the text it shows. This lets the
  // wording be checked without opening an odds window.
  const auto say = [](const char* row, std::shared_ptr<IDataTable> odds) {
    const auto cell = Instantiate<UIBaseTableItem>(row, {.scope = Global<AppScope>().scope.Get()});
    cell->SetData(std::move(odds));
    return UiInspect::TextOf(cell->Owner());
  };
  const auto& words = Utils::_rateData().GetDataMegaAdsTexts();
  EXPECT_THAT(say("UIRewardTableItemOnlyText", words.at(1)),
              testing::HasSubstr(LocalizeUtils::GetLocalizeCommon("rewards")));
  EXPECT_THAT(say("UIRewardTableItemOnlyText", words.at(5)), testing::HasSubstr("1000-2501"));
  EXPECT_THAT(say("UIGachaHeroElementalRateRowItem", std::make_shared<HeroElementalRateDataTable>()),
              testing::HasSubstr(LocalizeUtils::GetLocalize("item/heroelement")));
}

TEST_F(SummonsScreenTest, TheSimulationOfTheBannerLeavesNoTrace) {
  AddTemplate("Cheat", R"({"Button": {}, "BaseButton": {}, "CheatLogBannerHero": {}})");
  const auto cheat = Instantiate<BaseButtonExtendAction>("Cheat");
  // The button hides itself in this setup, so the test calls OnClicked() directly instead of
  // tapping it.
  EXPECT_FALSE(cheat->Owner().IsActive());
  GameSetup::Instance()->ListHeroActive = {9};
  ConfigUtils::GetDatabase<HeroCollection>()->heroes.at(9).shardUnlock = 0;
  // The whole gacha record is compared as JSON, so a change to any field that is written out would
  // show, not just to the pity counts.
  const Json before = ToJson(*Player().GachaRoammingData);
  cheat->OnClicked();
  EXPECT_EQ(ToJson(*Player().GachaRoammingData), before);
  // The second click has no expectation after it; it only has to return when the active list holds
  // nothing but hero 0.
  GameSetup::Instance()->ListHeroActive = {0};
  cheat->OnClicked();
}

TEST_F(SummonsScreenTest, TheNearestCardOfTheCarouselIsInFront) {
  Go(GotoType::ShopGachaHero);
  Play("wait 3.5");
  const auto cards = ScreenNavigator::GetScreenLast()->GetTransform().FindDescendant("Carousel")->Children();
  // A smaller z is nearer, and the last child is drawn over its siblings. So no card may be nearer
  // than the last one; the 0.01 allows for rounding between cards at the same depth.
  for (const Ref<Transform>& card : cards) EXPECT_GE(card->Position().z, cards.back()->Position().z - 0.01f);
}

}  // namespace
