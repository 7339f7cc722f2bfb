#include "platform/ui/pointer_router.h"

#include <limits>

#include "platform/core/clock.h"
#include "platform/core/log.h"
#include "platform/draw/screen.h"
#include "platform/input/input.h"
#include "platform/input/on_screen_controls.h"
#include "platform/ui/canvas.h"
#include "platform/ui/first_choice.h"
#include "platform/ui/keeps_selection.h"
#include "platform/ui/layout.h"
#include "platform/ui/scroll_view.h"
#include "platform/ui/selectable.h"

namespace {

// How far a pointer may stray in a tap, as a share of the screen's height. A fingertip rolls.
constexpr float kMouseSlack = 0.012f;
constexpr float kFingerSlack = 0.022f;
constexpr float kCoastingSpeed = 200;    // units a second, which the eye still follows
constexpr float kHammerSeconds = 0.3f;   // between two presses, at most
constexpr float kReturnSeconds = 0.25f;  // in which a double tap still means the window that has closed
constexpr float kSeenSeconds = 1.5f;     // in which everybody sees what has come under his finger
constexpr float kHammerReach = 0.1f;     // of the screen's height

template <class... Handlers>
bool Handles(const SceneObject& object) {
  bool handles = false;
  (UiTree::ForEach<Handlers>(object, [&](Handlers&) { handles = true; }), ...);
  return handles;
}

template <class Handler>
SceneObject* HandlerAbove(SceneObject* object) {
  while (object && !Handles<Handler>(*object)) object = UiTree::Parent(*object);
  return object;
}

/// Whoever stops a list that still coasts does not mean the row that happens to lie there.
bool IsCoasting(const SceneObject* object) {
  for (; object; object = UiTree::Parent(*object)) {
    const ScrollView* scroll = UiTree::Find<ScrollView>(*object);
    if (scroll && scroll->scrollable && glm::length(scroll->velocity) > kCoastingSpeed) return true;
  }
  return false;
}

/// A click on it is one beside a popup.
bool IsBackdrop(SceneObject& clickable) { return &Canvas::WindowOf(clickable) == &clickable; }

/// Pays for nothing: the hero's controls, and a veil that only leads on.
bool IsHarmless(SceneObject& clickable) {
  const Selectable* control = UiTree::Find<Selectable>(clickable);
  return UiTree::Find<OnScreenButton>(clickable) || (control && !control->feedback && !IsBackdrop(clickable));
}

/// A handler may destroy or hide anything, its own object included.
template <class Handler>
void Send(Ref<SceneObject> object, void (Handler::*method)(const PointerEvent&), const PointerEvent& event) {
  if (!object) return;
  std::vector<std::pair<Ref<Component>, Handler*>> handlers;
  UiTree::ForEach<Handler>(
      *object, [&](Handler& handler) { handlers.emplace_back(dynamic_cast<Component*>(&handler), &handler); });
  for (const auto& [component, handler] : handlers) {
    if (!component || !component->IsActiveAndEnabled()) continue;
    Guarded("pointer event", [&] { (handler->*method)(event); });
  }
}

bool StopsPointer(const SceneObject& object, Vec2 localPoint) {
  const RectTransform* rect = object.GetComponent<RectTransform>().Get();
  if (!rect || !rect->LocalRect().Contains(localPoint)) return false;
  bool stops = Handles<IPressHandler, IClickHandler, IDragHandler, IDropHandler, IHoverHandler, IWheelHandler>(object);
  UiTree::ForEach<Widget>(object, [&](const Widget& widget) { stops |= widget.StopsPointer(); });
  return stops;
}

/// From the front to the back, up to so many.
void CollectHits(SceneObject& object, Vec2 localPoint, size_t most, std::vector<SceneObject*>& hits) {
  bool enters = true;
  UiTree::ForEach<Widget>(object, [&](const Widget& widget) { enters &= widget.LetsPointerIn(localPoint); });
  if (!enters) return;
  for (int i = object.GetTransform().ChildCount(); i-- > 0 && hits.size() < most;) {
    SceneObject& child = object.GetTransform().Child(i).Owner();
    if (!child.IsActiveSelf() || Handles<Canvas>(child)) continue;
    const Affine toParent = UiTree::ToParent(child);
    if (toParent.Determinant() != 0) CollectHits(child, toParent.Inverse() * localPoint, most, hits);
  }
  if (hits.size() < most && StopsPointer(object, localPoint)) hits.push_back(&object);
}

std::vector<SceneObject*> FrontHits(Vec2 position, size_t most) {
  UiLayout::Flush();
  std::vector<Canvas*> canvases = Canvas::All();
  std::ranges::reverse(canvases);
  std::vector<SceneObject*> hits;
  for (Canvas* canvas : canvases) {
    if (!canvas->receivesInput || hits.size() >= most) continue;
    CollectHits(canvas->Owner(), canvas->GetRectTransform().ScreenToLocal(position), most, hits);
  }
  return hits;
}

}  // namespace

