/*
 * Places and sizes the on-screen buttons by the layout stored in EditControllerProfile, and sets
 * the stick's mode from it. A list hands each button its entry in Init, and from then on the
 * button looks its place up by id. Messages on the bus ask the list to save and re-read the layout
 * or to change the size. Dragging only moves a button on screen; its place is stored when the list
 * saves.
 */
#include "ui/framework/widgets/control_layout.h"

#include "config/core/config_utils.h"
#include "config/tables/game_config_table.h"
#include "domain/messages/control_layout_messages.h"
#include "domain/records/edit_controller_profile.h"
#include "platform/core/bus.h"
#include "platform/input/on_screen_controls.h"
#include "platform/ui/canvas.h"
#include "platform/ui/graphic.h"

REGISTER_COMPONENT(UIButtonProfile)
REGISTER_COMPONENT(UIListButtonProfile)
REGISTER_COMPONENT(UpdateJoystickMode)

namespace {

constexpr float kDraggedOpacity = 0.6f;

}  // namespace

void UIButtonProfile::SetProfile(const ButtonSettingProfile& entry, bool draggable) {
  id = entry.id;
  canDrag = draggable;
  UpdateButton();
}

void UIButtonProfile::UpdateButton() {
  if (id) MoveTo(EditControllerProfile::Load().GetProfile(*id)->Now());
}

void UIButtonProfile::Save() const {
  if (canDrag) EditControllerProfile::Load().EditProfile(id.value(), GetAnchorPos());
}

Vec2 UIButtonProfile::GetAnchorPos() const { return GetRectTransform().AnchoredPosition(); }

void UIButtonProfile::SetSize(int size) {
  const EditControllerSizeData* row = ConfigUtils::GetDatabase<GameConfigScriptableObject>()->GetProfile(id.value());
  // With no row, or a size outside its list, the scale is 1: three sizes allow 0 to 2.
  const bool isKnown = row && size >= 0 && size < std::ssize(row->size);
  GetTransform().SetLocalScale(Vec3(isKnown ? row->size[size].scale : 1));
}

void UIButtonProfile::OnBeginDrag(const PointerEvent&) { SetOpacity(kDraggedOpacity); }

void UIButtonProfile::OnDrag(const PointerEvent& event) {
  // The pointer moves in screen pixels and the anchor in canvas units: at a scale factor of 2, 30
  // pixels move it by 15.
  MoveTo(GetAnchorPos() + event.delta / Canvas::RootOf(Owner())->ScaleFactor());
}

void UIButtonProfile::MoveTo(Vec2 place) {
  RectTransform& rect = GetRectTransform();
  const Vec2 half = rect.Size() / 2.0f;
  const Vec2 room = rect.ParentRect()->Size();
  // x is negative, as it counts from the right edge. A button of 100 by 100 in a parent of 1000 by
  // 600 stays within -950 to -50 across and 50 to 550 up.
  rect.SetAnchoredPosition(glm::clamp(place, Vec2(half.x - room.x, half.y), Vec2(-half.x, room.y - half.y)));
}

void UIButtonProfile::OnEndDrag(const PointerEvent&) {
  Bus::Publish(ChangeAnchorPosButton{});
  SetOpacity(1);
}

void UIButtonProfile::SetOpacity(float alpha) {
  for (const Ref<Graphic>& graphic : graphics) graphic->color = Color(1, 1, 1, alpha);
}

void UIListButtonProfile::OnStart() {
  Bus::Subscribe<SaveRequestEditButtonChanged>(this, &UIListButtonProfile::OnChangeProfile);
  Bus::Subscribe<UpdateSizeButton>(this, &UIListButtonProfile::OnChangeSizeProfile);
  if (!isManuallyInit) Init(false);
}

void UIListButtonProfile::Init(bool canEdit) {
  // The places must be read before SetProfile below moves the buttons. Reordering profiler changes
  // the ids, and so gives buttons each other's stored places.
  std::vector<ButtonSettingProfile> origins;
  for (const Ref<UIButtonProfile>& button : profiler) {
    origins.push_back({.id = static_cast<int>(origins.size())});
    origins.back().SetOriginPos(button->GetAnchorPos());
  }
  EditControllerProfile& layout = EditControllerProfile::Load();
  layout.CreateOneTime(origins);
  currentSize = layout.GetSize();
  for (int id = 0; id < std::ssize(profiler); ++id) profiler[id]->SetProfile(*layout.GetProfile(id), canEdit);
  UpdateSize();
}

void UIListButtonProfile::Save() const {
  for (const Ref<UIButtonProfile>& button : profiler) button->Save();
}

void UIListButtonProfile::UpdatePos() {
  for (const Ref<UIButtonProfile>& button : profiler) button->UpdateButton();
}

void UIListButtonProfile::UpdateSize() {
  for (const Ref<UIButtonProfile>& button : profiler) button->SetSize(currentSize);
}

void UIListButtonProfile::OnChangeProfile(const SaveRequestEditButtonChanged& message) {
  EditControllerProfile::Load().SetSize(message.size);
  // Must come before UpdatePos, which would otherwise put the dragged buttons back at their old
  // stored places.
  if (isEditor) Save();
  UpdatePos();
}

void UIListButtonProfile::OnChangeSizeProfile(const UpdateSizeButton& message) {
  // A size meant for the editor leaves the battle's buttons alone; other update types reach both.
  // Nothing is stored here.
  if (message.updateType == UpdateType::Editor && !isEditor) return;
  currentSize = message.size;
  UpdateSize();
}

void UpdateJoystickMode::OnCreate() {
  stick = GetComponent<OnScreenStick>();
  Bus::Subscribe<ChangeJoystickMode>(this, &UpdateJoystickMode::OnChangeJoystickMode);
}

void UpdateJoystickMode::OnEnable() { OnChangeJoystickMode({EditControllerProfile::Load().joystickMode}); }

void UpdateJoystickMode::OnChangeJoystickMode(const ChangeJoystickMode& message) {
  // The two enums must keep the same numeric values.
  stick->startMode = static_cast<StickStartMode>(message.joystickMode);
}
