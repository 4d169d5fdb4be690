#pragma once
#include "picture.h"

namespace engine {

// Puts pixels with others into a shared texture, so that a screen needs few draw calls. A place that nobody keeps
// any more is given to others, and a texture without any goes. What would fill a good part of it has one of its own.
AtlasRegion AddToAtlas(glm::ivec2 size, const glm::u8vec4* pixels);

}  // namespace engine
