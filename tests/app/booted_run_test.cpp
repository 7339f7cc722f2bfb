/*
 * Starts a campaign battle before each test and then drives it from two sides: direct calls place
 * the hero, the figures and the enemies or kill the hero, while scripts tap through the windows
 * that open in answer. Results are read back from the hero, the held boons, the controller, the
 * ads and the quests. Scene and window loads are started without being awaited, so the script
 * after them has to wait until they are done.
 */
#include "combat/actors/hero.h"
#include "combat/boons/boon_manager.h"
#include "combat/units/unit_manager.h"
#include "combat/vitals/agent_vitals.h"
#include "config/ads/ads_table.h"
#include "config/core/config_utils.h"
#include "config/quests/quest_config.h"
#include "config/stage_events/stage_event_table.h"
#include "config/tables/revive_table.h"
#include "domain/run/battle_data.h"
#include "foundation/helpers/app_scope.h"
#include "gameplay/battle/battle_manager.h"
#include "gameplay/modes/campaign/campaign_game_controller.h"
#include "meta/ads/ads_runtime.h"
#include "meta/quests/quest_manager.h"
#include "platform/animation/rig.h"
#include "platform/assets/assets.h"
#include "platform/core/clock.h"
#include "platform/scene/scenes.h"
#include "support/app_test.h"
#include "ui/battle/current_battle.h"
#include "ui/framework/navigation/scene_loading.h"
#include "ui/framework/navigation/screen_navigator.h"

namespace {

/// The first room of a run in the booted game, where the rooms, the windows, the ads and the quests are all real.
class BootedRunTest : public AppTest {
 protected:
  BootedRunTest() {
    BootToMenu();
    // The run is configured before the battle scene is loaded, so that the scene finds its mode
    // and place already set.
    Global<AppScope>().scope->Resolve<BattleData>()->Config(GameMode::Campaign, 0, 0);
    PopupUtility::LoadBattleScene().Forget();
    Play("wait-for Pause \n wait 2");
  }

  // Needs a battle in progress, because the current manager is dereferenced unchecked.
  static Ref<CampaignGameController> Controller() {
    return CurrentBattle::Manager()->Controller().As<CampaignGameController>();
  }

  // Reads the first daily quest of the given type and expects the list to hold one.
  static int DailyProgress(QuestType type) {
    CategoryQuestRuntime& daily = *Root().questManager->GetCategoryQuestRuntime(QuestCategoryType::DailyQuest);
    return daily.GetSortQuest(type).quests.at(0)->Count();
  }

