/*
 * Carries scene objects through creation, activation and destruction, and searches them for
 * components. Activation has two halves: RefreshActive settles the flags of a whole tree without
 * running a hook, then RunActivationHooks runs the hooks for the objects that changed. Destruction
 * runs its hooks while the tree is still linked, and only then unlinks it and ends each life. A
 * hook may destroy or move what is being walked, so the loops that run hooks go over copied lists
 * of Refs and test each one before use.
 */
#include "platform/scene/scene_object.h"

#include <algorithm>
#include <stdexcept>
#include <utility>

#include "platform/core/global.h"
#include "platform/scene/component.h"
#include "platform/scene/lifecycle.h"
#include "platform/scene/scenes.h"
#include "platform/scene/transform.h"

namespace {

/// Hooks may add and destroy components, so they run over a list of Refs.
std::vector<Ref<Component>> ComponentsOf(const std::vector<Ref<SceneObject>>& objects) {
  std::vector<Ref<Component>> components;
  for (const auto& object : objects) {
    if (object) components.insert(components.end(), object->Components().begin(), object->Components().end());
  }
  return components;
}

// A null result does not always mean no match: with query.all set, the matches go into that list,
// and null tells the caller to search on.
Component* SearchOwn(const SceneObject& object, const detail::ComponentQuery& query) {
  for (const auto& component : object.Components()) {
    if (!query.matches(*component)) continue;
    if (!query.all) return component.get();
    query.all->push_back(component.get());
  }
  return nullptr;
}

}  // namespace

// The start object is searched whatever its state; the inactive filter applies only to what lies
// beyond it.
Component* detail::Search(const SceneObject& start, SearchReach reach, const ComponentQuery& query) {
  if (Component* found = SearchOwn(start, query)) return found;
  const bool all = query.inactive == Inactive::Include;
  if (reach == SearchReach::Children) {
    const Transform& transform = start.GetTransform();
    for (int i = 0; i < transform.ChildCount(); ++i) {
      const SceneObject& child = transform.Child(i).Owner();
      // Children are tested by their own switch, so a search from an inactive object still reaches
      // those that are switched on.
      if (!all && !child.IsActiveSelf()) continue;
      if (Component* found = Search(child, reach, query)) return found;
    }
  } else if (reach == SearchReach::Parents) {
    for (auto parent = start.GetTransform().Parent(); parent; parent = parent->Parent()) {
      // An inactive parent is passed over but does not end the climb, since the ones above it may
      // be active.
      if (!all && !parent->Owner().IsActive()) continue;
      if (Component* found = SearchOwn(parent->Owner(), query)) return found;
    }
  }
  return nullptr;
}

Ref<SceneObject> SceneObject::Create(std::string name, Ref<Transform> parent, bool active) {
  if (parent.WasDestroyed()) throw EmptyRefError("The parent of the new object " + name + " was destroyed");
  const std::shared_ptr<SceneObject> object(new SceneObject);
  object->name = std::move(name);
  object->instanceId = Global<detail::Lifecycle>().NextInstanceId();
  object->activeSelf = active;
  auto transform = MakeComponent<Transform>();
  object->transform = transform.get();
  // Attach goes before Link because it sets the Transform's owner, through which Link finds the
  // sibling list of a root.
  object->Attach(std::move(transform));
  object->transform->Link(object, parent.Get(), parent ? nullptr : &Scenes::ForNewObjects());
  // Reads the parent or scene that Link has just set. In a scene still being built the object
  // stays inactive, and Scene::Activate runs its hooks later.
  object->ApplyActivation();
  return object;
}

SceneObject::~SceneObject() = default;

std::string SceneObject::Path() const {
  const Ref<Transform> parent = IsAlive() ? transform->Parent() : nullptr;
  return parent ? parent->Owner().Path() + "/" + name : name;
}

void SceneObject::SetLayer(int newLayer) {
  if (newLayer < 0 || newLayer >= kLayerCount) throw std::out_of_range("No such layer: " + std::to_string(newLayer));
  // The new layer is stored before the hooks run, and setting the same one again runs none.
  // Children keep their own layers.
  if (std::exchange(layer, newLayer) == newLayer) return;
  for (const auto& component : ComponentsOf({this})) {
    if (component) component->RunHook(&Component::OnLayerChanged, "OnLayerChanged");
  }
}

Transform& SceneObject::GetTransform() const {
  if (!IsAlive()) throw EmptyRefError("Used the destroyed object " + name);
  return *transform;
}

Scene& SceneObject::GetScene() const { return *GetTransform().Root().Owner().scene; }

void SceneObject::SetActive(bool on) {
  if (std::exchange(activeSelf, on) != on && IsAlive()) ApplyActivation();
}

void SceneObject::ApplyActivation() {
  std::vector<Ref<SceneObject>> changed;
  RefreshActive(changed);
  RunActivationHooks(changed);
}

void SceneObject::RefreshActive(std::vector<Ref<SceneObject>>& changed) {
  const bool above = transform->parent ? transform->parent->Owner().active : scene->IsLoaded();
  const bool now = activeSelf && above && !destroying;
  // If this flag stays the same, nothing below can have changed either, so the walk stops. With A
  // over B over C and B switched off, switching A off changes A and ends at B.
  if (std::exchange(active, now) == now) return;
  changed.emplace_back(this);
  for (const auto& child : transform->children) child->RefreshActive(changed);
}

