/*
 * Holds the loaded scenes, swaps them on a load and searches through their objects. The functions
 * of Scenes work on one global SceneList. A load runs the builder first, while the scene counts as
 * not loaded and its objects stay inactive; then it enters the scene in the list, unloads the
 * replaced ones and activates the new one. Objects that survive loads live in a separate scene,
 * which is not in the list and so is neither replaced nor found by name.
 */
#include "platform/scene/scenes.h"

#include <algorithm>
#include <map>
#include <stdexcept>

#include "platform/core/global.h"
#include "platform/core/wait.h"
#include "platform/scene/lifecycle.h"
#include "platform/scene/transform.h"

namespace {

Scenes::Builder& DefaultBuilder() {
  static Scenes::Builder builder = [](Scene& scene) { throw std::runtime_error("No scene is named " + scene.name); };
  return builder;
}

}  // namespace

/// The state behind Scenes. There is always a scene for new objects to go to.
class SceneList {
 public:
  SceneList() {
    // Used by the destructor, so it has to be the older Global.
    Global<detail::Lifecycle>();
    // Roots are active only in a loaded scene, so without this, objects handed to KeepAcrossLoads
    // would go inactive.
    lasting.Activate();
  }
  ~SceneList() { DestroyAll(); }

  Scene& Active() {
    // Empty at first, and again once the active scene has been unloaded. The oldest loaded scene
    // then takes over, or a new one made on the spot.
    if (!active) {
      if (loaded.empty()) loaded.emplace_back(std::make_shared<Scene>(""))->Activate();
      active = loaded.front();
    }
    return *active;
  }

  Ref<Scene> Load(std::string name, SceneMode mode) {
    const auto scene = std::make_shared<Scene>(std::move(name));
    Build(*scene);
    // A copy, because Unload erases from the list while the loop runs. With A and B loaded, a
    // single load of C makes the list A, B, C; A and B are then unloaded and C is activated.
    const auto replaced = mode == SceneMode::Single ? loaded : decltype(loaded)();
    loaded.push_back(scene);
    // Set before the old scenes go, so that objects created by their OnDestroy hooks land in the
    // new scene. There they stay inactive until it is activated.
    if (mode == SceneMode::Single) active = scene;
    for (const auto& old : replaced) Unload(old);
    // Any of the hooks may have loaded another scene in its place.
    if (scene->IsAlive()) scene->Activate();
    if (scene->IsAlive()) onLoaded(*scene, mode);
    return scene;
  }

  // Takes the pointer by value, which keeps the scene in memory after it has been erased from the
  // list.
  void Unload(std::shared_ptr<Scene> scene) {
    scene->DestroyObjects();
    if (std::erase(loaded, scene) == 0) return;  // A hook's own load has unloaded it.
    scene->EndLife();
    onUnloaded(*scene);
  }

  // Hooks in the lasting scene may create objects, and Active then makes a scene for them. The
  // outer loop goes round until no scene is left.
  void DestroyAll() {
    do {
      while (!loaded.empty()) Unload(loaded.back());
      lasting.DestroyObjects();
    } while (!loaded.empty());
  }

  std::vector<std::shared_ptr<Scene>> loaded;
  Scene lasting{"Lasting"};
  Ref<Scene> active;
  Ref<Scene> building;
  std::map<std::string, Scenes::Builder> builders;
  Event<Scene&, SceneMode> onLoaded;
  Event<Scene&> onUnloaded;

 private:
  void Build(Scene& scene) {
    const auto defined = builders.find(scene.name);
    // A builder may itself load a scene, so the outer one is remembered and put back afterwards.
    const Ref<Scene> outer = std::exchange(building, scene);
    try {
      (defined != builders.end() ? defined->second : DefaultBuilder())(scene);
    } catch (...) {
      // Put back before the cleanup, so that objects created by destruction hooks do not go to the
      // scene that failed.
      building = outer;
      scene.DestroyObjects();
      throw;
    }
    building = outer;
  }
};

namespace {

SceneList& List() { return Global<SceneList>(); }

Task<> RunLoad(std::shared_ptr<SceneLoad> load, std::string name, SceneMode mode) {
  // Waiting first gives the caller time to clear allowActivation on the SceneLoad it receives.
  co_await NextFrame();
  load->progress = 0.9f;
  co_await WaitUntil([&] { return load->allowActivation; });
  load->progress = 1;
  List().Load(std::move(name), mode);
}

template <class Matches>
Ref<SceneObject> FirstActive(SceneObject& object, const Matches& matches) {
  // Whatever lies below an inactive object is inactive too, so the whole branch can be skipped.
  if (!object.IsActive()) return nullptr;
  if (matches(object)) return object;
  const Transform& transform = object.GetTransform();
  for (int i = 0; i < transform.ChildCount(); ++i) {
    if (auto found = FirstActive(transform.Child(i).Owner(), matches)) return found;
  }
  return nullptr;
}

/// Depth first through all scenes, and no further than it must.
template <class Matches>
Ref<SceneObject> FirstActive(const Matches& matches) {
  for (const auto& root : Scenes::Roots()) {
    if (auto found = FirstActive(*root, matches)) return found;
  }
  return nullptr;
}

}  // namespace

