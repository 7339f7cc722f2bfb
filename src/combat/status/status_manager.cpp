/*
 * Keeps the list of statuses on a fighter and decides what a new application does to it. The ways
 * to add a status meet in one AddStatusEffect, which runs the definition's conditions, then
 * refuses, merges or replaces, and sends a new status through Create and Start. The caller then
 * attaches what will end it: a timer, an event or a predicate. The removal of a whole status goes
 * through the RemoveStatusEffect that takes the status itself, where `isRemoved` lets only the
 * first call act. Time can be switched from the clock to an event for all timed statuses at once.
 */
#include "combat/status/status_manager.h"

#include <algorithm>
#include <cmath>

#include "combat/vitals/agent_vitals.h"
#include "platform/core/bus.h"
#include "platform/core/clock.h"
#include "platform/core/log.h"
#include "platform/core/wait.h"

REGISTER_COMPONENT(StatusManager)

namespace {

struct GlobalStatusTime {
  Event<float> s_globalTimeEvent;
  Subscription listener;
  bool _overrideGlobalTime = false;
};

bool IsTimeOverridden() { return Global<GlobalStatusTime>()._overrideGlobalTime; }

void ReportIfMissing(const StatusManager::Definition& data) {
  if (!data) Log::Error("The given Status Effect Data is null!");
}

void Announce(const Ref<IAgent>& onAgent, const StatusEffect& status, bool added, int stack) {
  Bus::Publish(OnStatusEffectChanged{onAgent, status.data->statusIdentifier, added, stack});
}

// A tie goes to the new duration, so 5 replaces 5. A negative one, being unlimited, beats whatever
// is there, while 60 does not beat an existing -1.
bool Outlasts(float duration, const StatusEffect& first) {
  return duration < 0 || (duration >= first.duration && first.duration >= 0);
}

}  // namespace

/// One request to add a status, with its defaults filled in.
struct StatusManager::Application {
  Definition data;
  Ref<IAgent> source;
  Ref<IAgent> onAgent;
  StatusEffectTiming timing;
  float duration;
  int stack;
  OnAdded onAdded;
};

void StatusManager::SetGlobalTimeOverride(Event<>& event, float interval) {
  GlobalStatusTime& time = Global<GlobalStatusTime>();
  // The first override stays until it is unset; a second call changes neither the event nor the
  // interval.
  if (std::exchange(time._overrideGlobalTime, true)) return;
  time.listener = event.Subscribe([interval] { Global<GlobalStatusTime>().s_globalTimeEvent(interval); });
}

void StatusManager::UnsetGlobalTimeOverride() {
  GlobalStatusTime& time = Global<GlobalStatusTime>();
  if (std::exchange(time._overrideGlobalTime, false)) time.listener.Dispose();
}

void StatusManager::OnCreate() {
  _agent = GetComponentInParent<IAgent>();
  _agent->Vitals()->OnKilled.Subscribe(this, &StatusManager::HandleOnKilled);
  _agent->Vitals()->OnRevived.Subscribe(this, [this] { effectBeforeDeath.clear(); });
}

void StatusManager::HandleOnKilled() {
  // The kinds are noted before the removal takes the statuses off the list. DiedWith answers from
  // these notes until a revival clears them.
  for (const Status& status : _effects) effectBeforeDeath.push_back(status->data->statusIdentifier);
  RemoveAllStatusEffects(_agent);
}

