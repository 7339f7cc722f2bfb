#pragma once

#include "platform/ui/pointer_events.h"
#include "platform/ui/widget.h"

class Graphic;
class OnScreenStick;
struct ButtonSettingProfile;
struct ChangeJoystickMode;
struct SaveRequestEditButtonChanged;
struct UpdateSizeButton;

/// An on-screen button that takes its place and size from the player's layout. In the editor it can be dragged. It
/// hangs by its middle from its parent's lower right corner.
class UIButtonProfile : public Widget, public IDragHandler {
 public:
  void SetProfile(const ButtonSettingProfile& entry, bool draggable);
  /// Goes to its stored place.
  void UpdateButton();
  /// Stores where it was dragged to.
  void Save() const;
  Vec2 GetAnchorPos() const;
  void SetSize(int size);

  bool AcceptsDrag(Vec2) const override { return canDrag; }
  void OnBeginDrag(const PointerEvent&) override;
  void OnDrag(const PointerEvent& event) override;
  void OnEndDrag(const PointerEvent&) override;

 private:
  /// Stays on the screen, which may have been wider or higher when the place was stored.
  void MoveTo(Vec2 place);
  void SetOpacity(float alpha);

  std::vector<Ref<Graphic>> graphics;
  FIELDS(UIButtonProfile, graphics)

  std::optional<int> id;  // of its entry in the layout
  bool canDrag = false;
};

/// The on-screen buttons of the battle, or the editor's copy of them. A button's id is its place in the list.
class UIListButtonProfile : public Component {
 public:
  void Init(bool canEdit);
  /// Stores where the buttons were dragged to.
  void Save() const;
  void UpdatePos();
  void UpdateSize();

  void OnStart() override;

 private:
  void OnChangeProfile(const SaveRequestEditButtonChanged& message);
  void OnChangeSizeProfile(const UpdateSizeButton& message);

  bool isEditor = false;
  bool isManuallyInit = false;  // its owner calls `Init`
  std::vector<Ref<UIButtonProfile>> profiler;
  FIELDS(UIListButtonProfile, isEditor, isManuallyInit, profiler)

  int currentSize = 1;
};

/// Keeps the stick on its object in the mode that the player chose.
class UpdateJoystickMode : public Component {
 public:
  void OnCreate() override;
  void OnEnable() override;

 private:
  void OnChangeJoystickMode(const ChangeJoystickMode& message);

  Ref<OnScreenStick> stick;
};
