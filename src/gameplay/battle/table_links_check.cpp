// The tables name boons, skills, templates and pictures that belong to higher layers, so their own rules cannot see
// whether those exist. Steps run in the order of their names, and by now "ConfigTables" has filled the registry.

#include <fmt/format.h>

#include <set>

#include "combat/boons/boon.h"
#include "combat/skills/active_skill.h"
#include "config/core/config_utils.h"
#include "config/equipment/base_equipment.h"
#include "config/equipment/passive_preset_table.h"
#include "config/heroes/hero_collection.h"
#include "config/heroes/skill_rage_table.h"
#include "config/map_modifiers/map_modifier_table.h"
#include "config/modes/arena_table.h"
#include "config/modes/survival_tables.h"
#include "config/modes/tower_table.h"
#include "config/quests/quest_types.h"
#include "config/shop/shop_table.h"
#include "config/stage_events/stage_event_table.h"
#include "config/tables/actor_information_table.h"
#include "config/tables/game_config_table.h"
#include "config/tables/random_item_table.h"
#include "foundation/datalab/data_lab.h"
#include "foundation/datalab/hero_skeleton_keys.h"
#include "platform/assets/asset_check.h"
#include "platform/assets/assets.h"
#include "platform/draw/sprite.h"

namespace {

using ConfigUtils::GetDatabase;

/// What one row, or one list, refers to.
struct Links {
  // Takes the full asset key; the callers add whatever prefix the game itself uses.
  void Template(const std::string& key) const { Require(Assets::Exists(key), "template", key); }
  // The name includes its folder, such as "Item/" or "Hero/".
  void Picture(const std::string& name) const { Require(static_cast<bool>(Sprite::Find(name)), "sprite", name); }
  void Skill(int key) const { Require(DataLab::Get<ActiveSkill>(key) != nullptr, "skill", std::to_string(key)); }
  void Boons(const std::vector<int>& keys) const {
    for (const int key : keys) Require(DataLab::Get<Boon>(key) != nullptr, "boon", std::to_string(key));
  }
  // With the owner "hero 3", a missing skill 12 reads: hero 3 names the missing skill "12".
  void Require(bool exists, std::string_view kind, std::string_view name) const {
    if (!exists) check.Fail(fmt::format("{} names the missing {} \"{}\"", owner, kind, name));
  }

