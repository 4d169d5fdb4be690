/*
 * Finds content by a path without extension, in packs (zip archives) or in folders on the disk.
 * Open indexes the folders and Add the packs; Read, Has and List then search these indexes, so
 * files added to the disk later aren't seen. PackFor decides between the two sources, and once it
 * has chosen a pack there is no way back to the built-in files.
 */
#include "content.h"

#include <zip.h>

#include <algorithm>
#include <filesystem>
#include <fstream>
#include <map>

#include "engine/core/ignoring_case.h"
#include "engine/core/log.h"
#include "engine/core/text.h"
#include "engine/platform/platform.h"

namespace engine {
namespace {
namespace fs = std::filesystem;
constexpr uint64_t maxAssetSize = 64 << 20;
constexpr std::string_view packRoot = "assets/loads/";

std::string_view WithoutEnding(std::string_view name) { return name.substr(0, name.rfind('.')); }
bool EndsWith(std::string_view name, Content::Endings endings) {
  return std::any_of(endings.begin(), endings.end(), [&](const char* e) { return name.ends_with(e); });
}

std::string folder = "content", generatedFolder;
// The values are views of the two strings above, so these may change only while the index is
// empty. Open therefore clears it first.
std::map<std::string, std::string_view, IgnoringCase> builtIn;  // path with extension -> folder or generatedFolder

struct Packed {
  std::shared_ptr<AssetPack> pack;
  std::map<std::string, std::string, std::less<>> files;  // path without extension -> name in the archive
};
std::map<std::string, Packed, std::less<>> packs;

// Expects a path in lower case. "ui/popup/info" belongs to the pack "ui" if there is one, even if
// that pack lacks the file.
const Packed* PackFor(std::string_view lowerPath) {
  auto i = packs.find(lowerPath.substr(0, lowerPath.find('/')));
  if (i == packs.end() || (i->first == "scenes" && !i->second.files.contains(lowerPath)))
    return nullptr;  // built-in scenes stay available beside those of the pack
  return &i->second;
}
std::string ReadFile(const std::string& file) {
  // Opened at its end, so that tellg gives the size. If the file can't be opened, tellg gives -1
  // and the result is an empty string.
  std::ifstream in(file, std::ios::binary | std::ios::ate);
  std::string all(size_t(std::max<std::streamoff>(in.tellg(), 0)), 0);
  in.seekg(0);
  in.read(all.data(), std::streamsize(all.size()));  // a single read, because some files are large
  all.resize(size_t(in.gcount()));
  return all;
}
}  // namespace

std::string File::Stem() const {
  // Without a slash, npos + 1 wraps round to 0, the start of the name. In "content/UI/TextUI.xml"
  // the stem starts at 11 and the dot is at 17, which leaves the 6 letters of "TextUI".
  const size_t folder = name.rfind('/') + 1;
  return name.substr(folder, name.rfind('.') - folder);
}

std::string_view File::Path() const {
  // A packed name is cut after packRoot: "ui:assets/loads/ui/info.xml" gives "ui/info". Any other
  // loses its first folder, "content/".
  const size_t packed = name.find(packRoot);
  const std::string_view path =
      std::string_view(name).substr(packed == name.npos ? name.find('/') + 1 : packed + packRoot.size());
  return WithoutEnding(path);
}

// ---- packs

struct AssetPack::Archive {
  zip_t* zip = nullptr;
  ~Archive() {
    // Closes the archive without writing anything back.
    if (zip) zip_discard(zip);
  }
};
// Defined here because unique_ptr can delete an Archive only where that type is complete.
AssetPack::~AssetPack() = default;

std::shared_ptr<AssetPack> AssetPack::Open(const std::string& file) {
  int error = 0;
  zip_t* zip = zip_open(file.c_str(), ZIP_RDONLY, &error);
  if (!zip) {
    zip_error_t reason;
    zip_error_init_with_code(&reason, error);
    Log::Line("{}: can't open the pack: {}", file, zip_error_strerror(&reason));
    zip_error_fini(&reason);
    return nullptr;
  }
  auto pack = std::make_shared<AssetPack>();
  pack->archive = std::make_unique<Archive>();
  pack->archive->zip = zip;
  // The file's name becomes the first folder of the paths it serves: "UI.zip" answers for
  // "ui/...".
  pack->name = LowerCase(fs::path(file).stem().string());
  for (zip_int64_t i = 0, n = zip_get_num_entries(zip, 0); i < n; ++i)
    if (const char* name = zip_get_name(zip, zip_uint64_t(i), 0)) pack->files.emplace_back(name);
  return pack;
}
std::optional<std::string> AssetPack::Read(std::string_view file) const {
  const std::string name(file);
  zip_stat_t info;
  // The size must be known, because the buffer is allocated from it.
  if (zip_stat(archive->zip, name.c_str(), 0, &info) || !(info.valid & ZIP_STAT_SIZE)) return {};
  // Checked before the allocation, since the size is only what the archive claims.
  if (info.size > maxAssetSize) {
    Log::Line("{}: {} is too large", this->name, name);
    return std::nullopt;
  }
  zip_file_t* in = zip_fopen(archive->zip, name.c_str(), 0);
  if (!in) return {};
  std::string bytes(info.size, 0);
  const zip_int64_t count = zip_fread(in, bytes.data(), info.size);
  zip_fclose(in);
  if (count != zip_int64_t(info.size)) {
    Log::Line("{}: {} is damaged", this->name, name);
    return std::nullopt;
  }
  return bytes;
}

// ---- all content

static void Index(const std::string& in) {
  // With an error_code, a folder that doesn't exist is simply empty instead of throwing.
  std::error_code error;
  for (auto i = fs::recursive_directory_iterator(in, error); i != fs::recursive_directory_iterator();
       i.increment(error)) {
    if (error) break;
    if (!i->is_regular_file(error)) continue;
    // emplace keeps an existing entry, so a file in the content folder wins over a generated one
    // of the same path, which is indexed after it.
    builtIn.emplace(i->path().lexically_relative(in).generic_string(), in);
  }
}
bool Content::Open(const std::string& to) {
  builtIn.clear();
  folder = to;
  generatedFolder = Platform::GeneratedContentFolder();
  Index(folder);
  if (builtIn.empty()) return false;
  Index(generatedFolder);
  return true;
}
const std::string& Content::Folder() { return folder; }
void Content::Clear() {
  builtIn.clear();
  packs.clear();
}

void Content::Add(std::shared_ptr<AssetPack> pack) {
  if (!pack || packs.contains(pack->Name())) return;
  Packed& p = packs[pack->Name()];
  for (auto& file : pack->Files()) {  // the first one wins if two differ only in their extension
    std::string path = LowerCase(file);
    // Files outside packRoot can't be reached by a path.
    if (!path.starts_with(packRoot)) continue;
    path.erase(0, packRoot.size());
    p.files.emplace(WithoutEnding(path), file);
    // "assets/loads/scenes/a/hall.xml" is found as "scenes/a/hall" and as "scenes/hall".
    if (pack->Name() == "scenes")  // found by name, whatever folder they are in
      p.files.emplace("scenes/" + std::string(WithoutEnding(path.substr(path.rfind('/') + 1))), file);
  }
  // Moved only now, because the loop still reads the names through it.
  p.pack = std::move(pack);
}
bool Content::HasPack(std::string_view name) { return packs.contains(LowerCase(name)); }

std::optional<File> Content::Read(std::string_view path, Endings endings, bool whole) {
  // NextPart cuts the text before the # off path, so path holds only the part's name when the next
  // line copies it.
  const std::string_view requested = NextPart(path, "#");
  const std::string lower = LowerCase(requested), part(path);
  if (const Packed* p = PackFor(lower)) {
    auto i = p->files.find(lower);
    // The pack's index knows one file per path. If that has another extension than those wanted,
    // the result is empty.
    if (i == p->files.end() || !EndsWith(LowerCase(i->second), endings)) return {};
    auto bytes = p->pack->Read(i->second);
    if (!bytes) return {};
    // Packs may be all in lower case, but code finds objects by the names of their templates.
    const std::string_view ending = std::string_view(i->second).substr(i->second.rfind('.'));
    // The name keeps the spelling of the request: "UI/PopUp" for a packed ui/popup.xml gives a
    // Stem of "PopUp".
    return File{fmt::format("{}:{}{}{}", p->pack->Name(), packRoot, requested, ending), std::move(*bytes), part};
  }
  // The order of the endings is their priority. Without whole, bytes stays empty and onDisk tells
  // the reader what to open.
  for (const char* ending : endings)
    if (auto i = builtIn.find(lower + ending); i != builtIn.end()) {
      const std::string place = std::string(i->second) + "/" + i->first;
      return File{"content/" + i->first, whole ? ReadFile(place) : "", part, place};
    }
  return {};
}
bool Content::Has(std::string_view path, Endings endings) {
  const std::string lower = LowerCase(NextPart(path, "#"));
  if (const Packed* p = PackFor(lower)) {
    auto i = p->files.find(lower);
    return i != p->files.end() && EndsWith(LowerCase(i->second), endings);
  }
  return std::any_of(endings.begin(), endings.end(), [&](const char* e) { return builtIn.contains(lower + e); });
}
std::vector<std::string> Content::List(std::string_view in, Endings endings) {
  std::vector<std::string> out;
  const std::string lower = LowerCase(in);
  if (auto p = packs.find(lower); p != packs.end()) {
    for (auto& [path, file] : p->second.files)
      if (EndsWith(LowerCase(file), endings)) out.push_back(path);
    return out;
  }
  const std::string start = lower.empty() ? "" : lower + "/";
  // The index is sorted without regard to case, so all paths that begin with "ui/" are neighbours
  // and the first other one ends the search.
  for (auto i = builtIn.lower_bound(start); i != builtIn.end(); ++i) {
    const std::string file = LowerCase(i->first);
    if (!file.starts_with(start)) break;
    if (EndsWith(file, endings)) out.emplace_back(WithoutEnding(i->first));
  }
  return out;
}
}  // namespace engine
