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
  Player().FeatureUnlockRoamingData->UnlockFeature(EFeature::Equipment);
  const auto& quests = ConfigUtils::GetDatabase<QuestScriptableObject>()->sevenDays;
  PopupUtility::GoTo(std::ranges::find(quests, QuestType::LevelUpAnyHero, &BaseQuestConfig::questType)->goNow).Forget();
  Play("wait-for ScreenInventory");
}
