/*
 * Places a tooltip at an item's slot and decides whether a later touch moves or closes it. While
 * enabled, PointingToolTip listens to fingers, the wheel and the key focus; a touch goes to
 * HandleInput, which asks FollowSlot for new content and then calls Refresh. Refresh fills the
 * widgets before it calls PlaceBody, since the position depends on the size of the filled body.
 * _position keeps the target at which the arrow aims.
 */
#include "ui/framework/tooltips/tooltips.h"

#include "domain/player/player_data.h"
#include "domain/records/setting_record.h"
#include "platform/core/global.h"
#include "platform/draw/screen.h"
#include "platform/input/input.h"
#include "platform/ui/key_focus.h"
#include "platform/ui/label.h"
#include "platform/ui/layout.h"
#include "platform/ui/pointer_router.h"
#include "platform/ui/selectable.h"
#include "ui/framework/items/item_lists.h"
#include "ui/framework/navigation/screen_navigator.h"
#include "ui/framework/utils/text_utils.h"

namespace {

// How far a tooltip keeps from the screen's sides and bottom, in pixels. On a small screen the last of each shrinks
// with it, or the tooltip would cover its own slot.
constexpr float Xmin = 200;
constexpr float XminLowGraphic = 200;
constexpr float Xmin1080 = 140;
constexpr float Ymin = 300;
constexpr float YminLowGraphic = 210;
constexpr float Ymin720 = 180;

// The arrow's largest distance from the body's origin to either side, in the body's local units.
constexpr float kArrowReach = 175;

}  // namespace

void PointingToolTip::OnEnable() {
  Input::FingerDown().Subscribe(this, [this](Vec2 at) { HandleInput(at.x, at.y); }).Until(DisableToken());
  Global<KeyFocus>().moved.Subscribe(this, &PointingToolTip::LeaveWithRing).Until(DisableToken());
  // The wheel moves the list from under it.
  const auto leaveWithWheel = [this] {
    if (Input::Wheel() != Vec2(0)) HideToast();
  };
  Input::PointersUpdated().Subscribe(this, leaveWithWheel).Until(DisableToken());
}

void PointingToolTip::OnMouseClick() {
  if (const std::optional<Vec2> at = Input::MousePosition()) HandleInput(at->x, at->y);
}

void PointingToolTip::HandleInput(float x, float y) {
  for (const SceneObject* hit : PointerRouter::HitTestAll({x, y})) {
    const Ref<UIBaseItem> slot = hit->GetComponent<UIBaseItem>();
    // Whatever is hit without an item is passed over, so a slot beneath it still counts.
    if (!slot || !slot->Data()) continue;
    // Following a slot of its own would pull that slot from under the finger.
    if (slot->GetTransform().IsChildOf(GetTransform())) return;
    // A tooltip that cannot tell about the item closes instead; that is the default of FollowSlot.
    if (!FollowSlot(*slot)) break;
    _position = slot->GetTransform().Position();
    return Refresh();
  }
  HideToast();
}

void PointingToolTip::LeaveWithRing() {
  const Ref<Selectable> ring = Global<KeyFocus>().Focused();
  // Focus inside the tooltip, such as on a slot it lists, keeps it open.
  if (!ring || !ring->GetTransform().IsChildOf(GetTransform())) HideToast();
}

void PointingToolTip::HideToast() { ScreenNavigator::ContainerManager()->HideToast(this).Forget(); }

void PointingToolTip::PlaceBody() {
  // The content was just changed, so the layout must be brought up to date before anything is
  // measured.
  UiLayout::Flush();
  Transform& body = goContent->GetTransform();
  body.SetPosition(Vec3(GetPositionCalculator(), 0));

  Transform& arrow = goTop->GetTransform();
  Vec3 at = arrow.LocalPosition();
  // Needs the body in its final place, because the target is converted into the body's space. A
  // target 240 to the right puts the arrow at 175, its limit.
  at.x = std::clamp(body.InverseTransformPoint(_position).x, -kArrowReach, kArrowReach);
  arrow.SetLocalPosition(at);
}

Task<> UIToolTip::Initialize(Args args) {
  if (!args.Empty()) args.Read(_title, _desc, _position);
  Refresh();
  return {};
}

void UIToolTip::Refresh() {
  textTitle->SetText(_title);
  textDesc->SetText(_desc);
  PlaceBody();
}

bool UIToolTip::FollowSlot(const UIBaseItem& slot) {
  // HandleInput has already passed over slots without data, so Data can be dereferenced here.
  _title = Utils::GetTitle(*slot.Data());
  _desc = Utils::GetDescription(*slot.Data());
  return true;
}

Vec2 UIToolTip::GetPositionCalculator() {
  const Vec2 screen = Screen::Size();
  const bool low = PlayerData::Manager().SettingRoammingData->graphicQuantity == EGraphicQuality{};
  // On a large screen the bubble itself needs more room than those margins give it.
  const Rect bubble = RectTransform::Of(textDesc->GetTransform().Parent()->Owner()).ScreenRect();
  // How far the bubble hangs below the body's position. With the body at 500 and the bubble's
  // lower edge at 180 this is 320, so the body may not go lower than 320.
  const float drop = goContent->GetTransform().Position().y - bubble.y;
  // A screen 540 high gets 180 * 540 / 720 = 135.
  const float bottom = screen.y > 720 ? (low ? YminLowGraphic : Ymin) : Ymin720 * screen.y / 720;
  const float side = screen.x > 1080 ? (low ? XminLowGraphic : Xmin) : Xmin1080 * screen.x / 1080;
  const float lowest = std::max(drop, bottom), margin = std::max(bubble.width / 2, side);
  // On a screen 1280 wide, a margin of 250 moves a target at 1200 to 1030. The left margin is
  // applied last, so it wins if the screen is narrower than two margins.
  return {std::max(margin, std::min(_position.x, screen.x - margin)), std::max(_position.y, lowest)};
}

Task<> UIListItemToolTip::Initialize(Args args) {
  if (!args.Empty()) args.Read(_lstBaseItems, _position);
  Refresh();
  return {};
}

void UIListItemToolTip::Refresh() {
  UIListItem->SetData(_lstBaseItems);
  PlaceBody();
}

Vec2 UIListItemToolTip::GetPositionCalculator() {
  // The body first goes to the target itself, so that the corners read below show how far it would
  // stick out there.
  goContent->GetTransform().SetPosition(_position);
  const Vec3 right = botRightToolTip->Position();
  Vec2 at = _position;
  // A lower corner at -40 lifts the body by 40; at zero or above nothing changes.
  at.y += std::max(0.0f, -right.y);
  // A left corner at -30 moves it 30 to the right, and a right corner 50 beyond the screen's
  // corner moves it 50 to the left.
  at.x += std::max(0.0f, -botLeftToolTip->Position().x) - std::max(0.0f, right.x - botRightScreen->Position().x);
  return at;
}

REGISTER_COMPONENT(UIToolTip)
REGISTER_COMPONENT(UIListItemToolTip)
