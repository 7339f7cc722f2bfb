/*
 * Registers gallery entries for the shop screen in several states and for the popups that go with
 * purchases. Each screen entry goes through addTab, which puts the shared player data and bundles
 * into a fixed state and then opens ScreenShop on a tab. The popups that need arguments get
 * ready-made ones instead.
 */
#include "config/core/config_utils.h"
#include "config/shop/iap_product_ids.h"
#include "config/shop/shop_table.h"
#include "domain/player/player_data.h"
#include "domain/records/account_record.h"
#include "domain/records/analytics_record.h"
#include "domain/records/currency_record.h"
#include "foundation/helpers/app_scope.h"
#include "meta/shop/iap_controller.h"
#include "meta/shop/shop_offer_runtime.h"
#include "meta/shop_screen/screen_shop.h"
#include "platform/playtest/playtest.h"
#include "ui/framework/menu_gallery.h"

GALLERY(Shop) {
  // prepare may be empty, so it is tested before the call. It runs before CheckConditionBundle so
  // that the check sees the bundles as prepare left them, and both come before Open so that the
  // shop is drawn from that state.
  const auto addTab = [&](const char* name, ShopTabType tab, std::function<void(IAPController&)> prepare) {
    AddInMenu(gallery, name, [=](Playtest& playtest) {
      playtest.RunScript("skip-tutorials \n open-features");
      PlayerData& player = PlayerData::Manager();
      player.AccountRoamingData->level = 14;
      player.CurrencyRoammingData->SetCurrency(ItemType::Gem, 860);
      const Ref<IAPController> offers = Global<AppScope>().scope->Resolve<IAPController>();
      if (prepare) prepare(*offers);
      offers->CheckConditionBundle();
      ScreenShop::Open(tab).Forget();
      playtest.RunScript("wait-for ScreenShop");
    });
  };
  addTab("ScreenShop", ShopTabType::Raw, {});
  addTab("ScreenShop_monthly", ShopTabType::Raw,
         [](IAPController& offers) { offers.BuyBundle(IAPProductIds::MonthlyPack); });
  addTab("ScreenShop_deals", ShopTabType::BestDeal, {});
  addTab("ScreenShop_offers", ShopTabType::Offers, [](IAPController& offers) {
    // Buys until CanBuy turns false, so that the page opens with an offer that can no longer be
    // bought.
    const auto keys = offers.GetBundleRuntime<ShopOfferRuntime>("offer_daily_keys");
    while (keys->CanBuy()) keys->BuyBundle();
  });
  addTab("ScreenShop_runes", ShopTabType::RuneOffers, {});

  const std::function<void()> nothing = [] {};
  AddOverMenu(gallery, "PopupBuyEnergy", "PopupBuyEnergy");
  AddOverMenu(gallery, "PopupConfirmPurchase", "PopupConfirmPurchase",
              [=] { return Args{&ConfigUtils::GetDatabase<ShopScriptableObject>()->coins.at(0), nothing}; });
  AddOverMenu(gallery, "PopupNotEnoughCoin", "PopupNotEnoughCoin", [] { return Args{MakeItem(ItemType::Coin, 3200)}; });
  AddOverMenu(gallery, "PopupNotEnoughCurrency", "PopupNotEnoughCurrency",
              [=] { return Args{MakeItem(ItemType::GachaKey, 2, 2), MakeItem(ItemType::Gem, 600), nothing}; });
}
