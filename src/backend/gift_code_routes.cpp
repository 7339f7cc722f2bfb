/*
 * Redeems gift codes and lets operators create, inspect, switch and delete them. Most handlers
 * load the code through GiftCode, which refuses an unknown one, and then answer with Accept or
 * leave by throwing a Refusal. LocalBackend::Handle runs each request in a transaction, so a
 * refusal also undoes the rows written before it; Redeem and Create rely on that. SeedGiftCodes
 * fills an empty table when the back end starts, including the codes that grant a role.
 */
#include "backend/arena_dues.h"
#include "backend/backend_call.h"

namespace {

constexpr int kMostCodes = 1000;
constexpr size_t kLongestCode = 64;

// An unknown code becomes 404; every other reason becomes 409, a conflict with the code's present
// state.
[[noreturn]] void Decline(ResponseCode code) {
  throw Refusal{code == ResponseCode::GiftCodeNotFound ? 404 : 409, int(code), EnumName(code)};
}

Json Accept(ResponseCode code = ResponseCode::Success, std::vector<ItemReward> rewards = {}) {
  return ToJson(RedeemGiftCodeResponse{int(code), EnumName(code), std::move(rewards), true});
}

/// The request, once it is known to be made in the caller's own name.
Json OwnRequest(const BackendCall& call) {
  Json body = call.Body();
  if (body.At("userId").AsString() != call.player) throw Refusal::Forbidden();
  return body;
}

// A code's row and its number of redemptions, as they stood at construction; later writes do not
// show here. The text is upper-cased as in Create, so players may type either case.
struct GiftCode {
  GiftCode(const BackendCall& call, const std::string& text) : code(Strings::ToUpper(text)) {
    SqlRows row = call.db.Query(
        "SELECT rewards, expires, usage_limit, only_for, active, grants_role FROM gift_codes WHERE code = ?", {code});
    if (!row.Next()) Decline(ResponseCode::GiftCodeNotFound);
    FromJson(Json::Parse(row.Text(0)), rewards);
    expires = DateTime::FromTicks(row.Int64(1), DateTimeKind::Utc);
    usageLimit = row.Int(2);
    onlyFor = row.Text(3);
    active = row.Int(4) != 0;
    grantsRole = row.Int(5);
    redemptions = call.db.Number("SELECT count(*) FROM redemptions WHERE code = ?", {code}).value();
  }

  std::string code;
  std::vector<ItemReward> rewards;
  DateTime expires;
  int usageLimit;
  std::string onlyFor;
  bool active;
  int grantsRole;
  int64_t redemptions;
};

// Adds up repeated entries: two rewards of the same type and id with quantities 2 and 3 give 5.
// Without a match it gives 0.
int64_t AmountOf(const std::vector<ItemReward>& rewards, ItemType type, int id) {
  int64_t amount = 0;
  for (const ItemReward& reward : rewards) {
    if (reward.ItemType == type && reward.Id == id) amount += reward.Quantity;
  }
  return amount;
}

/// Operators also redeem for the player whose save they have open.
Json Redeem(const BackendCall& call) {
  const Json body = call.Body();
  const std::string& player = body.At("userId").AsString();
  call.RequireSelfOrOperator(player);
  // An operator's wrong code for somebody else is not counted under that player's name.
  const std::string guesser = call.player == player ? player : "";
  call.limits.wrongCodes.Check(guesser, call.now);  // Or a right guess would still tell itself from the wrong ones.
  // Only a failure to load the code counts as a wrong guess. The refusals further down, such as
  // for an expired code, lie outside this try.
  const GiftCode gift = [&] {
    try {
      return GiftCode(call, body.At("code").AsString());
    } catch (const Refusal&) {
      call.limits.wrongCodes.Count(guesser, call.now);
      throw;
    }
  }();
  // A code still works at the very tick at which it expires.
  if (!gift.active || call.now > gift.expires) Decline(ResponseCode::GiftCodeInactive);
  if (!gift.onlyFor.empty() && gift.onlyFor != player) Decline(ResponseCode::GiftCodeNotForUser);
  // Run gives 0 when the row was ignored, which means that this player has redeemed the code
  // before. The row is written ahead of the remaining checks; if one of them declines, the
  // rollback removes it again.
  const bool isFirst =
      call.db.Run("INSERT OR IGNORE INTO redemptions VALUES(?, ?, ?)", {gift.code, player, call.now.Ticks()});
  if (gift.grantsRole != 0) {
    // The game forgets its hidden tools when it quits, so these codes work again and again.
    call.db.Run("UPDATE players SET role = max(role, ?) WHERE id = ?", {gift.grantsRole, player});
    return Accept(ResponseCode::SpecialGiftCode, gift.rewards);
  }
  if (!isFirst) Decline(ResponseCode::GiftCodeAlreadyRedeemed);
  // The count was taken before this player's row went in. With a limit of 3, a count of 2 lets the
  // third player through and a count of 3 refuses the fourth.
  if (gift.redemptions >= gift.usageLimit) Decline(ResponseCode::GiftCodeUsageLimitReached);
  // Only arena tickets and exchange shop coins are passed on here; the reply lists all the
  // rewards.
  Owe(call, player,
      {.tickets = AmountOf(gift.rewards, ItemType::Ticket, static_cast<int>(TicketType::Arena)),
       .coins = AmountOf(gift.rewards, ItemType::ExchangeShop, 0)});
  return Accept(ResponseCode::Success, gift.rewards);
}

Json Create(const BackendCall& call) {
  const Json body = OwnRequest(call);
  // The caller's own codes come first and random ones fill up the number: 2 named and 5 wanted
  // makes 3 random codes of ten hex digits. If more are named than wanted, all the named ones are
  // made.
  auto codes = FromJson<std::vector<std::string>>(body.At("codes"));
  const int wanted = body.At("numberOfGiftCodes").AsInt();
  RequireValid(wanted <= kMostCodes && codes.size() <= kMostCodes, "There are too many codes");
  while (std::ssize(codes) < wanted) codes.push_back(call.db.RandomId(5));
  // Reading the rewards into their type and writing them again means that the table holds a form
  // which GiftCode can read back.
  const std::string rewards = ToJson(FromJson<std::vector<ItemReward>>(body.At("rewards"))).Dump();
  for (std::string& code : codes) {
    // Changed in place, so that the reply lists the codes as they are stored.
    code = Strings::ToUpper(code);
    RequireValid(!code.empty() && code.size() <= kLongestCode, "A code is empty or too long");
    // No row changes if the code exists, or if the request names it twice, as with "abc" and
    // "ABC". Declining then rolls back the codes inserted before it, so a request creates all of
    // its codes or none.
    if (!call.db.Run(
            "INSERT OR IGNORE INTO gift_codes(code, rewards, expires, usage_limit, only_for) VALUES(?, ?, ?, ?, ?)",
            {code, rewards, FromJson<DateTime>(body.At("expirationDate")).Ticks(), body.At("usageLimit").AsInt(),
             body.At("userRestriction").AsString()})) {
      Decline(ResponseCode::GiftCodeAlreadyExist);
    }
  }
  Json reply = Accept();
  reply["codes"] = ToJson(codes);
  return reply;
}

Json Info(const BackendCall& call) {
  const GiftCode gift(call, OwnRequest(call).At("code").AsString());
  Json reply = Accept();
  // The status tells only whether the code is switched on; whether it has expired must be read
  // from the date.
  reply["giftCode"] = Json::Object({{"code", gift.code},
                                    {"rewards", ToJson(gift.rewards)},
                                    {"expirationDate", ToJson(gift.expires)},
                                    {"usageLimit", gift.usageLimit},
                                    {"redemptionCount", gift.redemptions},
                                    {"status", gift.active ? "Active" : "Inactive"}});
  return reply;
}

Json SetActive(const BackendCall& call, bool active) {
  // Loading the code first turns an unknown one into a refusal, where the UPDATE alone would
  // quietly change nothing.
  const GiftCode gift(call, OwnRequest(call).At("code").AsString());
  call.db.Run("UPDATE gift_codes SET active = ? WHERE code = ?", {active, gift.code});
  return Accept();
}

Json Delete(const BackendCall& call) {
  const GiftCode gift(call, call.values[0]);
  // The path carries the code first and the caller's id second. Codes that grant a role must stay,
  // as LocalBackend::CodeThatGrants expects to find them.
  if (call.values[1] != call.player || gift.grantsRole != 0) throw Refusal::Forbidden();
  // Without this, a code created again under the same name would start with the old count, and its
  // former players could not redeem it.
  call.db.Run("DELETE FROM redemptions WHERE code = ?", {gift.code});
  call.db.Run("DELETE FROM gift_codes WHERE code = ?", {gift.code});
  return Accept();
}

}  // namespace

