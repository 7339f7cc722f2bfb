#pragma once

#include <functional>

#include "combat/status/status_module.h"

/// A module that acts at once, and again after each interval of game time.
class OverTimeModule : public Module {
 public:
  AttachModuleInstanceAttribute AttachModuleInstance() const override { return {&typeid(DamageOverTimeInstance)}; }

 protected:
  /// `tick` may change the interval. The ticks stop if the source is destroyed, since they go by its stats.
  static Task<> Repeat(ModuleRun run, std::function<void(float& interval)> tick);
};

/// Deals the status's share of the source's attack, in the element that suits its kind.
class DamageOverTimeModule : public OverTimeModule {
 public:
  Task<> EnableModule(ModuleRun run) override;
};

/// Deals the definition's `baseValue`, as it is at each tick.
class BleedDOTModule : public OverTimeModule {
 public:
  Task<> EnableModule(ModuleRun run) override;
};

/// Poison's ticks, and the Poison Shock boon's hit when the stacks reach its threshold.
class PoisonDOTModule : public OverTimeModule {
 public:
  Task<> EnableModule(ModuleRun run) override;
};

/// A burn's ticks, which several boons quicken or raise, and the hits of the Fire Technique boon.
class FireDOTModule : public OverTimeModule {
 public:
  Task<> EnableModule(ModuleRun run) override;

 private:
  static Task<> RunFirstLoop(ModuleRun run);
  static Task<> RunSecondLoop(ModuleRun run);
};

/// Heals `baseValue` percent of the maximum health that the bearer had at the start.
class HealOverTimeModule : public OverTimeModule {
 public:
  Task<> EnableModule(ModuleRun run) override;
};
