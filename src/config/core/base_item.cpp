/*
 * Parses, compares, copies and merges item records. Merging rests on IsSameItem, which ignores the
 * amount: AddToSameItem looks for the first record of the same thing and raises its Quantity in
 * place. CombineItems does this to the records it is handed, whereas CombineBaseItem works on
 * clones and leaves its input as it was.
 */
#include "config/core/base_item.h"

#include <algorithm>
#include <stdexcept>

#include "platform/text/format.h"
#include "platform/text/strings.h"

REGISTER_TYPE(BaseItem)

namespace {

/// False when the list has no record of that thing.
bool AddToSameItem(const ItemList& items, const BaseItem& added) {
  const auto same = std::ranges::find_if(items, [&](const ItemPtr& item) { return item->IsSameItem(added); });
  if (same == items.end()) return false;
  (*same)->Quantity += added.Quantity;
  return true;
}

}  // namespace

BaseItem::BaseItem(std::string_view param) {
  const std::vector<std::string> parts = Strings::Split(param, ";");
  // Parts past the fourth are ignored. "7;100;0;2" gives id 7, amount 100, type number 0 and
  // promotion 2.
  if (parts.size() < 4) throw std::invalid_argument(Format("The item text \"{0}\" needs four parts", param));
  SetData(Parse<int>(parts[0]), Parse<int64_t>(parts[1]), static_cast<::ItemType>(Parse<int>(parts[2])),
          Parse<int>(parts[3]));
}

BaseItem::BaseItem(int id, int64_t quantity, ::ItemType type, int branchType, std::string customPathIcon, int promote)
    : DbKey(id),
      Quantity(quantity),
      ItemType(type),
      BranchType(branchType),
      Promote(promote),
      CustomPathIcon(std::move(customPathIcon)) {}

void BaseItem::SetData(int id, int64_t quantity, ::ItemType type, int promote) {
  DbKey = id;
  Quantity = quantity;
  ItemType = type;
  Promote = promote;
}

void BaseItem::SetData(const BaseItem& item) {
  SetData(item.DbKey, item.Quantity, item.ItemType, item.Promote);
  // The four-value overload leaves BranchType alone, so it is copied separately.
  BranchType = item.BranchType;
}

// Because uniqueKey counts, two owned instances with different keys stay apart even when all else
// matches.
bool BaseItem::IsSameItem(const BaseItem& item) const {
  return DbKey == item.DbKey && ItemType == item.ItemType && BranchType == item.BranchType &&
         uniqueKey == item.uniqueKey && Promote == item.Promote;
}

std::string BaseItem::ToString() const {
  return Format("{0} {1} <color=green>{2}</color> {3}", DbKey, ItemType, Quantity, Promote);
}

ItemPtr BaseItem::CloneItem() const {
  ItemPtr copy = ShallowClone(*this);
  // The icon is not among the listed fields, so the shallow clone is not relied on for it.
  copy->CustomPathIcon = CustomPathIcon;
  return copy;
}

void BaseItemExtensions::CombineItems(ItemList& items, const ItemList& itemsToCombine) {
  if (items.empty()) {
    items = itemsToCombine;
    return;
  }
  for (const ItemPtr& item : itemsToCombine) {
    // With 5 gems in the list, adding gold 10 and gold 20 appends the first gold record and then
    // raises it to 30, which the caller's list sees too.
    if (!AddToSameItem(items, *item)) items.push_back(item);
  }
}

ItemList BaseItemExtensions::CombineBaseItem(const ItemList& items) {
  ItemList combined;
  // Walking backwards puts the last thing first: A 2, B 1, A 3 becomes A 5, B 1.
  for (auto item = items.rbegin(); item != items.rend(); ++item) {
    if (!AddToSameItem(combined, **item)) combined.push_back((*item)->Clone());
  }
  return combined;
}
