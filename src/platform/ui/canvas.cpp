/*
 * Draws the enabled canvases in sorted order as the renderer's overlay, and fits the outermost
 * ones to the screen. A canvas joins a shared list when enabled and leaves it when disabled. For
 * each entry DrawTree sets up the painter, and DrawObject then walks down the objects. A canvas
 * inside another is passed over by the outer walk and drawn from its own entry.
 */
#include "platform/ui/canvas.h"

#include "platform/core/global.h"
#include "platform/core/log.h"
#include "platform/draw/painter.h"
#include "platform/draw/renderer.h"
#include "platform/draw/screen.h"
#include "platform/ui/canvas_group.h"
#include "platform/ui/key_focus.h"
#include "platform/ui/layout.h"
#include "platform/ui/pointer_router.h"

namespace {

/// Draws the enabled canvases over the world.
struct CanvasList : Object {
  CanvasList() { Global<Renderer>().overlay.Subscribe(this, &CanvasList::Draw); }

  void Draw(Painter& painter) {
    UiLayout::Flush();
    for (Canvas* canvas : Canvas::All()) Guarded("Drawing a canvas", [&] { canvas->DrawTree(painter); });
  }

  std::vector<Canvas*> enabled;
};

/// The painter is in the space of the object's parent.
void DrawObject(SceneObject& object, Painter& painter, const Canvas& canvas) {
  bool drawnApart = false;
  std::vector<Widget*> widgets;
  UiTree::ForEach<Widget>(object, [&](Widget& widget) {
    widgets.push_back(&widget);
    drawnApart |= &widget != &canvas && typeid(widget) == typeid(Canvas);
  });
  // Leaves this object and all below it to the DrawTree of its own canvas, which would otherwise
  // draw them a second time.
  if (drawnApart) return;

  const auto saved = painter.Save();
  painter.Apply(UiTree::ToParent(object));
  for (Widget* widget : widgets) widget->Affect(painter);
  if (painter.state.tint.a <= 0 || painter.state.transform.Determinant() == 0) return;
  for (Widget* widget : widgets) widget->Draw(painter);
  for (SceneObject* child : UiTree::Children(object)) {
    if (child->IsActiveSelf()) DrawObject(*child, painter, canvas);
  }
  for (Widget* widget : widgets) widget->DrawOver(painter);
}

}  // namespace

// A sorted copy, so enabling or disabling a canvas meanwhile does not upset a caller's loop. The
// stable sort keeps the order of enabling among equals.
std::vector<Canvas*> Canvas::All() {
  std::vector<Canvas*> all = Global<CanvasList>().enabled;
  std::ranges::stable_sort(all, {}, &Canvas::sortingOrder);
  return all;
}

Canvas* Canvas::RootOf(const SceneObject& object) {
  // Asks the parents first, so a canvas higher up wins over one on the object itself.
  Canvas* outer = UiTree::Parent(object) ? RootOf(*UiTree::Parent(object)) : nullptr;
  return outer ? outer : object.GetComponent<Canvas>().Get();
}

SceneObject& Canvas::WindowOf(SceneObject& object) {
  const Canvas* root = RootOf(object);
  SceneObject* window = &object;
  // For a button in a panel on the root canvas this stops at the panel. Without a root it climbs
  // to the topmost object, unless it meets a canvas.
  for (SceneObject* parent = UiTree::Parent(*window);
       parent && (!root || parent != &root->Owner()) && !window->GetComponent<Canvas>();
       parent = UiTree::Parent(*window)) {
    window = parent;
  }
  return *window;
}

float Canvas::ScaleFactor() const {
  const std::optional<float>& rootMatch = RootOf(Owner())->match;
  // At least one pixel each way, so that the scale, which FitScreen divides by, does not become
  // zero.
  const Vec2 ratio = glm::max(Screen::Size(), Vec2(1)) / kReferenceSize;
  // A screen of 2560 x 1080 has ratios 1.33 and 1. Without `match` the scale is 1; a match of 0
  // gives 1.33, and 0.5 gives about 1.15.
  return rootMatch ? std::pow(ratio.x, 1 - *rootMatch) * std::pow(ratio.y, *rootMatch) : std::min(ratio.x, ratio.y);
}

void Canvas::FitScreen() {
  if (RootOf(Owner()) != this) return;
  RectTransform& rect = GetRectTransform();
  if (rect.GetAnchors() != Anchors{}) rect.SetAnchors({});
  const float scale = ScaleFactor();
  if (GetTransform().LocalScale() != Vec3(scale)) GetTransform().SetLocalScale(Vec3(scale));
  // The size is in units, before scaling: 3840 x 2160 pixels at scale 2 make 1920 x 1080.
  rect.SetSize(Screen::Size() / scale);
  rect.SetAnchoredPosition(Screen::Size() * rect.Pivot());
}

void Canvas::DrawTree(Painter& painter) {
  const auto saved = painter.Save();
  // The walk starts at this object, so the place and alpha of what lies above must be brought in
  // here. Masks above are not applied.
  if (const SceneObject* parent = UiTree::Parent(Owner())) {
    painter.Apply(UiTree::ToScreen(*parent));
    painter.Tint(Color::kWhite.WithAlpha(CanvasGroup::AlphaOf(*parent)));
  }
  DrawObject(Owner(), painter, *this);
  Global<KeyFocus>().DrawRing(painter);
}

void Canvas::OnEnable() {
  Global<PointerRouter>();
  Global<KeyFocus>();
  Global<CanvasList>().enabled.push_back(this);
  FitScreen();
}

void Canvas::OnDisable() { std::erase(Global<CanvasList>().enabled, this); }

REGISTER_COMPONENT(Canvas)