  /// Calls a figure into the room, and walks into it.
  void Meet(EEventInGame figure, const std::string& popup) {
    // Moved to the same spot each time, so that a figure met earlier does not decide where the
    // next walk begins.
    Controller()->SetPositonHero({-25, 0, 0});
    Controller()->SpawnEvent(figure);
    Play("wait 2 \n autoplay 10 until " + popup);
  }
};

TEST_F(BootedRunTest, EachFigureGivesWhatItsWindowShowed) {
  const Hero& hero = *CurrentBattle::GetHero();
  // Copied before the bargain, as the devil takes his price out of the maximum health.
  const float health = hero.vitals->GetHealthMax();
  Meet(EEventInGame::Devil, "PopupDevilEventStage");
  Play("tap Card1 \n wait-gone PopupDevilEventStage");
  EXPECT_LT(hero.vitals->GetHealthMax(), health);
  EXPECT_EQ(CurrentBattle::HeldBoons().size(), 1u);

  Meet(EEventInGame::Valkyrie, "PopupValkyrieEventStage");
  Play("wait 8 \n tap Card2 \n wait-gone PopupValkyrieEventStage");
  EXPECT_EQ(CurrentBattle::HeldBoons().size(), 2u);

  // With a single prize left on the wheel, the result does not depend on where it stops.
  ConfigUtils::GetDatabase<GameEventStageScriptableObject>()->ResourceHuntConfig.at(0).Config.resize(1);
  // Has to be zero beforehand, or the check after the spin would prove nothing.
  ASSERT_EQ(Controller()->GetTotalRewards().at(0)->Quantity, 0);
  Meet(EEventInGame::ResourceBountyHunt, "PopupLuckyWheel");
  Play("tap Spin \n wait-gone PopupLuckyWheel");
  EXPECT_GT(Controller()->GetTotalRewards().at(0)->Quantity, 0);
  // The windows must leave game time running at its normal speed.
  EXPECT_EQ(Clock::TimeScale(), 1);

  // The wheel pays as it goes away, which quitting the game must not trip over.
  Meet(EEventInGame::BuffBountyHunt, "PopupLuckyWheel");
  Play("restart");
}

TEST_F(BootedRunTest, WhatOnlyTheRunUsedIsReleasedInTheMenu) {
  // A weak pointer observes the rig without keeping it alive, so it expires once the last real
  // owner lets go.
  const std::weak_ptr rig = Assets::Load<Rig>("rigs/shieldbearer");
  Await(Scenes::FindComponent<UnitManager>()->SpawnEnemy("1005", {20, 0, 0}));
  // Released once in the middle of the run, to show that a rig in use is spared. Only the return
  // to the menu may let it go.
  Assets::ReleaseUnused();
  ASSERT_FALSE(rig.expired());
  PopupUtility::LoadMenuScene().Forget();
  Play("wait-for MainMenu \n wait 2");
  EXPECT_TRUE(rig.expired());
}

TEST_F(BootedRunTest, TheLuckyBoonComesOnlyWithItsAd) {
  ScreenNavigator::ContainerManager()->LoadModalAsync("PopupLuckyBoon").Forget();
  Play("wait 1");
  // The card cannot be tapped before the ad has been watched, and the playtest reports a failed
  // tap by throwing.
  EXPECT_THROW(Play("tap Card1"), PlaytestFailure);
  EXPECT_TRUE(CurrentBattle::HeldBoons().empty());
  Play("tap WatchAd \n wait-for AdCard/Claim \n tap Claim \n wait-gone AdCard \n tap Receive \n wait 0.5");
  EXPECT_EQ(CurrentBattle::HeldBoons().size(), 1u);
}

TEST_F(BootedRunTest, ARevivalWaitsWhileThePlayerPaysForItsGems) {
  // With neither lives nor gems in hand, the revival has to lead through the gem shop.
  SetHeld(ItemType::Life, 0);
  SetHeld(ItemType::Gem, 0);
  CurrentBattle::GetHero()->vitals->Die({});
  Play("wait-for PopupRevive \n tap ReviveGem \n wait-for PopupBuyGemRevive \n wait 1 \n tap Small/Buy");
  // The store card is left open for a while before the purchase. The offer to revive must outlast
  // that, since ReviveGem is tapped again afterwards and has to bring the hero back.
  Play("wait-for StoreCard \n wait 8 \n tap StoreCard/Buy \n wait 1 \n tap ReviveGem \n wait 2");
  EXPECT_FALSE(CurrentBattle::GetHero()->vitals->IsDead);
}

TEST_F(BootedRunTest, AnAdRevivesAndTheRunCountsForTheQuestsAcrossARestart) {
  // Raised so that the ad button tapped below does not depend on chance.
  ConfigUtils::GetDatabase<ReviveScriptableObject>()->reviveData.at(0).rateShowAds = 100;
  IAdsRuntime& ads = *Root().GetAdsRuntime(AdsType::Revive);
  CurrentBattle::GetHero()->vitals->Die({});
  Play("wait-for PopupRevive \n tap ReviveAd \n wait-for AdCard/Claim \n tap Claim \n wait 4");
  EXPECT_FALSE(CurrentBattle::GetHero()->vitals->IsDead);
  EXPECT_EQ(Clock::TimeScale(), 1);
  // One view is used up: a limit of 3 would leave 2.
  EXPECT_EQ(ads.GetLeftCount(), ads.Config()->limit - 1);

  // The second death leads to the defeat window, which ends the run and lets it count.
  CurrentBattle::GetHero()->vitals->Die({});
  Play("wait-for PopupDefeat \n tap Continue \n wait-for MainMenu \n restart \n wait-for MainMenu");
  // Read after the restart, so both counts come from the save. The run counts once in spite of two
  // deaths.
  EXPECT_EQ(DailyProgress(QuestType::PlayCampaign), 1);
  EXPECT_EQ(DailyProgress(QuestType::WatchAds), 1);
}

}  // namespace
