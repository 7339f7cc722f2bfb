/*
 * Feeds a recycling list from a count and a cell template: the list asks its delegate for cells,
 * and each one is filled through SetDataItem before it is handed over.
 */
#include "ui/framework/widgets/base_enhanced_scroller.h"

void BaseEnhancedScroller::OnBind() {
  if (!scrollRect) scrollRect = GetComponent<RecyclingList>();
}

void BaseEnhancedScroller::Reload(float position) {
  // The list needs its delegate before it loads, and one set earlier stays.
  if (!scrollRect->Delegate()) scrollRect->SetDelegate(this);
  scrollRect->ReloadData(position);
}

void BaseEnhancedScroller::RefreshEnhancedScroller(int jumpToDataIndex) {
  Init();
  if (jumpToDataIndex >= 0 && scrollRect->Owner().IsActive()) scrollRect->JumpToDataIndex(jumpToDataIndex);
  // Comes after the jump, so that the cells then in view are the ones filled.
  RefillActiveCells();
}

void BaseEnhancedScroller::RefillActiveCells() {
  for (const Ref<ListCell>& cell : scrollRect->ActiveCells()) SetDataItem(cell, cell->DataIndex());
}

Task<Ref<ListCell>> BaseEnhancedScroller::GetCellView(Ref<RecyclingList> list, int dataIndex) {
  const Ref<ListCell> cell = list->GetCellView(cellTemplate.key);
  SetDataItem(cell, dataIndex);
  return Completed(cell);
}

REGISTER_COMPONENT(BaseEnhancedScroller)