void SceneObject::RunActivationHooks(const std::vector<Ref<SceneObject>>& changed) {
  for (const auto& object : changed) {
    if (!object || object->active) continue;
    // The source is taken out before it is cancelled, so a DisableToken requested during the
    // cancelling comes from a new source and is not cancelled along with the old one.
    if (const auto source = std::exchange(object->disabled, std::nullopt)) source->Cancel();
  }
  auto components = ComponentsOf(changed);
  detail::Lifecycle::SortByExecutionOrder(components);
  // A hook may switch the tree again. Each step therefore looks at the state as it is by then.
  for (const auto step : {&Component::BindIfActive, &Component::CreateIfDue, &Component::SyncEnabled}) {
    // Every component finishes one step before any begins the next, so an OnEnable can rely on the
    // OnCreate of the others in the list.
    for (const auto& component : components) {
      if (component) (component.Get()->*step)();
    }
  }
}

void SceneObject::Attach(std::shared_ptr<Component> component) {
  if (!IsAlive() || destroying) throw EmptyRefError("Added a component to the destroyed object " + name);
  component->owner = this;
  // This copies the pointer. The parameter keeps its own share, so the component stays in memory
  // through the calls below even if a hook destroys it.
  components.push_back(component);
  component->BindIfActive();
  component->CreateIfDue();
  component->SyncEnabled();
}

void SceneObject::CollectTree(std::vector<Ref<SceneObject>>& tree) {
  tree.emplace_back(this);
  for (const auto& child : transform->children) child->CollectTree(tree);
}

void SceneObject::Bind() {
  for (const auto& component : GetComponentsInChildren<Component>(Inactive::Include)) {
    // The flag is set before the call, so an OnBind that leads back here does not run twice.
    if (component && !std::exchange(component->bound, true)) component->OnBind();
  }
}

void SceneObject::Inject(Scope& scope) {
  for (const auto& component : GetComponentsInChildren<Component>(Inactive::Include)) {
    if (component) component->Inject(scope);
  }
}

void SceneObject::Destroy() {
  // Captures a Ref, because something else may destroy the object before the frame ends.
  Global<detail::Lifecycle>().AtEndOfFrame([self = Ref(this)] {
    if (self) self->DestroyNow();
  });
}

void SceneObject::DestroyNow() {
  // The flag makes a second call return at once, such as one from a hook of this very object.
  if (!IsAlive() || std::exchange(destroying, true)) return;
  auto& lifecycle = Global<detail::Lifecycle>();
  lifecycle.KeepUntilEndOfFrame(shared_from_this());
  // With destroying set, RefreshActive turns the whole tree inactive, so the disabling is done
  // before any OnDestroy runs.
  ApplyActivation();

  // The whole tree is still readable while any OnDestroy runs. A hook may move children out or in, so the
  // last pass is one that finds nobody new.
  for (bool again = true, first = true; again && IsAlive(); first = false) {
    // A second pass always follows the first. The root is marked before the loop, so a tree of one
    // object would otherwise get a single pass, and a child that its OnDestroy moved in would be
    // missed.
    again = first;
    std::vector<Ref<SceneObject>> tree;
    CollectTree(tree);
    for (const auto& object : tree) {
      // Skips what an earlier hook destroyed or moved out of the tree. Once marked as destroying,
      // an object can no longer leave, because SetParent refuses to move it.
      if (!object || !IsAlive() || !object->transform->IsChildOf(*transform)) continue;
      if (!std::exchange(object->destroying, true)) again = true;
      object->EndRental();
      if (const auto source = object ? std::exchange(object->disabled, std::nullopt) : std::nullopt) source->Cancel();
      if (object) object->CancelDestroyToken();
      for (const auto& component : ComponentsOf({object})) {
        if (component) component->RunDestroyHook();
      }
    }
  }
  // One of the hooks destroyed a parent, and this with it.
  if (!IsAlive()) return;

  // Collected afresh, since the hooks may have changed the tree. Each object is kept until the end
  // of the frame, because Unlink and the clearing of children below drop the pointers that own
  // them.
  std::vector<Ref<SceneObject>> tree;
  CollectTree(tree);
  for (const auto& object : tree) lifecycle.KeepUntilEndOfFrame(object->shared_from_this());
  transform->Unlink();
  for (const auto& ref : tree) {
    SceneObject& object = *ref;
    object.transform->children.clear();
    object.transform->parent = nullptr;
    for (const auto& component : object.components) component->EndLife();
    object.EndLife();
  }
}

CancelToken SceneObject::DisableToken() const {
  if (destroying) return CancelToken::AlreadyCancelled();
  // The source is made on first request, so RunActivationHooks finds nothing to cancel on objects
  // whose token nobody wanted.
  if (!disabled) disabled.emplace();
  return disabled->Token();
}

void SceneObject::BeginRental() {
  EndRental();
  rental.emplace();
}

void SceneObject::EndRental() {
  // The cancelled source stays in place instead of being reset. That is how RentalToken still
  // reports a cancelled rental until BeginRental puts a new source there.
  if (rental) rental->Cancel();
}

CancelToken SceneObject::RentalToken() const {
  if (!IsAlive()) return CancelToken::AlreadyCancelled();
  if (rental) return rental->Token();
  for (const Transform* above = transform->parent; above; above = above->parent) {
    // The nearest rented parent decides. Its token is joined with this object's DestroyToken,
    // because a part can be destroyed while the whole is still rented. An object's own rental
    // needs no such join, as DestroyNow ends it.
    if (const auto& theirs = above->Owner().rental) return theirs->Token() | DestroyToken();
  }
  return DestroyToken();
}
