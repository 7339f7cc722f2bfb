#pragma once

#include <functional>
#include <typeindex>
#include <unordered_map>

#include "combat/status/status_effect.h"
#include "combat/vitals/agent.h"
#include "platform/scene/component.h"

/// On the bus when a fighter gains or loses a status, or stacks of one.
struct OnStatusEffectChanged {
  Ref<IAgent> onAgent;
  StatusIdentifier identifier = StatusIdentifier::Stun;
  bool added = false;
  /// The stacks that came or went; the new total for a status that grew in place.
  int stack = 0;
};

/// The statuses that one fighter bears: it applies, stacks, times and removes them. The game goes through the
/// `CharacterStatusApplier` beside it. `onAgent` is always that fighter. See docs/boons.md.
class StatusManager : public Component {
 public:
  using Status = std::shared_ptr<StatusEffect>;
  using Definition = std::shared_ptr<StatusEffectData>;
  /// Gets the status that an application made or changed.
  using OnAdded = std::function<void(StatusEffect&)>;

  static std::shared_ptr<StatusEffectSettings> settings() { return StatusEffectSettings::GetOrCreateSettings(); }
  /// Until it is unset, timed statuses lose `interval` at each call of the event instead of following the clock.
  static void SetGlobalTimeOverride(Event<>& event, float interval);
  static void UnsetGlobalTimeOverride();

  // Each gives the status that it made, and null when it was refused or went into one that was there. A first tick is
  // dealt before they return.
  /// What the other forms build on. It starts no timer.
  Status AddStatusEffect(Definition data, Ref<IAgent> source, Ref<IAgent> onAgent, StatusEffectTiming timing,
                         std::optional<float> duration, int stack, std::optional<int> maxStack,
                         const OnAdded& onAdded = {});
  /// For a time.
  Status AddStatusEffect(Definition data, Ref<IAgent> source, Ref<IAgent> onAgent, std::optional<float> duration,
                         int stack, int maxStack, const OnAdded& onAdded = {});
  /// Until it is removed.
  Status AddStatusEffect(Definition data, Ref<IAgent> source, Ref<IAgent> onAgent, int stack);
  /// Each call of the event takes `interval` off its duration.
  Status AddStatusEffect(Definition data, Ref<IAgent> source, Ref<IAgent> onAgent, std::optional<float> duration,
                         Event<>& event, int interval, int stack);
  /// Until the predicate first holds.
  Status AddStatusEffect(Definition data, Ref<IAgent> source, Ref<IAgent> onAgent, std::function<bool()> predicate,
                         int stack);

  void RemoveStatusEffect(Status statusEffect, Ref<IAgent> onAgent);
  // With a count, only that many stacks, the newest first.
  void RemoveStatusEffect(Definition data, Ref<IAgent> onAgent, std::optional<int> stack = {});
  void RemoveStatusEffect(StatusIdentifier identifier, Ref<IAgent> onAgent, std::optional<int> stack = {});
  void RemoveAllStatusEffects(Ref<IAgent> onAgent) { RemoveStacks(_effects, onAgent); }
  void RemoveAllStatusEffects(StatusEffectGroup group, Ref<IAgent> onAgent);

  /// Oldest first.
  const std::vector<Status>& effects() const { return _effects; }
  /// The statuses that pass every filter that is given.
  std::vector<Status> GetStatusEffects(std::optional<StatusEffectGroup> group = {},
                                       std::optional<StatusIdentifier> identifier = {},
                                       const Definition& data = {}) const;
  bool HasStatus(StatusIdentifier identifier) const;
  bool DiedWith(StatusIdentifier identifier) const;

  void OnCreate() override;
  /// A pooled fighter must not take its statuses into its next life.
  void OnDisable() override { RemoveAllStatusEffects(_agent); }
  void OnDestroy() override { RemoveAllStatusEffects(_agent); }

  /// A status was made, merged into, cut or removed.
  Event<const StatusEffect&> valueUpdate;
  /// The kinds that the fighter bore when it was killed.
  std::vector<StatusIdentifier> effectBeforeDeath;
  /// Refuses the timed and the event-timed forms.
  bool LockStatus = false;
  /// By class of module, for those whose change only the last run undoes.
  std::unordered_map<std::type_index, int> liveRuns;

 private:
  struct Application;

  /// False when a condition blocks the application.
  bool RunConditions(const Application& application, bool hasOwnDuration);
  Status AddAsNewStack(Application application, int maxStack);
  void StackInPlace(const Application& application, StatusEffect& first, int maxStack);
  /// Whether a new status takes the place of `first`. It may change what the new one is.
  bool Replaces(Application& application, StatusEffect& first);
  Status Start(const Application& application, Status status);
  Status Create(const Application& application);
  void RemoveStacks(std::vector<Status> statuses, Ref<IAgent> onAgent, std::optional<int> stack = {});
  CancelToken StartTimer(StatusEffect& status, const Ref<IAgent>& onAgent);
  Task<> Expire(Status status, Ref<IAgent> onAgent);
  Task<> RemoveWhen(std::function<bool()> predicate, Status status, Ref<IAgent> onAgent);
  void HandleOnKilled();

  std::vector<Status> _effects;
  Ref<IAgent> _agent;
};