void Scene::Adopt(SceneObject& object) {
  Transform& transform = object.GetTransform();
  // Makes the object a root of its present scene first. This runs hooks, which may destroy or move
  // it, hence the test that follows.
  transform.SetParent(nullptr);
  if (!object.IsAlive() || object.destroying || object.scene == this) return;
  transform.Link(transform.Unlink(), nullptr, this);
  // The two scenes may differ in being loaded: an object moved from a scene under construction to
  // a loaded one comes alive here.
  object.ApplyActivation();
}

void Scene::Activate() {
  loaded = true;
  std::vector<Ref<SceneObject>> changed;
  // RefreshActive runs no hooks, so the roots cannot change during this loop. One list for all
  // roots lets every OnCreate in the scene run before the first OnEnable.
  for (const auto& root : roots) root->RefreshActive(changed);
  SceneObject::RunActivationHooks(changed);
}

void Scene::DestroyObjects() {
  // All stop before the first goes, so that an OnDisable can still reach the rest of the scene.
  const bool wasLoaded = std::exchange(loaded, false);
  std::vector<Ref<SceneObject>> changed;
  for (const auto& root : roots) root->RefreshActive(changed);
  SceneObject::RunActivationHooks(changed);
  // An OnDestroy may add new roots, so this repeats until none are left. Each round walks a copy,
  // as DestroyNow removes roots from the original.
  while (!roots.empty()) {
    for (const auto& root : Roots()) {
      if (!root) continue;
      // DestroyNow would return at once for such a root, which would stay in the list and keep the
      // outer loop going forever.
      if (root->destroying) throw std::logic_error("A scene cannot be unloaded from the destruction of " + root->name);
      root->DestroyNow();
    }
  }
  // The lasting scene remains in use after DestroyAll, and objects added to it later must be able
  // to become active.
  loaded = wasLoaded;
}

void Scenes::SetDefaultBuilder(Builder builder) { DefaultBuilder() = std::move(builder); }

void Scenes::Define(std::string name, Builder builder) { List().builders[std::move(name)] = std::move(builder); }

Ref<Scene> Scenes::LoadNow(std::string name, SceneMode mode) { return List().Load(std::move(name), mode); }

std::shared_ptr<SceneLoad> Scenes::BeginLoad(std::string name, SceneMode mode) {
  auto load = std::make_shared<SceneLoad>();
  load->done = RunLoad(load, std::move(name), mode);
  return load;
}

Task<> Scenes::Unload(std::string name) {
  co_await NextFrame();
  // The name is looked up after the wait, so the scenes loaded by then count. The cast is needed
  // because shared_from_this yields a pointer to the base class.
  if (const Ref<Scene> scene = Get(name)) List().Unload(std::static_pointer_cast<Scene>(scene->shared_from_this()));
}

Event<Scene&, SceneMode>& Scenes::OnLoaded() { return List().onLoaded; }
Event<Scene&>& Scenes::OnUnloaded() { return List().onUnloaded; }
Scene& Scenes::Active() { return List().Active(); }
void Scenes::SetActive(Scene& scene) { List().active = scene; }
Scene& Scenes::ForNewObjects() { return List().building ? *List().building : Active(); }
void Scenes::KeepAcrossLoads(SceneObject& object) { List().lasting.Adopt(object); }

Ref<Scene> Scenes::Get(std::string_view name) {
  const auto& loaded = List().loaded;
  // Additive loads can bring in the same name twice; the one loaded first is returned.
  const auto found = std::ranges::find_if(loaded, [&](const auto& scene) { return scene->name == name; });
  return found != loaded.end() ? found->get() : nullptr;
}

std::vector<Ref<SceneObject>> Scenes::Roots() {
  std::vector<Ref<SceneObject>> roots;
  for (const auto& scene : List().loaded) std::ranges::move(scene->Roots(), std::back_inserter(roots));
  std::ranges::move(List().lasting.Roots(), std::back_inserter(roots));
  return roots;
}

Ref<SceneObject> Scenes::FindObject(std::string_view name) {
  return FirstActive([&](const SceneObject& object) { return object.name == name; });
}

Ref<SceneObject> Scenes::FindWithTag(std::string_view tag) {
  return FirstActive([&](const SceneObject& object) { return object.tag == tag; });
}

std::vector<Ref<SceneObject>> Scenes::FindAllWithTag(std::string_view tag) {
  std::vector<Ref<SceneObject>> objects;
  // Create gives every object a Transform, so a search for Transforms reaches every active object.
  for (const auto& transform : FindComponents<Transform>()) {
    if (transform->Owner().tag == tag) objects.emplace_back(transform->Owner());
  }
  return objects;
}

Component* detail::SearchScenes(const ComponentQuery& query) {
  for (const auto& root : Scenes::Roots()) {
    // Search does not test the object it starts from, so inactive roots have to be left out here.
    if (query.inactive == Inactive::Skip && !root->IsActive()) continue;
    if (Component* found = Search(*root, SearchReach::Children, query)) return found;
  }
  return nullptr;
}

void detail::DestroyAllScenes() { List().DestroyAll(); }
