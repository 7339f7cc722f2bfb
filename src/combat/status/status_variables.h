#pragma once

#include "combat/status/status_manager.h"

/// A value of a fighter that its statuses change, through the `effects` of their definitions that carry its name.
class StatusVariable : public Object {
 public:
  virtual void SetManager(Ref<StatusManager> manager);
  virtual void InstanceUpdate(const StatusEffect& statusEffect) = 0;

 protected:
  Ref<StatusManager> _instance;
};

/// Numbers come to `(base + Additive) x (1 + Multiplicative) + PostAdditive`, each summed over all stacks. A bool is
/// that of the first entry with the highest priority.
template <class T>
class StatusValue : public StatusVariable {
 public:
  /// With sign protection a number stays on the side of zero where its base is.
  explicit StatusValue(T baseValue, bool signProtected = false)
      : _baseValue(baseValue), _signProtected(signProtected) {}
  StatusValue(T baseValue, StatusNameId name, bool signProtected = false)
      : statusName(name), _baseValue(baseValue), _signProtected(signProtected), value(baseValue) {}

  /// As last computed.
  operator T() const { return value; }
  /// Computed afresh.
  T GetValue() const;
  void ChangeBaseValue(T baseValue);
  void SetManager(Ref<StatusManager> manager) override;
  void InstanceUpdate(const StatusEffect& statusEffect) override;

  /// The old value and the new, after every computation, even if they are the same.
  Event<T, T> onValueChanged;
  StatusNameId statusName;

 private:
  void Recompute();

  T _baseValue;
  bool _signProtected;
  T value{};
};

using StatusFloat = StatusValue<float>;
using StatusInt = StatusValue<int>;
using StatusBool = StatusValue<bool>;
