/*
 * Formats scores, with a unit from a table once they reach a million, and prices, which stay in
 * full.
 */
#include "foundation/helpers/score_text.h"

#include <cmath>
#include <vector>

#include "platform/text/format.h"

namespace {

constexpr double kFirstAbbreviated = 1'000'000;

const std::vector<std::string>& ScoreNames() {
  static const std::vector<std::string> names = [] {
    std::vector<std::string> all{"", "k", "M", "B", "T"};
    // After T come aa to az, then ba to bz.
    for (const char first : {'a', 'b'}) {
      for (char second = 'a'; second <= 'z'; ++second) all.push_back({first, second});
    }
    return all;
  }();
  return names;
}

bool IsWhole(double number) { return number == std::trunc(number); }

}  // namespace

std::string NumberExtentions::ScoreShow(double score) {
  size_t unit = 0;
  for (; unit + 1 < ScoreNames().size() && score >= kFirstAbbreviated; ++unit) {
    // Flooring at the hundreds keeps one decimal: 1,234,567 becomes 12345, then 1234.5. A score
    // whose hundreds overflow a float is divided as a double instead.
    const auto hundreds = static_cast<float>(score / 100);
    score = std::isfinite(hundreds) ? std::floor(hundreds) / 10 : score / 1000;
  }
  return ToText(score, IsWhole(score) ? "N0" : "F1") + ScoreNames()[unit];
}

std::string NumberExtentions::PriceShow(double price) { return ToText(price, IsWhole(price) ? "N0" : "N2"); }
