/*
 * Checks small helpers that the rest of the game builds on: singletons, searches in the object
 * tree, number texts, pools, cancellation, settings, network ids and diagnostics. Most tests stand
 * alone and share only the engine fixture, whose Step lets pending engine work happen. Many of
 * them pin down what happens the second time, such as a repeated release or retrieval.
 */
#include <gmock/gmock.h>

#include "foundation/helpers/component_utilities.h"
#include "foundation/helpers/debug_extensions.h"
#include "foundation/helpers/disable_in_gameplay.h"
#include "foundation/helpers/memory_extensions.h"
#include "foundation/helpers/number_extensions.h"
#include "foundation/helpers/reactive_extensions.h"
#include "foundation/helpers/scene_memory.h"
#include "foundation/helpers/singleton.h"
#include "foundation/helpers/task_extensions.h"
#include "foundation/logging/debug.h"
#include "foundation/networking/network_behaviour.h"
#include "foundation/pools/object_pool.h"
#include "foundation/settings/service_settings.h"
#include "platform/assets/asset_store.h"
#include "support/engine_test.h"

// Init doubles the range, so the value shows how often it ran: 5 from the file must become 10, and
// a second run would make it 20.
struct TestBeaconSettings : ServiceSettingsSingleton<TestBeaconSettings> {
  std::string PackageName() const override { return "Beacons"; }
  void Init() override { range *= 2; }
  int range = 1;
  FIELDS(TestBeaconSettings, range)
};

