#pragma once

#include "config/core/base_item.h"
#include "ui/framework/windows/decorator.h"

class Button;
class CanvasGroup;
class Image;
class Label;
class UIBaseItem;

/// Brings the items that a popup shows in one by one, and makes something of the great ones. A press shows all at once.
/// Add it to a window of the style "reveal"; nothing calls it.
class RewardReveal : public Component, public IDecorator {
 public:
  Task<> Setup(Ref<Component> source, CancelToken token) override;

  void OnCreate() override;

 private:
  /// Once they show, in their order.
  std::vector<Ref<UIBaseItem>> Slots() const;
  void Celebrate(UIBaseItem& slot, ItemRarity rarity);

  Ref<CanvasGroup> items;  // whose slots it reveals
  Ref<Button> skip;        // lies over the button that closes, until all are there
  Ref<Label> itemName;
  Ref<Image> flash;
  float interval = 0.1f;
  FIELDS(RewardReveal, items, skip, itemName, flash, interval)

  bool showsAll = false;
};
