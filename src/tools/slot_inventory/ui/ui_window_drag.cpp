/*
 * Moves a window by its handle and keeps it within the canvas. The start of a drag brings the
 * window to the front of its siblings, and each drag event then shifts it by the limited pointer
 * movement.
 */
#include "tools/slot_inventory/ui/ui_window_drag.h"

#include "platform/scene/transform.h"
#include "platform/ui/canvas.h"
#include "tools/slot_inventory/corvane_inventory.h"

REGISTER_COMPONENT(UiWindowDrag)

void UiWindowDrag::OnBeginDrag(const PointerEvent&) { TargetPanel->GetTransform().SetAsLastSibling(); }

void UiWindowDrag::OnDrag(const PointerEvent& event) {
  const Canvas& canvas = *InventoryRuntime::Instance()->GameCanvas;
  const Rect room = canvas.PixelRect(), window = TargetPanel->ScreenRect();
  // With the window's left edge at 30 and the room's at 0, a delta of -50 is cut to -30. This is
  // in pixels, hence the division by the scale factor below.
  const Vec2 move = glm::min(glm::max(event.delta, room.Min() - window.Min()), room.Max() - window.Max());
  TargetPanel->SetAnchoredPosition(TargetPanel->AnchoredPosition() + move / canvas.ScaleFactor());
}
