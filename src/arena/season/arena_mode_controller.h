#pragma once

#include <memory>
#include <optional>
#include <string>
#include <utility>
#include <vector>

#include "arena/season/arena_exchange_shop_controller.h"
#include "arena/season/arena_leaderboard_ref.h"
#include "config/core/base_item.h"
#include "server/sync/user_models_services.h"
#include "server/title/schedules.h"
#include "ui/framework/overlays/waiting_player.h"

class ArenaBattleConfiguration;
class ArenaPvPConfig;
class ArenaPvpBotProfileConfig;
class BattleData;
class GameConfigScriptableObject;
class Hero;
class IGameData;
struct ArenaRoammingData;
struct CurrencyRoammingData;
struct OpponentData;

/// The two kinds of the arena's rank rewards.
ENUM(ERewardType, Today, Season)

/// One of the player's battles, as the records popup lists it.
struct ArenaRecordData {
  int OpponentUid = 0;
  std::string OpponentName;
  int OpponentHeroId = 0;
  int Elo = 0;  // without its sign
  bool IsOpponentLose = false;
  UserModels Models;   // the opponent's profile
  int BattleType = 0;  // 0 when the player attacked, 1 when he defended
};

/// The arena between the battles: its seasons and days, the leaderboard with its bots, the start and the report of a
/// battle, and the rewards. The back end decides about tickets, points and coins, and the wallet follows it.
class ArenaModeController : public Object {
 public:
  static constexpr const char* kSeasonClaim = "arena_season";
  static constexpr const char* kBattleClaim = "arena_battle";
  static constexpr const char* kReportClaim = "arena_report";

  using SeasonConfig = std::optional<BaseEventSeasonConfigServer>;
  using ScoreBoard = LeaderboardModels<ArenaLeaderboardScoreModel>;
  using BoardReply = GetLeaderboardResponseModels<ArenaLeaderboardScoreModel>;
  /// The cached board, or null when there is none to be had.
  using Board = std::shared_ptr<ArenaLeaderboardRef>;

  struct RewardOptions {
    ERewardType RewardType = ERewardType::Today;
    ::RankTier RankTier = RankTier::Silver;
  };

  ArenaModeController();

  void Inject(Scope& scope) override;
  /// To be called after the other `Inject`: follows what the player earns.
  void Inject();
  /// Loads the tables, the seasons and the player's record. Everything below needs it to have succeeded.
  Task<bool> TryInitialize(CancelToken cancellation);
  Task<bool> TryInitUserModels();

  // The seasons and days.
  Task<SeasonConfig> GetArenaSeasonConfig(CancelToken cancellation);
  /// Brings the player's records into the present season, and pays what the last one owes.
  Task<> CalculateSeason();
  /// Fetches the player's record anew. False if it did not come, and then the one at hand stays.
  Task<bool> RefetchRecord();
  Task<> FetchTime();
  Task<> CheckNewDay();
  bool CanShowNoti() const;
  ItemPtr GetCostPlay() const;
  void SaveRoamingData() const;

  // The leaderboard.
  /// The season first, then the board with the profiles of everyone on it.
  Task<Board> FetchDataFromServer();
  Task<Board> RequestRank(int topN);
  /// Twenty of a tier's bots with their points, for the server to choose from.
  std::vector<ArenaBotModels> CreateBotList(RankTier tier) const;
  /// A bot's profile, or nothing when the tier has no such bot.
  std::optional<UserModels> GetBot(RankTier tier, int id) const;
  /// The player's own entry, with its rank.
  std::optional<ArenaLeaderboardScoreModel> GetUserScoreModels(const ScoreBoard& leaderboard) const;
  LeaderboardData UpdateLeaderboardScore(const BoardReply& data) const;
  /// The player's place on the cached board, from 0.
  int GetPredicateRankUserData() const;
  /// Seconds until the board may be fetched again. At that moment it starts the next period.
  int64_t GetTimeRefreshLeaderboard() const;
  bool IsTimeRefreshLeaderboard() const;
  void SetTimeRefreshLeaderboard() const;

