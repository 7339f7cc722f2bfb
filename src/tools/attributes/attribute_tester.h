#pragma once

#include <vector>

#include "combat/attributes/attribute_modifier.h"
#include "combat/vitals/agent.h"
#include "platform/data/fields.h"
#include "platform/scene/component.h"

class Label;

/// A bench for the stat system: it spawns agents, throws random modifiers at the first, and times the work. See the
/// scene AttributeBench.
class AttributeTester : public Component {
 public:
  NESTED_ENUM(TestStyle, AddNPerTick, AddOneEveryNSeconds)

  static Ref<AttributeTester> Instance();
  /// Raised with the first agent, once all are there.
  static Event<Ref<IAgent>>& OnPlayerSpawned();

  void OnCreate() override;
  void OnStart() override;
  void OnFrame() override;

 private:
  Ref<IAgent> SpawnAgent(Transform& wrapper) const;
  void AddPresetButtons();
  bool AttachRandomPreset() const;

  AssetRef PlayerPrefab;
  int NumAgentsToSpawn = 1;
  TestStyle TestTiming = TestStyle::AddNPerTick;
  Ref<Label> UpdateTimeText;
  bool AddRandomModifiers = true;
  float ModFrequency = 0.2f;  // seconds
  float AddPerTick = 1;
  std::vector<ModifierPresetPtr> RandomPresets;
  Ref<Transform> buttonColumn;  // gets a button for each preset, which attaches it to every agent
  AssetRef buttonPrefab;
  FIELDS(AttributeTester, PlayerPrefab, NumAgentsToSpawn, TestTiming, UpdateTimeText, AddRandomModifiers, ModFrequency,
         AddPerTick, RandomPresets, buttonColumn, buttonPrefab)

  float m_timer = 0;
  std::vector<Ref<IAgent>> m_player;
};
