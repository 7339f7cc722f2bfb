/*
 * Serves the arena's requests from the player's record. Most handlers go through Change: Load
 * brings the record to the season and day of the request, a callback checks and alters it, and
 * Store saves it as of now and updates the board. A refusal thrown in the callback leaves before
 * Store, so the altered record is not written. Coins won are not credited at once: they are noted
 * as owed, and a later request settles the debt and credits the amount.
 */
#include "backend/arena_dues.h"
#include "backend/board.h"
#include "server/arena/arena_models.h"

namespace {

using Record = ArenaUserServerData;

constexpr GameMode kMode = GameMode::ArenaPvP;
constexpr size_t kDaysKept = 4;
constexpr int64_t kLargestAmount = 1'000'000'000;

Board BoardOf(const BackendCall& call, const Record& record) { return BoardOf(call, kMode, record.UserRank.value()); }

/// Tickets and coins are of no season.
void Enter(const BackendCall& call, Record& record, DateTime time) {
  // EnterSeason gets the whole record and may begin a new one, so both balances are set aside here
  // and put back below.
  const UserTicketData tickets = record.Ticket;
  const int coins = record.ExchangeShop.ExchangeShopCurrency;
  if (EnterSeason(call, kMode, time, record, &Record::UserRank)) {
    record.MatchMaking.emplace();
    record.ExchangeShop.ExchangeShop.clear();
    record.CurrentElo = call.rules.arena->arenaModeConfigs.startRankPoint;
    record.IsPlayed = false;
  }
  record.Ticket = tickets;
  record.ExchangeShop.ExchangeShopCurrency = coins;
}

/// A day on which nobody asked brings none later on. One that the clock comes back to has those that it was left with.
void Refill(const BackendCall& call, UserTicketData& tickets, DateTime day) {
  const auto midnightAfter = [](DateTime time) { return time.Date().AddDays(1).ToUnixSeconds(); };
  const int perDay = call.rules.arena->arenaModeConfigs.ticketPerDay;
  const int64_t today = midnightAfter(call.now);
  // A day is known by the midnight that ends it, in Unix seconds; the same one means today's
  // tickets are already given.
  if (today == tickets.TimeRefill) return;
  // What is left of the day's free tickets; any above perDay are extra. With 5 a day, 7 tickets
  // count as 5 and 3 as 3.
  const int ofDay = std::min(tickets.Ticket, perDay);
  const auto known = std::ranges::find(tickets.Days, today, &UserTicketData::Day::end);
  if (known != tickets.Days.end()) {
    // The day's share is swapped while the extra ones stay: with 5 a day, 7 in hand and 1 left on
    // the known day, 7 + 1 - 5 gives 3.
    tickets.Ticket += known->left - ofDay;
    tickets.Days.erase(known);
  } else {
    // If the request belongs to an earlier day that was already refilled, Load leaves the tickets
    // as they were, and Store gives today's afterwards.
    if (midnightAfter(day) != today && midnightAfter(day) <= tickets.TimeRefill) return;
    // Raised to the daily number, not increased by it: with 5 a day, 3 becomes 5, while 7 stays 7.
    tickets.Ticket = std::max(tickets.Ticket, perDay);
  }
  tickets.Days.push_back({std::exchange(tickets.TimeRefill, today), ofDay});
  if (tickets.Days.size() > kDaysKept) tickets.Days.erase(tickets.Days.begin());
}

/// As it stood in the season, and with the tickets of the day, in which the player asked for something.
Record Load(const BackendCall& call, const UserModels& owner) {
  auto record = ReadRecord<Record>(call, kMode, owner);
  Enter(call, record, call.asked);
  Refill(call, record.Ticket, call.asked);
  return record;
}

/// Gives it as it stands now.
Json Store(const BackendCall& call, Record record) {
  // Reads the record anew on each call. The first call puts the score on the board of the season
  // as loaded; Enter may then move the record to a new season, and the second call enters the
  // starting score there.
  const auto setScore = [&] { BoardOf(call, record).SetScore(record.UID, record.UserId, record.CurrentElo); };
  setScore();
  Enter(call, record, call.now);
  Refill(call, record.Ticket, call.now);
  setScore();
  return WriteRecord(call, kMode, record);
}

/// Changes the caller's record, and gives it as it stands now.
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
  // Out of range is clamped, not refused: 10 points less 25 give 0.
  return static_cast<int>(std::clamp<int64_t>(points + change, 0, kLargestAmount));
}

/// What a place from 1 wins of the arena's own coins.
int64_t CoinsFor(const std::vector<RankSeasonRewardsConfig>& tiers, RankTier tier, int place) {
  const RankSeasonRewardsConfig& table = *FindRow(tiers, &RankSeasonRewardsConfig::rank, tier);
  const RankSeasonRewards* held = table.GetRankSeasonRewards(place);
  int64_t coins = 0;
  // A place beyond the table's rows receives its last row.
  for (const BaseItemConfig& item : (held ? *held : table.rewards.back()).rewards) {
    if (item.itemType == ItemType::ExchangeShop) coins += item.quantity;
  }
  return coins;
}

