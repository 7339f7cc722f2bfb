/*
 * Keeps one rule per badge type in a shared map, which BadgeRules objects fill on construction and
 * Find reads.
 */
#include "ui/framework/badges/badge_rules.h"

#include <map>

namespace {

std::map<NotiType, BadgeRule>& Rules() {
  // Built on first use, so static BadgeRules in other files can register in whatever order they
  // are initialized.
  static std::map<NotiType, BadgeRule> rules;  // complete before main starts
  return rules;
}

}  // namespace

BadgeRules::BadgeRules(std::initializer_list<BadgeRule> rules) {
  for (const BadgeRule& rule : rules) {
    if (!Rules().emplace(rule.type, rule).second)
      throw std::logic_error("two rules for the badge " + EnumName(rule.type));
  }
}

const BadgeRule* BadgeRules::Find(NotiType type) {
  const auto found = Rules().find(type);
  return found == Rules().end() ? nullptr : &found->second;
}
