#pragma once

#include <cstddef>

/// In characters.
constexpr size_t kLongestPlayerName = 25;
