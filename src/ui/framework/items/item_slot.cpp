/*
 * Shows an item in a slot through a view made for its kind, and handles clicks on it. SetData
 * stores the item, finds the saved pick of a choose-one item, and hands over to Refresh, which
 * loads, fills and shows the view. Loading takes time and slots are bound anew, so Refresh drops a
 * result that a later call has overtaken. A pick made in the popup comes back through TakePick,
 * which refreshes the slot.
 */
#include "ui/framework/items/item_slot.h"

#include "domain/player/player_data.h"
#include "domain/records/item_select_record.h"
#include "domain/rewards/reward_lists.h"
#include "platform/assets/assets.h"
#include "platform/assets/instantiate.h"
#include "platform/core/scope.h"
#include "platform/ui/button.h"
#include "platform/ui/image.h"
#include "platform/ui/label.h"
#include "ui/framework/navigation/screen_navigator.h"
#include "ui/framework/popup_utility.h"
#include "ui/framework/tooltips/tooltips.h"
#include "ui/framework/widgets/show.h"

namespace {

constexpr float kDrawnSize = 128;      // of its parts
constexpr float kSmallestAmount = 24;  // on the canvas

// The key is both the asset to load and the object name by which GetBaseItemData finds a view
// again, so the two must stay equal.
const char* ViewKey(ItemType type) {
  switch (type) {
    case ItemType::Equipment:
      return "UIBaseEquipment";
    case ItemType::ItemSelect:
      return "UIBaseItemSelect";
    case ItemType::Kit:
      return "UIBaseEquipmentKit";
    case ItemType::Rune:
      return "UIBaseRune";
    case ItemType::Artifact:
      return "UIBaseArtifact";
    case ItemType::ArtifactShard:
      return "UIBaseArtifactShard";
    default:
      return "IBaseItem";
  }
}

/// The amount in a small slot is written larger than its other parts, so that it can be read on a phone.
void KeepReadable(Label& amount, float slotScale) {
  TextStyle style = amount.Style();
  // For a text size of 20 in a slot scaled by 0.5, growth is 24 / (20 * 0.5) = 2.4. The size
  // becomes 48, which is drawn as 24, and the label grows in height by the same factor.
  const float growth = kSmallestAmount / (style.size * slotScale);
  if (growth <= 1) return;
  style.size *= growth;
  amount.SetStyle(style);
  amount.GetRectTransform().SetSize(kAxisY, amount.LocalRect().Size().y * growth);
}

}  // namespace

void UIBaseItem::Inject(Scope& scope) { Resolver = scope; }

void UIBaseItem::OnBind() {
  ListCell::OnBind();
  if (slotSize > 0) SetSize(slotSize);
}

void UIBaseItem::SetSize(float size) {
  GetRectTransform().SetSize(Vec2(size));
  // A size of 64 scales the parts by 64 / 128 = 0.5. Set the size before the first view is built,
  // because KeepReadable reads this scale just once for each view.
  const Vec3 scale(size / kDrawnSize);
  for (const Ref<SceneObject>& part : {goBlack, goClaim, goHighlight}) {
    if (part) part->GetTransform().SetLocalScale(scale);
  }
  transformInit->SetLocalScale(scale);
}

void UIBaseItem::OnStart() {
  buttonClick->onClick.Subscribe(this, &UIBaseItem::OnClickButton);
  std::erase(_itemCaches, nullptr);
}

Task<> UIBaseItem::SetData(ItemPtr item, ClickAction onClick, std::string source, int indexSelectRow,
                           int indexSelectColumn, ItemPtr owned, bool canShowInfo) {
  data = std::move(item);
  OnClick = std::move(onClick);
  buttonClick->SetEnabled(data != nullptr);  // The ring of the keys passes by an empty one.
  // What belonged to the former item is cleared here, as slots are reused. The black and claimed
  // states stay until their setters are called.
  dataSelect = nullptr;
  userData = std::move(owned);
  CanShowInfo = canShowInfo;
  showsQuantity = true;
  keySelect.clear();

  if (data && data->ItemType == ItemType::ItemSelect && !source.empty()) {
    keySelect = Utils::GetKeyItemSelect(source, indexSelectRow, indexSelectColumn);
    auto& picks = PlayerData::Manager().ItemSelectRoamingData;
    dataSelect = picks->GetItem(keySelect);
    if (!dataSelect) {
      // The automatic pick is saved at once, so the next bind under this key finds the same one.
      dataSelect = Utils::GetDataAutoSelect(*data);
      picks->SetItem(keySelect, dataSelect);
      picks.Save();
    }
  }
  return Refresh();
}

