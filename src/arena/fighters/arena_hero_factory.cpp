/*
 * Turns a player's stored record into a hero's attributes and passives. `InitAgent` fills a new
 * attribute set from the preset, then adds the hero's build, the runes and the artifacts in that
 * order. The two passive methods read the same record separately and start what its equipment and
 * runes bring on the hero's handler. The factory keeps nothing of a fighter between calls, so one
 * instance can serve both heroes.
 */
#include "arena/fighters/arena_hero_factory.h"

#include "arena/fighters/hero_battle_data.h"
#include "combat/attributes/agent_attributes.h"
#include "combat/gear/passive_factory.h"
#include "combat/heroes/game_artifact_handler.h"
#include "combat/heroes/game_rune_handler.h"
#include "combat/heroes/hero_build.h"
#include "combat/heroes/mastery_bonus.h"
#include "combat/passives/passive_source_handler.h"
#include "domain/items/item_state.h"
#include "domain/items/rune_state.h"
#include "meta/equipment/equipment_extension.h"
#include "platform/core/log.h"

namespace {

// The data must not be null and must be a `HeroBattleData`; another kind makes the cast throw
// `std::bad_cast`. The reference is good only while the data lives.
const UserModels& Record(const IAgentFactory::Data& data) { return dynamic_cast<const HeroBattleData&>(*data).Models; }

// Makes new states at each call, one for each rune and in the same order. The attributes and the
// passives therefore do not share them.
GameRuneHandler::Runes RuneStates(const std::vector<UserItemModels>& runes) {
  GameRuneHandler::Runes states;
  for (const UserItemModels& rune : runes) {
    states.push_back(RuneState::CreateItem(rune.DbKey, rune.Rarity, rune.Promote));
  }
  return states;
}

std::vector<std::shared_ptr<ItemState>> ItemStates(const UserInventoryModels& inventory) {
  if (inventory.Equipments.empty()) return {};
  return EquipmentExtension::ToItemStates(inventory.Equipments);
}

}  // namespace

std::shared_ptr<IAgentAttributes> ArenaHeroFactory::InitAgent(Data data,
                                                              std::shared_ptr<const AttributePreset> preset) {
  if (!data) return nullptr;
  auto attributes = std::make_shared<DefaultAgentAttributes>(std::move(preset));
  // The set has to be initialized before the bonuses are added to it.
  attributes->Initialize();
  GetHeroAttribute(Record(data), *attributes);
  return attributes;
}

IAgentAttributes& ArenaHeroFactory::GetHeroAttribute(const UserModels& userModels, IAgentAttributes& heroAttributes) {
  const UserInventoryModels& inventory = userModels.Inventory;
  // An empty inventory only earns a warning. The hero still gets what his own level and the
  // masteries bring.
  if (inventory.Equipments.empty() && inventory.Runes.empty() && inventory.Materies.empty() &&
      inventory.Artifacts.empty()) {
    Log::Warning("This user {} has no inventory data, cannot get user attributes.", userModels.UserId);
  }
  // The promotions list just the hero who fights, so levels of the player's other heroes are not
  // passed on. The lambda refers to `userModels` without copying it, which holds because the build
  // does not outlive this call.
  HeroBuild build{.Hero = userModels.Hero,
                  .Promotions = {{userModels.Hero.HeroId, userModels.Hero.HeroLevel}},
                  .MasteryLevel = [&](MasteryType type) { return MasteryBonus::LevelIn(userModels, type); }};
  for (auto& item : ItemStates(inventory)) build.Equipment.push_back({item, item->level});
  build.AddTo(heroAttributes);
  ApplyRunes(heroAttributes, inventory.Runes);
  ApplyArtifacts(heroAttributes, inventory.Artifacts);
  return heroAttributes;
}

void ArenaHeroFactory::ApplyRunes(IAgentAttributes& heroAttributes, const std::vector<UserItemModels>& runes) {
  // The handler is needed only to write the attributes and ends with this method. The runes'
  // passives are started apart from it, by `InitRunePassive`.
  GameRuneHandler handler;
  handler.SetRuneRuntimes(RuneStates(runes));
  handler.InitAttribute(heroAttributes);
}

void ArenaHeroFactory::ApplyArtifacts(IAgentAttributes& heroAttributes, const std::vector<UserValueData>& artifacts) {
  GameArtifactHandler::InitAgent(heroAttributes, artifacts);
}

Task<> ArenaHeroFactory::InitEquipmentPassive(Data data, Ref<IPassiveSourceHandler> passiveSource) {
  // Returns the task itself, so the caller's await lasts until the passives have started.
  return PassiveFactory::CreatePassives(std::move(passiveSource), ItemStates(Record(data).Inventory), _resolver);
}

Task<> ArenaHeroFactory::InitRunePassive(Data data, Ref<IPassiveSourceHandler> passiveSource) {
  return PassiveFactory::CreatePassives(std::move(passiveSource), RuneStates(Record(data).Inventory.Runes), _resolver);
}
