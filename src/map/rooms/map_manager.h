#pragma once

#include <functional>
#include <string>

#include "platform/core/task.h"
#include "platform/scene/component.h"

class BaseMapConfiguration;
struct TemplateNode;

/// Owns the room that is on screen, and reads the next one ahead of time. The battle's scope hands it out.
class MapManager : public Component {
 public:
  using RoomCallback = std::function<void(Ref<BaseMapConfiguration>)>;

  /// Destroys the current room and builds that of the key; at once if it was preloaded.
  Task<Ref<BaseMapConfiguration>> LoadEnvironment(std::string key, RoomCallback callbackFinishLoaded = {});
  /// A failure only means that the next load reads the room itself.
  Task<> PreloadInBackground(std::string key);

  void Inject(Scope& scope) override;

  /// Empty while a room is loading.
  Ref<BaseMapConfiguration> CurrentMap;
  std::string CurrenMapKey;
  bool IsMapLoaded = false;

 private:
  Task<Ref<SceneObject>> ObtainRoom(std::string key);

  Ref<Scope> Resolver;
  std::shared_ptr<const TemplateNode> _nextMapPrefab;
};
