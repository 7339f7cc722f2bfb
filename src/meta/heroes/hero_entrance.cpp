/*
 * Plays a hero's entrance in sequence: his figure with the equipment of slot 0, a pause, the
 * appearing animation followed by the looping idle, a second pause, then his voice.
 */
#include "meta/heroes/hero_entrance.h"

#include "config/sound/sound_fx_wrapper.h"
#include "domain/player/player_data.h"
#include "domain/records/inventory_record.h"
#include "platform/core/wait.h"

Task<> PlayHeroEntrance(Ref<UIListSkeletonHero> hero, int heroId, HeroEntrance entrance) {
  // Taken before the first wait, so both pauses end with the figure.
  const CancelToken token = hero->DestroyToken();
  co_await hero->SetData(heroId, PlayerData::Manager().InventoryRoammingData->GetEquipmentEquiped(0));
  co_await Delay(entrance.delayToShowAnimAppear, token);
  hero->SetAnimation(entrance.animationAppear, false).AddAnimation(entrance.animationIdle, true);
  co_await Delay(entrance.delayToPlayHeroSFX, token);
  SoundFXWrapper::PlaySFXHeroVoice(heroId);
}
