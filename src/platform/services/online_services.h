#pragma once

#include "platform/core/global.h"
#include "platform/core/wait.h"

enum class OnlineServicesState { Uninitialized, Initializing, Initialized };

/// The layer beneath the online features, which must have started before they are used. The local one takes a frame.
class OnlineServices : public Object {
 public:
  static OnlineServices& Instance() { return Global<OnlineServices>(); }

  OnlineServicesState State() const { return state; }

  Task<> Initialize() {
    if (state == OnlineServicesState::Initialized) co_return;
    state = OnlineServicesState::Initializing;
    co_await NextFrame();
    state = OnlineServicesState::Initialized;
  }

 private:
  OnlineServicesState state = OnlineServicesState::Uninitialized;
};
