/*
 * Runs the operators' log and the rows of their lists. OnStart empties the log and then routes the
 * live-ops service's messages into it. Rows are recycled, so a cell subscribes to its button once
 * and SetData swaps the text and action it stands for.
 */
#include "meta/operators/screen_operator.h"

#include "platform/core/log.h"
#include "platform/core/scope.h"
#include "platform/core/wait.h"
#include "platform/device/device.h"
#include "platform/ui/button.h"
#include "platform/ui/label.h"
#include "platform/ui/scroll_view.h"
#include "platform/ui/toggle.h"
#include "server/live_ops/live_ops_service.h"
#include "ui/framework/popup_utility.h"

REGISTER_COMPONENT(ScreenOperator)
REGISTER_COMPONENT(UIDefaultEnhancedCellView)

void ScreenOperator::Inject(Scope& scope) {
  BaseMenu::Inject(scope);
  liveOps = scope.Resolve<ILiveOpsService>();
}

void ScreenOperator::OnStart() {
  BaseMenu::OnStart();
  _log->SetText("");
  liveOps->SetLog([this](const std::string& text, Color color) { Log(text, color); }, this);
  _clearLogBtn->AddListener(this, [this] {
    _log->SetText("");
    PopupUtility::ShowToastMessage("Cleared").Forget();
  });
  _copyLogBtn->AddListener(this, [this] {
    Device::SetClipboard(_log->Text());
    PopupUtility::ShowToastMessage("Copied").Forget();
  });
  // The leading colons are needed: inside this class, plain Log means the member function.
  GetComponentInChildren<Tabs>()->onPressed.Subscribe(this, [](int page) { ::Log::Info("Tab {} shows", page); });
}

void ScreenOperator::Log(const std::string& text, Color color) {
  // The line break comes before the text, so the first line after a clear follows an empty one.
  _log->SetText(fmt::format("{}\n<color=#{}>{}</color>", _log->Text(), color.ToHexRgb(), text));
  ScrollToEnd(_logScroll).Forget();
}

Task<> ScreenOperator::ScrollToEnd(Ref<ScrollView> log) {
  // The wait is tied to the view's destroy token, so it ends if the view is destroyed first.
  co_await EndOfFrame(log->DestroyToken());
  log->SetNormalizedOffset({0, 1});
}

void UIDefaultEnhancedCellView::ShowAll(PageList& list, std::vector<Entry> entries) {
  // Adds the position in front, so the first entry "abc" reads "0. abc".
  for (size_t i = 0; i < entries.size(); ++i) entries[i].name = fmt::format("{}. {}", i, entries[i].name);
  list.Show<UIDefaultEnhancedCellView>(std::move(entries), &UIDefaultEnhancedCellView::SetData);
}

void UIDefaultEnhancedCellView::OnStart() {
  _button->onClick.Subscribe(this, [this] {
    // An entry may come without an action, and calling an empty std::function would throw.
    if (dataCallback) dataCallback();
  });
}

void UIDefaultEnhancedCellView::SetData(const Entry& entry) {
  _nameTxt->SetText(entry.name);
  dataCallback = entry.onClick;
}
