#pragma once

#include <map>
#include <string>
#include <utility>
#include <vector>

#include "config/core/table.h"
#include "config/rewards/rank_rewards.h"

ENUM(ExchangeShopType, All = -1, Arena)

/// The rules of an arena match.
struct ModeConfig {
  bool operator==(const ModeConfig&) const = default;
  std::string ToString() const;

  int ticketPerDay = 0;
  int startRankPoint = 0;
  int totalBoons = 0;     // picked before each round, for both heroes
  int roundDuration = 0;  // seconds, fewer than 60, as is the overtime
  int overtimeDuration = 0;
  int totalRound = 0;  // one win fewer than this takes the match
  int startRagePercent = 0;
  FIELDS(ModeConfig, ticketPerDay, startRankPoint, totalBoons, roundDuration, overtimeDuration, totalRound,
         startRagePercent)
};

/// What both fighters get, in percent.
struct ArenaBuff {
  float hpBuff = 0;
  float overtimeAttackBuff = 0;
  FIELDS(ArenaBuff, hpBuff, overtimeAttackBuff)
};

/// One of the opponents on offer: which part of the leaderboard they come from, and the points at stake, which have no
/// sign.
struct ArenaSlotConfig {
  float GetProbability() const { return static_cast<float>(slotProbability) / 100; }
  /// The attacker's points, then the defender's.
  std::pair<int, int> GetWinPoint() const { return {offenseWinPoint, defenseWinPoint}; }
  std::pair<int, int> GetLosePoint() const { return {offenseLosePoint, defenseLosePoint}; }

  int slotProbability = 0;  // where its band of the leaderboard ends, in percent from the top
  int offenseWinPoint = 0;
  int offenseLosePoint = 0;
  int defenseWinPoint = 0;
  int defenseLosePoint = 0;
  FIELDS(ArenaSlotConfig, slotProbability, offenseWinPoint, offenseLosePoint, defenseWinPoint, defenseLosePoint)
};

/// A made-up player who fills the leaderboard.
struct ArenaBotConfig {
  int RandomChangePointPerday() const;

  int Id = 0;
  int ProfileId = 0;  // its hero, in the table of bot profiles
  std::string Name;
  int StartPoint = 0;
  int MinPoint = 0;
  int ChangeMin = 0;
  int ChangeMax = 0;  // included
  FIELDS(ArenaBotConfig, Id, ProfileId, Name, StartPoint, MinPoint, ChangeMin, ChangeMax)
};

struct ArenaBotRankTierConfig {
  RankTier Rank = RankTier::Silver;
  std::vector<ArenaBotConfig> Bots;
  FIELDS(ArenaBotRankTierConfig, Rank, Bots)
};

struct ArenaExchangeShopItem {
  ItemPtr GetBaseItem() const { return item.GetBaseItem(); }

  int exchangeId = 0;  // saves count purchases under it
  BaseItemConfig item;
  int coinCost = 0;  // in the arena's own currency
  int buyLimit = 0;
  FIELDS(ArenaExchangeShopItem, exchangeId, item, coinCost, buyLimit)
};

/// How often the arena offers the boons of one type tag.
struct BoonGenWeight {
  int weight = 0;
  int boonTypeTag = 0;
  FIELDS(BoonGenWeight, weight, boonTypeTag)
};

/// What the positions down to `rankTop` win.
struct RankItemRewards {
  int rankTop = 0;
  std::vector<BaseItemConfig> rewards;
  FIELDS(RankItemRewards, rankTop, rewards)
};

struct ArenaRankRewards {
  RankTier rankTier = RankTier::Silver;
  std::vector<RankItemRewards> rewards;
  FIELDS(ArenaRankRewards, rankTier, rewards)
};

/// The arena's rules, opponents, shop and rewards. A lookup that gives a pointer gives null on a miss; one that gives a
/// reference throws.
class ArenaPvPConfig : public BaseDatabaseScriptableObject {
 public:
  /// How many bots a tier's leaderboard shows.
  static constexpr int kBotsPerBoard = 20;

  using TopRewards = std::map<RankTier, std::vector<RankItemRewards>>;

  void Init() override;
  void CheckRules(TableRules& rules) const override;

  /// For all three the tier must exist.
  const ArenaBotRankTierConfig& GetBotsConfig(RankTier tier) const { return botsByTier.At(tier); }
  const ArenaBotConfig* GetRandomBot(RankTier tier) const;
  const ArenaBotConfig* GetBotConfig(RankTier tier, int id) const;

  const ArenaSlotConfig& GetArenaSlotData(int slotIndex) const;
  const BoonGenWeight& GetBoonGenWeight(int boonTypeTag) const;

  const RankSeasonRewards& GetRankSeasonRewards(RankTier tier, int rankTop) const {
    return season.Bracket(tier, rankTop);
  }
  const RankSeasonRewards& GetRankDailyRewards(RankTier tier, int rankTop) const {
    return daily.Bracket(tier, rankTop);
  }
  const RankSeasonRewardsConfig* GetRankSeasonRewards(RankTier tier) const { return season.Row(tier); }
  const RankSeasonRewardsConfig* GetRankDailyRewards(RankTier tier) const { return daily.Row(tier); }

  /// Whether the position wins anything by the top rewards, and what.
  std::pair<bool, ItemList> GetTodayRewards(RankTier tier, int rank) const;
  std::pair<bool, ItemList> GetSeasonRewards(RankTier tier, int rank) const;

  std::vector<ArenaBotRankTierConfig> botRankTiers;
  ModeConfig arenaModeConfigs;
  std::vector<ArenaSlotConfig> arenaSlotConfig;
  std::vector<ArenaExchangeShopItem> exchangeShopItems;
  std::vector<RankSeasonRewardsConfig> todayRankRewards;
  std::vector<RankSeasonRewardsConfig> seasonRankRewards;
  std::vector<BoonGenWeight> boonGenWeights;
  std::vector<int> excludedBoons;
  ArenaBuff arenaBuff;
  FIELDS(ArenaPvPConfig, botRankTiers, arenaModeConfigs, arenaSlotConfig, exchangeShopItems, todayRankRewards,
         seasonRankRewards, boonGenWeights, excludedBoons, arenaBuff)

  // The asset does not fill these: it pays by brackets.
  TopRewards todayTopRewards;
  TopRewards seasonTopRewards;

 private:
  RowIndex<RankTier, ArenaBotRankTierConfig> botsByTier{Duplicates::KeepFirst};
  RankBrackets daily;
  RankBrackets season;
};
