#include "servers/base/store.h"

#include <fcntl.h>
#include <sqlite3.h>
#include <sys/stat.h>
#include <unistd.h>

#include <cerrno>
#include <cstdio>
#include <cstdlib>
#include <cstring>
#include <ctime>
#include <filesystem>
#include <fstream>
#include <stdexcept>

#include "servers/base/clock.h"
#include "servers/base/network.h"

namespace servers {

namespace {

// Each brings a file from the version before it to its own. Only what is kept in another way needs one: a part that is
// new, or has new fields, begins with its defaults. `update parts set text = json_set(text, ...)` changes what is
// there.
const char* const steps[] = {
    "create table parts (owner integer, name text, text text, primary key (owner, name)) without rowid",
};

struct Failure : std::runtime_error {
  Failure(int code, const std::string& what) : std::runtime_error(what), code(code & 0xff) {}
  bool IsDamage() const { return code == SQLITE_CORRUPT || code == SQLITE_NOTADB; }
  int code;
};

class Statement {
 public:
  Statement(sqlite3* database, const std::string& sql) : database(database) {
    Check(sqlite3_prepare_v2(database, sql.c_str(), -1, &statement, nullptr));
  }
  Statement(const Statement&) = delete;
  ~Statement() { sqlite3_finalize(statement); }

  template <class... Values>
  Statement& With(const Values&... values) {
    sqlite3_reset(statement);
    int place = 0;
    (Bind(++place, values), ...);
    return *this;
  }
  bool Next() {  // row
    const int code = sqlite3_step(statement);
    if (code != SQLITE_ROW && code != SQLITE_DONE) Check(code);
    return code == SQLITE_ROW;
  }
  int Number(int column) { return sqlite3_column_int(statement, column); }
  std::string Text(int column) {
    const void* bytes = sqlite3_column_blob(statement, column);
    return {static_cast<const char*>(bytes), size_t(sqlite3_column_bytes(statement, column))};
  }

 private:
  void Check(int code) {
    if (code != SQLITE_OK) throw Failure(code, sqlite3_errmsg(database));
  }
  void Bind(int place, int value) { sqlite3_bind_int(statement, place, value); }
  void Bind(int place, const std::string& value) {
    sqlite3_bind_text(statement, place, value.data(), int(value.size()), SQLITE_STATIC);
  }

