// How the clients of one user find the servers on this machine.
#pragma once
#include <filesystem>
#include <string>

namespace servers {

// A file that is locked while the servers run, so that there is only one instance. Later starts read what the first one
// wrote. The system releases the lock after a crash.
class LockFile {
 public:
  // Throws std::runtime_error. Waits while another instance is starting.
  explicit LockFile(const std::filesystem::path& file);
  ~LockFile();
  LockFile(const LockFile&) = delete;

  bool IsTaken() const { return taken; }  // another instance is running
  std::string Read() const;
  void Write(const std::string& notice);  // and lets others read it

 private:
  void Lock(short kind);
  bool TryLock(short kind);

  std::filesystem::path path;
  int file;
  bool taken = false;
};

}  // namespace servers
