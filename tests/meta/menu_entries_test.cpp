#include "domain/messages/menu_messages.h"
#include "domain/records/shop_record.h"
#include "domain/records/starter_pack_record.h"
#include "platform/services/remote_config_client.h"
#include "support/app_test.h"

class MenuEntriesTest : public AppTest {
 protected:
  void BootWithGift(const std::string& served) {
    BootToMenu([&] { Global<LocalRemoteConfigClient>().served["ab_first_purchase"] = served; });
    Play("open-features");
  }
};

TEST_F(MenuEntriesTest, TheFirstPurchaseShowsItsPlainGiftWhenTheServedChoiceCannotBeRead) {
  for (const auto& [served, popup] :
       {std::pair("{\"fp_rewards\": 3}", "PopupFirstPurchase_AB_1"), std::pair("{broken", "PopupFirstPurchase_AB_0"),
        std::pair("", "PopupFirstPurchase_AB_0")}) {
    BootWithGift(served);
    Play(fmt::format("tap OffersButton \n tap FirstPurchaseButton \n wait-for {}", popup));
  }
}

TEST_F(MenuEntriesTest, AGroupLeavesTheMenuWithTheLastOfItsOffers) {
  BootWithGift("");
  Play("expect OffersButton");
  Player().ShopRoammingData->isClaimFirstPurchase = true;
  for (StarterPackUserBundle& pack : Player().StarterPackRoammingData->Bundles) {
    pack.IsActive = true;
    pack.Rewarded.assign(pack.Rewarded.size(), true);
  }
  Bus::Publish(OnRefreshMainMenu{});
  Play("wait-gone OffersButton 1 \n expect PassesButton");
}
