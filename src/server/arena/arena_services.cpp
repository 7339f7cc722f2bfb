/*
 * Turns each arena request into one call to its cloud route and names the type that the reply is
 * read as. Most calls ask for the player's whole arena record, while the shop purchase, the config
 * and the two bot calls ask for something else. No result is kept here, so callers take the new
 * state from the response.
 */
#include "server/arena/arena_services.h"

#include "platform/core/scope.h"
#include "server/cloud/cloud_call.h"

namespace Routes = CloudRoutes::Arena;

void ArenaServices::Inject(Scope& scope) {
  // The board service comes from the scope, so `Leaderboard` can be used only after injection.
  Leaderboard = scope.Resolve<ILeaderboardServices<ArenaLeaderboardScoreModel>>();
}

Task<ResponsePtr> ArenaServices::ArenaGetUserData(UIDAndUserIDPacket request) {
  // This is no coroutine, and `request` ends when the method returns. What the call still needs
  // after that must be held by the cloud request itself. The same goes for the methods below.
  return Cloud::Call<ArenaUserServerData>(Routes::URL_GetUserData, CloudRequest::Of(request));
}

Task<ResponsePtr> ArenaServices::ArenaUpdateUserData(ArenaUpdateUserDataRequestModels request) {
  return Cloud::Call<ArenaUserServerData>(Routes::URL_UpdateUserData, CloudRequest::Of(request));
}

Task<ResponsePtr> ArenaServices::CheckAndResetRank(ArenaCheckAndResetRankRequestModels request) {
  return Cloud::Call<ArenaUserServerData>(Routes::URL_CheckAndResetRank, CloudRequest::Of(request));
}

Task<ResponsePtr> ArenaServices::StartBattle(UIDAndUserIDPacket request) {
  return Cloud::Call<ArenaUserServerData>(Routes::URL_StartBattle, CloudRequest::Of(request));
}

Task<ResponsePtr> ArenaServices::ArenaEndBattleGame(ArenaEndBattleRequest request) {
  return Cloud::Call<ArenaUserServerData>(Routes::URL_EndBattle, CloudRequest::Of(request));
}

Task<ResponsePtr> ArenaServices::AddExchangeShopCoin(ArenaAddExchangeShopCoinRequestModel request) {
  return Cloud::Call<ArenaUserServerData>(Routes::URL_ClaimExchangeShopCoin, CloudRequest::Of(request));
}

Task<ResponsePtr> ArenaServices::AddTicket(ArenaAddTicketRequestModel request) {
  return Cloud::Call<ArenaUserServerData>(Routes::URL_AddTicket, CloudRequest::Of(request));
}

Task<ResponsePtr> ArenaServices::RequestBuyExchangeShop(ArenaRequestBuyExchageShop request) {
  // Read as the shop part alone, so code that expects an `ArenaUserServerData` here would have the
  // wrong type.
  return Cloud::Call<ArenaExchangeShopUserData>(Routes::URL_BuyExchangeShop, CloudRequest::Of(request));
}

// Sends no request data and gets the reply as text, which the caller has to parse.
Task<ResponsePtr> ArenaServices::ArenaGetConfigServer() { return Cloud::Text(Routes::URL_GetConfig); }

Task<ResponsePtr> ArenaServices::RequestCreateBot(ArenaRequestCreateBot request) {
  // The reply is the leaderboard with its arena scores, not one player's record.
  return Cloud::Call<GetLeaderboardResponseModels<ArenaLeaderboardScoreModel>>(Routes::URL_RequestCreateBot,
                                                                               CloudRequest::Of(request));
}

Task<ResponsePtr> ArenaServices::RequestModifyBot(ArenaRequestModifyBot request) {
  return Cloud::Call<GetLeaderboardResponseModels<ArenaLeaderboardScoreModel>>(Routes::URL_RequestModifyBot,
                                                                               CloudRequest::Of(request));
}
