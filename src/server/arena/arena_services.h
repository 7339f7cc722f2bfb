/*
 * Separates what the arena can ask of the server from the class that asks it. Callers work against
 * the interface, pass a request model by value and wait on a task for the response. The response
 * type is the same for all calls, so the caller has to know which data each one carries.
 */
#pragma once

#include "server/arena/arena_models.h"
#include "server/boards/leaderboard_services.h"

/// A player's arena record on the server. Unless a call says otherwise its reply carries the `ArenaUserServerData`
/// as it then stands, or is the ban command.
class IArenaServices {
 public:
  // Virtual, so that deleting through the interface also runs the destructor of the class behind
  // it.
  virtual ~IArenaServices() = default;

  virtual Task<ResponsePtr> ArenaGetUserData(UIDAndUserIDPacket request) = 0;
  virtual Task<ResponsePtr> ArenaUpdateUserData(ArenaUpdateUserDataRequestModels request) = 0;
  virtual Task<ResponsePtr> CheckAndResetRank(ArenaCheckAndResetRankRequestModels request) = 0;
  virtual Task<ResponsePtr> StartBattle(UIDAndUserIDPacket request) = 0;
  // The request's Elo changes have no sign; `BattleResult` says which side won.
  virtual Task<ResponsePtr> ArenaEndBattleGame(ArenaEndBattleRequest request) = 0;
  virtual Task<ResponsePtr> AddExchangeShopCoin(ArenaAddExchangeShopCoinRequestModel request) = 0;
  virtual Task<ResponsePtr> AddTicket(ArenaAddTicketRequestModel request) = 0;
  /// Carries `ArenaExchangeShopUserData`.
  virtual Task<ResponsePtr> RequestBuyExchangeShop(ArenaRequestBuyExchageShop request) = 0;
  /// Carries the text of a `BaseEventSeasonConfigServer`.
  virtual Task<ResponsePtr> ArenaGetConfigServer() = 0;
  /// For tools. Both carry the board, as a `GetLeaderboardResponseModels`.
  virtual Task<ResponsePtr> RequestCreateBot(ArenaRequestCreateBot request) = 0;
  virtual Task<ResponsePtr> RequestModifyBot(ArenaRequestModifyBot request) = 0;

  // Part of the interface, so that its users reach the board without knowing the class behind it.
  // An implementation has to fill it in, and `ArenaServices` does so in `Inject`.
  Ref<ILeaderboardServices<ArenaLeaderboardScoreModel>> Leaderboard;
};

// Sends the calls to the cloud. `Inject` overrides the one of `Object`, as the interface declares
// none, and has to run before `Leaderboard` is used. The class adds no fields of its own.
class ArenaServices : public Object, public IArenaServices {
 public:
  void Inject(Scope& scope) override;

  Task<ResponsePtr> ArenaGetUserData(UIDAndUserIDPacket request) override;
  Task<ResponsePtr> ArenaUpdateUserData(ArenaUpdateUserDataRequestModels request) override;
  Task<ResponsePtr> CheckAndResetRank(ArenaCheckAndResetRankRequestModels request) override;
  Task<ResponsePtr> StartBattle(UIDAndUserIDPacket request) override;
  Task<ResponsePtr> ArenaEndBattleGame(ArenaEndBattleRequest request) override;
  Task<ResponsePtr> AddExchangeShopCoin(ArenaAddExchangeShopCoinRequestModel request) override;
  Task<ResponsePtr> AddTicket(ArenaAddTicketRequestModel request) override;
  Task<ResponsePtr> RequestBuyExchangeShop(ArenaRequestBuyExchageShop request) override;
  Task<ResponsePtr> ArenaGetConfigServer() override;
  Task<ResponsePtr> RequestCreateBot(ArenaRequestCreateBot request) override;
  Task<ResponsePtr> RequestModifyBot(ArenaRequestModifyBot request) override;
};
