#pragma once

#include "combat/attributes/attribute_modifier.h"
#include "combat/valkyrie/base_valkyrie.h"

class HealthBarLastBreath;
struct OnReviveSender;

/// A blessing that raises one stat by its value, for each grant.
class StatValkyrie : public BaseValkyrie {
 public:
  void OnLoadSuccess() override;
  void OverwriteStack() override;
  void OnRemoved() override;

 protected:
  StatValkyrie(const char* valueName, AttributeType attribute, MathOperation operation = MathOperation::Add)
      : valueName(valueName), attribute(attribute), operation(operation) {}
  Task<> OnApplyPassive() override;

  ModifierPtr modifier;

 private:
  const char* valueName;
  AttributeType attribute;
  MathOperation operation;
};

struct ValkyrieCelerity : StatValkyrie {
  ValkyrieCelerity() : StatValkyrie("speed", AttributeType::MovementSpeed, MathOperation::AddPercent) {}
};
struct ValkyrieFlourish : StatValkyrie {
  ValkyrieFlourish() : StatValkyrie("damage", AttributeType::DamageSkillIncreasePercent) {}
};
struct ValkyrieMind : StatValkyrie {
  ValkyrieMind() : StatValkyrie("damage", AttributeType::ElementalBonus) {}
};
struct ValkyrieSlash : StatValkyrie {
  ValkyrieSlash() : StatValkyrie("damage", AttributeType::MeleeDamageBonusPercent) {}
};
struct ValkyrieSoul : StatValkyrie {
  ValkyrieSoul() : StatValkyrie("damage", AttributeType::SpiritDamageBonus) {}
};

/// Heals a share of the hero's health in each new room.
class ValkyrieRevival : public BaseValkyrie {
 public:
  void OnLoadSuccess() override { hp = GetValue("heal"); }
  void OverwriteStack() override;

 protected:
  void OnInitialize() override;

 private:
  Task<> HealSoon();

  float hp = 0;  // percent
};

/// Brings the hero back from death, immune for a last breath. Its record gains "1;" for a grant of one life, "2;" for
/// one of two, and "-1;" for each revival, so that a resumed run has as many left.
class ValkyrieValhala : public BaseValkyrie {
 public:
  void OnLoadSuccess() override;
  void OverwriteStack() override;
  void OverwriteData(const std::string& param) override;
  void OnRemoved() override;

 protected:
  void OnInitialize() override;
  Task<> OnApplyPassive() override;

 private:
  void OnBeforeEndGame(const OnReviveSender& message);
  void Record(int change);

  ModifierPtr _revive;
  int reviveCount = 0;
  float hp = 0;  // percent
  float _timeImmune = 2;
  Ref<HealthBarLastBreath> healthBarLastBreath;
  FIELDS(ValkyrieValhala, _timeImmune, healthBarLastBreath)
};
