/*
 * Keeps one selected control for the whole program and draws how a control responds to the
 * pointer. Pointer events only aim the `press` and `hover` glides; `Affect` reads them when
 * drawing and shows the strongest state alone. Selecting goes through `ClearSelection` first, so
 * the old control hears of its loss before the new one is told.
 */
#include "platform/ui/selectable.h"

#include "platform/core/clock.h"
#include "platform/core/global.h"
#include "platform/draw/painter.h"
#include "platform/ui/canvas_group.h"
#include "platform/ui/keeps_selection.h"
#include "platform/ui/key_focus.h"
#include "platform/ui/press_guard.h"

namespace {

constexpr float kGlideSeconds = 0.07f;
constexpr float kPressedBrightness = 0.85f;
constexpr float kWaitingBrightness = 0.65f;  // until presses count
constexpr float kHoverGlow = 0.07f;

struct UiSelection {
  Ref<Selectable> control;
};

}  // namespace

float Selectable::Glide::Value() const {
  return Math::SmoothStep(from, to, (Clock::UnscaledTime() - start) / kGlideSeconds);
}

// Starts from the present value, so a change of mind does not jump: a press let go halfway, at
// 0.5, goes from there to 0.
void Selectable::Glide::Aim(float target) { *this = {Value(), target, Clock::UnscaledTime()}; }

bool Selectable::IsInteractable() const { return interactable && CanvasGroup::AllowsInteraction(Owner()); }

Selectable* Selectable::Selected() { return Global<UiSelection>().control.Get(); }

void Selectable::ClearSelection() {
  // The selection is emptied before the call, so `IsSelected` is already false inside
  // `OnDeselect`.
  if (const Ref<Selectable> previous = std::exchange(Global<UiSelection>().control, nullptr)) previous->OnDeselect();
}

void Selectable::Select() {
  if (IsSelected()) return;
  // The order matters between two text fields: the old one turns text entry off, then the new one
  // turns it on.
  ClearSelection();
  Global<UiSelection>().control = this;
  OnSelect();
}

void Selectable::OnPointerDown(const PointerEvent&) {
  if (!IsInteractable()) return;
  press.Aim(1);
  if (!GetComponentInParent<KeepsSelection>()) Select();
}

void Selectable::OnPointerUp(const PointerEvent&) { press.Aim(0); }

void Selectable::Affect(Painter& painter) {
  if (!feedback) return;
  // Only its own flag greys it; a group that blocks it is not looked at here.
  if (!interactable) {
    painter.state.look.grey = true;
    return;
  }
  if (const double left = Global<PressGuard>().SecondsOfDark(*this); left > 0) {
    // It stays at its darkest until `kLightUpSeconds` are left, then brightens evenly.
    const float brightness = Math::Lerp(1, kWaitingBrightness, Math::Clamp01(left / PressGuard::kLightUpSeconds));
    painter.Tint({brightness, brightness, brightness, 1});
  } else if (const float depth = press.Value(); depth > 0) {
    const float brightness = Math::Lerp(1, kPressedBrightness, depth);
    painter.Tint({brightness, brightness, brightness, 1});
    ScaleAboutCenter(painter, Math::Lerp(1, pressedScale, depth));
  } else if (const float light = hover.Value(); light > 0) {
    painter.state.look.glow = Color::kWhite.WithAlpha(light * kHoverGlow);
  }
}

void Selectable::DrawOver(Painter& painter) { Global<KeyFocus>().PlaceRing(*this, painter); }

void Selectable::OnDisable() {
  press = hover = {};
  if (IsSelected()) ClearSelection();
}
