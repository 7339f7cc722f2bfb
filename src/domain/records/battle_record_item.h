#pragma once

#include <cstdint>

#include "platform/data/fields.h"
#include "platform/time/date_time.h"

/// One fight of the survival event or the boss raid.
struct BattleRecordItem {
  DateTime Time;
  int Duration = 0;  // whole seconds
  int64_t PlayerDamageDeal = 0;
  FIELDS(BattleRecordItem, Time, Duration, PlayerDamageDeal)
};
