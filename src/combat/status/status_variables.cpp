/*
 * Works out a fighter's value from its base and the statuses that its manager holds. SetManager
 * subscribes to the manager's updates. An update that concerns this name leads through
 * InstanceUpdate to Recompute, which stores what GetValue finds and tells the listeners. Without a
 * manager the base stands alone.
 */
#include "combat/status/status_variables.h"

#include <algorithm>

namespace {

template <class T>
T Contribution(const StatusEffectData& data, const StatusEffectData::Effect& entry) {
  // The tuple is read by type, so T must be exactly float, int or bool.
  if (entry.useBaseValue) return static_cast<T>(data.baseValue);
  return std::get<T>(std::tuple(entry.floatValue, entry.intValue, entry.boolValue));
}

template <class Visit>
void ForEachEntry(const StatusManager& manager, const StatusNameId& name, Visit visit) {
  for (const StatusManager::Status& status : manager.effects()) {
    for (const StatusEffectData::Effect& entry : status->data->effects) {
      if (entry.statusName == name) visit(*status, entry);
    }
  }
}

}  // namespace

void StatusVariable::SetManager(Ref<StatusManager> manager) {
  // Leave the old manager first, or its updates would still cause recomputation. The new one must
  // not be null, since it is subscribed to at once.
  if (_instance) _instance->valueUpdate.UnsubscribeAll(this);
  _instance = manager;
  _instance->valueUpdate.Subscribe(this, &StatusVariable::InstanceUpdate);
}

template <class T>
T StatusValue<T>::GetValue() const {
  if (!_instance) return _baseValue;
  if constexpr (std::is_same_v<T, bool>) {
    bool result = _baseValue;
    // An entry of priority 0 thus beats the base, while one below zero never counts. On a tie the
    // earlier entry stays.
    int best = -1;
    ForEachEntry(*_instance, statusName, [&](const StatusEffect& status, const StatusEffectData::Effect& entry) {
      if (entry.priority <= best) return;
      best = entry.priority;
      result = Contribution<bool>(*status.data, entry);
    });
    return result;
  } else {
    // Base 10 under two stacks of Additive 5 and two of Multiplicative 0.1 gives (10 + 10) x 1.2 =
    // 24.
    T additive = 0, multiplier = 1, postAdditive = 0;
    ForEachEntry(*_instance, statusName, [&](const StatusEffect& status, const StatusEffectData::Effect& entry) {
      const T amount = Contribution<T>(*status.data, entry) * static_cast<T>(status.stack.Value());
      if (entry.valueModifier == ValueModifier::Additive) additive += amount;
      if (entry.valueModifier == ValueModifier::Multiplicative) multiplier += amount;
      if (entry.valueModifier == ValueModifier::PostAdditive) postAdditive += amount;
    });
    const T result = postAdditive + multiplier * (_baseValue + additive);
    if (!_signProtected) return result;
    // Base 10 with -15 added gives 0, not -5. A base of zero counts as positive.
    return _baseValue >= 0 ? std::max<T>(result, 0) : std::min<T>(result, 0);
  }
}

template <class T>
void StatusValue<T>::Recompute() {
  const T old = std::exchange(value, GetValue());
  onValueChanged(old, value);
}

template <class T>
void StatusValue<T>::ChangeBaseValue(T baseValue) {
  _baseValue = baseValue;
  Recompute();
}

template <class T>
void StatusValue<T>::SetManager(Ref<StatusManager> manager) {
  StatusVariable::SetManager(manager);
  // The new manager may already hold statuses, for which no update would come.
  Recompute();
}

template <class T>
void StatusValue<T>::InstanceUpdate(const StatusEffect& statusEffect) {
  if (std::ranges::count(statusEffect.data->effects, statusName, &StatusEffectData::Effect::statusName)) Recompute();
}

template class StatusValue<float>;
template class StatusValue<int>;
template class StatusValue<bool>;
