/*
 * Scrolls through entries while holding cells only for those in view. A reload asks the delegate
 * for every length and stores where each entry starts. UpdateCells searches these starts for the
 * range in view, puts cells that left it among the spares and requests the ones that are lacking,
 * which are placed when the delegate delivers them. Each late frame reloads if due, snaps, glides,
 * lets the base class scroll and then updates the cells, so that they follow the final offset.
 */
#include "platform/ui/recycling_list.h"

#include <ranges>

#include "platform/assets/instantiate.h"
#include "platform/core/clock.h"
#include "platform/core/scope.h"
#include "platform/ui/layout.h"

namespace {

constexpr float kSnapSpeed = 400;

}  // namespace

void RecyclingList::OnBind() {
  vertical = !horizontal;
  if (!content) content = RectTransform::Of(*SceneObject::Create("Content", GetTransform()));
  // The content hangs on the edge where the list starts, left or top, and stretches crosswise. Its
  // length is set by ReloadData.
  content->SetAnchors(horizontal ? Anchors{{0, 0}, {0, 1}} : Anchors{{0, 1}, {1, 1}});
  content->SetSize(Direction(), 0);
  ScrollView::OnBind();
}

void RecyclingList::Inject(Scope& from) { scope = from; }

Placement RecyclingList::CellPlacement() const {
  return {.parent = content->GetTransform(), .scope = scope.Get(), .active = true};
}

void RecyclingList::SetDelegate(Ref<IListDelegate> newDelegate) {
  delegate = std::move(newDelegate);
  reloadDue = true;
}

void RecyclingList::ReloadData(float position) {
  reloadDue = false;
  // The last spare is taken first, so each row gets its own cell back, with the ring that lies on it.
  const auto shown = std::exchange(slots, {});
  for (const auto& [index, slot] : shown | std::views::reverse) Recycle(slot.cell);
  // An empty range differs from whatever UpdateCells finds, so it cannot take the new entries for
  // those already shown.
  first = 0;
  last = -1;

  const int count = delegate ? std::max(0, delegate->GetNumberOfCells(*this)) : 0;
  starts.resize(count);
  lengths.resize(count);
  // Summed as a double, so that rounding does not build up over a long list. Padding 10, lengths
  // 50 and 30 and spacing 5 give starts 10 and 65 and an end of 95, with no spacing after the last
  // entry.
  double end = horizontal ? padding.low.x : padding.high.y;
  for (int i = 0; i < count; ++i) {
    starts[i] = static_cast<float>(end);
    lengths[i] = delegate->GetCellViewSize(*this, i);
    end += lengths[i] + (i + 1 < count ? spacing : 0);
  }
  content->SetSize(Direction(), static_cast<float>(end) + (horizontal ? padding.high.x : padding.low.y));
  SetNormalizedOffset(Vec2(position));
  UpdateCells();
}

Ref<ListCell> RecyclingList::GetCellView(std::string_view templateKey) {
  const std::string key(templateKey);
  if (const Ref<ListCell> spare = TakeSpare(key)) return spare;
  return Adopt(Instantiate(key, CellPlacement()), key);
}

Ref<ListCell> RecyclingList::GetCellView(const ListCell& prototype) {
  // Clones of the same prototype share one pool of spares.
  const std::string key = fmt::format("#{}", prototype.Owner().InstanceId());
  if (const Ref<ListCell> spare = TakeSpare(key)) return spare;
  return Adopt(CloneObject(prototype.Owner(), CellPlacement()), key);
}

Ref<ListCell> RecyclingList::TakeSpare(const std::string& madeFrom) {
  std::vector<Ref<ListCell>>& cells = spares[madeFrom];
  std::erase(cells, nullptr);
  if (cells.empty()) return nullptr;
  const Ref<ListCell> cell = cells.back();
  cells.pop_back();
  cell->Owner().SetActive(true);
  return cell;
}

Ref<ListCell> RecyclingList::Adopt(Ref<SceneObject> object, std::string madeFrom) {
  const Ref<ListCell> cell = object->GetOrAddComponent<ListCell>();
  cell->madeFrom = std::move(madeFrom);
  return cell;
}

void RecyclingList::Recycle(const Ref<ListCell>& cell) {
  if (!cell) return;
  // The -1 marks the cell as unplaced, which HideUnplacedCells goes by.
  cell->dataIndex = -1;
  spares[cell->madeFrom].push_back(cell);
  cell->Owner().SetActive(false);
}

Ref<ListCell> RecyclingList::GetCellViewAtDataIndex(int dataIndex) const {
  const auto slot = slots.find(dataIndex);
  return slot == slots.end() ? nullptr : slot->second.cell;
}

std::vector<Ref<ListCell>> RecyclingList::ActiveCells() const {
  std::vector<Ref<ListCell>> cells;
  for (const auto& [index, slot] : slots) {
    if (slot.cell) cells.push_back(slot.cell);
  }
  return cells;
}

int RecyclingList::IndexAt(float position) const {
  // With starts 10 and 65, position 64 gives entry 0 and 65 gives entry 1. A position before the
  // first start also gives 0.
  return std::max(0, static_cast<int>(std::ranges::upper_bound(starts, position) - starts.begin()) - 1);
}

void RecyclingList::UpdateCells() {
  if (starts.empty() || !delegate) return;
  const int newFirst = IndexAt(ScrollPosition());
  const int newLast = IndexAt(ScrollPosition() + ViewLength());
  if (newFirst == first && newLast == last) return;
  first = newFirst;
  last = newLast;

  // The cells are recycled after the erasing, so `slots` is already settled when they are switched
  // off.
  std::vector<Ref<ListCell>> gone;
  std::erase_if(slots, [&](const auto& entry) {
    const bool outside = entry.first < first || entry.first > last;
    if (outside) gone.push_back(entry.second.cell);
    return outside;
  });
  for (const Ref<ListCell>& cell : gone) Recycle(cell);
  for (int index = first; index <= last; ++index) {
    // A slot whose cell is still on its way counts too, so its entry is not requested twice.
    if (!slots.contains(index)) Request(index).Forget();
  }
}

