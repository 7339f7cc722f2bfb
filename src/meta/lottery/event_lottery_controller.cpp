/*
 * Adds draws, milestones and a pass to the shared season logic. A draw has two halves: DoSpin
 * checks for a ticket and picks a box, and SpinComplete later takes the ticket, counts the draw,
 * adds the prize and saves. The count of draws, continuePoint, opens the milestones, while the
 * pass goes by login days.
 */
#include "meta/lottery/event_lottery_controller.h"

#include <algorithm>

#include "config/core/config_utils.h"
#include "config/quests/quest_types.h"
#include "config/shop/shop_table.h"
#include "domain/messages/economy_messages.h"
#include "domain/player/player_data.h"
#include "domain/records/game_pass_record.h"
#include "domain/records/season_event_records.h"
#include "domain/rewards/reward_lists.h"
#include "domain/rewards/rewards.h"
#include "meta/game_data/game_data.h"
#include "meta/passes/game_pass.h"
#include "meta/quests/quest_manager.h"
#include "platform/core/bus.h"
#include "platform/core/scope.h"
#include "platform/core/wait.h"
#include "server/title/server_manager.h"
#include "services/analytics/analytics_sources.h"
#include "ui/framework/features/feature_checks.h"
#include "ui/framework/popup_utility.h"
#include "ui/framework/utils/layout_utils.h"

namespace {

constexpr float kSecondsBeforeSave = 0.2f;

}  // namespace

EventLotteryController::EventLotteryController()
    : SeasonEvent(EFeature::EventLottery, {.quests = QuestCategoryType::EventLottery,
                                           .screen = "ScreenEventLottery",
                                           .triggerQuests = &QuestManager::SetTriggerEventLottery}) {}

void EventLotteryController::Inject(Scope& scope) {
  SeasonEvent::Inject(scope);
  game = scope.Resolve<GameData>();
}

void EventLotteryController::Initialize() {
  // Has to be set before the base call, which runs ReInit, and that reads it.
  Config = ConfigUtils::GetDatabase<EventLotteryScriptableObject>();
  SeasonEvent::Initialize();
}

void EventLotteryController::ReInit() {
  // Offers in place mean that the season's set is loaded. Forget empties the list, so the next
  // call reads the set anew.
  if (!HasConfigServer() || !exchangeItems.empty()) return;
  AddExchangeItems(Config->GetExchangeItemConfigs(ConfigId()), ItemType::ExchangeCurrency2,
                   ZQAnalyticsServiceSource::event_lottery_exchange_item);
  // Points into the table that Config holds and does not own it.
  BoxConfigs = &Config->GetBox(ConfigId());
}

EventLotteryRoammingData& EventLotteryController::UserData() { return *PlayerData::Manager().EventLotteryRoammingData; }
SeasonEventUserData& EventLotteryController::Record() const { return UserData(); }
RecordSlotBase& EventLotteryController::Slot() const { return PlayerData::Manager().EventLotteryRoammingData; }
int64_t* EventLotteryController::TimeStartEvent() const { return &UserData().timeStartEvent; }
EventDiceConfigServer& EventLotteryController::ConfigServer() const { return ServerManager::Instance()->eventLottery; }

const std::vector<EventBundleConfig>& EventLotteryController::Bundles() const {
  return ConfigUtils::GetDatabase<ShopScriptableObject>()->eventLottery;
}

std::shared_ptr<GamePassCategoryController> EventLotteryController::LotteryPass() const {
  return game->GamePass->GetGamePassCategoryController(GamePassCategoryType::EventLottery);
}

void EventLotteryController::EnterSeason(const BaseServerData& season) {
  SeasonEvent::EnterSeason(season);
  // Runs even when the season has not changed, so the pass gets the announced end each time. The
  // number comes from the record, which may be higher: with a record of 5 and an announced 4 of
  // the same start, the pass gets 5.
  LotteryPass()->SetSeason(UserData().seasonId, season.EndTime());
}

void EventLotteryController::StartSeason(int64_t season) {
  // Has to come before the reset, while the record still carries the number of the season that
  // ends.
  LotteryPass()->EndSeason(UserData().seasonId, season, Utils::IsUnlockFeature(feature));
  UserData().CheckAndResetEvent(season);
}

void EventLotteryController::OnLoginDay() {
  // Assigned, not added: on the third counted day Exp is 3, whatever it was before.
  LotteryPass()->UserData->Exp = UserData().amountDailylogin;
  LotteryPass()->OnChangeExp();
  // The pass has a record of its own, which the SaveData that follows this call does not write.
  PlayerData::Manager().GamePassRoamingData.Save();
}

int EventLotteryController::DoSpin(bool showPopup, int numberIndexForce) const {
  // A forced index skips the random draw but not the ticket check. 0 is a valid box, so only a
  // negative number means that nothing is forced.
  if (!PopupUtility::CanSpentCurrency(GetSpent(1), showPopup)) return -1;
  return numberIndexForce >= 0 ? numberIndexForce : BoxConfigs->GetRandomIndex();
}

ItemList EventLotteryController::SpinComplete(int indexBox, bool showPopup) const {
  // Checked again, because the ticket may have been spent since DoSpin. Without one, no draw is
  // counted and the list is empty.
  if (!PopupUtility::CanSpentCurrency(GetSpent(1), false)) return {};
  ++UserData().continuePoint;
  Utils::SettlePrice({GetSpent(1)}, ZQAnalyticsServiceSource::event_lottery_box);
  // The index has to be a box, never the -1 of DoSpin. The prize is cloned so that the table's own
  // item is not handed out.
  const ItemPtr prize = BoxConfigs->itemRates.at(indexBox).reward.GetBaseItem()->Clone();
  ItemList received = Utils::AddRewards(prize, ZQAnalyticsServiceSource::event_lottery_box, {.showPopup = showPopup});
  SaveData();
  return received;
}

Task<> EventLotteryController::DelaySave(int indexBox) const {
  co_await Delay(kSecondsBeforeSave, DestroyToken());
  // The event may have ended during the wait. The player then keeps the ticket, as it is only
  // taken in SpinComplete.
  if (!CanShowButtonInMainMenu()) co_return;
  SpinComplete(indexBox, true);
  Bus::Publish(ChangeCurrency{});
}

// With a milestone at 20 points, 19 draws are too few, and 20 are enough as long as it was not
// claimed before.
bool EventLotteryController::CanClaimContinous(int index) const {
  return UserData().continuePoint >= Config->GetContinous(index).point &&
         UserData().GetContinousClaimed(index).CanClaim();
}

void EventLotteryController::ClaimContinous(int index) const {
  // Checks for itself, so a call for a milestone that is not open gives nothing.
  if (!CanClaimContinous(index)) return;
  UserData().GetContinousClaimed(index).Claim();
  Utils::AddRewards(Utils::ConvertBaseItem(Config->GetContinous(index).rewards),
                    ZQAnalyticsServiceSource::event_lottery_continuos);
}

bool EventLotteryController::CanShowNotiContinous() const {
  for (int i = 0; i < std::ssize(Config->continous); ++i) {
    if (CanClaimContinous(i)) return true;
  }
  return false;
}

float EventLotteryController::GetAmountFull() const {
  std::vector<int> points;
  // The points are read from the table in its order, so the bar follows when milestones change.
  std::ranges::transform(Config->continous, std::back_inserter(points), &LotteryPassConfig::point);
  return Utils::GetAmountFullIgnoreFirst(static_cast<float>(UserData().continuePoint), points);
}
