#pragma once

#include <cstdint>
#include <memory>
#include <string>
#include <string_view>
#include <typeinfo>
#include <vector>

#include "config/enums/item_types.h"
#include "platform/data/fields.h"

/// So many of a thing: a reward, a cost, a drop, a stack in the inventory. Owned equipment, runes and artifacts derive
/// from it, so lists hold it by pointer. A derived class needs REGISTER_TYPE to be cloned.
class BaseItem {
 public:
  BaseItem() = default;
  /// Reads "id;amount;item type number;promotion". Throws std::invalid_argument.
  explicit BaseItem(std::string_view param);
  BaseItem(int64_t quantity, ::ItemType type) : Quantity(quantity), ItemType(type) {}
  BaseItem(int id, int64_t quantity, ::ItemType type, int branchType = 0, std::string customPathIcon = {},
           int promote = 0);
  BaseItem(const BaseItem&) = default;
  BaseItem& operator=(const BaseItem&) = default;
  virtual ~BaseItem() = default;

  void SetData(int id, int64_t quantity, ::ItemType type, int promote);
  /// Leaves `uniqueKey` and the icon as they are.
  void SetData(const BaseItem& item);

  /// Whether both name the same thing, in whatever amount.
  bool IsSameItem(const BaseItem& item) const;
  bool IsSameItem(const std::shared_ptr<const BaseItem>& item) const { return item && IsSameItem(*item); }

  /// A copy of the same dynamic type. Throws std::bad_cast when that is no T.
  template <class T = BaseItem>
  std::shared_ptr<T> Clone() const {
    auto copy = std::dynamic_pointer_cast<T>(CloneItem());
    if (!copy) throw std::bad_cast();
    return copy;
  }

  virtual std::string ToString() const;

  int DbKey = 0;  // the id within the item type; 0 where there is only one thing, as with gems
  int64_t Quantity = 0;
  ::ItemType ItemType = ItemType::Gem;
  int BranchType = 0;  // the rarity of gear; -1 on the equipment shard that fits every slot
  int uniqueKey = 0;   // from 1 on an owned instance; -1 on a copy made for display
  int Promote = 0;
  std::string CustomPathIcon;  // a sprite to show in place of the usual one; not saved

 private:
  /// Copies the listed fields and the icon. A class with more to keep overrides it.
  virtual std::shared_ptr<BaseItem> CloneItem() const;

  FIELDS(BaseItem, DbKey, Named("quantity", Quantity), ItemType, BranchType, uniqueKey, Named("promote", Promote))
};

using ItemPtr = std::shared_ptr<BaseItem>;
using ItemList = std::vector<ItemPtr>;

inline ItemPtr MakeItem(ItemType type, int64_t quantity, int id = 0) {
  return std::make_shared<BaseItem>(id, quantity, type);
}

namespace BaseItemExtensions {

/// Adds the second list to the first. Its records are appended themselves and may be added to later, so never pass the
/// shared records of a table. Into an empty list they go unmerged.
void CombineItems(ItemList& items, const ItemList& itemsToCombine);

/// Copies that hold each thing once, the thing that occurs last coming first.
ItemList CombineBaseItem(const ItemList& items);

}  // namespace BaseItemExtensions
