#pragma once

#include "config/enums/gacha_types.h"

/// The two guarantees of a summon: a good result at every tenth opening, and one of the best at a longer interval. It
/// works on the counts in the gacha record, and does not save.
class Pity {
 public:
  static constexpr int kShortInterval = 10;

  static Pity Of(GachaBoxType box, int longInterval);
  /// For a banner whose content rotates.
  static Pity OfSeason(int season, GachaBoxType box, int longInterval);

  void CountOpening() {
    ++shortCount;
    ++longCount;
  }
  bool IsShortDue() const { return shortCount >= kShortInterval; }
  bool IsLongDue() const { return longCount >= longInterval; }
  void RestartShort() { shortCount = 0; }
  void RestartBoth() { shortCount = longCount = 0; }

 private:
  Pity(int& shortCount, int& longCount, int longInterval)
      : shortCount(shortCount), longCount(longCount), longInterval(longInterval) {}

  int& shortCount;
  int& longCount;
  int longInterval;
};
