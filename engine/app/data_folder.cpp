/*
 * Reads and writes files below one folder, replacing each by way of a flushed temporary file that
 * is renamed over it. At most one background write runs at a time: reading, writing and changing
 * the folder first wait for it, so they see its result and `folder` stays unchanged while it runs.
 * Without a folder, reads give no value and writes fail.
 */
#include "data_folder.h"

#include <fcntl.h>
#include <unistd.h>

#include <filesystem>
#include <fstream>
#include <future>
#include <iterator>

#include "engine/core/log.h"

namespace engine {
static std::filesystem::path folder;  // empty = nothing is saved
static std::future<void> writing;

// Otherwise a power cut could leave the renamed file empty.
static bool FlushToDisk(const std::string& path) {
  const int file = ::open(path.c_str(), O_RDONLY | O_CLOEXEC);
  const bool isFlushed = ::fsync(file) == 0;
  ::close(file);
  return isFlushed;
}

void DataFolder::Wait() {
  // get also makes the future invalid, so a second Wait returns at once.
  if (writing.valid()) writing.get();
}
void DataFolder::Open(const std::string& to) {
  Wait();
  folder = to;
  std::error_code error;
  std::filesystem::create_directories(folder, error);
  if (error) Log::Line("{}: {}; nothing will be saved", to, error.message());
}
std::string DataFolder::Path(std::string_view file) { return (folder / file).string(); }

std::optional<std::string> DataFolder::Read(std::string_view file) {
  Wait();
  std::error_code error;  // opening a folder succeeds, but reading it throws
  if (folder.empty() || !std::filesystem::is_regular_file(Path(file), error)) return {};
  std::ifstream stream(Path(file), std::ios::binary);
  if (!stream) return {};
  return std::string(std::istreambuf_iterator<char>(stream), {});
}
void DataFolder::KeepDamaged(std::string_view file, std::string_view bytes) {
  Log::Line("{} is damaged; a copy is kept as {}.broken", file, file);
  Write(fmt::format("{}.broken", file), bytes);
}
void DataFolder::WriteInBackground(std::string_view file, std::string bytes) {
  Wait();
  // The thread owns copies of both, as the caller's view may end first. A failure is only logged.
  writing =
      std::async(std::launch::async, [file = std::string(file), bytes = std::move(bytes)] { WriteNow(file, bytes); });
}
bool DataFolder::Write(std::string_view file, std::string_view bytes) {
  Wait();
  return WriteNow(file, bytes);
}
// Doesn't call Wait, because it also runs on the background thread, which would then wait for
// itself.
bool DataFolder::WriteNow(std::string_view file, std::string_view bytes) {
  if (folder.empty()) return false;
  // The process number keeps several games that share the folder apart.
  const std::string path = Path(file), temporary = fmt::format("{}.{}.new", path, ::getpid());
  std::error_code error;
  std::filesystem::create_directories(std::filesystem::path(path).parent_path(), error);
  std::ofstream stream(temporary, std::ios::binary);
  stream.write(bytes.data(), std::streamsize(bytes.size()));
  // Buffered bytes may reach the file only here, so a full disk shows up in the test after it.
  stream.close();
  const bool isWritten = stream && FlushToDisk(temporary);
  if (isWritten) std::filesystem::rename(temporary, path, error);
  else if (!error) error.assign(errno, std::generic_category());
  if (isWritten && !error) return true;
  Log::Once(fmt::format("{} can't be written: {}", path, error.message()));
  std::filesystem::remove(temporary, error);
  return false;
}
}  // namespace engine
