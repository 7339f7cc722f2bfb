#pragma once

#include "foundation/helpers/singleton.h"
#include "platform/data/fields.h"

class ItemUiPlug;
class Label;
class RectTransform;

/// Names and describes the item in a slot.
class UiTooltip : public Singleton<UiTooltip, SingletonPolicy::Replaceable> {
 public:
  void OnCreate() override;

  /// Hangs from the rectangle's bottom left corner.
  virtual void Show(const RectTransform& rt, std::string title, std::string description);
  virtual void Show(const ItemUiPlug& plug);
  virtual void Hide();

  Ref<Label> Title;
  Ref<Label> Description;
  FIELDS(UiTooltip, Title, Description)

 private:
  void SetTexts(std::string title, std::string description);
};
