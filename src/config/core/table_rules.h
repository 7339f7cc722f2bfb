#pragma once

#include <fmt/format.h>
#include <fmt/ranges.h>

#include <algorithm>
#include <functional>
#include <iterator>
#include <set>
#include <string>
#include <string_view>
#include <type_traits>
#include <vector>

#include "platform/data/enum.h"

/// What a table's `CheckRules` states its rules with. `list` names the rows in the report; `keyOf` and `weightOf` are
/// pointers to a field or functions of the row. A rule that throws counts as broken.
class TableRules {
 public:
  template <class... Values>
  void Require(bool holds, fmt::format_string<Values...> problem, Values&&... values) {
    if (!holds) problems.push_back(fmt::format(problem, std::forward<Values>(values)...));
  }

  /// Rows that are read by position cover the indices below `count`.
  void Covers(std::string_view list, const auto& rows, size_t count) {
    Require(std::size(rows) >= count, "{} has {} rows but needs {}", list, std::size(rows), count);
  }

  /// Each row's own number is its position, counted from `first`.
  void Numbered(std::string_view list, const auto& rows, auto keyOf, int first = 0) {
    int expected = first;
    for (const auto& row : rows) {
      const auto number = static_cast<int>(std::invoke(keyOf, row));
      if (number != expected) return Require(false, "{} has row {} where {} belongs", list, number, expected);
      ++expected;
    }
  }

  /// Each row's number is greater than the one before.
  void Ascending(std::string_view list, const auto& rows, auto keyOf) {
    const auto early = std::ranges::adjacent_find(rows, std::ranges::greater_equal(), keyOf);
    if (early != std::end(rows)) Require(false, "{} does not rise after {}", list, std::invoke(keyOf, *early));
  }

  template <class Rows, class KeyOf = std::identity>
  void Unique(std::string_view list, const Rows& rows, KeyOf keyOf = {}) {
    std::set<std::remove_cvref_t<std::invoke_result_t<KeyOf, const typename Rows::value_type&>>> seen;
    for (const auto& row : rows) {
      const auto key = std::invoke(keyOf, row);
      Require(seen.insert(key).second, "{} has {} twice", list, key);
    }
  }

  /// A list that is drawn from has no negative weight and a positive total.
  template <class WeightOf = std::identity>
  void Drawable(std::string_view list, const auto& rows, WeightOf weightOf = {}) {
    double total = 0;
    for (const auto& row : rows) {
      const auto weight = static_cast<double>(std::invoke(weightOf, row));
      Require(weight >= 0, "{} has the negative weight {}", list, weight);
      total += weight;
    }
    Require(total > 0, "{} has nothing to draw", list);
  }

  /// The string table has this text.
  void Text(std::string_view table, std::string_view key);
  /// The string table has the text of this "table/key".
  void Text(std::string_view tableAndKey);

  std::vector<std::string> problems;
};
