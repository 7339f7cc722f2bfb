/*
 * Creates scene objects from templates, from single nodes and from live trees. All three pass
 * through Make, which creates an inactive root, lets a callback fill it, then places, binds,
 * injects and finally activates it. Cloning fills the root with TreeCloner, which first creates
 * every object and component and then copies their fields. Scenes take their own path: a builder
 * registered at startup builds their top-level objects from a plan and binds them.
 */
#include "platform/assets/instantiate.h"

#include <fmt/format.h>

#include <unordered_map>

#include "platform/assets/asset_check.h"
#include "platform/assets/asset_store.h"
#include "platform/assets/assets.h"
#include "platform/assets/template_plan.h"
#include "platform/core/global.h"
#include "platform/core/log.h"
#include "platform/scene/scenes.h"

namespace {

constexpr std::string_view kScenesFolder = "scenes";

/// Has `fill` set up a new object while it is inactive, and then brings it to life.
template <class Fill>
Ref<SceneObject> Make(const std::string& name, bool active, const Placement& placement, Fill fill) {
  const Ref<SceneObject> root = SceneObject::Create(name, placement.parent, false);
  try {
    fill(*root);
    // Placement comes after filling, because filling sets the root's local values and would
    // overwrite it.
    if (placement.position) root->GetTransform().SetPosition(*placement.position);
    if (placement.rotation) root->GetTransform().SetRotation(*placement.rotation);
    root->Bind();
    if (placement.scope) root->Inject(*placement.scope);
  } catch (...) {
    // A failure anywhere above removes the partly built tree before the error goes on.
    if (root) root->DestroyNow();
    throw;
  }
  root->SetActive(placement.active.value_or(active));
  return root;
}

Ref<SceneObject> Make(TemplatePlan& plan, const Placement& placement) {
  return Make(plan.Root().name, plan.Root().active, placement, [&](SceneObject& root) { plan.Build(&root); });
}

/// Copies a live tree in two passes, so that every target exists by the time a `Ref` is copied.
class TreeCloner : public Cloner {
 public:
  // A cloner serves one Clone only, since its lists are not cleared between calls.
  TreeCloner() : Cloner(Depth::Deep) {}

  Ref<SceneObject> Clone(const SceneObject& source, const Placement& placement) {
    // The tree is listed before the copy exists, because the copy may be placed inside it.
    List(source, -1);
    return Make(source.name, source.IsActiveSelf(), placement, [this](SceneObject& root) {
      // First pass: objects, empty components and the table of counterparts. The field copies
      // below need that table complete, because a component may refer to one that comes later in
      // the tree.
      for (Original& original : originals) CopyObject(original, root);
      for (const Copied& copied : components) {
        copied.type->value->copy(detail::Identify(*copied.from).address, detail::Identify(*copied.to).address, *this);
      }
    });
  }

  // Objects are recognised by address in the store's cache, so an asset that has been released
  // there no longer counts, even if the source still holds it.
  bool Shares(AnyObject object) const override { return Global<AssetStore>().IsLoadedObject(object.address); }

  ObjectLink Relink(ObjectLink link) const override {
    // A link to something outside the tree has no counterpart and keeps its target, as does an
    // empty one.
    const auto counterpart = counterparts.find(link.object);
    if (counterpart == counterparts.end()) return link;
    // Both are of one class, so the part lies at the same distance in each.
    const ptrdiff_t distance = static_cast<char*>(link.part) - reinterpret_cast<char*>(link.object);
    return {counterpart->second, reinterpret_cast<char*>(counterpart->second) + distance};
  }

  // The source must belong to the cloned tree; for any other component `at` throws.
  Component* CounterpartOf(const Component& source) const { return static_cast<Component*>(counterparts.at(&source)); }

 private:
  struct Original {
    const SceneObject* object;
    // Index into `originals`, or -1 for the root. An index stays right while the vector grows,
    // where a pointer would not.
    int parent;
    SceneObject* copy = nullptr;
  };
  // Remembers a component pair from the first pass for the copying of fields in the second.
  struct Copied {
    const Component* from;
    Component* to;
    const TypeInfo* type;
  };

  // Parents are listed before their children. A root with children A and B, where A has a child C,
  // gives root 0, A 1, C 2, B 3 with parents -1, 0, 1, 0.
  void List(const SceneObject& object, int parent) {
    const int index = static_cast<int>(originals.size());
    originals.push_back({&object, parent});
    for (const Ref<Transform>& child : object.GetTransform().Children()) List(child->Owner(), index);
  }