Task<> RecyclingList::Request(int dataIndex) {
  // The slot is numbered before the delegate is asked, so that the answer can be matched to it
  // after the wait.
  const int64_t request = slots[dataIndex].request = ++requests;
  const Task<Ref<ListCell>> pending = delegate->GetCellView(this, dataIndex);
  if (!pending.IsDone()) HideUnplacedCells();
  const Ref<ListCell> cell = co_await pending;
  // The list may be gone after the wait. An empty answer leaves the slot without a cell, and the
  // entry is not requested again until it has left the view or the list reloads.
  if (!IsAlive() || !cell) co_return;
  const auto slot = slots.find(dataIndex);
  // If the entry left the view and came back meanwhile, its slot holds a newer number, say 9
  // instead of 8. This late cell then becomes a spare.
  if (slot == slots.end() || slot->second.request != request) co_return Recycle(cell);
  slot->second.cell = cell;
  Place(*cell, dataIndex);
}

void RecyclingList::HideUnplacedCells() {
  for (const Ref<Transform>& child : content->GetTransform().Children()) {
    const Ref<ListCell> cell = child->GetComponent<ListCell>();
    if (cell && cell->dataIndex < 0) cell->Owner().SetActive(false);
  }
}

void RecyclingList::Place(ListCell& cell, int dataIndex) {
  cell.dataIndex = dataIndex;
  RectTransform& rect = cell.GetRectTransform();
  const float middle = starts[dataIndex] + lengths[dataIndex] / 2;
  // Done once per cell, as a spare keeps its anchors. The pivot in the middle is what lets the
  // position below be the entry's middle.
  if (rect.GetAnchors() != content->GetAnchors()) {
    rect.SetPivot(Vec2(0.5f));
    rect.SetAnchors(content->GetAnchors());
    rect.SetMargin(padding);
  }
  rect.SetSize(Direction(), lengths[dataIndex]);
  // Downwards is negative, as y points up: start 65 and length 30 give (0, -80).
  rect.SetAnchoredPosition(horizontal ? Vec2(middle, 0) : Vec2(0, -middle));
  cell.Owner().SetActive(true);
}

void RecyclingList::SetScrollPosition(float position) {
  SetOffset(Vec2(position));
  UpdateCells();
}

void RecyclingList::JumpToDataIndex(int dataIndex, ListJump jump) {
  // The starts of a due reload are needed here, and the reload would otherwise undo the jump
  // later.
  if (reloadDue) ReloadData();
  if (starts.empty()) return;
  UiLayout::Flush();
  const int index = std::clamp(dataIndex, 0, NumberOfCells() - 1);
  // A start of 400, length 100, view of 300 and both shares 0.5 give 400 + 50 - 150 = 300, which
  // puts the middle of the cell in the middle of the view.
  const float position = starts[index] + lengths[index] * jump.cellShare - ViewLength() * jump.viewShare;
  if (jump.seconds <= 0) return SetScrollPosition(position);
  // This also clears `glide`, so it has to come before the new one is set.
  StopMoving();
  glide = {ScrollPosition(), Math::Clamp(position, 0, MaxOffset()[Direction()]), jump};
}

void RecyclingList::Snap() {
  if (starts.empty()) return;
  const float mark = ScrollPosition() + ViewLength() * snap.viewShare;
  const auto distance = [&](int index) { return std::abs(starts[index] + lengths[index] * snap.cellShare - mark); };
  int nearest = IndexAt(mark);
  // IndexAt goes by starts, but the distance is measured at `cellShare`, so a neighbour can be
  // nearer.
  for (const int other : {nearest - 1, nearest + 1}) {
    if (other >= 0 && other < NumberOfCells() && distance(other) < distance(nearest)) nearest = other;
  }
  JumpToDataIndex(nearest, snap);
  if (!glide) return onSnapped(nearest);
  glide->snapsTo = nearest;
}

void RecyclingList::StopMoving() {
  ScrollView::StopMoving();
  glide.reset();
  snapDue = false;
}

void RecyclingList::OnEndDrag(const PointerEvent& event) {
  ScrollView::OnEndDrag(event);
  // The snap itself waits in OnLateFrame until the speed has dropped below kSnapSpeed.
  snapDue = snapping;
}

void RecyclingList::AdvanceGlide() {
  glide->elapsed += Clock::UnscaledDeltaTime();
  // A copy, because `glide` is reset before `snapsTo` is read.
  const Glide now = *glide;
  MoveTo(Vec2(Math::LerpUnclamped(now.from, now.to, Eased(now.jump.ease, now.elapsed / now.jump.seconds))));
  if (now.elapsed < now.jump.seconds) return;
  // Reset before the event, so that a handler can start another jump without losing it.
  glide.reset();
  UpdateCells();
  if (now.snapsTo) onSnapped(*now.snapsTo);
}

void RecyclingList::OnLateFrame() {
  // Comes first, so that snap and glide work with the new starts.
  if (reloadDue) ReloadData();
  if (snapDue && glm::length(velocity) < kSnapSpeed) Snap();
  if (glide) AdvanceGlide();
  ScrollView::OnLateFrame();
  UpdateCells();
}

REGISTER_COMPONENT(ListCell)
REGISTER_COMPONENT(RecyclingList)
