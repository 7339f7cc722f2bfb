/*
 * Runs SQL over one SQLite connection and turns its failures into exceptions. Query compiles a
 * statement and binds its values but does not step it; the other calls step it through
 * SqlRows::Next, where errors of execution surface. Errors from SQLite go through Fail, which
 * tells a damaged file from other trouble so that a caller can react to it.
 */
#include "backend/database.h"

#include <sqlite3.h>

namespace {

constexpr int kBusyMilliseconds = 5000;

[[noreturn]] void Fail(sqlite3* connection) {
  const std::string problem = std::string("The back end's database: ") + sqlite3_errmsg(connection);
  const int code = sqlite3_errcode(connection);
  if (code == SQLITE_CORRUPT || code == SQLITE_NOTADB) throw DamagedDatabase(problem);
  throw std::runtime_error(problem);
}

}  // namespace

SqlRows::SqlRows(sqlite3_stmt* statement) : statement(statement, sqlite3_finalize) {}

bool SqlRows::Next() {
  const int result = sqlite3_step(statement.get());
  // The connection is found through the statement, so SqlRows needs no reference to its Database.
  if (result != SQLITE_ROW && result != SQLITE_DONE) Fail(sqlite3_db_handle(statement.get()));
  return result == SQLITE_ROW;
}

int64_t SqlRows::Int64(int column) const { return sqlite3_column_int64(statement.get(), column); }

std::string SqlRows::Text(int column) const {
  const auto* text = reinterpret_cast<const char*>(sqlite3_column_text(statement.get(), column));
  // The bytes are counted after the conversion to text, so the length is that of the UTF-8 form,
  // and zeros inside the text survive.
  return text ? std::string(text, sqlite3_column_bytes(statement.get(), column)) : "";
}

Database::Database(const std::filesystem::path& file, const char* schema) : connection(nullptr, sqlite3_close) {
  namespace fs = std::filesystem;
  fs::create_directories(fs::absolute(file).parent_path());
  sqlite3* opened = nullptr;
  const int result = sqlite3_open(file.c_str(), &opened);
  // sqlite3_open usually gives a handle even when it fails. It holds the error's text and must be
  // closed, so it gets its owner before the result is checked.
  connection.reset(opened);
  if (result != SQLITE_OK) Fail(opened);
  std::error_code unsupported;
  fs::permissions(file, fs::perms::owner_read | fs::perms::owner_write, unsupported);  // It holds sign-ins and codes.
  // Set before the first statement, as the check and the schema below may already meet another
  // process's lock.
  sqlite3_busy_timeout(opened, kBusyMilliseconds);
  if (const std::string problem = Text("PRAGMA quick_check(1)").value(); problem != "ok")
    throw DamagedDatabase(problem);
  const std::string script =
      std::string("PRAGMA journal_mode = WAL; PRAGMA synchronous = FULL; BEGIN IMMEDIATE;") + schema + "COMMIT;";
  if (sqlite3_exec(opened, script.c_str(), nullptr, nullptr, nullptr) != SQLITE_OK) Fail(opened);
}

SqlRows Database::Query(std::string_view sql, const SqlValues& values) {
  sqlite3_stmt* statement = nullptr;
  if (sqlite3_prepare_v2(connection.get(), sql.data(), static_cast<int>(sql.size()), &statement, nullptr) !=
      SQLITE_OK) {
    Fail(connection.get());
  }
  // Owns the statement from here on, so a failed bind still finalizes it.
  SqlRows rows(statement);
  int index = 0;
  for (const auto& value : values) {
    const auto* text = std::get_if<std::string>(&value);
    const int result =
        text ? sqlite3_bind_text64(statement, ++index, text->data(), text->size(), SQLITE_TRANSIENT, SQLITE_UTF8)
             : sqlite3_bind_int64(statement, ++index, std::get<int64_t>(value));
    if (result != SQLITE_OK) Fail(connection.get());
  }
  return rows;
}

int Database::Run(std::string_view sql, const SqlValues& values) {
  // For a statement other than INSERT, UPDATE or DELETE, the count below is still that of an
  // earlier one.
  Query(sql, values).Next();
  return sqlite3_changes(connection.get());
}

std::optional<int64_t> Database::Number(std::string_view sql, const SqlValues& values) {
  SqlRows rows = Query(sql, values);
  return rows.Next() ? std::optional(rows.Int64(0)) : std::nullopt;
}

std::optional<std::string> Database::Text(std::string_view sql, const SqlValues& values) {
  SqlRows rows = Query(sql, values);
  return rows.Next() ? std::optional(rows.Text(0)) : std::nullopt;
}

std::vector<std::string> Database::Texts(std::string_view sql, const SqlValues& values) {
  std::vector<std::string> texts;
  for (SqlRows rows = Query(sql, values); rows.Next();) texts.push_back(rows.Text(0));
  return texts;
}

void Database::Transaction(const std::function<void()>& work) {
  // A reader that turned writer would fail at once if another had written since, and not wait.
  Run("BEGIN IMMEDIATE");
  try {
    work();
    Run("COMMIT");
  } catch (...) {
    // The result is ignored, so that a failing rollback cannot hide the first error. A failed
    // COMMIT ends here too.
    sqlite3_exec(connection.get(), "ROLLBACK", nullptr, nullptr, nullptr);
    throw;
  }
}
