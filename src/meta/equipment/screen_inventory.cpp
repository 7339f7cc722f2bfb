/*
 * Runs the inventory screen: a row of tabs over one page, with locks, backgrounds and tutorials.
 * TabSelect ties it together: clicks and messages set it, and Refresh redraws the tabs and the
 * page from it. Initialize opens on the gear tab, after which two flags collect which of the gear
 * and rune tabs were open. DidPopExit uses those flags to mark items as seen. Disabling the screen
 * asks for the chosen hero's stats again if another hero was being looked at.
 */
#include "meta/equipment/screen_inventory.h"

#include "combat/heroes/hero_controller.h"
#include "combat/heroes/mastery_bonus.h"
#include "config/enums/feature.h"
#include "domain/cloud/cloud_save.h"
#include "domain/items/item_state.h"
#include "domain/items/rune_state.h"
#include "domain/messages/item_messages.h"
#include "domain/messages/menu_messages.h"
#include "domain/player/player_data.h"
#include "domain/records/hero_record.h"
#include "domain/records/inventory_record.h"
#include "domain/records/rune_inventory_record.h"
#include "domain/records/seen_items_record.h"
#include "domain/rewards/rewards.h"
#include "meta/equipment/ui_equipment.h"
#include "meta/game_data/game_data.h"
#include "platform/core/bus.h"
#include "platform/core/scope.h"
#include "platform/core/wait.h"
#include "services/analytics/analytics_service.h"
#include "ui/framework/features/feature_checks.h"
#include "ui/framework/features/go_to.h"
#include "ui/framework/popup_utility.h"
#include "ui/framework/tabs/tab_bar.h"
#include "ui/framework/tutorials/feature_tutorials.h"
#include "ui/framework/widgets/show.h"

namespace {

constexpr float kTutorialDelay = 0.02f;

// Works on the tab's index, so the order of the buttons has to match InventoryTab: 0 asks for
// Hero, 2 for Rune.
EFeature FeatureOf(int tab) { return InventoryTabExtensions::ParseFeature(static_cast<InventoryTab>(tab)); }

const GotoTargets kInventory{
    {.type = GotoType::EquipmentUpgrade, .feature = EFeature::Equipment, .screen = "ScreenInventory"},
};

}  // namespace

EFeature InventoryTabExtensions::ParseFeature(InventoryTab tab) {
  switch (tab) {
    case InventoryTab::Hero:
      return EFeature::Hero;
    case InventoryTab::Equipment:
      return EFeature::Equipment;
    case InventoryTab::Rune:
      return EFeature::Rune;
    case InventoryTab::Pet:
      return EFeature::Pet;
  }
  return EFeature::CommingSoon;
}

void ScreenInventory::Inject(Scope& scope) {
  BaseLoadingMenu::Inject(scope);
  game = scope.Resolve<GameData>();
  sTut = scope.Resolve<IFeatureTutorialService>();
}

void ScreenInventory::OnCreate() {
  BaseLoadingMenu::OnCreate();
  Bus::Subscribe<RefreshScreenInventory>(this, [this] { Refresh().Forget(); });
  Bus::Subscribe<RefreshTabScreenInventory>(this, &ScreenInventory::SelectTab);
}

void ScreenInventory::OnEnable() {
  BaseLoadingMenu::OnEnable();
  // Looking starts from the hero the player has chosen, whoever was on view last time.
  game->HeroSelect = PlayerData::Manager().HeroRoammingData->HeroSelected;
  MasteryBonus::AfterBoost([this] { Refresh().Forget(); }, DisableToken()).Forget();
}

void ScreenInventory::OnDisable() {
  // A hero who was only looked at does not stay on.
  const PlayerData* player = PlayerData::ManagerOrNull();
  // Without player data or a controller there is nothing to put back. With hero 3 chosen and 5 on
  // view, the message carries 3; with 3 on view none is sent.
  if (player && game && game->heroController) {
    const int selected = player->HeroRoammingData->HeroSelected;
    if (selected != game->heroController->HeroId) Bus::Publish(ChangeHeroStat{selected});
  }
  BaseLoadingMenu::OnDisable();
}

Task<> ScreenInventory::Initialize(Args args) {
  TabSelect = static_cast<int>(InventoryTab::Equipment);
  game->heroController->InitHeroAttributes();
  _isWatchEquipment = true;
  _isWatchRune = false;
  // Granted before the refresh, so that the page can be filled with the converted items included.
  GrantConvertedItems();
  Refresh().Forget();
  return BaseLoadingMenu::Initialize(args);
}

void ScreenInventory::GrantConvertedItems() {
  if (game->ConvertItem.empty()) return;
  // The exchange empties the list as it hands it over, so a later visit does not grant the same
  // items again.
  Utils::AddRewards(std::exchange(game->ConvertItem, {}), "convert_equipment");
  PlayerData::Manager().InventoryRoammingData->IsConvert = true;
  PlayerData::Manager().InventoryRoammingData.Save();
  Utils::SaveAllPlayerData(false);
}

