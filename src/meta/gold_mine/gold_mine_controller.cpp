/*
 * Runs the gold mine outside its trips: which world is chosen, the day's tickets, and the sweep
 * that pays for the last cleared world without playing it. Progress, the day's counters and the ad
 * trips live in the gold mine's record, the tickets in the wallet, and only the chosen world is
 * kept here. Init must come first, since it sets the ticket price and the GameData that Sweep
 * uses.
 */
#include "meta/gold_mine/gold_mine_controller.h"

#include <algorithm>

#include "config/core/config_utils.h"
#include "config/core/localize_utils.h"
#include "config/modes/gold_mine_table.h"
#include "config/quests/quest_types.h"
#include "domain/player/player_data.h"
#include "domain/records/currency_record.h"
#include "domain/records/gold_mine_records.h"
#include "domain/records/periods_record.h"
#include "domain/rewards/reward_lists.h"
#include "domain/rewards/rewards.h"
#include "domain/time/time_manager.h"
#include "meta/game_data/game_data.h"
#include "meta/gold_mine/event_gold_mine_x2_controller.h"
#include "meta/quests/quest_manager.h"
#include "meta/shop/premium_card_runtimes.h"
#include "platform/math/random.h"
#include "services/analytics/analytics_sources.h"
#include "ui/framework/popup_utility.h"

namespace {

constexpr int kTicketId = static_cast<int>(TicketType::GoldMine);
constexpr int kTickets = 1;
constexpr int kTicketsWithCard = 3;

const GoldMineScriptableObject& Config() { return *ConfigUtils::GetDatabase<GoldMineScriptableObject>(); }

GoldMineRoammingData& UserData() { return *PlayerData::Manager().GoldMineRoammingData; }

}  // namespace

void GoldMineController::Init(Ref<GameData> gameData) {
  _gameData = std::move(gameData);
  SpentTicket = MakeItem(ItemType::Ticket, 1, kTicketId);
  // Worlds count from 0, so the number cleared is also the index of the next one. Of 10 worlds
  // with 3 cleared, world 3 is chosen; with all 10 cleared it is world 9, the last.
  WorldId = std::min(ClearedWorlds(), WorldCount() - 1);
}

int GoldMineController::WorldCount() const { return static_cast<int>(Config().TowerWorlds.size()); }

int GoldMineController::ClearedWorlds() const { return UserData().worldIdCanplay; }

void GoldMineController::Prev() {
  WorldId = std::max(0, WorldId - 1);
  OnRefresh();
}

void GoldMineController::Next() {
  WorldId = std::min(ClearedWorlds(), WorldId + 1);
  OnRefresh();
}

void GoldMineController::OnVictory() {
  // Winning a world again moves nothing on. With 3 cleared, a win in world 2 returns here and one
  // in world 3 makes it 4.
  if (WorldId < ClearedWorlds()) return;
  ++UserData().worldIdCanplay;
  WorldId = std::min(ClearedWorlds(), WorldCount() - 1);
  // Before the pay is stored, which must not outlive the world that it was won in.
  SaveData();
}

// The bundle is missing until the feature's Initialize has set it, which counts as no card.
bool GoldMineController::IsActiveCard() const { return SweepBundle && SweepBundle->IsActived(); }

int GoldMineController::TicketLimit() const { return IsActiveCard() ? kTicketsWithCard : kTickets; }

int64_t GoldMineController::Tickets() const {
  return PlayerData::Manager().CurrencyRoammingData->GetQuantityCurrency(ItemType::Ticket, kTicketId);
}

void GoldMineController::CheckAndRefreshNewDay() {
  // The day is not turned before the server's time is there.
  if (!PopupUtility::IsInitTimeServer(false)) return;
  GoldMineRoammingData& mine = UserData();
  if (!Periods::BeginsTickets(TicketType::GoldMine, mine.timeRefreshDay, mine.ticketsOfDay, mine.numberShowAds)) return;
  // Only the gap is filled: with a limit of 3 and 1 ticket left, 2 are added. Someone who holds 5
  // gets none and keeps them all.
  if (const int64_t missing = TicketLimit() - Tickets(); missing > 0) {
    mine.ticketsOfDay += missing;
    Utils::AddRewards(MakeItem(ItemType::Ticket, missing, kTicketId), ZQAnalyticsServiceSource::gold_mine_new_day,
                      {.showPopup = false});
  }
  // Opens the day's ad trip again, as CanShowAds looks for 0.
  mine.numberShowAds = 0;
}

void GoldMineController::Sweep() {
  // The price is checked first but taken only after the world has been checked, so a player who
  // has cleared none keeps the ticket.
  if (!PopupUtility::CanSpentCurrency(SpentTicket)) return;
  // The last cleared world is one below the count: 3 cleared gives index 2, and none gives -1.
  const int world = ClearedWorlds() - 1;
  if (world < 0) {
    return PopupUtility::ShowToastMessage(LocalizeUtils::GetLocalizeEvent("need_clear_world")).Forget();
  }
  if (!Utils::SpentRewards(SpentTicket, ZQAnalyticsServiceSource::gold_mine_sweep)) return;

  ItemList rewards;
  int64_t coins = 0;
  for (int room = 1; room <= GoldMineScriptableObject::kLastSweptRoom; ++room) {
    // A copy, because quantities are changed further down and the table's own item must stay as it
    // is.
    rewards.push_back(Config().GetGoldMineLuckyWheel(world, room)->GetRandom().reward.GetBaseItem()->Clone());
    const auto& layout = Config().GetTowerConfigRoom(world, room);
    // The upper end is left out of the draw, so 1 is added: for 10 to 20 coins the call is
    // Range(10, 21).
    coins += Random::Range(layout.coinMin, layout.coinMax + 1);
  }
  rewards.push_back(MakeItem(ItemType::Coin, coins));
  rewards = Utils::CombineBaseItem(rewards);
  // Doubles after everything has been combined, coins included, so 120 coins become 240.
  if (_gameData->EventGoldMineX2->CanShowButtonInMainMenu()) {
    for (const ItemPtr& reward : rewards) reward->Quantity *= 2;
  }
  Utils::AddRewards(rewards, ZQAnalyticsServiceSource::gold_mine);
  _gameData->questManager->Trigger(QuestType::PlayGoldMine, 1);
  OnRefresh();
  _gameData->EventGoldMineX2->PlayerModeGoldMine();
}

bool GoldMineController::CanShowAds() const { return UserData().numberShowAds == 0; }

void GoldMineController::ShowAds() { ++UserData().numberShowAds; }

void GoldMineController::SaveData() const { PlayerData::Manager().GoldMineRoammingData.Save(); }
