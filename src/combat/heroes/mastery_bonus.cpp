#include "combat/heroes/mastery_bonus.h"

#include "config/core/config_utils.h"
#include "domain/player/player_data.h"
#include "domain/records/mastery_record.h"
#include "domain/time/time_manager.h"

int MasteryBonus::EffectiveLevel(MasteryType type) {
  MasteryRoamingData& record = *PlayerData::Manager().MasteryRoamingData;
  const int level = record.GetMasteryItemUserData(type).Level;
  if (level < 1) return 0;
  return TimeManager::Instance().NowInSeconds() < record.timeBoots ? level + 1 : level;
}

float MasteryBonus::Stat(MasteryType type) {
  return ConfigUtils::GetDatabase<MasteryScriptableObject>()->GetStat(type, EffectiveLevel(type) - 1);
}
