#pragma once

#include "platform/core/event.h"
#include "platform/data/asset_ref.h"
#include "platform/data/fields.h"
#include "platform/scene/component.h"
#include "platform/ui/pointer_events.h"

class RecyclingList;

/// One dot of a pagination.
class PageDot : public Component {
 public:
  void SetCurrent(bool isCurrent) { marker->SetActive(isCurrent); }

 private:
  Ref<SceneObject> marker;
  FIELDS(PageDot, marker)
};

/// The dots under a paged list.
class SimplePagination : public Component {
 public:
  /// Shows a dot for each page, and marks the first.
  void Init();
  void ActiveDot(int page);
  int MaxCells() const { return numberCell; }
  void SetMaxCells(int cells) { numberCell = cells; }

 private:
  Ref<Transform> content;
  AssetRef dotTemplate = "PageDot";
  int numberCell = 0;
  FIELDS(SimplePagination, content, dotTemplate, numberCell)
  std::vector<Ref<PageDot>> dot;
};

/// Fixes the canvas on its object to the axis that the screen is short of at the start. Without it a canvas follows
/// the same rule, and keeps to it when the window is resized.
class AdjustCanvas : public Component {
 public:
  void Refresh();
  void OnStart() override { Refresh(); }
};

/// A row of stars.
class UIListStar : public Component {
 public:
  void SetStar(int star);

 private:
  std::vector<Ref<SceneObject>> stars;
  FIELDS(UIListStar, stars)
};

/// Hides its object a span of game time after each showing.
class DisableAfter : public Component {
 public:
  void OnEnable() override;

  float timeDelayDisable = 0;
  FIELDS(DisableAfter, timeDelayDisable)
};

/// Lets the "calls" of an animation reach code, or hide the object.
class RunAnimationEvent : public Component {
 public:
  void RunAnimationCallbackEvent() { callback(); }
  void SetActiveFalse() { Owner().SetActive(false); }

  Event<> callback;
};

/// Snaps the recycling list on its object at the end of every drag.
class SnapEventEnhancedScrollerSupport : public Component, public IDragHandler {
 public:
  void OnBind() override;
  bool AcceptsDrag(Vec2 direction) const override;
  void OnEndDrag(const PointerEvent& event) override;

 private:
  Ref<RecyclingList> scroller;
};
