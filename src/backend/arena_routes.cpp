#include "backend/board.h"
#include "server/arena/arena_models.h"

namespace {

using Record = ArenaUserServerData;

constexpr GameMode kMode = GameMode::ArenaPvP;
constexpr int kLargestEloChange = 100;
constexpr int64_t kLargestAmount = 1'000'000'000;

Board BoardOf(const BackendCall& call, const Record& record) { return BoardOf(call, kMode, record.UserRank.value()); }

/// As it stands today: in the present season, with today's tickets.
Record Load(const BackendCall& call, const UserModels& owner) {
  auto record = ReadRecord<Record>(call, kMode, owner);
  if (StartSeason(call, kMode, record, record.UserRank)) {
    record.MatchMaking.emplace();
    record.ExchangeShop.ExchangeShop.clear();
    record.CurrentElo = call.rules.arena.startRankPoint;
    record.IsPlayed = false;
  }
  // A later refill than the next was set while the clock was ahead.
  if (const int64_t midnight = call.now.Date().AddDays(1).ToUnixSeconds(); record.Ticket.TimeRefill != midnight) {
    record.Ticket = {std::max(record.Ticket.Ticket, call.rules.arena.ticketPerDay), midnight};
  }
  return record;
}

Json Store(const BackendCall& call, const Record& record) {
  BoardOf(call, record).SetScore(record.UID, record.UserId, record.CurrentElo);
  return WriteRecord(call, kMode, record);
}

/// Changes the caller's record, and gives it.
Json Change(const BackendCall& call, int64_t uid, const std::function<void(Record&)>& change = [](Record&) {}) {
  Record record = Load(call, call.OwnProfile(uid));
  change(record);
  return Store(call, record);
}

void Credit(int& balance, int amount) {
  RequireValid(amount >= 0 && int64_t{balance} + amount <= kLargestAmount, "That is no amount");
  balance += amount;
}

int Moved(int64_t points, int change) {
  return static_cast<int>(std::clamp<int64_t>(points + change, 0, kLargestAmount));
}

Json EndBattle(const BackendCall& call) {
  const auto battle = call.Body<ArenaEndBattleRequest>();
  const auto signedChange = [](int change, bool won) {
    RequireValid(-kLargestEloChange <= change && change <= kLargestEloChange, "That is too many points");
    return won ? std::abs(change) : -std::abs(change);
  };
  const int attackerChange = signedChange(battle.AttackerEloChange, battle.BattleResult);
  const int defenderChange = signedChange(battle.DefenderEloChange, !battle.BattleResult);
  const auto settle = [&](Record& record, int change) {
    record.CurrentElo = Moved(record.CurrentElo, change);
    record.AddMatch({0, battle.AttackerUID, battle.DefenderUID, battle.BattleResult, change, call.now, false,
                     battle.DefenseBot, battle.AttackerHeroID, battle.DefenderHeroID});
  };

  return Change(call, battle.AttackerUID, [&](Record& attacker) {
    if (battle.SeasonId != attacker.SeasonId()) return;  // The season ended during the fight.
    const Board board = BoardOf(call, attacker);
    const std::optional<int64_t> points = board.ScoreOf(battle.DefenderUID);
    RequireValid(points && battle.DefenderUID != attacker.UID, "The defender is no opponent on this board");
    settle(attacker, attackerChange);
    attacker.IsPlayed = true;

    const std::optional<UserModels> opponent = call.ProfileOf(battle.DefenderUID);
    if (opponent && !opponent->IsBot) {
      Record defender = Load(call, *opponent);
      settle(defender, defenderChange);
      Store(call, defender);
    } else {
      board.SetScore(battle.DefenderUID, opponent ? opponent->UserId : "BotBot", Moved(*points, defenderChange),
                     !opponent);
    }
  });
}

Json UpdateUserData(const BackendCall& call) {
  const auto request = call.Body<ArenaUpdateUserDataRequestModels>();
  RequireValid(request.Data.has_value(), "There is no record");
  return Change(call, request.Data->UID, [&](Record& record) {
    TakeClaims(*record.UserRank, request.Data->UserRank);
    if (call.role < BackendRole::Tester) return;
    // The cheat panel.
    record.Ticket.Ticket = Moved(request.Data->Ticket.Ticket, 0);
    record.ExchangeShop.ExchangeShopCurrency = Moved(request.Data->ExchangeShop.ExchangeShopCurrency, 0);
    if (request.ChangeScore) record.CurrentElo = Moved(request.Data->CurrentElo, 0);
  });
}

Json Buy(const BackendCall& call) {
  const auto request = call.Body<ArenaRequestBuyExchageShop>();
  const auto item = std::ranges::find(call.rules.arenaShop, request.IdExchangeShop, &ArenaExchangeShopItem::exchangeId);
  RequireValid(item != call.rules.arenaShop.end() && item->coinCost == request.ExchangeShopCoin,
               "That is not on offer");
  return Change(call, request.UID,
                [&](Record& record) {
                  ArenaExchangeShopUserData& shop = record.ExchangeShop;
                  RequireValid(shop.ExchangeShopCurrency >= item->coinCost, "There are not enough coins");
                  RequireValid(shop.GetUserValue(item->exchangeId).value++ < item->buyLimit, "It is sold out");
                  shop.ExchangeShopCurrency -= item->coinCost;
                })
      .At("ExchangeShop");
}

}  // namespace

