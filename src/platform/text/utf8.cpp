/*
 * Converts between UTF-8 bytes and code points. Next and Append handle one character and hold the
 * rules; the other functions loop over them or work on the decoded text. Each turn of Decode moves
 * on by at least one byte, so it ends on any input.
 */
#include "platform/text/utf8.h"

#include <bit>

namespace Utf8 {
namespace {

// Surrogates, 0xd800 to 0xdfff, are not characters in UTF-8.
bool IsCharacter(char32_t code) { return code <= 0x10ffff && (code < 0xd800 || code > 0xdfff); }

int EncodedSize(char32_t code) { return code < 0x80 ? 1 : code < 0x800 ? 2 : code < 0x10000 ? 3 : 4; }

}  // namespace

char32_t Next(std::string_view text, size_t& position) {
  // Steps past the lead byte at once, so a malformed sequence costs one byte and reading resumes
  // at the next.
  const auto lead = static_cast<unsigned char>(text.at(position++));
  if (lead < 0x80) return lead;
  // The leading one bits give the length: 0xe2 is 11100010, so 3 bytes. A single one marks a
  // continuation byte, which cannot lead.
  const int size = std::countl_one(lead);
  if (size < 2 || size > 4 || position + size - 1 > text.size()) return kReplacement;

  char32_t code = lead & 0x7f >> size;
  for (const char byte : text.substr(position, size - 1)) {
    if ((byte & 0xc0) != 0x80) return kReplacement;
    code = code << 6 | (byte & 0x3f);
  }
  // The size check refuses overlong forms, such as 0xc0 0x80 for 0, which needs only one byte.
  if (!IsCharacter(code) || EncodedSize(code) != size) return kReplacement;
  position += size - 1;
  return code;
}

void Append(std::string& text, char32_t character) {
  if (!IsCharacter(character)) character = kReplacement;
  const int size = EncodedSize(character);
  // The low byte gets as many leading ones as there are bytes: 0xe0 for 3. The cast to char drops
  // the higher bits.
  const char32_t marker = size == 1 ? 0 : 0xff00 >> size;
  text += static_cast<char>(marker | character >> 6 * (size - 1));
  for (int rest = size - 2; rest >= 0; --rest) text += static_cast<char>(0x80 | (character >> 6 * rest & 0x3f));
}

std::u32string Decode(std::string_view text) {
  std::u32string characters;
  for (size_t position = 0; position < text.size();) characters += Next(text, position);
  return characters;
}

std::string Encode(std::u32string_view characters) {
  std::string text;
  for (const char32_t character : characters) Append(text, character);
  return text;
}

size_t Length(std::string_view text) { return Decode(text).size(); }

std::string Substring(std::string_view text, size_t start, size_t count) {
  const std::u32string characters = Decode(text);
  // A start past the end gives an empty text, where substr alone would throw.
  return Encode(characters.substr(std::min(start, characters.size()), count));
}

}  // namespace Utf8
