#pragma once

#include <memory>

#include "platform/core/scope.h"
#include "platform/data/fields.h"
#include "platform/scene/component.h"

/// Builds a scope as its object wakes, and injects all that lies below that object. It is a child of the app's scope,
/// once there is one.
class LifetimeScope : public Component {
 public:
  static constexpr int kExecutionOrder = -900;

  void OnCreate() override;
  void OnDestroy() override { container.reset(); }

 protected:
  virtual void Configure(Scope& builder) {}
  virtual void InjectObjects() { Owner().Inject(*container); }

  std::shared_ptr<Scope> container;
};

/// The menu scene's scope. It only makes the app's services reachable from there.
class MenuCompositionRoot : public LifetimeScope {
  FIELDS(MenuCompositionRoot)
};

/// A scope with nothing of its own, for objects that need only the app's services.
class MinimumDI : public LifetimeScope {
  FIELDS(MinimumDI)
};
