/*
 * Keeps loaded assets for reuse and collects the errors found in content. Find calls a loader only
 * for a path that its type has no entry for, and DropUnused removes what nobody holds any more.
 * The errors and the reported paths are separate, so that one file can have several errors but is
 * reported as missing only once.
 */
#include "asset.h"

#include <algorithm>
#include <unordered_map>
#include <unordered_set>

#include "engine/core/log.h"
#include "engine/core/text.h"

namespace engine {
namespace {
// By type and lower-case path; null = missing.
std::unordered_map<const void*, std::unordered_map<std::string, std::shared_ptr<void>>> cache;
std::vector<std::string> errors;
std::unordered_set<std::string> reported;  // paths of missing or broken files
}  // namespace

void ContentErrors::Add(const std::string& file, int line, const std::string& what) {
  std::string text = line ? fmt::format("{}:{}: {}", file, line, what) : fmt::format("{}: {}", file, what);
  // The same text is logged and stored once, however often the file is read.
  if (std::find(errors.begin(), errors.end(), text) != errors.end()) return;
  Log::Line(text);
  errors.push_back(std::move(text));
}
void ContentErrors::Add(const File& file, const BadContent& e) {
  Add(e.file.empty() ? file.name : e.file, e.line, e.what());
  // Marks the path as reported, so that a later check for a first report stays quiet about this
  // file.
  IsFirstReport(file.Path());
}
bool ContentErrors::IsFirstReport(std::string_view path) { return reported.insert(LowerCase(path)).second; }
const std::vector<std::string>& ContentErrors::All() { return errors; }
void ContentErrors::Clear() {
  errors.clear();
  reported.clear();
}

std::shared_ptr<void> AssetCache::Find(std::string_view path, const void* kind,
                                       std::shared_ptr<void> (*load)(std::string_view)) {
  std::string key = LowerCase(path);
  // A null entry counts as found: a missing file isn't searched for again until DropUnused.
  if (auto i = cache[kind].find(key); i != cache[kind].end()) return i->second;
  auto asset = load(path);
  return cache[kind][std::move(key)] = asset;  // new lookup: load() may have added other assets
}
void AssetCache::DropUnused() {
  size_t dropped;
  do {  // repeat: dropped assets may have been the last users of others
    dropped = 0;
    // A count of 1 is the cache's own reference. Null entries have a count of 0, so they go too
    // and the next Load tries the file again.
    for (auto& [kind, all] : cache)
      dropped += std::erase_if(all, [](auto& entry) { return entry.second.use_count() <= 1; });
  } while (dropped);
}

std::shared_ptr<TextAsset> TextAsset::Read(const File& file) {
  auto asset = std::make_shared<TextAsset>(TextAsset{file.name, file.bytes});
  if (asset->text.starts_with("\xEF\xBB\xBF")) asset->text.erase(0, 3);
  return asset;
}
}  // namespace engine
