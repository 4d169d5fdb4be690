#pragma once
#include <optional>
#include <string>
#include <string_view>

namespace engine {

// Where settings, preferences and downloads stay. Files there are changed by people and cut off by full disks.
struct DataFolder {
  static void Open(const std::string& folder);  // made when it isn't there
  static std::string Path(std::string_view file);
  static std::optional<std::string> Read(std::string_view file);
  // Written beside it first: there is never half a file, even after a power cut. That takes a disk some milliseconds.
  static bool Write(std::string_view file, std::string_view bytes);
  static void WriteBesideFrames(std::string_view file, std::string bytes);  // for what changes in each of them
  static void Wait();                                                       // until that is done

 private:
  static bool WriteNow(std::string_view file, std::string_view bytes);
};

}  // namespace engine
