/*
 * Expands the BOON_IDS list into a table of name and number pairs, which both functions scan from
 * the front.
 */
#include "app/cheats/boon_names.h"

#include <utility>

#include "combat/boons/boon_ids.h"

namespace {

constexpr std::pair<std::string_view, int> kBoons[] = {
#define BOON(name, id) {#name, id},
    BOON_IDS(BOON)
#undef BOON
};

}  // namespace

std::vector<std::string> GetBoonIds() {
  std::vector<std::string> names;
  for (const auto& [name, id] : kBoons) names.emplace_back(name);
  return names;
}

int ConvertBoonIds(std::string_view id) {
  for (const auto& [name, value] : kBoons) {
    // The match is exact, upper and lower case included.
    if (name == id) return value;
  }
  return 0;
}
