/*
 * Answers what the import markers of one class say about a field, by looking its name up in that
 * class's maps.
 */
#include "foundation/datalab/authoring_markers.h"

#include <algorithm>

REGISTER_TYPE(DataLabsSheetLayout)

std::optional<ArrayContentAttribute> SheetClassLayout::ListOf(const std::string& field) const {
  const auto list = lists.find(field);
  if (list == lists.end()) return std::nullopt;
  // An empty sheet name still marks a list, but leaves `WorksheetName` unset.
  return list->second.empty() ? ArrayContentAttribute{} : ArrayContentAttribute{list->second};
}

std::optional<ContentAttribute> SheetClassLayout::ContentOf(const std::string& field) const {
  // Being ignored wins over an entry in `fields`; a field in neither gets an empty worksheet name.
  if (std::ranges::count(ignored, field) > 0) return std::nullopt;
  return ContentAttribute{.WorksheetName = fields.contains(field) ? fields.at(field) : ""};
}

std::optional<ColumnNameAttribute> SheetClassLayout::ColumnOf(const std::string& field) const {
  if (!columns.contains(field)) return std::nullopt;
  return ColumnNameAttribute{columns.at(field)};
}
