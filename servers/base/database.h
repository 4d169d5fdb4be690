// A file of SQLite. What it can't do is told by an exception.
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
  enum class For { Reading, Writing, Making };  // making: when there is none yet

  Database() = default;  // none
  Database(const std::string& file, For what);
  explicit operator bool() const { return bool(opened); }
  sqlite3* Get() const { return opened.get(); }

  void Run(const std::string& sql) const;
  int Number(const std::string& sql) const;  // the first of its answer; 0 when there is none
  void Check() const;                        // throws when it is damaged
  void RollBack() const;                     // if anything is under way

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

  template <class... Values>
  Statement& With(const Values&... values) {  // in place of its question marks; texts must last until the last row
    Reset();
    int place = 0;
    (Bind(++place, values), ...);
    return *this;
  }
  bool Next();  // row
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
