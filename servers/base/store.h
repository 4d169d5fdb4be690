// The file that keeps accounts, and what belongs to none, for the next start. Whatever something consists of, as its
// operation Parts names it, is compared with what the file has, and written when it differs.
#pragma once
#include <cstdint>
#include <functional>
#include <map>
#include <memory>
#include <string>
#include <utility>
#include <vector>

#include "servers/base/kept_text.h"
#include "servers/base/store_copy.h"

namespace servers {

class Store {
 public:
  using Warn = StoreCopy::Warn;
  using Parts = std::map<std::string, std::string>;  // texts by names

  // In place of a damaged file, or of what can't be read in it, the last copy is taken; it is told from when that is.
  // Where nothing can be written, what is there is read and nothing is kept, which is told, too. Throws
  // std::runtime_error when other servers use the file, or later ones have written it. No file: nothing is kept.
  Store(std::string file, Warn warn);
  Store(const Store&) = delete;

  // Of everybody who has something only the parts that Owned names.
  template <class Owned>
  void ReadEach(const std::function<Owned&(int32_t owner)>& make) const {
    std::string names;
    Owned().Parts([&](const std::string& name, auto&) { names += (names.empty() ? "'" : ", '") + name + "'"; });
    int32_t last = 0;
    Owned* owned = nullptr;
    EachText(names, [&](int32_t owner, const std::string& name, const std::string& text) {
      if (std::exchange(last, owner) != owner) owned = &make(owner);
      owned->Parts([&](const std::string& one, auto& part) {
        if (one == name) std::ignore = FromText(text, part);  // who reads all of him is told
      });
    });
  }
  std::vector<int32_t> Damaged() const;  // owners of something that can't be read

  template <class Owned>
  void Read(int32_t owner, Owned& owned) {
    Parts& parts = owners[owner] = TextsOf(owner);
    owned.Parts([&](const std::string& name, auto& part) {
      const auto text = parts.find(name);
      if (text == parts.end() || FromText(text->second, part)) return;
      const std::string copied = Copied(owner, name);
      if (!FromText(copied, part)) return warn("what was kept as " + name + " can't be read");
      text->second = copied;
      if (keeps) changes.emplace_back(owner, name);
      warn("what was kept as " + name + " can't be read: it is as in the last copy");
    });
  }

  // What was written is kept once Commit has said so. Otherwise the disk is full or broken, and it has to be written
  // again.
  template <class Owned>
  void Write(int32_t owner, Owned& owned) {
    if (!keeps) return;
    Parts& parts = owners[owner];
    owned.Parts([&](const std::string& name, auto& part) {
      std::string& kept = parts[name];
      text.clear();
      TextWriter(text).Write(part);
      if (text == kept) return;
      kept = text;
      changes.emplace_back(owner, name);
    });
  }
  [[nodiscard]] bool Commit();

  // As StoreCopy makes it. The first one has to wait until all is read.
  void Copy();
  void CopyMeanwhile(Network& network);

 private:
  static Database Open(const std::string& file);
  void OpenElsewhere();
  void EachText(const std::string& names,
                const std::function<void(int32_t owner, const std::string& name, const std::string& text)>& read) const;
  Parts TextsOf(int32_t owner) const;
  std::string SetAside() const;  // where it lies then
  bool TakeCopy();
  std::string Copied(int32_t owner, const std::string& name) const;
  void Restore();

  const std::string file;
  const Warn warn;
  Database database;
  bool keeps = false;               // what is written
  std::map<int32_t, Parts> owners;  // of whom something was read or written: as the file has it
  std::vector<std::pair<int32_t, std::string>> changes;
  std::string text;
  bool failed = false;
  StoreCopy copy;
};

}  // namespace servers
