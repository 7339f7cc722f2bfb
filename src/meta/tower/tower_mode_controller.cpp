/*
 * Answers for the tower's menus and battles from three sources: the player's saved record, the
 * config table and the ladder's server. It keeps no progress of its own, so a call reads the
 * record and the table anew, and many answers start from the current world's id. `Inject` has to
 * run before anything that touches the ladder. Passing a floor or a world and marking a milestone
 * change the record in memory only, so the caller ends such a series with `SaveData`, while a lost
 * world is saved at once.
 */
#include "meta/tower/tower_mode_controller.h"

#include <algorithm>
#include <set>

#include "config/core/config_utils.h"
#include "config/modes/tower_table.h"
#include "config/setup/game_setup.h"
#include "config/tables/game_config_table.h"
#include "domain/player/player_data.h"
#include "domain/records/account_record.h"
#include "domain/records/currency_record.h"
#include "domain/records/periods_record.h"
#include "domain/records/tower_record.h"
#include "domain/rewards/reward_lists.h"
#include "domain/rewards/rewards.h"
#include "platform/core/scope.h"
#include "platform/math/random.h"
#include "server/auth/auto_ban.h"
#include "server/boards/leaderboard_services.h"
#include "server/sync/user_models_services.h"
#include "services/analytics/analytics_service.h"
#include "services/analytics/analytics_sources.h"
#include "ui/framework/overlays/while_loading.h"
#include "ui/framework/popup_utility.h"

namespace {

// The wallet finds the tower's tickets by item type and this id together, so reading and refilling
// have to use the same one.
constexpr int kTicketId = static_cast<int>(TicketType::Tower);

const TowerScriptableObject& Table() { return *ConfigUtils::GetDatabase<TowerScriptableObject>(); }

CurrencyRoammingData& Wallet() { return *PlayerData::Manager().CurrencyRoammingData; }

// Takes the rows of both reward tables. An id without a row gives an empty list instead of a
// failure.
ItemList RewardsOf(const auto* row) { return row ? Utils::ConvertBaseItem(row->rewards) : ItemList(); }

}  // namespace

void TowerModeController::Inject(Scope& scope) {
  _leaderboardService = scope.Resolve<ILeaderboardServices<TowerLeaderboardScoreModel>>();
  users = scope.Resolve<UserModelsServices>();
}

TowerUserData& TowerModeController::Climb() { return PlayerData::Manager().TowerRoammingData->TowerData; }

void TowerModeController::Initialize() {
  TowerRoammingData& tower = *PlayerData::Manager().TowerRoammingData;
  // Stops a second call on the same day, which would otherwise replace tickets that were already
  // spent.
  if (!Periods::BeginsTickets(TicketType::Tower, tower.timeRefreshDay, tower.ticketsOfDay)) return;
  // Has to be read before the refill, which overwrites the count. With 1 ticket held, 2 are
  // missing: the day's count rises by 2 and the wallet goes to 3. With 5 held the result is -2,
  // and all 5 stay.
  const int64_t missing = TicketFreePerDay - GetUserCurrencyQuantity();
  if (missing < 0) return;
  tower.ticketsOfDay += missing;
  RefillTicket();
}

int64_t TowerModeController::GetUserCurrencyQuantity() const {
  return Wallet().GetQuantityCurrency(ItemType::Ticket, kTicketId);
}

// Sets the count instead of adding to it, so a larger stock would shrink to the free tickets.
// `Initialize` rules that out before it calls this.
void TowerModeController::RefillTicket() const {
  Wallet().SetCurrency(ItemType::Ticket, TicketFreePerDay, kTicketId);
  Wallet().SaveRoammingData();
}

ItemPtr TowerModeController::GetCurrencyCost() const {
  return ConfigUtils::GetDatabase<GameConfigScriptableObject>()->GetGameModeCost(GameMode::Tower);
}

void TowerModeController::SaveData() const { PlayerData::Manager().TowerRoammingData.Save(); }

void TowerModeController::PassFloor(int worldId, int roomId) const { Climb().PassFloor(worldId, roomId); }

// A cleared world raises the score, so the mark that it has been sent is taken back. `UpdateScore`
// sets it again once the server has answered with a board.
void TowerModeController::PassWorld(int worldId) const {
  Climb().PassWorld(worldId);
  PlayerData::Manager().TowerRoammingData->isFirstUpdateScore = false;
}

void TowerModeController::LoseWorld(int worldId) const {
  Climb().LoseWorld(worldId);
  SaveData();
}

TowerWorldUserData& TowerModeController::GetCurrentWorld() const { return Climb().GetCurrentWorld(); }

int TowerModeController::GetCurrentWorldId() const { return GetCurrentWorld().WorldId; }

TowerWorldUserData& TowerModeController::GetUserWorldData(int worldId) const { return Climb().GetWorld(worldId); }

