/*
 * Builds scene objects from a template that has been flattened into a list, and resolves the links
 * between them. List puts each parent before its children and keeps a subtree together, and the
 * indices in this list are what the rest of the code works with. Build goes through it twice:
 * first it makes all objects and their components, then ReadFields fills in the fields, so that a
 * field can refer to an object further down. Links holds the state of one such building, while the
 * plan itself is cached and remembers in Follow where paths lead.
 */
#include "platform/assets/template_plan.h"

#include <fmt/format.h>

#include <algorithm>

#include "platform/assets/asset_fault.h"
#include "platform/assets/asset_store.h"
#include "platform/assets/assets.h"
#include "platform/core/global.h"
#include "platform/scene/transform.h"
#include "platform/text/number_text.h"

namespace {

/// Starts a path that is the index of an entry. Only ExpandList writes them.
constexpr char kIndexMark = '\n';

ObjectLink PartOf(Object& object, const char* mangledType) {
  // The part is the object's address as the type asked for. When the object isn't of that type
  // both pointers are null, so callers test the part alone.
  void* const part = detail::Identify(object).As(mangledType);
  return {part ? &object : nullptr, part};
}

/// The object itself if it is of the type, or else its first component that is.
ObjectLink PartOn(SceneObject& object, const char* mangledType) {
  if (const ObjectLink link = PartOf(object, mangledType); link.part) return link;
  for (const std::shared_ptr<Component>& component : object.Components()) {
    if (const ObjectLink link = PartOf(*component, mangledType); link.part) return link;
  }
  return {};
}

/// Of the places that gave the component fields, the last one whose fields score highest.
template <class Score>
const TemplateComponent::Source& BestSource(const TemplateComponent& component, Score score) {
  // max_element returns the first of equal elements, so going through the sources backwards makes
  // the latest one win a tie. The list must not be empty.
  return *std::ranges::max_element(component.sources.rbegin(), component.sources.rend(), {},
                                   [&](const auto& source) { return score(source.fields); });
}

}  // namespace

/// One building of a plan: the objects made so far, and the component whose fields are being read.
class TemplatePlan::Links : public AssetLinks {
 public:
  // An object with the position of its first component in the components of the whole building.
  struct Built {
    SceneObject* object;
    size_t firstComponent;
  };

  explicit Links(TemplatePlan& plan) : AssetLinks(plan.Root().id), plan(plan) {}

  void Add(const Entry& entry, SceneObject* object) {
    // Recorded even for a null object, so that an index into built is the same as the index of the
    // plan's entry.
    built.push_back({object, components.size()});
    if (!object) return;
    const TemplateNode& node = *entry.node;
    object->tag = node.tag;
    // Takes the layer from the entry, where List has already replaced -1 with the parent's, and
    // not from the node.
    object->SetLayer(entry.layer);
    object->GetTransform().SetLocalPosition(node.position);
    if (node.rotation != Vec3(0)) object->GetTransform().SetLocalEulerAngles(node.rotation);
    object->GetTransform().SetLocalScale(node.scale);
    for (const auto& component : node.components) {
      components.push_back(component->type->addTo(*object));
      if (!component->enabled) components.back()->SetEnabled(false);
    }
  }

  void ReadFields() {
    JsonReader reader(JsonStyle::Asset, this);
    // Walks through the components in the order in which Add made them, one step for each
    // component of a template node.
    Component* const* component = components.data();
    for (current = 0; current < std::ssize(built); ++current) {
      for (const auto& held : plan.entries[current].node->components) {
        const TemplateComponent& source = *held;
        // Kept for Mention, which the reader may call while it reads these fields.
        reading = &source;
        try {
          // The cast to void* gives the address of the complete object, whatever the place of its
          // Component base, and the type's reader works on that address.
          source.type->value->read(source.Fields(), dynamic_cast<void*>(*component++), reader);
        } catch (const JsonError& error) {
          // The merged fields don't show where a value came from, so the sources are scored
          // against the path of the error to name the file to blame.
          const auto& culprit =
              BestSource(source, [&](const Json& fields) { return FollowedLength(fields, error.Path()); });
          RethrowInAsset(culprit.asset, culprit.path);
        } catch (...) {
          // Other errors carry no path into the fields, so the place that changed the component
          // last is named.
          RethrowInAsset(source.sources.back().asset, source.sources.back().path);
        }
      }
    }
  }

