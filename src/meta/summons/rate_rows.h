#pragma once

#include <memory>

#include "meta/gacha/rate_tables.h"
#include "platform/ui/recycling_list.h"

/// An entry of the list of odds.
class UIBaseTableItem : public ListCell {
 public:
  virtual void SetData(std::shared_ptr<IDataTable> dataTable) { datas = std::move(dataTable); }

 protected:
  std::shared_ptr<IDataTable> datas;

 private:
  FIELDS(UIBaseTableItem)
};
