#pragma once

#include "combat/status/status_module.h"

/// Slows a character's movement and animation by `baseValue` percent, and deals the Frost Bite boon's hits.
class SlowDownForAWhile : public Module {
 public:
  Task<> EnableModule(ModuleRun run) override;

 private:
  static Task<> ApplyDamageOverTime(ModuleRun run);
};

/// Tints a character blue.
class SlowVFXModule : public Module {
 public:
  Task<> EnableModule(ModuleRun run) override;
};
