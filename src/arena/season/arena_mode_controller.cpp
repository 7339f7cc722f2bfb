#include "arena/season/arena_mode_controller.h"

#include "app/game_data/game_data.h"
#include "config/core/config_utils.h"
#include "config/modes/arena_table.h"
#include "config/tables/game_config_table.h"
#include "domain/player/player_data.h"
#include "domain/records/currency_record.h"
#include "domain/records/ranked_records.h"
#include "domain/run/battle_data.h"
#include "platform/core/scope.h"
#include "server/arena/bot_profile_table.h"

ArenaModeController::ArenaModeController()
    : ExchangeShopController(std::make_shared<ArenaExchangeShopController>()),
      LeaderboardCache(std::make_shared<ArenaLeaderboardRef>()) {}

void ArenaModeController::Inject(Scope& scope) {
  ArenaService = scope.Resolve<IArenaServices>();
  gameData = scope.Resolve<GameData>();
  BattleData = scope.Resolve<::BattleData>();
  ExchangeShopController->Inject(scope);
  LeaderboardCache->Inject(scope);
}

void ArenaModeController::Inject() {}

Task<bool> ArenaModeController::TryInitialize(CancelToken cancellation) { co_return false; }
Task<bool> ArenaModeController::TryInitUserModels() { co_return false; }
Task<ArenaModeController::SeasonConfig> ArenaModeController::GetArenaSeasonConfig(CancelToken cancellation) {
  co_return std::nullopt;
}
Task<> ArenaModeController::CalculateSeason() { co_return; }
Task<> ArenaModeController::FetchTime() { co_return; }
Task<> ArenaModeController::CheckNewDay() { co_return; }
bool ArenaModeController::CanShowNoti() const { return false; }
ItemPtr ArenaModeController::GetCostPlay() const {
  return ConfigUtils::GetDatabase<GameConfigScriptableObject>()->GetGameModeCost(GameMode::ArenaPvP);
}
void ArenaModeController::SaveRoamingData() const { PlayerData::Manager().ArenaRoammingData.Save(); }

Task<ArenaModeController::Board> ArenaModeController::FetchDataFromServer() { co_return nullptr; }
Task<ArenaModeController::Board> ArenaModeController::RequestRank(int topN) { co_return nullptr; }
std::vector<ArenaBotModels> ArenaModeController::CreateBotList(RankTier tier) const { return {}; }
std::optional<UserModels> ArenaModeController::GetBot(RankTier tier, int id) const { return std::nullopt; }
std::optional<ArenaLeaderboardScoreModel> ArenaModeController::GetUserScoreModels(const ScoreBoard& leaderboard) const {
  return std::nullopt;
}
LeaderboardData ArenaModeController::UpdateLeaderboardScore(const BoardReply& data) const { return {}; }
int ArenaModeController::GetPredicateRankUserData() const { return ScoreBoard::kUnranked; }
int64_t ArenaModeController::GetTimeRefreshLeaderboard() const { return 0; }
bool ArenaModeController::IsTimeRefreshLeaderboard() const { return false; }
void ArenaModeController::SetTimeRefreshLeaderboard() const {}

void ArenaModeController::StartBattle(UserModels userChosen, int opponentSlot) {}
Task<bool> ArenaModeController::EndBattle(const ArenaBattleConfiguration& battleConfig) { return Completed(false); }
Task<std::vector<ArenaRecordData>> ArenaModeController::GetRecordData() { co_return {}; }
void ArenaModeController::OpenCharacterInfo(ArenaRecordData recordData) {}
void ArenaModeController::AnalyticsStartRoom(int type) {}
void ArenaModeController::AnalyticsEndRoom(int result, Ref<Hero> player) {}
void ArenaModeController::AnalyticsRankRoom(int rank, int elo) {}

void ArenaModeController::CheckRewardToday() {}
Task<> ArenaModeController::CalculateLastSeasonReward(int64_t seasonId) { co_return; }
ItemList ArenaModeController::GetRewardModelsRank(RankServerUserTopNData& model, int64_t season) { return {}; }
bool ArenaModeController::CanRewardsModelsRank(const std::optional<RankServerUserTopNData>& model,
                                               int64_t season) const {
  return model && !model->IsClaimed;
}
std::pair<std::string, ItemList> ArenaModeController::TryGetRewards(int rank) const { return {}; }

void ArenaModeController::CallbackEarnBaseItem(const BaseItem& item, const std::string& source) {}
void ArenaModeController::AddItemToGiftcode(const BaseItem& item) {}
Task<> ArenaModeController::StartCheckItemGiftCode() { co_return; }

CurrencyRoammingData& ArenaModeController::CurrenciesUser() const {
  return *PlayerData::Manager().CurrencyRoammingData;
}
ArenaRoammingData& ArenaModeController::ArenaUser() const { return *PlayerData::Manager().ArenaRoammingData; }
UserModelsServices::ArenaRecord ArenaModeController::UserServerData() const {
  return gameData->Users ? gameData->Users->ArenaData : nullptr;
}
