/*
 * Holds the rules and the saved state of the dice event, without its display. A roll goes through
 * DoDice, which checks the price, SetPendingRoll, which stores both numbers, and DiceComplete,
 * which moves the hero, takes the dice and grants the box. DelaySave finishes a roll whose screen
 * has closed. Chests are worked out from the record's chestPoint and the spans that ReInit fills,
 * so ReInit must have succeeded before the chest and box data are used.
 */
#include "meta/dice/event_dice_controller.h"

#include <algorithm>

#include "config/core/config_utils.h"
#include "config/quests/quest_types.h"
#include "config/shop/shop_table.h"
#include "domain/messages/economy_messages.h"
#include "domain/player/player_data.h"
#include "domain/records/season_event_records.h"
#include "domain/rewards/reward_lists.h"
#include "domain/rewards/rewards.h"
#include "domain/time/time_manager.h"
#include "meta/quests/quest_manager.h"
#include "platform/core/bus.h"
#include "platform/core/log.h"
#include "platform/core/wait.h"
#include "platform/math/random.h"
#include "platform/text/format.h"
#include "server/title/server_manager.h"
#include "services/analytics/analytics_service.h"
#include "services/analytics/analytics_sources.h"
#include "ui/framework/popup_utility.h"

namespace {

constexpr int kMostReportedLevel = 40;
constexpr float kSecondsBeforeSave = 0.2f;

}  // namespace

EventDiceController::EventDiceController()
    : SeasonEvent(EFeature::EventDice, {.quests = QuestCategoryType::EventDice,
                                        .screen = "ScreenEventDice",
                                        .triggerQuests = &QuestManager::SetTriggerEventDice}) {}

void EventDiceController::Initialize() {
  // ReInit reads Config, so it is set before the base initialises.
  Config = ConfigUtils::GetDatabase<EventDiceScriptableObject>();
  IndexBonus = 0;
  IsAutoDice = false;
  SeasonEvent::Initialize();
}

void EventDiceController::ReInit() {
  // Makes repeated calls cheap: once the exchange has items, nothing is loaded again. The badge
  // and the screen both rely on this and call ReInit freely.
  if (!HasConfigServer() || !exchangeItems.empty()) return;
  Log::Info("[EventDiceController] ConfigId {}, SeasonId {}", ConfigId(), ConfigServer().ServerData->IndexSeason());
  AddExchangeItems(Config->GetExchangeItemConfigs(ConfigId()), ItemType::Redletter,
                   ZQAnalyticsServiceSource::event_dice_exchange_item);
  ChestConfigAll = Config->GetBattlePassLevel(ConfigId());
  // The spans only view the tables in Config and own nothing. Dropping the first entry needs at
  // least one row, and PointMax needs two.
  ChestConfigs = ChestConfigAll.subspan(1);
  BoxConfigs = Config->GetBox(ConfigId());
}

EventDiceRoammingData& EventDiceController::UserData() { return *PlayerData::Manager().EventDiceRoammingData; }
SeasonEventUserData& EventDiceController::Record() const { return UserData(); }
RecordSlotBase& EventDiceController::Slot() const { return PlayerData::Manager().EventDiceRoammingData; }
int64_t* EventDiceController::TimeStartEvent() const { return &UserData().timeStartEvent; }
void EventDiceController::StartSeason(int64_t season) { UserData().CheckAndResetEvent(season); }
EventDiceConfigServer& EventDiceController::ConfigServer() const { return ServerManager::Instance()->EventDice; }

const std::vector<EventBundleConfig>& EventDiceController::Bundles() const {
  return ConfigUtils::GetDatabase<ShopScriptableObject>()->eventDice;
}

bool EventDiceController::IsDaily(const EventBundleConfig& bundle) const {
  // Widens the base rule: a pack that resets after one day or less also counts as daily.
  return SeasonEvent::IsDaily(bundle) || bundle.timeReset <= TimeManager::TIME_SECONDS_OF_DAY;
}

ItemPtr EventDiceController::GetSpentDice() const { return MakeItem(ItemType::EventDiceCurrency1, Bonus()); }

int EventDiceController::DoDice(bool showPopup, int numberForce) const {
  // Checks the price but takes nothing, so it can be called once for each die of a roll. A forced
  // number has to pass this check too.
  if (!PopupUtility::CanSpentCurrency(GetSpentDice(), showPopup)) return 0;
  return numberForce >= 1 ? numberForce : Random::Range(1, 7);
}

