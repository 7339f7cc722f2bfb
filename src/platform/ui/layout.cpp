/*
 * Sizes and places rectangles, doing work just for trees that were marked. MarkDirty climbs from a
 * changed rectangle to the outermost one whose layout it can affect and queues that. Flush empties
 * the queue in rounds: for each root it sets the width and places everything below, then does the
 * same for the height. Lengths are gathered from the bottom up, through Measure and ContentLength,
 * while positions are handed from the top down, through Arrange and Place.
 */
#include "platform/ui/layout.h"

#include "platform/core/frame_loop.h"
#include "platform/core/global.h"
#include "platform/core/log.h"
#include "platform/ui/canvas.h"

namespace {

constexpr int kMaxRounds = 32;

bool IsIgnored(const SceneObject& object) {
  const LayoutItem* item = UiTree::Find<LayoutItem>(object);
  return item && item->ignore;
}

float GrowOf(const RectTransform& rect) {
  const LayoutItem* item = UiTree::Find<LayoutItem>(rect.Owner());
  return item ? item->grow : 0;
}

bool IsFitted(const RectTransform& rect, Axis axis) {
  const SizeFitter* fitter = UiTree::Find<SizeFitter>(rect.Owner());
  return fitter && fitter->Fits(axis);
}

/// In a row that is too short, fitted texts give way, and shrink or wrap.
bool CanSqueeze(const RectTransform& rect, Axis axis) {
  return axis == kAxisX && GrowOf(rect) <= 0 && IsFitted(rect, axis);
}

}  // namespace

UiLayout::UiLayout() {
  FrameLoop::On(Phase::Layout).Subscribe(this, [] { Flush(); });
}

UiLayout::Work& UiLayout::WorkDone() { return Global<UiLayout>().work; }

void UiLayout::MarkDirty(RectTransform& rect) {
  RectTransform* root = &rect;
  // An ignored object ends the climb, since its size means nothing to the group above it. A text
  // in a row in a column queues the column, because a longer text may move everything in both.
  while (!IsIgnored(root->Owner())) {
    const LayoutGroup* group = LayoutGroup::On(UiTree::Parent(root->Owner()));
    if (!group) break;
    root = &group->GetRectTransform();
  }
  // A second change under the same root ends here, so a root is queued once however many of its
  // children change.
  if (root->layoutQueued || (!LayoutGroup::On(&root->Owner()) && !UiTree::Find<SizeFitter>(root->Owner()))) return;
  root->layoutQueued = true;
  Global<UiLayout>().dirty.emplace_back(root);
}

void UiLayout::Flush() {
  for (Canvas* canvas : Canvas::All()) canvas->FitScreen();
  // Arranging one group may resize another that is only anchored inside it, which then has its turn in the next round.
  UiLayout& layout = Global<UiLayout>();
  for (int round = 0; !layout.dirty.empty(); ++round) {
    // Two layouts that keep changing each other would hang the frame. What is left stays queued,
    // with its flag set, and is taken up by the next Flush.
    if (round == kMaxRounds) return Log::Error("A layout keeps changing its own size");
    // The exchange leaves an empty queue behind, so roots marked during the loop go into the next
    // round and do not disturb the iteration.
    for (const Ref<RectTransform>& root : std::exchange(layout.dirty, {})) {
      if (!root) continue;
      if (root->Owner().IsActive()) {
        // The width comes first through the whole tree, because the height of wrapped text and the
        // row count of a grid depend on it.
        for (const Axis axis : {kAxisX, kAxisY}) {
          root->SetSize(axis, Measure(*root, axis));
          Arrange(*root, axis);
        }
      }
      root->layoutQueued = false;  // Only now, so that its own work does not queue it again.
    }
  }
}

float UiLayout::Measure(RectTransform& rect, Axis axis) {
  if (!IsFitted(rect, axis)) return rect.Size()[axis];
  const SizeFitter* fitter = UiTree::Find<SizeFitter>(rect.Owner());
  float length = 0;
  // The widest or tallest content on the object decides: a text of 120 beside a group of 200 gives
  // 200. Without content the length is 0, which the clamp lifts to minSize.
  UiTree::ForEach<Widget>(rect.Owner(),
                          [&](Widget& widget) { length = std::max(length, widget.ContentLength(axis).value_or(0)); });
  return Math::Clamp(length, fitter->minSize[axis], fitter->maxSize[axis]);
}

void UiLayout::Arrange(RectTransform& rect, Axis axis) {
  LayoutGroup* group = LayoutGroup::On(&rect.Owner());
  if (!group) return;
  ++WorkDone().groupsArranged;
  // The group goes before its items: a nested group divides the length that it has just been given
  // here.
  group->Arrange(axis);
  for (RectTransform* item : group->Items()) Arrange(*item, axis);
}

LayoutGroup* LayoutGroup::On(const SceneObject* object) {
  return object ? UiTree::Find<LayoutGroup>(*object) : nullptr;
}

void LayoutGroup::OnChildrenChanged() {
  if (IsActiveAndEnabled()) UiLayout::MarkDirty(GetRectTransform());
}

