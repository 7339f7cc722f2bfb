#include "meta/events_hub/event_tab.h"

#include "domain/messages/item_messages.h"
#include "domain/player/player_data.h"
#include "domain/records/hero_record.h"
#include "platform/core/bus.h"
#include "platform/core/wait.h"
#include "ui/framework/figures/hero_list.h"
#include "ui/framework/items/item_lists.h"

namespace {

constexpr float kSlotsLoad = 0.1f;

int SelectedHero() { return PlayerData::Manager().HeroRoammingData->HeroSelected; }

}  // namespace

void EventTab::OnEnable() { _heroId = SelectedHero(); }

void EventTab::OnDisable() {
  if (PlayerData::ManagerOrNull()) _heroId = SelectedHero();
}

void EventTab::ShowHeroes() {
  heros->SetData(_heroId, [this](int heroId) { OnSelectHero(heroId); }, false);
}

void EventTab::OnSelectHero(int heroId) {
  _heroId = heroId;
  auto& heroes = PlayerData::Manager().HeroRoammingData;
  if (heroes->GetHeroUserData(heroId).IsUnlock) {
    heroes.Update([heroId](HeroRoammingData& record) { record.HeroSelected = heroId; });
    Bus::Publish(ChangeHero{heroId});
    Bus::Publish(ChangeHeroStat{heroId});
  }
  OnHeroSelected();
}

Task<> ShowPossibleRewards(Ref<UIListBaseItem> list, ItemList rewards) {
  list->SetData(std::move(rewards));
  list->SetActiveQuantity(false);
  // Slots that are still loading show their amounts once they have.
  co_await Delay(kSlotsLoad, list->DestroyToken());
  list->SetActiveQuantity(false);
}
