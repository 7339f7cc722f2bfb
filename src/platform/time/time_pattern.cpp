/*
 * Splits patterns into fields and copied characters, and reads numbers and fixed text off the
 * front of a string. The reader shortens its view as it goes and keeps a failure flag that is
 * never cleared, so a parser can read straight through and ask Succeeded once at the end.
 */
#include "platform/time/time_pattern.h"

#include "platform/text/number_text.h"
#include "platform/text/strings.h"
#include "platform/time/time_span.h"

namespace detail {

std::vector<TimePatternToken> SplitTimePattern(std::string_view pattern, std::string_view fieldLetters) {
  std::vector<TimePatternToken> tokens;
  bool quoted = false;
  for (size_t at = 0; at < pattern.size(); ++at) {
    const char c = pattern[at];
    if (c == '\'') {
      quoted = !quoted;
    } else if (c == '\\' && at + 1 < pattern.size()) {
      tokens.push_back({pattern[++at]});
    } else if (quoted || fieldLetters.find(c) == fieldLetters.npos) {
      // A copied character has count 0, so a field letter after it starts a new run: in "\mmm" the
      // first m is copied and the other two form one field.
      tokens.push_back({c});
    } else if (!tokens.empty() && tokens.back().character == c && tokens.back().count > 0) {
      ++tokens.back().count;
    } else {
      tokens.push_back({c, 1});
    }
  }
  return tokens;
}

std::string SecondFraction(uint64_t ticks, int count) {
  // Padding to seven digits keeps leading zeros: 500000 ticks become "0500000", and two decimals
  // of that are "05".
  return fmt::format("{:07}", ticks % TimeSpan::kTicksPerSecond).substr(0, count);
}

bool TimeTextReader::Skip(std::string_view text) {
  if (!Strings::EqualsIgnoreCase(rest.substr(0, text.size()), text)) return false;
  rest.remove_prefix(text.size());
  return true;
}

int TimeTextReader::Number(int minDigits, int maxDigits) {
  return TryParse<int>(TakeDigits(minDigits, maxDigits)).value_or(0);
}

int64_t TimeTextReader::Fraction() {
  // Digits after the seventh are consumed but dropped. "25" is padded to 2500000 ticks, a quarter
  // of a second.
  return Parse<int64_t>(Strings::PadRight(TakeDigits(1, rest.size()).substr(0, 7), 7, '0'));
}

std::string_view TimeTextReader::TakeDigits(size_t minCount, size_t maxCount) {
  // Digits beyond maxCount stay in the text, where the next Expect or the final AtEnd trips over
  // them.
  const std::string_view digits = rest.substr(0, std::min(rest.find_first_not_of("0123456789"), maxCount));
  Require(digits.size() >= minCount);
  rest.remove_prefix(digits.size());
  return digits;
}

}  // namespace detail