  ObjectLink FindObject(const std::string& path, const char* mangledType) override {
    const size_t colon = path.find(':');
    const std::string_view place = std::string_view(path).substr(0, colon);
    ObjectLink link;
    // "^" starts at the parent and takes the nearest ancestor that has the type. "*" below starts
    // at the object itself and goes on through its descendants in list order.
    if (place == "^") {
      for (int above = Parent(current); above != kNone && !link.part; above = Parent(above))
        link = On(above, mangledType);
    } else if (place == "*") {
      for (int below = current; IsWithin(below, current) && !link.part; ++below) link = On(below, mangledType);
    } else if (colon == std::string::npos) {
      link = On(plan.Follow(current, place), mangledType);
    } else {
      // The part after the colon is a component's id, as in "Panel:Image#2". With nothing before
      // the colon, the component is on the object itself.
      link = Named(plan.Follow(current, place), path.substr(colon + 1), mangledType);
    }
    if (link.part) return link;
    // A path made by ExpandList is an index that means nothing to a reader, so the message shows
    // the object's id instead.
    const std::string shown = path.starts_with(kIndexMark) ? plan.entries[plan.Follow(current, place)].node->id : path;
    throw JsonError(fmt::format("there is no {} at \"{}\"", detail::Demangle(mangledType), shown));
  }

  Json ExpandList(const std::string& path) override {
    if (!path.ends_with("/*")) Json(path).Expected("a list, or a path that ends in \"/*\"");
    const int parent = plan.Follow(current, std::string_view(path).substr(0, path.size() - 2));
    Json paths = Json::Array();
    // Visits the whole subtree but takes direct children only. If 4 and 6 are children of 3, and 5
    // is a child of 4, the list names 4 and 6. Search turns these indices back into entries
    // without looking for names.
    for (int below = parent + 1; IsWithin(below, parent); ++below) {
      if (Parent(below) == parent) paths.Push(fmt::format("{}{}", kIndexMark, below));
    }
    return paths;
  }

  void Mention(std::string_view kind, const std::string& key) override {
    // Finding the source that holds the key takes a search through the fields, which is spared
    // when nobody listens.
    if (!Global<AssetStore>().onMention) return;
    const auto holdsKey = [&](const Json& fields) { return !PathOfValue(fields, key).empty(); };
    // Passed on through a plain AssetLinks for the file that holds the key, so the mention counts
    // for that file and not for the root template.
    AssetLinks(BestSource(*reading, holdsKey).asset).Mention(kind, key);
  }

  std::vector<Built> built;

 private:
  int Parent(int index) const { return plan.entries[index].parent; }

  /// For an index that steps up one by one from `ancestor`: whether it is still in that entry's tree.
  bool IsWithin(int index, int ancestor) const {
    // A subtree is contiguous, and the first entry after it has a parent that stands before the
    // ancestor. With 3 as the ancestor and 7 a child of 1, the walk ends at 7. Jumping straight to
    // 8, a child of 7, would wrongly pass, as 7 is not below 3.
    return index < std::ssize(built) && (index == ancestor || Parent(index) >= ancestor);
  }

  ObjectLink On(int index, const char* mangledType) const {
    return built[index].object ? PartOn(*built[index].object, mangledType) : ObjectLink();
  }

  ObjectLink Named(int index, const std::string& id, const char* mangledType) const {
    const auto& sources = plan.entries[index].node->components;
    const auto source = std::ranges::find(sources, id, &TemplateComponent::id);
    if (source == sources.end()) return {};
    // Add makes components in the order of the node's list, so the third one of an object whose
    // first is at 5 is at 7.
    return PartOf(*components[built[index].firstComponent + (source - sources.begin())], mangledType);
  }

