#pragma once

#include <functional>
#include <map>
#include <memory>
#include <vector>

#include "combat/attributes/attribute_modifier.h"

class AttributePreset;
class EquipmentAttributePreset;

using ModifierList = std::vector<ModifierPtr>;

/// One stat of one agent. Its base value passes through the base modifiers to give the base total, and that through
/// the other modifiers to give the total. Both are cached, so reading costs nothing.
class AttributeRuntime : public Object {
 public:
  using ChangeEvent = std::shared_ptr<Event<AttributeType>>;

  AttributeRuntime(AttributeType type, float base, float affinity, float offset);

  float Base() const { return base; }
  void SetBase(float value);
  int Level() const { return level; }
  /// Growth reaches the totals only when the base total is next worked out.
  void SetLevel(int value);
  float GetBaseFinal() const { return Offset + (base + Affinity * static_cast<float>(level)); }
  bool IsChanged() const { return LastValue != TotalValue; }

  /// Flat amounts come first. Gains in percent add up, and losses compound.
  static float GetTotalValue(float baseValue, const ModifierList& modifiers);
  void RecalculateBaseValue();
  void RecalculateValue();

  const ModifierList& Modifiers() const { return modifiers; }
  const ModifierList& ModifiersBase() const { return baseModifiers; }
  /// False if the preset is permanent or has reached its stack limit.
  bool AddModifier(ModifierPtr modifier);
  bool AddBaseModifier(ModifierPtr modifier);
  void RemoveModifier(const ModifierPtr& modifier);
  void RemoveBaseModifier(const ModifierPtr& modifier);
  void RemoveModifierByPreset(const ModifierPresetPtr& preset);
  void RemoveModifiersFromSourceId(int sourceId);
  void RemoveModifiersFromSource(const ModifierSource& source);
  /// Runs down the temporary modifiers.
  void OnUpdate(float dt);

  /// Raised when the total changes. Null until the first change, or until it is given one.
  const ChangeEvent& OnChangeAttributeValue() const { return onChangeAttributeValue; }
  /// Only a stat without an event takes it. One that started above zero has made its own by then, and so never
  /// reaches its set's `OnAttributeChanged`: the listeners of that event rely on this.
  void RegisterCallback(ChangeEvent subject);

  std::shared_ptr<AttributeRuntime> Clone() const;

  const AttributeType Type;
  float Affinity;  // growth per level
  float Offset;
  float LastBaseValue = 0;
  float BaseTotalValue = 0;
  float LastValue = 0;
  float TotalValue = 0;

 private:
  bool Add(ModifierPtr modifier, ModifierList& list, void (AttributeRuntime::*recalculate)());
  void RemoveFromBothLists(const std::function<bool(const ModifierPtr&)>& matches);

  float base;
  int level = 0;
  ModifierList modifiers;
  ModifierList baseModifiers;
  ChangeEvent onChangeAttributeValue;
};

using AttributeRuntimes = std::map<AttributeType, std::shared_ptr<AttributeRuntime>>;

/// The preset's stats by type. Of two rows with one type the first counts.
AttributeRuntimes GetAttributeRuntimes(const AttributePreset& preset);
AttributeRuntimes GetAttributeRuntimes(const EquipmentAttributePreset& preset);
/// One stat for each row, in their order.
std::vector<std::shared_ptr<AttributeRuntime>> GetRuntime(const AttributePreset& preset);
std::vector<std::shared_ptr<AttributeRuntime>> GetRuntime(const EquipmentAttributePreset& preset);
