#pragma once

#include <map>
#include <string>
#include <vector>

#include "platform/core/event.h"
#include "platform/core/task.h"
#include "platform/tween/ease.h"
#include "platform/ui/scroll_view.h"

class RecyclingList;
struct Placement;

/// One row or column of a RecyclingList. It shows many entries in its life, one at a time.
class ListCell : public Widget {
 public:
  /// The entry that it shows, or -1.
  int DataIndex() const { return dataIndex; }

 private:
  friend class RecyclingList;
  struct Placement;

  int dataIndex = -1;
  std::string madeFrom;
};

/// Gives a RecyclingList its entries.
class IListDelegate {
 public:
  virtual int GetNumberOfCells(RecyclingList& list) = 0;
  /// Along the list. Asked for every entry when the list is reloaded, and not in between.
  virtual float GetCellViewSize(RecyclingList& list, int dataIndex) = 0;
  /// Takes a cell with `list->GetCellView` and fills it. One that comes after its entry has left the view is taken
  /// back.
  virtual Task<Ref<ListCell>> GetCellView(Ref<RecyclingList> list, int dataIndex) = 0;

 protected:
  ~IListDelegate() = default;
};

/// Where a jump puts an entry.
struct ListJump {
  float viewShare = 0;  // the point of the view, from 0 at its start to 1 at its end...
  float cellShare = 0;  // ...at which this point of the cell comes to lie
  float seconds = 0;
  Ease ease = Ease::OutCubic;
  FIELDS(ListJump, viewShare, cellShare, seconds, ease)
};

/// A scrolling list that has cells only for the entries in view, so that its cost does not depend on its length. It
/// runs down, or across if `horizontal` is set, and its cells fill it crosswise.
class RecyclingList : public ScrollView {
 public:
  float spacing = 0;
  Insets padding;
  bool snapping = false;  // snaps by itself when a flick has slowed down
  ListJump snap{0.5f, 0.5f, 0.25f};
  FIELDS(RecyclingList, spacing, padding, snapping, snap)

  /// With the entry that it came to rest on.
  Event<int> onSnapped;

  Ref<IListDelegate> Delegate() const { return delegate; }
  /// The list loads in this frame, unless it is reloaded first.
  void SetDelegate(Ref<IListDelegate> newDelegate);
  /// Asks the delegate anew. `position` runs from 0 at the start to 1 at the end.
  void ReloadData(float position = 0);

  /// For the delegate: a spare cell made from this template, or a new one, injected from the list's scope.
  Ref<ListCell> GetCellView(std::string_view templateKey);
  Ref<ListCell> GetCellView(const ListCell& prototype);
  template <class Cell, class Source>
  Ref<Cell> GetCellView(const Source& source) {
    return GetCellView(source).template As<Cell>();
  }

  int NumberOfCells() const { return static_cast<int>(starts.size()); }
  /// The last entry in view.
  int EndDataIndex() const { return last; }
  /// Empty unless the entry is in view.
  Ref<ListCell> GetCellViewAtDataIndex(int dataIndex) const;
  std::vector<Ref<ListCell>> ActiveCells() const;

  float ScrollPosition() const { return Offset()[Direction()]; }
  void SetScrollPosition(float position);
  float NormalizedScrollPosition() const { return NormalizedOffset()[Direction()]; }

  /// The index is clamped to the entries.
  void JumpToDataIndex(int dataIndex, ListJump jump = {});
  /// Glides to the entry that is nearest to the place that `snap` names.
  void Snap();
  bool IsJumping() const { return glide.has_value(); }

  void Inject(Scope& from) override;
  void OnBind() override;
  void OnLateFrame() override;
  void OnEndDrag(const PointerEvent& event) override;

 protected:
  void StopMoving() override;

 private:
  struct Glide {
    float from;
    float to;
    ListJump jump;
    std::optional<int> snapsTo;
    float elapsed = 0;
  };

  /// An entry in view. Its cell may still be on its way.
  struct Slot {
    Ref<ListCell> cell;
    int64_t request = 0;
  };

  Axis Direction() const { return horizontal ? kAxisX : kAxisY; }
  float ViewLength() const { return LocalRect().Size()[Direction()]; }
  /// The last entry that starts at or before `position`, or the first.
  int IndexAt(float position) const;
  void UpdateCells();
  Task<> Request(int dataIndex);
  /// A cell that the delegate is still filling would show its last entry in its last place.
  void HideUnplacedCells();
  void Place(ListCell& cell, int dataIndex);
  void Recycle(const Ref<ListCell>& cell);
  Placement CellPlacement() const;
  Ref<ListCell> TakeSpare(const std::string& madeFrom);
  Ref<ListCell> Adopt(Ref<SceneObject> object, std::string madeFrom);
  void AdvanceGlide();

  Ref<IListDelegate> delegate;
  Ref<Scope> scope;
  bool reloadDue = false;
  std::vector<float> starts;
  std::vector<float> lengths;
  int first = 0;
  int last = -1;
  std::map<int, Slot> slots;
  int64_t requests = 0;
  std::map<std::string, std::vector<Ref<ListCell>>> spares;
  std::optional<Glide> glide;
  bool snapDue = false;
};