/// The rewards of a season bring coins, which the client asks for afterwards.
void TakeSeasonClaims(const BackendCall& call, Record& record, const std::optional<RankServerUser>& sent) {
  const auto place = TakeClaims(call, kMode, *record.UserRank, sent);
  // Without a place to pay, a claim is refused, while any other request goes on unchanged.
  RequireValid(place || !call.isClaim, kTakenBefore);
  if (!place) return;
  const auto coins = [&](const auto& held) {
    return CoinsFor(call.rules.arena->seasonRankRewards, held.Rank, held.TopN + 1);
  };
  // Only the surplus over an earlier payment is owed: 300 coins now after 200 before leave 100,
  // and a smaller sum than before leaves 0 rather than a debt.
  Owe(call, record.UserId, {.coins = std::max<int64_t>(coins(*place) - (place->Paid ? coins(*place->Paid) : 0), 0)});
}

Json StartBattle(const BackendCall& call) {
  const int64_t playEnd = SeasonsAt(call.rules.arenaSeasons, call.now).GetEndTimeCanPlay();
  RequireValid(call.now.ToUnixSeconds() < playEnd, "The arena rests until the next season");
  return Change(call, call.Body<UIDAndUserIDPacket>().UID, [&](Record& record) {
    // The count is lowered even when the test fails, but the refusal keeps that from being stored.
    RequireValid(record.Ticket.Ticket-- > 0, "There is no ticket left");
    OpenBattle(call);
    // The client finds its place on its own copy of the board, so the best place's coins are the limit.
    const RankTier tier = record.GetUserRankData()->Rank;
    // Reached after the ticket has been taken, so a start without a ticket does not use up the
    // day's first battle.
    if (IsFirstBattleToday(call)) {
      Owe(call, call.player, {.coins = CoinsFor(call.rules.arena->todayRankRewards, tier, 1)});
    }
  });
}

/// One of the slots must offer the points at stake.
bool IsOnOffer(const BackendCall& call, const ArenaEndBattleRequest& battle) {
  // The points come without sign, so who won decides which two columns of the slot they are
  // compared with.
  const std::pair points(battle.AttackerEloChange, battle.DefenderEloChange);
  return std::ranges::any_of(call.rules.arena->arenaSlotConfig, [&](const ArenaSlotConfig& slot) {
    return points == (battle.BattleResult ? std::pair(slot.offenseWinPoint, slot.defenseLosePoint)
                                          : std::pair(slot.offenseLosePoint, slot.defenseWinPoint));
  });
}

Json EndBattle(const BackendCall& request) {
  BackendCall call = request;
  const auto battle = call.Body<ArenaEndBattleRequest>();
  // The testers' tools report battles that never began.
  if (call.role < BackendRole::Tester) {
    // It counts for no season before its own.
    call.asked = std::max(call.asked, std::min(CloseBattle(call), call.now));
    RequireValid(IsOnOffer(call, battle), "No opponent is worth these points");
  }
  const auto change = [](int points, bool won) {
    RequireValid(points >= 0 && points <= kLargestAmount, "Points have no sign");
    return won ? points : -points;
  };
  const int attackerChange = change(battle.AttackerEloChange, battle.BattleResult);
  const int defenderChange = change(battle.DefenderEloChange, !battle.BattleResult);
  // Used for either side: the match names attacker and defender alike in both records, while `won`
  // is seen from the owner of the record.
  const auto settle = [&](Record& record, int change, bool won) {
    record.CurrentElo = Moved(record.CurrentElo, change);
    record.AddMatch({0, battle.AttackerUID, battle.DefenderUID, won, std::abs(change), call.now, false,
                     battle.DefenseBot, battle.AttackerHeroID, battle.DefenderHeroID});
  };

  return Change(call, battle.AttackerUID, [&](Record& attacker) {
    if (battle.SeasonId != attacker.SeasonId()) return;  // The season ended during the fight.
    const Board board = BoardOf(call, attacker);
    const std::optional<int64_t> points = board.ScoreOf(battle.DefenderUID);
    // Were attacker and defender the same, the attacker's Store at the end would overwrite the
    // defender's.
    RequireValid(points && battle.DefenderUID != attacker.UID, "The defender is no opponent on this board");
    settle(attacker, attackerChange, battle.BattleResult);
    attacker.IsPlayed = true;
    // After the season's end a late report changes nobody else's place.
    if (battle.SeasonId != Board::SeasonNow(call, kMode)) return;

    const std::optional<UserModels> opponent = call.ProfileOf(battle.DefenderUID);
    // A board's own bots have no profile.
    const std::string name =
        opponent ? opponent->UserId : fmt::format("{}/{}", board.Seat().GroupId, battle.DefenderUID);
    // Where the battle does not count, a real player still gets the match in the record, with a
    // change of 0.
    const int counted = MovesDefender(call, name, !battle.BattleResult) ? defenderChange : 0;
    if (opponent && !opponent->IsBot) {
      Record defender = Load(call, *opponent);
      settle(defender, counted, !battle.BattleResult);
      Store(call, defender);
    } else {
      // Bots get no record here, so their score is moved on the board from the points read above.
      board.SetScore(battle.DefenderUID, opponent ? name : "BotBot", Moved(*points, counted), !opponent);
    }
  });
}

