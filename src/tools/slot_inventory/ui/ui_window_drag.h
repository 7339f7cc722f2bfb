#pragma once

#include "platform/data/fields.h"
#include "platform/ui/pointer_events.h"
#include "platform/ui/widget.h"

/// A handle by which a window is moved about, within the canvas.
class UiWindowDrag : public Widget, public IDragHandler {
 public:
  void OnBeginDrag(const PointerEvent& event) override;
  void OnDrag(const PointerEvent& event) override;

  Ref<RectTransform> TargetPanel;
  FIELDS(UiWindowDrag, TargetPanel)
};
