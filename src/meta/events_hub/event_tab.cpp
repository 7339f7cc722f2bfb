/*
 * Keeps the hero a tab is showing apart from the hero selected in the player's record.
 * OnSelectHero moves the first to whichever hero is clicked, and the second only if that hero is
 * unlocked.
 */
#include "meta/events_hub/event_tab.h"

#include "domain/messages/item_messages.h"
#include "domain/player/player_data.h"
#include "domain/records/hero_record.h"
#include "platform/core/bus.h"
#include "ui/framework/figures/hero_list.h"
#include "ui/framework/items/item_lists.h"

namespace {

int SelectedHero() { return PlayerData::Manager().HeroRoammingData->HeroSelected; }

}  // namespace

void EventTab::OnEnable() { _heroId = SelectedHero(); }

void EventTab::OnDisable() {
  // Drops a locked hero who was only being looked at. The player data may already be gone when the
  // tab is disabled.
  if (PlayerData::ManagerOrNull()) _heroId = SelectedHero();
}

void EventTab::ShowHeroes() {
  heros->SetData(_heroId, [this](int heroId) { OnSelectHero(heroId); }, false);
}

void EventTab::OnSelectHero(int heroId) {
  _heroId = heroId;
  auto& heroes = PlayerData::Manager().HeroRoammingData;
  if (heroes->GetHeroUserData(heroId).IsUnlock) {
    // The record changes before the messages go out, so listeners that read it find the new hero.
    heroes.Update([heroId](HeroRoammingData& record) { record.HeroSelected = heroId; });
    Bus::Publish(ChangeHero{heroId});
    Bus::Publish(ChangeHeroStat{heroId});
  }
  OnHeroSelected();
}

void ShowPossibleRewards(UIListBaseItem& list, ItemList rewards) {
  list.SetData(std::move(rewards));
  list.SetActiveQuantity(false);
}
