#pragma once

#include "platform/core/global.h"
#include "platform/core/ref.h"
#include "platform/core/scope.h"

/// As `Global<AppScope>()`: the scope that lasts as long as the app, and is the parent of every scene's.
struct AppScope {
  Ref<Scope> scope;
};
