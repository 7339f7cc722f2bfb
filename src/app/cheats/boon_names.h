#pragma once

#include <string>
#include <string_view>
#include <vector>

/// The names of the boons' ids, in the order of combat/boons/boon_ids.h.
std::vector<std::string> GetBoonIds();
/// 0 for any other text.
int ConvertBoonIds(std::string_view id);
