/*
 * Runs the fuse screen around two pieces of state: the slots, and the main piece that decides the
 * recipe. A click on the grid fills the first free slot, and a click on a slot empties it or, for
 * the main piece, all of them. Each change ends in Refresh, which looks up the recipe again and
 * redraws the buttons, result, slots and grid from that state. The fuse button changes the items
 * first and plays the show afterwards, with clicks on the grid and slots held back until it is
 * over. Subclasses supply the grid's items and the views that depend on the kind.
 */
#include "meta/workshop/fuse_menu.h"

#include <algorithm>

#include "config/core/localize_utils.h"
#include "config/sound/sound_fx_wrapper.h"
#include "domain/messages/item_messages.h"
#include "domain/messages/menu_messages.h"
#include "domain/player/player_data.h"
#include "domain/records/hero_record.h"
#include "meta/equipment/ui_inventory.h"
#include "meta/quests/quest_manager.h"
#include "meta/workshop/equipment_fuse_extension.h"
#include "platform/animation/animator.h"
#include "platform/animation/figure_graphic.h"
#include "platform/core/bus.h"
#include "platform/core/scope.h"
#include "platform/core/wait.h"
#include "platform/ui/image.h"
#include "platform/ui/label.h"
#include "ui/framework/icons/sprites.h"
#include "ui/framework/popup_utility.h"
#include "ui/framework/utils/text_utils.h"
#include "ui/framework/widgets/show.h"

using namespace EquipmentFuseExtension;

namespace {

constexpr const char* cannotusemainfuse = "cannot_use_as_main_fuse";
constexpr float kKindIconScale = 0.6f;
constexpr float kPauseAfterFuse = 1;

}  // namespace

void UIFuseGain::SetData(const std::string& name, ItemRarity rarity, AttributeType stat, const std::string& before,
                         const std::string& after) {
  rarityTag->box->fill = Utils::GetColorRarity(rarity);
  textRarity->SetText(LocalizeUtils::GetItemRarity(rarity));
  textName->SetText(name);
  Utils::ShowSprite(icon, Utils::GetSpriteAttributeType(stat)).Forget();
  textBefore->SetText(before);
  textAfter->SetText(after);
}

void FuseMenu::Inject(Scope& scope) {
  BaseMenu::Inject(scope);
  questManager = scope.Resolve<QuestManager>();
}

void FuseMenu::OnCreate() {
  BaseMenu::OnCreate();
  buttonFuse->AddListener(this, [this] { ClickButtonFuse().Forget(); });
  _quickFuseButton->AddListener(this, &FuseMenu::ClickButtonQuickFuse);
}

void FuseMenu::OnStart() {
  BaseMenu::OnStart();
  inventory->SetSelectEquipmentType([this](InventoryCategory category) {
    _equipmentType = category;
    Refresh();
  });
}

void FuseMenu::OnEnable() {
  BaseMenu::OnEnable();
  // The flag may still be down from a fuse that did not run to its end, so each enabling lifts it.
  _canClickButtonFuse = true;
  inventory->SetEquipmentType(InventoryCategory::All);
}

Task<> FuseMenu::Initialize(Args args) {
  _equipmentType = args.GetOr<InventoryCategory>(0, InventoryCategory::All);
  ShowPart(FX, false);
  // Must come before Refresh, which derives the recipe and the result from the main piece.
  EmptySlots();
  Refresh();
  return BaseMenu::Initialize(args);
}

Task<> FuseMenu::WillPopExit(Args args) {
  PlayerData::StoreCachedFile();
  return BaseMenu::WillPopExit(std::move(args));
}

Task<> FuseMenu::WillPopEnter(Args args) {
  Refresh();  // The shop may have brought more to fuse.
  return BaseMenu::WillPopEnter(std::move(args));
}

void FuseMenu::EmptySlots() {
  // Keeps the number of slots, since other methods read slot 0 without a check.
  itemSpents.assign(itemSpents.size(), nullptr);
  _itemTarget = nullptr;
}

// The screen has three slots. A recipe of two parts uses two of them, one of five would still use
// three, and without a recipe all three count.
int FuseMenu::SlotCount() const {
  return static_cast<int>(_ruleCache ? std::min(_ruleCache->rules.size(), itemSpents.size()) : itemSpents.size());
}

bool FuseMenu::IsFull() const {
  return std::ranges::all_of(itemSpents.begin(), itemSpents.begin() + SlotCount(),
                             [](const ItemPtr& item) { return item != nullptr; });
}

