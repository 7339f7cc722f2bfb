#pragma once

#include "config/core/base_item.h"
#include "platform/navigation/window.h"

class Label;
class UIBaseItem;
class UIListBaseItem;

/// A toast that points at something. It follows a touch on an item's slot if it can tell about that item, and any other
/// touch closes it.
class PointingToolTip : public ToastWindow {
 public:
  virtual void Refresh() = 0;
  /// A touch at that place on the screen.
  void HandleInput(float x, float y);
  void OnMouseClick();
  void HideToast() override;
  void OnEnable() override;

 protected:
  /// Where the body goes, in screen pixels.
  virtual Vec2 GetPositionCalculator() = 0;
  /// False if it has nothing to say about another item.
  virtual bool FollowSlot(const UIBaseItem&) { return false; }
  void PlaceBody();
  /// Once the arrow keys have gone on to something else.
  void LeaveWithRing();

  Ref<SceneObject> goContent;
  Ref<SceneObject> goTop;  // the arrow
  FIELDS(PointingToolTip, goContent, goTop)
  Vec3 _position{0};
};

/// An item's name and description. Its arguments are those two and a place on the screen.
class UIToolTip : public PointingToolTip {
 public:
  Task<> Initialize(Args args) override;
  void Refresh() override;

 private:
  Vec2 GetPositionCalculator() override;
  bool FollowSlot(const UIBaseItem& slot) override;

  Ref<Label> textTitle;
  Ref<Label> textDesc;
  FIELDS(UIToolTip, textTitle, textDesc)
  std::string _title;
  std::string _desc;
};

/// What a chest holds. Its arguments are the items and a place on the screen.
class UIListItemToolTip : public PointingToolTip {
 public:
  Task<> Initialize(Args args) override;
  void Refresh() override;

 private:
  Vec2 GetPositionCalculator() override;

  Ref<Transform> botRightScreen;
  Ref<Transform> botLeftToolTip;
  Ref<Transform> botRightToolTip;
  Ref<UIListBaseItem> UIListItem;
  FIELDS(UIListItemToolTip, botRightScreen, botLeftToolTip, botRightToolTip, UIListItem)
  ItemList _lstBaseItems;
};
