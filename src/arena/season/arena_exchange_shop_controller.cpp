#include "arena/season/arena_exchange_shop_controller.h"

#include "app/game_data/game_data.h"
#include "config/core/config_utils.h"
#include "platform/core/scope.h"

void ArenaExchangeShopController::Inject(Scope& scope) {
  gameData = scope.Resolve<GameData>();
  ArenaService = scope.Resolve<IArenaServices>();
}

const ArenaExchangeShopItem* ArenaExchangeShopController::GetExchangeShopConfig(int id) const {
  return FindRow(ConfigUtils::GetDatabase<ArenaPvPConfig>()->exchangeShopItems, &ArenaExchangeShopItem::exchangeId, id);
}

UserValueData ArenaExchangeShopController::GetExchangeShopUserData(int id) const {
  const auto record = gameData->Users ? gameData->Users->ArenaData : nullptr;
  return record ? record->ExchangeShop.GetUserValue(id) : UserValueData{.idKey = id};
}

void ArenaExchangeShopController::ExchangeItem(const ArenaExchangeShopItem& itemData,
                                               std::function<void()> onConfirmExchange) {}

Task<> ArenaExchangeShopController::BuyExchangeShop(int id) { co_return; }
