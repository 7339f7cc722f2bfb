/*
 * Runs the packs of live events, from their rewards and limits to payment and the card that shows
 * them. Taps on the card lead to the pack's Buy methods: free and gem packs grant their rewards
 * here, ads grant through the ads runtime, and a store purchase is started by product id. A pack
 * that is taken goes through GetReward, which counts it in the player's record, saves and fires
 * OnRefresh to redraw the card. The card needs SetData before its buttons or Refresh work.
 */
#include "meta/live_events/event_bundles.h"

#include "config/core/localize_utils.h"
#include "domain/cloud/cloud_save.h"
#include "domain/messages/app_messages.h"
#include "domain/player/player_data.h"
#include "domain/records/item_select_record.h"
#include "domain/records/season_event_records.h"
#include "domain/rewards/reward_lists.h"
#include "domain/rewards/rewards.h"
#include "domain/time/period_begun.h"
#include "platform/core/bus.h"
#include "platform/core/scope.h"
#include "platform/services/store_client.h"
#include "platform/ui/label.h"
#include "ui/framework/ads/ads_placement.h"
#include "ui/framework/buttons/buttons.h"
#include "ui/framework/buttons/price.h"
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

EventBundle::EventBundle(const EventBundleConfig& config, std::string key, AdsType placement)
    : Config(config), Placement(placement), key(std::move(key)) {}

ItemList EventBundle::Rewards() const {
  ItemList rewards = Utils::ConvertBaseItem(Config.rewards);
  for (int i = 0; i < std::ssize(rewards); ++i) {
    if (rewards[i]->ItemType != ItemType::ItemSelect) continue;
    const auto& picks = PlayerData::Manager().ItemSelectRoamingData;
    // Picks are looked up by key, bundleId and reward index, so null rewards may be erased only
    // after the loop; removing one earlier would shift the indexes of those behind it.
    const ItemPtr picked = picks->GetItem(Utils::GetKeyItemSelect(key, Config.bundleId, i));
    rewards[i] = picked ? picked->Clone() : Utils::GetDataAutoSelect(*rewards[i]);
  }
  std::erase(rewards, nullptr);
  return rewards;
}

bool EventBundle::CanBuy() const { return UserData().value < Config.limit; }

int64_t EventBundle::PeriodEnd() const { return IsDaily() ? TimeManager::Instance().EndTimeOfDaySeconds() : 0; }

void EventBundle::Count() { ++UserData().value; }

// Grants nothing itself; the rewards are handed out elsewhere. The count goes up first so that
// both the save and the redrawn card include it.
void EventBundle::GetReward() {
  Count();
  Save();
  OnRefresh();
}

void EventBundle::BuyFree() {
  if (!CanBuy()) return;
  Utils::AddRewards(Rewards(), key);
  GetReward();
}

void EventBundle::BuyGem() {
  const ItemPtr price = MakeItem(ItemType::Gem, static_cast<int64_t>(Config.price));
  // A sold-out pack fails the first test, so Pay is never called for it, and a failed payment
  // grants and counts nothing.
  if (!CanBuy() || !PopupUtility::Pay(price, key)) return;
  Utils::AddRewards(Rewards(), key);
  GetReward();
}

void EventBundle::BuyIAP() { Utils::PurchaseWithId(Config.productId); }

void EventBundle::BuyAds(const PeriodBegun& day) {
  // An ad begun on one day may end on the next; a daily pack is then not counted, so it does not
  // use up the new day's limit.
  if (CanBuy() && !(IsDaily() && day.IsOver())) GetReward();
}

bool EventBundle::IsDaily() const {
  return Config.timeReset >= 0 && Config.timeReset <= TimeManager::TIME_SECONDS_OF_DAY;
}

std::string EventBundle::GetLimit() const {
  // With a limit of 5 and 2 taken, the text gets 3 and 5.
  return LocalizeUtils::GetLocalizeShop(IsDaily() ? "daily_limit" : "event_limit",
                                        {Config.limit - UserData().value, Config.limit});
}

void EventBundle::BuyBundle() {
  GetReward();
  Utils::SaveAllPlayerData(true);
}

std::string EventBundle::GetTitle() const { return LocalizeUtils::GetLocalizeShop(key); }

EventDiceBundleItemController::EventDiceBundleItemController(const EventBundleConfig& config,
                                                             SeasonEventUserData& (*record)(), int64_t (*seasonEnd)(),
                                                             std::string key)
    : EventBundle(config, std::move(key), AdsType::EventDiceBundle), record(record), seasonEnd(seasonEnd) {}

int64_t EventDiceBundleItemController::PeriodEnd() const {
  const int64_t dayEnd = EventBundle::PeriodEnd();
  return dayEnd > 0 ? dayEnd : seasonEnd();
}

