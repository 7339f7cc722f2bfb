/*
 * Runs the window containers frame by frame and checks which hooks windows get, what a pointer
 * would hit and what is left afterwards. The test windows write their hooks into one global diary,
 * which Hooks() joins and empties, so a check sees only what happened since the last look. The
 * fixture builds a WindowLayers with its four containers and adds a small template for each window
 * key. Tests Await a change to see it through, or Forget it to let several overlap.
 */
#include <gmock/gmock.h>

#include "platform/assets/asset_store.h"
#include "platform/assets/assets.h"
#include "platform/assets/instantiate.h"
#include "platform/core/clock.h"
#include "platform/core/global.h"
#include "platform/core/wait.h"
#include "platform/input/input.h"
#include "platform/navigation/overlay_containers.h"
#include "platform/navigation/window_layers.h"
#include "platform/navigation/window_stack.h"
#include "platform/scene/scenes.h"
#include "platform/text/strings.h"
#include "platform/ui/canvas_group.h"
#include "platform/ui/pointer_router.h"
#include "platform/ui/text_input.h"
#include "support/engine_test.h"

namespace {

// Carries no data. Only its identity matters, as it tells which scope a window was injected from.
struct Purse : Object {};

// Shared by all the noting windows, so the order of its lines also shows the order between
// windows.
struct Diary {
  std::vector<std::string> lines;
};

/// Notes each hook. Its argument is how many frames its Initialize takes.
template <class Base>
class Noting : public Base {
 public:
  void Inject(Scope& scope) override { purse = scope.Resolve<Purse>(); }
  Task<> Initialize(Args args) override {
    // The text depends on the purse, so the diary also proves that Inject ran before Initialize.
    co_await Note(purse ? "Initialize with a purse" : "Initialize");
    // Without arguments there is no delay. An argument of the wrong type throws here, after the
    // line above is already written.
    if (!args.Empty()) co_await DelayFrames(args.Get<int>(0));
  }
  Task<> Cleanup(Args) override { return Note("Cleanup"); }

  Ref<Purse> purse;

 protected:
  // The line is written during the call itself, so a caller that forgets the returned task loses
  // nothing.
  Task<> Note(std::string_view hook) {
    Global<Diary>().lines.push_back(fmt::format("{} {}", this->Key(), hook));
    return {};
  }
};

template <class Base>
class NotingStacked : public Noting<Base> {
 public:
  Task<> WillPushEnter(Args) override { return this->Note("WillPushEnter"); }
  Task<> WillPushExit(Args) override { return this->Note("WillPushExit"); }
  Task<> WillPopEnter(Args) override { return this->Note("WillPopEnter"); }
  // This is no coroutine, so the exception leaves the call itself before there is any task to wait
  // for.
  Task<> WillPopExit(Args) override { return fails ? throw std::runtime_error("stuck") : this->Note("WillPopExit"); }
  void DidPushEnter(Args) override { this->Note("DidPushEnter").Forget(); }
  void DidPushExit(Args) override { this->Note("DidPushExit").Forget(); }
  void DidPopEnter(Args) override { this->Note("DidPopEnter").Forget(); }
  void DidPopExit(Args) override { this->Note("DidPopExit").Forget(); }

  bool fails = false;
};

struct NotingScreen : NotingStacked<ScreenWindow> {
  void EnterByPopupAction() override { Note("EnterByPopupAction").Forget(); }
};
struct NotingModal : NotingStacked<ModalWindow> {};
struct NotingActivity : Noting<ActivityWindow> {};
struct NotingToast : Noting<ToastWindow> {};

// The templates name their component by this type name, so a window class has to be registered
// before a template can create it.
REGISTER_COMPONENT(NotingScreen)
REGISTER_COMPONENT(NotingModal)
REGISTER_COMPONENT(NotingActivity)
REGISTER_COMPONENT(NotingToast)

class NavigationTest : public EngineTest {
 protected:
  NavigationTest() {
    for (const auto& [key, type] : std::map<std::string, std::string>{{"Home", "NotingScreen"},
                                                                      {"Shop", "NotingScreen"},
                                                                      {"Ask", "NotingModal"},
                                                                      {"Warn", "NotingModal"},
                                                                      {"Busy", "NotingActivity"},
                                                                      {"Note", "NotingToast"}}) {
      // Home becomes {"NotingScreen": {}, "children": {"Panel": {"style": "panel"}}}. The Panel
      // child is what the hit tests find inside a window.
      Global<AssetStore>().Add("templates/" + key + ".json",
                               R"({")" + type + R"(": {}, "children": {"Panel": {"style": "panel"}}})");
    }
    // Game time stands still in these tests, so opening, closing and effects have to finish
    // without it.
    Clock::SetTimeScale(0);
  }

  static std::string Hooks() { return Strings::Join(std::exchange(Global<Diary>().lines, {}), ", "); }
  // The hit is used without a check, so call this only where something lies under the pixel.
  static std::string Hit(Vec2 pixel) { return PointerRouter::HitTest(pixel)->Path(); }

