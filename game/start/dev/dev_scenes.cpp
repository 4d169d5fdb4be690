#include "game/start/dev/dev_scenes.h"

#include "engine/app/scenes.h"
#include "engine/input/keys.h"
#include "engine/input/typing.h"
#include "engine/ui/canvas.h"

COMPONENT(DevMenu, Component, Open)
COMPONENT(fonttestUI, Component, name, Next, Previous)
COMPONENT(ClipTest, Component, text)
COMPONENT(sampleTest, Component, UseCamera, Use, Show)

void DevMenu::Open(std::string scene) { Scenes::Show(scene); }
void DevMenu::Frame() {
  if (Keys::Pressed(Key::Back) && World::Scene()->name != "dev") Open("dev");
}

void fonttestUI::Turn(int by) {
  const std::vector<Asset<Font>> fonts = Font::All();
  if (fonts.empty()) return;
  current = (current + fonts.size() + size_t(by)) % fonts.size();
  for (Canvas* canvas : Canvas::All())
    canvas->object().Each<Label>([&](Label& label) { label.SetFont(fonts[current]); });
  name->SetText(fonts[current]->name);
}

void ClipTest::Started() {
  Clipboard::SetText("ClipBoardCopy");
  text->SetText(Clipboard::Text());
}

void sampleTest::Frame() {
  const Object& eye = UseCamera->object();
  const glm::vec3 ahead = eye.Forward(), onPlane = eye.Position() + ahead * 10.f, at = Use->Position();
  Show->SetPosition(at - ahead * glm::dot(at - onPlane, ahead));
}
