// Where the clients of one user find how to reach the servers on this machine.
#pragma once
#include <filesystem>
#include <string>

namespace servers {

// A file that stays locked as long as the servers run, so that there is only one set of them: who comes later reads
// what the first one wrote. Nothing has to be tidied up after a crash.
class NoticeBoard {
 public:
  // Throws std::runtime_error. Waits while others are just beginning.
  explicit NoticeBoard(const std::filesystem::path& file);
  ~NoticeBoard();
  NoticeBoard(const NoticeBoard&) = delete;

  bool IsTaken() const { return taken; }  // others run already
  std::string Read() const;
  void Write(const std::string& notice);  // from now on others can read it

 private:
  void Lock(short kind);
  bool TryLock(short kind);

  std::filesystem::path path;
  int file;
  bool taken = false;
};

}  // namespace servers
