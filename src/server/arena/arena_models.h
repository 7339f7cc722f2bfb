#pragma once

#include <cstdint>
#include <optional>
#include <string>
#include <vector>

#include "server/boards/leaderboard_models.h"

/// One arena battle, in the history of one of its two players.
struct ArenaMatchMakingHistoryItem {
  ArenaMatchMakingHistoryItem Clone() const { return *this; }

  int BattleTime = 0;
  int Attacker = 0;  // both are UIDs
  int Defender = 0;
  bool BattleResult = false;  // that player won
  int EloChange = 0;          // what it was worth to them, without its sign
  DateTime Time;
  bool AttackerBot = false;
  bool DefenseBot = false;
  int AttackerHeroID = 0;
  int DefenderHeroID = 0;
  FIELDS(ArenaMatchMakingHistoryItem, BattleTime, Attacker, Defender, BattleResult, EloChange, Time, AttackerBot,
         DefenseBot, AttackerHeroID, DefenderHeroID)
};

/// A player's latest battles, oldest first.
struct ArenaMatchMakingUserData {
  using History = std::vector<ArenaMatchMakingHistoryItem>;
  static constexpr size_t kKept = 10;

  void AddMatch(const ArenaMatchMakingHistoryItem& item);
  /// The sum of their changes.
  int GetElo() const;

  std::optional<History> Records = History();
  FIELDS(ArenaMatchMakingUserData, Records)
};

struct ArenaExchangeShopUserData {
  /// How many of an item were bought. Adds the entry when it is missing, which ends earlier references.
  UserValueData& GetUserValue(int id);

  int ExchangeShopCurrency = 0;
  std::vector<UserValueData> ExchangeShop;
  FIELDS(ArenaExchangeShopUserData, ExchangeShopCurrency, ExchangeShop)
};

struct UserTicketData {
  struct Day {
    int64_t end = 0;
    int left = 0;
    FIELDS(Day, end, left)
  };

  int Ticket = 0;
  // For the server alone.
  int64_t TimeRefill = 0;
  std::vector<Day> Days;  // which the clock has left, latest last
  FIELDS(UserTicketData, Ticket, TimeRefill, Days)
};

/// What the server keeps of a player in the arena.
struct ArenaUserServerData : BaseUserSeverData {
  struct AllRecords {
    bool IsSuccess() const { return error.empty(); }

    ArenaMatchMakingUserData::History records;  // newest first
    std::string error;
  };

  int GroupId() const { return UserRank ? UserRank->GroupId() : -1; }
  int SeasonId() const { return UserRank ? UserRank->CurrentSeason : -1; }
  int GetElo() const { return CurrentElo; }
  const RankServerUserData* GetUserRankData() const { return UserRank && UserRank->Rank ? &*UserRank->Rank : nullptr; }
  /// Does nothing without a history.
  void AddMatch(const ArenaMatchMakingHistoryItem& item);
  AllRecords RequestAllRecord() const;

  std::optional<ArenaMatchMakingUserData> MatchMaking;
  std::optional<RankServerUser> UserRank;
  ArenaExchangeShopUserData ExchangeShop;
  int CurrentElo = 0;
  bool IsPlayed = false;
  UserTicketData Ticket;
  FIELDS(ArenaUserServerData, MatchMaking, UserRank, ExchangeShop, CurrentElo, IsPlayed, Ticket)
  DERIVED_MEMBERS(ArenaUserServerData, {"GroupId", self.GroupId()}, {"SeasonId", self.SeasonId()})
};

using ArenaCheckAndResetRankRequestModels = CheckAndResetRankRequest<ArenaUserServerData>;
using ArenaUpdateUserDataRequestModels = UpdateUserDataRequest<ArenaUserServerData>;

struct ArenaEndBattleRequest {
  int SeasonId = 0;
  int GroupId = 0;
  ::RankTier RankTier = RankTier::Silver;
  int AttackerEloChange = 0;  // both without their sign
  int DefenderEloChange = 0;
  bool AttackerBot = false;
  bool DefenseBot = false;
  int AttackerUID = 0;
  int DefenderUID = 0;
  int AttackerHeroID = 0;
  int DefenderHeroID = 0;
  bool BattleResult = false;  // the attacker won
  FIELDS(ArenaEndBattleRequest, SeasonId, GroupId, RankTier, AttackerEloChange, DefenderEloChange, AttackerBot,
         DefenseBot, AttackerUID, DefenderUID, AttackerHeroID, DefenderHeroID, BattleResult)
};

struct ArenaRequestCreateBot {
  int GroupId = 0;
  int SeasonId = 0;
  RankTier Rank = RankTier::Silver;
  std::vector<ArenaBotModels> Bots;
  FIELDS(ArenaRequestCreateBot, GroupId, SeasonId, Rank, Bots)
};

struct ArenaRequestBuyExchageShop {
  int UID = 0;
  int IdExchangeShop = 0;
  int ExchangeShopCoin = 0;  // the price
  FIELDS(ArenaRequestBuyExchageShop, UID, IdExchangeShop, ExchangeShopCoin)
};

struct ArenaAddExchangeShopCoinRequestModel {
  int UID = 0;
  int ExchangeShopCoin = 0;
  FIELDS(ArenaAddExchangeShopCoinRequestModel, UID, ExchangeShopCoin)
};

/// Coins or tickets that the player has earned elsewhere, and which the server has not put on the record yet.
struct ArenaCredit {
  static constexpr const char* kClaim = "arena_credit";

  int coins = 0;
  int tickets = 0;
  FIELDS(ArenaCredit, coins, tickets)
};

struct ArenaAddTicketRequestModel {
  int UID = 0;
  int Ticket = 0;
  FIELDS(ArenaAddTicketRequestModel, UID, Ticket)
};
