/*
 * Searches a text twice, first with its letters as they are and then with digits and signs read as
 * letters. Each pass cuts the text into words, refuses it for a listed word, and then looks for
 * listed fragments in what the allowed words leave over.
 */
#include "meta/account/profanity_filter.h"

#include "platform/assets/assets.h"
#include "platform/text/strings.h"

namespace {

/// The runs of letters, in lower case.
std::vector<std::string> WordsOf(std::string_view text, bool readsDisguises) {
  // The two strings pair up by position and must stay equally long: '3' is at index 2 and so
  // becomes 'e', which turns "h3ll0" into "hello".
  constexpr std::string_view kDisguises = "013457@$!";
  constexpr std::string_view kLetters = "oieastasi";
  std::string plain = Strings::ToLower(text);
  for (char& letter : plain) {
    const size_t disguise = readsDisguises ? kDisguises.find(letter) : std::string_view::npos;
    if (disguise != std::string_view::npos) letter = kLetters[disguise];
    if (letter < 'a' || letter > 'z') letter = ' ';
  }
  return Strings::SplitNonEmpty(plain, " ");
}

bool Has(const std::vector<std::string>& list, const std::string& word) {
  return std::ranges::find(list, word) != list.end();
}

}  // namespace

ProfanityFilter ProfanityFilter::Load() { return FromJson<ProfanityFilter>(Assets::LoadJson("lists/profanity")); }

bool ProfanityFilter::Finds(std::string_view text) const {
  // Both passes count. "ab1" gives the word "ab" in the first and "abi" in the second, so a listed
  // "ab" is found only by the first.
  for (const bool readsDisguises : {false, true}) {
    // Single letters close up and longer words stand between spaces: "a b cd" becomes "ab cd ".
    std::string suspect;
    for (const std::string& word : WordsOf(text, readsDisguises)) {
      if (Has(words, word)) return true;
      // Single letters are read together; whole words are not, or "Grass Hitter" would be refused.
      if (!Has(allowed, word)) suspect += word.size() == 1 ? word : " " + word + " ";
    }
    if (std::ranges::any_of(fragments, [&](const std::string& part) { return Strings::Contains(suspect, part); })) {
      return true;
    }
  }
  return false;
}
