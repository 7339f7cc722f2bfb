#pragma once

#include <memory>

#include "combat/attributes/modifier_source.h"
#include "config/attributes/attribute_type.h"
#include "platform/core/event.h"

class AttributeModifierPreset;
class AttributeModifierRuntime;
class AttributeRuntime;
class IAgent;
class IAgentAttributes;

using ModifierPtr = std::shared_ptr<AttributeModifierRuntime>;
using ModifierPresetPtr = std::shared_ptr<const AttributeModifierPreset>;

/// One live change to a stat. The stat shares it with its attacher, who may change its value or detach it:
///
///     haste = MakeModifier(AttributeType::MovementSpeed, MathOperation::AddPercent, 30, this);
///     agent->Attributes()->AttachModifier(haste);
class AttributeModifierRuntime {
 public:
  AttributeModifierRuntime(Ref<IAgent> origin, ModifierPresetPtr preset, float time);
  AttributeModifierRuntime(ModifierPresetPtr preset, float time);
  /// A computed buff with a preset of its own. It stacks without limit and stays until it is detached.
  AttributeModifierRuntime(AttributeType type, MathOperation operation, float value, ModifierSource source);

  AttributeType Target() const;
  float Value() const { return m_delta; }
  /// Unless silent, the stat that holds the modifier follows at once.
  void SetValue(float value, bool isSilent = false);
  void SetRecalculateAction(AttributeRuntime& attribute, void (AttributeRuntime::*action)());

  /// Turns the value into what it amounts to for this recipient, or negates it.
  void ApplyToTarget(const IAgentAttributes& recipient, bool invertValue = false);
  void RemoveFromTarget(const IAgentAttributes& recipient);

  /// The copy has a preset of its own, and starts from the preset's amount again.
  ModifierPtr Clone() const;

  ModifierPresetPtr dataPreset;
  Ref<IAgent> Originator;
  float timeRemaining = 0;  // runs down only for a temporary preset
  int id = 0;
  ModifierSource source;

 private:
  float m_delta = 0;
  bool m_initialized = false;
  Event<> RecalculateAction;
};

ModifierPtr MakeModifier(AttributeType type, MathOperation operation, float value, ModifierSource source = {});
/// A modifier without time, so one of a temporary preset ends in its first frame.
ModifierPtr ToRuntime(ModifierPresetPtr preset);