  void CopyObject(Original& original, SceneObject& root) {
    const SceneObject& from = *original.object;
    // The root's copy already exists, made by Make, which also sets its active switch at the end.
    // Others are created below their parent's copy, which is set by now because parents come first
    // in the list.
    SceneObject& to =
        original.parent < 0
            ? root
            : *SceneObject::Create(from.name, originals[original.parent].copy->GetTransform(), from.IsActiveSelf());
    original.copy = &to;
    to.tag = from.tag;
    to.SetLayer(from.Layer());
    to.GetTransform().SetLocalPosition(from.GetTransform().LocalPosition());
    to.GetTransform().SetLocalRotation(from.GetTransform().LocalRotation());
    to.GetTransform().SetLocalScale(from.GetTransform().LocalScale());
    counterparts[&from] = &to;
    // The transform is entered by hand, as the loop below skips it: the new object already has
    // one. Without this entry, links to a transform would still point into the source.
    counterparts[&from.GetTransform()] = &to.GetTransform();

    for (const std::shared_ptr<Component>& held : from.Components()) {
      const Component& component = *held;
      if (&component == &from.GetTransform()) continue;
      // typeid of the reference gives the component's actual class, so the copy is of the same
      // class and the distances in Relink hold.
      const TypeInfo* type = TypeRegistry::Find(typeid(component));
      if (!type || !type->addTo) {
        throw AssetError(
            fmt::format("{} cannot be cloned: {} lacks REGISTER_COMPONENT", from.Path(), TypeNameOf(component)));
      }
      Component* copy = type->addTo(to);
      copy->SetEnabled(component.IsEnabled());
      counterparts[&component] = copy;
      components.push_back({&component, copy, type});
    }
  }

  std::vector<Original> originals;
  std::vector<Copied> components;
  std::unordered_map<const Object*, Object*> counterparts;
};

void BuildSceneFromFile(Scene& scene) {
  // A scene called "Menu" is read from the key "scenes/Menu"; this folder is keyed by path, so its
  // name stays in the key.
  const std::string key = fmt::format("{}/{}", kScenesFolder, scene.name);
  const std::shared_ptr<TemplatePlan> plan = TemplatePlan::Load(key);
  // The plan's root only groups the scene's objects and is not built itself, so components on it
  // would be lost.
  if (!plan->Root().components.empty()) {
    throw AssetError(fmt::format("{}: a scene has only children", Assets::FileOf(key)));
  }
  for (const Ref<SceneObject>& root : plan->Build(nullptr)) root->Bind();
}

/// A layout may be drawn before the class that it is for exists, but should carry it soon afterwards.
bool HasClassOfItsName(const SceneObject& object) {
  // "ui/Shop.small" is reduced to "Shop": the folders go first, then all from the first dot on.
  const std::string_view name = std::string_view(object.name).substr(object.name.rfind('/') + 1);
  const TypeInfo* type = TypeRegistry::Find(name.substr(0, name.find('.')));
  // A name that belongs to no registered component demands nothing, so it passes.
  if (!type || !type->addTo) return true;
  return std::ranges::any_of(object.GetComponentsInChildren<Component>(Inactive::Include), [&](const auto& component) {
    return TypeRegistry::Derives(typeid(*component), *type->type);
  });
}

// The initialiser runs for its side effect, registering the builder during static initialisation;
// the comma expression only supplies a value to store.
[[maybe_unused]] const bool kBuildsScenes = (Scenes::SetDefaultBuilder(BuildSceneFromFile), true);

}  // namespace

Ref<SceneObject> Instantiate(std::string_view key, const Placement& placement) {
  // The shared pointer from Load lives until the end of this statement, so the plan lasts as long
  // as Make uses it.
  return Make(*TemplatePlan::Load(key), placement);
}

Ref<SceneObject> Instantiate(const TemplateNode& node, const Placement& placement) {
  // The plan gets its own copy of the node, so the caller's stays untouched.
  TemplatePlan plan(std::make_shared<TemplateNode>(node));
  return Make(plan, placement);
}

Ref<SceneObject> CloneObject(const SceneObject& source, const Placement& placement) {
  return TreeCloner().Clone(source, placement);
}

Ref<Component> detail::CloneComponent(const Component& source, const Placement& placement) {
  TreeCloner cloner;
  Placement asleep = placement;
  asleep.active = false;  // Once awake, the copy may destroy itself.
  const Ref<SceneObject> copy = cloner.Clone(source.Owner(), asleep);
  // Looked up while the copy is still inactive, so that it certainly exists.
  const Ref<Component> counterpart = cloner.CounterpartOf(source);
  copy->SetActive(placement.active.value_or(source.Owner().IsActiveSelf()));
  return counterpart;
}

void detail::DiscardForLackOf(const std::type_info& component, SceneObject& object) {
  // The name is copied because the object is gone by the time the message is written.
  const std::string name = object.name;
  object.DestroyNow();
  throw AssetError(fmt::format("{}: the root has no {}", Assets::FileOf(name), TypeRegistry::NameOf(component)));
}

/// A template that others complete may warn of what it lacks. An error is a fault in any.
static Ref<SceneObject> BuildAlone(const std::string& key) {
  std::string error;
  const LogCapture capture([&](LogLevel level, std::string_view text) {
    // Each error replaces the one before, so the last one logged is reported. Lower levels are
    // ignored here.
    if (level == LogLevel::Error) error = text;
  });
  const Ref<SceneObject> object = Instantiate(key, {.active = false});
  if (!error.empty()) throw AssetError(error);
  return object;
}

ASSET_CHECK(Templates) {
  // They stay inactive, because most components need a running game around them.
  const auto build = [](const std::string& key) {
    const Ref<SceneObject> object = BuildAlone(key);
    // A missing class is only a warning, so the check goes on and the object is still destroyed
    // below.
    if (!HasClassOfItsName(*object))
      Log::Warning("{}: lacks the component that it is named after", Assets::FileOf(key));
    object->DestroyNow();
  };
  check.Each("templates", build);
  check.Each(kScenesFolder, build);
}