void AddArenaRoutes(BackendRoutes& routes) {
  using namespace CloudRoutes::Arena;
  using enum BackendRole;
  using Call = const BackendCall&;
  const auto get = [](Call call) { return Change(call, call.Body().At("UID").AsInt64()); };

  routes.Add(URL_GetConfig, Nobody, [](Call call) { return ToJson(SeasonsAt(call.rules.arenaSeasons, call.now)); });
  routes.Add(URL_GetUserData, get);
  routes.Add(URL_CheckAndResetRank, get);
  routes.Add(URL_UpdateUserData, UpdateUserData);
  routes.Add(URL_StartBattle, [](Call call) {
    return Change(call, call.Body<UIDAndUserIDPacket>().UID,
                  [](Record& record) { RequireValid(record.Ticket.Ticket-- > 0, "There is no ticket left"); });
  });
  routes.Add(URL_EndBattle, EndBattle);
  routes.Add(URL_BuyExchangeShop, Buy);
  routes.Add(URL_AddTicket, [](Call call) {
    const auto request = call.Body<ArenaAddTicketRequestModel>();
    return Change(call, request.UID, [&](Record& record) { Credit(record.Ticket.Ticket, request.Ticket); });
  });
  routes.Add(URL_ClaimExchangeShopCoin, [](Call call) {
    const auto request = call.Body<ArenaAddExchangeShopCoinRequestModel>();
    return Change(call, request.UID,
                  [&](Record& record) { Credit(record.ExchangeShop.ExchangeShopCurrency, request.ExchangeShopCoin); });
  });

  routes.Add(kBoard.URL_Register, [](Call call) {
    const UserModels profile = StoreOwnProfile(call, call.Body<UserRegisterRequestModels>().Models);
    Change(call, profile.UID);
    return ToJson(profile);
  });
  routes.Add(*kBoard.URL_CheckAndResetRank, [get](Call call) { return get(call).At("UserRank"); });
  routes.Add(*kBoard.URL_UpdateRankModels, [](Call call) {
    const auto sent = call.Body<RankServerUser>();
    return Change(call, sent.UID, [&](Record& record) { TakeClaims(*record.UserRank, sent); }).At("UserRank");
  });

  routes.Add(kBoard.URL_InsertScore, Tester, [](Call call) {
    const auto score = call.Body<LeaderboardScoreModel>();
    Change(call, score.UID, [&](Record& record) { record.CurrentElo = Moved(score.Score, 0); });
    return BoardOf(call, Load(call, call.OwnProfile(score.UID))).Listing();
  });
  routes.Add(URL_RequestCreateBot, Tester, [](Call call) {
    const auto request = call.Body<ArenaRequestCreateBot>();
    const Board board(call, kMode, request.SeasonId, request.GroupId);
    board.AddBots(request.Bots);
    return board.Page();
  });
  routes.Add(URL_RequestModifyBot, Tester, [](Call call) {
    const auto request = call.Body<ArenaRequestModifyBot>();
    const Board board(call, kMode, request.SeasonId, request.GroupId);
    board.MoveBots(request, false);
    return board.Page();
  });
  routes.Add(CloudRoutes::Developer::kClearExchangeShop, Tester, [](Call call) {
    return Change(call, call.Body().AsInt64(), [](Record& record) { record.ExchangeShop = {}; });
  });
}
