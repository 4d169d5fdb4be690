#pragma once
#include <functional>
#include <initializer_list>
#include <memory>
#include <optional>
#include <string>
#include <string_view>
#include <vector>

namespace engine {

// A content file: its bytes, and its name for error messages.
struct File {
  std::string name;  // "content/UI/TextUI.xml"
  std::string bytes;
  std::string part;               // the requested part, if any: "legs" of "models/cast/sas#legs"
  std::string onDisk;             // path on the disk; empty if packed
  std::string Stem() const;       // "TextUI"
  std::string_view Path() const;  // "UI/TextUI", as in templates
};

// An archive of assets with paths like "assets/loads/ui/popup/popup_info.xml".
class AssetPack {
 public:
  // Logs the reason and returns null if the file can't be read.
  static std::shared_ptr<AssetPack> Open(const std::string& file);
  ~AssetPack();
  const std::string& Name() const { return name; }
  const std::vector<std::string>& Files() const { return files; }
  std::optional<std::string> Read(std::string_view file) const;

 private:
  struct Archive;
  std::string name;
  std::vector<std::string> files;
  std::unique_ptr<Archive> archive;
};

// All content by path without extension, as code and templates name it: "UI/PopUp/Popup_Info". Case is ignored. If a
// pack has the name of the path's first folder, only that pack is searched, otherwise the built-in content. A path
// can't lead out of the content. Text after a # names a part of the file, which the file's reader looks up.
struct Content {
  using Endings = std::initializer_list<const char*>;

  static bool Open(const std::string& folder);  // includes what the build generated; false if there is no content
  static const std::string& Folder();
  static void Add(std::shared_ptr<AssetPack> pack);  // no-op if there is a pack of that name
  static bool HasPack(std::string_view name);

  // Tries the extensions (".svg", ".png") in order. Without `whole`, files that aren't in a pack may come without
  // bytes.
  static std::optional<File> Read(std::string_view path, Endings endings, bool whole = true);
  static bool Has(std::string_view path, Endings endings);
  // Sorted paths without extension, including subfolders.
  static std::vector<std::string> List(std::string_view folder, Endings endings);
  static void Clear();  // drops packs and index, for tests
};

}  // namespace engine
