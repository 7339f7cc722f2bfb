#pragma once

#include <concepts>
#include <cstdint>
#include <string>

#include "platform/math/scalar.h"

namespace NumberExtensions {

/// The first value that is abbreviated.
inline constexpr int MIN_VALUE = 10000;

/// A count as the screens show it: 9999, 12.3K, 1.5M. What rounds to 1000K is "1M".
std::string FormatNumber(int64_t numberToFormat, int decimalPlaces = 1);

/// What somebody holds. It is never rounded up, so that it does not look like a price that it cannot pay.
std::string FormatHeld(int64_t held);

/// Drops the fraction first.
template <std::floating_point Real>
std::string FormatNumber(Real numberToFormat, int decimalPlaces = 1) {
  return FormatNumber(Math::ToInt64(numberToFormat), decimalPlaces);
}

}  // namespace NumberExtensions
