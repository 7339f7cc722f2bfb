#pragma once

#include <cstdint>
#include <filesystem>
#include <functional>
#include <memory>
#include <optional>
#include <stdexcept>
#include <string>
#include <string_view>
#include <variant>
#include <vector>

struct sqlite3;
struct sqlite3_stmt;

using SqlValues = std::vector<std::variant<int64_t, std::string>>;

/// The result of a query, read a row at a time.
class SqlRows {
 public:
  explicit SqlRows(sqlite3_stmt* statement);

  bool Next();
  int64_t Int64(int column) const;
  int Int(int column) const { return static_cast<int>(Int64(column)); }
  /// Empty for null.
  std::string Text(int column) const;

 private:
  std::unique_ptr<sqlite3_stmt, int (*)(sqlite3_stmt*)> statement;
};

/// The file is no database, or its pages are damaged.
struct DamagedDatabase : std::runtime_error {
  using std::runtime_error::runtime_error;
};

/// One SQLite file. Values reach a statement only as parameters, and every failure throws std::runtime_error.
/// Other processes may use the file at the same time: a writer waits for its turn.
class Database {
 public:
  /// Creates what is missing of the file, its folder and the schema.
  Database(const std::filesystem::path& file, const char* schema);

  SqlRows Query(std::string_view sql, const SqlValues& values = {});
  /// Gives the number of rows changed.
  int Run(std::string_view sql, const SqlValues& values = {});
  /// The first column of the first row, or of all.
  std::optional<int64_t> Number(std::string_view sql, const SqlValues& values = {});
  std::optional<std::string> Text(std::string_view sql, const SqlValues& values = {});
  std::vector<std::string> Texts(std::string_view sql, const SqlValues& values = {});

  /// Hex digits that cannot be guessed.
  std::string RandomId(int bytes) { return Text("SELECT hex(randomblob(?))", {bytes}).value(); }

  /// When it returns, all that `work` wrote is on disk; when it throws, none is.
  void Transaction(const std::function<void()>& work);

 private:
  std::unique_ptr<sqlite3, int (*)(sqlite3*)> connection;
};
