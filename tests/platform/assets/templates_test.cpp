/*
 * Builds objects from JSON templates and checks the whole way: merging a template with its bases
 * and overrides, resolving the references between its parts, and the calls each component gets.
 * TestSwitch holds references of several kinds and notes its calls in steps, while TestLamp is
 * what most of them point to. The same components then show how clones and scene files are bound.
 * Mistakes are tried through ErrorOf, which returns the message for an exact comparison.
 */
#include <gmock/gmock.h>

#include "platform/assets/asset_store.h"
#include "platform/assets/assets.h"
#include "platform/assets/instantiate.h"
#include "platform/assets/template_node.h"
#include "platform/core/global.h"
#include "platform/core/scope.h"
#include "platform/scene/scenes.h"
#include "support/engine_test.h"

class DeclaredOnly;

namespace {

using testing::ElementsAre;

// Not a component itself, so that a reference can be declared by interface and must find the
// component that implements it.
struct Glowing {
  virtual ~Glowing() = default;
  virtual int Brightness() const = 0;
};

struct TestLamp : Component, Glowing {
  int Brightness() const override { return watts; }
  int watts = 0;
  std::string tint;
  FIELDS(TestLamp, watts, tint)
};
REGISTER_COMPONENT(TestLamp)

struct Wire {
  Ref<Transform> end;
  Ref<DeclaredOnly> unknown;  // A field list must compile without the definitions of its targets.
  FIELDS(Wire, end, unknown)
};

// Steps is left out of the field list, so a clone starts with an empty record. Bind notes whether
// the lamp is already resolved, and create notes the position, which shows that the object is in
// place by then.
struct TestSwitch : Component {
  void OnBind() override { steps.push_back(fmt::format("bind {}", bool(lamp))); }
  void Inject(Scope&) override { steps.push_back("inject"); }
  void OnCreate() override { steps.push_back(fmt::format("create at {}", GetTransform().Position().x)); }

  Ref<Glowing> lamp;
  Ref<SceneObject> cover;
  std::vector<Ref<TestLamp>> lamps;
  std::vector<Wire> wires;
  std::shared_ptr<Wire> spare;
  std::vector<std::string> steps;
  FIELDS(TestSwitch, lamp, cover, lamps, wires, spare)
};
REGISTER_COMPONENT(TestSwitch)

void ExpandTestWatts(Json& node) {
  if (Json watts = node.Remove("testWatts"); !watts.IsNull()) node["TestLamp"]["watts"] = std::move(watts);
}
TEMPLATE_SHORTHAND(ExpandTestWatts)

class TemplatesTest : public EngineTest {
 protected:
  TemplatesTest() {
    // Bulb is named without its parent although it lies two levels down, and "." means the object
    // itself. The layer is set on the root alone and must pass to the children.
    Add("Fixture", R"({
      "layer": 5, "TestSwitch": {"lamp": "Bulb", "cover": "Shade", "wires": [{"end": "Bulb"}], "spare": {"end": "."}},
      "children": {"Shade": {"children": {"Bulb": {"position": [1, 2], "TestLamp": {"watts": 40, "tint": "warm"}}}}}
    })");
  }

  void Add(const std::string& key, std::string text) { Global<AssetStore>().Add("templates/" + key + ".json", text); }

  // An empty result means that nothing was thrown. Each call replaces the previous Broken
  // template.
  std::string ErrorOf(std::string text) {
    Add("Broken", std::move(text));
    try {
      Instantiate("Broken");
    } catch (const JsonError& error) {
      return error.what();
    }
    return "";
  }
};

std::vector<std::string> ChildNames(const SceneObject& object) {
  std::vector<std::string> names;
  for (const Ref<Transform>& child : object.GetTransform().Children()) names.push_back(child->Owner().name);
  return names;
}

