#pragma once

#include <memory>
#include <optional>

#include "combat/boons/ability.h"
#include "combat/vitals/damage.h"
#include "config/sound/sound_list.h"
#include "foundation/datalab/data_entity.h"
#include "platform/core/event.h"
#include "platform/core/task.h"

/// What a hero spends a full bar of rage on. Each hero works on a copy of the entity. See docs/skills.md.
class ActiveSkill : public DataEntity {
 public:
  /// Once, when the hero starts.
  virtual Task<> Initialized(Ref<IAgent> originator, CancelToken cancellation) { return {}; }
  /// At every room, the first included.
  virtual void NextRoom() {}
  /// The hero counts as casting until this and `Deactivate` have ended.
  virtual Task<> Activate(Ref<IAgent> originator, Ref<IAgent> recipient, CancelToken cancellation) = 0;
  virtual Task<> Deactivate(Ref<IAgent> originator, CancelToken cancellation) { return {}; }
  /// The slot of the record that it keeps on the hero.
  virtual AbilityEnum GetAbilityEnum() const { return AbilityEnum::None; }
  /// Ends whatever still lasts, between the rounds of a fight.
  virtual void ResetStateSkill(const Ref<IAgent>& originator) {}

  std::shared_ptr<ActiveSkill> Clone() const { return ShallowClone(*this); }
  /// In percent, for each of the hero's levels.
  static float GetBonusDamageMastery(const Ref<IAgent>& originator);

  /// It strikes through the hero's skill hit box, which is on while it runs.
  bool IsSkillMelee = false;
  float bonusDamage = 0;  // percent
  std::optional<ZQAudioLibrarySounds> castSound;
  FIELDS(ActiveSkill, IsSkillMelee, bonusDamage, castSound)

  /// Raised by a skill that gives up, which earns the rage back.
  Event<> OnCancelSkill;

 protected:
  // What the mastery and the passive skill add to `bonusDamage`.
  static float LevelBonus(const Ref<IAgent>& originator);
  static float PassiveBonus(const Ref<IAgent>& originator);
  /// The skill's hit, as yet without a target.
  Damage SkillDamage(const Ref<IAgent>& originator) const;

  /// The agent's record of that class, which `fill` sets up if it is new.
  template <class Record>
  static Record& RecordOf(const Ref<IAgent>& agent, const auto& fill) {
    if (const auto known = FindAbility<Record>(agent)) return *known;
    const auto record = std::make_shared<Record>();
    fill(*record);
    agent->Abilities()->AddAbility(Record::kSlot, record);
    return *record;
  }
};
