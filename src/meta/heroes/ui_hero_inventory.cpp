/*
 * Shows a hero with his name, stars, stats and figure, and lets the player switch the figure
 * between portrait and chibi. SetData merely stores the values; Refresh puts them on screen and
 * must come after it. Several widgets are optional, so that layouts without them can use the same
 * component.
 */
#include "meta/heroes/ui_hero_inventory.h"

#include <algorithm>

#include "config/core/config_utils.h"
#include "config/heroes/hero_collection.h"
#include "domain/items/item_state.h"
#include "domain/player/player_data.h"
#include "domain/records/hero_record.h"
#include "foundation/helpers/number_extensions.h"
#include "platform/math/scalar.h"
#include "platform/ui/label.h"
#include "ui/framework/widgets/show.h"

namespace {

// A reference into the player's record, so assigning to it changes the stored choice. There is one
// choice for the whole roster, not one per hero.
SkeletonType& DisplayType() { return PlayerData::Manager().HeroRoammingData->selectDisplayType; }

}  // namespace

void UIHeroInventory::OnStart() {
  if (changeSplashArtButton) changeSplashArtButton->AddListener(this, &UIHeroInventory::ChangeSplashArtActionHandler);
}

void UIHeroInventory::SetData(int hero, float attack, float health, int level, int star, int weaponId) {
  m_HeroSelect = hero;
  m_Attack = attack;
  m_Health = health;
  m_Level = level;
  m_Star = star;
  m_WeaponId = weaponId;
}

Task<> UIHeroInventory::Refresh() {
  const HeroCollectionItem& hero = ConfigUtils::GetDatabase<HeroCollection>()->heroes.at(m_HeroSelect);
  if (changeSplashArtButton) changeSplashArtButton->SetActiveButton(DisplayType() == SkeletonType::SplashArt, true);
  // Levels count from 0 in the data and from 1 on screen.
  if (textLevel) textLevel->SetText(std::to_string(m_Level + 1));
  textName->SetText(hero.localizedName.Text());
  ShowFirstParts(stars, std::max(m_Star, hero.startingStar));
  if (textAttack) textAttack->SetText(NumberExtensions::FormatNumber(Math::Round(m_Attack)));
  if (textHealth) textHealth->SetText(NumberExtensions::FormatNumber(m_Health));
  // The task returned is that of the figure, so whoever awaits Refresh can start animations on it
  // afterwards.
  return SkeletonHero->SetData(m_HeroSelect, std::make_shared<ItemState>(m_WeaponId, -1, 1));
}

UIHeroInventory& UIHeroInventory::SetAnimation(const std::string& name, bool loop) {
  SkeletonHero->SetAnimation(name, loop);
  return *this;
}

UIHeroInventory& UIHeroInventory::AddAnimation(const std::string& name, bool loop) {
  SkeletonHero->AddAnimation(name, loop);
  return *this;
}

Task<> UIHeroInventory::ChangeSplashArtActionHandler() {
  // Clears the flag and tests its old value in one step: a press during a running switch finds it
  // false and is dropped.
  if (!std::exchange(changeSplashArtClickable, false)) co_return;
  const CancelToken token = ctsChangeSkin.Renew() | DestroyToken();
  // Remembered before the flip, because the animation below depends on which figure is being left:
  // a portrait gives way to a chibi that plays "appear".
  const bool wasPortrait = DisplayType() == SkeletonType::SplashArt;
  DisplayType() = wasPortrait ? SkeletonType::Chibi : SkeletonType::SplashArt;
  PlayerData::Manager().HeroRoammingData.Save();

  try {
    co_await Refresh().WithCancellation(token);
    SetAnimation(wasPortrait ? "appear" : "action", false).AddAnimation("idle", true);
  } catch (...) {
    // Cancellation also ends up here if it is thrown. Without the reset the button would ignore
    // presses from then on; the exception is passed on unchanged.
    changeSplashArtClickable = true;
    throw;
  }
  changeSplashArtClickable = true;
}

REGISTER_COMPONENT(UIHeroInventory)
