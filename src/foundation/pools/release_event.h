#pragma once

#include <functional>
#include <stdexcept>
#include <string_view>

#include "platform/core/event.h"
#include "platform/scene/component.h"

/// Something was used after its Dispose.
struct ObjectDisposedError : std::logic_error {
  explicit ObjectDisposedError(const std::string& type) : logic_error("Cannot access a disposed object: " + type) {}
};

/// Says "let go now" to whatever is bound to it.
class IReleaseEvent {
 public:
  virtual ~IReleaseEvent() = default;

  Event<> Dispatched;
};

/// Raised by hand.
class AnonymousReleaseEvent : public Object, public IReleaseEvent {
 public:
  void Release() { Dispatched(); }
};

/// Raised when its object is destroyed.
class ComponentReleaseEvent : public Component, public IReleaseEvent {
 public:
  ComponentReleaseEvent();

 private:
  CancelRegistration onDestroyed;
};