StatusManager::Status StatusManager::AddStatusEffect(Definition data, Ref<IAgent> source, Ref<IAgent> onAgent,
                                                     StatusEffectTiming timing, std::optional<float> duration,
                                                     int stack, std::optional<int> maxStack, const OnAdded& onAdded) {
  if (stack < 1) return nullptr;
  if (!data) throw std::invalid_argument("Attempted to add a null StatusEffect to a Component. This is not allowed.");
  if (duration && *duration < 0) return nullptr;
  Application application{data, source, onAgent, timing, duration.value_or(data->duration), stack, onAdded};
  if (!application.onAdded) application.onAdded = [](StatusEffect&) {};
  const int limit = maxStack.value_or(data->maxStack);
  // The conditions can add and remove statuses, so those of the same kind are looked up only after
  // they have run.
  if (!RunConditions(application, duration.has_value())) return nullptr;

  const std::vector<Status> sameKind = GetStatusEffects({}, data->statusIdentifier);
  if (!data->allowEffectStacking) {
    application.stack = 1;
    if (!sameKind.empty() && !Replaces(application, *sameKind.front())) return nullptr;
    RemoveStacks(sameKind, onAgent);
    return Create(application);
  }
  switch (data->stackingBehaviour) {
    case StackingBehaviour::StackNewStatusEffect:
      return AddAsNewStack(application, limit);
    case StackingBehaviour::StackDuration:
    case StackingBehaviour::StackValue:
    case StackingBehaviour::StackValueAndResetDuration:
      if (sameKind.empty()) return Create(application);
      StackInPlace(application, *sameKind.front(), limit);
      // Null here means that no new status was made, not that nothing happened. The oldest status
      // of the kind took the application, and what ends it is already in place.
      return nullptr;
  }
  throw std::out_of_range(fmt::format("{} has no such stacking behaviour", data->title));
}

bool StatusManager::RunConditions(const Application& application, bool hasOwnDuration) {
  const Ref<IAgent>& onAgent = application.onAgent;
  std::vector<const StatusEffectData::Condition*> removals;
  bool isBlocked = false;
  for (const StatusEffectData::Condition& condition : application.data->conditions) {
    const Definition searchable = condition.searchable.Get();
    if (!searchable) {
      Log::Error("A condition of {} has nothing to search for", application.data->title);
      continue;
    }
    // Tested one by one: a status added by an earlier condition counts for the later ones, while
    // removals wait until the whole list has been gone through.
    if (HasStatus(searchable->statusIdentifier) != condition.exists) continue;
    const Definition data = condition.data.Get();
    if (!condition.add) {
      data == application.data ? void(isBlocked = true) : removals.push_back(&condition);
    } else if (condition.timing == ConditionalTiming::Duration) {
      AddStatusEffect(data, application.source, onAgent, condition.duration, 1, -1);
    } else if (condition.timing == ConditionalTiming::Inherited && hasOwnDuration) {
      AddStatusEffect(data, application.source, onAgent, application.duration, 1, -1);
    } else {
      // Reached for Infinite, and for Inherited when the application came without a duration of
      // its own.
      AddStatusEffect(data, application.source, onAgent, 1);
    }
  }
  // Removals by definition go first, then by name, then by group; the stable sort keeps the
  // authored order within each.
  std::ranges::stable_sort(removals, {}, &StatusEffectData::Condition::configurable);
  for (const StatusEffectData::Condition* removal : removals) {
    if (removal->configurable == ConditionalConfigurable::Data) RemoveStatusEffect(removal->data.Get(), onAgent);
    if (removal->configurable == ConditionalConfigurable::Name) RemoveStatusEffect(removal->comparableName, onAgent);
    if (removal->configurable == ConditionalConfigurable::Group) RemoveAllStatusEffects(removal->group, onAgent);
  }
  return !isBlocked;
}

StatusManager::Status StatusManager::AddAsNewStack(Application application, int maxStack) {
  int total = 0;
  Status infinite;
  for (const Status& status : GetStatusEffects({}, {}, application.data)) {
    total += status->stack.Value();
    if (status->timing == StatusEffectTiming::Infinite) infinite = status;
  }
  if (total > 0 && maxStack >= 0) {
    if (total >= maxStack) return nullptr;
    // With a limit of 5 and 3 stacks present, a request for 4 is cut to 2.
    application.stack = std::min(application.stack, maxStack - total);
  }
  if (!infinite || application.timing != StatusEffectTiming::Infinite) return Create(application);
  infinite->AddStacks(application.stack);
  // The earlier runs go on, and Start runs the modules just for the added stacks, since the
  // application still carries that number.
  return Start(application, infinite);
}

