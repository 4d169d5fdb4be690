/*
 * Copies an open SQLite database into a side file page by page, then checks, syncs and renames the
 * result over the previous copy. Make does it all in one call; MakeInSteps copies 100 pages at a
 * time between the network's other work and leaves the check to a background task. Both go through
 * CopyPart and share one Copying, and a finished or failed copy ends in OnCopyFinished.
 */
#include "servers/base/store_copy.h"

#include <fcntl.h>
#include <sqlite3.h>
#include <unistd.h>

#include <cerrno>
#include <cstdio>
#include <cstring>
#include <utility>

#include "servers/base/network.h"

namespace servers {

static std::string UnfinishedOf(const std::string& file) { return CopyOf(file) + ".new"; }

std::string CopyOf(const std::string& file) { return file + ".copy"; }
void CreatePrivateFile(const std::string& file) { ::close(::open(file.c_str(), O_WRONLY | O_CREAT | O_CLOEXEC, 0600)); }

// Changes made while copying are included.
class StoreCopy::Copying {
 public:
  Copying(const Database& from, const std::string& file) {
    // Mode 0600 only applies to a file that open creates, so a leftover from an interrupted run
    // has to go first.
    std::remove(file.c_str());
    CreatePrivateFile(file);
    to = Database(file, Database::Mode::Write);
    to.Run("pragma journal_mode = off");
    to.Run("pragma synchronous = off");
    pages.reset(sqlite3_backup_init(to.Get(), "main", from.Get(), "main"));
    if (!pages) throw DatabaseFailure(DatabaseFailure::Other, sqlite3_errmsg(to.Get()));
  }
  bool Step(int count) {  // false = finished
    const int code = sqlite3_backup_step(pages.get(), count);
    if (code == SQLITE_OK) return true;
    if (code != SQLITE_DONE) throw DatabaseFailure(DatabaseFailure::Other, sqlite3_errstr(code));
    // The backup has to end before its target connection can run statements again.
    pages.reset();
    to.Run("pragma journal_mode = delete");  // makes it readable without a write-ahead log
    return false;
  }

 private:
  struct End {
    void operator()(sqlite3_backup* copied) const { sqlite3_backup_finish(copied); }
  };
  Database to;
  // Declared after the connection so that it's destroyed first: an unfinished backup still needs
  // it.
  std::unique_ptr<sqlite3_backup, End> pages;
};

StoreCopy::StoreCopy(std::string file, Warn warn) : file(std::move(file)), warn(std::move(warn)) {}
StoreCopy::~StoreCopy() = default;

// Replaces the previous copy. Returns an error message; empty = success.
static std::string Finish(const std::string& file) {
  const std::string unfinished = UnfinishedOf(file);
  try {
    Database(unfinished, Database::Mode::Read).Check();
  } catch (const DatabaseFailure& failure) {
    return failure.what();
  }
  const int opened = ::open(unfinished.c_str(), O_WRONLY | O_CLOEXEC);
  // Synced before the rename, so that a power cut can't leave the copy's name on unwritten data.
  // If open failed, fsync fails on -1 and the old copy stays.
  const bool isDone = ::fsync(opened) == 0 && std::rename(unfinished.c_str(), CopyOf(file).c_str()) == 0;
  const std::string error = isDone ? "" : std::strerror(errno);
  ::close(opened);
  return error;
}

StoreCopy::Part StoreCopy::CopyPart(const Database& from, int pages) {
  if (!copying && isUpToDate) return Part::None;
  try {
    if (!copying) copying = std::make_unique<Copying>(from, UnfinishedOf(file));
    if (copying->Step(pages)) return Part::More;
    copying.reset();
    // Set before the check, not after it: a MarkOutdated that arrives while Finish runs in the
    // background then stays in force.
    isUpToDate = true;
    return Part::Last;
  } catch (const DatabaseFailure& failure) {
    copying.reset();
    OnCopyFinished(failure.what());
    return Part::None;
  }
}

void StoreCopy::Make(const Database& from) {
  constexpr int all = -1;
  if (CopyPart(from, all) == Part::Last) OnCopyFinished(Finish(file));
}

void StoreCopy::MakeInSteps(const Database& from, Network& network) {
  if (!std::exchange(isCopying, true)) ContinueCopy(from, network);
}
void StoreCopy::ContinueCopy(const Database& from, Network& network) {
  constexpr int pages = 100;
  constexpr double pauseForOthers = .01;
  const Part part = CopyPart(from, pages);
  if (part == Part::More)
    return network.After(pauseForOthers, [this, &from, &network] { ContinueCopy(from, network); });
  if (part == Part::None) isCopying = false;
  else
    network.RunInBackground([of = file] { return Finish(of); },
                            [this](const std::string& error) { OnCopyFinished(error); });
}

void StoreCopy::OnCopyFinished(const std::string& error) {
  isCopying = false;
  if (!error.empty()) {
    isUpToDate = false;
    std::remove(UnfinishedOf(file).c_str());
  }
  // Warns only when success turns into failure: after fail, fail, success, fail, the first and the
  // last failure warn.
  if (const bool fails = !error.empty(); fails != std::exchange(hasFailed, fails) && fails)
    warn("can't back up the accounts: " + error);
}

}  // namespace servers
