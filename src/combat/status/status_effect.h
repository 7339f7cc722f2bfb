#pragma once

#include <optional>

#include "combat/status/status_effect_data.h"
#include "platform/core/reactive.h"

/// A status that a fighter bears now. Each stack that it was made with runs every module of its definition.
class StatusEffect : public Object {
 public:
  void Reset(std::shared_ptr<StatusEffectData> definition, StatusEffectTiming newTiming,
             std::optional<float> newDuration, int stackCount);
  void UpdateCounter(float interval) { durationCounter.Set(durationCounter.Value() + interval); }
  void ResetCounter() { durationCounter.Set(0); }
  void AddStacks(int count) { stack.Set(stack.Value() + count); }

  void EnableModules(Ref<IAgent> source, Ref<IAgent> agent, int newStack);
  /// Ends the runs of that many stacks, the newest first; without a count, of all.
  void DisableModules(std::optional<int> newStack = {});

  Event<> started;
  Event<> stopped;
  std::shared_ptr<StatusEffectData> data;
  StatusEffectTiming timing = StatusEffectTiming::Duration;
  /// What is left, in seconds or in the units of its event.
  float duration = 0;
  /// The share of the source's attack that a tick deals.
  float incrementalValue = 0;
  ReactiveProperty<int> stack;
  /// A stopwatch that its module runs share.
  ReactiveProperty<float> durationCounter;
  std::vector<CancelSource> moduleTokenSources;
  std::optional<CancelSource> timedTokenSource;
  /// A first tick can kill the bearer, and so remove a status while it is still being added.
  bool isRemoved = false;
};
