#include "data_folder.h"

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
  std::ifstream stream(Path(file), std::ios::binary);
  if (folder.empty() || !stream) return {};
  return std::string(std::istreambuf_iterator<char>(stream), {});
}
bool DataFolder::Write(std::string_view file, std::string_view bytes) {
  if (folder.empty()) return false;
  const std::string path = Path(file), beside = path + ".new";
  std::error_code error;
  std::filesystem::create_directories(std::filesystem::path(path).parent_path(), error);
  {
    std::ofstream stream(beside, std::ios::binary);
    if (!stream.write(bytes.data(), std::streamsize(bytes.size())).flush()) {
      Log::Line("{} cannot be written", beside);
      return false;
    }
  }
  std::filesystem::rename(beside, path, error);
  if (error) Log::Line("{}: {}", path, error.message());
  return !error;
}
}  // namespace engine
