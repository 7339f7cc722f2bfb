#pragma once

#include "platform/data/asset_ref.h"
#include "platform/ui/recycling_list.h"

/// The delegate of a recycling list whose cells are of one template and size. A subclass fills them in `SetDataItem`.
class BaseEnhancedScroller : public Component, public IListDelegate {
 public:
  /// Loads the list anew, from its start.
  virtual void Init() { Reload(0); }
  /// Reloads, and jumps to an entry unless it is negative.
  virtual void RefreshEnhancedScroller(int jumpToDataIndex = -1);

  virtual int CountData() const { return countData; }
  virtual void SetCountData(int count) { countData = count; }
  virtual void SetDataItem(Ref<ListCell> item, int dataIndex) {}

  int GetNumberOfCells(RecyclingList&) override { return CountData(); }
  float GetCellViewSize(RecyclingList&, int) override { return cellViewSize; }
  Task<Ref<ListCell>> GetCellView(Ref<RecyclingList> list, int dataIndex) override;
  void OnBind() override;

  Ref<RecyclingList> scrollRect;  // that of its own object, unless set

 protected:
  /// `position` runs from 0 at the start to 1 at the end.
  void Reload(float position);
  void RefillActiveCells();

  AssetRef cellTemplate;
  float cellViewSize = 100;
  FIELDS(BaseEnhancedScroller, scrollRect, cellTemplate, cellViewSize)

 private:
  int countData = 0;
};
