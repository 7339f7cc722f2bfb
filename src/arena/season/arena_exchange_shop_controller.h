#pragma once

#include <functional>

#include "config/modes/arena_table.h"
#include "server/arena/arena_services.h"

class ArenaModeController;
class ServerClaims;
class UserModelsServices;

/// The shop that sells for the arena's coins. The back end keeps the coins and counts the purchases.
class ArenaExchangeShopController : public Object {
 public:
  static constexpr const char* kPurchaseClaim = "arena_purchase";

  void Inject(Scope& scope) override;

  /// Null for an unknown offer.
  const ArenaExchangeShopItem* GetExchangeShopConfig(int id) const;
  /// How often the player has bought it.
  UserValueData GetExchangeShopUserData(int id) const;
  /// Asks the player first. The callback follows every purchase that was confirmed, even one that failed.
  void ExchangeItem(const ArenaExchangeShopItem& itemData, std::function<void()> onConfirmExchange);
  Task<> BuyExchangeShop(int id);

 private:
  bool CanAsk() const;
  Task<> Confirm(int id, std::function<void()> onConfirmExchange);

  Ref<ArenaModeController> arena;
  Ref<UserModelsServices> users;
  Ref<ServerClaims> claims;
};