ItemPtr EventDiceController::DiceComplete(int diceNumber) {
  EventDiceRoammingData& record = UserData();
  // The board is a ring: with 24 boxes, a roll of 7 from box 20 gives 27 % 24 = 3.
  record.currentBox = (record.currentBox + diceNumber) % EventDiceScriptableObject::kBoardSize;
  // Cloned because the quantity is multiplied next, and that must not alter the configured reward.
  const ItemPtr reward = Config->GetRewardBox(record.currentBox, ConfigId()).GetBaseItem()->Clone();
  reward->Quantity *= Bonus();
  // Neither call announces the new amounts. The caller publishes ChangeCurrency when the display
  // may catch up, after the hero has landed or the wheel has closed.
  Utils::SettlePrice({GetSpentDice()}, ZQAnalyticsServiceSource::event_dice_box, {.isRefreshCurrency = false});
  Utils::AddRewards(reward, ZQAnalyticsServiceSource::event_dice_box,
                    {.showPopup = false, .canPostEventRefreshCurrency = false});
  Log::Info("[DiceComplete] {}", reward->ToString());
  questManager->Trigger(QuestType::EventDiceCurrency1, Bonus());
  // Zeros mean that no roll is pending. This also saves the record, after the box, price and
  // reward have been settled.
  SetPendingRoll(0, 0);
  return reward;
}

void EventDiceController::SetPendingRoll(int first, int second) const {
  UserData().randomNumber1 = first;
  UserData().randomNumber2 = second;
  SaveData();
}

Task<> EventDiceController::DelaySave(int diceNumber) {
  co_await Delay(kSecondsBeforeSave, DestroyToken());
  // A first number of 0 shows that the roll was completed in the meantime, so it is not paid
  // twice. When the event is closed the numbers stay in the record.
  if (!CanShowButtonInMainMenu() || UserData().randomNumber1 == 0) co_return;
  DiceComplete(diceNumber);
  Bus::Publish(ChangeCurrency{});
}

const std::vector<BaseItemRate>& EventDiceController::WheelOf(EventDiceBoxType type) const {
  switch (type) {
    case EventDiceBoxType::Gift:
      return Config->gift;
    case EventDiceBoxType::LuckeyWheelCurrencyReward:
      return Config->luckyWheelCurencyReward;
    default:
      return Config->GetLuckyWheel(ConfigId());
  }
}

int64_t EventDiceController::PointsFor(int level) const {
  const int64_t points = UserData().chestPoint;
  // With a PointMax of 100 and 130 points, the endless chest sees 30 and the others see 130. Below
  // PointMax it sees 0, not a negative number.
  return IsChestLoop(level) ? std::max<int64_t>(0, points - PointMax()) : points;
}

bool EventDiceController::IsMaxLevel() const { return UserData().chestPoint >= PointMax(); }

bool EventDiceController::IsClaimedChest(int level) const { return UserData().GetChestPointUserData(level).value > 0; }

bool EventDiceController::CanClaimChest(int level) const {
  // The level doubles as an index into ChestConfigAll, so a row's level must equal its position.
  // The endless chest ignores the claimed mark.
  return PointsFor(level) >= ChestConfigAll[level].exp && (IsChestLoop(level) || !IsClaimedChest(level));
}

void EventDiceController::ClaimChest(int level) {
  if (!CanClaimChest(level)) return;
  const BaseBattlePassLevelConfig& chest = ChestConfigAll[level];
  const ItemList rewards = Utils::ConvertBaseItem(chest.rewards);
  if (IsChestLoop(level)) {
    // With a PointMax of 100, a chest of 50 and 270 points, 170 count: three chests are paid, 150
    // points go and 120 remain. The total cannot fall below PointMax, so the regular chests stay
    // reached.
    const int64_t times = PointsFor(level) / chest.exp;
    UserData().chestPoint -= times * chest.exp;
    for (const ItemPtr& reward : rewards) reward->Quantity *= times;
  } else {
    UserData().GetChestPointUserData(level).Claim();
  }
  Utils::AddRewards(rewards, ZQAnalyticsServiceSource::event_dice_chest);
  OnRefresh();
}

const BaseBattlePassLevelConfig& EventDiceController::GetCurrentChestConfig() const {
  const auto next =
      std::ranges::find_if(ChestConfigAll, [](const auto& chest) { return chest.exp > UserData().chestPoint; });
  // The endless chest's exp is the cost of one round, not a total, so the search may find nothing
  // once the regular chests are passed.
  return next == ChestConfigAll.end() ? LastChestConfig() : *next;
}

bool EventDiceController::CanShowNotiChest() {
  ReInit();
  return std::ranges::any_of(ChestConfigs, [this](const auto& chest) { return CanClaimChest(chest.level); });
}

void EventDiceController::TriggerAnalytic(const ChangeCurrency& message) {
  // A message without item or amount, as GoOn and DelaySave publish it, stands for a change of
  // anything and must be examined too.
  const bool isGeneral = message.itemType == ItemType{} && message.quantity == 0;
  if (message.itemType != ItemType::EventDiceCurrencyReward && !isGeneral) return;
  if (!HasConfigServer()) return;
  std::vector<int>& reported = UserData().analyticChest;
  for (const BaseBattlePassLevelConfig& chest : ChestConfigAll) {
    if (UserData().chestPoint < chest.exp || chest.level > kMostReportedLevel) continue;
    // The list lives in the player's record, so a level is reported once even though this runs at
    // many currency changes.
    if (std::ranges::count(reported, chest.level) > 0) continue;
    reported.push_back(chest.level);
    ZQAnalyticsService::achievement(ToText(chest.level), ZQAnalyticsServiceSource::event_dice);
  }
}