int TowerModeController::GetCurrentFloorPass() const { return Climb().CurrentFloorPass; }

int TowerModeController::GetTotalFloorPass() const { return Climb().TotalFloorPass; }

const std::vector<RemoteRoomLayoutConfigIdentify>& TowerModeController::GetCurrentFloors() const {
  return Table().GetCampaignData(GetCurrentWorldId()).rooms;
}

// More than a query: the answer is also stored in the record, without saving. With 8 worlds in the
// table and a limit of 5 it turns true at world 5; with a limit of 20 the table's size decides, at
// world 8.
bool TowerModeController::IsPassWorldLimit(int worldLimited) const {
  const int world = GetCurrentWorldId();
  return Climb().IsPassWorldLimit = world >= std::ssize(Table().TowerWorlds) || world >= worldLimited;
}

const WorldMapBuffConfig* TowerModeController::GetAllWorldChallenged() const {
  return Table().GetBuffConfig(GetCurrentWorldId());
}

std::vector<std::string> TowerModeController::GetEnemyIds(int capacity) const {
  const std::vector<std::string>* pools = Table().GetEnemyShowConfig(GetCurrentWorldId());
  if (!pools) return {};
  // A set, because pools may share an enemy, which must count once.
  std::set<std::string> known;
  for (const std::string& pool : *pools) {
    const std::vector<std::string>& enemies = Table().GetEnemyPool(pool).enemies;
    known.insert(enemies.begin(), enemies.end());
  }
  // With a capacity of 5, three pools and 8 different enemies, 3 are shown. The number of
  // different enemies has to be among the bounds: if the three pools shared just 2, the loop below
  // would look for a third without end.
  const int count = std::min({capacity, static_cast<int>(pools->size()), static_cast<int>(known.size())});

  std::vector<std::string> shown;
  while (std::ssize(shown) < count) {
    // Draws a pool first and then an enemy from it, and draws again on a duplicate. One pool may
    // therefore supply several of the enemies shown.
    const std::string& enemy = Random::Pick(Table().GetEnemyPool(Random::Pick(*pools)).enemies);
    if (std::ranges::count(shown, enemy) == 0) shown.push_back(enemy);
  }
  return shown;
}

const std::map<int, float>& TowerModeController::GetEnemyPostureScale() const { return Table().GetEnemyScaleConfig(); }

const TowerChestRewardsConfig* TowerModeController::GetTargetChestMilestone() const {
  // Counts the floors of whole worlds; those passed in an unfinished climb do not bring a chest
  // nearer. With ten floors to a world, world 2 gives 20: an unclaimed chest at 20 is the target,
  // and once it is claimed, the one at 30.
  const int floors = GetCurrentWorldId() * TowerUserData::TOTAL_FLOOR_PER_WORLD;
  for (const TowerChestRewardsConfig& chest : Table().ChestRewardConfig) {
    if (chest.milestoneId > floors || !HasClaimedMilestoneReward(chest.milestoneId)) return &chest;
  }
  return nullptr;
}

// Takes the first match in table order, so the rows have to ascend. With milestones 10, 20 and 30,
// floor 10 gives 20, and floor 30 gives 0.
int TowerModeController::GetCurrentMilestoneID(int currentFloorId) const {
  const auto& chests = Table().ChestRewardConfig;
  const auto next = std::ranges::find_if(chests, [=](const auto& chest) { return chest.milestoneId > currentFloorId; });
  return next == chests.end() ? 0 : next->milestoneId;
}

std::vector<int> TowerModeController::GetMilestonesPass(int curMilestoneID) const {
  std::vector<int> passed;
  for (const TowerChestRewardsConfig& chest : Table().ChestRewardConfig) {
    if (chest.milestoneId < curMilestoneID) passed.push_back(chest.milestoneId);
  }
  return passed;
}

// Drops the claimed ones from those passed, so what remains is still to be claimed. With
// milestones 10, 20 and 30, a current one of 30 and 10 claimed, the result is 20 alone.
std::vector<int> TowerModeController::GetMilestoneIdClaimed(int currentMilestoneId) const {
  std::vector<int> unclaimed = GetMilestonesPass(currentMilestoneId);
  std::erase_if(unclaimed, [this](int id) { return HasClaimedMilestoneReward(id); });
  return unclaimed;
}

bool TowerModeController::HasClaimedMilestoneReward(int id) const { return Climb().HasClaimMilestoneReward(id); }

void TowerModeController::MarkMilestone(int id) const { Climb().MarkMilestone(id); }

ItemList TowerModeController::GetMilestoneReward(int id) const {
  return RewardsOf(FindRow(Table().ChestRewardConfig, &TowerChestRewardsConfig::milestoneId, id));
}

