/*
 * Writes numbers by way of their decimal digits, and reads them back. WriteNumber turns the value
 * into a Decimal, then chooses a Layout from the style, which is either a letter with an optional
 * precision or a picture. Lay does the final rounding and puts the digits in place for the decimal
 * styles, while hexadecimal bypasses it. TryParse goes the other way with from_chars, which
 * ignores the locale.
 */
#include "platform/text/number_text.h"

#include <charconv>

#include "platform/text/strings.h"

namespace {

/// A number as decimal digits. Rounding these, not the binary value, makes 2.675 round as it reads.
struct Decimal {
  bool negative = false;
  std::string digits;  // without leading or trailing zeros, so empty for 0
  // Can be negative or exceed the digit count: 0.05 is "5" with point -1, and 1200 is "12" with
  // point 4.
  int point = 0;       // how many of them stand before the decimal point

  // Positions outside the stored digits read as '0', which supplies both the trimmed zeros and the
  // padding.
  char DigitAt(int index) const { return index >= 0 && index < std::ssize(digits) ? digits[index] : '0'; }
  int Decimals() const { return std::max(0, static_cast<int>(digits.size()) - point); }

  // Looks only at the first digit cut off: 2.675 to 2 decimals keeps "267", sees '5' and ends as
  // "268".
  void RoundTo(int decimals) {
    const int kept = point + decimals;
    if (kept >= std::ssize(digits)) return;
    const bool up = DigitAt(kept) >= '5';
    // Rounding up turns trailing nines into zeros, which are not stored, so they go and the digit
    // before them grows: 1.996 becomes "2". If only nines were kept, as in 9.99 to 1 decimal, the
    // result is "1" with the point one further right, so 10.
    digits = Strings::TrimEnd(digits.substr(0, std::max(kept, 0)), up ? "9" : "0");
    if (!up) return;
    if (digits.empty()) {
      digits = "1";
      ++point;
    } else {
      ++digits.back();
    }
  }
};

template <std::integral T>
Decimal ToDecimal(T value) {
  // Works on the text, so the lowest int64_t needs no negation. The point is the length before
  // trailing zeros are cut.
  const std::string digits = Strings::TrimStart(std::to_string(value), "-0");
  return {std::cmp_less(value, 0), Strings::TrimEnd(digits, "0"), static_cast<int>(digits.size())};
}

template <std::floating_point T>
Decimal ToDecimal(T value) {
  // Zero must have no digits, but to_chars would give one. This also drops the sign of -0.0.
  if (value == 0) return {};
  char buffer[32];
  // Without a precision, to_chars gives the fewest digits that read back as the same value.
  const std::string text(buffer,
                         std::to_chars(buffer, std::end(buffer), std::abs(value), std::chars_format::scientific).ptr);
  const size_t exponent = text.find('e');
  // "1.25e+01" becomes the digits "125" with point 2, one more than the exponent.
  return {value < 0, Strings::Replace(text.substr(0, exponent), ".", ""), std::stoi(text.substr(exponent + 1)) + 1};
}

/// How a style lays out the digits.
struct Layout {
  int minWhole = 1;
  int minDecimals = 0;
  int maxDecimals = 0;
  bool grouped = false;
  bool percent = false;
  std::string_view prefix;
  std::string_view suffix;
};

std::string Lay(Decimal number, const Layout& layout) {
  // Moving the point multiplies by 100 without a binary rounding error.
  if (layout.percent) number.point += 2;
  number.RoundTo(layout.maxDecimals);
  // What rounds to nothing loses its sign, so -0.001 in "F2" is "0.00". The point is reset too, or
  // zero as a percentage would show two whole digits.
  if (number.digits.empty()) number = {};

  std::string text = number.negative ? "-" : "";
  // The minus stands before the prefix: -5 in "$0" gives "-$5".
  text += layout.prefix;
  // Counts down the whole places, so that a comma follows places 4, 7 and so on. Places before the
  // first digit come out as '0'.
  for (int place = std::max(number.point, layout.minWhole); place > 0; --place) {
    text += number.DigitAt(number.point - place);
    if (layout.grouped && place > 1 && place % 3 == 1) text += ',';
  }
  const int decimals = std::max(number.Decimals(), layout.minDecimals);
  if (decimals > 0) text += '.';
  for (int place = 0; place < decimals; ++place) text += number.DigitAt(number.point + place);
  return text.append(layout.suffix);
}

std::string LayPicture(const Decimal& number, std::string_view picture) {
  const size_t first = picture.find_first_of("0#.");
  const size_t last = picture.find_last_of("0#");
  // A picture without digit places is returned as it is, without the number.
  if (last == picture.npos) return std::string(picture);
  const std::string_view body = picture.substr(first, last + 1 - first);
  const std::string_view whole = body.substr(0, body.find('.'));
  const std::string_view decimals = body.substr(std::min(whole.size() + 1, body.size()));
  const auto places = [](std::string_view part) {
    return static_cast<int>(std::ranges::count(part, '0') + std::ranges::count(part, '#'));
  };
  // Places from the first '0' of the whole part, and up to the last '0' of the decimals, are
  // always shown. "#,##0.0#" therefore asks for at least 1 whole digit and 1 to 2 decimals, and
  // 1234.5 gives "1,234.5".
  return Lay(number, {.minWhole = places(whole.substr(std::min(whole.find('0'), whole.size()))),
                      .minDecimals = places(decimals.substr(0, decimals.rfind('0') + 1)),
                      .maxDecimals = places(decimals),
                      .grouped = Strings::Contains(whole, ","),
                      .percent = Strings::Contains(picture, "%"),
                      .prefix = picture.substr(0, first),
                      .suffix = picture.substr(last + 1)});
}

/// Plain digits, or an exponent for a number so large or small that they would be unreadable.
std::string LayShortest(Decimal number) {
  const int exponent = number.point - 1;
  const bool plain = exponent >= -7 && exponent < 21;
  // Puts one digit before the point, so that 1e21 is laid out as "1" and then gets "E+21".
  if (!plain) number.point = 1;
  const std::string text = Lay(number, {.maxDecimals = number.Decimals()});
  return plain ? text : fmt::format("{}E{:+03}", text, exponent);
}

template <class T>
std::string WriteNumber(T value, std::string_view style) {
  if constexpr (std::floating_point<T>) {
    if (std::isnan(value)) return "NaN";
    if (std::isinf(value)) return value < 0 ? "-Infinity" : "Infinity";
  }
  Decimal number = ToDecimal(value);
  if (style.empty()) style = "G";
  const char letter = Strings::ToUpper(style)[0];
  // At most two digits may follow the letter; any other style is taken as a picture.
  const bool isStandard =
      letter >= 'A' && letter <= 'Z' && style.size() <= 3 && style.find_first_not_of("0123456789", 1) == style.npos;
  if (!isStandard) return LayPicture(number, style);

  const std::optional<int> precision = TryParse<int>(style.substr(1));
  const int decimals = precision.value_or(2);
  switch (letter) {
    case 'G':
      // RoundTo wants decimals, so the whole digits are taken off the significant ones. The clamp
      // at 0 keeps whole digits from being rounded away, so "G3" leaves 12345 alone.
      number.RoundTo(std::max(0, precision.value_or(std::same_as<T, float> ? 7 : 15) - number.point));
      return LayShortest(number);
    case 'R':
      return LayShortest(number);
    case 'F':
      return Lay(number, {1, decimals, decimals});
    case 'N':
      return Lay(number, {1, decimals, decimals, true});
    case 'P':
      return Lay(number, {1, decimals, decimals, true, true, "", "%"});
  }
  if constexpr (std::integral<T>) {
    const int width = std::max(1, precision.value_or(1));
    if (letter == 'D') return Lay(number, {.minWhole = width});
    // A negative number shows its 64-bit two's complement: -1 gives sixteen F's.
    if (style[0] == 'X') return fmt::format("{:0{}X}", static_cast<uint64_t>(value), width);
    if (style[0] == 'x') return fmt::format("{:0{}x}", static_cast<uint64_t>(value), width);
  }
  throw std::invalid_argument(fmt::format("\"{}\" is not a style for the number {}", style, value));
}

}  // namespace