Task<> UIBaseItem::Refresh() {
  // If item B is bound while A still loads, the count goes from 1 to 2, and A's load ends at the
  // check below instead of covering B. Emptying the slot raises the count too, so a late view
  // cannot fill it.
  const int thisRefresh = ++refreshes;
  ShowParts(_itemCaches, false);
  if (data) {
    const Ref<IBaseItem> view = co_await GetBaseItemData(data->ItemType);
    if (thisRefresh != refreshes) co_return;
    _currentItem = view;
    ShowPart(view, true);
    view->SetData(data, userData, this);
    // Covers a SetActiveQuantity(false) that came while this view was loading.
    if (!showsQuantity) view->SetActiveQuantity(false);
  }
  SetActiveClaim(isClaimed);
}

Task<Ref<IBaseItem>> UIBaseItem::GetBaseItemData(ItemType itemType) {
  const std::string key = ViewKey(itemType);
  co_await Assets::Fetch(key).WithCancellation(DestroyToken());
  // Searching after the wait lets two overlapping loads of one kind share a view: the second finds
  // what the first has built.
  for (const Ref<IBaseItem>& view : _itemCaches | std::views::reverse) {
    if (view && view->Owner().name == key) co_return view;
  }
  // Built hidden, because the bind that asked for it may be outdated by now; Refresh shows it.
  const Ref<IBaseItem> view =
      Instantiate<IBaseItem>(key, {.parent = transformInit, .scope = Resolver.Get(), .active = false});
  if (view->textQuantity) KeepReadable(*view->textQuantity, transformInit->LocalScale().x);
  co_return _itemCaches.emplace_back(view);
}

Task<> UIBaseItem::OnClickButton() {
  OnClick2(this);
  if (!data) co_return;
  // The slot may be destroyed while the popup is open or loading, so the callbacks and the code
  // after the wait test this reference before they use the slot.
  const Ref<UIBaseItem> self = this;
  // A choose-one item opens its popup even when CanShowInfo is false.
  if (data->ItemType == ItemType::ItemSelect) {
    const PopupItemSelectData choice{data,
                                     [self](ItemPtr pick) {
                                       if (self) self->HandleOnSelectItem(pick);
                                     },
                                     [self](ItemPtr pick) {
                                       if (self) self->HandleOnClaimItem(pick);
                                     },
                                     ItemSelectData.CanClaim, keySelect};
    co_await ScreenNavigator::ContainerManager()->LoadModalAsync("PopupItemSelect", {choice});
  } else if (CanShowInfo) {
    PopupUtility::ShowItemInfo(data, GetTransform().Position(), isMine).Forget();
  }
  // A copy, because the action may bind the slot anew.
  if (self && OnClick) ClickAction{OnClick}(self);
}

// The pick is stored before the event, so listeners already see it in `dataSelect`. The action is
// taken by value, so a listener may replace ItemSelectData without destroying the one about to
// run.
void UIBaseItem::TakePick(const ItemPtr& pick, const Event<ItemPtr>& event, std::function<void(ItemPtr)> action) {
  dataSelect = pick;
  event(pick);
  Refresh().Forget();
  if (action) action(pick);
}

void UIBaseItem::SetBlack(bool black) { ShowPart(goBlack, isBlack = black); }

void UIBaseItem::SetActiveClaim(bool claimed) { ShowPart(goClaim, isClaimed = claimed); }

void UIBaseItem::SetActiveClaimAndBlack(bool isActive) {
  SetActiveClaim(isActive);
  SetBlack(isActive);
}

void UIBaseItem::SetActiveHighlight(bool activeHighlight) { ShowPart(goHighlight, activeHighlight); }

void UIBaseItem::SetHighlightColor(Color color) {
  const Ref<Image> image = goHighlight->GetComponent<Image>();
  image->box->fill = color;
  // The glow takes the new colour but keeps its own strength.
  image->box->glow = color.WithAlpha(image->box->glow.a);
}

// The amount is not remembered: without a loaded view nothing happens, and the next Refresh fills
// the view from the item again.
void UIBaseItem::SetSetQuantity(int64_t quantity) {
  if (_currentItem) _currentItem->SetTextQuantity(quantity);
}

void UIBaseItem::SetActiveQuantity(bool isActive) {
  showsQuantity = isActive;
  if (_currentItem) _currentItem->SetActiveQuantity(isActive);
}

void UIBaseItem::InvokeRefresh() const {
  if (refresh) refresh->OnRefresh().Forget();
}

void UIBaseItem::ShowTooltip(std::string title, std::string desc) {
  PopupUtility::ShowToolTip(std::move(title), std::move(desc), GetTransform().Position()).Forget();
}

Task<Ref<UIToolTip>> UIBaseItem::GetToolTip() {
  co_await Assets::Fetch("UIToolTip").WithCancellation(DestroyToken());
  // Tested after the wait, so that overlapping calls share one tooltip.
  if (!_toolTip) _toolTip = Instantiate<UIToolTip>("UIToolTip", GetTransform());
  co_return _toolTip;
}

REGISTER_COMPONENT(UIBaseItem)
