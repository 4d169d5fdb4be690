#pragma once
#include "engine/render/scene/camera.h"
#include "engine/text/font.h"
#include "engine/ui/label.h"
#include "game/engine.h"

// The menu of all development scenes. The back key returns to it.
struct DevMenu : Component {
  void Open(std::string scene);
  void Frame() override;
};

// Shows all texts in each font.
struct fonttestUI : Component {
  Ref<Label> name;
  void Next() { Turn(1); }
  void Previous() { Turn(-1); }
  void Started() override { Turn(0); }

 private:
  void Turn(int by);
  size_t current = 0;
};

// Copies a text and shows what the clipboard contains afterwards.
struct ClipTest : Component {
  Ref<Label> text;
  void Started() override;
};

// Projects an object onto the plane ten metres in front of a camera.
struct sampleTest : Component {
  Ref<Camera> UseCamera;
  Ref<Object> Use, Show;
  void Frame() override;
};
