/*
 * Works out which passive the hero's skill tree has unlocked and at what level, then puts it to
 * work. SetData must come first: it fills the config and level that the other methods read, and
 * subscribes to rage and damage messages. Two kinds become objects that listen by themselves; the
 * others go through ApplyPassive, set off by a new room, a change of rage or a hit. Has guards
 * those triggers, so a locked passive does nothing.
 */
#include "combat/skills/hero_passive_skill.h"

#include "combat/actors/hero.h"
#include "combat/skills/active_skill_abilities.h"
#include "combat/skills/active_skill_manager.h"
#include "combat/skills/rage_passives.h"
#include "combat/vitals/agent_vitals.h"
#include "config/attributes/preset_factories.h"
#include "config/campaign/room_records.h"
#include "config/core/config_utils.h"
#include "domain/player/player_data.h"
#include "domain/records/hero_record.h"
#include "domain/records/user_models.h"
#include "platform/core/bus.h"

REGISTER_COMPONENT(HeroPassiveSkill)

namespace {

using Kind = HeroSkillPassiveType;

/// His skill keeps hits on him from earning rage.
constexpr int kBloodRageHero = 5;

/// Who he is, and how far his skill tree has grown.
UserHeroModels GrowthOf(const Ref<ActiveSkillManager>& skills) {
  // The hero's own record comes first. The player's selected hero serves only when the manager,
  // the hero or the record is missing.
  if (skills && skills->hero) {
    if (const auto& record = skills->hero->GetHeroDataConfiguration().Record) return record->Hero;
  }
  HeroRoammingData& heroes = *PlayerData::Manager().HeroRoammingData;
  const int selected = heroes.HeroSelected;
  return {.HeroId = selected, .SkillTree = heroes.GetHeroUserData(selected).SkillTree};
}

}  // namespace

ModifierPresetPtr HeroPassiveSkill::CreateAttributeModifierPreset(AttributeType attributeType, float value,
                                                                  MathOperation operation, TimeOperation permanence,
                                                                  float seconds, int maxStacks) {
  const auto preset = Utils::CreateAttributeModifierPreset(attributeType, value, operation, permanence, maxStacks);
  preset->seconds = seconds;
  return preset;
}

void HeroPassiveSkill::OnBind() {
  // A manager that is already assigned is kept.
  if (!activeSkillManager) activeSkillManager = GetComponent<ActiveSkillManager>();
}

void HeroPassiveSkill::OnDestroy() {
  // Ends the passive's subscriptions together with this component.
  if (_passive) _passive->Revoke();
}

void HeroPassiveSkill::SetData(Ref<AgentVitals> characterVitals, Ref<AgentAttributes> attributes) {
  _vitals = std::move(characterVitals);
  _attributes = std::move(attributes);
  const UserHeroModels growth = GrowthOf(activeSkillManager);
  _heroId = growth.HeroId;
  const HeroUpgradeConfig& table = *ConfigUtils::GetDatabase<HeroUpgradeConfig>();
  const HeroPassiveItem* item = table.GetHeroPassiveItem(_heroId);
  const HeroStarConfig* tree = table.GetHeroStarConfig(_heroId);
  const int nodes = growth.SkillTree;
  // Copied, with an empty item as fallback, so Passive() can be asked even when the table has no
  // entry for the hero.
  _config = item ? *item : HeroPassiveItem();
  // Locked if the hero has no passive, no tree or no node yet. The level is an index into
  // _config.level, so 0 is already an unlocked passive.
  _level = item && tree && nodes >= 1 ? tree->GetCurrentLevelPassive(nodes) : kLocked;

  // What follows runs once per component; a second pass would subscribe the handlers twice and
  // answer each message twice.
  if (std::exchange(_isInit, true)) return;
  Bus::Subscribe<HeroRageChanged>(this, &HeroPassiveSkill::HandleHeroRageChanged);
  Bus::Subscribe<Damage>(this, &HeroPassiveSkill::HandleDamage);
  if (_level >= 0) _passive = GetPassive(Passive());
  if (_passive) _passive->Apply();
}

