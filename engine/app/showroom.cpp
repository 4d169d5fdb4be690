/*
 * Shows one piece of content on its own. Open makes an ordinary scene change for the name of a
 * scene and builds a scene around the root of any other template. At the end of the frame,
 * AddCameraAndLight looks at the result and adds what it lacks. A scene is tried first, so it
 * hides another template of the same name.
 */
#include "showroom.h"

#include "engine/core/screen.h"
#include "engine/input/keys.h"
#include "engine/input/mouse.h"
#include "engine/render/gl/window.h"
#include "engine/render/scene/camera.h"
#include "engine/render/scene/light.h"
#include "engine/ui/canvas.h"
#include "scenes.h"

namespace engine {
namespace {

// A free camera for scenes that have none: W A S D, Q and E for down and up, and the mouse turns it while its right
// button is held.
struct FreeCamera : Component {
  void Frame() override {
    const float distance = float(Time::realFrame) * (Keys::Held(Key::Shift) ? 20 : 5);
    // Opposite keys cancel out: with realFrame at 0.1 and no Shift, D alone gives 0.5, A alone
    // -0.5 and both together 0.
    auto axis = [distance](Key forward, Key back) { return distance * float(Keys::Held(forward) - Keys::Held(back)); };
    Object& o = object();
    o.SetPosition(o.Position() + o.Right() * axis(Key::D, Key::A) + o.Forward() * axis(Key::W, Key::S) +
                  glm::vec3(0, axis(Key::E, Key::Q), 0));
    if (Keys::Held(Key::MouseRight)) turn += glm::vec2(-Mouse::Axes().y, Mouse::Axes().x) * 4.f;
    o.SetAngles({turn, 0});
  }
  glm::vec2 turn{10, 0};
};
COMPONENT(FreeCamera, Component)

bool IsScreen(const Object& o) { return o.GetRect(); }

void AddCameraAndLight() {
  Object* scene = World::Scene();
  // A canvas or a main camera ends it here, so such a scene gets no sun either.
  if (!scene || !Canvas::All().empty() || Camera::Main()) return;
  Object* camera = World::Make("Camera");
  camera->SetPosition({0, 2, -6});
  camera->Add<FreeCamera>();
  camera->Add<Camera>();
  if (!Light::All().empty()) return;
  Object* sun = World::Make("Sun");
  sun->SetAngles({50, 30, 0});
  sun->Add<Light>();
}
}  // namespace

static bool IsScene(const std::string& name) { return Content::Has("scenes/" + name, Template::endings); }

bool Showroom::Has(const std::string& name) { return IsScene(name) || Content::Has(name, Template::endings); }

void Showroom::Open(const std::string& name) {
  Screen::SetSize(Screen::Size() / 2);  // like the game itself
  Window::Fit();
  if (IsScene(name)) {
    Scenes::Show(name);
  } else {
    // The name is captured by value, because the change may run after the caller's string is gone.
    World::ChangeScene([name]() -> Object* {
      auto source = Template::Load(name);
      // A template that can't be loaded still gives the scene a root: an empty object of that
      // name.
      Object* shown = source ? source->MakeDetached() : new Object(name);
      if (!IsScreen(*shown)) return shown;
      auto* scene = new Object(name);
      scene->Add<Canvas>();
      shown->SetParent(scene);
      return scene;
    });
  }
  World::AtFrameEnd(AddCameraAndLight);  // after the scene change
}
}  // namespace engine
