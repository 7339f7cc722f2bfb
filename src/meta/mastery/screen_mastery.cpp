/*
 * Runs the two-tab window of masteries and artifacts on top of RailMenu, and sets up gallery
 * entries for it and its popups. The base class drives the tabs and asks CanOpenTab whether one
 * may open. Tab presses are also sent to analytics from a subscription made at start. The gallery
 * part writes sample values straight into the player's records before a window opens, so each
 * entry shows the same state.
 */
#include "domain/player/player_data.h"
#include "domain/records/account_record.h"
#include "domain/records/currency_record.h"
#include "domain/records/mastery_record.h"
#include "services/analytics/analytics_service.h"
#include "services/analytics/button_click.h"
#include "ui/framework/features/feature_checks.h"
#include "ui/framework/menu_gallery.h"
#include "ui/framework/windows/rail_menu.h"

/// The masteries and, once they are open, the artifacts.
class ScreenMastery : public RailMenu {
 public:
  void OnStart() override {
    // Before the tab opens or stays shut: a press on a closed one counts too.
    tabs->onPressed.Subscribe(this, [](int index) {
      // An index other than kArtifacts is reported as the talent card, so a third tab would need
      // its own name here.
      const char* name = index == kArtifacts ? "artifact" : "talent_card";
      ZQAnalyticsService::button_click(ButtonClickCategory::mastery, name, 0);
    });
    RailMenu::OnStart();
  }

  Task<> Initialize(Args args) override {
    // The refresh has to finish before the base class initializes.
    co_await Refresh();
    co_await RailMenu::Initialize(args);
  }

 private:
  static constexpr int kArtifacts = 1;

  bool CanOpenTab(int index, bool tellsWhy) override {
    // The first tab passes without a feature check. For the artifacts, tellsWhy goes on to the
    // check.
    return index != kArtifacts || Utils::IsUnlockFeature(EFeature::Artifact, tellsWhy);
  }
};

REGISTER_COMPONENT(ScreenMastery)

GALLERY(Mastery) {
  const auto trained = [] {
    PlayerData& player = PlayerData::Manager();
    player.AccountRoamingData->level = 20;
    player.CurrencyRoammingData->SetCurrency(ItemType::Coin, 20000);
    // So many trainings have opened all masteries but the last.
    for (int type = 0; type <= 10; ++type) {
      // Types 1, 4, 7 and 10 get level 1 and the other seven get level 2, which makes 4 + 14 = 18
      // levels, below the account level of 20.
      player.MasteryRoamingData->GetMasteryItemUserData(static_cast<MasteryType>(type)).Level = type % 3 == 1 ? 1 : 2;
    }
    return Args();
  };
  AddOverMenu(gallery, "ScreenMastery", "ScreenMastery", trained);
  // The comma runs trained() for its effect on the records and drops the empty Args it returns.
  AddOverMenu(gallery, "PopupMasteryInfo", "PopupMasteryInfo",
              [=] { return trained(), Args{MasteryType::DamageIncrement}; });
  // The callback that goes with the type is an empty function.
  AddOverMenu(gallery, "PopupMasteryUpgraded", "PopupMasteryUpgraded",
              [=] { return trained(), Args{MasteryType::HealIncrementLevelUp, std::function<void(MasteryType)>()}; });
}
