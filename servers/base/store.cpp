/*
 * Keeps each owner's parts as JSON texts in an SQLite table with one row per owner and part. A
 * damaged file is replaced by its last copy or, failing that, by a new file; if the file can't be
 * used for writing, a temporary copy is only read. `storedTexts` mirrors the rows, and `changes`
 * lists the parts whose texts there are newer than the file. Commit writes those in one
 * transaction and empties the list.
 */
#include "servers/base/store.h"

#include <sys/stat.h>
#include <unistd.h>

#include <cstdio>
#include <cstdlib>
#include <cstring>
#include <ctime>
#include <filesystem>
#include <fstream>
#include <stdexcept>

#include "servers/base/clock.h"

namespace servers {

namespace {

// Migrations: each upgrades a file from the previous version. New parts and new fields start with their defaults, so
// only changed formats need one. `update parts set text = json_set(text, ...)` changes stored values.
const char* const migrations[] = {
    "create table parts (owner integer, name text, text text, primary key (owner, name)) without rowid",
};

// The file's version is the number of migrations it has been through, so a new file has 0 and gets
// them all. This runs inside Open's transaction, so an interruption can't leave the steps and the
// number out of line.
void Migrate(const Database& database, const std::string& file) {
  const int version = database.Number("pragma user_version"), newest = std::size(migrations);
  if (version > newest) throw std::runtime_error(file + " was written by a later version of these servers");
  for (int step = version; step < newest; ++step) database.Run(migrations[step]);
  if (version < newest) database.Run("pragma user_version = " + std::to_string(newest));
}

std::string WriteAheadLogOf(const std::string& file) { return file + "-wal"; }

// Power cuts can leave an empty file behind.
bool IsEmptied(const std::string& file) {
  std::error_code ignored;
  // On an error file_size returns the largest number, not 0, so a missing file counts as new
  // rather than emptied.
  return std::filesystem::file_size(file, ignored) == 0 && std::filesystem::exists(CopyOf(file), ignored);
}
}  // namespace

Store::Store(std::string file, Warn warn) : file(std::move(file)), warn(std::move(warn)), copy(this->file, this->warn) {
  if (this->file.empty()) return;
  try {
    try {
      if (IsEmptied(this->file)) throw DatabaseFailure(DatabaseFailure::Damaged, "the file is empty");
      database = Open(this->file);
    } catch (const DatabaseFailure& failure) {
      // Restore can throw too. Its database failures, like those other than damage, reach the
      // outer handler.
      if (failure.kind != DatabaseFailure::Damaged) throw;
      Restore();
    }
    isWritable = true;
  } catch (const DatabaseFailure& failure) {
    database = {};
    if (failure.kind == DatabaseFailure::InUse) throw std::runtime_error("other servers are using " + this->file);
    this->warn("can't store accounts in " + this->file + " (" + failure.what() + "), so changes will be lost");
    OpenTemporaryCopy();
  }
}

Database Store::Open(const std::string& file) {
  std::error_code ignored;
  std::filesystem::create_directories(std::filesystem::path(file).parent_path(), ignored);
  CreatePrivateFile(file);
  Database opened(file, Database::Mode::Create);
  // The lock is kept until the connection closes, so other servers can't get at the file between
  // transactions.
  opened.Run("pragma locking_mode = exclusive");
  // Committed changes survive a crash of the servers. A power cut may lose the last moments, but doesn't damage the
  // file.
  opened.Run("pragma journal_mode = wal");
  opened.Run("pragma synchronous = normal");
  opened.Run("begin exclusive");
  Migrate(opened, file);
  opened.Run("commit");
  opened.Check();
  return opened;
}

// SQLite has to write to a file even to read it, so this opens a temporary copy, which is deleted at once.
void Store::OpenTemporaryCopy() {
  std::error_code ignored;
  if (!std::filesystem::exists(file, ignored)) return;
  std::string folder = std::filesystem::temp_directory_path() / "saltyard-accounts-XXXXXX";
  if (!::mkdtemp(folder.data()))
    return warn("can't copy them for reading either: " + std::string(std::strerror(errno)));
  try {
    const std::string own = folder + "/copy";
    std::ofstream(own, std::ios::binary) << std::ifstream(file, std::ios::binary).rdbuf();
    // Recent commits may still be only in the write-ahead log, which SQLite looks for under the
    // database's name plus "-wal".
    if (std::filesystem::exists(WriteAheadLogOf(file)))
      std::ofstream(WriteAheadLogOf(own), std::ios::binary)
          << std::ifstream(WriteAheadLogOf(file), std::ios::binary).rdbuf();
    database = Open(own);
  } catch (const std::exception& error) {
    warn(std::string("can't read them either: ") + error.what());
  }
  // Deleted files stay usable on POSIX systems while they are open, so the database keeps working.
  std::filesystem::remove_all(folder, ignored);
}

// --- reading

void Store::EachText(const std::string& names,
                     const std::function<void(int32_t, const std::string&, const std::string&)>& read) const {
  if (!database) return;
  // ReadEach depends on this order and on leaving out owner 0: it makes a new object whenever the
  // owner changes, and it starts with 0 as the last owner, so a row of owner 0 would find no
  // object.
  Statement all(database,
                "select owner, name, text from parts where owner != 0 and name in (" + names + ") order by owner");
  while (all.Next()) read(all.Number(0), all.Text(1), all.Text(2));
}

Store::Parts Store::TextsOf(int32_t owner) const {
  Parts texts;
  if (!database) return texts;
  Statement select(database, "select name, text from parts where owner = ?");
  select.With(owner);
  while (select.Next()) texts[select.Text(0)] = select.Text(1);
  return texts;
}

std::vector<int32_t> Store::Damaged() const {
  std::vector<int32_t> damaged;
  if (!database) return damaged;
  Statement all(database, "select distinct owner from parts where owner != 0 and not json_valid(text)");
  while (all.Next()) damaged.push_back(all.Number(0));
  return damaged;
}

// --- restoring a damaged file

std::string Store::RenameDamagedFile() const {
  std::string aside = file + ".damaged-" + std::to_string(std::time(nullptr));
  if (std::rename(file.c_str(), aside.c_str()))
    throw DatabaseFailure(DatabaseFailure::Other, "the damaged file can't be renamed");
  std::rename(WriteAheadLogOf(file).c_str(), WriteAheadLogOf(aside).c_str());  // may not exist
  return aside;
}

// An unusable copy and a copy without this part both give an empty text, so Read has a single case
// to handle.
std::string Store::TextFromCopy(int32_t owner, const std::string& name) const {
  try {
    const Database copied(CopyOf(file), Database::Mode::Read);
    Statement text(copied, "select text from parts where owner = ? and name = ?");
    return text.With(owner, name).Next() ? text.Text(0) : "";
  } catch (const DatabaseFailure&) {
    return "";
  }
}

bool Store::RestoreCopy() {
  std::error_code ignored;
  // copy_file refuses to overwrite, so the damaged file must have been renamed before. The copy
  // itself stays in place for TextFromCopy.
  if (!std::filesystem::copy_file(CopyOf(file), file, ignored)) return false;
  try {
    database = Open(file);
    return true;
  } catch (const DatabaseFailure& failure) {
    if (failure.kind != DatabaseFailure::Damaged) throw;
    database = {};
    // The copy was damaged as well. Removing what came from it lets Restore begin with a new file.
    for (const std::string& part : {file, WriteAheadLogOf(file)}) std::filesystem::remove(part, ignored);
    return false;
  }
}

void Store::Restore() {
  database = {};
  const std::string aside = RenameDamagedFile(), damage = "the accounts file was damaged and is now " + aside + ": ";
  struct stat copied {};
  ::stat(CopyOf(file).c_str(), &copied);
  if (RestoreCopy()) return warn(damage + "everything is restored to " + Clock::TextOf(copied.st_mtime) + " UTC");
  std::rename(CopyOf(file).c_str(), CopyOf(aside).c_str());  // part of it may still be useful
  database = Open(file);
  warn(damage + "all accounts start anew");
}

// --- writing

void Store::Copy() {
  if (isWritable) copy.Make(database);
}
void Store::CopyInSteps(Network& network) {
  if (isWritable) copy.MakeInSteps(database, network);
}

bool Store::Commit() {
  if (changes.empty()) return true;
  std::string why;
  try {
    database.Run("begin");
    Statement write(database, "replace into parts values (?, ?, ?)");
    // `changes` holds only owners and names, so a part that is listed twice is written twice with
    // its latest text.
    for (const auto& [owner, name] : changes) write.With(owner, name, storedTexts[owner][name]).Next();
    database.Run("commit");
  } catch (const DatabaseFailure& failure) {
    why = failure.what();
    database.RollBack();
    // Write compares with these texts. If they stayed, the next Write would see no difference and
    // the change would not be stored.
    for (const auto& [owner, name] : changes) storedTexts[owner].erase(name);
  }
  changes.clear();
  copy.MarkOutdated();
  // Warns only when the outcome flips: of three failing commits in a row the first warns, and the
  // next success reports that storing works again.
  if (const bool fails = !why.empty(); fails != std::exchange(failed, fails))
    warn(fails ? "can't store accounts at the moment: " + why : "accounts are stored again");
  return !failed;
}

}  // namespace servers
