#include "config/core/config_utils.h"
#include "config/quests/quest_table.h"
#include "domain/messages/menu_messages.h"
#include "domain/records/feature_unlock_record.h"
#include "platform/core/bus.h"
#include "platform/services/remote_config_client.h"
#include "support/app_test.h"
#include "ui/framework/features/go_to.h"

TEST_F(AppTest, TheFirstPurchaseShowsItsPlainGiftWhenTheServedChoiceCannotBeRead) {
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
  for (const EFeature feature : {EFeature::Hero, EFeature::DailyQuest}) {
    Player().FeatureUnlockRoamingData->UnlockFeature(feature);
  }
  const auto quests = ConfigUtils::GetDatabase<QuestScriptableObject>();
  const auto follow = [](const auto& list, QuestType type) {
    PopupUtility::GoTo(std::ranges::find(list, type, &BaseQuestConfig::questType)->goNow).Forget();
  };
  follow(quests->sevenDays, QuestType::LevelUpAnyHero);
  Play("wait-for UIUpgradeHero.prefab");
  follow(quests->eventStar.front().config, QuestType::ReachDailyQuestPoint);
  Play("wait-for UIDailyQuest.prefab");
}