TEST_F(TemplatesTest, BindsThenInjectsThenActivatesInPlace) {
  Scope scope;
  // Injection takes place because a scope is given; the clone and the scene further down have none
  // and skip that step.
  const auto made = Instantiate<TestSwitch>("Fixture", {.position = Vec3(10, 0, 0), .scope = &scope});
  EXPECT_THAT(made->steps, ElementsAre("bind true", "inject", "create at 10"));
  EXPECT_EQ(made->lamp->Brightness(), 40);
  EXPECT_EQ(made->cover->Path(), "Fixture/Shade");
  EXPECT_EQ(made->cover->Layer(), 5);
  // The position of 10 is added to Bulb's own (1, 2).
  EXPECT_EQ(made->wires.at(0).end->Position(), Vec3(11, 2, 0));
}

TEST_F(TemplatesTest, EmbeddedTemplatesTakeOverridesAndKeepTheirOwnBindings) {
  Add("Hall", R"({"children": {
    "Left": "Fixture",
    "Right": {"base": "Fixture", "scale": [2, 3], "children": {"*/Bulb": {"testWatts": 60}}},
    "Rug": {}}})");
  // Null removes an inherited child, a path changes something deep inside an embedded template,
  // and "before" places a new child among the inherited ones.
  Add("Ballroom", R"({"base": "Hall", "children": {
    "Rug": null,
    "Right/Bulb": {"TestLamp": {"enabled": false}},
    "Door": {"before": "Right", "active": false}}})");
  const Ref<SceneObject> room = Instantiate("Ballroom");
  EXPECT_EQ(room->name, "Ballroom");
  EXPECT_THAT(ChildNames(*room), ElementsAre("Left", "Door", "Right"));
  EXPECT_FALSE(room->GetTransform().Find("Door")->Owner().IsActiveSelf());
  EXPECT_EQ(room->GetTransform().Find("Right")->LocalScale(), Vec3(2, 3, 1));

  const auto switches = room->GetComponentsInChildren<TestSwitch>();
  // There are two Bulbs in the room, yet each switch must keep the one from its own Fixture.
  EXPECT_EQ(switches.at(0)->lamp->Brightness(), 40);
  const Ref<TestLamp> right = switches.at(1)->lamp.As<TestLamp>();
  // Each value comes from another layer: the tint from Fixture, the watts from Hall, and the
  // disabling from Ballroom.
  EXPECT_EQ(std::tuple(right->watts, right->tint, right->IsEnabled()), std::tuple(60, "warm", false));
}

TEST_F(TemplatesTest, PathsReachUpDownAndAcross) {
  Add("Board", R"({"TestLamp": {"watts": 1}, "TestLamp#2": {"watts": 2}, "children": {
    "Row": {"children": [{"testWatts": 3, "children": [{"testWatts": 9}]}, {"testWatts": 4}]},
    "Panel": {"TestSwitch": {"lamps": ["..", "..:TestLamp#2", "^", "*", "Row/Object#2"]},
              "TestSwitch#2": {"lamps": "Row/*"},
              "children": {"Led": {"testWatts": 5}}}}})");
  std::vector<int> watts;
  for (const auto& found : Instantiate("Board")->GetComponentsInChildren<TestSwitch>()) {
    for (const auto& lamp : found->lamps) watts.push_back(lamp->watts);
  }
  EXPECT_THAT(watts, ElementsAre(1, 2, 1, 5, 4, 3, 4));
}

