/*
 * Loads a hero with the player's weapon, then plays either an entrance that leads into the idle
 * loop or that loop at once.
 */
#include "meta/offers/hero_showcases.h"

#include "config/sound/sound_fx_wrapper.h"
#include "domain/items/item_state.h"
#include "domain/player/player_data.h"
#include "domain/records/inventory_record.h"
#include "ui/framework/figures/hero_figure.h"

REGISTER_COMPONENT(HeroSkeletonDecorator)
REGISTER_COMPONENT(HimeShowdownDecorator)

Task<> HeroSkeletonDecorator::Show(int hero, bool appears, CancelToken token) {
  const auto weapon = PlayerData::Manager().InventoryRoammingData->GetItem(EquipmentType::Weapon);
  // Voice and animation wait for the figure. If the component is disabled meanwhile, the token
  // ends the wait and neither starts.
  co_await m_Hero->SetData(hero, weapon).WithCancellation(token);
  if (!appears) {
    m_Hero->SetAnimation("idle", true);
    co_return;
  }
  SoundFXWrapper::PlaySFXHeroVoice(hero);
  // The loop is queued behind the entrance, which plays once.
  m_Hero->SetAnimation("appear", false).AddAnimation("idle", true);
}
