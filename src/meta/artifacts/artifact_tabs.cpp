/*
 * Fills the artifact pages: a codex with one entry for each configured artifact, and a list of the
 * synergy sets. Both pages cut their entries into rows and hand these to a PageList, which shows
 * each row through a list item. UIArtifactTabContent holds the pages and activates the one whose
 * sub-tab is selected, both when it is opened itself and when a sub-tab is pressed. The pages read
 * the config table anew each time.
 */
#include "config/artifacts/artifact_table.h"
#include "config/core/config_utils.h"
#include "meta/artifacts/artifact_views.h"
#include "platform/ui/button.h"
#include "platform/ui/toggle.h"
#include "services/analytics/analytics_service.h"
#include "services/analytics/button_click.h"
#include "ui/framework/features/go_to.h"
#include "ui/framework/widgets/page_list.h"
#include "ui/framework/windows/ui_base_tab_content.h"

namespace {

const ArtifactScriptableObject& Table() { return *ConfigUtils::GetDatabase<ArtifactScriptableObject>(); }

template <class Entry>
std::vector<std::vector<Entry>> InRows(const std::vector<Entry>& entries, int maxItemInRow) {
  // The list starts with one empty row so that back() is valid; without entries, that empty row is
  // the result.
  std::vector<std::vector<Entry>> rows(1);
  for (const Entry& entry : entries) {
    // A row is added only when another entry needs it. With 2 to a row, 5 entries give rows of 2,
    // 2 and 1, and 4 entries leave no empty row at the end.
    if (std::ssize(rows.back()) == maxItemInRow) rows.emplace_back();
    rows.back().push_back(entry);
  }
  return rows;
}

void ReportClick(const char* name) { ZQAnalyticsService::button_click(ButtonClickCategory::artifact, name, 0); }

}  // namespace

/// A page of rows.
class ArtifactPage : public UIBaseTabContent {
 protected:
  Ref<PageList> list;
  // How many entries share a row; at 1, each entry has its own.
  int maxItemInRow = 1;
  FIELDS(ArtifactPage, list, maxItemInRow)
};

/// Every artifact there is.
class UIArtifactCodexTabContent : public ArtifactPage {
 public:
  void OnActiveTab(Args) override {
    std::vector<std::shared_ptr<ArtifactState>> artifacts;
    // The codex follows the config table's order and length, not what the player owns.
    for (const ArtifactData& definition : Table().ArtifactData) {
      artifacts.push_back(FindArtifact(static_cast<int>(definition.Type)));
    }
    list->Show<UIListArtifactItem>(InRows(artifacts, maxItemInRow), &UIListArtifactItem::SetData);
  }
};

/// The sets that they form.
class UIArtifactSynergyTabContent : public ArtifactPage {
 public:
  void OnActiveTab(Args) override {
    std::vector<int> ids;
    for (const auto& set : Table().ArtifactSynergyDefinitions) ids.push_back(set.synergyId);
    list->Show<UIListArtifactSynergyItem>(InRows(ids, maxItemInRow), &UIListArtifactSynergyItem::SetData);
  }
};

/// The artifacts' page of the mastery screen, with the codex and the sets.
class UIArtifactTabContent : public UIBaseTabContent {
 public:
  void OnStart() override {
    Wish->onClick.Subscribe(this, [] {
      ReportClick("wish");
      PopupUtility::GoTo(GotoType::ShopGachaArtifact).Forget();
    });
    SubTabs->onPressed.Subscribe(this, [this](int index) {
      // Index 0 is reported as the codex and any other as the set.
      ReportClick(index == 0 ? "codex" : "set");
      ShowPage();
    });
  }

  void OnActiveTab(Args) override { ShowPage(); }

 private:
  // The pages must be in the order of the sub-tabs, because the selected index picks the page;
  // at() throws if there is none for it.
  void ShowPage() { pages.at(SubTabs->SelectedIndex())->OnActiveTab({}); }

  Ref<Button> Wish;
  Ref<Tabs> SubTabs;
  std::vector<Ref<UIBaseTabContent>> pages;
  FIELDS(UIArtifactTabContent, Wish, SubTabs, pages)
};

REGISTER_COMPONENT(UIArtifactCodexTabContent)
REGISTER_COMPONENT(UIArtifactSynergyTabContent)
REGISTER_COMPONENT(UIArtifactTabContent)
