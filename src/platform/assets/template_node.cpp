/*
 * Turns the JSON of a template into a tree of nodes and finds nodes in that tree by path. Load
 * takes a finished tree from the asset store or has Parse make one, and Parse runs a NodeReader
 * over the JSON. For each node the reader first copies in the base, then lets the registered
 * shorthands rewrite the JSON, and then lays the remaining members over the result, going down
 * into the children the same way. Components are shared with the cached base until a node changes
 * them. Shorthands must be registered before a template is loaded, since a cached tree isn't
 * expanded again.
 */
#include "platform/assets/template_node.h"

#include <fmt/format.h>

#include <algorithm>

#include "platform/assets/asset_fault.h"
#include "platform/assets/asset_store.h"
#include "platform/assets/assets.h"
#include "platform/core/global.h"
#include "platform/scene/scene_object.h"

namespace {

using Shorthand = std::function<void(Json&, TemplateNode&, const TemplateNode::Lay&)>;

// The list is a local static because shorthands are registered while the statics of other files
// are set up, in no fixed order. It is created by the first call, whichever file makes it.
std::vector<Shorthand>& Shorthands() {
  static std::vector<Shorthand> shorthands;
  return shorthands;
}

std::string WithoutNumber(const std::string& id) { return id.substr(0, id.find('#')); }

std::string Join(const std::string& path, std::string_view step) {
  return path.empty() ? std::string(step) : fmt::format("{}.{}", path, step);
}

/// Like Json::Merge, but an object of another registered type keeps nothing of the one it replaces.
void MergeFields(Json& fields, const Json& overrides) {
  // True when the override gives the name of a registered type and the present fields name another
  // one or none. The as_const picks the read-only lookup, so that asking for the member doesn't
  // change the fields.
  const auto namesAnotherType = [&](std::string_view member) {
    const Json& name = overrides[member];
    return name.IsString() && TypeRegistry::Find(name.AsString()) && name != std::as_const(fields)[member];
  };
  // Only two objects are merged member by member: {"a": {"x": 1}} with {"a": {"y": 2}} keeps both
  // x and y. Lists, plain values and null replace what was there as a whole.
  if (!fields.IsObject() || !overrides.IsObject() || namesAnotherType("type") || namesAnotherType("$type")) {
    fields = overrides;
    return;
  }
  for (const auto& [name, value] : overrides.Members()) MergeFields(fields[name], value);
}

const TemplateNode* Nearest(const TemplateNode& from, std::string_view id) {
  // Searches level by level, starting below the node itself, so a child wins over a grandchild
  // with the same id. A level is gone through to its end even after a match, because a second
  // match on it is an error.
  for (std::vector level{&from}; !level.empty();) {
    const TemplateNode* found = nullptr;
    std::vector<const TemplateNode*> below;
    for (const TemplateNode* parent : level) {
      for (const TemplateNode& child : parent->children) {
        below.push_back(&child);
        if (child.id != id) continue;
        if (found) throw JsonError(fmt::format("more than one \"{}\" is equally near; put a parent in front", id));
        found = &child;
      }
    }
    if (found) return found;
    level = std::move(below);
  }
  return nullptr;
}

/// Lays the nodes of one file over what they inherit. `path` is where a node stands in that file.
class NodeReader {
 public:
  explicit NodeReader(std::string_view asset) : asset(asset) {}

  // The order matters: the base replaces nearly the whole node, so it has to come before anything
  // that this file says, and shorthands may look at what was inherited. The JSON is taken by value
  // because its members are removed as they are used.
  void Apply(Json json, TemplateNode& node, const std::string& path) {
    At(path, [&] {
      if (!json.IsObject()) json.Expected("an object");
    });
    // Removed rather than just read, as a "base" left in the JSON would be taken for a component
    // type further down.
    if (const Json base = json.Remove("base"); !base.IsNull()) At(Join(path, "base"), [&] { Inherit(base, node); });
    // What a shorthand lays over a node goes through Apply in full, with its own base and all
    // shorthands, and is recorded under the path of the node being read.
    const TemplateNode::Lay lay = [&](TemplateNode& target, Json more) { Apply(std::move(more), target, path); };
    for (const Shorthand& expand : Shorthands()) At(path, [&] { expand(json, node, lay); });
    for (auto& [member, value] : json.Members()) {
      const std::string memberPath = Join(path, member);
      At(memberPath, [&] { ApplyMember(member, value, node, memberPath); });
    }
  }

 private:
  template <class Action>
  void At(const std::string& path, Action action) {
    InAsset(asset, path, action);
  }

