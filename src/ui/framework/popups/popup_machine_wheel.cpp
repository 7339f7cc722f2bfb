/*
 * Fills a reel with wheel prizes: the popup hands the list its cells on demand, and each cell
 * loads its own icon.
 */
#include "ui/framework/popups/popup_machine_wheel.h"

#include "platform/ui/image.h"
#include "platform/ui/label.h"

Task<> UIMachineWheelItem::SetData(std::shared_ptr<IWheelItem> item) {
  data = item;
  const Sprite icon = co_await item->GetIcon().WithCancellation(DestroyToken());
  // The cell may have been given another prize while the icon loaded; without this check the old
  // icon could replace the new one.
  if (data != item) co_return;
  m_Icon->sprite = icon;
  m_Quantity->SetText(std::to_string(item->Quantity()));
}

Task<> PopupMachineWheel::Initialize(Args args) {
  args.Read(_popupData);
  if (!_scroller->Delegate()) _scroller->SetDelegate(this);
  _scroller->ReloadData();
  return BasePopup::Initialize(args);
}

Task<Ref<ListCell>> PopupMachineWheel::GetCellView(Ref<RecyclingList> list, int dataIndex) {
  const Ref<UIMachineWheelItem> view = list->GetCellView<UIMachineWheelItem>(cell);
  co_await view->SetData(_popupData._wheelDatas.at(dataIndex));
  co_return view;
}

REGISTER_COMPONENT(UIMachineWheelItem)
REGISTER_COMPONENT(PopupMachineWheel)
