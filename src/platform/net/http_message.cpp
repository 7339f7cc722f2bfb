/*
 * Finds a request's header by name, and turns text into percent-encoding and back one byte at a
 * time, so that multi-byte characters survive the round trip.
 */
#include "platform/net/http_message.h"

#include <charconv>

#include "platform/text/strings.h"

std::optional<std::string> HttpRequest::Header(std::string_view name) const {
  for (const auto& [key, value] : headers) {
    if (Strings::EqualsIgnoreCase(key, name)) return value;
  }
  return std::nullopt;
}

std::string Url::Escape(std::string_view text) {
  // A text that is only "." or ".." would read as a step in a path, so its dots become %2E; "a.b"
  // keeps its dot.
  const bool isDotSegment = text == "." || text == "..";
  std::string escaped;
  // Unsigned, because std::isalnum is undefined for negative values and a high byte must give two
  // hex digits.
  for (const unsigned char c : text) {
    const bool plain = (c < 0x80 && std::isalnum(c)) || c == '-' || c == '_' || c == '~' || (c == '.' && !isDotSegment);
    escaped += plain ? std::string(1, c) : fmt::format("%{:02X}", c);
  }
  return escaped;
}

std::string Url::Unescape(std::string_view text) {
  std::string plain;
  while (!text.empty()) {
    uint8_t byte = 0;
    // The parse has to use up both digits: "%4G" stops after the 4, so its '%' is kept as it is.
    const bool isEscape = text.size() >= 3 && text[0] == '%' &&
                          std::from_chars(text.data() + 1, text.data() + 3, byte, 16).ptr == text.data() + 3;
    plain += isEscape ? static_cast<char>(byte) : text[0];
    text.remove_prefix(isEscape ? 3 : 1);
  }
  return plain;
}