void StatusManager::StackInPlace(const Application& application, StatusEffect& first, int maxStack) {
  const StackingBehaviour behaviour = application.data->stackingBehaviour;
  // Set before the limit is looked at, so a status with full stacks still gets its time back.
  if (behaviour == StackingBehaviour::StackValueAndResetDuration) first.duration = application.duration;
  if (maxStack >= 0 && first.stack.Value() >= maxStack) {
    if (behaviour == StackingBehaviour::StackDuration) application.onAdded(first);
    return;
  }
  if (behaviour == StackingBehaviour::StackDuration) {
    // Expire reads this field each frame, so the longer time takes effect without a new timer.
    // With 4 seconds left, two stacks of 3 seconds make 10.
    first.duration += application.duration * static_cast<float>(application.stack);
  }
  first.AddStacks(application.stack);
  if (!first.isRemoved) Announce(application.onAgent, first, true, first.stack.Value());
  application.onAdded(first);
}

// Tells whether the application should take the place of the oldest status of its kind. It may
// rewrite the application's definition and duration on the way to true, so the caller must create
// the status from that same object.
bool StatusManager::Replaces(Application& application, StatusEffect& first) {
  const float value = application.data->baseValue;
  const float oldValue = first.data->baseValue;
  switch (application.data->nonStackingBehaviour) {
    case NonStackingBehaviour::MatchHighestValue: {
      if (application.duration < 0 || first.duration < 0) {
        // An unlimited time cannot be converted, so the greater value wins, and an equal one
        // replaces only if the newcomer is unlimited.
        return value == oldValue ? application.duration < 0 : value > oldValue;
      }
      Definition weaker = first.data;
      float weakerDuration = first.duration;
      if (value < oldValue) {
        // The stronger definition ends up in the application. `weaker` is a copy of the pointer,
        // so the swap leaves the live status as it was.
        std::swap(application.data, weaker);
        std::swap(application.duration, weakerDuration);
      }
      const float strength = application.data->baseValue;
      if (strength == 0 || weaker->baseValue == 0) {
        Log::Error("{} has a base value of 0! This will cause an error!",
                   (strength == 0 ? application.data : weaker)->title);
      }
      // The weaker side's time is converted by strength: 20 for 4 seconds, over 10 with 6 seconds
      // left, gives 4 + 6 / 2 = 7 seconds at 20.
      application.duration += weakerDuration / std::abs(strength / weaker->baseValue);
      return true;
    }
    case NonStackingBehaviour::TakeHighestValue:
      // Signs are ignored, so -30 beats 20, and the duration settles a tie.
      if (std::abs(value) != std::abs(oldValue)) return std::abs(value) > std::abs(oldValue);
      return Outlasts(application.duration, first);
    case NonStackingBehaviour::TakeHighestDuration:
      return Outlasts(application.duration, first);
    case NonStackingBehaviour::TakeNewest:
      return true;
    case NonStackingBehaviour::TakeOldestAndResetDuration:
      first.duration = application.duration;
      application.onAdded(first);
      return false;
    case NonStackingBehaviour::TakeOldest:
      break;
  }
  return false;
}

StatusManager::Status StatusManager::Create(const Application& application) {
  const auto status = std::make_shared<StatusEffect>();
  status->Reset(application.data, application.timing, application.duration, application.stack);
  // Listed before it starts, so that a first tick that kills finds the status in the list and can
  // have it removed.
  _effects.push_back(status);
  return Start(application, status);
}