Task<> ScreenInventory::Refresh() {
  for (int i = 0; i < std::ssize(canClick); ++i) {
    // The starting values of canClick last only until here; each refresh works the locks out anew.
    canClick[i] = Utils::IsUnlockFeature(FeatureOf(i));
    ShowState(*ListButtonTab->GetButton(i), "Lock", !canClick[i]);
  }
  ListButtonTab->Init(
      TabSelect, canClick, [this](int index) { OnClickTab(index); }, [this](int index) { OnClickFailed(index); });
  for (int i = 0; i < std::ssize(backgrounds); ++i) backgrounds[i]->SetActive(i == TabSelect);
  return BaseLoadingMenu::Refresh();
}

std::string ScreenInventory::GetKey(int index) {
  switch (static_cast<InventoryTab>(index)) {
    case InventoryTab::Hero:
      return "UIUpgradeHero.prefab";
    case InventoryTab::Equipment:
      return "UIEquipment.prefab";
    default:
      return "UIInventoryRune.prefab";
  }
}

void ScreenInventory::OnClickTab(int index) {
  if (index == TabSelect) return;
  const auto tab = static_cast<InventoryTab>(index);
  ZQAnalyticsService::button_click(ButtonClickCategory::upgrade, EnumLowerName(tab), 0);
  // Refresh reads TabSelect, so it has to change first.
  TabSelect = index;
  Refresh().Forget();
  _isWatchRune |= tab == InventoryTab::Rune;
  _isWatchEquipment |= tab == InventoryTab::Equipment;
}

void ScreenInventory::OnClickFailed(int index) {
  PopupUtility::ShowToastMessage(Utils::LocalizeUnlockFeature(FeatureOf(index))).Forget();
}

void ScreenInventory::SelectTab(const RefreshTabScreenInventory& message) {
  // An index outside canClick makes at() throw, where a plain subscript would be undefined.
  if (!canClick.at(message.tabIndex)) return OnClickFailed(message.tabIndex);
  OnClickTab(message.tabIndex);
}

void ScreenInventory::EnterByPopupAction() {
  BaseLoadingMenu::EnterByPopupAction();
  Refresh().Forget();
  RunTutorial().Forget();  // Slots that are filled anew have lost their hand.
}

void ScreenInventory::DidPopEnter(Args args) {
  BaseLoadingMenu::DidPopEnter(std::move(args));
  RunTutorial().Forget();  // The screen above it took the hand away.
}

void ScreenInventory::DidPopExit(Args args) {
  BaseLoadingMenu::DidPopExit(std::move(args));
  sTut->ResetRequest();
  Utils::TickDoneTut(ETutorialCategory::First_Equipment);
  MarkSeen();
}

void ScreenInventory::MarkSeen() const {
  PlayerData& player = PlayerData::Manager();
  // A player who never goes to the rune tab during the visit leaves new runes marked as new. The
  // result tells Update whether anything changed.
  const auto mark = [&](InventoryCacheNewRoammingData& seen) {
    bool hasChanged = false;
    if (_isWatchEquipment) {
      // The compound assignment does not short-circuit, so TriggerEquipmentNew runs for every item
      // even after one has reported a change.
      for (const auto& item : player.InventoryRoammingData->Items)
        hasChanged |= seen.TriggerEquipmentNew(item->DbKey, item->rarity);
    }
    if (_isWatchRune) {
      for (const auto& rune : player.RuneInventoryRoammingData->Items)
        hasChanged |= seen.TriggerRuneNew(rune->DbKey, rune->rarity);
    }
    return hasChanged;
  };
  player.InventoryCacheNewRoammingData.Update(mark);
}

Task<> ScreenInventory::RunTutorial() {
  co_await Delay(kTutorialDelay, DisableToken());
  co_await sTut->RequestTutorial({{.feature = ETutorialCategory::Hero_Upgrade, .step = 1, .view = GetTransform()}});
  // TabSelect is read after the waits, so a tab switched in the meantime counts. Only the gear
  // page is asked for steps of its own.
  if (TabSelect != static_cast<int>(InventoryTab::Equipment)) co_return;
  // The page came in while the menu's own step still ran.
  const Ref<UIBaseTabContent> page = co_await GetTabContent(TabSelect);
  page.As<UIEquipment>()->RunTutorial().Forget();
}

Task<Ref<UIBaseItem>> ScreenInventory::GetEquipmentInventory() {
  // Asks for the gear page by its own index, whichever tab is open.
  const Ref<UIBaseTabContent> page = co_await GetTabContent(static_cast<int>(InventoryTab::Equipment));
  co_return page.As<UIEquipment>()->GetItemEquipmentTut();
}

REGISTER_COMPONENT(ScreenInventory)
