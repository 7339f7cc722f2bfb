#pragma once

#include "platform/math/color.h"
#include "platform/ui/recycling_list.h"
#include "ui/framework/widgets/page_list.h"
#include "ui/framework/windows/base_menu.h"

class ILiveOpsService;
class Label;
class ScrollView;

/// The operators' console: their log, beside pages for players, gift codes, bans and reports.
class ScreenOperator : public BaseMenu {
 public:
  void Log(const std::string& text, Color color);

  void Inject(Scope& scope) override;
  void OnStart() override;

  /// Once a line that was just added is laid out.
  static Task<> ScrollToEnd(Ref<ScrollView> log);

 private:
  Ref<Label> _log;
  Ref<ScrollView> _logScroll;
  Ref<BaseButton> _clearLogBtn;
  Ref<BaseButton> _copyLogBtn;
  FIELDS(ScreenOperator, _log, _logScroll, _clearLogBtn, _copyLogBtn)

  Ref<ILiveOpsService> liveOps;
};

/// A row of the operators' lists.
class UIDefaultEnhancedCellView : public ListCell {
 public:
  struct Entry {
    std::string name;
    std::function<void()> onClick;
  };

  /// Numbers the entries from 0.
  static void ShowAll(PageList& list, std::vector<Entry> entries);

  void OnStart() override;

 private:
  void SetData(const Entry& entry);

  Ref<Label> _nameTxt;
  Ref<Button> _button;
  FIELDS(UIDefaultEnhancedCellView, _nameTxt, _button)
  std::function<void()> dataCallback;
};
