/*
 * Fills in a live status and starts or cancels the module runs of its stacks, keeping one cancel
 * source for each run in the order of starting, so that the newest can be ended first.
 */
#include "combat/status/status_effect.h"

#include "combat/vitals/agent_vitals.h"
#include "platform/core/log.h"

void StatusEffect::Reset(std::shared_ptr<StatusEffectData> definition, StatusEffectTiming newTiming,
                         std::optional<float> newDuration, int stackCount) {
  data = std::move(definition);
  timing = newTiming;
  duration = newDuration.value_or(0);
  stack.Set(stackCount);
  ResetCounter();
}

void StatusEffect::EnableModules(Ref<IAgent> source, Ref<IAgent> agent, int newStack) {
  if (newStack < 1) return;
  const auto self = std::static_pointer_cast<StatusEffect>(shared_from_this());
  for (int i = 0; i < newStack; ++i) {
    for (const ModuleContainer& container : data->modules) {
      // A run just started may have killed the bearer and so removed this status; the remaining
      // runs must not begin then, and `started` is not raised.
      if (isRemoved) return;
      const CancelToken token =
          moduleTokenSources.emplace_back(CancelSource::Linked({agent->Vitals()->DeadCancellationTokenRef()})).Token();
      Guarded("a status module",
              [&] { container.module->EnableModule({source, agent, self, container.moduleInstance, token}).Forget(); });
    }
  }
  started();
}

void StatusEffect::DisableModules(std::optional<int> newStack) {
  if (newStack && *newStack < 1) return;
  if (!data->modules.empty() && moduleTokenSources.empty()) return;
  // Two stacks of a definition with three modules make 6 runs to end.
  size_t runs = newStack ? *newStack * data->modules.size() : moduleTokenSources.size();
  for (; runs > 0 && !moduleTokenSources.empty(); --runs) {
    const CancelSource newest = moduleTokenSources.back();
    moduleTokenSources.pop_back();
    newest.Cancel();
  }
  stopped();
  ResetCounter();
}
