#pragma once
#include "picture.h"

namespace engine {

// Puts pixels into a texture shared with others, so that a screen needs few draw calls. Space that nobody uses any more
// is given to others, and empty textures are freed. Large pictures get their own texture.
AtlasRegion AddToAtlas(glm::ivec2 size, const glm::u8vec4* pixels);

}  // namespace engine
