#pragma once

#include <string>
#include <string_view>

/// Characters in UTF-8 text. A malformed byte reads as one replacement character, so any input is safe.
namespace Utf8 {

inline constexpr char32_t kReplacement = 0xfffd;

/// The character that starts at byte `position`, which must be inside the text; moves `position` past it.
char32_t Next(std::string_view text, size_t& position);
void Append(std::string& text, char32_t character);

std::u32string Decode(std::string_view text);
std::string Encode(std::u32string_view characters);

/// Length and positions count characters, not bytes.
size_t Length(std::string_view text);
std::string Substring(std::string_view text, size_t start, size_t count = std::string_view::npos);

}  // namespace Utf8
