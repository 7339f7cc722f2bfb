/*
 * Turns a configured drop into an item, and answers two questions around an opening: which
 * scripted item is due, and which heroes can now be unlocked. The kind of drop decides the source,
 * which is the drop's own reward, a random hero, a random rune or the cached equipment pools. The
 * count of scripted openings changes in the player's record, but nothing is granted or saved here.
 */
#include "meta/gacha/gacha_draws.h"

#include "config/core/config_utils.h"
#include "config/heroes/hero_collection.h"
#include "config/setup/game_setup.h"
#include "config/summons/summon_table.h"
#include "domain/items/rune_state.h"
#include "domain/player/player_data.h"
#include "domain/records/currency_record.h"
#include "domain/records/gacha_record.h"
#include "domain/records/hero_record.h"
#include "domain/rewards/reward_draws.h"
#include "meta/gacha/equipment_can_gacha.h"
#include "meta/gacha/rate_tables.h"

namespace {

const HeroCollectionItem& HeroRow(int id) { return ConfigUtils::GetDatabase<HeroCollection>()->heroes.at(id); }

// Works on a copy, so the active list in the setup stays whole. Except on the hero banner, heroes
// of tier S and above are taken out before the pick.
int DrawHero(GachaBoxType gachaBoxType) {
  std::vector<int> heroes = GameSetup::Instance()->ListHeroActive;
  if (gachaBoxType != GachaBoxType::HeroBanner) {
    std::erase_if(heroes, [](int id) { return HeroRow(id).tier >= ItemTier::S; });
  }
  return Random::Pick(heroes);
}

}  // namespace

ItemPtr Utils::GetRandomGacha(const GachaTypeConfig& typeConfig, GachaBoxType gachaBoxType, int season) {
  const auto inDrawnAmount = [&](ItemPtr item) {
    item->Quantity = typeConfig.RandomQuantity();
    return item;
  };
  switch (typeConfig.gachaType) {
    case GachaType::Item:
      return inDrawnAmount(typeConfig.reward.GetBaseItem()->Clone());
    case GachaType::HeroShard:
      return inDrawnAmount(MakeItem(ItemType::HeroShard, 0, DrawHero(gachaBoxType)));
    case GachaType::Rune:
      return inDrawnAmount(GetRandomRune(gachaBoxType));
    case GachaType::Weapon:
    case GachaType::Armor:
    case GachaType::Glove:
    case GachaType::Earrings:
    case GachaType::Orb:
    case GachaType::Shoe:
      // Equipment skips inDrawnAmount, which would dereference the null that a summon without a
      // pool gives.
      return equipmentGachaCache().GetRandomEquipment(season, gachaBoxType, true);
  }
  return nullptr;
}

ItemPtr Utils::GetScenarioItemGacha(int poolId) {
  // The count rises before the lookup, so a pool at 4 asks for opening 5. It rises also when
  // nothing is scripted.
  const int opening = ++PlayerData::Manager().GachaRoammingData->GetScenario(poolId).openTime;
  const ItemPtr scripted = ConfigUtils::GetDatabase<GachaScriptableObject>()->GetItemScenarioGacha(poolId, opening);
  return scripted ? scripted->Clone() : nullptr;
}

// Compares the player's whole balance with the price, not the item's own quantity, so the items
// have to be granted before this is called.
std::vector<int> Utils::GetHeroUnlock(const ItemList& items) {
  PlayerData& player = PlayerData::Manager();
  std::vector<int> heroes;
  for (const ItemPtr& item : items) {
    if (item->ItemType != ItemType::HeroShard) continue;
    const HeroCollectionItem* hero = ConfigUtils::GetDatabase<HeroCollection>()->GetHero(item->DbKey);
    if (!hero || player.HeroRoammingData->GetHeroUserData(hero->id).IsUnlock) continue;
    // Several openings can give shards of the same hero, who is listed once.
    if (std::ranges::count(heroes, hero->id) > 0) continue;
    if (player.CurrencyRoammingData->GetQuantityCurrency(*item) >= hero->shardUnlock) heroes.push_back(hero->id);
  }
  return heroes;
}

void GachaDraws::ClearDrawableEquipment() { Utils::equipmentGachaCache().Clean(); }

void GachaDraws::ClearRateTables() { Utils::_rateData() = {}; }