ValueUserData& EventDiceBundleItemController::UserData() const { return record().GetBundleUserData(Config.bundleId); }

void EventDiceBundleItemController::Save() const {
  // The record function does not tell which event it belongs to, so the records of all three are
  // saved.
  const PlayerData& player = PlayerData::Manager();
  player.EventDiceRoammingData.Save();
  player.EventLotteryRoammingData.Save();
  player.EventSummerRoammingData.Save();
}

int64_t EventDiceBundleItemController::GetTimeRemainBundle() const {
  return Config.rewardType == RewardType::IAP ? 0 : TimeManager::Instance().TimeRemainOfDaySeconds();
}

void EventBundleCard::Inject(Scope& scope) { gameData = scope.Resolve<IGameData>(); }

void EventBundleCard::OnStart() {
  // The listeners read _controller at the tap, so although added once they serve whichever pack
  // the card holds then.
  buttonFree->AddListener(this, [this] { _controller->BuyFree(); });
  buttonGem->AddListener(this, [this] { _controller->BuyGem(); });
  buttonIAP->AddListener(this, [this] { _controller->BuyIAP(); });
  buttonAds->AddListener(this, &EventBundleCard::WatchAd);
  Bus::Subscribe<NewDay>(this, [this] {
    if (IsActiveAndEnabled()) Refresh();
  });
}

void EventBundleCard::WatchAd() {
  if (!_controller->CanBuy()) return;
  gameData->GetAdsRuntime(_controller->Placement)
      ->SetSource(_controller->RewardSource())
      .AddRewards(_controller->Rewards())
      .ShowAds([bundle = _controller, day = PeriodBegun()] { bundle->BuyAds(day); },
               [game = gameData] { return game->HasSkipedAds(); });
}

void EventBundleCard::SetData(std::shared_ptr<EventBundle> bundle) {
  // Drops the old pack's subscription first, or its OnRefresh would still redraw this card after a
  // new pack has moved in.
  refreshes.Dispose();
  _controller = std::move(bundle);
  refreshes = _controller->OnRefresh.Subscribe(this, &EventBundleCard::Refresh);
  Refresh();
}

void EventBundleCard::Refresh() {
  const EventBundleConfig& config = _controller->Config;
  const bool canBuy = _controller->CanBuy();
  textTitle->SetText(_controller->GetTitle());
  for (const auto& [badge, percent] : {std::pair(textProfit, config.profit), std::pair(textSale, config.saleOff)}) {
    badge->GetTransform().Parent()->Owner().SetActive(percent > 0);
    badge->SetText(Format("{0}%", percent));
  }
  // The slots let the player pick, so they get the choices themselves.
  ListOf(config.rewards.size())
      ->SetData(Utils::ConvertBaseItem(config.rewards), {}, true, {}, true, _controller->RewardSource(),
                config.bundleId);
  textLimit->SetText(_controller->GetLimit());

  if (config.rewardType == RewardType::Gem) {
    ShowPrice(textPriceGem, MakeItem(ItemType::Gem, static_cast<int64_t>(config.price)));
  }
  if (config.rewardType == RewardType::IAP) buttonIAP->SetText(StoreClient().PriceText(config.productId));
  if (config.rewardType == RewardType::Ads) {
    buttonAds->SetData(*gameData->GetAdsRuntime(_controller->Placement), nullptr);
  }
  const std::pair<RewardType, Ref<BaseButton>> buttons[] = {{RewardType::Free, buttonFree},
                                                            {RewardType::Ads, buttonAds},
                                                            {RewardType::IAP, buttonIAP},
                                                            {RewardType::Gem, buttonGem}};
  for (const auto& [type, button] : buttons) {
    ShowPart(button, config.rewardType == type);
    button->SetActiveButton(canBuy);
  }
  // A pack that can be bought needs no countdown; for a sold-out one Refresh runs again when the
  // time is up and reads the limit anew.
  const int64_t wait = canBuy ? 0 : _controller->GetTimeRemainBundle();
  goRemain->SetActive(wait > 0);
  if (wait <= 0) return;
  TimeRemain->SetEndTimeCallback([this] { Refresh(); });
  TimeRemain->SetTimeRemain(wait, UITimeRemain::FormatType::Auto);
}

Ref<UIListBaseItem> UIEventDiceBundleItem::ListOf(size_t rewards) {
  const bool isLong = rewards >= kSmallSlotsFrom;
  // Three rewards use listItem and four use listItem5. Both are set because a reused card may
  // still show the other list.
  ShowPart(listItem, !isLong);
  ShowPart(listItem5, isLong);
  return isLong ? listItem5 : listItem;
}
