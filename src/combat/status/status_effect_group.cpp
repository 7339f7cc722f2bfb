/*
 * Turns group names into bits and positions, and positions back into names, by the order of the
 * names in the shared settings.
 */
#include "combat/status/status_effect_group.h"

#include <algorithm>

#include "platform/assets/assets.h"
#include "platform/data/type_registry.h"

REGISTER_TYPE(StatusEffectSettings)

std::shared_ptr<StatusEffectSettings> StatusEffectSettings::GetOrCreateSettings() {
  return Assets::Load<StatusEffectSettings>("StatusEffectSettings");
}

StatusEffectGroup StatusEffectGroup::GetGroup(const std::vector<std::string>& names) {
  const auto settings = StatusEffectSettings::GetOrCreateSettings();
  uint32_t mask = 0;
  for (int i = 0; i < kCount; ++i) {
    // Names at positions 0 and 3 give 1 | 8 = 9, and a name that the settings lack adds nothing.
    // The call to `at` throws if the settings list fewer than 32 groups.
    if (std::ranges::count(names, settings->groups.at(i)) > 0) mask |= 1u << i;
  }
  return static_cast<int>(mask);
}

std::optional<std::string> StatusEffectGroup::IndexToName(int index) {
  const auto settings = StatusEffectSettings::GetOrCreateSettings();
  if (index < 0 || index >= std::ssize(settings->groups)) return std::nullopt;
  return settings->groups[index];
}

int StatusEffectGroup::NameToIndex(const std::string& name) {
  const auto settings = StatusEffectSettings::GetOrCreateSettings();
  const auto found = std::ranges::find(settings->groups, name);
  return found == settings->groups.end() ? -1 : static_cast<int>(found - settings->groups.begin());
}
