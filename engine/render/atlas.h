#pragma once
#include "picture.h"

namespace engine {

// Puts pixels with others into a shared texture, so that a screen needs few draw calls. A texture goes when nobody
// keeps a place of it any more.
PicturePlace PlaceInAtlas(glm::ivec2 size, const glm::u8vec4* pixels);

}  // namespace engine