  static void Inherit(const Json& base, TemplateNode& node) {
    if (!Assets::Exists(base.AsString())) throw JsonError(fmt::format("unknown template {}", base.Dump()));
    // Copies the tree of the cached template, but the copies of its component pointers still lead
    // to the template's own components. ApplyComponent relies on that to tell which ones it may
    // change.
    TemplateNode inherited = *TemplateNode::Load(base.AsString());
    // The node keeps its own id and name, since its siblings and the paths of this file know it by
    // them. Everything else it held is dropped.
    inherited.id = std::move(node.id);
    inherited.name = std::move(node.name);
    node = std::move(inherited);
  }

  void ApplyMember(const std::string& member, Json& value, TemplateNode& node, const std::string& path) {
    JsonReader reader(JsonStyle::Asset);
    if (member == "name") return reader.Read(value, node.name);
    if (member == "tag") return reader.Read(value, node.tag);
    if (member == "active") return reader.Read(value, node.active);
    if (member == "position") return reader.Read(value, node.position);
    if (member == "scale") return reader.Read(value, node.scale);
    // A single number turns the node about z alone and leaves x and y as inherited: 45 over (0,
    // 90, 0) gives (0, 90, 45).
    if (member == "rotation")
      return value.IsNumber() ? reader.Read(value, node.rotation.z) : reader.Read(value, node.rotation);
    if (member == "layer") return ApplyLayer(value, node);
    if (member == "children") return ApplyChildren(value, node, path);
    ApplyComponent(member, value, node, path);
  }

  static void ApplyLayer(const Json& value, TemplateNode& node) {
    node.layer = value.AsInt();
    // The -1 that stands for the parent's layer is outside the accepted range, so it is what a
    // node has when neither it nor its base names a layer.
    if (node.layer < 0 || node.layer >= SceneObject::kLayerCount) value.Expected("a layer");
  }

  // The type comes from the id without its number, while the component is found by the full id:
  // "Image#2" is of the type "Image" but is another component than "Image". Null removes the
  // component.
  void ApplyComponent(const std::string& id, Json& fields, TemplateNode& node, const std::string& path) {
    const TypeInfo* type = TypeRegistry::Find(WithoutNumber(id));
    if (!type || !type->addTo) throw JsonError("unknown member or component type");
    auto component = std::ranges::find(node.components, id, &TemplateComponent::id);
    if (fields.IsNull()) {
      if (component == node.components.end()) throw JsonError("there is no such component to remove");
      node.components.erase(component);
      return;
    }
    // The new component takes over the place of the old one in the list, along with its enabled
    // state and the fields gathered so far. Only the id and the type change, and the new fields
    // are then merged over the old.
    if (const Json replaced = fields.Remove("replaces"); !replaced.IsNull()) {
      component = std::ranges::find(node.components, replaced.AsString(), &TemplateComponent::id);
      if (component == node.components.end()) throw JsonError("there is no such component to replace");
    }
    if (component == node.components.end()) {
      component = node.components.insert(component, std::make_shared<TemplateComponent>());
    } else if (component->use_count() > 1) {  // the base has it too
      *component = std::make_shared<TemplateComponent>(**component);
    }
    TemplateComponent& changed = **component;
    changed.id = id;
    changed.type = type;
    // Belongs to the component itself, so it is taken out before the rest is stored as fields of
    // the type. When it isn't given, the inherited state stays.
    if (const Json enabled = fields.Remove("enabled"); !enabled.IsNull()) {
      At(Join(path, "enabled"), [&] { changed.enabled = enabled.AsBool(); });
    }
    AddFields(changed, fields, path);
  }

  void AddFields(TemplateComponent& component, const Json& fields, const std::string& path) {
    auto& sources = component.sources;
    // Each short form of a node adds its own.
    if (sources.empty() || sources.back().asset != asset || sources.back().path != path) {
      // With one source, merged is unused, so it has to be filled when a second arrives. If the
      // base gives {a: 1, b: 2} and this file {b: 3}, merged starts as the base's fields and ends
      // as {a: 1, b: 3}, while the sources keep what each place said.
      if (sources.size() == 1) component.merged = sources.front().fields;
      sources.push_back({std::string(asset), path, Json::Object()});
    }
    MergeFields(sources.back().fields, fields);
    if (sources.size() > 1) MergeFields(component.merged, fields);
  }

  void ApplyChildren(Json& children, TemplateNode& parent, const std::string& path) {
    // A list adds new children after the inherited ones. An object addresses children by id or
    // path, so it can also change or remove them.
    if (children.IsArray()) {
      for (size_t index = 0; index < children.Size(); ++index) {
        const std::string childPath = fmt::format("{}[{}]", path, index);
        Json& child = children.Items()[index];
        At(childPath, [&] { ApplyChild(UnusedId(child, parent), child, parent, childPath); });
      }
      return;
    }
    for (auto& [id, child] : children.Members()) {
      const std::string childPath = Join(path, id);
      At(childPath, [&] { ApplyDescendant(id, child, parent, childPath); });
    }
  }

