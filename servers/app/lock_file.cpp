#include "servers/app/lock_file.h"

#include <fcntl.h>
#include <unistd.h>

#include <cerrno>
#include <cstring>
#include <fstream>
#include <iterator>
#include <stdexcept>

namespace servers {

// A starting instance holds an exclusive lock. Once it runs, it holds a shared one, so that others can read the file
// but can't lock it exclusively.
LockFile::LockFile(const std::filesystem::path& path) : path(path) {
  std::error_code ignored;
  std::filesystem::create_directories(path.parent_path(), ignored);
  file = ::open(path.c_str(), O_RDWR | O_CREAT | O_CLOEXEC, 0644);
  if (file < 0) throw std::runtime_error("cannot write " + path.string() + ": " + std::strerror(errno));
  while (!TryLock(F_WRLCK)) {
    Lock(F_RDLCK);
    taken = !Read().empty();
    if (taken) return;
    Lock(F_UNLCK);  // the other instance failed to start
  }
  if (::ftruncate(file, 0)) throw std::runtime_error("cannot empty " + path.string());
}
LockFile::~LockFile() { ::close(file); }

bool LockFile::TryLock(short kind) {
  struct flock whole {
    kind, SEEK_SET, 0, 0, 0
  };
  return ::fcntl(file, F_OFD_SETLK, &whole) == 0;
}
void LockFile::Lock(short kind) {
  struct flock whole {
    kind, SEEK_SET, 0, 0, 0
  };
  while (::fcntl(file, F_OFD_SETLKW, &whole) < 0 && errno == EINTR) {}
}

std::string LockFile::Read() const {
  std::ifstream stream(path, std::ios::binary);
  return {std::istreambuf_iterator<char>(stream), {}};
}
void LockFile::Write(const std::string& notice) {
  if (::write(file, notice.data(), notice.size()) != ssize_t(notice.size()))
    throw std::runtime_error("cannot write " + path.string());
  Lock(F_RDLCK);
}

}  // namespace servers