  static constexpr Vec2 kMiddle{640, 360};
  // Members are initialized from top to bottom, so layers has to stay above the containers that
  // are looked up through it.
  Ref<WindowLayers> layers = SceneObject::Create("Layers")->AddComponent<WindowLayers>();
  Ref<ScreenContainer> screens = layers->Find<ScreenContainer>();
  Ref<ModalContainer> modals = layers->Find<ModalContainer>();
  Ref<ActivityContainer> activities = layers->Find<ActivityContainer>();
  Ref<ToastContainer> toasts = layers->Find<ToastContainer>();
};

TEST_F(NavigationTest, ScreensHearOfPushesAndPopsInOrder) {
  Await(screens->Push("Home"));
  const Ref<StackedWindow> home = screens->Top();
  // Throws away the lines from opening Home, so that the next check starts with Shop.
  Hooks();
  Await(screens->Push("Shop"));
  // The new window is initialized before the old one hears anything, and at each stage the leaving
  // window is told before the entering one.
  EXPECT_EQ(Hooks(), "Shop Initialize, Home WillPushExit, Shop WillPushEnter, Home DidPushExit, Shop DidPushEnter");
  EXPECT_FALSE(home->Owner().IsActive());

  const Ref<StackedWindow> shop = screens->Top();
  Await(screens->Pop());
  EXPECT_EQ(Hooks(), "Shop WillPopExit, Home WillPopEnter, Shop DidPopExit, Home DidPopEnter, Shop Cleanup");
  EXPECT_EQ(Hit(kMiddle), "Layers/Screens/Home/Panel");
  // Cleanup is the last hook, and then the window is destroyed, which empties the references to
  // it.
  EXPECT_FALSE(shop);
}

TEST_F(NavigationTest, AWindowIsUnseenAndNothingCanBeTappedUntilItsInitializeEnds) {
  Await(screens->Push("Home"));
  // Ask's Initialize takes 30 frames, so after 20 steps it is still running.
  const Task<> push = modals->Push("Ask", {30});
  Step(20);
  EXPECT_EQ(CanvasGroup::AlphaOf(*Scenes::FindObject("Ask")), 0);
  EXPECT_EQ(Hit(kMiddle), "Layers/Modals/Transition");
  Await(push);
  EXPECT_EQ(CanvasGroup::AlphaOf(*Scenes::FindObject("Ask")), 1);
  EXPECT_EQ(Hit(kMiddle), "Layers/Modals/Ask/Panel");
  // This pixel lies outside the panel, so the backdrop catches it and not the screen beneath.
  EXPECT_EQ(Hit({5, 5}), "Layers/Modals/ModalBackdrop");
}

TEST_F(NavigationTest, AWindowTakesTheKeyboardFromAFieldThatItCovers) {
  Await(screens->Push("Home"));
  Global<AssetStore>().Add("templates/Field.json", R"({"style": "input"})");
  Instantiate<TextInput>("Field", screens->Top()->GetTransform())->Select();
  // A toast leaves the keyboard with the field; the modal below takes it away.
  Await(toasts->Show("Note"));
  EXPECT_TRUE(Input::IsTextEntry());
  Await(modals->Push("Ask"));
  EXPECT_FALSE(Input::IsTextEntry());
}

TEST_F(NavigationTest, ChangesAskedForTogetherTakeTurns) {
  Await(screens->Push("Home"));
  // Ask needs ten frames, so Warn and the Pop are asked for while it is still opening. Taken in
  // turn, Ask opens, Warn opens above it and the Pop closes Warn, which leaves Ask on top.
  modals->Push("Ask", {10}).Forget();
  modals->Push("Warn").Forget();
  Await(modals->Pop());
  EXPECT_EQ(modals->Top()->Key(), "Ask");
  // Ask still covers Home, and the screen hears of its return only once the last modal has gone.
  EXPECT_THAT(Hooks(), testing::Not(testing::HasSubstr("EnterByPopupAction")));

  modals->Pop().Forget();
  // By its turn the stack is empty, so this Pop has nothing to do. A second EnterByPopupAction
  // would spoil the ending expected below.
  Await(modals->Pop());
  EXPECT_THAT(Hooks(), testing::EndsWith("Ask Cleanup, Home EnterByPopupAction"));
  EXPECT_FALSE(modals->IsInTransition());
  EXPECT_EQ(Hit(kMiddle), "Layers/Screens/Home/Panel");
}

TEST_F(NavigationTest, FailuresLeaveNothingStuck) {
  Await(screens->Push("Home"));
  // Three ways to fail: Initialize throws on its argument, the template doesn't exist, and Shop's
  // template holds a screen where a modal is needed. After them the pointer must reach Home again,
  // with no cover left behind.
  EXPECT_THROW(Await(modals->Push("Ask", {"no number"})), BadArgument);
  EXPECT_THROW(Await(modals->Push("Missing")), AssetError);
  EXPECT_THROW(Await(modals->Push("Shop")), AssetError);
  EXPECT_EQ(Hit(kMiddle), "Layers/Screens/Home/Panel");

  ExpectError("stuck");
  Await(modals->Push("Ask"));
  modals->Top().As<NotingModal>()->fails = true;
  // The exception from WillPopExit is reported as an error but doesn't reach this Await, and the
  // window still leaves the stack.
  Await(modals->Pop());
  EXPECT_EQ(modals->Count(), 0);
  EXPECT_EQ(Hit(kMiddle), "Layers/Screens/Home/Panel");
}

TEST_F(NavigationTest, APooledWindowIsReusedAndInjectedAfresh) {
  const WindowOptions pooled("Ask", true, true, PoolingPolicy::EnablePooling);
  Scope app;
  app.Register<Purse>();
  layers->Inject(app);
  // Preloading builds the window without running any noted hook. Initialize waits for the Push.
  Await(modals->Preload(pooled));
  EXPECT_EQ(Hooks(), "");

  auto battle = std::make_unique<Scope>();
  battle->Register<Purse>();
  layers->Inject(*battle);
  Await(modals->Push(pooled));
  const Ref<NotingModal> ask = modals->Top().As<NotingModal>();
  // The token belongs to one showing and not to the object, so it is cancelled by the Pop although
  // the pooled window lives on.
  const CancelToken showing = ask->RentalToken();
  EXPECT_THAT(Hooks(), testing::StartsWith("Ask Initialize with a purse"));
  // The scope injected last wins over app for as long as it exists.
  EXPECT_EQ(ask->purse, battle->Resolve<Purse>());

  Await(modals->Pop());
  EXPECT_TRUE(showing.IsCancelled());
  // With the battle scope gone, the next Push falls back to app without another call to Inject. A
  // pooled window that kept its old purse would fail below.
  battle.reset();
  Await(modals->Push(pooled));
  EXPECT_EQ(modals->Top(), ask);
  EXPECT_EQ(ask->purse, app.Resolve<Purse>());
  EXPECT_EQ(ask->GetTransform().LocalScale(), Vec3(1));
}

TEST_F(NavigationTest, AnActivityShowsOnceAboveThePopupsAndOutlivesTheScene) {
  Await(modals->Push("Ask"));
  activities->Show("Busy").Forget();
  // Asked for twice under one key, the activity still exists only once.
  Await(activities->Show("Busy"));
  // The next scene brings a WindowLayers of its own. The first one stays, with its open windows,
  // and the newcomer is removed.
  Scenes::Define("Next", [](Scene&) { SceneObject::Create("Second")->AddComponent<WindowLayers>(); });
  Await(Scenes::Load("Next"));
  Step();
  EXPECT_EQ(Scenes::FindComponents<NotingActivity>().size(), 1);
  EXPECT_EQ(Hit(kMiddle), "Layers/Activities/Busy/Panel");
  EXPECT_FALSE(Scenes::FindObject("Second"));

  Await(activities->Hide("Busy"));
  activities->Show("Busy", {5}).Forget();
  // Hide comes while Initialize still has frames to wait, and the activity must not turn up
  // afterwards.
  Await(activities->Hide("Busy"));
  EXPECT_FALSE(activities->Find("Busy"));
  EXPECT_EQ(Hit(kMiddle), "Layers/Modals/Ask/Panel");
}

TEST_F(NavigationTest, AToastCanBeHiddenWhileItEntersAndOnlyOnce) {
  const Ref<ToastWindow> first = Await(toasts->Show("Note"));
  toasts->Show("Note").Forget();
  Step(2);
  EXPECT_EQ(toasts->Toasts().size(), 2);
  Hooks();
  toasts->HideAll("Note").Forget();
  // The first toast is now being hidden by both calls, yet the diary may hold just one Cleanup for
  // each toast.
  toasts->Hide(first).Forget();
  Run(1);
  EXPECT_EQ(Hooks(), "Note Cleanup, Note Cleanup");
  // Inactive objects are searched too, so a toast that was merely switched off would be found.
  EXPECT_FALSE(Scenes::FindComponent<NotingToast>(Inactive::Include));
}

TEST_F(NavigationTest, AToastsEffectCountsFramesAndStopsDeadWhenCancelled) {
  const Ref<ToastWindow> toast = Await(toasts->Show("Note"));
  std::vector<float> values;
  const auto note = [&](float value) { values.push_back(value); };
  Await(toast->StartEffect(0.04f, note, [&] { note(-1); }));
  // The effect passes its progress from 0 to 1. Over 0.04 s, frames of 0.02 s give 0, 0.5 and 1,
  // and then the closing callback adds the -1, which no progress value can be.
  EXPECT_THAT(std::exchange(values, {}), testing::ElementsAre(0, 0.5f, 1, -1));

  const CancelSource cancel;
  toast->StartEffect(1, note, [&] { note(-1); }, cancel.Token()).Forget();
  cancel.Cancel();
  Run(2);
  // The first value comes at once, before the cancel. After it neither more progress nor the
  // closing callback may follow.
  EXPECT_THAT(values, testing::ElementsAre(0));
}

}  // namespace
