#pragma once

#include <functional>
#include <stdexcept>
#include <vector>

#include "config/core/row_index.h"
#include "foundation/math/random_utils.h"

/// The rows that `isWanted` accepts, in order.
template <class Rows, class IsWanted>
auto SelectRows(const Rows& rows, IsWanted isWanted) {
  std::vector<const typename Rows::value_type*> selected;
  for (const auto& row : rows) {
    if (std::invoke(isWanted, row)) selected.push_back(&row);
  }
  return selected;
}

/// The first row whose field `key` has that value. When there is none, a new one is appended.
template <class Rows, class Row, class Key>
Row& FindOrAddRow(Rows& rows, Key Row::* key, const std::type_identity_t<Key>& value) {
  if (Row* found = FindRow(rows, key, value)) return *found;
  Row& added = rows.emplace_back();
  added.*key = value;
  return added;
}

/// One row by weight, the first when all weigh 0. Throws std::out_of_range when there are no rows.
template <class Rows, class WeightOf>
const auto& DrawRow(const Rows& rows, WeightOf weightOf) {
  const auto* row = MathUtils::RandomRate(rows, weightOf);
  if (!row) throw std::out_of_range("There is nothing to draw from");
  return *row;
}
