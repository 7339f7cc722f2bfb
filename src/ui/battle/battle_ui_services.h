#pragma once

#include <functional>

/// What the battle's windows ask of the shop, which lies in a higher layer and fills `Global<BattleUiServices>()`.
struct BattleUiServices {
  /// How many rerolls of boons cost nothing in each run.
  std::function<int()> freeRerolls = [] { return 0; };
};