  static std::string UnusedId(const Json& child, const TemplateNode& parent) {
    const Json& given = child.Has("name") ? child["name"] : child["base"];
    const std::string name = given.IsNull() ? "Object" : given.AsString();
    std::string id = name;
    // Three children named "Button" get the ids "Button", "Button#2" and "Button#3". Inherited
    // children count too, so a list entry doesn't land on one of them.
    for (int number = 2; std::ranges::count(parent.children, id, &TemplateNode::id) > 0; ++number) {
      id = fmt::format("{}#{}", name, number);
    }
    return id;
  }

  /// A path changes a node that is already there; a plain name may also add a child.
  void ApplyDescendant(const std::string& id, Json& json, TemplateNode& node, const std::string& path) {
    if (id.find('/') == std::string::npos) return ApplyChild(id, json, node, path);
    const TemplateNode* target = node.Find(id);
    if (!target) throw JsonError("there is no such object to change");
    // Find gives a read-only node, so its parent is looked up again from the writable side. The id
    // is copied because ApplyChild may erase or move the node that owns it.
    ApplyChild(std::string(target->id), json, *ParentOf(target, node), path);
  }

  static TemplateNode* ParentOf(const TemplateNode* target, TemplateNode& root) {
    for (TemplateNode& child : root.children) {
      // Compares addresses, not ids, since the same id may occur in several branches.
      if (&child == target) return &root;
      if (TemplateNode* parent = ParentOf(target, child)) return parent;
    }
    return nullptr;
  }

  void ApplyChild(const std::string& id, Json& json, TemplateNode& parent, const std::string& path) {
    std::vector<TemplateNode>& siblings = parent.children;
    auto child = std::ranges::find(siblings, id, &TemplateNode::id);
    if (json.IsNull()) {
      if (child == siblings.end()) throw JsonError("there is no such child to remove");
      siblings.erase(child);
      return;
    }
    // A plain string is short for an object with just that base. For a child that already exists
    // it swaps the content and keeps the id and name.
    if (json.IsString()) json = Json::Object({{"base", json}});
    if (child == siblings.end()) child = siblings.insert(child, {.id = id, .name = WithoutNumber(id)});

    // The child is taken out before its new neighbour is looked up, because erasing shifts the
    // elements and makes iterators invalid. In A, B, C, putting C before "A" gives C, A, B. A
    // child can't stand before itself, as it is no longer in the list.
    if (const Json before = json.Remove("before"); !before.IsNull()) {
      TemplateNode moved = std::move(*child);
      siblings.erase(child);
      const auto next = std::ranges::find(siblings, before.AsString(), &TemplateNode::id);
      if (next == siblings.end()) throw JsonError(fmt::format("there is no sibling {} to stand before", before.Dump()));
      child = siblings.insert(next, std::move(moved));
    }
    Apply(std::move(json), *child, path);
  }

  std::string_view asset;
};

}  // namespace

std::shared_ptr<const TemplateNode> TemplateNode::Load(std::string_view key) {
  AssetStore& store = Global<AssetStore>();
  if (const auto cached = store.FindLoaded(key, typeid(TemplateNode))) {
    return std::static_pointer_cast<const TemplateNode>(cached);
  }
  const AssetStore::Reading reading(key);
  const auto node = std::make_shared<TemplateNode>(Parse(store.Parse(key), key));
  // Reached only when parsing succeeded, so a template that throws is not cached and is read again
  // at the next call.
  store.KeepLoaded(key, node, typeid(TemplateNode));
  return node;
}

TemplateNode TemplateNode::Parse(const Json& json, std::string_view asset) {
  // Both start as the asset's key. A "name" in the file can change the name, but the id stays the
  // key, also when the root has a base.
  TemplateNode root{.id = std::string(asset), .name = std::string(asset)};
  NodeReader(asset).Apply(json, root, "");
  return root;
}

bool TemplateNode::AddShorthand(void (*expand)(Json& node)) {
  return AddShorthand([expand](Json& json, TemplateNode&, const Lay&) { expand(json); });
}

bool TemplateNode::AddShorthand(Shorthand expand) {
  Shorthands().push_back(std::move(expand));
  // The value only serves to initialize the static that TEMPLATE_SHORTHAND declares, which is what
  // makes the call happen.
  return true;
}

const TemplateNode* TemplateNode::Find(std::string_view path) const {
  const size_t slash = path.find('/');
  const std::string_view step = path.substr(0, slash);
  if (slash == std::string_view::npos) return Nearest(*this, step);
  // "*" and "." stay at this node, but only in front of a slash; as the last step they are looked
  // up like an id. The search settles on the nearest match of each step: if the nearest "Panel"
  // has no "Title", "Panel/Title" is null even when a deeper "Panel" has one.
  const TemplateNode* next = step == "*" || step == "." ? this : Nearest(*this, step);
  return next ? next->Find(path.substr(slash + 1)) : nullptr;
}
