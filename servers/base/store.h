// Stores accounts and shared data between runs. An owner lists its parts in `Parts`; each part is serialised, compared
// with its stored text, and written if it differs.
#pragma once
#include <cstdint>
#include <functional>
#include <map>
#include <memory>
#include <string>
#include <utility>
#include <vector>

#include "servers/base/json_text.h"
#include "servers/base/store_copy.h"

namespace servers {

class Store {
 public:
  using Warn = StoreCopy::Warn;
  using Parts = std::map<std::string, std::string>;  // texts by part name

  // A damaged file is replaced by its last copy, and an unreadable part is taken from there as well. If the file can't
  // be written, it is read but nothing is stored. `warn` reports all of this. An empty file name stores nothing. Throws
  // std::runtime_error if other servers use the file or a later version has written it.
  Store(std::string file, Warn warn);
  Store(const Store&) = delete;

  // For every owner, reads only the parts that `Owned` lists.
  template <class Owned>
  void ReadEach(const std::function<Owned&(int32_t owner)>& make) const {
    std::string names;
    Owned().Parts([&](const std::string& name, auto&) { names += (names.empty() ? "'" : ", '") + name + "'"; });
    int32_t last = 0;
    Owned* owned = nullptr;
    EachText(names, [&](int32_t owner, const std::string& name, const std::string& text) {
      if (std::exchange(last, owner) != owner) owned = &make(owner);
      owned->Parts([&](const std::string& one, auto& part) {
        if (one == name) std::ignore = FromJson(text, part);  // Read reports damaged parts
      });
    });
  }
  std::vector<int32_t> Damaged() const;  // owners with unreadable parts

  template <class Owned>
  void Read(int32_t owner, Owned& owned) {
    Parts& parts = storedTexts[owner] = TextsOf(owner);
    owned.Parts([&](const std::string& name, auto& part) {
      const auto text = parts.find(name);
      if (text == parts.end() || FromJson(text->second, part)) return;
      const std::string copied = TextFromCopy(owner, name);
      if (!FromJson(copied, part)) return warn("can't read the stored part \"" + name + "\", so it starts anew");
      text->second = copied;
      if (isWritable) changes.emplace_back(owner, name);
      warn("can't read the stored part \"" + name + "\", so it is restored from the last copy");
    });
  }

  // Changes are stored once Commit returns true. If it fails (disk full or broken), Write must be called again.
  template <class Owned>
  void Write(int32_t owner, Owned& owned) {
    if (!isWritable) return;
    Parts& parts = storedTexts[owner];
    owned.Parts([&](const std::string& name, auto& part) {
      std::string& kept = parts[name];
      text.clear();
      JsonWriter(text).Write(part);
      if (text == kept) return;
      kept = text;
      changes.emplace_back(owner, name);
    });
  }
  [[nodiscard]] bool Commit();

  // See StoreCopy. Must wait until everything has been read, because damaged parts are restored from the previous copy.
  void Copy();
  void CopyInSteps(Network& network);

 private:
  static Database Open(const std::string& file);
  void OpenTemporaryCopy();
  void EachText(const std::string& names,
                const std::function<void(int32_t owner, const std::string& name, const std::string& text)>& read) const;
  Parts TextsOf(int32_t owner) const;
  std::string RenameDamagedFile() const;  // returns the new file name
  bool RestoreCopy();
  std::string TextFromCopy(int32_t owner, const std::string& name) const;
  void Restore();

  const std::string file;
  const Warn warn;
  Database database;
  bool isWritable = false;               // whether changes are stored
  std::map<int32_t, Parts> storedTexts;  // the stored texts of every owner read or written so far
  std::vector<std::pair<int32_t, std::string>> changes;
  std::string text;
  bool failed = false;
  StoreCopy copy;
};

}  // namespace servers
