#pragma once

#include <functional>
#include <map>
#include <string>

#include "config/enums/feature.h"
#include "platform/core/scope.h"
#include "platform/data/fields.h"

/// Says while which something in the menu has anything to offer, by a name that templates refer to. Each feature
/// declares its own beside its code:
///
///     static const MenuEntryRule kFirstPurchase{"FirstPurchase", [](Scope&) { return !Shop().isClaimFirstPurchase; }};
class MenuEntryRule {
 public:
  using Test = std::function<bool(Scope&)>;

  MenuEntryRule(const char* name, Test test);
  /// Null if no feature has such an entry.
  static const Test* Find(const std::string& name);
};

/// When an entry is to be seen.
struct MenuEntry {
  /// Empty while its feature is locked, when the entry stays as `UIButtonFeature` has it.
  std::optional<bool> IsDue(Scope& scope) const;

  EFeature feature = EFeature::None;
  std::string rule;  // a `MenuEntryRule`; without one, the entry always shows
  FIELDS(MenuEntry, feature, rule)
};
