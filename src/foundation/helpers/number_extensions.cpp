#include "foundation/helpers/number_extensions.h"

#include <array>

#include "platform/text/number_text.h"

std::string NumberExtensions::FormatNumber(int64_t numberToFormat, int decimalPlaces) {
  static constexpr std::array suffixes = {"", "K", "M", "B", "T", "Q"};
  if (numberToFormat < MIN_VALUE) return std::to_string(numberToFormat);
  size_t index = 0;
  double unit = 1, value = static_cast<double>(numberToFormat);
  while (value >= 1000 && index + 1 < suffixes.size()) {
    ++index;
    unit *= 1000;
    value = Math::Round(static_cast<double>(numberToFormat) / unit, decimalPlaces);
  }
  return NumberText::Write(value, "") + suffixes[index];
}

std::string NumberExtensions::FormatHeld(int64_t held) {
  int64_t shownStep = 100;
  while (held / shownStep >= MIN_VALUE) shownStep *= 1000;
  return FormatNumber(held < MIN_VALUE ? held : held - held % shownStep);
}