std::vector<RectTransform*> LayoutGroup::Items() const {
  std::vector<RectTransform*> items;
  for (SceneObject* child : UiTree::Children(Owner())) {
    if (!child->IsActiveSelf() || IsIgnored(*child)) continue;
    if (RectTransform* rect = UiTree::Find<RectTransform>(*child)) items.push_back(rect);
  }
  return items;
}

float LayoutGroup::AlignedStart(Axis axis, float length) const {
  // With an inner length of 300, a block of 100, a low padding of 10 and a center of 0.5, the
  // start is 10 + 200 * 0.5 = 110.
  return padding.low[axis] + (InnerLength(axis) - length) * align.Center()[axis];
}

std::optional<float> LineLayout::ContentLength(Axis axis) {
  const std::vector<RectTransform*> items = Items();
  float length = 0;
  for (RectTransform* item : items) {
    if (axis != direction) {
      length = std::max(length, UiLayout::Measure(*item, axis));
    } else {
      // A growing child counts as 0, but its spacing counts: 100, a growing one and 50 with a
      // spacing of 16 need 182.
      length += (GrowOf(*item) > 0 ? 0 : UiLayout::Measure(*item, axis)) + (item == items.front() ? 0 : spacing);
    }
  }
  return length + padding.Total()[axis];
}

void LineLayout::Arrange(Axis axis) {
  std::vector<RectTransform*> items = Items();
  if (axis != direction) {
    for (RectTransform* item : items) {
      const float length = stretch ? InnerLength(axis) : UiLayout::Measure(*item, axis);
      item->Place(axis, AlignedStart(axis, length), length);
    }
    return;
  }

  // Positions run upward from the low edge, so the last child is placed first and the first ends
  // up on top.
  if (axis == kAxisY) std::ranges::reverse(items);
  float shares = 0, squeezable = 0;
  for (RectTransform* item : items) {
    shares += GrowOf(*item);
    if (CanSqueeze(*item, axis)) squeezable += UiLayout::Measure(*item, axis);
  }
  const float taken = *ContentLength(axis) - padding.Total()[axis];
  const float spare = shares > 0 ? std::max(0.0f, InnerLength(axis) - taken) : 0;
  // With 300 inside, 340 taken and two fitted texts of 100 each, 40 must go, and each text shrinks
  // by 40 / 200 to 80. If nothing can be squeezed this is 0, and the line sticks out.
  const float squeezed = Math::Clamp(taken - InnerLength(axis), 0, squeezable);
  float start = AlignedStart(axis, taken + spare - squeezed);
  for (RectTransform* item : items) {
    const float grow = GrowOf(*item);
    // A spare length of 120 shared by children that grow by 1 and 2 gives them 40 and 80; in a
    // line that is full they get 0.
    float length = grow > 0 ? spare * grow / shares : UiLayout::Measure(*item, axis);
    if (squeezed > 0 && CanSqueeze(*item, axis)) length *= 1 - squeezed / squeezable;
    item->Place(axis, start, length);
    start += length + spacing;
  }
}

glm::ivec2 GridLayout::Shape(int count) const {
  int across = columns;
  if (across <= 0 && rows > 0) across = (count + rows - 1) / rows;
  // One spacing is added because the last column has none after it: a width of 452 with cells of
  // 140 and gaps of 16 gives 468 / 156 = 3. The small addition keeps a rounding error from making
  // that 2.
  if (across <= 0) across = Math::FloorToInt((InnerLength(kAxisX) + spacing.x) / (cell.x + spacing.x) + 0.001f);
  across = std::max(across, 1);
  return {across, (count + across - 1) / across};
}

float GridLayout::BlockLength(Axis axis, int cells) const {
  // Three cells of 140 with gaps of 16 take 3 * 156 - 16 = 452. No cells would give -16, hence the
  // lower bound.
  return std::max(0.0f, cells * (cell[axis] + spacing[axis]) - spacing[axis]);
}

std::optional<float> GridLayout::ContentLength(Axis axis) {
  return BlockLength(axis, Shape(static_cast<int>(Items().size()))[axis]) + padding.Total()[axis];
}

void GridLayout::Arrange(Axis axis) {
  const std::vector<RectTransform*> items = Items();
  const int count = static_cast<int>(items.size());
  const glm::ivec2 shape = Shape(count);
  const float start = AlignedStart(axis, BlockLength(axis, shape[axis]));
  for (int i = 0; i < count; ++i) {
    // Rows fill from the top while slots count from the bottom: of 7 items in 3 columns, item 0
    // gets vertical slot 2 and item 6 gets slot 0.
    const int slot = axis == kAxisX ? i % shape.x : shape.y - 1 - i / shape.x;
    items[i]->Place(axis, start + slot * (cell[axis] + spacing[axis]), cell[axis]);
  }
}

REGISTER_COMPONENT(SizeFitter)
REGISTER_COMPONENT(LayoutItem)
REGISTER_COMPONENT(RowLayout)
REGISTER_COMPONENT(ColumnLayout)
REGISTER_COMPONENT(GridLayout)
