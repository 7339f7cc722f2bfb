#include "combat/heroes/mastery_bonus.h"

#include "config/core/config_utils.h"
#include "config/setup/game_setup.h"
#include "domain/player/player_data.h"
#include "domain/records/mastery_record.h"
#include "domain/time/time_manager.h"

namespace MasteryBonus {

bool IsBoostRunning() {
  return TimeManager::Instance().NowInSeconds() < PlayerData::Manager().MasteryRoamingData->timeBoots;
}

bool IsRunBoosted() { return GameSetup::IsInstanceValid() && GameSetup::Instance()->IsBootMastery; }

int EffectiveLevel(MasteryType type, bool isBoosted) {
  const int level = PlayerData::Manager().MasteryRoamingData->GetMasteryItemUserData(type).Level;
  if (level < 1) return 0;
  return isBoosted ? level + 1 : level;
}

float Stat(MasteryType type, bool isBoosted) {
  return ConfigUtils::GetDatabase<MasteryScriptableObject>()->GetStat(type, EffectiveLevel(type, isBoosted) - 1);
}

Worth InRun(MasteryType type) {
  const MasteryItemData* mastery = ConfigUtils::GetDatabase<MasteryScriptableObject>()->GetMasteryItemData(type);
  if (!mastery) return {};
  const float stat = Stat(type, IsRunBoosted());
  return mastery->operation == MathOperation::Add ? Worth{.flat = stat} : Worth{.share = stat / 100};
}

}  // namespace MasteryBonus
