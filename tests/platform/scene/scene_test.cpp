/*
 * Follows objects, components and scenes through their lives and checks the order of their hooks.
 * Probes write each hook into one global journal, and taking the journal empties it, so an
 * expectation sees just what happened since the last take. A probe can also react to a hook by
 * destroying, throwing, moving or loading, which tests the tree while it is in the middle of a
 * change. Some changes act at once, while others wait for a step, so the place of each Step call
 * is part of what is tested.
 */
#include "platform/core/global.h"
#include "platform/core/wait.h"
#include "platform/scene/scenes.h"
#include "support/engine_test.h"

namespace {

using SceneTree = EngineTest;

struct Journal {
  std::string text;
};

std::string TakeJournal() { return std::exchange(Global<Journal>().text, {}); }

struct IMarked {
  virtual ~IMarked() = default;
};

// The hook is noted before the reaction runs, so it stays in the journal even if the reaction
// throws. Nothing may follow the reaction in Note, as it may have destroyed the probe.
struct Probe : Component, IMarked {
  std::function<void(std::string_view)> react;

 protected:
  void Note(std::string_view hook) {
    Global<Journal>().text += Owner().name + "." + std::string(hook) + " ";
    if (react) react(hook);
  }
  void OnCreate() override { Note("create"); }
  void OnEnable() override { Note("enable"); }
  void OnStart() override { Note("start"); }
  void OnFrame() override { Note("frame"); }
  void OnDisable() override { Note("disable"); }
  void OnDestroy() override { Note("destroy"); }
  void OnAppFocus(bool) override { Note("focus"); }
};

struct EarlyProbe : Probe {
  static constexpr int kExecutionOrder = -1;
};

// On an active object, create and enable have already run when this returns, so a reaction set
// afterwards misses them. A test that needs them starts with an inactive object. A scene's builder
// is different: its hooks wait until the builder is done.
template <class T = Probe>
Ref<T> Add(std::string name, Ref<Transform> parent = {}, bool active = true) {
  return SceneObject::Create(std::move(name), parent, active)->AddComponent<T>();
}

TEST_F(SceneTree, HooksFollowTheLifeOfATreeInExecutionOrder) {
  const auto a = Add("a", {}, false);
  Add<EarlyProbe>("b", a->GetTransform());
  EXPECT_EQ(TakeJournal(), "");
  a->Owner().SetActive(true);
  // The whole tree is created before the first enable. Within each round the lower execution order
  // goes first, even though b is the child.
  EXPECT_EQ(TakeJournal(), "b.create a.create b.enable a.enable ");
  Step();
  EXPECT_EQ(TakeJournal(), "b.start a.start b.frame a.frame ");
  a->SetEnabled(false);
  a->SetEnabled(true);
  a->Owner().Destroy();
  Step();
  // Enabling again brings no second start. Destroy waits for the end of the frame, so both still
  // get a frame hook. Disabling follows the execution order, but destroying goes from parent to
  // child.
  EXPECT_EQ(TakeJournal(), "a.disable a.enable b.frame a.frame b.disable a.disable a.destroy b.destroy ");
  EXPECT_FALSE(a);
}

TEST_F(SceneTree, AnyHookMayDestroyItsOwnTreeOrThrow) {
  AllowError("boom");
  for (const char* when : {"create", "enable", "start", "frame", "disable", "destroy"}) {
    const auto root = SceneObject::Create("root", {}, false);
    const auto probe = Add("p", root->GetTransform());
    probe->react = [&](std::string_view hook) {
      if (hook != when) return;
      // Only the reaction destroys the root, so a root that is gone later proves that the hook
      // ran.
      root->DestroyNow();
      throw std::runtime_error("boom");
    };
    root->SetActive(true);
    Step();
    // For disable and destroy nothing has triggered the hook yet, so the probe is destroyed by
    // hand. In the other rounds it is gone by now.
    if (probe) probe->Owner().DestroyNow();
    Step();
    EXPECT_FALSE(root || probe) << when;
    EXPECT_TRUE(TakeJournal().ends_with("p.destroy ")) << when;
  }
  // One error for each of the six hooks: a throw is logged and does not escape into the caller.
  EXPECT_EQ(CountLogged(LogLevel::Error, "boom"), 6);
}

TEST_F(SceneTree, SearchesByBaseAndInterface) {
  const auto top = SceneObject::Create("top");
  const auto hidden = Add<EarlyProbe>("hidden", top->GetTransform(), false);
  const auto shown = Add("shown", top->GetTransform());
  EXPECT_EQ(top->GetComponentInChildren<IMarked>(), shown);
  // The hidden probe is the first child, so it wins as soon as inactive objects count.
  EXPECT_EQ(top->GetComponentInChildren<IMarked>(Inactive::Include), hidden);
  EXPECT_EQ(Scenes::FindComponents<Probe>(Inactive::Include).size(), 2);
  // The search upwards starts at the object itself: its own transform and that of top make 2.
  EXPECT_EQ(shown->GetComponentsInParent<Transform>().size(), 2);
  EXPECT_TRUE(hidden.Is<Probe>() && !hidden.IsExactly<Probe>());
  EXPECT_FALSE(Scenes::FindObject("hidden"));
}

TEST_F(SceneTree, TagsFindOnlyActiveObjects) {
  const auto hidden = SceneObject::Create("hidden", {}, false);
  const auto shown = SceneObject::Create("shown");
  hidden->tag = shown->tag = "Player";
  EXPECT_EQ(Scenes::FindWithTag("Player"), shown);
  EXPECT_NE(hidden->InstanceId(), shown->InstanceId());
  // Layers run from 0 to kLayerCount - 1.
  EXPECT_THROW(shown->SetLayer(SceneObject::kLayerCount), std::out_of_range);
}

TEST_F(SceneTree, AComponentCanGoAloneAtTheEndOfTheFrame) {
  const auto probe = Add("a");
  const Ref<SceneObject> object = probe->Owner();
  TakeJournal();
  probe->DestroyComponent();
  // The component lives on until the frame ends, so it still starts and gets its frame.
  EXPECT_TRUE(probe);
  Step();
  EXPECT_EQ(TakeJournal(), "a.start a.frame a.disable a.destroy ");
  EXPECT_FALSE(probe || object->GetComponent<Probe>());
}

TEST_F(SceneTree, BothWaysOfFacingLeftMirrorTheChildren) {
  Transform& body = SceneObject::Create("body")->GetTransform();
  Transform& hand = SceneObject::Create("hand", body)->GetTransform();
  body.SetPosition({10, 0, 0});
  hand.SetLocalPosition({2, 1, 0});
  EXPECT_EQ(hand.Position(), Vec3(12, 1, 0));
  body.SetLocalEulerAngles({0, 180, 0});
  // Half a turn about y mirrors the local x: 10 - 2 = 8.
  EXPECT_EQ(hand.Position(), Vec3(8, 1, 0));
  EXPECT_EQ(hand.EulerAngles(), Vec3(0, 180, 0));
  body.SetLocalRotation({});
  body.SetLocalScale({-2, 2, 1});
  // The scale works on the local position: x is 10 - 2 * 2 = 6 and y is 1 * 2 = 2.
  EXPECT_EQ(hand.Position(), Vec3(6, 2, 0));
  hand.SetParent(nullptr);
  EXPECT_EQ(hand.Position(), Vec3(6, 2, 0));
  // Leaving the parent keeps the place in the world, so the hand takes over the mirroring scale as
  // its own.
  EXPECT_EQ(hand.LocalScale(), Vec3(-2, 2, 1));
  EXPECT_LT(glm::distance(ToEulerDegrees(EulerDegrees(20, 200, 310)), Vec3(20, 200, 310)), 0.01f);
}

TEST_F(SceneTree, WhatBelongsToOneRentalCannotTouchTheNext) {
  const auto object = SceneObject::Create("pooled");
  const auto part = Add("part", object->GetTransform());
  object->BeginRental();
  const Rental first(object);
  // The token comes from a child of the rented object. Ending the rental must cancel the call, or
  // it would destroy the object 0.1 s later, in the middle of the second rental.
  CallAfter(0.1f, part->RentalToken(), [&] { object->DestroyNow(); });
  object->EndRental();
  object->BeginRental();
  Run(0.2);
  EXPECT_FALSE(first);
  EXPECT_TRUE(Rental(object));
}

TEST_F(SceneTree, DisableTokenCoversOneActiveSpell) {
  const auto parent = SceneObject::Create("parent");
  const auto probe = Add("p", parent->GetTransform());
  const CancelToken first = probe->DisableToken(), ofObject = probe->Owner().DisableToken();
  parent->SetActive(false);
  parent->SetActive(true);
  // Switching the parent off ends the spell for the child and its component. Tokens taken after it
  // is on again are new ones, and the destroy token is untouched.
  EXPECT_TRUE(first.IsCancelled() && ofObject.IsCancelled());
  EXPECT_FALSE(probe->DisableToken().IsCancelled() || probe->DestroyToken().IsCancelled());
}

TEST_F(SceneTree, LoadsReplaceOrJoinAndCanBeHeld) {
  for (const char* name : {"A", "B", "C"}) Scenes::Define(name, [](Scene& scene) { Add(scene.name); });
  Scenes::OnLoaded().Subscribe([](Scene& scene, SceneMode) { Global<Journal>().text += "loaded "; });
  Scenes::LoadNow("A");
  Scenes::KeepAcrossLoads(*SceneObject::Create("kept"));

  const auto load = Scenes::BeginLoad("B", SceneMode::Additive);
  load->allowActivation = false;
  Step(5);
  // A held load stops at 0.9 with its scene not yet built, and goes on when activation is allowed.
  EXPECT_FLOAT_EQ(load->progress, 0.9f);
  EXPECT_FALSE(Scenes::FindObject("B"));
  load->allowActivation = true;
  Await(load->done);
  EXPECT_THROW(Await(Scenes::Load("Missing")), std::runtime_error);

  TakeJournal();
  Scenes::LoadNow("C");
  // The replacing load clears away both open scenes before it builds C, and announces C once its
  // objects are enabled.
  EXPECT_EQ(TakeJournal(), "A.disable A.destroy B.disable B.destroy C.create C.enable loaded ");
  EXPECT_TRUE(Scenes::FindObject("kept"));
  EXPECT_EQ(Scenes::Active().name, "C");
}

TEST_F(SceneTree, AppHooksFollowExecutionOrder) {
  Add("a");
  Add<EarlyProbe>("b");
  TakeJournal();
  engine->SetFocused(false);
  EXPECT_EQ(TakeJournal(), "b.focus a.focus ");
}

TEST_F(SceneTree, WhatIsMovedUnderADyingObjectIsDestroyedInGoodOrder) {
  const auto a = Add("a"), b = Add("b");
  a->react = [a, b](std::string_view hook) {
    if (hook == "destroy") b->GetTransform().SetParent(a->GetTransform());
  };
  TakeJournal();
  a->Owner().DestroyNow();
  // The object that a moved in while dying goes with it, but still gets its disable before its
  // destroy.
  EXPECT_EQ(TakeJournal(), "a.disable a.destroy b.disable b.destroy ");
}

TEST_F(SceneTree, AParentsHookThatThrowsDoesNotCutAMoveShort) {
  struct Grumbler : Component {
    // This throws both when the child is attached and when it leaves. The two roots at the end are
    // the parent and the freed child.
    void OnChildrenChanged() override { throw std::runtime_error("Not now"); }
  };
  AllowError("Not now");
  const auto child = Add("child", Make<Grumbler>()->GetTransform());
  child->GetTransform().SetParent(nullptr);
  EXPECT_EQ(Scenes::Roots().size(), 2);
  EXPECT_TRUE(child);
}

TEST_F(SceneTree, ASceneThatAHookHasReplacedIsNotAnnounced) {
  for (const std::string_view when : {"create", "disable"}) {
    const auto redirect = [when](std::string_view hook) {
      if (hook == when) Scenes::LoadNow("C");
    };
    Scenes::Define("A", [&](Scene&) { Add("a")->react = when == "disable" ? redirect : decltype(Probe::react)(); });
    Scenes::Define("B", [&](Scene&) { Add("b")->react = when == "create" ? redirect : decltype(Probe::react)(); });
    Scenes::Define("C", [](Scene&) {});
    // A is loaded before anyone listens, so the story begins with the load of B.
    Scenes::LoadNow("A");
    std::string story;
    Subscriptions listening;
    listening += Scenes::OnLoaded().Subscribe([&](Scene& scene, SceneMode) { story += "+" + scene.name; });
    listening += Scenes::OnUnloaded().Subscribe([&](Scene& scene) { story += "-" + scene.name; });
    Scenes::LoadNow("B");
    // The hook loads C while B is still on its way, either from B's create or from A's disable. B
    // is reported as unloaded but never as loaded.
    EXPECT_EQ(story, "-A-B+C") << when;
  }
}

}  // namespace