PointerRouter::PointerRouter() { Input::PointersUpdated().Subscribe(this, &PointerRouter::Route); }

std::vector<SceneObject*> PointerRouter::HitTestAll(Vec2 position) {
  return FrontHits(position, std::numeric_limits<size_t>::max());
}

SceneObject* PointerRouter::HitTest(Vec2 position) {
  const std::vector<SceneObject*> hits = FrontHits(position, 1);
  return hits.empty() ? nullptr : hits.front();
}

const PointerRouter::PastPress* PointerRouter::LastPressAt(Vec2 position) const {
  const double now = Clock::UnscaledTime();
  const auto found = std::ranges::find_if(pastPresses | std::views::reverse, [&](const PastPress& press) {
    return now < press.endedAt + kHammerSeconds &&
           glm::distance(press.position, position) < kHammerReach * Screen::Height();
  });
  return found != pastPresses.rend() ? &*found : nullptr;
}

bool PointerRouter::IsHammered(Vec2 position) const {
  const PastPress* last = LastPressAt(position);
  SceneObject* clickable = last ? HandlerAbove<IClickHandler>(HitTest(position)) : nullptr;
  if (!clickable || IsHarmless(*clickable)) return false;
  const double now = Clock::UnscaledTime();
  if (last->lostSince > 0 && now >= last->lostSince + kSeenSeconds) return false;
  const Ref<SceneObject> meant = last->window.Get();
  if (meant && clickable->GetTransform().IsChildOf(meant->GetTransform())) return false;
  const bool leadsOn = clickable->GetComponent<FirstChoice>() || IsBackdrop(*clickable);
  if (!meant && leadsOn && clickable->name == lastUsed) return false;
  const auto use = uses.find(Canvas::WindowOf(*clickable).InstanceId());
  if (use == uses.end() || !use->second.window || !use->second.controls.contains(clickable->name)) return true;
  return !leadsOn && now < last->meantAt + kReturnSeconds;
}

void PointerRouter::Route() {
  const std::span<const Pointer> pointers = Input::Pointers();
  for (const Pointer& pointer : std::vector(pointers.begin(), pointers.end())) {
    if (pointer.phase == PointerPhase::Began) Press(pointer.id, pointer.position);
    const auto gesture = gestures.find(pointer.id);
    if (gesture == gestures.end()) continue;
    Move(gesture->second, pointer.position);
    if (pointer.phase == PointerPhase::Ended || pointer.phase == PointerPhase::Cancelled) {
      Release(gestures.extract(gesture).mapped(), pointer.phase == PointerPhase::Cancelled);
    }
  }
  RouteMouse();
}

void PointerRouter::Press(int id, Vec2 position) {
  SceneObject* hit = HitTest(position);
  if (!HandlerAbove<IPressHandler>(hit)) {
    if (SceneObject* meant = OnScreenButton::Beside(position)) hit = meant;
  }
  // A second finger on a button is no second click.
  SceneObject* clickable = HandlerAbove<IClickHandler>(hit);
  const bool isHeld = std::ranges::any_of(
      gestures, [&](const auto& other) { return clickable && other.second.clickable.Get() == clickable; });
  Gesture& gesture =
      gestures[id] = {.event = {.pointerId = id, .position = position, .pressPosition = position, .over = hit},
                      .origin = hit,
                      .pressed = HandlerAbove<IPressHandler>(hit),
                      .clickable = isHeld ? nullptr : clickable};
  const PastPress* last = id == Pointer::kKeys ? nullptr : LastPressAt(position);
  const bool isHammered = last && IsHammered(position);
  const bool isMeant = (gesture.pressed || gesture.clickable) && !isHammered;
  gesture.window = last && !isMeant ? last->window : Rental(hit ? &Canvas::WindowOf(*hit) : nullptr);
  gesture.meantAt = last && !isMeant ? last->meantAt : Clock::UnscaledTime();
  if (isHammered) gesture.lostSince = last->lostSince > 0 ? last->lostSince : Clock::UnscaledTime();
  if (isMeant && clickable) {
    std::erase_if(uses, [](const auto& entry) { return !entry.second.window; });
    Use& use = uses[Canvas::WindowOf(*clickable).InstanceId()];
    use.window = gesture.window;
    use.controls.insert(clickable->name);
    lastUsed = clickable->name;
  }
  if (isHammered || IsCoasting(hit)) gesture.pressed = gesture.clickable = nullptr;
  const Ref<SceneObject> draggable = HandlerAbove<IDragHandler>(hit);
  if (draggable) {
    UiTree::ForEach<IDragHandler>(*draggable,
                                  [&](IDragHandler& handler) { gesture.dragsAtOnce |= handler.DragsAtOnce(); });
  }

  const Selectable* selected = Selectable::Selected();
  const bool isKept = (selected && &selected->Owner() == gesture.pressed.Get()) || HandlerAbove<KeepsSelection>(hit);
  if (!isKept) Selectable::ClearSelection();
  Send(gesture.pressed, &IPressHandler::OnPointerDown, gesture.event);
  Send(draggable, &IDragHandler::OnGrab, gesture.event);
}

