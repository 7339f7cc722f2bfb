/*
 * Takes a component through bind, create, enable, disable and destroy, with every hook called
 * through RunHook. SyncEnabled compares what should run with `running` and acts on the difference,
 * so callers change a flag first and then call it. `bound`, `created` and `destroying` make their
 * steps happen once.
 */
#include "platform/scene/component.h"

#include <stdexcept>
#include <utility>

#include "platform/core/global.h"
#include "platform/core/log.h"
#include "platform/scene/lifecycle.h"
#include "platform/scene/transform.h"

void Component::SetEnabled(bool on) {
  enabled = on;
  SyncEnabled();
}

CancelToken Component::DisableToken() const {
  if (destroying) return CancelToken::AlreadyCancelled();
  if (!disabled) disabled.emplace();
  return disabled->Token();
}

CancelToken Component::RentalToken() const { return owner ? owner->RentalToken() : CancelToken::AlreadyCancelled(); }

void Component::DestroyComponent() {
  Global<detail::Lifecycle>().AtEndOfFrame([self = Ref(this)] {
    if (self) self->DestroyComponentNow();
  });
}

void Component::DestroyComponentNow() {
  if (destroying || !owner) return;
  if (this == &GetTransform()) throw std::logic_error("An object cannot lose its Transform");
  // Erasing it from the owner below may drop the last other reference while this method still
  // runs, so the lifecycle holds one.
  Global<detail::Lifecycle>().KeepUntilEndOfFrame(shared_from_this());
  RunDestroyHook();
  // OnDestroy may have taken the owner away, hence the second check.
  if (owner) std::erase_if(owner->components, [this](const auto& component) { return component.get() == this; });
  EndLife();
}

void Component::BindIfActive() {
  // The exchange comes last, so an inactive object does not use up the one bind.
  if (owner && owner->IsActive() && !std::exchange(bound, true)) RunHook(&Component::OnBind, "OnBind");
}

void Component::CreateIfDue() {
  if (owner && owner->IsActive() && !destroying && !std::exchange(created, true)) {
    RunHook(&Component::OnCreate, "OnCreate");
  }
}

void Component::SyncEnabled() {
  const bool now = created && enabled && !destroying && owner && owner->IsActive();
  // Stored before the hooks run, so a hook that switches the component again is compared with the
  // new state.
  if (std::exchange(running, now) == now) return;
  auto& lifecycle = Global<detail::Lifecycle>();
  if (now) {
    lifecycle.Add(*this);
    RunHook(&Component::OnEnable, "OnEnable");
  } else {
    lifecycle.Remove(*this);
    if (const auto source = std::exchange(disabled, std::nullopt)) source->Cancel();
    RunHook(&Component::OnDisable, "OnDisable");
  }
}

void Component::RunDestroyHook() {
  if (std::exchange(destroying, true)) return;
  SyncEnabled();
  // For a component that was not running: SyncEnabled returned early and left its token
  // uncancelled.
  if (disabled) disabled->Cancel();
  CancelDestroyToken();
  if (created) RunHook(&Component::OnDestroy, "OnDestroy");
}

void Component::RunHook(void (Component::*hook)(), const char* name) {
  try {
    (this->*hook)();
  } catch (...) {
    Log::Exception(fmt::format("{}::{} of {}", TypeName(typeid(*this)), name, owner ? owner->Path() : "nothing"));
  }
}
