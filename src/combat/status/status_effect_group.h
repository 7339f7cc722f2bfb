#pragma once

#include <memory>
#include <optional>
#include <string>
#include <vector>

#include "platform/data/fields.h"

/// The names of the 32 groups that a status can belong to; empty for those not in use.
struct StatusEffectSettings {
  static std::shared_ptr<StatusEffectSettings> GetOrCreateSettings();

  std::vector<std::string> groups;
  FIELDS(StatusEffectSettings, groups)
};

/// A set of status groups, one bit for each name in the settings.
struct StatusEffectGroup {
  static constexpr int kCount = 32;

  StatusEffectGroup(int group = 0) : group(group) {}
  operator int() const { return group; }
  bool Matches(StatusEffectGroup other) const { return (group & other.group) != 0; }

  static StatusEffectGroup GetGroup(const std::vector<std::string>& names);
  static std::optional<std::string> IndexToName(int index);
  /// -1 for an unknown name.
  static int NameToIndex(const std::string& name);

  int group;
  FIELDS(StatusEffectGroup, group)
};
