#pragma once
#include <memory>
#include <stdexcept>
#include <string>
#include <string_view>

#include "content.h"
#include "engine/core/type.h"

namespace engine {

// Thrown while reading content; logged as one line with file, line and reason.
struct BadContent : std::runtime_error {
  BadContent(int line, const std::string& what, std::string in = "")
      : runtime_error(what), line(line), file(std::move(in)) {}
  int line;          // 0 = no line
  std::string file;  // set if the error is in a part that the file uses
};
struct ContentErrors {
  static void Add(const std::string& file, int line, const std::string& what);  // logs and stores an error
  static void Add(const File& file, const BadContent& e);                       // for a file that can't be used
  // Returns true only the first time for each path, so that a missing file is reported once.
  static bool IsFirstReport(std::string_view path);
  static const std::vector<std::string>& All();  // for the content check
  static void Clear();
};

// A shared picture, sound, model, font etc. of the content. An asset type has
//   static constexpr Content::Endings endings = {".svg", ".png"};
//   static std::shared_ptr<T> Read(const File& file);        // throws BadContent
// Read leaves expensive work such as decoding to the first use, so that screens open quickly. If the type declares
// `opensFiles`, files that aren't in an asset pack come without their bytes.
template <class T>
using Asset = std::shared_ptr<T>;

struct AssetCache {
  template <class T>
  static Asset<T> Load(std::string_view path) {  // null if missing or broken
    return std::static_pointer_cast<T>(
        Find(path, &TypeTag<T>, [](std::string_view p) -> std::shared_ptr<void> { return Read<T>(p); }));
  }
  template <class T>
  static Asset<T> Read(std::string_view path) {  // not cached, for a single owner
    auto file = Content::Read(
        path, T::endings, !requires { T::opensFiles; });
    try {
      return file ? T::Read(*file) : nullptr;
    } catch (const BadContent& e) {
      ContentErrors::Add(*file, e);
      return nullptr;
    }
  }
  static void DropUnused();  // call at a scene change

 private:
  template <class T>
  static inline char TypeTag = 0;
  static std::shared_ptr<void> Find(std::string_view path, const void* kind,
                                    std::shared_ptr<void> (*load)(std::string_view));
};

template <class T>
requires requires { T::endings; }
struct FieldTypeFor<std::shared_ptr<T>> : FieldType {
  bool Settable() const override { return true; }
  bool Set(void* f, std::string_view path) const override {
    auto& asset = *static_cast<std::shared_ptr<T>*>(f);
    asset = path.empty() ? nullptr : AssetCache::Load<T>(path);
    return asset || path.empty();
  }
};

// A text file: tables, lists.
struct TextAsset {
  static constexpr Content::Endings endings = {".csv", ".txt", ".json"};
  static std::shared_ptr<TextAsset> Read(const File& file);
  std::string name, text;  // text: without its byte order mark
};

}  // namespace engine
