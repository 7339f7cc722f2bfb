#pragma once

#include <memory>
#include <string>

#include "combat/attributes/attribute_modifier.h"
#include "platform/core/task.h"
#include "platform/scene/transform.h"

/// A looping effect that stays until it is hidden. One that is hidden while it loads never appears.
class HeldEffect {
 public:
  /// Does nothing while it is showing or loading.
  void Show(std::string key, Ref<Transform> parent, float scale = 1);
  void Hide();

 private:
  struct Showing;
  static Task<> Load(std::shared_ptr<Showing> showing, std::string key, Ref<Transform> parent, float scale);

  std::shared_ptr<Showing> showing;
};

/// A bonus that a passive switches on and off, with an aura while it is on. Its modifier stays attached, at 0 when off.
class SwitchedBonus {
 public:
  void Bind(ModifierPtr attached, float value);
  void SetAura(std::string key, Ref<Transform> parent, float scale = 1);

  bool IsOn() const { return isOn; }
  void SwitchOn();
  /// Switches it on, and off so many seconds after the latest call. The countdown ends with `owner`, which holds this.
  void SwitchOnFor(float seconds, const Component& owner, std::function<void()> onEnd = {});
  /// A countdown that is running still reports its end.
  void SwitchOff();
  void StopCountdown() { countdown.Cancel(); }
  void HideAura() { aura.Hide(); }

 private:
  ModifierPtr modifier;
  float amount = 0;
  bool isOn = false;
  CancelSource countdown;

  HeldEffect aura;
  std::string auraKey;
  Ref<Transform> auraParent;
  float auraScale = 1;
};
