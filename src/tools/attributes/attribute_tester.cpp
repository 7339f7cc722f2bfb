/*
 * Fills a test scene with agents and measures how long stat modifiers take to attach. OnCreate
 * settles which tester is in charge and sizes the agent list, OnStart fills it and announces the
 * first agent, and OnFrame then attaches presets to that agent and writes the elapsed time to a
 * label. The instance and the spawn event lie in global state, so listeners can subscribe without
 * holding a tester.
 */
#include "tools/attributes/attribute_tester.h"

#include <chrono>

#include "combat/actors/game_actor.h"
#include "combat/attributes/agent_attributes.h"
#include "combat/boons/agent_abilities.h"
#include "combat/vitals/agent_vitals.h"
#include "config/attributes/attribute_presets.h"
#include "platform/assets/instantiate.h"
#include "platform/core/clock.h"
#include "platform/core/global.h"
#include "platform/core/log.h"
#include "platform/draw/drawable.h"
#include "platform/math/random.h"
#include "platform/ui/button.h"
#include "platform/ui/label.h"

REGISTER_COMPONENT(AttributeTester)

namespace {

constexpr float kFieldRadius = 7;

struct TesterState {
  Ref<AttributeTester> instance;
  Event<Ref<IAgent>> onPlayerSpawned;
};

/// The machine's own time, which is only ever shown.
struct Stopwatch {
  // A steady clock never runs backwards, so a change of the system time cannot spoil the reading.
  double Seconds() const { return std::chrono::duration<double>(std::chrono::steady_clock::now() - start).count(); }
  std::string Text() const { return fmt::format("{:.6f}s", Seconds()); }

  std::chrono::steady_clock::time_point start = std::chrono::steady_clock::now();
};

/// An agent with stats and vitals, and no body.
class AttributeBenchAgent : public GameActor {
 public:
  Ref<Transform> MyTransform() const override { return GetTransform(); }
  Ref<AgentAttributes> Attributes() const override { return GetComponent<AgentAttributes>(); }
  Ref<AgentVitals> Vitals() const override { return GetComponent<AgentVitals>(); }
  Ref<AgentAbilities> Abilities() const override { return GetComponent<AgentAbilities>(); }
  Ref<CharacterActor> GetCharacterActor() const override { return nullptr; }
  Vec3 MidPosition() const override { return GetTransform().Position(); }
  bool CanTakeDamageWithShield(const Ref<IAgent>&) const override { return true; }
};

}  // namespace

REGISTER_COMPONENT(AttributeBenchAgent)

Ref<AttributeTester> AttributeTester::Instance() { return Global<TesterState>().instance; }

Event<Ref<IAgent>>& AttributeTester::OnPlayerSpawned() { return Global<TesterState>().onPlayerSpawned; }

void AttributeTester::OnCreate() {
  if (Instance()) {
    Log::Error("There can only be one RuntimeAttributeManager.");
    // The first tester keeps its place: this one leaves before it can overwrite the instance.
    SetEnabled(false);
    return DestroyComponent();
  }
  // At least one agent, so that m_player.front() is there for OnStart and OnFrame; 0 or -3 becomes
  // 1.
  NumAgentsToSpawn = std::max(NumAgentsToSpawn, 1);
  m_player.resize(NumAgentsToSpawn);
  Global<TesterState>().instance = this;
}

void AttributeTester::OnStart() {
  const Stopwatch watch;
  const Ref<SceneObject> wrapper = SceneObject::Create("// Spawn Wrapper");
  Log::Info("<color=yellow>Spawning Player(s)</color>");
  for (Ref<IAgent>& agent : m_player) agent = SpawnAgent(wrapper->GetTransform());
  OnPlayerSpawned()(m_player.front());
  Log::Info("<color=yellow>Start Elapsed Time ({0} spawns): <color=white>{1}</color></color>", NumAgentsToSpawn,
            watch.Text());
  if (buttonColumn) AddPresetButtons();
}

Ref<IAgent> AttributeTester::SpawnAgent(Transform& wrapper) const {
  // A point in the circle becomes a point on the ground, its y going to z: (0.5, -0.2) gives (3.5,
  // 0, -1.4).
  const Vec2 spot = Random::InsideUnitCircle() * kFieldRadius;
  const float scale = Random::Range(0.25f, 1.75f);
  const Quat yaw = EulerDegrees(0, static_cast<float>(Random::Range(0, 360)), 0);
  const Color color{Random::Value(), Random::Value(), Random::Value(), 1};
  const auto agent =
      Instantiate<IAgent>(PlayerPrefab, {.parent = wrapper, .position = Vec3(spot.x, 0, spot.y), .rotation = yaw});
  agent->MyTransform()->SetLocalScale(Vec3(scale));
  if (const auto look = agent->MyTransform()->GetComponentInChildren<Drawable>()) look->color = color;
  // There is no unit manager here to do it.
  agent->Attributes()->Initialize();
  agent->Vitals()->Initialize();
  return agent;
}

void AttributeTester::AddPresetButtons() {
  for (const ModifierPresetPtr& preset : RandomPresets) {
    const auto button = Instantiate<Button>(buttonPrefab, buttonColumn);
    button->Owner().name = preset->Title();
    button->GetComponentInChildren<Label>()->SetText(preset->Title());
    // Copies preset, since the loop's reference is gone by the time of a click. The agents are
    // looked up at the click.
    button->onClick.Subscribe(this, [this, preset] {
      for (const Ref<IAgent>& agent : m_player) agent->Attributes()->AttachModifier(preset);
    });
  }
}

bool AttributeTester::AttachRandomPreset() const {
  return m_player.front()->Attributes()->AttachModifier(Random::Pick(RandomPresets));
}

void AttributeTester::OnFrame() {
  if (!AddRandomModifiers) return;
  const Stopwatch watch;
  m_timer += Clock::DeltaTime();
  if (TestTiming == TestStyle::AddNPerTick) {
    // Refusals are counted over the whole frame and end the loop once they outnumber the presets,
    // as it could otherwise spin for ever on an agent that takes nothing more. With 4 presets the
    // fifth refusal is the last. AddPerTick is a float, so 2.5 attaches 3.
    for (size_t attached = 0, refused = 0; attached < AddPerTick && refused <= RandomPresets.size();) {
      ++(AttachRandomPreset() ? attached : refused);
    }
  } else if (TestTiming != TestStyle::AddOneEveryNSeconds) {
    throw std::out_of_range("Unknown test timing");
  } else {
    if (m_timer <= ModFrequency) return;  // The time of the last one stays in view.
    // Drops the excess instead of carrying it over: at 0.25 against 0.2 the spare 0.05 is lost,
    // and a long frame still attaches only one.
    m_timer = 0;
    AttachRandomPreset();
  }
  // Milliseconds are cut, not rounded: 0.0029 s reads as 0.002900s (2ms).
  UpdateTimeText->SetText(fmt::format("{0} ({1}ms)", watch.Text(), static_cast<int>(watch.Seconds() * 1000)));
}
