/*
 * Text helpers that work on bytes, except for padding, which counts characters through Utf8. Most
 * of them build on a few others: Trim on its two halves, Replace and SplitNonEmpty on Split, and
 * both case changes on Map. The results are new strings, so they do not depend on the lifetime of
 * the input.
 */
#include "platform/text/strings.h"

#include "platform/text/utf8.h"

namespace Strings {
namespace {

// The bytes of multi-byte UTF-8 characters lie outside the ASCII letters and so pass unchanged,
// whatever the locale.
char Lower(char c) { return c >= 'A' && c <= 'Z' ? static_cast<char>(c - 'A' + 'a') : c; }
char Upper(char c) { return c >= 'a' && c <= 'z' ? static_cast<char>(c - 'a' + 'A') : c; }

std::string Map(std::string_view text, char (*change)(char)) {
  std::string result(text);
  std::ranges::transform(result, result.begin(), change);
  return result;
}

std::string Filling(std::string_view text, size_t width, char fill) {
  // The min keeps the unsigned subtraction from wrapping when the text is already wider than
  // asked.
  return std::string(width - std::min(width, Utf8::Length(text)), fill);
}

}  // namespace

std::string ToLower(std::string_view text) { return Map(text, Lower); }

std::string ToUpper(std::string_view text) { return Map(text, Upper); }

bool EqualsIgnoreCase(std::string_view a, std::string_view b) { return std::ranges::equal(a, b, {}, Lower, Lower); }

bool Contains(std::string_view text, std::string_view part) { return text.find(part) != text.npos; }

bool IsBlank(std::string_view text) { return text.find_first_not_of(kWhiteSpace) == text.npos; }

std::string Trim(std::string_view text, std::string_view characters) {
  return TrimEnd(TrimStart(text, characters), characters);
}

std::string TrimStart(std::string_view text, std::string_view characters) {
  // If all characters are trimmed, the search gives npos, which substr would refuse; the min makes
  // it the end of the text.
  return std::string(text.substr(std::min(text.find_first_not_of(characters), text.size())));
}

std::string TrimEnd(std::string_view text, std::string_view characters) {
  const size_t last = text.find_last_not_of(characters);
  return std::string(text.substr(0, last == text.npos ? 0 : last + 1));
}

std::string Replace(std::string_view text, std::string_view from, std::string_view to) {
  // Inserted text is not searched again. An empty `from` changes nothing, because Split then
  // returns the text as one piece.
  return Join(Split(text, from), to);
}

std::vector<std::string> Split(std::string_view text, std::string_view separator) {
  std::vector<std::string> pieces;
  // An empty separator would match at 0 without end, so it skips the loop.
  for (size_t end; !separator.empty() && (end = text.find(separator)) != text.npos;) {
    pieces.emplace_back(text.substr(0, end));
    text.remove_prefix(end + separator.size());
  }
  // The rest is added even when empty: "a,b," split at "," gives "a", "b" and "".
  pieces.emplace_back(text);
  return pieces;
}

std::vector<std::string> SplitNonEmpty(std::string_view text, std::string_view separator) {
  std::vector<std::string> pieces = Split(text, separator);
  std::erase(pieces, "");
  return pieces;
}

std::string Join(const std::vector<std::string>& pieces, std::string_view separator) {
  return fmt::to_string(fmt::join(pieces, separator));
}

std::string PadLeft(std::string_view text, size_t width, char fill) { return Filling(text, width, fill).append(text); }

std::string PadRight(std::string_view text, size_t width, char fill) {
  return std::string(text) + Filling(text, width, fill);
}

}  // namespace Strings
