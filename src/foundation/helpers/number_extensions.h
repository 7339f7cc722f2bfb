#pragma once

#include <concepts>
#include <cstdint>
#include <string>

#include "platform/math/scalar.h"

namespace NumberExtensions {

/// The first value that is abbreviated.
inline constexpr int MIN_VALUE = 10000;

/// A count as the screens show it: 9999, 12.3K, 1.5M. The suffix is chosen before rounding, so 999999 is "1000K".
std::string FormatNumber(int64_t numberToFormat, int decimalPlaces = 1);

/// Drops the fraction first.
template <std::floating_point Real>
std::string FormatNumber(Real numberToFormat, int decimalPlaces = 1) {
  return FormatNumber(Math::ToInt64(numberToFormat), decimalPlaces);
}

}  // namespace NumberExtensions
