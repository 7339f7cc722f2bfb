/*
 * Follows each pointer from press to release and sends what it does to the handlers under it.
 * Route runs whenever the input has updated its pointers: Press stores a Gesture under the
 * pointer's id, Move updates it and may turn it into a drag, and Release takes it out and sends
 * the closing events. Hover, wheel and right clicks need no gesture and are handled afterwards by
 * RouteMouse. Hit tests walk the canvases from front to back, and an event then climbs to the
 * nearest object that handles it. Objects are held by Ref between events, because a handler may
 * destroy them.
 */
#include "platform/ui/pointer_router.h"

#include <limits>

#include "platform/core/global.h"
#include "platform/core/log.h"
#include "platform/draw/screen.h"
#include "platform/input/input.h"
#include "platform/input/on_screen_controls.h"
#include "platform/ui/canvas.h"
#include "platform/ui/keeps_selection.h"
#include "platform/ui/layout.h"
#include "platform/ui/press_guard.h"
#include "platform/ui/scroll_view.h"
#include "platform/ui/selectable.h"

namespace {

// How far a pointer may stray in a tap, as a share of the screen's height. A fingertip rolls.
constexpr float kMouseSlack = 0.012f;
constexpr float kFingerSlack = 0.022f;
// On a screen 1000 pixels high, a finger asks for a drag after 22 pixels; if nobody takes it, the
// click survives up to 35.
constexpr float kClickSlack = 0.035f;  // where nothing can be dragged; a thumb that slides farther wants to steer
constexpr float kCoastingSpeed = 200;  // units a second, which the eye still follows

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

/// What a press there is for.
SceneObject* ControlOf(SceneObject* hit) {
  // A click handler wins even if a press handler lies nearer to the hit.
  SceneObject* clickable = HandlerAbove<IClickHandler>(hit);
  return clickable ? clickable : HandlerAbove<IPressHandler>(hit);
}

/// Whoever stops a list that still coasts does not mean the row that happens to lie there.
bool IsCoasting(const SceneObject* object) {
  // Lists may be nested, so one that coasts farther up counts as well.
  for (; object; object = UiTree::Parent(*object)) {
    const ScrollView* scroll = UiTree::Find<ScrollView>(*object);
    if (scroll && scroll->scrollable && glm::length(scroll->velocity) > kCoastingSpeed) return true;
  }
  return false;
}

/// A handler may destroy or hide anything, its own object included.
template <class Handler>
void Send(Ref<SceneObject> object, void (Handler::*method)(const PointerEvent&), const PointerEvent& event) {
  if (!object) return;
  // The handlers are gathered before the first call, since a call may change the object's
  // components. The Ref beside each raw pointer tells whether it still exists when its turn comes.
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
  // An object without handlers, such as a plain picture, lets the pointer through to what lies
  // behind it unless one of its widgets objects.
  bool stops = Handles<IPressHandler, IClickHandler, IDragHandler, IDropHandler, IHoverHandler, IWheelHandler>(object);
  UiTree::ForEach<Widget>(object, [&](const Widget& widget) { stops |= widget.StopsPointer(); });
  return stops;
}

/// From the front to the back, up to so many.
void CollectHits(SceneObject& object, Vec2 localPoint, size_t most, std::vector<SceneObject*>& hits) {
  // A widget can close off its whole subtree here. Otherwise children are tested even where they
  // stick out of their parent's rectangle.
  bool enters = true;
  UiTree::ForEach<Widget>(object, [&](const Widget& widget) { enters &= widget.LetsPointerIn(localPoint); });
  if (!enters) return;
  // Later children lie in front of earlier ones, and all of them in front of their parent, which
  // is therefore added last.
  for (int i = object.GetTransform().ChildCount(); i-- > 0 && hits.size() < most;) {
    SceneObject& child = object.GetTransform().Child(i).Owner();
    // A nested canvas is left out because FrontHits visits the canvases itself, and would find its
    // objects twice.
    if (!child.IsActiveSelf() || Handles<Canvas>(child)) continue;
    const Affine toParent = UiTree::ToParent(child);
    // An object scaled to zero has no inverse transform, and nothing in it can be hit.
    if (toParent.Determinant() != 0) CollectHits(child, toParent.Inverse() * localPoint, most, hits);
  }
  if (hits.size() < most && StopsPointer(object, localPoint)) hits.push_back(&object);
}

std::vector<SceneObject*> FrontHits(Vec2 position, size_t most) {
  // Handlers may have changed sizes earlier in this frame; without this the test would use
  // outdated rectangles.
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

bool PointerRouter::TakesPress(Vec2 position) {
  SceneObject* clickable = HandlerAbove<IClickHandler>(HitTest(position));
  // Where nothing can be clicked there is nothing to guard, so the answer is true.
  return !clickable || Global<PressGuard>().Takes(*clickable, position);
}

bool PointerRouter::IsReady(Vec2 position) {
  const SceneObject* clickable = HandlerAbove<IClickHandler>(HitTest(position));
  bool isReady = true;
  if (clickable) {
    UiTree::ForEach<IPressDelay>(*clickable,
                                 [&](const IPressDelay& delay) { isReady &= delay.SecondsUntilReady() == 0; });
  }
  return isReady;
}

void PointerRouter::PressByKey(Vec2 position) {
  // The press arrives later through Route with the id kKeys, and Press compares what it then finds
  // with this control.
  pressedByKey = ControlOf(HitTest(position));
  InputFeed::PointerDown(Pointer::kKeys, position);
}

void PointerRouter::Route() {
  // New windows must be noted before the presses of this frame are judged, as the guard goes by
  // the time at which a window came.
  Global<PressGuard>().NoteWindows();
  const std::span<const Pointer> pointers = Input::Pointers();
  // The loop runs over a copy, because a handler may feed new input while it runs.
  for (const Pointer& pointer : std::vector(pointers.begin(), pointers.end())) {
    if (pointer.phase == PointerPhase::Began) Press(pointer.id, pointer.position);
    const auto gesture = gestures.find(pointer.id);
    // A pointer has no gesture if its press was dropped, as for a key whose control has gone.
    if (gesture == gestures.end()) continue;
    Move(gesture->second, pointer.position);
    if (pointer.phase == PointerPhase::Ended || pointer.phase == PointerPhase::Cancelled) {
      // The gesture leaves the map before its last events go out, so handlers find the pointer
      // already gone.
      Release(gestures.extract(gesture).mapped(), pointer.phase == PointerPhase::Cancelled);
    }
  }
  RouteMouse();
}

void PointerRouter::Press(int id, Vec2 position) {
  SceneObject* hit = HitTest(position);
  // A finger that just misses an on-screen button still means it, unless something under the
  // finger takes presses itself.
  if (!HandlerAbove<IPressHandler>(hit)) {
    if (SceneObject* meant = OnScreenButton::Beside(position)) hit = meant;
  }
  SceneObject* control = ControlOf(hit);
  if (id == Pointer::kKeys && control != pressedByKey.Get()) return;  // That has closed since.
  // A second finger on a button is no second click.
  SceneObject* clickable = HandlerAbove<IClickHandler>(hit);
  // This has to be asked before the new gesture is stored, or it would find itself. The second
  // finger still sends its press and release, but no click.
  const bool isHeld = std::ranges::any_of(
      gestures, [&](const auto& other) { return clickable && other.second.clickable.Get() == clickable; });
  Gesture& gesture =
      gestures[id] = {.event = {.pointerId = id, .position = position, .pressPosition = position, .over = hit},
                      .origin = hit,
                      .pressed = HandlerAbove<IPressHandler>(hit),
                      .clickable = isHeld ? nullptr : clickable};
  PressGuard& guard = Global<PressGuard>();
  // For keys, `KeyFocus` has asked already.
  const bool isMeant = !clickable || id == Pointer::kKeys || guard.Takes(*clickable, position);
  if (!isMeant || IsCoasting(hit)) {
    // Only the press and the click are given up. The gesture stays, so the same finger can still
    // drag the list.
    gesture.pressed = gesture.clickable = nullptr;
  } else if (control) {
    // Noting the press replaces the latest one, against which the guard judges, so it has to come
    // after the question above.
    guard.NotePress(*control, id == Pointer::kKeys ? std::nullopt : std::optional(position));
  }
  const Ref<SceneObject> draggable = HandlerAbove<IDragHandler>(hit);
  if (draggable) {
    // Only the nearest object that handles drags is asked, although the drag may later go to one
    // farther up.
    UiTree::ForEach<IDragHandler>(*draggable,
                                  [&](IDragHandler& handler) { gesture.dragsAtOnce |= handler.DragsAtOnce(); });
  }

  const Selectable* selected = Selectable::Selected();
  const bool isKept = (selected && &selected->Owner() == gesture.pressed.Get()) || HandlerAbove<KeepsSelection>(hit);
  // The old selection goes before OnPointerDown is sent, so that a handler can select something
  // without losing it again.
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
  // A drag that begins here gets OnBeginDrag and its first OnDrag in the same call. After steps of
  // 10 and 15 pixels, that first delta is the whole 25. Without a drag, `dragged` is empty and
  // nothing is sent.
  if (!event.dragging) TryBeginDrag(gesture);
  Send(event.dragged, &IDragHandler::OnDrag, event);
}

void PointerRouter::TryBeginDrag(Gesture& gesture) {
  PointerEvent& event = gesture.event;
  const Vec2 travel = event.position - event.pressPosition;
  const float slack = event.pointerId == Pointer::kMouse ? kMouseSlack : kFingerSlack;
  if (!gesture.dragsAtOnce && glm::length(travel) < slack * Screen::Height()) return;

  // The search climbs from the object that was pressed, not from the one now under the pointer. A
  // list that refuses sideways travel thus leaves a swipe to whatever is around it.
  for (SceneObject* object = gesture.origin.Get(); object && !event.dragged; object = UiTree::Parent(*object)) {
    UiTree::ForEach<IDragHandler>(*object, [&](IDragHandler& handler) {
      if (handler.AcceptsDrag(travel)) event.dragged = object;
    });
  }
  if (!event.dragged) {
    const bool isFinger = event.pointerId != Pointer::kMouse;
    // A mouse keeps its click however far it strays, if it is released on the same object. The
    // drag is offered again at the next movement, with the longer travel.
    if (isFinger && glm::length(travel) > kClickSlack * Screen::Height()) gesture.clickable = nullptr;
    return;
  }
  event.dragging = true;
  gesture.clickable = nullptr;
  if (gesture.pressed.Get() != event.dragged.Get()) {
    // Whoever got the press learns now that it is over, and the exchange keeps Release from
    // telling it again. If it is the dragged object itself, it stays pressed until the release.
    Send(std::exchange(gesture.pressed, nullptr), &IPressHandler::OnPointerUp, event);
  }
  Send(event.dragged, &IDragHandler::OnBeginDrag, event);
  event.delta = travel;  // What was taken for a tap so far counts too.
}

void PointerRouter::Release(Gesture gesture, bool cancelled) {
  PointerEvent& event = gesture.event;
  // Whatever the player did not end himself comes to nothing: a drag is back where it began.
  if (cancelled) event.position = event.pressPosition;
  // The layout may have changed since the last movement, and a cancelled pointer has just been
  // moved back, so the hit is tested afresh.
  event.over = HitTest(event.position);
  // Both sides may be null, which counts as a click but reaches nobody, since Send ignores an
  // empty object. That is also how a drag ends without a click.
  const bool clicked = !cancelled && HandlerAbove<IClickHandler>(event.over.Get()) == gesture.clickable.Get();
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

  Ref<SceneObject> entered = HandlerAbove<IHoverHandler>(event.over.Get());
  // What lights up can be pressed.
  if (entered && !Global<PressGuard>().Takes(*entered, event.position)) entered = nullptr;
  // Without a mouse position nothing is under the pointer, so whatever was hovered gets its exit.
  // `hovered` changes before either event goes out, and the exit comes before the enter.
  if (entered.Get() != hovered.Get()) {
    Send(std::exchange(hovered, entered), &IHoverHandler::OnPointerExit, event);
    Send(entered, &IHoverHandler::OnPointerEnter, event);
  }
  if (event.wheel != Vec2(0)) Send(HandlerAbove<IWheelHandler>(event.over.Get()), &IWheelHandler::OnWheel, event);
  // A right click has no gesture: the release alone makes it, wherever the button went down.
  if (Input::WasReleased(Control::MouseRight)) {
    PointerEvent click = event;
    click.secondary = true;
    Send(HandlerAbove<IClickHandler>(event.over.Get()), &IClickHandler::OnPointerClick, click);
  }
}