bool FuseMenu::CanAddMaterialItem(const ItemPtr& item) const {
  if (item->Quantity <= 0) return false;
  if (!itemSpents[0]) return true;
  // Compares pointers, so the same piece cannot go in twice while another copy of it can. A main
  // piece without a recipe takes no materials.
  return std::ranges::count(itemSpents, item) == 0 && _ruleCache && IsAllowInRule(*item, *_ruleCache, itemSpents);
}

void FuseMenu::Refresh() {
  // Has to come first: the slot count, the full test and the grid's dimming all depend on the
  // recipe.
  _ruleCache = _itemTarget ? GetRecipe(kind.recipes, *_itemTarget) : nullptr;
  const bool isFull = IsFull();
  ShowPart(_quickFuseButton, !_itemTarget && HasQuickFuse(kind));
  goDesc->SetActive(!_itemTarget);
  ShowPart(buttonFuse, _itemTarget != nullptr);
  buttonFuse->SetActiveButton(isFull);
  ShowParts(fxCanFuse, isFull);
  PlayForge(false);
  if (m_FuseAnimator) m_FuseAnimator->SetBool("canFuse", isFull);
  ShowResult();
  UIListItemSpent->SetCountItemSpent(SlotCount());
  for (int i = 0; i < std::ssize(itemSpents); ++i) ShowSlot(i).Forget();
  ShowGrid();
}

void FuseMenu::PlayForge(bool forging) {
  // Refresh calls this at each change, and the early return keeps the running animation from
  // starting over.
  if (std::exchange(isForging, forging) == forging) return;
  if (m_BlacksmithMan) m_BlacksmithMan->figure.SetAnimation(0, isForging ? m_FusableAnimation : m_IdleAnimation, true);
  if (m_FuseAnimator) m_FuseAnimator->SetBool("fusing", isForging);
}

void FuseMenu::ShowResult() {
  ShowPart(UIItemResult, _itemTarget != nullptr);
  _itemResult = nullptr;
  if (!_itemTarget) return;
  // Made on the main piece's present step and then raised by the same FuseItem that a real fuse
  // uses. Working on a copy leaves the owned item untouched.
  _itemResult = kind.MakeSample(*_itemTarget, FusePiece(*_itemTarget).rarity, FusePiece(*_itemTarget).star);
  FuseItem(kind, *_itemResult);
  UIItemResult->SetShowInforIsMine(false);
  UIItemResult->SetData(_itemResult).Forget();
  ShowGain(*gain);
}

Task<> FuseMenu::ShowSlot(int index) {
  const Ref<UIBaseItem> slot = UIListItemSpent->UIItem.at(index);
  ItemPtr shown = itemSpents[index];
  const EquipmentFuseRulePart* wanted = nullptr;
  // An empty slot that the recipe asks for shows a sample of the main piece at the rarity and star
  // wanted there. Such a slot gets no click action, as there is nothing to take out.
  if (!shown && _ruleCache && index < std::ssize(_ruleCache->rules)) {
    wanted = &_ruleCache->rules[index];
    shown = kind.MakeSample(*_itemTarget, wanted->slotInclude, wanted->slot_star);
  }
  const bool isAnyOfKind = wanted && wanted->slotType == EquipemntFuseSlotType::Same;
  slot->SetBlack(wanted && wanted->slotType != EquipemntFuseSlotType::Any);
  UIBaseItem::ClickAction onClick;
  if (!wanted) onClick = [this](const Ref<UIBaseItem>& clicked) { HandleOnClickSlot(clicked); };
  co_await slot->SetData(shown, std::move(onClick), {}, 0, 0, {}, false);
  // Another Refresh may have given the slot a different item during the wait, and the older call
  // must not restyle it.
  if (!shown || slot->Data() != shown) co_return;
  const Ref<IBaseItem> view = slot->CurrentItem();
  // The scale is set in both cases, because the view may have been shrunk for an earlier sample.
  view->icon->GetTransform().SetLocalScale(Vec3(isAnyOfKind ? kKindIconScale : 1));
  if (isAnyOfKind) ShowAnyOfKind(*view);
}

void FuseMenu::ShowGrid() {
  ItemList items = ListItems();
  std::vector<bool> isUnfit;
  // One flag per item in the same order, worked out before the list is moved away.
  for (const ItemPtr& item : items) isUnfit.push_back(!CanAddMaterialItem(item));
  inventory->SetData(
      std::move(items), [this](const Ref<UIBaseItem>& cell) { HandleOnClickInventory(cell); }, false,
      std::move(isUnfit), UIInventory::kLeastSlots, true, [this](IBaseItem& view) { MarkItem(view); });
}

