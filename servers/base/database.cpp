#include "servers/base/database.h"

#include <sqlite3.h>

namespace servers {

static void Check(int code, const char* what) {
  const int kind = code & 0xff;
  if (kind == SQLITE_OK) return;
  throw DatabaseFailure(kind == SQLITE_CORRUPT || kind == SQLITE_NOTADB ? DatabaseFailure::Damaged
                        : kind == SQLITE_BUSY                           ? DatabaseFailure::InUse
                                                                        : DatabaseFailure::Other,
                        what);
}

void Database::Close::operator()(sqlite3* database) const { sqlite3_close(database); }

Database::Database(const std::string& file, Mode mode) {
  const int flags = mode == Mode::Read ? SQLITE_OPEN_READONLY
                                       : SQLITE_OPEN_READWRITE | (mode == Mode::Create ? SQLITE_OPEN_CREATE : 0);
  sqlite3* database = nullptr;
  const int code = sqlite3_open_v2(file.c_str(), &database, flags, nullptr);
  opened.reset(database);  // also after an error: SQLite wants the handle closed
  servers::Check(code, sqlite3_errstr(code));
}

void Database::Run(const std::string& sql) const {
  Statement statement(*this, sql);
  while (statement.Next()) {}
}
int Database::Number(const std::string& sql) const {
  Statement statement(*this, sql);
  return statement.Next() ? statement.Number(0) : 0;
}
void Database::Check() const {
  Statement check(*this, "pragma quick_check(1)");
  if (check.Next() && check.Text(0) != "ok") throw DatabaseFailure(DatabaseFailure::Damaged, check.Text(0));
}
void Database::RollBack() const {
  if (!sqlite3_get_autocommit(Get())) sqlite3_exec(Get(), "rollback", nullptr, nullptr, nullptr);
}

Statement::Statement(const Database& database, const std::string& sql) : database(database.Get()) {
  Check(sqlite3_prepare_v2(this->database, sql.c_str(), -1, &statement, nullptr), sqlite3_errmsg(this->database));
}
Statement::~Statement() { sqlite3_finalize(statement); }

bool Statement::Next() {
  const int code = sqlite3_step(statement);
  if (code != SQLITE_ROW && code != SQLITE_DONE) Check(code, sqlite3_errmsg(database));
  return code == SQLITE_ROW;
}
int Statement::Number(int column) { return sqlite3_column_int(statement, column); }
std::string Statement::Text(int column) {
  const void* bytes = sqlite3_column_blob(statement, column);
  return {static_cast<const char*>(bytes), size_t(sqlite3_column_bytes(statement, column))};
}
void Statement::Reset() { sqlite3_reset(statement); }
void Statement::Bind(int place, int value) { sqlite3_bind_int(statement, place, value); }
void Statement::Bind(int place, const std::string& value) {
  sqlite3_bind_text(statement, place, value.data(), int(value.size()), SQLITE_STATIC);
}

}  // namespace servers
