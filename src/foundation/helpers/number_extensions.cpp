/*
 * Shortens a count by dividing it by powers of 1000 and appending the suffix for the number of
 * divisions.
 */
#include "foundation/helpers/number_extensions.h"

#include <array>

#include "platform/text/number_text.h"

std::string NumberExtensions::FormatNumber(int64_t numberToFormat, int decimalPlaces) {
  static constexpr std::array suffixes = {"", "K", "M", "B", "T", "Q"};
  if (numberToFormat < MIN_VALUE) return std::to_string(numberToFormat);
  size_t index = 0;
  int64_t unit = 1;
  // 12,345 stops at K with 12.345; from Q on the value just grows.
  for (; index + 1 < suffixes.size() && numberToFormat / unit >= 1000; ++index) unit *= 1000;
  const double value = Math::Round(static_cast<double>(numberToFormat) / static_cast<double>(unit), decimalPlaces);
  return NumberText::Write(value, "") + suffixes[index];
}
