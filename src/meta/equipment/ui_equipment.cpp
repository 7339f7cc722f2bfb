/*
 * Drives the gear page: the worn slots, the list of unworn items, the hero on show and the
 * tutorials that point at them. Messages about changed items lead to Refresh, which refills all of
 * it; a filter choice refills only the list. Weapon changes are noted in a flag that the next
 * Refresh turns into an animation. RunTutorial offers its steps to the tutorial service, and
 * hasFollowed remembers that the player took one until the page leads back or is disabled.
 */
#include "meta/equipment/ui_equipment.h"

#include <algorithm>
#include <utility>
#include <vector>

#include "config/equipment/base_equipment.h"
#include "domain/items/item_state.h"
#include "domain/messages/item_messages.h"
#include "domain/player/player_data.h"
#include "domain/records/inventory_record.h"
#include "meta/equipment/ui_inventory.h"
#include "meta/equipment/worn_slots.h"
#include "meta/game_data/game_data.h"
#include "meta/heroes/ui_hero_inventory.h"
#include "platform/core/bus.h"
#include "platform/core/wait.h"
#include "services/analytics/analytics_service.h"
#include "services/analytics/button_click.h"
#include "ui/framework/features/feature_checks.h"
#include "ui/framework/navigation/screen_navigator.h"
#include "ui/framework/tutorials/feature_tutorials.h"
#include "ui/framework/tutorials/tutorial_rules.h"

namespace {

using enum ETutorialCategory;

constexpr float kTutorialDelay = 0.02f;

bool ShowsArmor(InventoryCategory filter) {
  return filter == InventoryCategory::All || filter == InventoryCategory::Armor;
}

void OpenFromButton(const char* button, const char* screen) {
  ZQAnalyticsService::button_click(ButtonClickCategory::equipment, button, 0);
  ScreenNavigator::ContainerManager()->LoadScreenAsync(screen).Forget();
}

}  // namespace

void UIEquipment::OnCreate() {
  HeroPage::OnCreate();
  // Either button may be absent, and its listener is then left out.
  if (buttonFuse) buttonFuse->AddListener(this, &UIEquipment::HandleOnClickButtonFuse);
  if (buttonRecycle) buttonRecycle->AddListener(this, &UIEquipment::HandleOnClickButtonRecycle);
  Bus::Subscribe<ChangeStageItemState>(this, [this] {
    if (Owner().IsActive()) Refresh().Forget();
  });
  Bus::Subscribe<EquipAccessory>(this, [this](const EquipAccessory& message) { NoteWeapon(*message.state); });
  Bus::Subscribe<UnequipAccessory>(this, [this](const UnequipAccessory& message) { NoteWeapon(*message.state); });
  for (int i = 0; i < std::ssize(SlotEquipments); ++i)
    SlotEquipments[i]->Init(Utils::IndexSlotToEquipmentType(i)).Forget();
  inventory->SetSelectEquipmentType([this](InventoryCategory category) { OnSelectEquipmentType(category); });
}

void UIEquipment::OnDisable() {
  // A hand followed in an earlier visit must not lead back in the next one.
  hasFollowed = false;
  if (sTut && (sTut->IsCurrentTut(Equipment_Upgrade) || sTut->IsCurrentTut(Equipment_Equip))) sTut->ResetRequest();
}

void UIEquipment::SetActive(bool active, Args data) {
  HeroPage::SetActive(active, std::move(data));
  // The page is filled by the refresh that follows.
  if (active) inventory->SetEquipmentType(InventoryCategory::All);
}

Task<> UIEquipment::Refresh() {
  const Task<> showing = ShowHero();
  const InventoryRoammingData& record = *PlayerData::Manager().InventoryRoammingData;
  for (int i = 0; i < std::ssize(SlotEquipments); ++i) SlotEquipments[i]->SetData(record.GetEquipmentEquiped(i), true);
  RefreshInventory(false);
  // Awaited only after the slots and the list are filled, so they do not wait for the hero.
  co_await showing;
  // The exchange clears the flag, so one weapon change plays the animation once. It is read after
  // the wait, so a change noted while the hero is still being shown counts too.
  if (std::exchange(isChangedWeapon, false)) HeroInventory->SetAnimation("appear", false).AddAnimation("idle", true);
}

