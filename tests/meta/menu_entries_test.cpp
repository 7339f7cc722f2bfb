#include "platform/services/remote_config_client.h"
#include "support/add_template.h"
#include "support/app_test.h"

class MenuEntriesTest : public AppTest {
 protected:
  void BootWithGift(const std::string& served) {
    BootToMenu([&] {
      Global<LocalRemoteConfigClient>().served["ab_first_purchase"] = served;
      AddTemplate("PopupFirstPurchase_AB_0", R"({"style": "window", "BasePopup": {}})");
      AddTemplate("PopupFirstPurchase_AB_1", R"({"style": "window", "BasePopup": {}})");
    });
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
