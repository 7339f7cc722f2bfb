// What the arena's server pays for, takes and is told of exactly once.

#include "arena/season/arena_exchange_shop_controller.h"
#include "arena/season/arena_mode_controller.h"
#include "domain/player/player_data.h"
#include "domain/records/ranked_records.h"
#include "domain/rewards/reward_lists.h"
#include "domain/rewards/reward_tracking.h"
#include "domain/rewards/rewards.h"
#include "meta/claims/claim_kind.h"
#include "platform/core/log.h"
#include "platform/core/scope.h"
#include "services/analytics/analytics_sources.h"

namespace {

using Details = ClaimKind::Details;
using Answer = ClaimKind::Answer;

/// Null until the player has a profile on the server.
Ref<UserModelsServices> Users(Scope& scope) {
  const auto users = scope.Resolve<UserModelsServices>();
  // A UID of -1 stands for no profile, and the caller must check for null before it asks the
  // server.
  return users->UID() != -1 ? users : nullptr;
}

IArenaServices& Server(Scope& scope) { return *scope.Resolve<IArenaServices>(); }

Task<ResponsePtr> AskForCredit(Details details, Scope& scope) {
  const auto users = Users(scope);
  // Without a profile no request is sent; the claim gets an empty reply at once.
  if (!users) return Completed(ResponsePtr());
  const auto credit = FromJson<ArenaCredit>(details);
  // Coins decide the route: 20 coins go out as exchange coins, and 0 coins with 3 tickets go out
  // as tickets.
  return credit.coins > 0 ? Server(scope).AddExchangeShopCoin({users->UID(), credit.coins})
                          : Server(scope).AddTicket({users->UID(), credit.tickets});
}

/// False if the reply holds no record.
bool TakeRecord(const Answer& answer, Scope& scope) {
  const auto latest = ResponseExtensions::GetData<ArenaUserServerData>(answer.reply);
  if (!latest) return false;
  UserModelsServices& users = *scope.Resolve<UserModelsServices>();
  // This swaps the pointer and does not edit the old record. Code that kept the earlier one across
  // a wait holds outdated data and has to read `ArenaData` again.
  users.ArenaData = latest;
  users.UpdateArenaUserDataLocal(*latest);
  return true;
}

void SettleCredit(Details details, const Answer& answer, Scope& scope) {
  if (!TakeRecord(answer, scope)) {
    Log::Warning("The arena's server did not take what was earned: {}", details.Dump());
  }
}

Task<ResponsePtr> AskForBattle(Details details, Scope& scope) {
  return Server(scope).StartBattle(FromJson<UIDAndUserIDPacket>(details));
}

void SettleBattle(Details details, const Answer& answer, Scope& scope) {
  auto& arena = PlayerData::Manager().ArenaRoammingData;
  // Follows the server's verdict in both directions, so a refusal also clears the mark. It is
  // saved before the record is taken and does not depend on the reply containing one.
  arena->HasPaidBattle = answer.reply->IsSuccess;
  arena.Save();
  TakeRecord(answer, scope);
}

Task<ResponsePtr> AskForPurchase(Details details, Scope& scope) {
  return Server(scope).RequestBuyExchangeShop(FromJson<ArenaRequestBuyExchageShop>(details));
}

void SettlePurchase(Details details, const Answer& answer, Scope& scope) {
  const auto shop = ResponseExtensions::GetData<ArenaExchangeShopUserData>(answer.reply);
  // The id comes from the request, since the reply is read for the shop's state alone.
  const int id = FromJson<ArenaRequestBuyExchageShop>(details).IdExchangeShop;
  const ArenaExchangeShopItem* offer =
      scope.Resolve<ArenaModeController>()->ExchangeShopController->GetExchangeShopConfig(id);
  // Nothing is granted when the reply has no shop data or the offer is no longer in the config.
  // Past this point the goods are handed out, so the check has to stay ahead of the rewards.
  if (!shop || !offer) return;
  // Used for both the coins spent and the goods gained, which ties the two together in the
  // tracking.
  const std::string source = fmt::format("{}_{}", ZQAnalyticsServiceSource::arena_exchange_shop, id);
  Utils::TrackingSpentReward(*MakeItem(ItemType::ExchangeShop, offer->coinCost), source);
  Utils::AddRewards(offer->GetBaseItem(), source);
  // The record may have been fetched anew during the request. Without one the next fetch brings the balance.
  UserModelsServices& users = *scope.Resolve<UserModelsServices>();
  const auto latest = users.ArenaData;
  if (!latest) return;
  latest->ExchangeShop = *shop;
  users.UpdateArenaUserDataLocal(*latest);
}

Task<ResponsePtr> SendReport(Details details, Scope& scope) {
  // The claim stores two things: the battle goes to the server, and `dayEnd` stays behind for
  // SettleReport to hand to the controller.
  return Server(scope).ArenaEndBattleGame(FromJson<ArenaEndBattleRequest>(details.At("battle")));
}

void SettleReport(Details details, const Answer& answer, Scope& scope) {
  scope.Resolve<ArenaModeController>()->TakeReport(ResponseExtensions::GetData<ArenaUserServerData>(answer.reply),
                                                   details.At("dayEnd").AsInt64());
}

Task<ResponsePtr> AskForSeason(Details details, Scope& scope) {
  return Server(scope).ArenaUpdateUserData({FromJson<ArenaUserServerData>(details.At("record")), false});
}

void SettleSeason(Details details, const Answer& answer, Scope& scope) {
  if (!answer.reply->IsSuccess) return;  // it had been paid already
  // The reward follows the place stored with the claim, not the current board, which may belong to
  // another season by the time the answer arrives.
  auto place = FromJson<RankServerUserTopNData>(details.At("place"));
  ArenaModeController& arena = *scope.Resolve<ArenaModeController>();
  arena.PaySeason(Utils::CombineBaseItem(arena.GetRewardModelsRank(place)));
}

/// What comes late may be an answer that was lost, with the record as it stood then. So that is fetched once more.
template <void (*settle)(Details, const Answer&, Scope&)>
void Settle(Details details, const Answer& answer, Scope& scope) {
  // Settles first and fetches second, so that the newer record replaces whatever the late answer
  // has stored.
  settle(details, answer, scope);
  if (answer.isLate) scope.Resolve<ArenaModeController>()->RefetchRecord().Forget();
}

// Ties each claim's name to the function that sends it and the one that settles it. Both read the
// same stored details, so a change to their JSON has to suit the two together. A new kind should
// be wrapped in Settle like the others, or its late answers would leave an old record in place.
const ClaimKinds kKinds{
    {ArenaCredit::kClaim, AskForCredit, Settle<SettleCredit>},
    {ArenaModeController::kBattleClaim, AskForBattle, Settle<SettleBattle>},
    {ArenaExchangeShopController::kPurchaseClaim, AskForPurchase, Settle<SettlePurchase>, /*bringsGoods=*/true},
    {ArenaModeController::kSeasonClaim, AskForSeason, Settle<SettleSeason>, /*bringsGoods=*/true},
    {ArenaModeController::kReportClaim, SendReport, Settle<SettleReport>}};

}  // namespace
