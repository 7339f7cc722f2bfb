#pragma once

#include <functional>
#include <memory>
#include <string>
#include <string_view>
#include <vector>

#include "platform/core/event.h"
#include "platform/core/task.h"
#include "platform/scene/component.h"

/// A set of root objects that are loaded and unloaded together.
class Scene : public Object {
 public:
  explicit Scene(std::string name) : name(std::move(name)) {}

  const std::string name;

  /// False while it is being built, when none of its objects is active yet.
  bool IsLoaded() const { return loaded; }
  std::vector<Ref<SceneObject>> Roots() const { return {roots.begin(), roots.end()}; }
  /// Takes an object over as a root.
  void Adopt(SceneObject& object);

 private:
  friend class SceneList;
  friend class Transform;
  void Activate();
  void DestroyObjects();

  std::vector<std::shared_ptr<SceneObject>> roots;
  bool loaded = false;
};

enum class SceneMode {
  Single,    ///< Replaces every loaded scene.
  Additive,  ///< Joins them.
};

/// A scene on its way in.
struct SceneLoad {
  /// Clear it at once to hold the load at a progress of 0.9, and set it to let the scene come alive.
  bool allowActivation = true;
  float progress = 0;
  Task<> done;
};

/// The loaded scenes.
namespace Scenes {

/// Makes the objects of the named scene, or throws. They come alive together, after it has returned.
using Builder = std::function<void(Scene&)>;
/// The asset store sets this once, for the scenes that are files.
void SetDefaultBuilder(Builder builder);
/// A scene made in code, which takes the place of a file of that name.
void Define(std::string name, Builder builder);

/// If building fails, the scenes stay as they were.
Ref<Scene> LoadNow(std::string name, SceneMode mode = SceneMode::Single);
/// Loads on the next frame.
std::shared_ptr<SceneLoad> BeginLoad(std::string name, SceneMode mode = SceneMode::Single);
inline Task<> Load(std::string name, SceneMode mode = SceneMode::Single) {
  return BeginLoad(std::move(name), mode)->done;
}
/// Unloads on the next frame. Does nothing for a scene that is not loaded.
Task<> Unload(std::string name);

/// Raised after the new objects' OnEnable and before their OnStart.
Event<Scene&, SceneMode>& OnLoaded();
Event<Scene&>& OnUnloaded();

/// The scene of the last single load, unless SetActive chose another.
Scene& Active();
void SetActive(Scene& scene);
/// The scene that is being built, or else the active one.
Scene& ForNewObjects();
Ref<Scene> Get(std::string_view name);
/// Makes the object a root that survives every load.
void KeepAcrossLoads(SceneObject& object);

/// The roots of every scene, those that survive loads last.
std::vector<Ref<SceneObject>> Roots();
/// The first active object of this name, or with this tag.
Ref<SceneObject> FindObject(std::string_view name);
Ref<SceneObject> FindWithTag(std::string_view tag);
std::vector<Ref<SceneObject>> FindAllWithTag(std::string_view tag);

}  // namespace Scenes

namespace detail {
Component* SearchScenes(const ComponentQuery& query);
void DestroyAllScenes();
}  // namespace detail

namespace Scenes {

template <class T>
Ref<T> FindComponent(Inactive inactive = Inactive::Skip) {
  return dynamic_cast<T*>(detail::SearchScenes({detail::IsA<T>, inactive}));
}

template <class T>
std::vector<Ref<T>> FindComponents(Inactive inactive = Inactive::Skip) {
  std::vector<Component*> found;
  detail::SearchScenes({detail::IsA<T>, inactive, &found});
  return detail::AsRefs<T>(found);
}

}  // namespace Scenes
