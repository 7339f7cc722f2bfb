#pragma once

#include <vector>

#include "config/summons/summon_boxes.h"

// The boxes that rooms drop during a run. A special drop is an item of equipment or of hero shards.

/// A box that a run may drop, and how often.
struct GachaWrapperConfig {
  bool HasItemSpecial() const;

  int idBox = 0;
  int countMax = 0;  // in one run
  float rate = 0;
  FIELDS(GachaWrapperConfig, idBox, countMax, rate)
};

/// The boxes of a run. `opened` is the caller's count of openings, one for each wrapper.
struct GachaConfig {
  bool CanGacha(const std::vector<int>& opened) const;
  /// The position of the wrapper drawn: the first when none is eligible, and -1 when there are none at all.
  int GetRandom(const std::vector<int>& opened, bool canDropItemSpecial) const;
  const GachaWrapperConfig* GetWrapperConfig(int idBox) const {
    return FindRow(wrapers, &GachaWrapperConfig::idBox, idBox);
  }
  /// Throws when there is no wrapper of that box.
  void SetData(int idBox, int countMax, float rate);

  int id = 0;
  std::vector<GachaWrapperConfig> wrapers;
  FIELDS(GachaConfig, id, wrapers)
};

/// What one dropped box can hold.
struct GachaBoxConfig {
  /// The bonuses are fractions: 1 doubles the weight.
  const GachaTypeConfig& GetRandom(float increaseRateShardRainbow, float increaseDropEquipment) const;
  const GachaTypeConfig& GetRandomDungeon(bool canDropItemSpecial) const;

  int idBox = 0;
  std::vector<GachaTypeConfig> gachaTypes;
  FIELDS(GachaBoxConfig, idBox, gachaTypes)
};
