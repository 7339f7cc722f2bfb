/*
 * Throws the errors of the row lookups, naming the row type and the key, which the templates have
 * already made into text.
 */
#include "config/core/row_index.h"

#include "platform/core/log.h"

void detail::ThrowDuplicateRow(const std::type_info& row, const std::string& key) {
  throw std::invalid_argument(fmt::format("Two {} rows have the key {}", TypeName(row), key));
}

void detail::ThrowMissingRow(const std::type_info& row, const std::string& key) {
  throw std::out_of_range(fmt::format("No {} row has the key {}", TypeName(row), key));
}