  sqlite3* database;
  sqlite3_stmt* statement = nullptr;
};

void Run(sqlite3* database, const std::string& sql) {
  Statement statement(database, sql);
  while (statement.Next()) {}
}

int Ask(sqlite3* database, const std::string& sql) {
  Statement statement(database, sql);
  return statement.Next() ? statement.Number(0) : 0;
}

void BringUpToDate(sqlite3* database, const std::string& file) {
  const int version = Ask(database, "pragma user_version"), newest = std::size(steps);
  if (version > newest) throw std::runtime_error(file + " comes from a later version of these servers");
  for (int step = version; step < newest; ++step) Run(database, steps[step]);
  if (version < newest) Run(database, "pragma user_version = " + std::to_string(newest));
}

std::string WriteAheadOf(const std::string& file) { return file + "-wal"; }
std::string CopyOf(const std::string& file) { return file + ".copy"; }
std::string UnfinishedOf(const std::string& file) { return CopyOf(file) + ".new"; }

// As power cuts leave files behind.
bool IsEmptied(const std::string& file) {
  std::error_code none;
  return std::filesystem::file_size(file, none) == 0 && std::filesystem::exists(CopyOf(file), none);
}

void MakeSecret(const std::string& file) {  // nobody else may read it
  ::close(::open(file.c_str(), O_WRONLY | O_CREAT | O_CLOEXEC, 0600));
}
}  // namespace

void Store::Close::operator()(sqlite3* database) const { sqlite3_close(database); }

Store::Store(std::string file, Warn warn) : file(std::move(file)), warn(std::move(warn)) {
  if (this->file.empty()) return;
  try {
    try {
      if (IsEmptied(this->file)) throw Failure(SQLITE_CORRUPT, "it is empty");
      database = Open(this->file);
    } catch (const Failure& failure) {
      if (!failure.IsDamage()) throw;
      Restore();
    }
    keeps = true;
  } catch (const Failure& failure) {
    database.reset();
    if (failure.code == SQLITE_BUSY) throw std::runtime_error("other servers use " + this->file);
    this->warn("accounts can't be kept in " + this->file + " (" + failure.what() + "): what happens now is forgotten");
    OpenElsewhere();
  }
}

Store::Database Store::Open(const std::string& file) {
  std::error_code shownBelow;
  std::filesystem::create_directories(std::filesystem::path(file).parent_path(), shownBelow);
  MakeSecret(file);
  sqlite3* opened = nullptr;
  const int code = sqlite3_open_v2(file.c_str(), &opened, SQLITE_OPEN_READWRITE | SQLITE_OPEN_CREATE, nullptr);
  Database owned(opened);
  if (code != SQLITE_OK) throw Failure(code, sqlite3_errstr(code));
  Run(opened, "pragma locking_mode = exclusive");
  // What is committed outlives these servers, however they end. If the machine loses power, the last moments may be
  // lost, and no more.
  Run(opened, "pragma journal_mode = wal");
  Run(opened, "pragma synchronous = normal");
  Run(opened, "begin exclusive");
  BringUpToDate(opened, file);
  Run(opened, "commit");
  Statement check(opened, "pragma quick_check(1)");
  if (check.Next() && check.Text(0) != "ok") throw Failure(SQLITE_CORRUPT, check.Text(0));
  return owned;
}

// Even to be read, a file has to be written. Nobody else sees this one, and it ends with us.
void Store::OpenElsewhere() {
  std::error_code none;
  if (!std::filesystem::exists(file, none)) return;
  std::string folder = std::filesystem::temp_directory_path() / "saltyard-accounts-XXXXXX";
  if (!::mkdtemp(folder.data())) return warn("nor can they be copied to be read: " + std::string(std::strerror(errno)));
  try {
    const std::string copy = folder + "/copy";
    std::ofstream(copy, std::ios::binary) << std::ifstream(file, std::ios::binary).rdbuf();
    if (std::filesystem::exists(WriteAheadOf(file)))
      std::ofstream(WriteAheadOf(copy), std::ios::binary)
          << std::ifstream(WriteAheadOf(file), std::ios::binary).rdbuf();
    database = Open(copy);
  } catch (const std::exception& error) {
    warn(std::string("nor can they be read: ") + error.what());
  }
  std::filesystem::remove_all(folder, none);
}

// --- reading

void Store::EachText(const std::string& names,
                     const std::function<void(int32_t, const std::string&, const std::string&)>& read) const {
  if (!database) return;
  Statement all(database.get(),
                "select owner, name, text from parts where owner != 0 and name in (" + names + ") order by owner");
  while (all.Next()) read(all.Number(0), all.Text(1), all.Text(2));
}

Store::Parts Store::TextsOf(int32_t owner) const {
  Parts texts;
  if (!database) return texts;
  Statement his(database.get(), "select name, text from parts where owner = ?");
  his.With(owner);
  while (his.Next()) texts[his.Text(0)] = his.Text(1);
  return texts;
}

std::vector<int32_t> Store::Damaged() const {
  std::vector<int32_t> damaged;
  if (!database) return damaged;
  Statement all(database.get(), "select distinct owner from parts where owner != 0 and not json_valid(text)");
  while (all.Next()) damaged.push_back(all.Number(0));
  return damaged;
}

// --- a damaged one

std::string Store::SetAside() const {
  std::string aside = file + ".damaged-" + std::to_string(std::time(nullptr));
  if (std::rename(file.c_str(), aside.c_str())) throw Failure(SQLITE_READONLY, "it is damaged and can't be moved");
  std::rename(WriteAheadOf(file).c_str(), WriteAheadOf(aside).c_str());  // if there is one
  return aside;
}

std::string Store::Copied(int32_t owner, const std::string& name) const {
  sqlite3* opened = nullptr;
  const int code = sqlite3_open_v2(CopyOf(file).c_str(), &opened, SQLITE_OPEN_READONLY, nullptr);
  const Database copy(opened);
  if (code != SQLITE_OK) return "";
  try {
    Statement text(opened, "select text from parts where owner = ? and name = ?");
    return text.With(owner, name).Next() ? text.Text(0) : "";
  } catch (const Failure&) {
    return "";
  }
}

bool Store::TakeCopy() {
  std::error_code none;
  if (!std::filesystem::copy_file(CopyOf(file), file, none)) return false;
  try {
    database = Open(file);
    return true;
  } catch (const Failure& failure) {
    if (!failure.IsDamage()) throw;
    database.reset();
    for (const std::string& part : {file, WriteAheadOf(file)}) std::filesystem::remove(part, none);
    return false;
  }
}

void Store::Restore() {
  database.reset();
  const std::string aside = SetAside(), damage = "the accounts were damaged and lie in " + aside + " now: ";
  struct stat copy {};
  ::stat(CopyOf(file).c_str(), &copy);
  if (TakeCopy()) return warn(damage + "all is as it was on " + Clock::TextOf(copy.st_mtime) + " UTC");
  std::rename(CopyOf(file).c_str(), CopyOf(aside).c_str());  // it may be good for something
  database = Open(file);
  warn(damage + "everybody begins anew");
}

// --- the copy

// What is written meanwhile gets into it, too.
class Store::Copying {
 public:
  Copying(sqlite3* from, const std::string& file) {
    std::remove(file.c_str());
    MakeSecret(file);
    sqlite3* opened = nullptr;
    const int code = sqlite3_open_v2(file.c_str(), &opened, SQLITE_OPEN_READWRITE, nullptr);
    to.reset(opened);
    if (code != SQLITE_OK) throw Failure(code, sqlite3_errstr(code));
    Run(opened, "pragma journal_mode = off");
    Run(opened, "pragma synchronous = off");
    pages.reset(sqlite3_backup_init(opened, "main", from, "main"));
    if (!pages) throw Failure(sqlite3_errcode(opened), sqlite3_errmsg(opened));
  }
  bool Go(int count) {  // false: that was all
    const int code = sqlite3_backup_step(pages.get(), count);
    if (code == SQLITE_OK) return true;
    if (code != SQLITE_DONE) throw Failure(code, sqlite3_errstr(code));
    pages.reset();
    Run(to.get(), "pragma journal_mode = delete");  // it can be read without a write-ahead part
    return false;
  }

