#include "combat/actors/character.h"
#include "combat/boons/boon_manager.h"
#include "combat/gear/switched_bonus.h"
#include "combat/runes/base_rune_passive.h"
#include "domain/messages/boon_messages.h"
#include "domain/messages/combat_messages.h"
#include "platform/core/bus.h"

/// Raises a stat by "damage_bonus" for each level of the wearer's boons of some kinds or elements.
class BoonCountRunePassive : public BaseRunePassive {
  Task<> OnApplyPassive() override {
    bonus = AddBonus(attribute);
    // The boon manager is older than any passive, and so has taken the pick by the time that this hears of it.
    Bus::Subscribe<BoonSelected>(this, &BoonCountRunePassive::Recount);
    Recount();  // A resumed run may have its boons back already.
    return {};
  }

  void Recount() {
    const Ref<BoonManager> boons = BoonExtensions::GetBoonManager(Agent);
    const int levels = boons->GetBoonCount(kinds) + boons->GetBoonCount(elements);
    bonus->SetValue(GetValue("damage_bonus") * static_cast<float>(levels));
  }

  AttributeType attribute{};
  std::vector<BoonTypeTag> kinds;
  std::vector<ElementalTag> elements;
  FIELDS(BoonCountRunePassive, attribute, kinds, elements)

  ModifierPtr bonus;
};
REGISTER_COMPONENT(BoonCountRunePassive)

/// Casting the skill raises damage for a while.
class RunePassive8 : public BaseRunePassive {
  Task<> OnApplyPassive() override {
    bonus.Bind(AddBonus(AttributeType::DamageBoonAffixPercent), GetValue("damage_bonus"));
    bonus.SetAura("VFX_EquipmentPassive45004", GetTransform(), auraRadius);
    Bus::Subscribe<OnAfterActiveSkill>(this, [this](const OnAfterActiveSkill& message) {
      if (IsWearer(message.agent)) bonus.SwitchOnFor(GetValue("duration"), *this);
    });
    return {};
  }

  void ReInitialize() override {
    bonus.StopCountdown();
    bonus.SwitchOff();
  }

  float auraRadius = 1;
  FIELDS(RunePassive8, auraRadius)

  SwitchedBonus bonus;
};
REGISTER_COMPONENT(RunePassive8)

/// The skill is stronger from a level on.
class RunePassive9 : public BaseRunePassive {
  Task<> OnApplyPassive() override {
    bonus.Bind(AddBonus(AttributeType::DamageSkillIncreasePercent), GetValue("damage_bonus"));
    FollowLevel([this](int level) {
      if (level + 1 >= GetWhole("level")) bonus.SwitchOn();
    });
    return {};
  }

  SwitchedBonus bonus;
};
REGISTER_COMPONENT(RunePassive9)
