#pragma once

#include <string>

#include "platform/core/event.h"
#include "platform/core/scope.h"
#include "platform/core/task.h"
#include "platform/scene/component.h"

class ArenaMapConfiguration;

/// Builds the map that an arena battle is fought on.
class ArenaMapManager : public Component {
 public:
  /// Takes the place of the last map. Gives nothing for an asset that is no arena.
  Task<Ref<ArenaMapConfiguration>> LoadEnvironment(std::string key);

  void Inject(Scope& scope) override { Resolver = scope; }

  Ref<ArenaMapConfiguration> Map;
  Event<Ref<ArenaMapConfiguration>> OnMapLoaded;

 private:
  Ref<Scope> Resolver;
  Ref<SceneObject> loaded;
};
