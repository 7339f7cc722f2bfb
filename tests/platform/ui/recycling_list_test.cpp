/*
 * Checks that a long list keeps cells only for the rows in view, reuses them, and stays right
 * through jumps, reloads, late cells and snapping. NumberedRows is the delegate that supplies row
 * counts, sizes and cells, and it writes each row's index into its cell, so the texts on screen
 * tell which rows are shown. MakeList must run first in each test, since it creates the list and
 * the delegate the other helpers use.
 */
#include "platform/ui/recycling_list.h"

#include "platform/assets/asset_store.h"
#include "platform/core/global.h"
#include "platform/core/wait.h"
#include "platform/ui/label.h"
#include "ui_test.h"

namespace {

/// Rows of 100, of which every tenth is a heading of 50.
struct NumberedRows : Component, IListDelegate {
  int GetNumberOfCells(RecyclingList&) override { return count; }
  float GetCellViewSize(RecyclingList&, int index) override { return index % 10 == 0 ? 50 : 100; }
  Task<Ref<ListCell>> GetCellView(Ref<RecyclingList> list, int index) override {
    const Ref<ListCell> cell = index % 10 == 0 ? list->GetCellView(*heading) : list->GetCellView("Row");
    // The cell is already taken from the list when the wait begins, so the list may have moved on
    // before the text is set. The delay is unscaled because UiTest stops game time.
    if (slow) co_await DelayUnscaled(0.1f);
    cell->GetComponent<Label>()->SetText(std::to_string(index));
    co_return cell;
  }

  int count = 10'000;
  bool slow = false;
  Ref<ListCell> heading;
};

class RecyclingListTest : public UiTest {
 protected:
  void MakeList(std::string_view settings) {
    Global<AssetStore>().Add("templates/Row.json", R"({"style": "body", "ListCell": {}})");
    // Doubled braces are literal ones for fmt; the single pair takes the settings. Heading is
    // inactive, so it serves as a template and is not shown itself.
    Show(fmt::format(R"({{"List": {{"anchor": "bottom-left", "size": 420, "RecyclingList": {}}},
                         "Heading": {{"style": "caption", "ListCell": {{}}, "active": false}}}})",
                     settings));
    list = Get<RecyclingList>("List");
    rows = Make<NumberedRows>();
    // Must come before SetDelegate, as the very first row is a heading and dereferences this.
    rows->heading = Get<ListCell>("Heading");
    list->SetDelegate(rows);
    Step();
  }

  std::string TextsInView() {
    std::string texts;
    for (const Ref<ListCell>& cell : list->ActiveCells()) texts += UiInspect::TextOf(cell->Owner()) + " ";
    return texts;
  }
  Rect CellRect(int index) { return list->GetCellViewAtDataIndex(index)->GetRectTransform().ScreenRect(); }

  Ref<RecyclingList> list;
  Ref<NumberedRows> rows;
};

}  // namespace

TEST_F(RecyclingListTest, HasCellsOnlyForWhatIsInViewAndReusesThemByTemplate) {
  MakeList(R"({"spacing": 10, "padding": [5, 20]})");
  EXPECT_EQ(TextsInView(), "0 1 2 3 4 ");
  // Row 0 takes 350 to 400 below the padding of 20; after a gap of 10, row 1 takes 240 to 340. Row
  // 4 ends at 10, so a sliver of it still shows.
  EXPECT_EQ(CellRect(1), (Rect{5, 240, 410, 100}));

  // Steps of 125 land on headings and on plain rows by turns, which exercises reuse for both
  // templates.
  for (int index = 0; index <= 5000; index += 125) list->JumpToDataIndex(index);
  EXPECT_EQ(TextsInView(), "5000 5001 5002 5003 5004 ");
  // A jump puts the row at the very top of the view, without padding: 420 - 50 = 370.
  EXPECT_EQ(CellRect(5000), (Rect{5, 370, 410, 50}));
  EXPECT_EQ(list->GetCellViewAtDataIndex(5000)->Owner().name, "Heading");
  // Five cells are in view, so 41 jumps may leave one spare at most.
  EXPECT_LE(list->content->GetTransform().ChildCount(), 6);

  list->ReloadData(1);
  EXPECT_EQ(list->EndDataIndex(), 9999);
  // Position 1 is the end of the list, where the last row rests on the bottom padding.
  EXPECT_EQ(CellRect(9999).y, 20);

  // The list shrinks while scrolled to its end, and row 7 no longer exists; neither may leave a
  // stale cell behind. For two rows the whole text is "0 1", 2 * 2 - 1 = 3 characters.
  for (const auto [count, texts] : {std::pair(2, "0 1 "), {0, ""}}) {
    rows->count = count;
    list->ReloadData(list->NormalizedScrollPosition());
    list->JumpToDataIndex(7);
    Step();
    EXPECT_EQ(TextsInView(), texts);
    EXPECT_EQ(UiInspect::TextOf(list->Owner()).size(), std::max(0, count * 2 - 1));
  }
}

TEST_F(RecyclingListTest, AReloadGivesEachRowItsOwnCellBack) {
  MakeList("{}");
  const std::vector<Ref<ListCell>> before = list->ActiveCells();
  list->ReloadData();
  EXPECT_EQ(list->ActiveCells(), before);
}

TEST_F(RecyclingListTest, CellsThatComeLateNeverShowInTheWrongPlace) {
  MakeList("{}");
  rows->slow = true;
  list->JumpToDataIndex(100);
  list->JumpToDataIndex(200);
  // Three jumps within one frame leave requests for rows 100 and 200 pending together; only those
  // for the final place may end up visible.
  list->JumpToDataIndex(100);
  Step();
  EXPECT_EQ(UiInspect::TextOf(list->Owner()), "");
  Run(0.3);
  EXPECT_EQ(TextsInView(), "100 101 102 103 104 ");
  // The list's whole text lacks just the trailing space of TextsInView, so no cell outside the
  // active ones shows a text.
  EXPECT_EQ(UiInspect::TextOf(list->Owner()).size(), TextsInView().size() - 1);
}

TEST_F(RecyclingListTest, RunsAcrossGlidesAndSnaps) {
  MakeList(R"({"horizontal": true, "snapping": true})");
  list->JumpToDataIndex(25, {.viewShare = 0.5f, .cellShare = 0.5f, .seconds = 0.5f});
  Run(0.2);
  EXPECT_TRUE(list->IsJumping());
  Run(0.4);
  // Half of the view minus half of the cell: 210 - 50 = 160.
  EXPECT_EQ(CellRect(25), (Rect{160, 0, 100, 420}));

  int snapped = -1;
  list->onSnapped.Subscribe([&](int index) { snapped = index; });
  Drag({400, 200}, {-180, 0});
  Run(1);
  // Dragging by 180 moves 1.8 rows of 100 past the middle, and 27 is the row nearest to it.
  EXPECT_EQ(snapped, 27);
  EXPECT_NEAR(CellRect(27).Center().x, 210, 0.01f);
}
