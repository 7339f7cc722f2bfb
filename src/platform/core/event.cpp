/*
 * Keeps an event's handlers as shared slots that can be added, ended and called while a call is
 * already running. Ending a subscription only marks its slot; Sweep removes ended slots later,
 * when no Call is walking the list.
 */
#include "platform/core/event.h"

#include <algorithm>
#include <ranges>
#include <utility>

void Subscription::Dispose() const {
  // This copy keeps the connection alive, as the steps below may destroy the Subscription itself.
  // The flag is set before them, so a nested Dispose returns at once.
  const auto held = connection;
  if (!held || std::exchange(held->disposed, true)) return;
  held->tokens.clear();
  if (const auto onDispose = std::exchange(held->onDispose, {})) onDispose();
}

Subscription Subscription::Until(const CancelToken& token) const {
  if (IsActive()) {
    // Weak, because the connection stores this registration: a shared pointer would form a cycle
    // through the token's state.
    auto registration = token.OnCancel([weak = std::weak_ptr(connection)] { Subscription(weak.lock()).Dispose(); });
    connection->tokens.push_back(std::move(registration));
  }
  return *this;
}

void Subscriptions::Clear() {
  for (const Subscription& subscription : std::exchange(all, {})) subscription.Dispose();
}

namespace detail {

struct Handlers::List {
  struct Slot : Connection {
    MethodId method;
    std::function<void(void*)> call;
  };

  /// Ended slots stay in place while any call is walking the list.
  void Sweep() {
    if (callsUnderWay > 0) return;
    // They are destroyed only once the list is whole again, since what a handler captured may use this event.
    std::vector<std::shared_ptr<Slot>> ended;
    for (auto& slot : slots) {
      if (!slot->IsActive()) ended.push_back(std::move(slot));
    }
    std::erase(slots, nullptr);
  }

  std::vector<std::shared_ptr<Slot>> slots;
  int callsUnderWay = 0;
};

Subscription Handlers::Add(const Object* owner, MethodId method, std::function<void(void*)> call) {
  if (!list) list = std::make_shared<List>();
  // Sweeping just before the vector would grow keeps ended slots from piling up in an event that
  // is never called.
  if (list->slots.size() == list->slots.capacity()) list->Sweep();
  auto slot = std::make_shared<List::Slot>();
  if (owner) slot->owner = Life(*owner);
  slot->method = method;
  slot->call = std::move(call);
  list->slots.push_back(slot);
  return Subscription(std::move(slot));
}

// Ends only the newest active match, so a handler added twice needs two removals.
void Handlers::Remove(const Object& owner, MethodId method) {
  if (!list) return;
  for (auto slot = list->slots.rbegin(); slot != list->slots.rend(); ++slot) {
    if ((*slot)->IsActive() && (*slot)->owner.Memory() == &owner && (*slot)->method == method) {
      return Subscription(*slot).Dispose();
    }
  }
}

void Handlers::RemoveAll(const Object* owner) {
  if (!list) return;
  for (const auto& slot : list->slots) {
    if (!owner || slot->owner.Memory() == owner) Subscription(slot).Dispose();
  }
  list->Sweep();
}

bool Handlers::IsEmpty() const {
  return !list || std::ranges::none_of(list->slots, [](const auto& slot) { return slot->IsActive(); });
}

void Handlers::Call(void* arguments) const {
  if (!list) return;
  // Its share of the list lets a handler destroy the event during the call, and its destructor
  // restores the counter even if a handler throws.
  struct Walk {
    const std::shared_ptr<List> list;
    bool sawEnded = false;
    ~Walk() {
      --list->callsUnderWay;
      if (sawEnded) list->Sweep();
    }
  } walk{list};
  ++list->callsUnderWay;
  // The count is fixed first, so handlers added during this call wait for the next one. Adding may
  // reallocate the vector, hence the index instead of an iterator.
  for (size_t i = 0, count = list->slots.size(); i < count; ++i) {
    List::Slot& slot = *walk.list->slots[i];
    if (slot.IsActive()) {
      slot.call(arguments);
    } else {
      walk.sawEnded = true;
    }
  }
}

}  // namespace detail