std::string NumberText::Write(int64_t value, std::string_view style) { return WriteNumber(value, style); }
std::string NumberText::Write(uint64_t value, std::string_view style) { return WriteNumber(value, style); }
std::string NumberText::Write(float value, std::string_view style) { return WriteNumber(value, style); }
std::string NumberText::Write(double value, std::string_view style) { return WriteNumber(value, style); }

template <class T>
std::optional<T> TryParse(std::string_view text) {
  std::string trimmed = Strings::Trim(text);
  if constexpr (std::same_as<T, bool>) {
    if (Strings::EqualsIgnoreCase(trimmed, "true")) return true;
    if (Strings::EqualsIgnoreCase(trimmed, "false")) return false;
    return std::nullopt;
  } else {
    // from_chars refuses a leading '+'. It stays on "+-5", which would otherwise read as -5.
    if (trimmed.starts_with('+') && !trimmed.starts_with("+-")) trimmed.erase(0, 1);
    T value = 0;
    const char* end = trimmed.data() + trimmed.size();
    const auto [stop, error] = std::from_chars(trimmed.data(), end, value);
    // Refuses trailing characters, and also "inf" and "nan", which from_chars accepts for
    // floating-point types.
    if (error != std::errc() || stop != end || !std::isfinite(value)) return std::nullopt;
    return value;
  }
}

// The template's body is only in this file, so each type that callers use needs its instantiation
// here.
template std::optional<bool> TryParse(std::string_view);
template std::optional<int> TryParse(std::string_view);
template std::optional<int64_t> TryParse(std::string_view);
template std::optional<uint64_t> TryParse(std::string_view);
template std::optional<float> TryParse(std::string_view);
template std::optional<double> TryParse(std::string_view);
