/*
 * Registers the saved records of arena, boss raid and leaderboard.
 */
#include "domain/records/ranked_records.h"

REGISTER_TYPE(ArenaRoammingData)
REGISTER_TYPE(BossRaidRoammingData)
REGISTER_TYPE(LeaderboardRoamingData)
