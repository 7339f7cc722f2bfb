/*
 * Gives UI tests a canvas, a way to fill it from JSON, lookups by name, and pointer input. Show
 * instantiates a window below the canvas, Named and Get then find its parts, and the pointer
 * helpers feed an event and run a frame so that the UI reacts before the next one. Waits in these
 * tests must use unscaled time, because the constructor stops the game clock.
 */
#pragma once

#include "platform/assets/instantiate.h"
#include "platform/assets/template_node.h"
#include "platform/core/clock.h"
#include "platform/draw/screen.h"
#include "platform/input/input.h"
#include "platform/ui/canvas.h"
#include "platform/ui/inspect.h"
#include "platform/ui/layout.h"
#include "support/engine_test.h"

/// A canvas on which a unit is a pixel. Game time stands still, since the UI must not need it.
class UiTest : public EngineTest {
 protected:
  UiTest() {
    // At this size the canvas scale is 1; a screen of 960 x 720 would halve every length.
    Screen::SetSize(1920, 1080);
    Clock::SetTimeScale(0);
    canvas = Make<Canvas>();
  }

  /// Takes the "children" of a window.
  void Show(std::string_view children) {
    // The name given below is why paths in reports start with Canvas/Window. A second call adds
    // another window and leaves the first in place.
    const Json window = Json::Object({{"style", "window"}, {"children", Json::Parse(children)}});
    Instantiate(TemplateNode::Parse(window, "Window"), {.parent = canvas->GetTransform()});
    Step();
  }

  SceneObject& Named(std::string_view name) { return canvas->GetTransform().FindDescendant(name)->Owner(); }
  template <class T>
  T& Get(std::string_view name) {
    return *Named(name).GetComponent<T>();
  }
  Vec2 CenterOf(std::string_view name) { return UiInspect::ScreenCenter(Named(name)); }

  void ExpectAt(std::string_view name, Rect expected) {
    // Applies pending layout changes, so callers need no Step first.
    UiLayout::Flush();
    const Rect rect = Get<RectTransform>(name).ScreenRect();
    // Adds the error in position to the error in size, so both together must stay under a
    // hundredth of a pixel.
    EXPECT_LT(glm::length(rect.Min() - expected.Min()) + glm::length(rect.Size() - expected.Size()), 0.01f)
        << fmt::format("{} is at {}, {} and {} x {}", name, rect.x, rect.y, rect.width, rect.height);
  }

  void Down(Vec2 at, int finger = 0) {
    InputFeed::PointerDown(finger, at);
    Step();
  }
  void Move(Vec2 to, int finger = 0) {
    InputFeed::PointerMove(finger, to);
    Step();
  }
  void Up(Vec2 at, int finger = 0) {
    InputFeed::PointerUp(finger, at);
    Step();
  }
  void Tap(Vec2 at) {
    Down(at);
    Up(at);
  }
  void Tap(std::string_view name) { Tap(CenterOf(name)); }
  /// In ten frames; the finger rests for `restFrames` before it lifts.
  void Drag(Vec2 from, Vec2 by, int restFrames = 30) {
    Down(from);
    // A drag by -180 moves 18 pixels a frame and ends exactly on the target, where the finger also
    // lifts.
    for (int i = 1; i <= 10; ++i) Move(from + by * (i / 10.0f));
    Step(restFrames);
    Up(from + by);
  }

  Ref<Canvas> canvas;
};