void FuseMenu::MarkItem(IBaseItem& view) {
  const ItemPtr& item = view.uiBaseItem->Data();
  view.uiBaseItem->SetActiveClaim(item && std::ranges::count(itemSpents, item) > 0);
}

void FuseMenu::HandleOnClickInventory(const Ref<UIBaseItem>& cell) {
  if (!_canClickButtonFuse || IsFull() || cell->IsBlack()) return;
  const ItemPtr item = cell->Data();
  const bool isKit = item->ItemType == ItemType::Kit;
  SoundFXWrapper::PlaySFXSelectItem();
  if (!_itemTarget && isKit) return PopupUtility::ShowToast({"common", cannotusemainfuse});

  // There is a free slot to find, because IsFull was false above, and it lies within the recipe's
  // slots.
  ItemPtr& slot = *std::ranges::find(itemSpents, nullptr);
  // A kit stack may hold many, so the slot gets its own copy with a quantity of 1 and the stack in
  // the grid stays as it is.
  slot = isKit ? item->Clone() : item;
  if (isKit) slot->Quantity = 1;
  const auto isSameStep = [&] {
    const FusePiece main(*_itemTarget), added(*item);
    return main.dbKey == added.dbKey && main.rarity == added.rarity && main.star == added.star;
  };
  // Of two copies at the top, the one chosen last is kept.
  if (!_itemTarget || (!isKit && FusePiece(*_itemTarget).rarity >= ItemRarity::Mythic && isSameStep())) {
    // Both copies are on the same step, so the recipe stays the same. The piece chosen earlier
    // becomes a material and is used up by the fuse.
    _itemTarget = item;
  }
  Refresh();
}

void FuseMenu::HandleOnClickSlot(const Ref<UIBaseItem>& slot) {
  if (!_canClickButtonFuse) return;
  const ItemPtr item = slot->Data();
  if (item == _itemTarget || item == itemSpents[0]) {
    SoundFXWrapper::PlaySFXFuseDeSelectItem();
    // The other slots were filled to suit this main piece, so they are emptied with it.
    EmptySlots();
  } else {
    // Leaves a gap between the other pieces, which the next piece chosen fills.
    std::ranges::replace(itemSpents, item, nullptr);
  }
  Refresh();
}

Task<> FuseMenu::ClickButtonFuse() {
  if (!_canClickButtonFuse || !IsFull()) co_return;
  // Lowered before the first wait, so that a second click cannot fuse the same items again.
  _canClickButtonFuse = false;
  dontHandleBackKey = true;

  // Held in a local, since EmptySlots drops the menu's own pointer.
  const ItemPtr main = _itemTarget;
  ItemList materials;
  std::ranges::copy_if(itemSpents, std::back_inserter(materials),
                       [&](const ItemPtr& item) { return item && item != main; });
  // The fuse is done before the waits, so the items do not depend on the show being seen to its
  // end.
  Fuse(kind, *main, materials, *questManager);
  ShowPart(buttonFuse, false);
  // Switched off and on again so that the effect starts from its beginning.
  ShowPart(FX, false);
  ShowPart(FX, true);
  PlayForge(true);
  if (m_FuseAnimator) m_FuseAnimator->SetBool("canFuse", false);
  co_await Delay(TimeDelayShowPopup, DestroyToken());

  co_await ShowForged(main);
  dontHandleBackKey = false;
  // The materials are used up by now and must leave the slots before Refresh draws them.
  EmptySlots();
  SoundFXWrapper::PlaySoundFuse();
  Refresh();
  Announce();
  co_await Delay(kPauseAfterFuse, DestroyToken());
  ShowPart(FX, false);
  _canClickButtonFuse = true;
}

void FuseMenu::ClickButtonQuickFuse() {
  const ItemList fused = QuickFuse(kind, *questManager);
  if (fused.empty()) return;
  PopupUtility::ShowPopupReward(fused);
  Refresh();
  Announce();
}

void FuseMenu::Announce() {
  // The selected hero may be wearing a piece that was just raised, so its stats are announced
  // along with the inventory.
  Bus::Publish(ChangeHeroStat{PlayerData::Manager().HeroRoammingData->HeroSelected});
  Bus::Publish(RefreshScreenInventory{});
}

// FuseMenu itself is abstract and cannot be created, so it is not registered here.
REGISTER_COMPONENT(UIFuseGain)
