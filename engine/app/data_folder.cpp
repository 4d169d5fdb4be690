#include "data_folder.h"

#include <unistd.h>

#include <filesystem>
#include <fstream>
#include <iterator>

#include "engine/core/log.h"

namespace engine {
static std::filesystem::path folder;  // none: nothing is kept

void DataFolder::Open(const std::string& to) {
  folder = to;
  std::error_code error;
  std::filesystem::create_directories(folder, error);
  if (error) Log::Line("{}: {}; nothing will be kept", to, error.message());
}
std::string DataFolder::Path(std::string_view file) { return (folder / file).string(); }

std::optional<std::string> DataFolder::Read(std::string_view file) {
  std::error_code error;  // a folder of that name opens, and throws when read
  if (folder.empty() || !std::filesystem::is_regular_file(Path(file), error)) return {};
  std::ifstream stream(Path(file), std::ios::binary);
  if (!stream) return {};
  return std::string(std::istreambuf_iterator<char>(stream), {});
}
bool DataFolder::Write(std::string_view file, std::string_view bytes) {
  if (folder.empty()) return false;
  // Several games may share the folder.
  const std::string path = Path(file), beside = fmt::format("{}.{}.new", path, ::getpid());
  std::error_code error;
  std::filesystem::create_directories(std::filesystem::path(path).parent_path(), error);
  {
    std::ofstream stream(beside, std::ios::binary);
    if (!stream.write(bytes.data(), std::streamsize(bytes.size())).flush()) {
      Log::Line("{} cannot be written", path);
      std::filesystem::remove(beside, error);
      return false;
    }
  }
  std::filesystem::rename(beside, path, error);
  if (!error) return true;
  Log::Line("{}: {}", path, error.message());
  std::filesystem::remove(beside, error);
  return false;
}
}  // namespace engine
