/*
 * Chooses which hero and weapon to draw for a player's profile: ShowHeroOf finds the worn weapon
 * with WornPiece, runs its key and the hero id through KnownEquipment and KnownHero, and passes
 * the results to the figure.
 */
#include "meta/leaderboards/profile_hero.h"

#include <algorithm>

#include "config/core/config_utils.h"
#include "config/equipment/base_equipment.h"
#include "config/heroes/hero_collection.h"
#include "domain/items/item_state.h"
#include "ui/framework/figures/hero_figure.h"
#include "ui/framework/utils/item_rules.h"

int KnownHero(int heroId) {
  return ConfigUtils::GetDatabase<HeroCollection>()->GetHero(heroId) ? heroId : UserModels::HeroDefault;
}

int KnownEquipment(int key, EquipmentType slot) {
  const bool isKnown =
      std::ranges::any_of(Utils::GetBaseEquipments(), [=](const auto& each) { return each->DbKey() == key; });
  return isKnown ? key : UserModels::EquipmentDefaut(slot);
}

const UserEquipmentModels* WornPiece(const UserModels& user, EquipmentType slot) {
  const auto& gear = user.Inventory.Equipments;
  // The first match wins, and the returned pointer leads into the user's own list, so it must not
  // outlive that.
  const auto piece = std::ranges::find(gear, slot, &UserEquipmentModels::EquipmentType);
  return piece == gear.end() ? nullptr : &*piece;
}

Task<> ShowHeroOf(Ref<UIListSkeletonHero> figure, const UserModels& user) {
  const UserEquipmentModels* weapon = WornPiece(user, EquipmentType::Weapon);
  // No weapon is looked up as -1, which gives the default weapon unless the table has such a key.
  const int key = KnownEquipment(weapon ? weapon->DbKey : -1, EquipmentType::Weapon);
  return figure->SetData(KnownHero(user.Hero.HeroId),
                         ItemState::CreateItem(key, weapon ? weapon->Rarity : ItemRarity::Common));
}
