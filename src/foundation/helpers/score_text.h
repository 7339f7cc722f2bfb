#pragma once

#include <string>

/// Scores and prices as text. Counts of items use `NumberExtensions::FormatNumber`.
namespace NumberExtentions {

/// In full below a million, and from there in thousands of the next unit: "999,999", "1,000k", "1234.5k".
std::string ScoreShow(double score);
inline std::string TruncateValue(auto value) { return ScoreShow(static_cast<double>(value)); }
/// "5", "4.99"
std::string PriceShow(double price);

}  // namespace NumberExtentions
