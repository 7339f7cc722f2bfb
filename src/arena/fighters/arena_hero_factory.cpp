#include "arena/fighters/arena_hero_factory.h"

#include "arena/fighters/hero_battle_data.h"
#include "combat/attributes/agent_attributes.h"
#include "combat/gear/passive_factory.h"
#include "combat/passives/passive_source_handler.h"
#include "config/core/config_utils.h"
#include "config/heroes/hero_upgrade_table.h"
#include "domain/items/item_state.h"
#include "domain/items/rune_state.h"
#include "platform/core/wait.h"

namespace {

const HeroBattleData& Read(const IAgentFactory::Data& data) { return dynamic_cast<const HeroBattleData&>(*data); }

}  // namespace

std::shared_ptr<IAgentAttributes> ArenaHeroFactory::InitAgent(Data data,
                                                              std::shared_ptr<const AttributePreset> preset) {
  if (!data) return nullptr;
  auto attributes = std::make_shared<DefaultAgentAttributes>(std::move(preset));
  attributes->Initialize();
  GetHeroAttribute(Read(data).Models, *attributes);
  return attributes;
}

IAgentAttributes& ArenaHeroFactory::GetHeroAttribute(const UserModels& userModels,
                                                     IAgentAttributes& heroAttributes) const {
  const HeroUpgradeConfig& table = *ConfigUtils::GetDatabase<HeroUpgradeConfig>();
  const UserHeroModels& hero = userModels.Hero;
  heroAttributes.OverrideBase(AttributeType::Attack, table.GetBaseAttack(hero.HeroId, hero.HeroStar, hero.HeroLevel));
  heroAttributes.OverrideBase(AttributeType::HealthMax,
                              table.GetBaseMaxHealth(hero.HeroId, hero.HeroStar, hero.HeroLevel));
  return heroAttributes;
}

Task<> ArenaHeroFactory::InitEquipmentPassive(Data data, Ref<IPassiveSourceHandler> passiveSource) { return {}; }
Task<> ArenaHeroFactory::InitRunePassive(Data data, Ref<IPassiveSourceHandler> passiveSource) { return {}; }
