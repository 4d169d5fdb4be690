#pragma once
#include <span>

#include "flat.h"

namespace engine {

// Draws what was said to be seen by that camera; none: over everything.
void DrawFlat(const Camera* seenBy, const glm::mat4& toPicture);
bool IsOnScreen(const Texture* texture);  // somewhere in this frame
bool HidesScenes();                       // something that was said covers the whole picture
bool AreScreensNew();                     // what was said to lie over everything differs from that of the last frame
bool IsFlatNewInScenes();                 // or what cameras see
void ForgetFlat();                        // at the end of each frame's drawing
void DrawFlatMesh(const FlatMesh& mesh, std::span<const FlatRange> ranges, const glm::mat4& transform);  // at once

}  // namespace engine
