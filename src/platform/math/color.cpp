/*
 * Converts colours between HTML text, bytes and floats. Text with a leading '#' is read as hex
 * digits and other text is looked up by name; what cannot be read gives no colour instead of an
 * exception. Hex output goes through `ToBytes`, so it is rounded and clamped.
 */
#include "platform/math/color.h"

#include <charconv>

#include "platform/text/strings.h"

namespace {

constexpr std::pair<std::string_view, uint32_t> kNamedColors[] = {
    {"aqua", 0x00ffff},    {"black", 0x000000},  {"blue", 0x0000ff},  {"brown", 0xa52a2a},  {"cyan", 0x00ffff},
    {"fuchsia", 0xff00ff}, {"gray", 0x808080},   {"green", 0x008000}, {"grey", 0x808080},   {"lime", 0x00ff00},
    {"magenta", 0xff00ff}, {"maroon", 0x800000}, {"navy", 0x000080},  {"olive", 0x808000},  {"orange", 0xffa500},
    {"purple", 0x800080},  {"red", 0xff0000},    {"teal", 0x008080},  {"silver", 0xc0c0c0}, {"white", 0xffffff},
    {"yellow", 0xffff00}};

std::optional<Color> FromHexDigits(std::string_view digits) {
  const size_t size = digits.size();
  if (size != 3 && size != 4 && size != 6 && size != 8) return std::nullopt;
  const size_t width = size <= 4 ? 1 : 2;
  // Opacity stays at 255 unless the text has a fourth channel.
  std::array<uint8_t, 4> bytes = {0, 0, 0, 255};
  for (size_t channel = 0; channel * width < size; ++channel) {
    const char* first = digits.data() + channel * width;
    // `from_chars` stops quietly at the first character that is no hex digit, so "1g" would pass
    // as 1 without this check.
    if (std::from_chars(first, first + width, bytes[channel], 16).ptr != first + width) return std::nullopt;
    // Doubles the digit: a becomes aa.
    if (width == 1) bytes[channel] *= 0x11;
  }
  return Color::FromBytes(bytes[0], bytes[1], bytes[2], bytes[3]);
}

// Adding a half rounds to the nearest byte: 0.5 gives 128, not 127.
uint8_t ToByte(float channel) { return Math::Truncate<uint8_t>(channel * 255 + 0.5f); }

}  // namespace

std::optional<Color> Color::FromHtml(std::string_view text) {
  if (text.starts_with('#')) return FromHexDigits(text.substr(1));
  // Handled apart because the table holds no opacity, and its colours all come out opaque.
  if (Strings::EqualsIgnoreCase(text, "transparent")) return kClear;
  for (const auto& [name, rgb] : kNamedColors) {
    if (Strings::EqualsIgnoreCase(text, name)) return FromRgb(rgb);
  }
  return std::nullopt;
}

std::array<uint8_t, 4> Color::ToBytes() const { return {ToByte(r), ToByte(g), ToByte(b), ToByte(a)}; }

std::string Color::ToHexRgb() const { return ToHexRgba().substr(0, 6); }

std::string Color::ToHexRgba() const { return fmt::format("{:02X}", fmt::join(ToBytes(), "")); }
