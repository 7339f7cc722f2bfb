#pragma once

#include <functional>
#include <string>
#include <vector>

#include "combat/attributes/attribute_modifier.h"
#include "combat/passives/passive.h"
#include "config/equipment/passive_preset_table.h"
#include "platform/core/event.h"
#include "platform/data/fields.h"
#include "platform/scene/transform.h"

class IAgent;
struct RarityAffixPreset;

/// A stat that a passive always raises, by one of its named values.
struct PassiveStat {
  AttributeType attribute{};
  std::string value;
  bool isWhole = false;  // the fraction is dropped
  FIELDS(PassiveStat, attribute, value, isWhole)
};

/// What the passives of gear and of runes share: the values of the affix's rarity, and the order of the hooks. Removal
/// takes back every `AddBonus` and everything in `hooks`; subscriptions to the bus end with the object.
class AffixPassive : public Component, public virtual IPassive {
 public:
  int ID() const { return passiveCf->id; }
  /// 0 for a name that the rarity lacks.
  float GetValue(std::string_view valueName) const { return passivePreset.GetValue(valueName); }

  Task<> Initialize(Ref<CharacterActor> actor) override;
  void OnRemoved() override;
  Ref<Transform> PassiveTransform() const override { return GetTransform(); }

 protected:
  /// The values are known, and the wearer not yet.
  virtual void OnLoadSuccess() {}
  /// Finds the wearer's parts.
  virtual void OnInitialize() {}
  /// Hooks into the battle.
  virtual Task<> OnApplyPassive() { return {}; }

  void LoadAffix(const RarityAffixPreset& preset);
  int GetWhole(std::string_view valueName) const { return static_cast<int>(GetValue(valueName)); }
  /// Attaches a flat bonus to one of the wearer's stats.
  ModifierPtr AddBonus(AttributeType attribute, float value = 0);
  /// Tells the wearer's level at each level-up, and once soon after the start, when a resumed run has its level back.
  void FollowLevel(std::function<void(int level)> onLevel);
  bool IsWearer(const Ref<IAgent>& agent) const;
  bool IsOwnWeaponHit(const Damage& hit) const;
  /// Has the wearer hit the target for `percent` of its attack, in this passive's name.
  void Strike(const Ref<IAgent>& target, float percent) const;

  const PassivePreset* passiveCf = nullptr;
  PassiveRarityConfig passivePreset;
  Subscriptions hooks;

 private:
  std::vector<PassiveStat> stats;
  FIELDS(AffixPassive, stats)
};
