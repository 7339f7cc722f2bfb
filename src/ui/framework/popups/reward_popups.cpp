/*
 * Shows items in four popups: a list just received, a notice with an OK button, a list to confirm,
 * and a box opened item by item. They differ in when the caller's action runs: PopupRewardItem and
 * PopupUseItem call it themselves after asking the base class to close, while PopupConfirmReward
 * passes it to Close as the callback.
 */
#include "ui/framework/popups/reward_popups.h"

#include <algorithm>

#include "config/core/localize_utils.h"
#include "config/sound/sound_fx_wrapper.h"
#include "platform/ui/button.h"
#include "platform/ui/first_choice.h"
#include "platform/ui/label.h"
#include "platform/ui/layout.h"
#include "ui/framework/items/item_lists.h"
#include "ui/framework/items/item_slot.h"
#include "ui/framework/utils/text_utils.h"

using LocalizeUtils::GetLocalizeCommon;

namespace {

constexpr int kLongestRow = 7;

}  // namespace

Task<> PopupRewardItem::Initialize(Args args) {
  SoundFXWrapper::PlaySFXRewardItem();
  ItemList items;
  std::string title;
  if (!args.Empty()) args.Read(items, onClose, title);
  if (const Ref<GridLayout> rows = item->GetComponentInChildren<GridLayout>(Inactive::Include)) {
    // Up to 7 items share one row and more are split over two: 8 give 4 columns, 9 give 5, and an
    // empty list still gets 1.
    const int count = static_cast<int>(items.size());
    rows->columns = count > kLongestRow ? (count + 1) / 2 : std::max(count, 1);
  }
  item->SetData(items, {}, true, {}, false);
  textTitle->SetText(title.empty() ? GetLocalizeCommon("rewards") : title);
  return BasePopup::Initialize(args);
}

void PopupRewardItem::Close(std::function<void()> callback) {
  // Taken out first, so that a second Close does not run it again.
  const auto action = std::exchange(onClose, {});
  BasePopup::Close(std::move(callback));
  if (action) action();
}

void PopupUseItem::OnCreate() {
  BasePopup::OnCreate();
  buttonOk->onClick.Subscribe(this, &PopupUseItem::HandleOnClickButtonOK);
}

Task<> PopupUseItem::Initialize(Args args) {
  ItemList items;
  std::string title;
  std::string desc;
  if (!args.Empty()) args.Read(items, onOK, title, desc);
  item->SetData(items, {}, true, {}, true);
  textTitle->SetText(title.empty() ? GetLocalizeCommon("notice") : title);
  textDesc->SetText(desc);
  // Read by position, as the fifth argument may be left out.
  buttonOk->GetComponent<FirstChoice>()->isPaid = args.GetOr(4, false);
  return BasePopup::Initialize(args);
}

void PopupUseItem::HandleOnClickButtonOK() {
  Close();
  if (onOK) onOK();
}

void PopupConfirmReward::OnCreate() {
  BasePopup::OnCreate();
  _confirmBtn->onClick.Subscribe(this, &PopupConfirmReward::OnRewards);
}

Task<> PopupConfirmReward::Initialize(Args args) {
  args.Read(data);
  // Only a missing title gets the default; an empty one is shown as it is.
  _titleTxt->SetText(data.title.value_or(titleDefaultLcl.Text()));
  _descTxt->SetText(data.desc.value_or(descDefaultLcl.Text()));
  _rewards->SetData(data.rewards, {}, true, {}, true);
  return BasePopup::Initialize(args);
}

void PopupOpenBox::OnCreate() {
  BasePopup::OnCreate();
  buttonNext->onClick.Subscribe(this, &PopupOpenBox::OnClickNext);
}

Task<> PopupOpenBox::Initialize(Args args) {
  if (!args.Empty()) args.Read(datas);
  index = 0;
  Refresh();
  return BasePopup::Initialize(args);
}

void PopupOpenBox::Next() {
  ++index;
  Refresh();
}

void PopupOpenBox::Refresh() {
  // Throws if the index is past the end, which includes an empty box.
  const ItemPtr& shown = datas.at(index);
  textTitle->SetText(Utils::GetTitle(*shown));
  item->SetData(shown).Forget();
  // Of 3 items, the first leaves 2; at 0 the hint changes to closing, which is what OnClickNext
  // then does.
  textItemRemaining->SetText(GetLocalizeCommon("item_remaining", {Remaining()}));
  textTap->SetKey({"common", Remaining() < 1 ? "tab_to_close" : "tab_to_continues"});
}

REGISTER_COMPONENT(PopupRewardItem)
REGISTER_COMPONENT(PopupUseItem)
REGISTER_COMPONENT(PopupConfirmReward)
REGISTER_COMPONENT(PopupOpenBox)
