#pragma once

#include <cstdint>
#include <optional>
#include <stdexcept>
#include <string>
#include <string_view>

/// Numbers as en-US text, whatever the machine's locale. The styles:
///
///   ""        1234.5        the shortest text, of at most 7 (float) or 15 (double) digits, which hides rounding noise
///   "R"       15.000001     the shortest text that reads back as exactly the same number
///   "F1"      1234.5        fixed decimals (2 when not given)
///   "N0"      1,235         the same, with group separators
///   "P0"      25%           the same, times 100
///   "D3" "X2" 007 FF        integers only, padded with zeros
///   "0.##"    pictures: '0' is a digit, '#' a digit unless it is a needless zero, ',' groups, '%' multiplies by 100;
///             other characters before and after the digits are copied
///
/// A digit that is cut off rounds half away from zero. An unknown one-letter style throws std::invalid_argument.
namespace NumberText {

std::string Write(int64_t value, std::string_view style);
std::string Write(uint64_t value, std::string_view style);
std::string Write(float value, std::string_view style);
std::string Write(double value, std::string_view style);

}  // namespace NumberText

/// Reads a decimal int, int64_t, uint64_t, float or double, or "true" or "false" in either case as a bool. White space
/// around it and a leading '+' are allowed. Empty for any other text and for a number out of the type's range.
template <class T>
std::optional<T> TryParse(std::string_view text);

/// Like `TryParse`, but throws std::invalid_argument.
template <class T>
T Parse(std::string_view text) {
  if (const std::optional<T> value = TryParse<T>(text)) return *value;
  throw std::invalid_argument("\"" + std::string(text) + "\" is not in the expected format");
}
