/*
 * Makes the child scope, lets the subclass configure it, and only then injects objects from it.
 */
#include "foundation/scopes/lifetime_scope.h"

#include "foundation/helpers/app_scope.h"
#include "platform/core/global.h"
#include "platform/data/type_registry.h"

void LifetimeScope::OnCreate() {
  container = std::make_shared<Scope>(Global<AppScope>().scope);
  Configure(*container);
  InjectObjects();
}

REGISTER_COMPONENT(MenuCompositionRoot)
REGISTER_COMPONENT(MinimumDI)
