/*
 * Fills a pattern in one pass over its bytes. FormatArgs copies plain text, turns doubled braces
 * into one and hands what stands between single braces to FillPlace, which picks the argument,
 * writes it in its style and pads it. An empty result from FillPlace becomes an exception.
 */
#include "platform/text/format.h"

#include "platform/text/strings.h"

namespace {

/// The text for "index[,width][:style]", or nothing when that is malformed.
std::optional<std::string> FillPlace(std::string_view place, std::span<const FormatArg> args) {
  const std::string_view head = place.substr(0, place.find(':'));
  // Without a colon, the clamp gives an empty style instead of a throw.
  const std::string_view style = place.substr(std::min(head.size() + 1, place.size()));
  const size_t comma = head.find(',');
  const std::optional<uint64_t> index = TryParse<uint64_t>(head.substr(0, comma));
  const std::optional<int> width = comma == head.npos ? 0 : TryParse<int>(head.substr(comma + 1));
  if (!index || *index >= args.size() || !width) return std::nullopt;

  const std::string text = args[*index].ToString(style);
  if (*width == 0) return text;
  // Widening before the minus keeps the lowest int from overflowing.
  return *width > 0 ? Strings::PadLeft(text, *width) : Strings::PadRight(text, -int64_t{*width});
}

}  // namespace

std::string FormatArgs(std::string_view pattern, std::span<const FormatArg> args) {
  std::string text;
  for (size_t at = 0; at < pattern.size(); ++at) {
    const char c = pattern[at];
    if (c != '{' && c != '}') {
      text += c;
    } else if (pattern.substr(at + 1).starts_with(c)) {
      // Doubled braces are looked for first, so "{{0}}" gives the text "{0}".
      text += pattern[++at];
    } else {
      // A lone '}' gets no closing position and so throws.
      const size_t close = c == '{' ? pattern.find('}', at) : pattern.npos;
      const auto filled =
          close == pattern.npos ? std::nullopt : FillPlace(pattern.substr(at + 1, close - at - 1), args);
      if (!filled) throw std::invalid_argument(fmt::format("Cannot fill \"{}\" with {} values", pattern, args.size()));
      text += *filled;
      at = close;
    }
  }
  return text;
}