void UIEquipment::RefreshInventory(bool isScrollToTop) {
  gameData->CheckAndSortEquipment();
  const EquipmentType type = Utils::ParseCategoryToEquipmentType(_equipmentType);
  auto items = PlayerData::Manager().InventoryRoammingData->GetEquipmentUnequip(type);
  if (ShowsArmor(_equipmentType) && !FeatureTutorialExtension::IsDone(Equipment_Equip)) {
    // The tutorial points at it.
    const auto armor = std::ranges::find_if(
        items, [](const auto& item) { return item->Definition().equipmentType == EquipmentType::Armor; });
    // Moves only the first armor piece to the front and keeps the rest in order: A, B, armor, C
    // becomes armor, A, B, C.
    if (armor != items.end()) std::rotate(items.begin(), armor, armor + 1);
  }
  inventory->SetData({items.begin(), items.end()}, {}, true, {}, UIInventory::kLeastSlots, isScrollToTop);
}

void UIEquipment::OnSelectEquipmentType(InventoryCategory category) {
  if (!Owner().IsActive()) return;
  _equipmentType = category;
  RefreshInventory(true);
  // Without armor in the list the equip step has nothing to point at. When armor is listed again,
  // the tutorial is asked for anew unless one is running.
  if (!ShowsArmor(category)) {
    if (sTut->IsCurrentTut(Equipment_Equip)) sTut->ResetRequest();
  } else if (!sTut->IsRunningTut()) {
    RunTutorial().Forget();
  }
}

Task<> UIEquipment::RunTutorial() {
  co_await Delay(kTutorialDelay, DisableToken());
  if (sTut->IsRunningTut()) co_return;
  // A slot that is filled anew takes the hand away, which then has to be asked for again.
  if (sTut->IsCurrentTut(Equipment_Upgrade) || sTut->IsCurrentTut(First_Equipment)) sTut->ResetRequest();
  const Ref<Transform> view = GetTransform();
  const auto follow = [self = Ref(this)](const TutorialRequest& request) {
    // The callback may outlive the page, and then does nothing.
    if (!self) return;
    self->hasFollowed = true;
    Utils::TickDoneTut(First_Equipment);  // Whoever is led to any piece has found the page.
    if (request.feature == First_Equipment) self->sTut->ResetRequest();
  };
  std::vector<TutorialRequest> requests = {
      {.feature = Equipment_Upgrade, .step = 1, .view = view, .callback = follow, .findButtonInChild = true},
      {.feature = First_Equipment, .step = 1, .view = view, .callback = follow, .findButtonInChild = true}};
  const Ref<UIBaseItem> item = GetItemEquipmentTut();
  // Without an item or a button in it, the equip step is left out and the other two are still
  // offered.
  if (const Ref<Button> target = item ? item->GetComponentInChildren<Button>() : nullptr) {
    requests.push_back({.feature = Equipment_Equip,
                        .step = 1,
                        .view = view,
                        .callback = follow,
                        .handSignHorizontal = false,
                        .targetGameobject = target});
  }
  // Has to be asked before the next line moves the list away.
  const bool isOver = !sTut->CanRunAny(requests);
  sTut->RequestTutorial(std::move(requests)).Forget();
  // Leads back only when nothing is left to run and a hand was followed; the exchange keeps it
  // from happening twice.
  if (isOver && std::exchange(hasFollowed, false)) LeadBack(*sTut, First_Equipment, *this);
}

Ref<UIBaseItem> UIEquipment::GetItemEquipmentTut() const { return inventory->GetItemTutorial(); }

void UIEquipment::NoteWeapon(const ItemState& changed) {
  // This can raise the flag but not clear it: taking a weapon off and then putting on another kind
  // of piece leaves it set.
  isChangedWeapon |= Owner().IsActive() && changed.Definition().equipmentType == EquipmentType::Weapon;
}

void UIEquipment::HandleOnClickButtonFuse() { OpenFromButton(ButtonClick::fuse, "ScreenFuse"); }
void UIEquipment::HandleOnClickButtonRecycle() { OpenFromButton(ButtonClick::recycle, "ScreenRecycle"); }

REGISTER_COMPONENT(UIEquipment)