float HeroPassiveSkill::GetBonusSkillActive() const {
  // Has also demands an unlocked level, so the lookup below never sees -1. With levels 5, 10, 15
  // and _level 1, a kind that feeds rage gives 10 and a defence kind gives 0.
  const bool feedsRage = Has(Kind::RegenRageStartRoom) || Has(Kind::RegenRageTakeDamage) ||
                         Has(Kind::IncreamentRageDealDamage) || Has(Kind::RegenRageWhenKillEnemy);
  return feedsRage ? _config.level.at(_level) : 0;
}

std::shared_ptr<IHeroPassive> HeroPassiveSkill::GetPassive(HeroSkillPassiveType type) {
  if (type == Kind::RegenRageWhenKillEnemy) return std::make_shared<RegenRageWhenKillEnemy>(activeSkillManager);
  if (type == Kind::IncreamentRageDealDamage) return std::make_shared<IncreaseRageDealDamage>(this, _config);
  return nullptr;
}

void HeroPassiveSkill::ApplyPassive(HeroSkillPassiveType type) {
  switch (type) {
    case Kind::IncrementDeferenceInTime:
      // Here value_y is a time in seconds; for the two rage kinds below it is a percentage of the
      // bar.
      return RenewDefense(_incrementDeferenceInTime, TimeOperation::Temporary, _config.value_y, true);
    case Kind::IncreamentDeferenceLowRage:
      return RenewDefense(_increamentDeferenceLowRage, TimeOperation::SemiPermanent, -1,
                          !activeSkillManager->IsFullRage());
    case Kind::RegenRageStartRoom:
    case Kind::RegenRageTakeDamage:
      return activeSkillManager->BuffRagePercent(_config.value_y, this);
    default:
      return;
  }
}

void HeroPassiveSkill::RenewDefense(ModifierPresetPtr& preset, TimeOperation permanence, float seconds, bool attach) {
  // The preset is made once and then reused, because detaching needs the same one that was
  // attached. Taking it off first renews the bonus, where a plain second attach would put it on
  // twice.
  if (preset) {
    _attributes->DetachModifier(preset);
  } else {
    preset = CreateAttributeModifierPreset(AttributeType::DefensePercent, _config.level.at(_level), MathOperation::Add,
                                           permanence, seconds, -1);
    // A stat that the hero has never had could not be detached from.
    _attributes->GetAttributeRuntime(AttributeType::DefensePercent);
  }
  if (attach) _attributes->AttachModifier(preset, true);
}

void HeroPassiveSkill::NextRoom(const CampaignData& campaignData) {
  // Rooms of these two types neither renew the timed defence nor give the starting rage.
  if (campaignData.roomType == RoomType::Angel || campaignData.roomType == RoomType::Start) return;
  if (Has(Kind::IncrementDeferenceInTime) || Has(Kind::RegenRageStartRoom)) ApplyPassive(Passive());
}

void HeroPassiveSkill::HandleHeroRageChanged() {
  // Called on every change, not just at the top of the bar, so that both reaching full rage and
  // dropping below it are noticed.
  if (Has(Kind::IncreamentDeferenceLowRage)) ApplyPassive(Passive());
}

void HeroPassiveSkill::HandleDamage(const Damage& damage) {
  // The hero is looked up afresh and must still be the one that SetData saw.
  if (!Has(Kind::RegenRageTakeDamage) || _heroId != GrowthOf(activeSkillManager).HeroId) return;
  if (damage.Value <= 0 || damage.SourceDamage.sourceType != SourceDamageType::Weapon) return;
  // The source is tested for null before its vitals are read. Damage that the hero deals himself
  // earns nothing.
  if (!damage.Source || _vitals->IsMySelf(damage.Source->Vitals()->LifeId())) return;
  const auto bloodRage = FindAbility<Hero5ActiveSkill>(damage.Target);
  // The record alone is not enough: it must be switched on, so hits count again once the skill has
  // ended.
  if (_heroId == kBloodRageHero && bloodRage && bloodRage->IsActivating) return;
  ApplyPassive(Passive());
}
