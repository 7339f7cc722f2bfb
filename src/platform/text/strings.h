#pragma once

#include <string>
#include <string_view>
#include <vector>

/// Everyday operations on UTF-8 text. Case and white space mean those of ASCII; other characters pass unchanged.
namespace Strings {

std::string ToLower(std::string_view text);
std::string ToUpper(std::string_view text);
bool EqualsIgnoreCase(std::string_view a, std::string_view b);

bool Contains(std::string_view text, std::string_view part);

/// Empty, or only white space.
bool IsBlank(std::string_view text);

inline constexpr std::string_view kWhiteSpace = " \t\n\v\f\r";
std::string Trim(std::string_view text, std::string_view characters = kWhiteSpace);
std::string TrimStart(std::string_view text, std::string_view characters = kWhiteSpace);
std::string TrimEnd(std::string_view text, std::string_view characters = kWhiteSpace);

/// Replaces every occurrence, left to right.
std::string Replace(std::string_view text, std::string_view from, std::string_view to);

/// The pieces between separators, empty ones included: an empty text is one empty piece.
std::vector<std::string> Split(std::string_view text, std::string_view separator);
std::vector<std::string> SplitNonEmpty(std::string_view text, std::string_view separator);
std::string Join(const std::vector<std::string>& pieces, std::string_view separator);

/// Fills up to `width` characters.
std::string PadLeft(std::string_view text, size_t width, char fill = ' ');
std::string PadRight(std::string_view text, size_t width, char fill = ' ');

}  // namespace Strings