void PointerRouter::Move(Gesture& gesture, Vec2 position) {
  PointerEvent& event = gesture.event;
  event.delta = position - event.position;
  if (event.delta == Vec2(0)) return;
  event.position = position;
  event.over = HitTest(position);
  if (!event.dragging) TryBeginDrag(gesture);
  Send(event.dragged, &IDragHandler::OnDrag, event);
}

void PointerRouter::TryBeginDrag(Gesture& gesture) {
  PointerEvent& event = gesture.event;
  const Vec2 travel = event.position - event.pressPosition;
  const float slack = event.pointerId == Pointer::kMouse ? kMouseSlack : kFingerSlack;
  if (!gesture.dragsAtOnce && glm::length(travel) < slack * Screen::Height()) return;

  for (SceneObject* object = gesture.origin.Get(); object && !event.dragged; object = UiTree::Parent(*object)) {
    UiTree::ForEach<IDragHandler>(*object, [&](IDragHandler& handler) {
      if (handler.AcceptsDrag(travel)) event.dragged = object;
    });
  }
  if (!event.dragged) return;
  event.dragging = true;
  gesture.clickable = nullptr;
  if (gesture.pressed.Get() != event.dragged.Get()) {
    Send(std::exchange(gesture.pressed, nullptr), &IPressHandler::OnPointerUp, event);
  }
  Send(event.dragged, &IDragHandler::OnBeginDrag, event);
  event.delta = travel;  // What was taken for a tap so far counts too.
}

void PointerRouter::Release(Gesture gesture, bool cancelled) {
  PointerEvent& event = gesture.event;
  const double now = Clock::UnscaledTime();
  std::erase_if(pastPresses, [&](const PastPress& press) { return now >= press.endedAt + kHammerSeconds; });
  if (!cancelled && event.pointerId != Pointer::kKeys) {
    pastPresses.push_back({event.pressPosition, gesture.window, now, gesture.meantAt, gesture.lostSince});
  }
  event.over = cancelled ? nullptr : HitTest(event.position);
  const bool clicked = HandlerAbove<IClickHandler>(event.over.Get()) == gesture.clickable.Get();
  Send(gesture.pressed, &IPressHandler::OnPointerUp, event);
  if (clicked) Send(gesture.clickable, &IClickHandler::OnPointerClick, event);
  if (!event.dragging) return;
  Send(HandlerAbove<IDropHandler>(event.over.Get()), &IDropHandler::OnDrop, event);
  Send(event.dragged, &IDragHandler::OnEndDrag, event);
}

void PointerRouter::RouteMouse() {
  const std::optional<Vec2> mouse = Input::MousePosition();
  const PointerEvent event{.pointerId = Pointer::kMouse,
                           .position = mouse.value_or(Vec2(0)),
                           .wheel = Input::Wheel(),
                           .over = mouse ? HitTest(*mouse) : nullptr};

  const Ref<SceneObject> entered = HandlerAbove<IHoverHandler>(event.over.Get());
  if (entered.Get() != hovered.Get()) {
    Send(std::exchange(hovered, entered), &IHoverHandler::OnPointerExit, event);
    Send(entered, &IHoverHandler::OnPointerEnter, event);
  }
  if (event.wheel != Vec2(0)) Send(HandlerAbove<IWheelHandler>(event.over.Get()), &IWheelHandler::OnWheel, event);
  if (Input::WasReleased(Control::MouseRight)) {
    PointerEvent click = event;
    click.secondary = true;
    Send(HandlerAbove<IClickHandler>(event.over.Get()), &IClickHandler::OnPointerClick, click);
  }
}
