#pragma once
#include "picture.h"

namespace engine {

// Allocates the texture for the view of a camera. A large one takes as long as several frames.
void PrepareView(Picture& view);

}  // namespace engine
