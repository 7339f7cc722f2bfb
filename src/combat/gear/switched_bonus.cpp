/*
 * Ties a stat modifier and a looping aura to one on/off state: switching on sets the modifier to
 * its amount and shows the aura, switching off sets it to 0 and hides the aura. Bind has to come
 * before the first switch, since both directions write through the modifier.
 */
#include "combat/gear/switched_bonus.h"

#include "foundation/pools/pool_manager.h"
#include "platform/core/wait.h"

struct HeldEffect::Showing {
  CancelSource wanted;
  Rental effect;
};

void HeldEffect::Show(std::string key, Ref<Transform> parent, float scale) {
  if (showing) return;
  showing = std::make_shared<Showing>();
  Load(showing, std::move(key), std::move(parent), scale).Forget();
}

// Holds its own share of the state, so that Hide can drop the member while the spawn is still
// pending.
Task<> HeldEffect::Load(std::shared_ptr<Showing> showing, std::string key, Ref<Transform> parent, float scale) {
  const CancelToken token = showing->wanted.Token() | parent->DestroyToken();
  showing->effect = Rental(co_await PoolManager::Spawn(
      key, {.scale = Vec3(scale), .parent = parent, .extraCapacity = 1, .isPersistent = true, .token = token}));
}

void HeldEffect::Hide() {
  if (!showing) return;
  showing->wanted.Cancel();
  PoolManager::Despawn(showing->effect);
  showing.reset();
}

void SwitchedBonus::Bind(ModifierPtr attached, float value) {
  modifier = std::move(attached);
  amount = value;
}

void SwitchedBonus::SetAura(std::string key, Ref<Transform> parent, float scale) {
  auraKey = std::move(key);
  auraParent = std::move(parent);
  auraScale = scale;
}

void SwitchedBonus::SwitchOn() {
  isOn = true;
  modifier->SetValue(amount);
  if (auraParent) aura.Show(auraKey, auraParent, auraScale);
}

void SwitchedBonus::SwitchOnFor(float seconds, const Component& owner, std::function<void()> onEnd) {
  SwitchOn();
  // Called for 5 seconds at time 0 and again at 3, it switches off at 8.
  CallAfter(seconds, countdown.Renew() | owner.DestroyToken(), [this, onEnd = std::move(onEnd)] {
    SwitchOff();
    if (onEnd) onEnd();
  });
}

void SwitchedBonus::SwitchOff() {
  isOn = false;
  modifier->SetValue(0);
  aura.Hide();
}