StatusManager::Status StatusManager::Start(const Application& application, Status status) {
  // This comes before the modules, so that fields which the caller sets on the status are in place
  // for the first tick.
  application.onAdded(*status);
  valueUpdate(*status);
  status->EnableModules(application.source, application.onAgent, application.stack);
  // After a first tick that killed, the last word on the status is its removal.
  if (!status->isRemoved) Announce(application.onAgent, *status, true, application.stack);
  return status;
}

StatusManager::Status StatusManager::AddStatusEffect(Definition data, Ref<IAgent> source, Ref<IAgent> onAgent,
                                                     std::optional<float> duration, int stack, int maxStack,
                                                     const OnAdded& onAdded) {
  if (LockStatus) return nullptr;
  ReportIfMissing(data);
  if (onAgent->Vitals()->IsDead) return nullptr;
  const Status status =
      AddStatusEffect(data, source, onAgent, StatusEffectTiming::Duration, duration, stack, maxStack, onAdded);
  if (status && !status->isRemoved) Expire(status, onAgent).Forget();
  return status;
}

StatusManager::Status StatusManager::AddStatusEffect(Definition data, Ref<IAgent> source, Ref<IAgent> onAgent,
                                                     int stack) {
  return AddStatusEffect(data, source, onAgent, StatusEffectTiming::Infinite, {}, stack, 1);
}

StatusManager::Status StatusManager::AddStatusEffect(Definition data, Ref<IAgent> source, Ref<IAgent> onAgent,
                                                     std::optional<float> duration, Event<>& event, int interval,
                                                     int stack) {
  if (LockStatus) return nullptr;
  ReportIfMissing(data);
  const Status status = AddStatusEffect(data, source, onAgent, StatusEffectTiming::Event, duration, stack, 1);
  if (!status || status->duration <= 0) {
    RemoveStatusEffect(status, onAgent);
    return nullptr;
  }
  // Weak, because the status holds this listener in turn.
  const Subscription listener = event.Subscribe(this, [this, weak = std::weak_ptr(status), onAgent, interval] {
    const Status held = weak.lock();
    if (!held) return;
    // With a duration of 3 and an interval of 2, the first event leaves 1 and the second leaves
    // -1, which ends the status.
    held->duration -= static_cast<float>(interval);
    if (held->duration <= 0) RemoveStatusEffect(held, onAgent);
  });
  status->stopped.Subscribe([listener] { listener.Dispose(); });
  return status;
}

StatusManager::Status StatusManager::AddStatusEffect(Definition data, Ref<IAgent> source, Ref<IAgent> onAgent,
                                                     std::function<bool()> predicate, int stack) {
  ReportIfMissing(data);
  if (!predicate) Log::Error("The given predicate is null!");
  const Status status = AddStatusEffect(data, source, onAgent, StatusEffectTiming::Predicate, {}, stack, 1);
  if (status && !status->isRemoved) RemoveWhen(std::move(predicate), status, onAgent).Forget();
  return status;
}

CancelToken StatusManager::StartTimer(StatusEffect& status, const Ref<IAgent>& onAgent) {
  // Kept in the status so that RemoveStatusEffect can stop the timer; it is also cancelled when
  // the manager is destroyed or the bearer dies.
  status.timedTokenSource = CancelSource::Linked({DestroyToken(), onAgent->Vitals()->DeadCancellationTokenRef()});
  return status.timedTokenSource->Token();
}

Task<> StatusManager::Expire(Status status, Ref<IAgent> onAgent) {
  const CancelToken token = StartTimer(*status, onAgent);
  // An override's intervals reach the duration through this subscription, while the loop below
  // takes off the clock's time. The task holds the status, which keeps the referenced field alive.
  Global<GlobalStatusTime>()
      .s_globalTimeEvent.Subscribe(status.get(), [&left = status->duration](float interval) { left -= interval; })
      .Until(token);
  while (status->duration > 0) {
    // Read before the wait, so that a frame which began under an override is not charged to the
    // clock if the override ends during it.
    const bool followsClock = !IsTimeOverridden();
    co_await NextFrame();  // Every status comes by here every frame, and a wait with a token costs twice as much.
    if (token.IsCancelled()) co_return;
    if (followsClock) status->duration -= Clock::DeltaTime();
  }
  if (!token.IsCancelled()) RemoveStatusEffect(status, onAgent);
}

