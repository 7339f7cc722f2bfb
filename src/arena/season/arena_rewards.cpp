// The controller's rewards, and the way of earned tickets and coins to the server.

#include "arena/season/arena_mode_controller.h"
#include "config/core/config_utils.h"
#include "config/modes/arena_table.h"
#include "domain/player/player_data.h"
#include "domain/records/periods_record.h"
#include "domain/records/ranked_records.h"
#include "domain/rewards/reward_lists.h"
#include "domain/rewards/rewards.h"
#include "domain/time/time_manager.h"
#include "meta/claims/server_claims.h"
#include "platform/core/log.h"
#include "services/analytics/analytics_service.h"
#include "services/analytics/analytics_sources.h"
#include "ui/framework/popup_utility.h"

namespace {

// Under the end of each day: whether the player has fought then and waits for the reward, and that it has been paid.
constexpr const char* kBattles = "arena battles";
constexpr const char* kPaidDay = "arena day";

bool IsCoin(const BaseItem& item) { return item.ItemType == ItemType::ExchangeShop && item.DbKey == 0; }

bool IsTicket(const BaseItem& item) {
  return item.ItemType == ItemType::Ticket && item.DbKey == static_cast<int>(TicketType::Arena);
}

void ShowRewards(const ItemList& received) {
  if (!received.empty()) PopupUtility::ShowPopupReward(Utils::CombineBaseItem(received));
}

}  // namespace

void ArenaModeController::CheckRewardToday() { ShowRewards(PayDays()); }

void ArenaModeController::NoteBattle(int64_t dayEnd) {
  ArenaSeasonUserData& own = ArenaUser().UserData;
  Periods::Begins(kBattles, own.TimeRefreshRewardToday, dayEnd, own.IsPlayBattleToday);
  // PayDays leaves an empty array under kPaidDay, which is not null, so a battle noted after the
  // payment for that day leaves the flag false.
  own.IsPlayBattleToday = Periods::Left(kPaidDay, dayEnd).IsNull();  // None is paid for twice.
  SaveRoamingData();
}

// Adds the rewards of each day that is over, was fought on and has a place with a daily row, and
// returns them for the caller to show. A day that fails one of these tests stays under kBattles,
// so a later call can still pay it, for example once the leaderboard has loaded.
ItemList ArenaModeController::PayDays() {
  ArenaSeasonUserData& own = ArenaUser().UserData;
  const int64_t today = TimeManager::Instance().EndTimeOfDaySeconds();
  if (Periods::Begins(kBattles, own.TimeRefreshRewardToday, today, own.IsPlayBattleToday)) {
    own.IsPlayBattleToday = false;
  }
  SaveRoamingData();
  ItemList received;
  for (const int64_t day : Periods::Numbers(kBattles)) {
    bool isDue = false;
    const bool isOver = day < TimeManager::Instance().NowInSeconds();
    if (!isOver || !Periods::Read(kBattles, Periods::Left(kBattles, day), isDue) || !isDue) continue;
    const auto place = PlaceFor(day);
    if (!place || !ArenaConfig->GetRankDailyRewards(place->Rank)) continue;
    // The day is struck out and marked as paid before the rewards are added, so a further pass
    // does not find it due again.
    Periods::Forget(kBattles, day);
    Periods::Leave(kPaidDay, day, Json::Array());
    // TopN counts from 0 and the table from 1: the best seat, TopN 0, looks up place 1.
    const RankSeasonRewards& row = ArenaConfig->GetRankDailyRewards(place->Rank, place->TopN + 1);
    std::ranges::move(Utils::AddRewards(Utils::ConvertBaseItem(row.rewards),
                                        ZQAnalyticsServiceSource::arena_reward_daily, {.showPopup = false}),
                      std::back_inserter(received));
  }
  return received;
}

// With a record of season 12, a day in season 11 is paid by the old rank kept in the record, and a
// day in season 12 by the present seat. The latter needs a battle in the season and a loaded
// leaderboard, without which there is no place yet.
std::optional<RankServerUserTopNData> ArenaModeController::PlaceFor(int64_t day) const {
  const auto record = UserServerData();
  const RankServerUserData* seat = record ? record->GetUserRankData() : nullptr;
  if (!seat || !_seasonConfig) return std::nullopt;
  if (_seasonConfig->SeasonAt(day) < record->SeasonId()) return record->UserRank->OldRank;
  if (!record->IsPlayed || !LeaderboardCache->Leaderboard) return std::nullopt;
  return RankServerUserTopNData{*seat, GetPredicateRankUserData()};
}

