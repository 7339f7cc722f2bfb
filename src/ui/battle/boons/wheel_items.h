#pragma once

#include "combat/boons/boon.h"
#include "ui/framework/icons/item_icons.h"
#include "ui/framework/popups/wheel_item.h"

// Whatever shows the wheel grants its prize, so neither of these claims anything.

/// A boon on a wheel.
class BoonWheelItem : public IWheelItem {
 public:
  explicit BoonWheelItem(int boonId) : boon(FindBoon(boonId)) {}

  Task<Sprite> GetIcon() override { return Completed(boon ? boon->icon : Sprite()); }
  void Claim() override {}

 private:
  BoonPtr boon;
};

/// An item on a wheel. Its quantity is the item's own.
class ResourceWheelItem : public IWheelItem {
 public:
  explicit ResourceWheelItem(ItemPtr item) : baseItem(std::move(item)) { Id = baseItem->DbKey; }

  int64_t Quantity() const override { return baseItem->Quantity; }
  void SetQuantity(int64_t value) override { baseItem->Quantity = value; }
  Task<Sprite> GetIcon() override { return Utils::GetIcon(*baseItem); }
  void Claim() override {}

 private:
  ItemPtr baseItem;
};
