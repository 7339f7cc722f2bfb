/*
 * Registers the two records of the gold mine.
 */
#include "domain/records/gold_mine_records.h"

REGISTER_TYPE(EventGoldMineX2RoammingData)
REGISTER_TYPE(GoldMineRoammingData)
