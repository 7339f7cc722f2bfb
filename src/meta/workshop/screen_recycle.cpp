/*
 * Lets the player choose a starred piece of equipment, previews what recycling leaves, and carries
 * it out for gems. A tap sets `itemTarget`, and Refresh rebuilds the preview, the button and the
 * list from it. The button pays first and then starts ClickButtonRecycle, which takes the item and
 * kits out of that state before refreshing again. `canClickButtonRecycle` holds back taps from the
 * start of a recycle until the pause after it ends.
 */
#include "combat/heroes/hero_controller.h"
#include "config/core/config_utils.h"
#include "config/equipment/base_equipment.h"
#include "config/equipment/equipment_recycle_table.h"
#include "config/sound/sound_fx_wrapper.h"
#include "domain/items/item_state.h"
#include "domain/messages/item_messages.h"
#include "domain/messages/menu_messages.h"
#include "domain/player/player_data.h"
#include "domain/records/hero_record.h"
#include "domain/records/inventory_record.h"
#include "domain/rewards/inventory_operations.h"
#include "domain/rewards/reward_tracking.h"
#include "domain/rewards/rewards.h"
#include "meta/equipment/item_sorters.h"
#include "meta/equipment/ui_inventory.h"
#include "meta/workshop/fuse_kind.h"
#include "platform/core/bus.h"
#include "platform/core/wait.h"
#include "platform/text/format.h"
#include "services/analytics/analytics_service.h"
#include "services/analytics/analytics_sources.h"
#include "ui/framework/popup_utility.h"
#include "ui/framework/widgets/show.h"
#include "ui/framework/windows/base_menu.h"

using ZQAnalyticsServiceSource::equipment_recycle;

namespace {

// The price is the same for each recycle, whatever the rarity or the number of stars.
constexpr int kPriceInGems = 20;
constexpr float kPauseAfterRecycle = 1;

// Null means that the piece cannot be recycled, and Refresh uses this to filter the list. An Epic
// piece with 1 star goes on to the rule lookup, while an Epic piece with 0 stars or a Rare one
// with 2 gives null.
const EquipmentRecycleRule* RuleOf(const ItemState& item) {
  const bool canRecycle = (item.rarity == ItemRarity::Epic || item.rarity == ItemRarity::Legendary) && item.star > 0;
  return canRecycle ? ConfigUtils::GetDatabase<EquipmentRecycleRuleScriptableObject>()->GetRule(item.rarity, item.star)
                    : nullptr;
}

}  // namespace

/// Takes the stars off a piece of equipment, and gives back as kits what went into them.
class ScreenRecycle : public BaseMenu {
 public:
  Task<> Initialize(Args args) override {
    equipmentType = args.GetOr<InventoryCategory>(0, InventoryCategory::All);
    itemTarget = nullptr;
    Refresh();
    return BaseMenu::Initialize(args);
  }

  Task<> WillPopExit(Args args) override {
    PlayerData::StoreCachedFile();
    return BaseMenu::WillPopExit(std::move(args));
  }

  void OnCreate() override {
    BaseMenu::OnCreate();
    buttonRecycle->AddListener(this, &ScreenRecycle::OnClickButtonRecycle);
  }
  void OnStart() override {
    BaseMenu::OnStart();
    inventory->SetSelectEquipmentType([this](InventoryCategory category) { OnSelectEquipmentType(category); });
  }
  void OnEnable() override {
    BaseMenu::OnEnable();
    // Leaving during the pause may cancel the step that allows taps again, so enabling the screen
    // restores it.
    canClickButtonRecycle = true;
    inventory->SetEquipmentType(InventoryCategory::All);
  }

  // The chosen item is kept when the category changes, even if the new list does not contain it.
  void OnSelectEquipmentType(InventoryCategory category) {
    equipmentType = category;
    Refresh();
  }

 private:
  void Refresh() {
    goDesc->SetActive(!itemTarget);
    ShowPart(buttonRecycle, itemTarget != nullptr);
    RefreshItemRecycle();
    uiListItemResults->SetData(itemResults);

    SortEquipment sorter;
    const EquipmentType type = Utils::ParseCategoryToEquipmentType(equipmentType);
    for (const auto& item : PlayerData::Manager().InventoryRoammingData->GetEquipment(type)) {
      if (RuleOf(*item)) sorter.AddEquipment(item);
    }
    sorter.DoSort();
    const auto items = sorter.GetItem();
    inventory->SetData(
        {items.begin(), items.end()}, [this](const Ref<UIBaseItem>& cell) { HandleOnClickInventory(cell->Data()); },
        false, {}, UIInventory::kLeastSlots, true,
        [this](IBaseItem& view) {
          // The null test matters: without it, cells with no data would equal an empty target and
          // light up when nothing is chosen.
          view.uiBaseItem->SetActiveHighlight(itemTarget && view.uiBaseItem->Data() == itemTarget);
        });
  }

