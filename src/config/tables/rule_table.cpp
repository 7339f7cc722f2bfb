/*
 * Turns a rule's key stems and page numbers into localized titles and texts, and finds rules by
 * type through an index that Init builds. The check renders pages with the same PageText that
 * callers use.
 */
#include "config/tables/rule_table.h"

#include "config/core/localize_utils.h"
#include "config/core/table_rules.h"

REGISTER_TYPE(RuleScriptableObject)

namespace {

std::string PageKey(const std::string& stem, int page) { return Format("{0}_{1}", stem, page); }

}  // namespace

std::string RuleConfig::PageTitle(int page) const {
  const std::string title = ruleTitle.empty() ? "" : LocalizeUtils::GetLocalizeCommon(PageKey(ruleTitle, page));
  // The shared title stands in both for a rule without a stem and for a page whose own title comes
  // back empty.
  return title.empty() ? LocalizeUtils::GetLocalizeCommon("rule") : title;
}

std::string RuleConfig::PageText(int page) const {
  std::vector<std::string> values;
  for (const std::string& key : strKey) {
    // An empty key holds no place: of the keys a, empty and b, b's text becomes the second value,
    // not the third.
    if (!key.empty()) values.push_back(LocalizeUtils::GetLocalize(key));
  }
  return LocalizeUtils::GetLocalizeCommon(PageKey(ruleDecription, page), values);
}

void RuleScriptableObject::Init() { _cacheRules.Build(rules, &RuleConfig::ruleType); }

void RuleScriptableObject::CheckRules(TableRules& check) const {
  for (const RuleConfig& rule : rules) {
    check.Require(rule.amount > 0, "{} has no pages", rule.ruleType);
    for (const std::string& key : rule.strKey) {
      if (!key.empty()) check.Text(key);
    }
    for (int page = 1; page <= rule.amount; ++page) {
      if (!rule.ruleTitle.empty()) check.Text("common", PageKey(rule.ruleTitle, page));
      // A brace that survives the filling counts as an unfilled place, so page texts cannot show a
      // literal one.
      check.Require(!rule.PageText(page).empty() && rule.PageText(page).find('{') == std::string::npos,
                    "page {} of {} is missing or has a place that nothing fills", page, rule.ruleType);
    }
  }
}
