#pragma once

#include <functional>

#include "platform/assets/instantiate.h"
#include "ui/framework/widgets/base_enhanced_scroller.h"
#include "ui/framework/widgets/show.h"

/// A scrolling list that its window fills, without a class of its own:
///
///     quests->Show<QuestRow>(records, [](QuestRow& row, const QuestRecord& record) { row.SetData(record); });
///
/// It calls `fill` for an entry whenever that comes into view, so it must not refer to what may be gone by then.
class PageList : public BaseEnhancedScroller {
 public:
  /// Keeps its place when it is shown anew.
  template <class Row, class Entry, class Fill>
  void Show(std::vector<Entry> entries, Fill fill) {
    SetCountData(static_cast<int>(entries.size()));
    fillRow = [entries = std::move(entries), fill](const Ref<ListCell>& row, int index) {
      std::invoke(fill, *row.As<Row>(), entries[index]);
    };
    ShowPart(empty, CountData() == 0);
    Reload(scrollRect->Delegate() ? scrollRect->NormalizedScrollPosition() : 0);
  }

  void SetDataItem(Ref<ListCell> row, int index) override { fillRow(row, index); }

 private:
  Ref<SceneObject> empty;  // the hint that shows while there is nothing to list
  FIELDS(PageList, empty)
  std::function<void(const Ref<ListCell>&, int)> fillRow;
};

/// Fills a row, column or grid with one `Row` for each entry. Rows are made from the template as they are needed, and
/// kept for the next time. Everything else in it was there to be looked at in the layout, and goes.
template <class Row, class Entries, class Fill>
void ShowRows(const Ref<Transform>& parent, std::string_view templateKey, const Entries& entries, Fill fill) {
  std::vector<Ref<Row>> rows;
  for (const Ref<Transform>& child : parent->Children()) {
    if (const Ref<Row> row = child->template GetComponent<Row>()) {
      rows.push_back(row);
    } else {
      child->Owner().Destroy();
    }
  }
  while (rows.size() < entries.size()) rows.push_back(Instantiate<Row>(templateKey, parent));
  ShowFirstParts(rows, static_cast<int>(entries.size()));
  for (size_t i = 0; i < entries.size(); ++i) std::invoke(fill, *rows[i], entries[i]);
}