  void RefreshItemRecycle() {
    // Two empty results stay in place while nothing is chosen. Otherwise index 0 becomes the item
    // without stars and index 1 the kits, an order that ClickButtonRecycle relies on.
    itemResults.assign(2, nullptr);
    ShowPart(uIItemRecycle, itemTarget != nullptr);
    if (!itemTarget) return;
    // The rule is used without a null check, so a target must still satisfy RuleOf whenever this
    // runs.
    const EquipmentRecycleRule& rule = *RuleOf(*itemTarget);
    const EquipmentType type = itemTarget->Definition().equipmentType;
    const KitCategory kit = Utils::ParseEquipmentCategoryToKitCategory(type).front();
    // The sample takes the same rarity and step 0 that SetStep later gives the real item, so
    // preview and outcome agree.
    itemResults = {
        FuseKind::Equipment().MakeSample(*itemTarget, itemTarget->rarity, 0),
        std::make_shared<EquipmentKitItem>(static_cast<int>(kit), rule.quantity, ItemType::Kit, rule.branchType)};
    uIItemRecycle
        ->SetData(
            itemTarget, [this](const Ref<UIBaseItem>&) { HandleOnClickItemRecycle(); }, {}, 0, 0, {}, false)
        .Forget();
  }

  void HandleOnClickInventory(const ItemPtr& item) {
    if (!canClickButtonRecycle) return;
    SoundFXWrapper::PlaySFXSelectItem();
    // Data that is not an ItemState, or is null, casts to null and so clears the choice.
    itemTarget = std::dynamic_pointer_cast<ItemState>(item);
    Refresh();
  }

  void HandleOnClickItemRecycle() {
    if (!canClickButtonRecycle) return;
    SoundFXWrapper::PlaySFXFuseDeSelectItem();
    itemTarget = nullptr;
    Refresh();
  }

  void OnClickButtonRecycle() {
    const ItemPtr price = MakeItem(ItemType::Gem, kPriceInGems);
    // Payment is tested last, so no gems are asked for while a recycle is running or nothing is
    // chosen.
    if (!canClickButtonRecycle || !itemTarget || !PopupUtility::Pay(price, equipment_recycle)) return;
    ClickButtonRecycle().Forget();
  }

  Task<> ClickButtonRecycle() {
    canClickButtonRecycle = false;
    // The target is cleared before the stars come off. RuleOf gives null for a piece with 0 stars,
    // and a Refresh that still had it as target would dereference that null.
    const auto item = std::exchange(itemTarget, nullptr);
    // The kits are held here because the later Refresh resets `itemResults` to empty entries.
    const ItemPtr kits = itemResults[1];
    Report(CategoryTypeItem::equipment, item->uniqueKey, item->DbKey, static_cast<int>(item->rarity));
    Report(CategoryTypeItem::equipment_kit, -1, kits->DbKey, kits->BranchType);

    // The kits first: what they save has the stars taken off.
    if (item->IsEquiped()) PlayerDataInventoryExtension::DoUnequip(*item);
    FuseKind::Equipment().SetStep(*item, item->rarity, 0);
    Utils::AddRewards(kits, "NULL", {.showPopup = false, .analytics = false});
    PopupUtility::ShowPopupReward({item, kits});
    Utils::TrackingSpentReward(*item, equipment_recycle);

    SoundFXWrapper::PlaySoundFuse();
    Refresh();
    Bus::Publish(ChangeHeroStat{PlayerData::Manager().HeroRoammingData->HeroSelected});
    Bus::Publish(RefreshScreenInventory{});
    // The token ends the wait if the screen is destroyed, so the next line does not write to a
    // screen that is gone.
    co_await Delay(kPauseAfterRecycle, DestroyToken());
    canClickButtonRecycle = true;
  }

  static void Report(CategoryTypeItem type, int item, int key, int rarity) {
    // A zero is appended to the rarity, so 3 is reported as "30". For kits the caller passes
    // BranchType as the rarity and -1 as the item key.
    ZQAnalyticsService::equipment_all(EnumName(type), item, key, 0, EnumSnakeName(EquipmentProgressionAction::Recycle),
                                      Format("{0}0", rarity), equipment_recycle);
  }

  Ref<UIBaseItem> uIItemRecycle;
  Ref<UIListBaseItem> uiListItemResults;
  Ref<BaseButton> buttonRecycle;
  Ref<SceneObject> goDesc;
  Ref<UIInventory> inventory;
  FIELDS(ScreenRecycle, uIItemRecycle, uiListItemResults, buttonRecycle, goDesc, inventory)

  std::shared_ptr<ItemState> itemTarget;
  ItemList itemResults;  // what remains of it, and the kits
  InventoryCategory equipmentType = InventoryCategory::All;
  bool canClickButtonRecycle = true;
};

REGISTER_COMPONENT(ScreenRecycle)
