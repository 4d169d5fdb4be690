#include <fmt/format.h>
#include <gtest/gtest.h>

#include <fstream>

#include "engine/animation/state_machine.h"
#include "engine/audio/sound.h"
#include "engine/core/text.h"
#include "engine/render/models/model.h"
#include "engine/render/models/renderer.h"
#include "engine/render/pictures/picture.h"
#include "engine/ui/ui.h"
#include "game/common/data/language.h"
#include "game/engine.h"

namespace {

template <class T>
void Load(const std::string& path) {
  AssetCache::Load<T>(path);
}
void LoadAnimation(const std::string& path) {
  const bool isClip = Content::Read(path, Clip::endings)->bytes.find("<Clip") != std::string::npos;
  isClip ? Load<Clip>(path) : Load<StateMachine>(path);
}
void CheckTexts(const Element& e) {
  if (const int id = int(e.Number("say")); id && GetText(id).starts_with("ErrorCode"))
    e.Complain(fmt::format("there is no text {}", id));
  for (const Element& inner : e.children) CheckTexts(inner);
}
void Make(const std::string& path) {  // with everything it refers to
  CheckTexts(Markup::Read(*Content::Read(path, Template::endings)));
  if (auto source = Template::Load(path)) World::Destroy(source->MakeDetached());
}

// How to check the files of each folder; the first match counts. Parts are checked with the templates that use them.
const std::pair<std::string_view, void (*)(const std::string&)> kinds[] = {
    {"models/materials", nullptr},
    {"theme", nullptr},
    {"font/", nullptr},
    {"parts/", nullptr},
    {"models/weapons/part/", nullptr},
    {"models/", Load<Model>},
    {"material/", Load<Material>},
    {"sound/", Load<Sound>},
    {"images/", Load<Picture>},
    {"animations/", LoadAnimation},
    {"", Make},
};

}  // namespace

// Every file can be parsed, and everything it refers to exists: links, functions, texts, pictures, sounds, styles.
TEST(Content, IsCompleteAndValid) {
  Log::Quiet(true);
  Content::Open(CONTENT_FOLDER);
  Markup::LoadTheme("theme");
  Ui::Begin();
  int count = 0;
  for (const std::string& path : Content::List("", {".xml"})) {
    const std::string lower = LowerCase(path);
    for (auto& [folder, check] : kinds)
      if (lower.starts_with(folder)) {
        if (check) check(path);
        ++count;
        break;
      }
  }
  for (const std::string& path : Content::List("", {".svg", ".png", ".jpg"})) {
    auto picture = AssetCache::Load<Picture>(path);
    if (const auto shapes = Content::Read(path, {".svg"}))
      for (const char* element : {"<text", "<clipPath", "<mask", "<use"})
        EXPECT_EQ(shapes->bytes.find(element), std::string::npos) << path << ": " << element << " would not be drawn";
  }
  World::Frame(0);  // destroys the objects
  EXPECT_GT(count, 100);
  for (const std::string& error : ContentErrors::All()) ADD_FAILURE() << error;
}
