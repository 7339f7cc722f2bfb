#pragma once

#include <functional>

#include "config/ads/ads_type.h"
#include "platform/core/ref.h"

class IGameData;

/// Shows a rewarded ad in a battle. Calls back only for one that was watched, or that the player may skip. A test scene
/// has no game data, and there ads have no limit.
void ShowBattleAds(const Ref<IGameData>& gameData, AdsType type, std::function<void()> onComplete);
