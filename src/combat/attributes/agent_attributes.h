#pragma once

#include <concepts>
#include <memory>

#include "combat/attributes/attribute_runtime.h"
#include "config/attributes/attribute_presets.h"
#include "platform/data/fields.h"
#include "platform/scene/component.h"

class AgentVitals;

/// An agent's stats and level: where all code reads them, and attaches and detaches modifiers. A stat that the agent
/// lacks reads as 0. The same set serves as a component (`AgentAttributes`) and as a plain object.
class IAgentAttributes {
 private:
  AttributeRuntime::ChangeEvent attributeChanged = std::make_shared<Event<AttributeType>>();

 public:
  IAgentAttributes() = default;
  IAgentAttributes(const IAgentAttributes&) = delete;
  virtual ~IAgentAttributes() = default;

  /// Builds the stats afresh from the preset, without any modifier. The level stays.
  void Initialize();
  /// Replaces the stats with copies of another set's, modifiers and all. The level stays.
  void CloneFromOthers(const IAgentAttributes& source);
  /// Like `CloneFromOthers`, and the vitals get full health and no shield, without a word to their listeners.
  void SetData(const IAgentAttributes& data);
  /// Runs down the temporary modifiers by this frame's time.
  void OnUpdate();

  const std::shared_ptr<const AttributePreset>& GetPreset() const { return m_preset; }
  AttributeRuntimes& AllAttribute() const { return RuntimeAttributesDict; }
  AttributeRuntime& GetAttributeRuntime(AttributeType att) const;

  /// The total, with every modifier. This is what the battle reads.
  float GetModifiedValue(AttributeType att) const { return GetAttributeRuntime(att).TotalValue; }
  float GetLastModifiedValue(AttributeType att) const { return GetAttributeRuntime(att).LastValue; }
  /// The base total with the level's growth and the offset, but without the other modifiers.
  float Get(AttributeType att) const;
  float GetBase(AttributeType att) const { return GetAttributeRuntime(att).BaseTotalValue; }
  float GetAffinity(AttributeType att) const { return GetAttributeRuntime(att).Affinity; }
  float GetOffset(AttributeType att) const { return GetAttributeRuntime(att).Offset; }
  int GetLevel() const { return Level; }

  float GetAttack() const;
  float GetLastAttackModified() const;
  float GetAttackBoon_NormalAttack() const;
  float GetAttackSkill(const Ref<IAgent>& source = {}) const { return GetAttack(); }
  /// A whole number.
  float GetMaxHealth() const;
  float GetMoveSpeed() const;
  /// What whoever heals this agent multiplies the amount by.
  float GetHealingFactor() const { return 1 + GetModifiedValue(AttributeType::BonusHealRegen) / 100; }

  // What boons and skills add. The sets of heroes and enemies override these.
  virtual float GetAttackBoonBonus() const;
  virtual float GetAttackActiveSkillBonus() const { return 1; }
  virtual float GetNormalAttackBonus() const { return 0; }
  virtual float GetMaxHealthBoonBonus() const { return 1; }
  virtual float GetMoveSpeedBonus() const { return 0; }

  // Unless silent, these raise OnAttributeChanged whether or not anything changed.
  void OverrideBase(AttributeType att, float value, bool silent = false);
  void AddBase(AttributeType att, float value, bool silent = false);
  void AddAffinity(AttributeType att, float value, bool silent = false);
  void AddOffset(AttributeType att, float value, bool silent = false);
  void AddLevel(int value, bool silent = false);

  /// False if the stat refuses the modifier. A higher maximum of health also heals by the difference, unless the set
  /// only serves to show numbers (`isUI`). A silent one is not announced and shows no heal.
  bool AttachModifier(ModifierPtr mod, bool isUI = false, bool isSlient = false);
  bool AttachModifier(ModifierPresetPtr preset, Ref<IAgent> origin = {}, ModifierSource source = {},
                      bool isSlient = false);
  /// Takes a real bool only, so that a pointer to the originator cannot pass for one.
  bool AttachModifier(ModifierPresetPtr preset, std::same_as<bool> auto isUI, ModifierSource source = {},
                      bool isSlient = false) {
    return AttachModifier(FromPreset(std::move(preset), {}, std::move(source)), isUI, isSlient);
  }
  /// A base modifier never runs out, and one that lowers the maximum of health also takes that much health.
  bool AttachBaseModifier(ModifierPtr mod, bool isUI = false, bool isSlient = false);
  bool AttachBaseModifier(ModifierPresetPtr preset, Ref<IAgent> origin = {}, ModifierSource source = {},
                          bool isSlient = false);

  /// Detaching a modifier throws for a stat that the agent has never had.
  void DetachModifier(const ModifierPtr& mod);
  void DetachModifier(const ModifierPresetPtr& preset);
  void DetachBaseModifier(const ModifierPtr& mod);
  void DetachModifierFromSource(const ModifierSource& source);
  void DetachModifierFromSourceId(int sourceId);
  void ForceRecalculateAllModifiers();

  /// The agent's own list of modifiers. Attaching does not fill it: each stat keeps those that change it.
  ModifierList& GetAllModifiersList() { return RuntimeModifiers; }
  ModifierList GetAllModifiersArray() const { return RuntimeModifiers; }
  ModifierPtr GetModifier(const ModifierPresetPtr& preset) const;
  float GetModifierValue(AttributeType att) const;

  std::shared_ptr<const AttributePreset> m_preset;
  Ref<AgentVitals> Vitals;
  int Level = 0;

  /// See AttributeRuntime::RegisterCallback for the stats that raise it by themselves.
  Event<AttributeType>& OnAttributeChanged = *attributeChanged;
  Event<ModifierPtr> OnModifierAdded;
  Event<ModifierPtr> OnModifierRemoved;  // for whoever keeps the agent's own list
  Event<int> OnLevelChanged;
  Event<> OnInitialized;

 protected:
  ModifierList RuntimeModifiers;
  mutable AttributeRuntimes RuntimeAttributesDict;

 private:
  static ModifierPtr FromPreset(ModifierPresetPtr preset, Ref<IAgent> origin, ModifierSource source);
  bool Attach(const ModifierPtr& mod, bool isBase, bool isUI, bool isSlient);
  void ForEachAttribute(const std::function<void(AttributeRuntime&)>& visit);
};

/// The stats of an agent in the scene, beside its vitals.
class AgentAttributes : public Component, public IAgentAttributes {
 public:
  void OnBind() override;
  void OnFrame() override { OnUpdate(); }

  FIELDS(AgentAttributes, Named("preset", m_preset), Vitals)
};

/// Stats without a body, such as those of an arena opponent that is being sized up.
class DefaultAgentAttributes : public Object, public IAgentAttributes {
 public:
  explicit DefaultAgentAttributes(std::shared_ptr<const AttributePreset> preset = {}) { m_preset = std::move(preset); }
};
