/*
 * Shows the prizes of a wheel in a recycling list, with the popup as the list's delegate. The list
 * asks it for the number, size and views of its cells, and the popup answers from the data it was
 * opened with. A cell remembers its current prize, to tell whether an icon that has loaded is
 * still wanted.
 */
#pragma once

#include <memory>
#include <vector>

#include "platform/ui/recycling_list.h"
#include "ui/framework/popups/wheel_item.h"
#include "ui/framework/windows/base_popup.h"

class Image;
class Label;

struct PopupMachineWheelData {
  std::vector<std::shared_ptr<IWheelItem>> _wheelDatas;
  std::shared_ptr<IWheelItem> _target;
};

/// A prize on the reel.
class UIMachineWheelItem : public ListCell {
 public:
  Task<> SetData(std::shared_ptr<IWheelItem> item);

 private:
  Ref<Image> m_Icon;
  Ref<Label> m_Quantity;
  FIELDS(UIMachineWheelItem, m_Icon, m_Quantity)

  std::shared_ptr<IWheelItem> data;
};

/// Lists the prizes of a wheel on a reel. Its argument is a `PopupMachineWheelData`.
class PopupMachineWheel : public BasePopup, public IListDelegate {
 public:
  Task<> Initialize(Args args) override;

  int GetNumberOfCells(RecyclingList&) override { return static_cast<int>(_popupData._wheelDatas.size()); }
  // Cells share one size, so the index is ignored.
  float GetCellViewSize(RecyclingList&, int) override { return _size; }
  Task<Ref<ListCell>> GetCellView(Ref<RecyclingList> list, int dataIndex) override;

 private:
  Ref<RecyclingList> _scroller;
  AssetRef cell;
  float _size = 0;
  FIELDS(PopupMachineWheel, _scroller, cell, _size)

  PopupMachineWheelData _popupData;
};
