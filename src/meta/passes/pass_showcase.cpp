/*
 * Shows the reward that a pass is advertised with, either as a hero with figure, element and
 * stars, or as a plain item with icon and title.
 */
#include "meta/passes/pass_showcase.h"

#include "config/core/config_utils.h"
#include "config/heroes/hero_collection.h"
#include "domain/player/player_data.h"
#include "domain/records/inventory_record.h"
#include "platform/ui/image.h"
#include "platform/ui/label.h"
#include "ui/framework/figures/hero_figure.h"
#include "ui/framework/icons/item_icons.h"
#include "ui/framework/icons/sprites.h"
#include "ui/framework/utils/text_utils.h"
#include "ui/framework/widgets/show.h"

REGISTER_COMPONENT(UIPassShowcase)

void UIPassShowcase::SetData(const ItemPtr& reward) {
  // A shard whose hero is not found gives null too, and is then shown as an item.
  const HeroCollectionItem* hero = reward->ItemType == ItemType::HeroShard
                                       ? ConfigUtils::GetDatabase<HeroCollection>()->GetHero(reward->DbKey)
                                       : nullptr;
  // Both halves are switched on each call, so the same view can go from a hero to an item and
  // back.
  for (const Ref<SceneObject>& part : goHero) part->SetActive(hero != nullptr);
  ShowPart(iconEquipment, !hero);
  if (!hero) {
    textName->SetText(Utils::GetTitle(*reward));
    return Utils::ShowSprite(iconEquipment, Utils::GetIcon(*reward)).Forget();
  }
  textName->SetText(hero->localizedName.Text());
  Utils::ShowSprite(iconElement, Utils::GetSpriteAtlasHeroElement(hero->heroElementalType)).Forget();
  if (iconRarity) Utils::ShowSprite(iconRarity, Utils::GetSpriteAtlasHeroElement(hero->tier)).Forget();
  // A starting star of 3 lights the stars 0, 1 and 2.
  for (int star = 0; star < std::ssize(stars); ++star) stars[star]->SetActive(star < hero->startingStar);
  Hero->SetData(hero->id, PlayerData::Manager().InventoryRoammingData->GetEquipmentEquiped(0)).Forget();
}