Task<> StatusManager::RemoveWhen(std::function<bool()> predicate, Status status, Ref<IAgent> onAgent) {
  co_await WaitUntil(predicate, StartTimer(*status, onAgent));
  RemoveStatusEffect(status, onAgent);
}

void StatusManager::RemoveStatusEffect(Status statusEffect, Ref<IAgent> onAgent) {
  // Marked first, because the steps below call listeners that may ask for the same removal again;
  // such a call returns here.
  if (!statusEffect || std::exchange(statusEffect->isRemoved, true)) return;
  if (statusEffect->timedTokenSource) statusEffect->timedTokenSource->Cancel();
  // Off the list before `valueUpdate`, so that listeners who read the list no longer find it. The
  // parameter is a copy of the pointer and keeps the status alive through the last steps.
  std::erase(_effects, statusEffect);
  valueUpdate(*statusEffect);
  statusEffect->DisableModules();
  Announce(onAgent, *statusEffect, false, statusEffect->stack.Value());
}

void StatusManager::RemoveStatusEffect(Definition data, Ref<IAgent> onAgent, std::optional<int> stack) {
  if (data) RemoveStacks(GetStatusEffects({}, {}, data), onAgent, stack);
}

void StatusManager::RemoveStatusEffect(StatusIdentifier identifier, Ref<IAgent> onAgent, std::optional<int> stack) {
  RemoveStacks(GetStatusEffects({}, identifier), onAgent, stack);
}

void StatusManager::RemoveAllStatusEffects(StatusEffectGroup group, Ref<IAgent> onAgent) {
  RemoveStacks(GetStatusEffects(group), onAgent);
}

void StatusManager::RemoveStacks(std::vector<Status> statuses, Ref<IAgent> onAgent, std::optional<int> stack) {
  // Goes from the newest back, on its own copy of the list, as each removal changes `_effects`.
  // Without a count, `value_or(1)` stays above 0 and all of them go.
  for (; !statuses.empty() && stack.value_or(1) > 0; statuses.pop_back()) {
    const Status& status = statuses.back();
    if (stack && status->stack.Value() > *stack) {
      status->AddStacks(-*stack);
      valueUpdate(*status);
      status->DisableModules(stack);
      return Announce(onAgent, *status, false, *stack);
    }
    // Taking 4 stacks from an old status of 2 and a new one of 3 removes the new one, leaves 1 to
    // take, and lowers the old one to 1.
    if (stack) *stack -= status->stack.Value();
    RemoveStatusEffect(status, onAgent);
  }
}

// A filter left out lets everything through, and those given must all hold. Definitions are
// compared by pointer, and one shared bit is enough for a group. Callers rely on the order, which
// is that of creation: the oldest in front, the newest at the back.
std::vector<StatusManager::Status> StatusManager::GetStatusEffects(std::optional<StatusEffectGroup> group,
                                                                   std::optional<StatusIdentifier> identifier,
                                                                   const Definition& data) const {
  std::vector<Status> found;
  std::ranges::copy_if(_effects, std::back_inserter(found), [&](const Status& status) {
    return (!group || group->Matches(status->data->group)) &&
           (!identifier || identifier == status->data->statusIdentifier) && (!data || data == status->data);
  });
  return found;
}

bool StatusManager::HasStatus(StatusIdentifier identifier) const {
  return std::ranges::any_of(_effects,
                             [&](const Status& status) { return status->data->statusIdentifier == identifier; });
}

bool StatusManager::DiedWith(StatusIdentifier identifier) const {
  return std::ranges::count(effectBeforeDeath, identifier) > 0;
}
