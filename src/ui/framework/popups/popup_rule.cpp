/*
 * Shows one page of rules at a time, with arrows and a row of dots. The arrows and Initialize all
 * go through ShowPage, which takes an index from 0 and redraws the whole page from the rule table.
 */
#include "ui/framework/popups/popup_rule.h"

#include "config/core/config_utils.h"
#include "config/tables/rule_table.h"
#include "platform/ui/button.h"
#include "platform/ui/label.h"
#include "ui/framework/utils/item_rules.h"
#include "ui/framework/widgets/show.h"

void PopupRule::OnCreate() {
  BasePopup::OnCreate();
  buttonLeft->onClick.Subscribe(this, [this] { ShowPage(Utils::PreInt(_index, Rule().amount)); });
  buttonRight->onClick.Subscribe(this, [this] { ShowPage(Utils::NextInt(_index, Rule().amount)); });
}

Task<> PopupRule::Initialize(Args args) {
  // Without an argument, the last rule type stays.
  if (!args.Empty()) _ruleType = args.Get<RuleType>(0);
  // A pooled popup may last have shown longer rules.
  ShowPage(_index < Rule().amount ? _index : 0);
  return BasePopup::Initialize(std::move(args));
}

// Throws for a type that the table lacks, so callers need no null check.
const RuleConfig& PopupRule::Rule() const {
  const RuleConfig* rule = ConfigUtils::GetDatabase<RuleScriptableObject>()->GetRule(_ruleType);
  if (!rule) throw std::out_of_range(fmt::format("There are no rules for {}", _ruleType));
  return *rule;
}

void PopupRule::ShowPage(int index) {
  const RuleConfig& rule = Rule();
  _index = index;
  // The config counts pages from 1: of 3 pages, index 2 reads page 3 and hides the right arrow.
  textTitle->SetText(rule.PageTitle(index + 1));
  textDecription->SetText(rule.PageText(index + 1));
  ShowPart(buttonLeft, index > 0);
  ShowPart(buttonRight, index < rule.amount - 1);
  ShowFirstParts(goNodes, rule.amount);
  for (int i = 0; i < std::ssize(goNodes); ++i) goNodes[i]->GetTransform().Child(0).Owner().SetActive(i == index);
}

REGISTER_COMPONENT(PopupRule)
