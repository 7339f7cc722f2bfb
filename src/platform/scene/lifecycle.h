#pragma once

#include <array>
#include <functional>
#include <map>
#include <memory>
#include <vector>

#include "platform/scene/component.h"

namespace detail {

/// Knows which components are due which hook, and holds destroyed objects in memory until the frame is over, so that
/// code which destroys its own object can still return safely.
class Lifecycle {
 public:
  int NextInstanceId() { return ++lastInstanceId; }

  /// A component was enabled or disabled.
  void Add(Component& component);
  void Remove(Component& component);

  /// Drops those that are gone, and keeps the order among equals.
  static void SortByExecutionOrder(std::vector<Ref<Component>>& components);

  void RunStarts();
  /// By execution order, then in the order of enabling. Starts that are due run first.
  void Run(Tick tick);

  void AtEndOfFrame(std::function<void()> destruction) { destructions.push_back(std::move(destruction)); }
  void KeepUntilEndOfFrame(std::shared_ptr<Object> object) { remains.push_back(std::move(object)); }
  void EndFrame();

 private:
  struct TickList {
    /// A component that leaves makes a gap, which the next run closes.
    std::vector<Component*> components;
    bool hasGaps = false;
  };

  void StartTicking(Component& component);

  std::array<std::map<int, TickList>, kTickCount> lists;
  std::vector<Ref<Component>> starting;
  std::vector<std::function<void()>> destructions;
  std::vector<std::shared_ptr<Object>> remains;
  int lastInstanceId = 0;
};

}  // namespace detail
