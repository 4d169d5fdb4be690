#pragma once
#include "picture.h"

namespace engine {

// Takes the memory of what a camera will be seen in. For a large one that takes several frames' time.
void PrepareView(Picture& view);

}  // namespace engine
