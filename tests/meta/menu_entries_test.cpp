/*
 * Boots the app to its main menu, edits the player's records or the served settings, and checks by
 * playtest script what the player can then reach. Records are changed after the boot, so where a
 * button depends on them the test publishes OnRefreshMainMenu before it looks.
 */
#include "config/core/config_utils.h"
#include "config/quests/quest_table.h"
#include "domain/messages/menu_messages.h"
#include "domain/records/feature_unlock_record.h"
#include "domain/records/quest_chest_records.h"
#include "meta/seven_days/seven_day_controller.h"
#include "platform/core/bus.h"
#include "platform/net/network.h"
#include "platform/services/remote_config_client.h"
#include "support/app_test.h"
#include "ui/framework/features/go_to.h"

TEST_F(AppTest, TheFirstPurchaseShowsItsPlainGiftWhenTheServedChoiceCannotBeRead) {
  // The first text parses as JSON but holds a number, and leads to the AB_1 popup. The broken one
  // does not parse and leads to AB_0.
  for (const auto& [served, popup] :
       {std::pair("{\"fp_rewards\": 3}", "PopupFirstPurchase_AB_1"), std::pair("{broken", "PopupFirstPurchase_AB_0"),
        std::pair("", "PopupFirstPurchase_AB_0")}) {
    BootToMenu([&] { Global<LocalRemoteConfigClient>().served["ab_first_purchase"] = served; });
    Player().FeatureUnlockRoamingData->UnlockFeature(EFeature::First_Purchase);
    Bus::Publish(OnRefreshMainMenu{});
    Play(fmt::format("tap OffersButton \n tap FirstPurchaseButton \n wait-for {}", popup));
  }
}

TEST_F(AppTest, AQuestLeadsToThePageWhereItIsDone) {
  BootToMenu();
  Player().FeatureUnlockRoamingData->UnlockFeature(EFeature::Equipment);
  const auto& quests = ConfigUtils::GetDatabase<QuestScriptableObject>()->sevenDays;
  // The iterator is dereferenced unchecked, so the seven-day table must keep a LevelUpAnyHero row.
  PopupUtility::GoTo(std::ranges::find(quests, QuestType::LevelUpAnyHero, &BaseQuestConfig::questType)->goNow).Forget();
  Play("wait-for ScreenInventory");
}

TEST_F(AppTest, WithoutANetworkTheTrialsAreInTheMenuOnlyWhileTheyRun) {
  BootToMenu([] { Network::SetOffline(true); });
  Player().FeatureUnlockRoamingData->UnlockFeature(EFeature::Seven_Day);
  int64_t& start = Player().SevenDayRoammingData->timeStart;
  start = TimeManager::Instance().NowInSeconds();
  Bus::Publish(OnRefreshMainMenu{});
  Play("wait-for SevenDayLoginButton");
  // The reference writes straight into the record. Moving the start back by the full duration ends
  // the trials without waiting.
  start -= SevenDayController::kSeconds;
  Bus::Publish(OnRefreshMainMenu{});
  Play("wait-gone SevenDayLoginButton");
}
