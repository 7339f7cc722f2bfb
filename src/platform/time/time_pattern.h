#pragma once

#include <cstdint>
#include <optional>
#include <string>
#include <string_view>
#include <vector>

// What dates and durations share in reading and writing their text.
namespace detail {

/// A run of one field letter ("yyyy"), or one character to be copied.
struct TimePatternToken {
  char character = 0;
  int count = 0;  // 0 for a character to be copied
};

/// Characters outside `fieldLetters`, after a backslash or between single quotes are copied.
std::vector<TimePatternToken> SplitTimePattern(std::string_view pattern, std::string_view fieldLetters);

/// The first `count` decimals of the second in which `ticks` lies.
std::string SecondFraction(uint64_t ticks, int count = 7);

/// Takes a text apart from left to right. After a mismatch it gives harmless values and never succeeds.
class TimeTextReader {
 public:
  explicit TimeTextReader(std::string_view text) : rest(text) {}

  /// Passes over `text`, in either case, if that comes next.
  bool Skip(std::string_view text);
  void Expect(std::string_view text) { Require(Skip(text)); }
  void Require(bool condition) { failed |= !condition; }

  int Number(int minDigits, int maxDigits);

  /// Decimals of a second, as ticks.
  int64_t Fraction();

  bool AtEnd() const { return rest.empty(); }
  bool Succeeded() const { return !failed && AtEnd(); }

 private:
  std::string_view TakeDigits(size_t minCount, size_t maxCount);

  std::string_view rest;
  bool failed = false;
};

}  // namespace detail
