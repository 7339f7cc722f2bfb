#pragma once

#include <memory>

#include "combat/attributes/agent_attributes.h"
#include "config/heroes/hero_upgrade_table.h"

class ActiveSkillManager;
class IHeroPassive;
struct CampaignData;
struct Damage;

/// The passive that the selected hero's skill tree unlocks. It raises his defence or feeds his rage, and the kinds that
/// feed rage also strengthen his active skill.
class HeroPassiveSkill : public Component {
 public:
  static ModifierPresetPtr CreateAttributeModifierPreset(AttributeType attributeType, float value,
                                                         MathOperation operation, TimeOperation permanence,
                                                         float seconds, int maxStacks);

  /// Once the hero is loaded. A later call only reads the passive and its level again.
  void SetData(Ref<AgentVitals> characterVitals, Ref<AgentAttributes> attributes);
  void NextRoom(const CampaignData& campaignData);
  /// What it adds to the active skill, in percent.
  float GetBonusSkillActive() const;
  HeroSkillPassiveType Passive() const { return _config.heroSkillPassiveType; }
  /// Null for the kinds that `ApplyPassive` serves.
  std::shared_ptr<IHeroPassive> GetPassive(HeroSkillPassiveType type);
  void ApplyPassive(HeroSkillPassiveType type);

  void OnBind() override;
  void OnDestroy() override;

  Ref<ActiveSkillManager> activeSkillManager;
  FIELDS(HeroPassiveSkill, activeSkillManager)

 private:
  static constexpr int kLocked = -1;

  bool Has(HeroSkillPassiveType type) const { return _level >= 0 && Passive() == type; }
  void RenewDefense(ModifierPresetPtr& preset, TimeOperation permanence, float seconds, bool attach);
  void HandleHeroRageChanged();
  void HandleDamage(const Damage& damage);

  Ref<AgentVitals> _vitals;
  Ref<AgentAttributes> _attributes;
  HeroPassiveItem _config;
  int _level = kLocked;
  ModifierPresetPtr _increamentDeferenceLowRage;
  ModifierPresetPtr _incrementDeferenceInTime;
  bool _isInit = false;
  int _heroId = 0;
  std::shared_ptr<IHeroPassive> _passive;
};
