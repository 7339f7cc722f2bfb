#pragma once

#include <functional>
#include <memory>
#include <vector>

#include "config/core/base_item.h"
#include "platform/ui/recycling_list.h"

class Button;
class UIBaseItem;

/// The pick that all the entries of one list share.
struct ItemCurrentSelectRef {
  int currentSelectIndex = -1;
};

/// One choice in a list of them.
struct ItemSelectData {
  ItemPtr item;
  int index = 0;
  std::shared_ptr<ItemCurrentSelectRef> currentSelect;
  std::function<void(int)> onSelected;
  bool isPreview = false;  // only to look at
};

struct ItemSelectRowData {
  std::vector<ItemSelectData> rowItems;
  int id = 0;
};

/// An item that can be picked, marked while it is.
class UIItemSelect : public Component {
 public:
  void SetData(ItemPtr item, int indexSelect, int index, std::function<void(int)> onClick, bool isPreview = false);
  void SetData(const ItemSelectData& entry);

  void OnCreate() override;

 private:
  Ref<UIBaseItem> baseItem;
  std::vector<Ref<SceneObject>> goSelects;
  Ref<Button> buttonSelect;
  FIELDS(UIItemSelect, baseItem, goSelects, buttonSelect)

  std::function<void(int)> _onClick;
  int _index = 0;
};

/// One row of a scrolling list of choices.
class UIListItemSelect : public ListCell {
 public:
  void SetData(const ItemSelectRowData& row);

 private:
  std::vector<Ref<UIItemSelect>> _items;
  FIELDS(UIListItemSelect, _items)
};
