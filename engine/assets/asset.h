#pragma once
#include <memory>
#include <stdexcept>
#include <string>
#include <string_view>

#include "content.h"
#include "engine/core/type.h"

namespace engine {

// Thrown while content is read; ends in one line of the log: file, line, what is wrong.
struct BadContent : std::runtime_error {
  BadContent(int line, const std::string& what, std::string in = "")
      : runtime_error(what), line(line), file(std::move(in)) {}
  int line;          // 0: none
  std::string file;  // of a part, when it isn't the file that is read
};
struct ContentErrors {
  static void Add(const std::string& file, int line, const std::string& what);  // logs it and keeps it
  static void Add(const File& file, const BadContent& e);                       // the file is not used
  static bool IsNews(std::string_view path);     // whoever misses a file says so; only the first time is worth a line
  static const std::vector<std::string>& All();  // for the content check
  static void Clear();
};

// A picture, sound, model, font... of the content, shared by all that use it. A kind of asset has
//   static constexpr Content::Endings endings = {".svg", ".png"};
//   static std::shared_ptr<T> Read(const File& file);        // throws BadContent
// and does its heavy work when it is first used, not here: a screen may open before its pictures are decoded. One that
// has `opensFiles`, too, gets those on the disk without their bytes.
template <class T>
using Asset = std::shared_ptr<T>;

struct AssetCache {
  template <class T>
  static Asset<T> Load(std::string_view path) {  // none when it is missing or broken
    return std::static_pointer_cast<T>(
        Find(path, &TypeTag<T>, [](std::string_view p) -> std::shared_ptr<void> { return Read<T>(p); }));
  }
  template <class T>
  static Asset<T> Read(std::string_view path) {  // for one user alone: it goes with him
    auto file = Content::Read(
        path, T::endings, !requires { T::opensFiles; });
    try {
      return file ? T::Read(*file) : nullptr;
    } catch (const BadContent& e) {
      ContentErrors::Add(*file, e);
      return nullptr;
    }
  }
  static void DropUnused();  // at a scene change

 private:
  template <class T>
  static inline char TypeTag = 0;
  static std::shared_ptr<void> Find(std::string_view path, const void* kind,
                                    std::shared_ptr<void> (*load)(std::string_view));
};

template <class T>
requires requires { T::endings; }
struct KindFor<std::shared_ptr<T>> : Kind {
  bool Settable() const override { return true; }
  bool Set(void* f, std::string_view path) const override {
    auto& asset = *static_cast<std::shared_ptr<T>*>(f);
    asset = path.empty() ? nullptr : AssetCache::Load<T>(path);
    return asset || path.empty();
  }
};

// A text of the content: tables, lists.
struct TextAsset {
  static constexpr Content::Endings endings = {".csv", ".txt", ".json"};
  static std::shared_ptr<TextAsset> Read(const File& file);
  std::string name, text;  // without a byte order mark
};

}  // namespace engine