Task<> ArenaModeController::CalculateLastSeasonReward() {
  if (IsAdmin() || !PopupUtility::ConnectInternet(false, true)) co_return;
  try {
    const auto before = UserServerData();
    // Without a record the season counts as -1, so that a missing record differs from a running
    // season and is fetched too.
    if ((before ? before->SeasonId() : -1) != _seasonConfig->CalculateArenaSeasonCurrent()) {
      co_await users->CheckAndResetRankArenaUserDataFromServer(true);
      SaveRoamingData();
      _seasonConfig->Refresh();
    }
    const auto record = UserServerData();
    if (!record || !record->UserRank) co_return;
    // A claim still waiting for its answer is sent again before a new one is made; the place owed
    // now is left to a later call.
    if (claims->IsWaiting(kSeasonClaim)) {
      co_await claims->AskAgain();
      co_return;
    }
    // The place is taken from a copy, so the live record still owes it if the request fails or is
    // refused.
    ArenaUserServerData claimed = *record;
    const auto place = claimed.UserRank->TakeOwed();
    if (!place || !ArenaConfig->GetRankSeasonRewards(place->Rank)) co_return;
    const ResponsePtr answer =
        co_await claims->Make(kSeasonClaim, Json::Object({{"record", ToJson(claimed)}, {"place", ToJson(*place)}}));
    if (answer && answer->IsRefused) co_await users->CheckAndResetRankArenaUserDataFromServer(true);
    // The record may have been fetched anew during the request.
    const auto latest = UserServerData();
    // If the record has moved to another season meanwhile, the claimed seat belongs to the old one
    // and must not overwrite the new.
    if (answer && answer->IsSuccess && latest && latest->SeasonId() == claimed.SeasonId()) {
      latest->UserRank = claimed.UserRank;
    }
  } catch (const std::exception& error) {
    Log::Error("{}", error.what());
  }
}

void ArenaModeController::PaySeason(const ItemList& rewards) {
  ItemList received =
      Utils::AddRewards(rewards, ZQAnalyticsServiceSource::arena_rewardsLastSeason, {.showPopup = false});
  std::ranges::move(PayDays(), std::back_inserter(received));
  ShowRewards(received);
}

ItemList ArenaModeController::GetRewardModelsRank(RankServerUserTopNData& model) const {
  // It may be paid before the arena has been opened.
  const auto table = ConfigUtils::GetDatabase<ArenaPvPConfig>();
  // Returning before IsClaimed is set leaves a rank without a row unclaimed.
  if (!table->GetRankSeasonRewards(model.Rank)) return {};
  const int position = model.TopN + 1;
  ZQAnalyticsService::get_reward_model_rank(EnumSnakeName(GameMode::ArenaPvP), position, static_cast<int>(model.Rank));
  model.IsClaimed = true;
  const ItemList rewards = Utils::ConvertBaseItem(table->GetRankSeasonRewards(model.Rank, position).rewards);
  // Where an earlier place was already paid, its row is taken off, so that the player receives the
  // remainder.
  if (!model.Paid) return rewards;
  const RankSeasonRewards& before = table->GetRankSeasonRewards(model.Paid->Rank, model.Paid->TopN + 1);
  return Utils::Without(rewards, Utils::ConvertBaseItem(before.rewards));
}

bool ArenaModeController::CanRewardsModelsRank(const std::optional<RankServerUserTopNData>& model) const {
  return model && !model->IsClaimed;
}

std::pair<std::string, ItemList> ArenaModeController::TryGetRewards(int rank) const {
  const auto [isFound, rewards] = RewardOption.RewardType == ERewardType::Today
                                      ? ArenaConfig->GetTodayRewards(RewardOption.RankTier, rank)
                                      : ArenaConfig->GetSeasonRewards(RewardOption.RankTier, rank);
  return {isFound ? "" : "Failed to get rewards for the specified rank.", rewards};
}

void ArenaModeController::CallbackEarnBaseItem(const BaseItem& item, const std::string& source) {
  if (item.Quantity < 1) return;
  // Coins are reported from any source, tickets only when they come from a gift code.
  if (IsCoin(item) || (IsTicket(item) && source == ZQAnalyticsService::GiftCode)) AddItemToGiftcode(item);
}

void ArenaModeController::AddItemToGiftcode(const BaseItem& item) {
  const int quantity = static_cast<int>(item.Quantity);
  if (IsAdmin()) return;
  // The task is not awaited, so the caller gets no word of a failure. StartCheckItemGiftCode asks
  // again for what is still waiting.
  claims
      ->Make(ArenaCredit::kClaim,
             ToJson(IsCoin(item) ? ArenaCredit{.coins = quantity} : ArenaCredit{.tickets = quantity}))
      .Forget();
}

Task<> ArenaModeController::StartCheckItemGiftCode() { return claims->AskAgain(); }