  // The battle.
  /// Pays the ticket and loads the arena. Does nothing while the player still waits for an earlier start. A battle
  /// that was paid after they had given it up is the next one.
  void StartBattle(UserModels userChosen, int opponentSlot);
  /// Once the arena has loaded. Until then a game that is closed loses nothing.
  void UsePaidBattle();
  /// Reports a battle. False when the server refuses it, which the player has been told, and then no points move. Those
  /// of a report without an answer yet move once it has one.
  Task<bool> EndBattle(const ArenaBattleConfiguration& battleConfig);
  /// The server's answer to that, which may come in a later session: the record, or null if the report was refused.
  void TakeReport(const UserModelsServices::ArenaRecord& record, int64_t dayEnd);
  /// Newest first.
  Task<std::vector<ArenaRecordData>> GetRecordData();
  void OpenCharacterInfo(ArenaRecordData recordData);
  void AnalyticsStartRoom();
  void AnalyticsEndRoom(int result, Ref<Hero> player);
  void AnalyticsRankRoom(int rank, int elo);

  // The rewards.
  /// Pays for each day on which the player has fought, once that day is over.
  void CheckRewardToday();
  Task<> CalculateLastSeasonReward();
  /// For a season that is over, and for its last day if that is due.
  void PaySeason(const ItemList& rewards);
  /// Marks a finished season as claimed, and gives what it earned. It stays unclaimed if its tier has no rewards.
  ItemList GetRewardModelsRank(RankServerUserTopNData& model) const;
  bool CanRewardsModelsRank(const std::optional<RankServerUserTopNData>& model) const;
  /// What a place from 1 wins in the list that `RewardOption` names, behind an error message or an empty text.
  std::pair<std::string, ItemList> TryGetRewards(int rank) const;

  // What the player earned elsewhere, on its way to the server's record.
  void CallbackEarnBaseItem(const BaseItem& item, const std::string& source);
  void AddItemToGiftcode(const BaseItem& item);
  /// Sends what an earlier session has left.
  Task<> StartCheckItemGiftCode();

  // The server moves the bots, and lets testers report battles that never began.
  void RefreshBot() {}
  void CheatToStartBattle() {}

  CurrencyRoammingData& CurrenciesUser() const;
  ArenaRoammingData& ArenaUser() const;
  /// Null until it has been fetched.
  UserModelsServices::ArenaRecord UserServerData() const;
  SeasonConfig& ConfigData() { return _seasonConfig; }
  const SeasonConfig& ConfigData() const { return _seasonConfig; }
  bool IsConnected() const { return UserServerData() != nullptr; }

  std::shared_ptr<ArenaExchangeShopController> ExchangeShopController;
  Board LeaderboardCache;
  Ref<ArenaPvPConfig> ArenaConfig;
  Ref<ArenaPvpBotProfileConfig> ArenaBotProfile;
  // Of the battle that was started last.
  std::shared_ptr<UserModels> Player;
  std::shared_ptr<OpponentData> Opponent;
  std::vector<UserModels> UserModelsData;
  RewardOptions RewardOption;

 private:
  bool IsAdmin() const;
  /// Whichever day that was, it is paid for once it is over.
  void NoteBattle(int64_t dayEnd);
  /// Gives what the days have brought, which is still to be shown.
  ItemList PayDays();
  /// The place by which a day is paid: the present one or, if its season is over, the one in which that has ended.
  /// Nothing while there is no telling it.
  std::optional<RankServerUserTopNData> PlaceFor(int64_t day) const;
  Task<> BeginBattle(UserModels userChosen, int opponentSlot);
  /// Pays the ticket, and tells whoever still waits if that failed.
  Task<> PayBattle(WaitingPlayer player);
  Task<> LoadOpponent();
  Task<bool> Report(ArenaEndBattleRequest battle, Ref<Hero> player);
  /// On the cached board, until it is fetched again.
  void MovePoints(int uid, int change) const;

  Ref<IArenaServices> ArenaService;
  Ref<UserModelsServices> users;
  Ref<IGameData> gameData;
  Ref<::BattleData> BattleData;
  Ref<GameConfigScriptableObject> _gameConfig;
  SeasonConfig _seasonConfig;
  double timeStartlevel = 0;
  Task<> start;  // of the latest battle, until its scene is being loaded
  WaitingPlayer starter;
  Ref<ServerClaims> claims;
};
