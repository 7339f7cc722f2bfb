#pragma once

#include <cstdint>
#include <string>

/// The two largest units, as all windows count down: "6d 11h", "11h 20m", "9m 5s", "42s".
std::string FormatCountdown(int64_t seconds);
