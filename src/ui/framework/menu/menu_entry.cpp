/*
 * Keeps the menu rules by name and decides with them whether an entry is due.
 */
#include "ui/framework/menu/menu_entry.h"

#include "ui/framework/features/feature_checks.h"

namespace {

std::map<std::string, MenuEntryRule::Test>& Rules() {
  // Built on first use, so static rules in other files can register in whatever order they are
  // initialised.
  static std::map<std::string, MenuEntryRule::Test> rules;  // complete before main starts
  return rules;
}

}  // namespace

MenuEntryRule::MenuEntryRule(const char* name, Test test) {
  if (!Rules().emplace(name, std::move(test)).second) throw std::logic_error(std::string("two menu rules ") + name);
}

const MenuEntryRule::Test* MenuEntryRule::Find(const std::string& name) {
  const auto found = Rules().find(name);
  return found == Rules().end() ? nullptr : &found->second;
}

std::optional<bool> MenuEntry::IsDue(Scope& scope) const {
  if (!Utils::IsOpen(feature)) return {};
  if (rule.empty()) return true;
  const MenuEntryRule::Test* test = MenuEntryRule::Find(rule);
  // A name without a rule gives false, which hides the entry, whereas a locked feature gives no
  // answer at all.
  return test && (*test)(scope);
}