Json UpdateUserData(const BackendCall& call) {
  const auto request = call.Body<ArenaUpdateUserDataRequestModels>();
  RequireValid(request.Data.has_value(), "There is no record");
  return Change(call, request.Data->UID, [&](Record& record) {
    TakeSeasonClaims(call, record, request.Data->UserRank);
    if (call.role < BackendRole::Tester) return;
    // The cheat panel.
    record.Ticket.Ticket = Moved(request.Data->Ticket.Ticket, 0);
    record.ExchangeShop.ExchangeShopCurrency = Moved(request.Data->ExchangeShop.ExchangeShopCurrency, 0);
    if (request.ChangeScore) record.CurrentElo = Moved(request.Data->CurrentElo, 0);
  });
}

/// From what is on the shelves now, whenever it was asked for.
Json Buy(const BackendCall& request) {
  BackendCall call = request;
  call.asked = call.now;
  const auto order = call.Body<ArenaRequestBuyExchageShop>();
  const ArenaExchangeShopItem* item =
      FindRow(call.rules.arena->exchangeShopItems, &ArenaExchangeShopItem::exchangeId, order.IdExchangeShop);
  RequireValid(item && item->coinCost == order.ExchangeShopCoin, "That is not on offer");
  return Change(call, order.UID,
                [&](Record& record) {
                  ArenaExchangeShopUserData& shop = record.ExchangeShop;
                  RequireValid(shop.ExchangeShopCurrency >= item->coinCost, "There are not enough coins");
                  // The count rises as it is tested: with a limit of 3, counts 0, 1 and 2 pass and
                  // 3 is refused, and the refusal discards the raised count.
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
  // Even a plain read goes through Change, as it may bring a new season or the day's tickets,
  // which are then stored.
  const auto get = [](Call call) { return Change(call, call.Body().At("UID").AsInt64()); };

  routes.Add(URL_GetConfig, Nobody, [](Call call) { return ToJson(SeasonsAt(call.rules.arenaSeasons, call.now)); });
  routes.Add(URL_GetUserData, get);
  routes.Add(URL_CheckAndResetRank, get);
  routes.Add(URL_UpdateUserData, UpdateUserData);
  routes.Add(URL_StartBattle, StartBattle);
  routes.Add(URL_EndBattle, EndBattle);
  routes.Add(URL_BuyExchangeShop, Buy);
  routes.Add(URL_AddTicket, [](Call call) {
    const auto request = call.Body<ArenaAddTicketRequestModel>();
    return Change(call, request.UID, [&](Record& record) {
      // Settle comes first: it refuses what is not owed, before anything is credited.
      Settle(call, {.tickets = request.Ticket});
      Credit(record.Ticket.Ticket, request.Ticket);
    });
  });
  routes.Add(URL_ClaimExchangeShopCoin, [](Call call) {
    const auto request = call.Body<ArenaAddExchangeShopCoinRequestModel>();
    return Change(call, request.UID, [&](Record& record) {
      Settle(call, {.coins = request.ExchangeShopCoin});
      Credit(record.ExchangeShop.ExchangeShopCurrency, request.ExchangeShopCoin);
    });
  });

  routes.Add(kBoard.URL_Register, [](Call call) {
    const UserModels profile = StoreOwnProfile(call, call.Body<UserRegisterRequestModels>().Models);
    // Called for its effect: the record is stored and the score set on the board, and the result
    // is dropped.
    Change(call, profile.UID);
    return ToJson(profile);
  });
  routes.Add(*kBoard.URL_CheckAndResetRank, [get](Call call) { return get(call).At("UserRank"); });
  routes.Add(*kBoard.URL_UpdateRankModels, [](Call call) {
    const auto sent = call.Body<RankServerUser>();
    return Change(call, sent.UID, [&](Record& record) { TakeSeasonClaims(call, record, sent); }).At("UserRank");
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
    // The coins go with the purchases, and as Enter carries over the emptied balance, they stay
    // gone.
    return Change(call, call.Body().AsInt64(), [](Record& record) { record.ExchangeShop = {}; });
  });
}
