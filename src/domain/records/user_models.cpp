/*
 * Cleans a profile's name after loading by removing control signs, then tags, then excess length.
 */
#include "domain/records/user_models.h"

#include "domain/records/player_name.h"
#include "platform/draw/text_layout.h"
#include "platform/text/utf8.h"

void UserModels::AfterLoad() {
  const auto isControl = [](char32_t sign) {
    // Besides control codes, this covers line separators and the marks that change text direction.
    return sign < U' ' || (sign >= 0x7f && sign < 0xa0) || (sign >= 0x2028 && sign <= 0x202e) ||
           (sign >= 0x2066 && sign <= 0x2069);
  };
  std::u32string signs = Utf8::Decode(Username);
  std::erase_if(signs, isControl);
  Username = Utf8::Encode(signs);
  for (std::string tagged; tagged != Username;) {  // What is left may make up another tag.
    tagged = std::exchange(Username, TextLayout::StripTags(Username));
  }
  // Cutting last keeps removed signs from using up the allowed length.
  Username = Utf8::Substring(Username, 0, kLongestPlayerName);
}
