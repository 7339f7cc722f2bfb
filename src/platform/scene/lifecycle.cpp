/*
 * Keeps the lists of components whose hooks run each frame or step, and runs OnStart before those.
 * Add puts a component in the start queue or on its tick lists; Run first empties that queue, then
 * calls one hook down the lists of one tick. Hooks may add or remove components during a run, so
 * lists grow at the end, lose entries by nulling, and close up at the next Run.
 */
#include "platform/scene/lifecycle.h"

#include <algorithm>
#include <utility>

namespace detail {
namespace {

struct TickHook {
  void (Component::*hook)();
  const char* name;
};

// Indexed by Tick, so the order must match the enum and the `ticks` in kTraitsOf.
constexpr std::array<TickHook, kTickCount> kTickHooks = {{{&Component::OnPhysicsStep, "OnPhysicsStep"},
                                                          {&Component::OnFrame, "OnFrame"},
                                                          {&Component::OnLateFrame, "OnLateFrame"},
                                                          {&Component::OnEndOfFrame, "OnEndOfFrame"}}};

}  // namespace

void Lifecycle::Add(Component& component) {
  if (component.traits.starts && !component.started) {
    starting.emplace_back(component);
  } else {
    StartTicking(component);
  }
}

void Lifecycle::StartTicking(Component& component) {
  if (std::exchange(component.ticking, true)) return;
  for (size_t tick = 0; tick < kTickCount; ++tick) {
    if (!component.traits.ticks[tick]) continue;
    auto& components = lists[tick][component.traits.executionOrder].components;
    component.tickSlots[tick] = static_cast<uint32_t>(components.size());
    components.push_back(&component);
  }
}

void Lifecycle::Remove(Component& component) {
  if (!std::exchange(component.ticking, false)) return;
  for (size_t tick = 0; tick < kTickCount; ++tick) {
    if (!component.traits.ticks[tick]) continue;
    TickList& list = lists[tick][component.traits.executionOrder];
    // Erasing would shift the slots of others and upset a Run in progress. With A, B, C, removing
    // B leaves A, null, C; the next Run moves C to slot 1.
    list.components[component.tickSlots[tick]] = nullptr;
    list.hasGaps = true;
  }
}

void Lifecycle::SortByExecutionOrder(std::vector<Ref<Component>>& components) {
  // Destroyed components read as null and must go before `order` looks inside them.
  std::erase(components, nullptr);
  const auto order = [](const Ref<Component>& component) { return component->traits.executionOrder; };
  if (!std::ranges::is_sorted(components, {}, order)) std::ranges::stable_sort(components, {}, order);
}

void Lifecycle::RunStarts() {
  while (!starting.empty()) {
    // Taken out whole, because OnStart can queue more; the outer loop then starts those as well.
    auto batch = std::exchange(starting, {});
    SortByExecutionOrder(batch);
    for (const auto& component : batch) {
      // One disabled before its start is dropped here and queues again when enabled; one queued
      // twice starts once.
      if (!component || !component->running || std::exchange(component->started, true)) continue;
      StartTicking(*component);
      component->RunHook(&Component::OnStart, "OnStart");
    }
  }
}

void Lifecycle::Run(Tick which) {
  RunStarts();
  const auto tick = static_cast<size_t>(which);
  for (auto& [order, list] : lists[tick]) {
    auto& components = list.components;
    if (std::exchange(list.hasGaps, false)) {
      std::erase(components, nullptr);
      for (uint32_t slot = 0; Component * component : components) component->tickSlots[tick] = slot++;
    }
    // Those that are enabled meanwhile wait for the next run.
    for (size_t i = 0, count = components.size(); i < count; ++i) {
      // Null if it was removed earlier in this same run.
      if (components[i]) components[i]->RunHook(kTickHooks[tick].hook, kTickHooks[tick].name);
    }
  }
}

void Lifecycle::EndFrame() {
  while (!destructions.empty() || !remains.empty()) {
    // The list is swapped out first, since a destruction can queue another, which the outer loop
    // picks up.
    for (const auto& destruction : std::exchange(destructions, {})) destruction();
    std::exchange(remains, {}).clear();
  }
}

}  // namespace detail