 private:
  struct End {
    void operator()(sqlite3_backup* copied) const { sqlite3_backup_finish(copied); }
  };
  Database to;
  std::unique_ptr<sqlite3_backup, End> pages;
};

// A damaged file must not cost the good copy.
std::string Store::Finish(const std::string& file) {
  const std::string unfinished = UnfinishedOf(file);
  try {
    sqlite3* copied = nullptr;
    const int code = sqlite3_open_v2(unfinished.c_str(), &copied, SQLITE_OPEN_READONLY, nullptr);
    const Database closes(copied);
    if (code != SQLITE_OK) return sqlite3_errstr(code);
    Statement check(copied, "pragma quick_check(1)");
    if (check.Next() && check.Text(0) != "ok") return check.Text(0);
  } catch (const Failure& failure) {
    return failure.what();
  }
  const int opened = ::open(unfinished.c_str(), O_WRONLY | O_CLOEXEC);
  const bool isDone = ::fsync(opened) == 0 && std::rename(unfinished.c_str(), CopyOf(file).c_str()) == 0;
  const std::string whyNot = isDone ? "" : std::strerror(errno);
  ::close(opened);
  return whyNot;
}

Store::~Store() = default;

Store::Part Store::CopyPart(int pages) {
  if (!copying && (!keeps || isCopied)) return Part::None;
  try {
    if (!copying) copying = std::make_unique<Copying>(database.get(), UnfinishedOf(file));
    if (copying->Go(pages)) return Part::More;
    copying.reset();
    isCopied = true;
    return Part::Last;
  } catch (const Failure& failure) {
    copying.reset();
    HaveCopied(failure.what());
    return Part::None;
  }
}

void Store::Copy() {
  constexpr int all = -1;
  if (CopyPart(all) == Part::Last) HaveCopied(Finish(file));
}

void Store::CopyMeanwhile(Network& network) {
  if (!std::exchange(copiesMeanwhile, true)) CopyOn(network);
}
void Store::CopyOn(Network& network) {
  constexpr int pages = 100;
  constexpr double pauseForOthers = .01;
  const Part part = CopyPart(pages);
  if (part == Part::More) return network.After(pauseForOthers, [this, &network] { CopyOn(network); });
  if (part == Part::None) copiesMeanwhile = false;
  else network.Aside([of = file] { return Finish(of); }, [this](const std::string& whyNot) { HaveCopied(whyNot); });
}

void Store::HaveCopied(const std::string& whyNot) {
  copiesMeanwhile = false;
  if (!whyNot.empty()) {
    isCopied = false;
    std::remove(UnfinishedOf(file).c_str());
  }
  if (const bool fails = !whyNot.empty(); fails != std::exchange(copyFailed, fails) && fails)
    warn("the accounts can't be copied: " + whyNot);
}

bool Store::Commit() {
  if (changes.empty()) return true;
  std::string why;
  try {
    Run(database.get(), "begin");
    Statement write(database.get(), "replace into parts values (?, ?, ?)");
    for (const auto& [owner, name] : changes) write.With(owner, name, owners[owner][name]).Next();
    Run(database.get(), "commit");
  } catch (const Failure& failure) {
    why = failure.what();
    if (!sqlite3_get_autocommit(database.get())) sqlite3_exec(database.get(), "rollback", nullptr, nullptr, nullptr);
    for (const auto& [owner, name] : changes) owners[owner].erase(name);
  }
  changes.clear();
  isCopied = false;
  if (const bool fails = !why.empty(); fails != std::exchange(failed, fails))
    warn(fails ? "accounts can't be kept now: " + why : "accounts are kept again");
  return !failed;
}

}  // namespace servers
