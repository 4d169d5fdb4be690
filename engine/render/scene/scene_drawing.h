#pragma once
#include "camera.h"
#include "engine/render/gl/graphics.h"

namespace engine {

// The models of the scene. First, once a frame, what has changed in the shadows; then what each camera sees.
void DrawShadows(const Camera& main);
void DrawScene(const Camera& camera, Pass pass);

}  // namespace engine