void SeedGiftCodes(Database& db, const BackendRules& rules) {
  // Any row at all means that the table was filled before. Delete spares the role codes, so
  // removing all the others does not bring the samples back.
  if (db.Number("SELECT 1 FROM gift_codes")) return;
  const auto add = [&](const SampleGiftCode& gift, BackendRole grants) {
    // The values go in by position and must follow the order of the table's columns.
    db.Run("INSERT INTO gift_codes VALUES(?, ?, ?, ?, '', ?, ?)",
           {gift.code, ToJson(gift.rewards).Dump(), DateTime::MaxValue().Ticks(), gift.usageLimit, gift.active,
            int(grants)});
  };
  for (const SampleGiftCode& gift : rules.giftCodes) add(gift, BackendRole::Player);
  // Drawn at random for each database, so these two codes can only be learned from it, as
  // CodeThatGrants does.
  add({db.RandomId(8), {{ItemReward::kCheatPanelId, 1}}}, BackendRole::Tester);
  add({db.RandomId(8), {{ItemReward::kAdminId, 1}}}, BackendRole::Operator);
}

void AddGiftCodeRoutes(BackendRoutes& routes) {
  using namespace CloudRoutes::GiftCodes;
  using enum BackendRole;
  using Call = const BackendCall&;
  // This route and the next name no role, as their handlers check for themselves that the caller
  // is the player or an operator.
  routes.Add(REDEEM_GIFT_CODE, Redeem);
  routes.Add(GET_REDEMPTION_HISTORY, [](Call call) {
    call.RequireSelfOrOperator(call.values[0]);
    return ToJson(call.db.Texts("SELECT code FROM redemptions WHERE player = ? ORDER BY time", {call.values[0]}));
  });
  routes.Add(VERIFY, Operator,
             [](Call call) { return call.values[0] == call.player ? Accept() : throw Refusal::Forbidden(); });
  routes.Add(CREATE_GIFT_CODES, Operator, Create);
  routes.Add(GET_GIFT_CODE, Operator, Info);
  routes.Add(ACTIVATE_GIFT_CODE, Operator, [](Call call) { return SetActive(call, true); });
  routes.Add(DEACTIVATE_GIFT_CODE, Operator, [](Call call) { return SetActive(call, false); });
  routes.Add(DELETE_GIFT_CODE, Operator, Delete);
  // The body is the bare code and not JSON. An unknown code gives an empty list, not a refusal.
  routes.Add(GIFT_CODE_RECEIVER, Operator, [](Call call) {
    return ToJson(
        call.db.Texts("SELECT player FROM redemptions WHERE code = ? ORDER BY time", {Strings::ToUpper(call.body)}));
  });
}
