/*
 * Boots the whole game to its menu and checks services that depend on one another: ad placements
 * with their limits and rewards, daily quests, and the banners the back end provides. The state
 * lives in GameData and the player's records, and the tests change it through service calls or
 * through play scripts that press buttons. Days pass by moving the server clock, which both ad
 * limits and quests follow.
 */
#include "app/start_game.h"
#include "config/ads/ads_table.h"
#include "config/core/config_utils.h"
#include "config/core/localize_utils.h"
#include "config/quests/quest_config.h"
#include "config/summons/summon_table.h"
#include "domain/player/player_data.h"
#include "domain/records/currency_record.h"
#include "domain/records/gacha_record.h"
#include "domain/records/shop_record.h"
#include "domain/time/time_manager.h"
#include "gameplay/battle/battle_services.h"
#include "meta/ads/ads_runtime.h"
#include "meta/ads/ads_runtime_decorator.h"
#include "meta/gacha/banner_controllers.h"
#include "meta/gacha/gacha_handler_factory.h"
#include "meta/game_data/game_data.h"
#include "meta/quests/quest_manager.h"
#include "support/playtest_test.h"

namespace {

/// The booted game, in its menu.
class GameServicesTest : public PlaytestTest {
 protected:
  GameServicesTest() {
    Start(StartGame, {.scene = "QuickMenu"});
    Play("wait-for MainMenu 30 \n wait 2");
  }

  static IAdsRuntime& Placement() { return *GameData::Instance()->GetAdsRuntime(AdsType::ShopGem); }
  static int64_t Held(ItemType type) { return PlayerData::Manager().CurrencyRoammingData->GetQuantityCurrency(type); }
  // Passed to ShowAds as its second callback, this makes the view complete at once, without a card
  // to claim.
  static bool Skips() { return true; }
  static ItemList Medal() { return {MakeItem(ItemType::HeroMedal, 1)}; }
  static QuestPtr Quest(QuestCategoryType category, QuestType type) {
    return GameData::Instance()->questManager->GetCategoryQuestRuntime(category)->GetSortQuest(type).quests.at(0);
  }
};

TEST_F(GameServicesTest, APlacementPaysUpToItsLimitAndOpensAgainTheNextDay) {
  const int limit = Placement().Config()->limit;
  const int64_t each = Placement().GetRewards().at(0)->Quantity;
  const int64_t before = Held(ItemType::Gem);
  auto& places = ConfigUtils::GetDatabase<AdsScriptableObject>()->ads;
  // The period of one day is set before the first view, because the refresh time checked below,
  // the end of the day, follows from it.
  std::ranges::find(places, AdsType::ShopGem, &AdsConfigItem::adsType)->timeLimit = 86400;
  int views = 0;
  // The loop presses one time more than the limit allows, and that last press must neither count
  // as a view nor pay.
  for (int press = 0; press <= limit; ++press) Placement().ShowAds([&] { ++views; }, Skips);
  EXPECT_EQ(views, limit);
  EXPECT_EQ(Placement().GetLimit(), LocalizeUtils::GetLimit(limit, limit));
  EXPECT_EQ(Held(ItemType::Gem), before + limit * each);
  EXPECT_GT(Quest(QuestCategoryType::DailyQuest, QuestType::WatchAds)->Count(), 0);
  EXPECT_EQ(Placement().UserData().timeRefresh, TimeManager::Instance().EndTimeOfDaySeconds());

  TimeManager::Instance().AddTimeServer(86400);
  // Zero goes together with CanShowAds being true, so this figure counts the views taken and not
  // those that remain.
  EXPECT_EQ(Placement().GetLeftCount(), 0);
  EXPECT_TRUE(Placement().CanShowAds());
  // Views are still available at this point, so the refusal comes only from the clock not being
  // synced with the server.
  TimeManager::Instance().IsSyncedTimeWithServer = false;
  EXPECT_FALSE(Placement().CanShowAds());
}

TEST_F(GameServicesTest, AddedRewardsDoNotPileUpOverRequestsThatCameToNothing) {
  struct Wrapper : AdsRuntimeDecorator {
    // The decorator wraps the same runtime that Placement() returns, so a source set through the
    // wrapper can be read there.
    Wrapper() : AdsRuntimeDecorator(GameData::Instance()->GetAdsRuntime(AdsType::ShopGem)) {}
  } wrapper;
  const auto request = [&] { wrapper.SetSource("offer").AddRewards(Medal()).ShowAds({}, {}); };
  const int64_t before = Held(ItemType::HeroMedal);

  // A count of 99 with a refresh a minute away closes the placement, so the request fails at once
  // and has to put the source back.
  Placement().UserData() = {AdsType::ShopGem, 99, TimeManager::Instance().NowInSeconds() + 60};
  request();
  EXPECT_EQ(Placement().Source(), "ShopGem");
  Placement().Reset();
  request();
  // Backing out of the card ends the second request without a reward. Only the third is claimed,
  // so one medal is paid and one view counted; medals left over from the earlier requests would
  // make it three.
  Play("wait-for AdCard \n wait 0.5 \n back \n wait 2");
  request();
  Play("wait-for AdCard/Claim \n tap Claim \n wait 1");
  EXPECT_EQ(Held(ItemType::HeroMedal), before + 1);
  EXPECT_EQ(Placement().UserData().Count, 1);

  Play("offline on");
  request();
  EXPECT_EQ(Placement().Source(), "ShopGem");
}

TEST_F(GameServicesTest, ANewDayStartsTheDailyQuestsAgain) {
  Global<BattleServices>().TriggerQuest(QuestType::PlayCampaign, 1);
  EXPECT_EQ(Quest(QuestCategoryType::DailyQuest, QuestType::PlayCampaign)->Count(), 1);
  TimeManager::Instance().AddTimeServer(86400);
  // The running game needs a moment to notice the new day and reset its quests.
  Play("wait 1");
  EXPECT_EQ(Quest(QuestCategoryType::DailyQuest, QuestType::PlayCampaign)->Count(), 0);
  EXPECT_TRUE(Quest(QuestCategoryType::DailyQuest, QuestType::DailyLogin)->CanReceive());
}

TEST_F(GameServicesTest, TheBackEndsBannersAreUpAndFeatureTheirHeroes) {
  GameData& game = *GameData::Instance();
  // The test stops here if no event is up, because the next step reads the first event set.
  ASSERT_TRUE(game.EquipmentBanner->HasEvent());
  EXPECT_TRUE(game.gachaFactory->GetGacha(GachaBoxType::EquipmentEventBanner,
                                          game.EquipmentBanner->EventSets[0]->SetCurrentId));
  EXPECT_GT(game.HeroBanner->GetTimeRemain(), 0);
  for (int i = 0; i < 40; ++i) {
    // The counter is raised on each pass because a guaranteed opening clears it. With a banner up,
    // all forty results must come from pool 2, whereas without one pool 1 can appear too.
    PlayerData::Manager().GachaRoammingData->GetPityGacha(GachaBoxType::HeroBanner, 1).QuantityPity = 30;
    const ItemPtr shards = game.gachaFactory->GetGacha(GachaBoxType::HeroBanner)->GetItems({}).at(1);
    EXPECT_EQ(ConfigUtils::GetDatabase<GachaScriptableObject>()->GetHeroSummonData(shards->DbKey)->isBanner, 2);
  }
}

}  // namespace
