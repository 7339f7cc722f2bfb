#pragma once

#include <memory>
#include <string>
#include <vector>

#include "config/attributes/attribute.h"
#include "foundation/datalab/data_entity.h"

/// A change to one stat, as boons, statuses, equipment and map buffs author it.
class AttributeModifierPreset : public DataEntity {
 public:
  static std::shared_ptr<AttributeModifierPreset> New() { return std::make_shared<AttributeModifierPreset>(); }
  /// Numbers the live modifiers, from 0.
  static int NextModifierId();

  /// A copy counts as another preset when stacks are counted.
  std::shared_ptr<AttributeModifierPreset> Clone() const;
  std::shared_ptr<AttributeModifierPreset> Clone(float newAmount) const;
  std::string GetDescription() const;
  void Reset() override;

  std::string Icon;
  AttributeType target = AttributeType::ExpMax;
  MathOperation operation = MathOperation::Add;
  TimeOperation permanence = TimeOperation::Temporary;
  float amount = 0;  // 50 is 50 % for the percent operations; a factor for the multiplying ones
  float seconds = 0;
  int maxStacks = 0;  // 0 or less: no limit
  int sourceId = 0;   // presets that share it can be detached together
  int changeBaseEquipment = 0;

 protected:
  std::string GetDataIconInternal() const override { return Icon; }

  FIELDS(AttributeModifierPreset, Icon, target, operation, permanence, amount, seconds, maxStacks, sourceId,
         changeBaseEquipment)
};

/// A modifier that a boon grants.
class BoonAttributeModifierPreset : public AttributeModifierPreset {};

/// A modifier that a piece of equipment grants.
class EquipmentAttributeModifierPreset : public AttributeModifierPreset {
 public:
  float affinity = 0;
  FIELDS(EquipmentAttributeModifierPreset, affinity)
};

/// The stats with which an agent starts.
class AttributePreset : public DataEntity {
 public:
  void Reset() override;

  std::vector<Attribute> data;
  FIELDS(AttributePreset, data)
};

/// The stats of a piece of equipment, typed apart from those of agents.
class EquipmentAttributePreset : public DataEntity {
 public:
  std::vector<Attribute> data;
  FIELDS(EquipmentAttributePreset, data)
};
