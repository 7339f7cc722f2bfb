/*
 * Keeps two choices apart: the hero in view, held in GameData's HeroSelect, and the one who
 * fights, held as HeroSelected in the player's record. Choose writes them and asks for a Refresh;
 * ShowHero takes HeroSelect back into _heroId and draws the shared parts from it.
 */
#include "meta/heroes/hero_page.h"

#include "config/core/config_utils.h"
#include "config/heroes/hero_collection.h"
#include "domain/items/item_state.h"
#include "domain/messages/item_messages.h"
#include "domain/messages/menu_messages.h"
#include "domain/player/player_data.h"
#include "domain/records/feature_tutorial_record.h"
#include "domain/records/hero_record.h"
#include "domain/records/inventory_record.h"
#include "meta/game_data/game_data.h"
#include "meta/heroes/ui_button_unlock_hero.h"
#include "meta/heroes/ui_hero_inventory.h"
#include "platform/core/bus.h"
#include "platform/core/scope.h"
#include "ui/framework/figures/hero_list.h"
#include "ui/framework/tutorials/feature_tutorials.h"
#include "ui/framework/tutorials/tutorial_rules.h"
#include "ui/framework/widgets/show.h"
#include "ui/framework/windows/base_menu.h"

namespace {

constexpr int kTutorialHero = 2;
constexpr int kTutorialHeroStep = 3;

}  // namespace

void HeroPage::Inject(Scope& scope) {
  gameData = scope.Resolve<GameData>();
  sTut = scope.Resolve<IFeatureTutorialService>();
}

void HeroPage::OnCreate() {
  if (buttonMore) buttonMore->onClick.Subscribe(this, &HeroPage::ScrollOn);
}

void HeroPage::OnFrame() {
  // A negative x scale mirrors the sign at the strip's end, where the button scrolls back. It is
  // checked in OnFrame because the player can also drag the strip.
  if (moreSign) moreSign->SetLocalScale(Vec3(IsStripAtEnd() ? -1 : 1, 1, 1));
}

HeroUserData& HeroPage::Record() const { return PlayerData::Manager().HeroRoammingData->GetHeroUserData(_heroId); }

Task<> HeroPage::ShowHero() {
  // Must be set before Record, which looks the hero up by _heroId.
  _heroId = gameData->HeroSelect;
  const HeroUserData& hero = Record();
  ListHero->SetData(_heroId, [this](int id) { HandleOnSelectHero(id); }, true);

  ShowPart(buttonUnlockHero, !hero.IsUnlock);
  if (!hero.IsUnlock) {
    const HeroCollectionItem& config = ConfigUtils::GetDatabase<HeroCollection>()->heroes.at(_heroId);
    buttonUnlockHero->SetData(_heroId, config, [this](bool canUnlock) { OnUnlockHero(canUnlock); }).Forget();
  }

  const auto power = gameData->GetHeroPower();
  // Slot 0 holds the weapon. It may be empty, in which case the starter weapon's key is passed
  // below.
  const auto weapon = PlayerData::Manager().InventoryRoammingData->GetEquipmentEquiped(0);
  HeroInventory->SetData(_heroId, power.attack, power.maxHealth, hero.Level, hero.Star,
                         weapon ? weapon->DbKey : ConfigConstants::StarterWeapon);
  return HeroInventory->Refresh();
}

void HeroPage::HandleOnSelectHero(int heroId) {
  if (heroId != _heroId) Choose(heroId);
}

void HeroPage::Choose(int heroId) {
  auto& heroes = PlayerData::Manager().HeroRoammingData;
  // Only an unlocked hero is stored and announced with ChangeHero, and the record is updated first
  // so that listeners find the new hero. ChangeHeroStat goes out for locked heroes too.
  if (heroes->GetHeroUserData(heroId).IsUnlock) {
    heroes.Update([heroId](HeroRoammingData& record) { record.HeroSelected = heroId; });
    if (heroId == kTutorialHero) FinishHeroTutorial();
    Bus::Publish(ChangeHero{heroId});
  }
  // Has to precede Refresh, or the page could draw the previous hero again.
  gameData->HeroSelect = heroId;
  Bus::Publish(ChangeHeroStat{heroId});
  Refresh().Forget();
}

void HeroPage::FinishHeroTutorial() {
  using enum ETutorialCategory;
  if (FeatureTutorialExtension::IsDone(Hero_Upgrade)) return;
  // Clears earlier requests, so that the closing step does not compete with one still open.
  sTut->ResetRequest();
  sTut->RequestTutorial({{.feature = Hero_Upgrade,
                          .step = kTutorialHeroStep,
                          .view = GetComponentInParent<BaseMenu>()->GetTransform(),
                          .isSkipTrigger = true}})
      .Forget();
  // Ticked without waiting for the request above, so leaving the page early does not undo it.
  PlayerData::Manager().FeatureTutorialRoamingData->TickDone(Hero_Upgrade, 2);
}

void HeroPage::OnUnlockHero(bool canUnlock) {
  if (canUnlock) Bus::Publish(RefreshTabScreenInventory{0});
}

// The margin allows for a position that stops just short of 1: 0.995 already counts as the end.
bool HeroPage::IsStripAtEnd() const { return ListHero->scrollRect->NormalizedScrollPosition() >= 0.99f; }

void HeroPage::ScrollOn() {
  const Ref<RecyclingList>& heroes = ListHero->scrollRect;
  heroes->JumpToDataIndex(IsStripAtEnd() ? 0 : heroes->EndDataIndex(), {.seconds = 0.3f});
}
