#pragma once
#include <functional>
#include <initializer_list>
#include <memory>
#include <optional>
#include <string>
#include <string_view>
#include <vector>

namespace engine {

// One file of the content: its bytes, and its name as errors give it.
struct File {
  std::string name;  // "content/UI/TextUI.xml"
  std::string bytes;
  std::string part;               // what is wanted of it, if not all: "legs" of "models/cast/sas#legs"
  std::string onDisk;             // where it can be opened, if it isn't packed
  std::string Stem() const;       // "TextUI"
  std::string_view Path() const;  // "UI/TextUI", as templates name it
};

// An archive of assets. Its asset names are lower-case paths like "assets/loads/ui/popup/popup_info.xml".
class AssetPack {
 public:
  // None, with a line in the log, when it cannot be read.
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

// All content by path without ending, as code and templates name it: "UI/PopUp/Popup_Info". Letters' case does not
// matter. Where a pack bears the name of the path's first folder, only that pack answers; else the built-in content.
// No name leads out of the content. What follows a # names a part of the file, for its reader to find.
struct Content {
  using Endings = std::initializer_list<const char*>;

  static bool Open(const std::string& folder);  // and what was made while building; false when nothing is there
  static const std::string& Folder();
  static void Add(std::shared_ptr<AssetPack> pack);  // once for each name
  static bool HasPack(std::string_view name);

  // ".svg", ".png": the first that is there. If not `whole`, its bytes may stay on the disk.
  static std::optional<File> Read(std::string_view path, Endings endings, bool whole = true);
  static bool Has(std::string_view path, Endings endings);
  // Paths without ending, sorted; all below it.
  static std::vector<std::string> List(std::string_view folder, Endings endings);
  static void Forget();  // packs and index, for tests
};

}  // namespace engine
