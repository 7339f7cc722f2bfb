#pragma once

#include <functional>

/// What the battle's windows ask of the shop, which lies in a higher layer and fills `Global<BattleUiServices>()`.
struct BattleUiServices {
  // TODO(shop): the sum of `SkipReroll` over the active monthly gem cards.
  std::function<int()> freeRerolls = [] { return 0; };
};
