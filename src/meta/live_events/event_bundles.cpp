#include "meta/live_events/event_bundles.h"

#include "config/core/localize_utils.h"
#include "domain/cloud/cloud_save.h"
#include "domain/messages/menu_messages.h"
#include "domain/player/player_data.h"
#include "domain/records/season_event_records.h"
#include "domain/rewards/reward_lists.h"
#include "domain/rewards/rewards.h"
#include "domain/time/time_manager.h"
#include "meta/shop/in_app_purchase_handler.h"
#include "platform/core/bus.h"
#include "platform/core/scope.h"
#include "platform/services/store_client.h"
#include "platform/ui/label.h"
#include "ui/framework/ads/ads_placement.h"
#include "ui/framework/buttons/buttons.h"
#include "ui/framework/items/item_lists.h"
#include "ui/framework/popup_utility.h"
#include "ui/framework/utils/service_utils.h"
#include "ui/framework/widgets/show.h"
#include "ui/framework/widgets/time_remain.h"
#include "ui/framework/windows/game_data_access.h"

REGISTER_COMPONENT(UIEventDiceBundleItem)

namespace {

constexpr size_t kSmallSlotsFrom = 4;

}  // namespace

EventDiceBundleItemController::EventDiceBundleItemController(const EventBundleConfig& config,
                                                             SeasonEventUserData& (*record)(), std::string key)
    : Config(config), record(record), key(std::move(key)) {}

ItemList EventDiceBundleItemController::Rewards() const { return Utils::ConvertBaseItem(Config.rewards); }

ValueUserData& EventDiceBundleItemController::UserData() const { return record().GetBundleUserData(Config.bundleId); }

bool EventDiceBundleItemController::CanBuy() const { return UserData().value < Config.limit; }

void EventDiceBundleItemController::GetReward() {
  ++UserData().value;
  const PlayerData& player = PlayerData::Manager();
  player.EventDiceRoammingData.Save();
  player.EventLotteryRoammingData.Save();
  player.EventSummerRoammingData.Save();
  OnRefresh();
  Bus::Publish(RefreshNoti{});
}

void EventDiceBundleItemController::BuyFree() {
  if (!CanBuy()) return;
  Utils::AddRewards(Rewards(), key);
  GetReward();
}

void EventDiceBundleItemController::BuyGem() {
  const ItemPtr price = MakeItem(ItemType::Gem, static_cast<int64_t>(Config.price));
  if (!CanBuy() || !PopupUtility::CanSpentCurrency(price)) return;
  Utils::SpentRewards(price, key);
  Utils::AddRewards(Rewards(), key);
  GetReward();
}

void EventDiceBundleItemController::BuyIAP() {
  if (CanBuy()) Utils::PurchaseWithId(Config.productId);
}

void EventDiceBundleItemController::BuyAds() {
  if (CanBuy()) GetReward();
}

void EventDiceBundleItemController::BuyBundle() {
  GetReward();
  Utils::SaveAllPlayerData(true);
}

std::string EventDiceBundleItemController::GetLimit() const {
  const bool isDaily = Config.timeReset <= TimeManager::TIME_SECONDS_OF_DAY;
  return LocalizeUtils::GetLocalizeShop(isDaily ? "daily_limit" : "event_limit",
                                        {Config.limit - UserData().value, Config.limit});
}

std::string EventDiceBundleItemController::GetTitle() const { return LocalizeUtils::GetLocalizeShop(key); }

void UIEventDiceBundleItem::Inject(Scope& scope) {
  gameData = scope.Resolve<IGameData>();
  purchases = scope.Resolve<InAppPurchaseHandler>();
}

void UIEventDiceBundleItem::OnStart() {
  buttonFree->AddListener(this, [this] { _controller->BuyFree(); });
  buttonGem->AddListener(this, [this] { _controller->BuyGem(); });
  buttonIAP->AddListener(this, [this] {
    if (purchases->CanPurchase(_controller->ProductId())) _controller->BuyIAP();
  });
  buttonAds->AddListener(this, &UIEventDiceBundleItem::WatchAd);
}

void UIEventDiceBundleItem::WatchAd() {
  if (!_controller->CanBuy()) return;
  gameData->GetAdsRuntime(AdsType::EventDiceBundle)
      ->SetSource(_controller->RewardSource())
      .AddRewards(_controller->Rewards())
      .ShowAds([bundle = _controller] { bundle->BuyAds(); }, [game = gameData] { return game->HasSkipedAds(); });
}

void UIEventDiceBundleItem::SetData(std::shared_ptr<EventDiceBundleItemController> controller) {
  refreshes.Dispose();
  _controller = std::move(controller);
  refreshes = _controller->OnRefresh.Subscribe(this, &UIEventDiceBundleItem::Refresh);
  Refresh();
}

void UIEventDiceBundleItem::Refresh() {
  const EventBundleConfig& config = _controller->Config;
  const bool canBuy = _controller->CanBuy();
  textTitle->SetText(_controller->GetTitle());
  for (const auto& [badge, percent] : {std::pair(textProfit, config.profit), std::pair(textSale, config.saleOff)}) {
    badge->GetTransform().Parent()->Owner().SetActive(percent > 0);
    badge->SetText(Format("{0}%", percent));
  }
  const ItemList rewards = _controller->Rewards();
  const bool isLong = listItem5 && rewards.size() >= kSmallSlotsFrom;
  (isLong ? listItem5 : listItem)->SetData(rewards);
  ShowPart(listItem, !isLong);
  ShowPart(listItem5, isLong);
  textLimit->SetText(_controller->GetLimit());

  if (config.rewardType == RewardType::Gem) textPriceGem->SetText(Format("{0}", static_cast<int64_t>(config.price)));
  if (config.rewardType == RewardType::IAP) buttonIAP->SetText(StoreClient().PriceText(config.productId));
  if (config.rewardType == RewardType::Ads) {
    buttonAds->SetData(*gameData->GetAdsRuntime(AdsType::EventDiceBundle), nullptr);
  }
  const bool showsTime = !canBuy && config.rewardType != RewardType::IAP;
  const std::pair<RewardType, Ref<BaseButton>> buttons[] = {{RewardType::Free, buttonFree},
                                                            {RewardType::Ads, buttonAds},
                                                            {RewardType::IAP, buttonIAP},
                                                            {RewardType::Gem, buttonGem}};
  for (const auto& [type, button] : buttons) {
    ShowPart(button, config.rewardType == type && !showsTime);
    button->SetActiveButton(canBuy);
  }
  goRemain->SetActive(showsTime);
  if (showsTime) {
    TimeRemain->SetTimeRemain(TimeManager::Instance().TimeRemainOfDaySeconds(), UITimeRemain::FormatType::Auto);
  }
}