namespace {

using Helpers = EngineTest;

struct Director : Singleton<Director> {};
struct Registry : Singleton<Registry, SingletonPolicy::Final> {};

TEST_F(Helpers, SingletonsRemoveDuplicatesAndRenewByPolicy) {
  const Ref<Director> first = Director::Instance();
  const auto duplicate = Make<Director>();
  // The duplicate is removed during the step, and the instance found first stays.
  Step();
  EXPECT_FALSE(duplicate);
  EXPECT_EQ(Director::Instance(), first);
  EXPECT_EQ(CountLogged(LogLevel::Warning, "Only one instance"), 1);
  first->Owner().DestroyNow();
  EXPECT_FALSE(Director::IsInstanceValid());
  // The default policy creates a new instance after the old one is destroyed. With Final, as for
  // Registry below, Instance then returns null.
  EXPECT_EQ(Director::Instance()->Owner().name, "(singleton) T");

  const auto placed = Make<Registry>();
  EXPECT_EQ(Registry::Instance(), placed);
  placed->Owner().DestroyNow();
  EXPECT_FALSE(Registry::Instance());
}

TEST_F(Helpers, BranchSearchIgnoresNeighbours) {
  Transform& room = SceneObject::Create("Room")->GetTransform();
  Make<NetworkIdentity>(room);
  const auto unit = Make<NetworkIdentity>(room);
  const auto part = Make<DisableInGameplay>(unit->GetTransform());
  Step();
  // The search follows the line of parents and children. The first identity in the room is only a
  // neighbour of the unit, so it must not be found.
  EXPECT_EQ(ComponentUtilities::GetComponentInBranch<NetworkIdentity>(*part), unit);
  EXPECT_EQ((ComponentUtilities::GetComponentInBranch<NetworkIdentity, DisableInGameplay>(*unit)), part);
  // Passing false turns off the search among children; parents are still searched, as the next
  // check shows.
  EXPECT_FALSE((ComponentUtilities::GetComponentInBranch<NetworkIdentity, DisableInGameplay>(*unit, false)));
  EXPECT_EQ(ComponentUtilities::GetComponentInBranch<NetworkIdentity>(*part, false), unit);
  EXPECT_FALSE((ComponentUtilities::GetOrAddComponent<DisableInGameplay, Director>(*unit)));
}

TEST_F(Helpers, FormatsNumbers) {
  // Shortening starts at 10000. Halves go to the even digit, so 12250 gives 12.2K and 12350 gives
  // 12.4K. The unit is chosen before rounding, which is why 999999 reads 1000K. Negative numbers
  // are not shortened.
  const std::pair<int64_t, const char*> cases[] = {
      {9999, "9999"},    {10000, "10K"},    {12250, "12.2K"},   {12350, "12.4K"},
      {999999, "1000K"}, {1500000, "1.5M"}, {-50000, "-50000"}, {2'000'000'000'000'000'000, "2000Q"}};
  for (const auto& [number, text] : cases) EXPECT_EQ(NumberExtensions::FormatNumber(number), text);
  EXPECT_EQ(NumberExtensions::FormatNumber(12345.9f), "12.3K");
}

TEST_F(Helpers, SceneMemoryYieldsARecordOnce) {
  struct WayBack : ISceneMemory {};
  SceneMemoryService memory;
  const auto record = std::make_shared<WayBack>();
  memory.Remember(std::make_shared<WayBack>());
  // There is one place for each type, so the second record replaces the first. Nothing is left
  // after it has been fetched.
  memory.Remember(record);
  EXPECT_EQ(memory.RetrieveMemoryAndForget<WayBack>(), record);
  EXPECT_FALSE(memory.RetrieveMemoryAndForget<WayBack>());
}

TEST_F(Helpers, AutoCancelIsQuietOnlyWithoutAResult) {
  const CancelSource source;
  const TaskSource<int> answer;
  const auto plain = TaskExtensions::AutoCancel(Delay(9), source.Token());
  const auto typed = TaskExtensions::AutoCancel(answer.GetTask(), source.Token());
  source.Cancel();
  // A task without a result can simply end early, but one that owes an int has no value to give
  // and must report the cancellation.
  EXPECT_EQ(plain.Status(), TaskStatus::Succeeded);
  EXPECT_EQ(typed.Status(), TaskStatus::Cancelled);
}

TEST_F(Helpers, ClampedPropertyTellsOnlyClampedChanges) {
  // The start value 2 is clamped to 1 and told on subscribing. Setting 1.5 clamps to 1 again,
  // which is no change, NAN is ignored, and -0.2 arrives as 0.
  ClampedReactiveProperty<float> fill(2, 0, 1);
  std::vector<float> seen;
  fill.Subscribe([&](float value) { seen.push_back(value); });
  for (const float value : {1.5f, 0.5f, NAN, -0.2f}) fill.Set(value);
  EXPECT_THAT(seen, testing::ElementsAre(1, 0.5f, 0));
}

TEST_F(Helpers, ArgumentsAreReadInOrderWithChecks) {
  const Args args{7, "seven"};
  int number = 0;
  std::string text;
  // Each read hands back a getter for the next argument, so after two reads it stands past the end
  // and Get throws. Reset returns to the 7, which cannot be read as text.
  const ObjectGetter end = MemoryExtensions::BeginGet(args).GetThenMoveNext(number).GetThenMoveNext(text);
  EXPECT_EQ(fmt::format("{} {}", number, text), "7 seven");
  EXPECT_THROW(end.Get(number), std::out_of_range);
  EXPECT_THROW(end.Reset().Get(text), BadArgument);
}

TEST_F(Helpers, ListPoolEmptiesAndReportsARepeatedRelease) {
  const auto list = ListPool<int>::Get();
  list->push_back(1);
  ListPool<int>::Release(list);
  ExpectError("already released to pool");
  // The second release must not store the list again, or two later callers could be given the same
  // one.
  ListPool<int>::Release(list);
  EXPECT_EQ(ListPool<int>::Get(), list);
  EXPECT_TRUE(list->empty());
}

TEST_F(Helpers, SettingsLoadOnceOrFallBackToDefaults) {
  EXPECT_EQ(TestBeaconSettings::Instance().range, 2);
  // The settings are kept once loaded, so the file added next is read only after a restart.
  Restart();
  Global<AssetStore>().Add("data/TestBeaconSettings.json", R"({"range": 5})");
  TestBeaconSettings::Instance();
  EXPECT_EQ(TestBeaconSettings::Instance().range, 10);
}

TEST_F(Helpers, NetworkIdsAreNeverReused) {
  // The object starts inactive so that both components are in place before it registers on
  // activation.
  const auto object = SceneObject::Create("Unit", {}, false);
  const auto behaviour = object->AddComponent<NetworkBehaviour>();
  object->AddComponent<NetworkIdentity>();
  object->SetActive(true);
  EXPECT_EQ(NetworkPipeline::GetNetworkBehaviour(0, 0), behaviour);
  object->DestroyNow();
  // Id 0 is free again but stays retired, so an old id cannot lead to a different object.
  EXPECT_EQ(Make<NetworkIdentity>()->netId, 1);
  EXPECT_THROW(NetworkPipeline::GetNetworkIdentity(0), std::out_of_range);
}

TEST_F(Helpers, DiagnosticsReachTheirListeners) {
  std::string line;
  LogManager::OnLine().Subscribe(
      [&](const LogState& state) { line = fmt::format("{}/{}", state.category, state.eventName); });
  Debug::LogWarning(LogManager::GetLogger("Status"), "careful");
  EXPECT_EQ(line, "Status/LogWarning");
  EXPECT_EQ(CountLogged(LogLevel::Warning, "careful"), 1);

  float length = 0;
  DebugExtensions::OnLine().Subscribe([&](const DebugLine& drawn) { length += glm::distance(drawn.from, drawn.to); });
  DebugExtensions::DebugCircle(Vec3(5), {0, 0, 1}, {}, 1);
  DebugExtensions::DebugBox2D({}, {2, 1}, {});
  // A circle of radius 1 adds about 2 pi, and a box of 2 by 1 has a perimeter of 6. The tolerance
  // allows for the circle being drawn as straight lines.
  EXPECT_NEAR(length, 2 * Math::kPi + 6, 0.01);
}

}  // namespace
