/*
 * Builds the summons, finds them by type and id, and checks them for wishlist rewards. The
 * handlers point into the gacha record, so Init has to run again once another record is loaded.
 * The list and the lookup share the same handlers, with any bonus already in front of them.
 */
#include "meta/gacha/gacha_handler_factory.h"

#include "config/core/config_utils.h"
#include "config/summons/summon_table.h"
#include "domain/player/player_data.h"
#include "domain/records/gacha_record.h"
#include "meta/gacha/equipment_summons.h"
#include "meta/gacha/hero_summons.h"
#include "meta/gacha/relic_summons.h"

// The bonus is stored before the first AddGacha, which applies it; a summon added later gets it
// too.
void GachaHandlerFactory::Init(std::function<HandlerPtr(HandlerPtr)> addBonus) {
  this->addBonus = std::move(addBonus);
  handlers.clear();
  m_Lookup.clear();
  AddGacha(std::make_shared<EquipmentSilverBoxGacha>());
  AddGacha(std::make_shared<EquipmentNormalBoxGacha>());
  AddGacha(std::make_shared<EquipmentBannerBoxGacha>());
  for (int set = 0; set < kEventBannerSets; ++set) AddGacha(std::make_shared<EquipmentBannerEventBoxGacha>(set));
  AddGacha(std::make_shared<HeroNormalBoxGacha>());
  AddGacha(std::make_shared<HeroBannerBoxGacha>());
  AddGacha(std::make_shared<RuneBoxGacha>());
  AddGacha(std::make_shared<ArtifactBoxGacha>());
}

void GachaHandlerFactory::AddGacha(HandlerPtr gacha) {
  if (addBonus) gacha = addBonus(std::move(gacha));
  // The first handler of a type and id stays in the lookup. A second one would still join the
  // list, and so be checked for wishlist rewards.
  m_Lookup.try_emplace({gacha->GachaBoxType(), gacha->GachaId()}, gacha);
  handlers.push_back(std::move(gacha));
}

GachaHandlerFactory::HandlerPtr GachaHandlerFactory::GetGacha(GachaBoxType type, int id) const {
  const auto found = m_Lookup.find({type, id});
  return found == m_Lookup.end() ? nullptr : found->second;
}

bool GachaHandlerFactory::CanShowNotiWishlist() const {
  const auto table = ConfigUtils::GetDatabase<GachaScriptableObject>();
  // The sets of the event banners take turns, and one that is away cannot be reached.
  const auto isAway = [](const IGachaHandler& summon) {
    // A set counts as reachable if its id is among the seasons in LastSeason. Other summons are
    // never away.
    const auto& shown = PlayerData::Manager().GachaRoammingData->LastSeason;
    return summon.GachaBoxType() == GachaBoxType::EquipmentEventBanner &&
           std::ranges::count(shown, summon.GachaId(), &IndexGachaLastSeason::seasonId) == 0;
  };
  // A summon without a wishlist is passed over before its progress is read.
  return std::ranges::any_of(handlers, [&](const HandlerPtr& handler) {
    const GachaWishlistConfig* wishlist = table->GetWishlist(handler->GachaBoxType(), handler->GachaId());
    return wishlist && handler->RollUser().CanClaimWishlist(wishlist->milestone) && !isAway(*handler);
  });
}
