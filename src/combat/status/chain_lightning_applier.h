#pragma once

#include "combat/vitals/agent.h"
#include "platform/core/task.h"
#include "platform/data/fields.h"

/// How far chain lightning reaches and how hard it hits.
struct ChainLightningConfig {
  static constexpr const char* kKey = "Data-ChainLightningConfig-StatusPresets-ChainLightning.asset";

  float bonusDamage = 0;  // of the first hit, in percent of the source's attack
  int maxTargets = 0;
  float firstRange = 0;  // in which a chain without a first target looks for one
  float range = 0;       // of each jump
  float damageDecreasePercent = 0;
  FIELDS(ChainLightningConfig, bonusDamage, maxTargets, firstRange, range, damageDecreasePercent)
};

/// Lightning that jumps from each enemy to the nearest that it has not struck, weaker each time, until a shield stops
/// it. Every hit rolls the source's boons that ride on lightning.
struct ChainLightningApplier {
  /// Without a first target it starts with the enemy nearest to the agent.
  static Task<> ApplyChainLightningStatusEffect(Ref<IAgent> agent, Ref<IAgent> firstTarget, bool showZapOnSource,
                                                bool lightningFromSource, CancelToken cancellationToken = {});

  /// May call down a bolt, and with Double Thunder a second.
  static Task<> ThunderStrike57(Ref<IAgent> source, Ref<IAgent> target);
  /// May burn the target.
  static void FireLightningDuo62(const Ref<IAgent>& source, const Ref<IAgent>& target);
  /// May poison the target.
  static void PoisonLightningDuo65(const Ref<IAgent>& source, const Ref<IAgent>& target);
};