  // Callers fill these two by position, so their order matters. The reference is only borrowed for
  // the length of a step.
  AssetCheck& check;
  std::string owner;
};

void CheckHeroes(AssetCheck& check) {
  for (const HeroCollectionItem& hero : GetDatabase<HeroCollection>()->heroes) {
    const Links links{check, fmt::format("hero {}", hero.id)};
    // The skill is not in the hero's own row but is found by his id in the rage table.
    links.Skill(GetDatabase<SkillRageConfig>()->GetSkillId(hero.id));
    for (const std::string& icon : {hero.icon, hero.iconSkill, hero.iconSkillPassive}) {
      // An empty name means that the hero has no such icon. Without this test the bare folder
      // "Hero/" would be looked up and reported.
      if (!icon.empty()) links.Picture("Hero/" + icon);
    }
  }
}

void CheckItems(AssetCheck& check) {
  for (const auto& item : DataLab::GetAll<BaseEquipment>()) {
    const Links links{check, fmt::format("equipment {}", item->DbKey())};
    links.Picture("Item/" + item->iconUi);
    // Equipment that is no weapon needs only its picture. Going on would ask for templates such as
    // "Hero_None".
    if (item->weaponType == WeaponType::None) continue;
    // Who carries it: the player, his rune's shadow, his figure in the menus, and he in a duel.
    const std::string weapon = EnumName(item->weaponType);
    // Each weapon type needs all three: one named "Bow" would ask for "Hero_Bow", "Visual_Bow" and
    // "Behavior_Arena_Bow". The enum's name is part of the key, so renaming a value means renaming
    // the templates.
    for (const char* wielder : {"Hero_", "Visual_", "Behavior_Arena_"}) links.Template(wielder + weapon);
    // Only the mapping from weapon to figure is checked here, not the asset that it leads to.
    const auto figure = HeroSkeletonDataAssetKey::GetSplashArtHeroSkeletonChibi(weapon);
    links.Require(figure.has_value(), "figure", weapon);
  }
  // These lists show a picture of their own, from the same folder as the equipment.
  for (const RandomItemConfig& list : GetDatabase<RandomItemScriptableObject>()->randomItem) {
    Links{check, fmt::format("random item {}", list.randomId)}.Picture("Item/" + list.icon);
  }
}

void CheckOffers(AssetCheck& check) {
  for (const BundleConfigItem& offer : GetDatabase<ShopScriptableObject>()->bundle) {
    // Both icons are required: an empty name is not skipped here, as it is for heroes.
    for (const std::string& icon : {offer.icon, offer.iconBundleNameMenu}) {
      Links{check, "the offer " + offer.productId}.Picture("MainMenu/" + icon);
    }
  }
}

void CheckPassives(AssetCheck& check) {
  const auto presets = GetDatabase<PassivePresetScriptableObject>();
  // Pointers let one loop serve both lists without copying them. `presets` has to stay in scope
  // while they are used.
  for (const auto* list : {&presets->passivePreset, &presets->runePreset}) {
    for (const PassivePreset& preset : *list) {
      Links{check, fmt::format("passive {}", preset.id)}.Template(preset.prefab_path);
    }
  }
  for (const MapBuffModConfig& mod : GetDatabase<MapModifierScriptableObject>()->ModBuff) {
    // The path comes from the row's own method, so the check follows whatever rule that method
    // applies.
    Links{check, "map modifier " + mod.id}.Template(mod.GetPrefabPath());
  }
}

void CheckStageEvents(AssetCheck& check) {
  const auto events = GetDatabase<GameEventStageScriptableObject>();
  // One owner serves the whole table, so a failure names the missing thing but not the row that
  // refers to it.
  const Links links{check, "a stage event"};
  for (const GameEventStageConfig& event : events->EventConfigs) {
    // An event of type `None` has nothing to load, so its path is not looked up.
    if (event.eventType != EEventInGame::None) links.Template(event.path);
  }
  for (const DevilGameEventRuntimeConfig& devil : events->DevilEventConfig) links.Boons(devil.boonIds);
  for (const ValkyrieBoonConfig& blessing : events->ValkyrieBoon) {
    links.Template(blessing.path);
    // The picture is derived from the blessing's name: "Might" would need "Boon/Event_Might".
    // Renaming a blessing therefore means renaming its sprite.
    links.Picture("Boon/Event_" + blessing.name);
  }
  for (const BuffHuntGameEventRuntimeConfig& wheel : events->BuffHuntConfig) {
    for (const BuffBountyHuntLuckyWheelItem& slice : wheel.Config) links.Picture("Item/" + slice.icon);
  }
}

void CheckBoonLists(AssetCheck& check) {
  for (const GameModeBoonConfig& row : GetDatabase<GameConfigScriptableObject>()->gameModeBoon) {
    Links{check, fmt::format("the mode {}", row.gameMode)}.Boons(row.boonIds);
  }
  for (const BanBoon& ban : GetDatabase<SurvivalCampaignScriptableObject>()->BannedBoon) {
    // Each row bans a single boon, which is wrapped in a list of one to go through the same check.
    Links{check, "the survival room"}.Boons({ban.boonId});
  }
  Links{check, "the arena"}.Boons(GetDatabase<ArenaPvPConfig>()->excludedBoons);
}

/// The bosses who are introduced, and the enemies whom the tower shows before a climb.
void CheckEnemyFigures(AssetCheck& check) {
  // Generic because actors have numeric ids while the tower's pools hold text. Actor 12 gives
  // "UISkeletonEnemy12", and so does the text "12".
  const auto figureOf = [](const auto& enemy) { return fmt::format("UISkeletonEnemy{}", enemy); };
  // The popup's lists of colours and backgrounds are in its prefab, not in a table, so the prefab
  // is read as JSON to learn their sizes.
  const Json& introduction = Assets::LoadJson("ActorIntro/PopupActorIntro_Boss.prefab")["UIActorBossTimeline"];
  for (const ActorInformationData& actor : GetDatabase<ActorInformationScriptableObject>()->actorInformation) {
    const Links links{check, fmt::format("the introduction of {}", actor.actorId)};
    links.Template(figureOf(actor.actorId));
    for (const char* list : {"colorBackgrounds", "backgrounds", "backgrounds_mainSlide"}) {
      // The colour is an index into each of the three lists. With four entries, 3 passes and 4
      // fails. A negative id also fails, because the cast turns it into a huge number.
      links.Require(static_cast<size_t>(actor.colorId) < introduction[list].Size(), list,
                    std::to_string(actor.colorId));
    }
  }
  const auto tower = GetDatabase<TowerScriptableObject>();
  // A set, since the same enemy may stand in several pools and worlds; each is checked once, and
  // in a fixed order.
  std::set<std::string> shown;
  for (const EnemyShowConfig& world : tower->EnemyShowConfigs) {
    for (const std::string& pool : world.enemyPoolIds) {
      const std::vector<std::string>& enemies = tower->GetEnemyPool(pool).enemies;
      shown.insert(enemies.begin(), enemies.end());
    }
  }
  for (const std::string& enemy : shown) Links{check, "the tower"}.Template(figureOf(enemy));
}

void CheckQuestTypes(AssetCheck& check) {
  // Runs over the enum itself, so a new quest type needs a picture of its name under "Quest/" as
  // soon as it is added.
  for (const QuestType type : EnumValues<QuestType>()) {
    Links{check, fmt::format("the quest type {}", type)}.Picture(fmt::format("Quest/{}", type));
  }
}

}  // namespace

ASSET_CHECK(TableLinks) {
  // A check runs only if it is listed here, and the list needs all of them to share one signature.
  for (const auto step : {CheckHeroes, CheckItems, CheckOffers, CheckPassives, CheckStageEvents, CheckBoonLists,
                          CheckEnemyFigures, CheckQuestTypes}) {
    // Each step gets a `Try` of its own, instead of one around the whole loop.
    check.Try([&] { step(check); });
  }
}