TEST_F(TemplatesTest, AnErrorNamesItsFileAndPlaceAndLeavesNothingBehind) {
  // Faulty and Miswired hold their mistakes themselves. The first two cases change the same places
  // from a derived template, and the blame must still fall on the base.
  Add("Faulty", R"({"children": {"A": {"TestLamp": {"wats": 1}}}})");
  Add("Miswired", R"({"TestSwitch": {"spare": {"ent": "."}}})");
  const std::pair<const char*, const char*> cases[] = {
      {R"({"base": "Faulty", "children": {"A": {"testWatts": 1}}})",
       "Faulty.json: children.A.TestLamp.wats: unknown field of TestLamp"},
      {R"({"base": "Miswired", "TestSwitch": {"spare": {"end": "."}}})",
       "Miswired.json: TestSwitch.spare.ent: unknown field of Wire"},
      {R"({"TestLamp": {"enabled": 0}})", "Broken.json: TestLamp.enabled: expected true or false, found 0"},
      {R"({"TestSwitch": {"cover": "\n7"}})", "Broken.json: TestSwitch.cover: there is no object \"\n7\""},
      {R"({"children": [{}, {"TestLump": {}}]})",
       "Broken.json: children[1].TestLump: unknown member or component type"},
      {R"({"children": {"A": "Fixtur"}})", R"(Broken.json: children.A.base: unknown template "Fixtur")"},
      {R"({"base": "Broken"})", "Broken.json: base: the asset needs itself: Broken > Broken"},
      {R"({"base": "Fixture", "children": {"Shade/Bolb": {}}})",
       "Broken.json: children.Shade/Bolb: there is no such object to change"},
      {R"({"TestSwitch": {"wires": [{"end": "X"}]}})",
       R"(Broken.json: TestSwitch.wires[0].end: there is no object "X")"},
      {R"({"TestSwitch": {"lamp": "."}})", R"(Broken.json: TestSwitch.lamp: there is no Glowing at ".")"},
      {R"({"TestSwitch": {"lamp": "Bulb"}, "children": {"A": "Fixture", "B": "Fixture"}})",
       R"(Broken.json: TestSwitch.lamp: more than one "Bulb" is equally near; put a parent in front)"},
  };
  for (const auto& [text, error] : cases) EXPECT_EQ(ErrorOf(text), std::string("assets/templates/") + error);
  // Fixture has a TestLamp, but not on its root, which is where the requested component is looked
  // for.
  EXPECT_THROW(Instantiate<TestLamp>("Fixture"), AssetError);
  // Objects made before an error was noticed must be gone again.
  EXPECT_TRUE(Scenes::Roots().empty());
}

TEST_F(TemplatesTest, ACloneIsBoundToItsOwnTreeAndToTheSameOutsiders) {
  const auto source = Instantiate<TestSwitch>("Fixture");
  // Changed after loading, so the clone must copy the live values and not read the template again.
  source->lamp.As<TestLamp>()->watts = 75;
  // This lamp lies outside the cloned tree, so the clone must go on pointing to the very same one.
  source->lamps = {Make<TestLamp>()};

  const Ref<TestSwitch> copy = CloneObject(*source, source->GetTransform());
  // The clone is placed under its own source and must not end up containing itself.
  EXPECT_THAT(ChildNames(copy->Owner()), ElementsAre("Shade"));
  EXPECT_THAT(copy->steps, ElementsAre("bind true", "create at 0"));
  EXPECT_NE(copy->lamp, source->lamp);
  EXPECT_EQ(copy->lamp->Brightness(), 75);
  EXPECT_EQ(copy->cover->Path(), "Fixture/Fixture/Shade");
  // The wire behind the pointer has to be copied as well; a shared one would still lead to the
  // source.
  EXPECT_EQ(copy->spare->end, &copy->GetTransform());
  EXPECT_EQ(copy->lamps, source->lamps);
}

TEST_F(TemplatesTest, ASceneFilesRootsCanPointAtEachOther) {
  // Wall comes first but needs Ceiling, so all roots must exist before the first is bound.
  Global<AssetStore>().Add("scenes/Cellar.json", R"({"children": {
    "Wall": {"TestSwitch": {"lamp": "Ceiling"}}, "Ceiling": {"testWatts": 15}}})");
  EXPECT_EQ(Scenes::LoadNow("Cellar")->Roots().size(), 2u);
  const auto found = Scenes::FindComponent<TestSwitch>();
  EXPECT_THAT(found->steps, ElementsAre("bind true", "create at 0"));
  EXPECT_EQ(found->lamp->Brightness(), 15);
}

}  // namespace
