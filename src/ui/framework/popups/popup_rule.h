#pragma once

#include "config/enums/event_types.h"
#include "ui/framework/windows/base_popup.h"

class Label;
struct RuleConfig;

/// The rules of an event or a mode, page by page. Its argument is the `RuleType`.
class PopupRule : public BasePopup {
 public:
  Task<> Initialize(Args args) override;
  void OnCreate() override;

 private:
  const RuleConfig& Rule() const;
  void ShowPage(int index);

  Ref<Label> textTitle;
  Ref<Label> textDecription;
  Ref<Button> buttonLeft;
  Ref<Button> buttonRight;
  std::vector<Ref<SceneObject>> goNodes;  // a dot for each page, whose first child marks the current one
  FIELDS(PopupRule, textTitle, textDecription, buttonLeft, buttonRight, goNodes)
  int _index = 0;
  RuleType _ruleType = RuleType::None;
};
