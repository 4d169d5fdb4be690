// An SQLite database. Errors are thrown as DatabaseFailure.
#pragma once
#include <cstdint>
#include <memory>
#include <stdexcept>
#include <string>

struct sqlite3;
struct sqlite3_stmt;

namespace servers {

struct DatabaseFailure : std::runtime_error {
  enum Kind { Damaged, InUse, Other };
  DatabaseFailure(Kind kind, const std::string& what) : std::runtime_error(what), kind(kind) {}
  Kind kind;
};

class Database {
 public:
  enum class Mode { Read, Write, Create };  // Create: also if the file is missing

  Database() = default;  // not open
  Database(const std::string& file, Mode mode);
  explicit operator bool() const { return bool(opened); }
  sqlite3* Get() const { return opened.get(); }

  void Run(const std::string& sql) const;
  int Number(const std::string& sql) const;  // first column of the first row; 0 without a row
  void Check() const;                        // throws if the file is damaged
  void RollBack() const;                     // no-op outside a transaction

 private:
  struct Close {
    void operator()(sqlite3* database) const;
  };
  std::unique_ptr<sqlite3, Close> opened;
};

class Statement {
 public:
  Statement(const Database& database, const std::string& sql);
  Statement(const Statement&) = delete;
  ~Statement();

  // Binds the values to the statement's question marks. Texts must stay valid until the last Next().
  template <class... Values>
  Statement& With(const Values&... values) {
    Reset();
    int place = 0;
    (Bind(++place, values), ...);
    return *this;
  }
  bool Next();  // false after the last row
  int Number(int column);
  std::string Text(int column);

 private:
  void Reset();
  void Bind(int place, int value);
  void Bind(int place, const std::string& value);

  sqlite3* database;
  sqlite3_stmt* statement = nullptr;
};

}  // namespace servers
