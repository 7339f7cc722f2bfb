/*
 * Fills the backdrop and the reveal for one hero, then holds the close button back until the show
 * is over. SetData hands the rarity to UIBackground and ShowRarity, waits for the entrance and a
 * further delay, and only then sets the flag that the close handler reads.
 */
#include "meta/heroes/ui_unlock_hero_gacha.h"

#include <algorithm>

#include "config/core/localize_utils.h"
#include "config/heroes/hero_collection.h"
#include "config/sound/sound_fx_wrapper.h"
#include "platform/core/wait.h"
#include "platform/ui/button.h"
#include "platform/ui/image.h"
#include "platform/ui/label.h"
#include "ui/framework/icons/sprites.h"
#include "ui/framework/widgets/show.h"

void UIBackground::SetData(ItemRarity rarity) {
  const auto pick = [rarity](const auto& list) {
    // With three entries, a rarity of value 5 takes index 2. An empty list would wrap size() - 1
    // round to a huge number, so both callers test for that first.
    return list.at(std::min(static_cast<size_t>(rarity), list.size() - 1));
  };
  if (!color.empty()) backgroundImg->color = pick(color);
  if (!spriteLoop.empty()) backgroundLoopImg->sprite = pick(spriteLoop);
  Utils::ShowSprite(backgroundDecorImg, Utils::GetSpriteAtlasHeroBackgroungDecorGacha(rarity)).Forget();
}

void UIUnlockHeroGacha::OnCreate() {
  buttonClose->onClick.Subscribe(this, [this] {
    // Runs a copy, since the callback may replace _onClose or destroy this component while it is
    // still running.
    const std::function<void()> close = _canClick ? _onClose : nullptr;
    if (close) close();
  });
}

Task<> UIUnlockHeroGacha::SetData(HeroCollectionItem config, std::function<void()> onClose) {
  SoundFXWrapper::PlaySFXUnlockHeroBGM();
  _onClose = std::move(onClose);
  _canClick = false;
  textName->SetText(config.localizedName.Text());
  textDesc->SetText(LocalizeUtils::GetLocalizeHero("hero_name_desc_" + std::to_string(config.id)));
  Background->SetData(config.rarity);
  Utils::ShowSprite(iconElement, Utils::GetSpriteAtlasHeroElement(config.heroElementalType)).Forget();
  ShowFirstParts(stars, config.startingStar);
  ShowRarity(config.rarity);
  co_await PlayHeroEntrance(SkeletonHero, config.id, entrance);
  // Tied to the component's life, so that the wait does not outlast it.
  co_await Delay(timeDelay, DestroyToken());
  _canClick = true;
}

void UIUnlockHeroGacha::ShowRarity(ItemRarity rarity) {
  const bool isSuper = rarity == ItemRarity::Rare;
  ShowParts(goNormal, !isSuper);
  ShowParts(goSupper, isSuper);
  ShowPart(raritySuper, isSuper);
  ShowPart(rarityNormal, !isSuper);
  Utils::ShowSprite(isSuper ? raritySuper : rarityNormal, Utils::GetSpriteAtlasGacha(EnumName(rarity))).Forget();
}

REGISTER_COMPONENT(UIBackground)
REGISTER_COMPONENT(UIUnlockHeroGacha)
