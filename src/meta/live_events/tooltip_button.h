#pragma once

#include "config/core/base_item.h"
#include "platform/scene/component.h"

class Button;

/// Tells about an item when it is tapped.
class ButtonShowToolTip : public Component {
 public:
  void SetData(ItemPtr item) { Data = std::move(item); }
  void OnStart() override;

  ItemPtr Data;

 private:
  Ref<Button> buttonClick;
  FIELDS(ButtonShowToolTip, buttonClick)
};
