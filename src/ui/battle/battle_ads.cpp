/*
 * Sends a request for an ad in battle to the game data, or to the general helper when there is
 * none.
 */
#include "ui/battle/battle_ads.h"

#include "ui/framework/utils/service_utils.h"
#include "ui/framework/windows/game_data_access.h"

void ShowBattleAds(const Ref<IGameData>& gameData, AdsType type, std::function<void()> onComplete) {
  if (gameData) return gameData->ShowAds(type, std::move(onComplete));
  Utils::ShowAds(type, std::move(onComplete));
}
