/*
 * Looks objects up by name and tells which of them a tap can reach, by walking the active part of
 * the scene trees. Find narrows the roots down step by step through Matches; AnyTapPoint and
 * Describe walk everything once with WalkAll and ask Answers and TapPoint about it. Nothing is
 * remembered between calls, so a result describes the moment of its call.
 */
#include "platform/playtest/showing.h"

#include "platform/math/random.h"
#include "platform/scene/scenes.h"
#include "platform/text/strings.h"
#include "platform/ui/canvas.h"
#include "platform/ui/label.h"
#include "platform/ui/selectable.h"
#include "platform/ui/tree.h"

namespace {

using Objects = std::vector<Ref<SceneObject>>;

bool IsInUi(const SceneObject& object) { return Canvas::RootOf(object) != nullptr; }

bool IsShowing(const SceneObject& object) {
  if (!IsInUi(object)) return object.IsActive();
  // A mere holder of other objects has no area, yet shows as long as they do.
  return UiInspect::IsShowing(object) ||
         std::ranges::any_of(UiTree::Children(object), [](const SceneObject* child) { return IsShowing(*child); });
}

/// Visits the active objects of a tree from its root down.
template <class Visit>
void Walk(SceneObject& object, const Visit& visit, int depth = 0) {
  // Everything below an inactive object is skipped with it.
  if (!object.IsActive()) return;
  visit(object, depth);
  for (const Ref<Transform>& child : object.GetTransform().Children()) Walk(child->Owner(), visit, depth + 1);
}

template <class Visit>
void WalkAll(const Visit& visit) {
  for (const Ref<SceneObject>& root : Scenes::Roots()) Walk(*root, visit);
}

/// One step of a name: "Card" or "Card#2".
Objects Matches(const Objects& roots, int fromDepth, const std::string& step) {
  const size_t hash = step.rfind('#');
  const std::string name = step.substr(0, hash);
  Objects found;
  for (const Ref<SceneObject>& root : roots) {
    Walk(*root, [&](SceneObject& object, int depth) {
      // Roots can lie inside one another, so one object may be reached twice; counting it twice
      // would shift the numbers after '#'.
      if (depth < fromDepth || object.name != name || std::ranges::count(found, Ref(&object)) > 0) return;
      if (IsShowing(object)) found.emplace_back(object);
    });
  }
  if (hash == std::string::npos) return found;
  // "Card#2" gives index 1. "Card#0" wraps round to a huge index, which like any number past the
  // end finds nothing.
  const size_t index = std::strtoul(step.c_str() + hash + 1, nullptr, 10) - 1;
  return index < found.size() ? Objects{found[index]} : Objects{};
}

bool Answers(const SceneObject& object) {
  // A control decides alone: while it is not interactable, the handlers are not asked.
  if (const Selectable* control = UiTree::Find<Selectable>(object)) return control->IsInteractable();
  return UiTree::Find<IClickHandler>(object) || UiTree::Find<IPressHandler>(object);
}

}  // namespace

namespace Showing {

Objects Find(std::string_view name) {
  Objects found = Scenes::Roots();
  int fromDepth = 0;
  // The first step may match a root itself, at depth 0; later ones start a level below, so
  // "Card/Card" needs two nested objects.
  for (const std::string& step : Strings::Split(name, "/")) found = Matches(found, std::exchange(fromDepth, 1), step);
  return found;
}

std::string WhyUntappable(const SceneObject& object) {
  const SceneObject* obstacle = UiInspect::IsShowing(object) ? UiInspect::Obstacle(object) : nullptr;
  return obstacle ? "is covered by " + obstacle->Path() : "takes no taps";
}

std::optional<Vec2> AnyTapPoint(RandomGenerator& random) {
  std::vector<const SceneObject*> objects;
  WalkAll([&](const SceneObject& object, int) {
    if (Answers(object)) objects.push_back(&object);
  });
  // Each miss removes one candidate, so the loop ends, at the latest with nothing left.
  while (!objects.empty()) {
    const size_t index = random.Range(0, static_cast<int>(objects.size()));
    if (const auto point = TapPoint(*objects[index])) return point;
    objects.erase(objects.begin() + index);
  }
  return std::nullopt;
}

std::string Describe() {
  std::string lines;
  WalkAll([&](const SceneObject& object, int depth) {
    // Leaves out the line but not the children, which are still visited; the indentation follows
    // the real depth in the tree.
    if (!IsShowing(object)) return;
    lines += std::string(2 * depth, ' ') + object.name;
    if (UiTree::Find<Label>(object)) lines += fmt::format(" \"{}\"", TextOf(object));
    if (Answers(object)) lines += TapPoint(object) ? " [tap]" : " [covered]";
    if (!IsInUi(object)) {
      lines += fmt::format(" ({:.1f}, {:.1f})", object.GetTransform().Position().x, object.GetTransform().Position().y);
    }
    lines += '\n';
  });
  return lines;
}

}  // namespace Showing
