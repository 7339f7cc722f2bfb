/*
 * Defines the lottery's popups for packs, exchange, quests and pass. The first three only supply
 * what the shared event popups need to be told, such as the currency or the quest category, while
 * the pass popup fills its own views. The gallery at the end sets up a player in the middle of the
 * event and adds the screen and the popups with that state.
 */
#include "config/core/config_utils.h"
#include "config/shop/shop_table.h"
#include "domain/player/player_data.h"
#include "domain/records/currency_record.h"
#include "domain/records/feature_unlock_record.h"
#include "domain/records/season_event_records.h"
#include "meta/game_data/game_data.h"
#include "meta/live_events/event_popups.h"
#include "meta/lottery/event_lottery_controller.h"
#include "meta/passes/game_pass_views.h"
#include "meta/quests/quest_runtime.h"
#include "services/analytics/analytics_sources.h"
#include "ui/framework/menu_gallery.h"
#include "ui/framework/widgets/time_remain.h"

/// The packs of the lottery.
class PopupEventLotteryBundle : public PopupOf<EventLotteryController, EventBundlePopup> {
  const std::vector<EventBundleConfig>& Bundles() const override {
    // The same list as in the controller, whose Bundles is protected. Both have to name one table,
    // or the daily renewal would pass over packs that are on sale here.
    return ConfigUtils::GetDatabase<ShopScriptableObject>()->eventLottery;
  }
};

/// Its exchange.
class PopupEventLotteryExchangeShop : public PopupOf<EventLotteryController, EventExchangePopup> {
 public:
  // Has to be the currency that the controller's ReInit gives the offers.
  PopupEventLotteryExchangeShop() : PopupOf(ItemType::ExchangeCurrency2) {}

 private:
  SeasonEvent& Event() const override { return *_controller; }
};

/// Its quests.
class PopupEventLotteryQuest : public PopupOf<EventLotteryController, EventQuestPopup> {
 public:
  // The category has to match the one in the controller's rules, since SeasonEvent fills and
  // clears that list.
  PopupEventLotteryQuest() : PopupOf(QuestCategoryType::EventLottery, ZQAnalyticsServiceSource::event_lottery_quest) {}
};

/// Its pass, which has a level for each day.
class PopupEventLotteryPass : public PopupOf<EventLotteryController> {
 public:
  Task<> Initialize(Args args) override {
    TimeRemain->SetTimeRemain(SecondsLeft(), UITimeRemain::FormatType::AutoFull);
    // Shows group 0 of the pass. Its progress comes from the Exp that OnLoginDay sets, so drawing
    // does not move it.
    GamePassGroup->SetData(_controller->LotteryPass()->GetGroupController(0));
    return PopupOf::Initialize(args);
  }

 private:
  Ref<UITimeRemain> TimeRemain;
  Ref<UIGamePassGroup> GamePassGroup;
  FIELDS(PopupEventLotteryPass, TimeRemain, GamePassGroup)
};

REGISTER_COMPONENT(PopupEventLotteryBundle)
REGISTER_COMPONENT(PopupEventLotteryExchangeShop)
REGISTER_COMPONENT(PopupEventLotteryQuest)
REGISTER_COMPONENT(PopupEventLotteryPass)

GALLERY(EventLottery) {
  const auto inSeason = [] {
    PlayerData& player = PlayerData::Manager();
    player.FeatureUnlockRoamingData->UnlockFeature(EFeature::EventLottery);
    GameData::Instance()->Initialize(true);
    // These values follow Initialize, because entering a season resets the record and would wipe
    // them. 18 draws and a claimed first milestone give the row some progress, and 24 tickets meet
    // both spin badges, the one for 1 and the one for 10.
    player.EventLotteryRoammingData->continuePoint = 18;
    player.EventLotteryRoammingData->GetContinousClaimed(0).Claim();
    player.CurrencyRoammingData->SetCurrency(ItemType::EventLotteryCurrency, 24);
    player.CurrencyRoammingData->SetCurrency(ItemType::ExchangeCurrency2, 640);
    return Args();
  };
  for (const char* key : {"ScreenEventLottery", "PopupEventLotteryBundle", "PopupEventLotteryExchangeShop",
                          "PopupEventLotteryPass", "PopupEventLotteryQuest"}) {
    AddOverMenu(gallery, key, key, inSeason);
  }
}
