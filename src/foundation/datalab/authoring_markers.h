#pragma once

// What authoring and import tools are told about the game's classes. The running game reads none of it.

#include <map>
#include <optional>
#include <string>
#include <typeinfo>
#include <vector>

#include "platform/data/fields.h"

/// Offers the database's entities of one type for a field.
struct AssetDropdownAttribute {
  const std::type_info* SourceType = nullptr;
};

/// Shows a sprite field with a preview.
struct SpritePreviewAttribute {};

/// Shows a field without letting it be edited.
struct ReadOnlyAttribute {};

/// Lets the entity list be filtered by a field.
struct DataLabsFilterableAttribute {};

/// The data key of a saved record.
struct PersistentDataAttribute {
  std::string SaveKey() const { return "_" + DataKey; }

  std::string DataKey;
};

/// Whether a class's sheet is imported by itself, on request, or either way.
ENUM(ImportType, Automatic, Manual, Both)

/// A class that is imported, and the column that holds its row key.
struct ContentAssetAttribute {
  ::ImportType ImportType = ImportType::Automatic;
  std::string PrimaryKey;
  FIELDS(ContentAssetAttribute, ImportType, PrimaryKey)
};

/// An imported field.
struct ContentAttribute {
  std::string Alias;
  std::string Delimiter;  // between the items of a list that is written in one cell
  std::string WorksheetName;
};

/// A list that is filled from a worksheet of its own, one row for each element.
struct ArrayContentAttribute {
  std::optional<std::string> WorksheetName;
};

/// A field whose column has another name.
struct ColumnNameAttribute {
  std::string ColumnName;
};

/// A pattern from which a field's column names are made.
struct ColumnNameFormatAttribute {
  std::optional<std::string> ColumnFormat;
};

/// A field that is never imported.
struct IgnoreColumnAttribute {};

/// When a class's import callbacks run among those of others.
struct ContentCallbacksAttribute {
  int Order = 100;
};

/// A list of plain values that is written in one cell.
struct PrimitiveInlinedArrayContent {
  std::string CustomSeparator;
};

/// A list that is written down a column.
struct VerticalContentListAttribute {
  std::string Alias;
};

/// The import markers of one class. Each map goes from a field's name to a worksheet's or a column's.
struct SheetClassLayout {
  /// Empty for a field that is no list with a worksheet of its own.
  std::optional<ArrayContentAttribute> ListOf(const std::string& field) const;
  /// Empty for a field that is never imported.
  std::optional<ContentAttribute> ContentOf(const std::string& field) const;
  std::optional<ColumnNameAttribute> ColumnOf(const std::string& field) const;

  std::optional<ContentAssetAttribute> asset;
  std::map<std::string, std::string> lists;
  std::map<std::string, std::string> fields;
  std::map<std::string, std::string> columns;
  std::vector<std::string> ignored;
  FIELDS(SheetClassLayout, asset, lists, fields, columns, ignored)
};

/// The import markers of every class, by its name: the asset "DataLabsSheetLayout".
struct DataLabsSheetLayout {
  std::map<std::string, SheetClassLayout> classes;
  FIELDS(DataLabsSheetLayout, classes)
};
