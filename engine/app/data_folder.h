#pragma once
#include <optional>
#include <string>
#include <string_view>

namespace engine {

// The folder of settings, preferences and downloads. Its files may be edited by users or truncated by a full disk.
struct DataFolder {
  static void Open(const std::string& folder);  // created if missing
  static std::string Path(std::string_view file);
  static std::optional<std::string> Read(std::string_view file);
  // Writes a temporary file and renames it, so that not even a power cut leaves half a file. Takes some milliseconds.
  static bool Write(std::string_view file, std::string_view bytes);
  static void KeepDamaged(std::string_view file, std::string_view bytes);  // copies a file before it is replaced
  // Like Write, on another thread, for files that may change every frame.
  static void WriteInBackground(std::string_view file, std::string bytes);
  static void Wait();  // until the other thread has finished

 private:
  static bool WriteNow(std::string_view file, std::string_view bytes);
};

}  // namespace engine