bool TowerModeController::HasClaimedWorldReward(int worldId) const { return GetUserWorldData(worldId).HasClaimReward; }

ItemList TowerModeController::GetWorldReward(int worldId) const {
  return RewardsOf(FindRow(Table().RewardConfig, &TowerRewardConfig::worldId, worldId));
}

// Neither checks nor records that a reward was claimed; for a chest, the caller marks the
// milestone and saves.
void TowerModeController::ClaimReward(const ItemList& rewardItems) const {
  Utils::AddRewards(rewardItems, ZQAnalyticsServiceSource::tower_event);
}

// The connection is tested last, so nothing asks for it while one of the servers is switched off.
bool TowerModeController::HasLadder() const {
  const GameSetup& setup = *GameSetup::Instance();
  return setup.TowerServerEnable && setup.UserServerEnable && PopupUtility::ConnectInternet(false, true);
}

// The order of the checks decides which code comes back: an operator gets `kOperator` even without
// a ladder, and a player without a cleared world sends no request at all.
Task<int> TowerModeController::UpdateScore() {
  if (users->IsAdmin()) co_return kOperator;
  if (!HasLadder()) co_return kNotSent;
  const int world = GetCurrentWorldId();
  if (world == 0) co_return kUnranked;

  const int uid = users->UID();
  TowerLeaderboardScoreModel score;
  score.UserId = PlayerData::Manager().AccountRoamingData->userId;
  score.UID = uid;
  score.Score = world;
  const ResponsePtr reply = co_await _leaderboardService->InsertScoreAsync(score);
  // Looked for before the reply is read as a board. A ban leaves the mark of a sent score as it
  // was.
  if (ResponseExtensions::IsBanCommand(reply)) {
    AutoBan::ForceBanFromServer();
    co_return kBanned;
  }
  const auto board = ResponseExtensions::GetData<LeaderboardModels<TowerLeaderboardScoreModel>>(reply);
  if (!board) co_return kNotSent;
  // Writes the record only when the mark changes, so sending the same score again costs no further
  // save.
  if (auto& record = PlayerData::Manager().TowerRoammingData; !record->isFirstUpdateScore) {
    record->isFirstUpdateScore = true;
    record.Save();
  }
  // The place is searched in the board that came back. A player who is not in it counts as
  // unranked, although the server has answered.
  const auto own = board->EntryOf(uid);
  co_return own ? own->Rank : kUnranked;
}

bool TowerModeController::IsMissingFrom(const LeaderboardModels<TowerLeaderboardScoreModel>& ladder) const {
  const int world = GetCurrentWorldId();
  if (const auto own = ladder.EntryOf(users->UID())) return own->Score < world;
  // A board with room takes any score above 0, a full one just a score above its smallest. If that
  // is 5, world 5 does not belong on it and world 6 does.
  return world > (std::ssize(ladder.Members) < ladder.Max ? 0 : ladder.SmallestScore);
}

// Takes the id by value, since the coroutine still needs it after waiting, when a caller's string
// may be gone.
Task<> TowerModeController::UploadScore(std::string runId) {
  if (!GameSetup::Instance()->TowerServerEnable || !PopupUtility::ConnectInternet(true, true)) co_return;
  users->RequestUpdate(true);
  // A failed request ends here as a warning, because the climb is over and its result does not
  // depend on the ladder.
  try {
    const int rank = co_await WhileLoading(UpdateScore());
    // The other codes below 1 are reported in place of a rank too; a ban alone is left out.
    if (rank != kBanned) ZQAnalyticsService::rank_battle_end(EnumSnakeName(GameMode::Tower), runId, rank, 0, 0);
  } catch (const std::exception& error) {
    Log::Warning("The tower's ladder did not take the score: {}", error.what());
  }
}

Task<std::shared_ptr<TowerModeController::Board>> TowerModeController::RequestRank(int topN) {
  if (!HasLadder()) co_return nullptr;
  const ResponsePtr reply = co_await _leaderboardService->GetRanksAsync(topN, 0, 0, RankTier::Silver);
  const auto page = reply && reply->IsSuccess ? ResponseExtensions::GetData<Board>(reply) : nullptr;
  if (page) page->Leaderboard.SortMembers();
  co_return page;
}

Task<std::optional<TowerLeaderboardScoreModel>> TowerModeController::RequestMyRank() {
  if (!HasLadder()) co_return std::nullopt;
  const ResponsePtr reply = co_await _leaderboardService->GetUserRankAsync(users->UID(), 0, 0, RankTier::Silver);
  const auto place = ResponseExtensions::GetData<RankModelsResponse<TowerLeaderboardScoreModel>>(reply);
  if (!place) co_return std::nullopt;
  // The reply carries the rank beside the score, so it is copied in for callers, who receive the
  // score alone.
  place->Value.Rank = place->Rank;
  co_return place->Value;
}