  TemplatePlan& plan;
  std::vector<Component*> components;
  int current = 0;
  const TemplateComponent* reading = nullptr;
};

std::shared_ptr<TemplatePlan> TemplatePlan::Load(std::string_view key) {
  AssetStore& store = Global<AssetStore>();
  if (const auto cached = store.FindLoaded(key, typeid(TemplatePlan))) {
    // All callers share one plan that can be changed, so the targets that Follow has found serve
    // later buildings too.
    return std::static_pointer_cast<TemplatePlan>(cached);
  }
  const auto plan = std::make_shared<TemplatePlan>(TemplateNode::Load(key));
  store.KeepLoaded(key, plan, typeid(TemplatePlan));
  return plan;
}

// The entries point to nodes inside the root, so the plan holds on to it for as long as it lives.
TemplatePlan::TemplatePlan(std::shared_ptr<const TemplateNode> root) : root(std::move(root)) { List(Root(), kNone); }

// The root's tag, layer, transform and components go onto the given object, whose name and active
// state are left alone. For the other entries the parameter is reused for the object just made.
// Returns the root's direct children.
std::vector<Ref<SceneObject>> TemplatePlan::Build(SceneObject* object) {
  Links links(*this);
  std::vector<Ref<SceneObject>> children;
  for (const Entry& entry : entries) {
    if (entry.parent != kNone) {
      const SceneObject* parent = links.built[entry.parent].object;
      object =
          SceneObject::Create(entry.node->name, parent ? &parent->GetTransform() : nullptr, entry.node->active).Get();
    }
    if (entry.parent == 0) children.push_back(object);
    links.Add(entry, object);
  }
  links.ReadFields();
  return children;
}

void TemplatePlan::List(const TemplateNode& node, int parent) {
  // An index is passed down rather than a reference, because adding entries may move them in
  // memory.
  const int index = static_cast<int>(entries.size());
  const int inheritedLayer = parent == kNone ? 0 : entries[parent].layer;
  entries.push_back({&node, parent, node.layer < 0 ? inheritedLayer : node.layer});
  for (const TemplateNode& child : node.children) List(child, index);
}

int TemplatePlan::IndexOf(const TemplateNode* node) const {
  // The node must be one of this plan's tree, compared by address; for another one the result
  // would be the size of the list.
  return node ? static_cast<int>(std::ranges::find(entries, node, &Entry::node) - entries.begin()) : kNone;
}

int TemplatePlan::Follow(int from, std::string_view path) {
  auto& targets = entries[from].targets;
  if (const auto known = targets.find(path); known != targets.end()) return known->second;
  const int target = Search(from, path);
  // Thrown before anything is stored, so only paths that lead somewhere are remembered.
  if (target == kNone) throw JsonError(fmt::format("there is no object \"{}\"", path));
  targets.emplace(path, target);
  return target;
}

int TemplatePlan::Search(int from, std::string_view path) const {
  if (path.starts_with(kIndexMark)) {
    const int index = TryParse<int>(path.substr(1)).value_or(kNone);
    // Text that is no number becomes kNone and ends as not found, like an index outside the list.
    return index >= 0 && index < std::ssize(entries) ? index : kNone;
  }
  if (path.empty() || path == ".") return from;
  if (path == ".." || path.starts_with("../")) {
    const int parent = entries[from].parent;
    // "../Title" goes on with "Title" from the parent. A bare ".." has only two characters, and
    // the min keeps substr within them, which leaves an empty path: the parent itself.
    return parent == kNone ? kNone : Search(parent, path.substr(std::min<size_t>(3, path.size())));
  }
  // Looking below first and then ever further up keeps an embedded template bound to its own children.
  for (int start = from; start != kNone; start = entries[start].parent) {
    // Find doesn't test the node it starts from, so an ancestor is found by its id only once the
    // search has reached that ancestor's parent, and the root can't be found by its id at all.
    if (const TemplateNode* found = entries[start].node->Find(path)) return IndexOf(found);
  }
  return kNone;
}
