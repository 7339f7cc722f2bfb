// The controller's rewards, and the way of earned tickets and coins to the server.

#include "arena/season/arena_mode_controller.h"
#include "arena/season/arena_reply.h"
#include "config/modes/arena_table.h"
#include "domain/messages/economy_messages.h"
#include "domain/player/player_data.h"
#include "domain/records/ranked_records.h"
#include "domain/rewards/reward_lists.h"
#include "domain/rewards/rewards.h"
#include "domain/time/time_manager.h"
#include "meta/game_data/game_data.h"
#include "platform/core/bus.h"
#include "platform/core/log.h"
#include "platform/core/wait.h"
#include "services/analytics/analytics_service.h"
#include "services/analytics/analytics_sources.h"
#include "ui/framework/popup_utility.h"

namespace {

constexpr int kTries = 3;
constexpr float kSecondsBetweenTries = 5;

bool IsCoin(const BaseItem& item) { return item.ItemType == ItemType::ExchangeShop && item.DbKey == 0; }

bool IsTicket(const BaseItem& item) {
  return item.ItemType == ItemType::Ticket && item.DbKey == static_cast<int>(TicketType::Arena);
}

}  // namespace

void ArenaModeController::CheckRewardToday() {
  ArenaSeasonUserData& season = ArenaUser().UserData;
  if (TimeManager::Instance().NowInSeconds() < season.TimeRefreshRewardToday) return;
  const auto record = UserServerData();
  const RankServerUserData* seat = record ? record->GetUserRankData() : nullptr;
  const bool isDue = season.TimeRefreshRewardToday > 0 && season.IsPlayBattleToday && seat && record->IsPlayed;
  // Without the board there is no telling the place. The reward waits for it.
  if (isDue && !LeaderboardCache->Leaderboard) return;
  season.TimeRefreshRewardToday = TimeManager::Instance().EndTimeOfDaySeconds();
  season.IsPlayBattleToday = false;
  if (isDue && ArenaConfig->GetRankDailyRewards(seat->Rank)) {
    const RankSeasonRewards& row = ArenaConfig->GetRankDailyRewards(seat->Rank, GetPredicateRankUserData() + 1);
    Utils::AddRewards(Utils::ConvertBaseItem(row.rewards), ZQAnalyticsServiceSource::arena_reward_daily);
  }
  SaveRoamingData();
}

Task<> ArenaModeController::CalculateLastSeasonReward() {
  if (IsAdmin() || !PopupUtility::ConnectInternet(false, true)) co_return;
  try {
    const auto users = gameData->Users;
    const auto before = UserServerData();
    if ((before ? before->SeasonId() : -1) != _seasonConfig->CalculateArenaSeasonCurrent()) {
      co_await users->CheckAndResetRankArenaUserDataFromServer(true);
      SaveRoamingData();
      _seasonConfig->Refresh();
    }
    const auto record = UserServerData();
    if (!record || !record->UserRank) co_return;
    RankServerUser& standing = *record->UserRank;
    const RankServerUser unclaimed = standing;
    auto& owed = CanRewardsModelsRank(standing.OldRank) ? standing.OldRank : standing.OldRank_Skip;
    if (!CanRewardsModelsRank(owed)) co_return;
    const ItemList rewards = GetRewardModelsRank(*owed);
    if (!owed->IsClaimed) co_return;
    const RankServerUserTopNData place = *owed;
    standing.OldRank_Skip.reset();
    if (!co_await users->UpdateArenaUserData(false)) {
      standing = unclaimed;
    } else {
      PaySeason(Utils::CombineBaseItem(rewards), place);
    }
  } catch (const std::exception& error) {
    Log::Error("{}", error.what());
  }
}

void ArenaModeController::PaySeason(const ItemList& rewards, const RankServerUserTopNData& place) {
  ItemList received =
      Utils::AddRewards(rewards, ZQAnalyticsServiceSource::arena_rewardsLastSeason, {.showPopup = false});
  if (std::exchange(ArenaUser().UserData.OwesLastDay, false) && ArenaConfig->GetRankDailyRewards(place.Rank)) {
    const RankSeasonRewards& day = ArenaConfig->GetRankDailyRewards(place.Rank, place.TopN + 1);
    std::ranges::move(Utils::AddRewards(Utils::ConvertBaseItem(day.rewards),
                                        ZQAnalyticsServiceSource::arena_reward_daily, {.showPopup = false}),
                      std::back_inserter(received));
    SaveRoamingData();
  }
  if (!received.empty()) PopupUtility::ShowPopupReward(Utils::CombineBaseItem(received));
}

ItemList ArenaModeController::GetRewardModelsRank(RankServerUserTopNData& model) const {
  if (!ArenaConfig->GetRankSeasonRewards(model.Rank)) return {};
  const int position = model.TopN + 1;
  ZQAnalyticsService::get_reward_model_rank(EnumSnakeName(GameMode::ArenaPvP), position, static_cast<int>(model.Rank));
  model.IsClaimed = true;
  return Utils::ConvertBaseItem(ArenaConfig->GetRankSeasonRewards(model.Rank, position).rewards);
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
  if (IsCoin(item) || (IsTicket(item) && source == ZQAnalyticsService::GiftCode)) AddItemToGiftcode(item);
}

void ArenaModeController::AddItemToGiftcode(const BaseItem& item) {
  itemFromGiftcode.push_back(item);
  if (isFinishLastGiftcode) StartCheckItemGiftCode().Forget();
}

Task<> ArenaModeController::StartCheckItemGiftCode() {
  const CancelToken token = cts.Renew();
  while (!itemFromGiftcode.empty()) {
    isFinishLastGiftcode = false;
    if (IsAdmin()) co_return;
    const BaseItem item = itemFromGiftcode.front();
    itemFromGiftcode.pop_front();
    for (int tries = 1; !co_await SendToServer(item, token) && tries < kTries; ++tries) {
      co_await DelayReal(kSecondsBetweenTries, token);
    }
    isFinishLastGiftcode = true;
    co_await NextFrame(token);
  }
}

Task<bool> ArenaModeController::SendToServer(BaseItem item, CancelToken token) {
  try {
    if (!IsConnected()) co_await TryInitialize(token);
  } catch (const std::exception&) {
    Log::Exception("Connecting to the arena");
  }
  const auto record = UserServerData();
  if (!record) co_return false;
  const int quantity = static_cast<int>(item.Quantity);
  const ResponsePtr reply =
      co_await ArenaReply(IsCoin(item) ? ArenaService->AddExchangeShopCoin({record->UID, quantity})
                                       : ArenaService->AddTicket({record->UID, quantity}))
          .WithCancellation(token);
  if (ResponseExtensions::IsBanCommand(reply)) co_return true;
  const auto latest = ResponseExtensions::GetData<ArenaUserServerData>(reply);
  if (!latest) {
    Log::Warning("The arena's server did not take {} earned {}", quantity, item.ItemType);
    co_return false;
  }
  gameData->Users->ArenaData = latest;
  gameData->Users->UpdateArenaUserDataLocal(*latest);
  co_return true;
}
