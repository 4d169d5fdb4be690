#pragma once
#include <span>

#include "flat.h"

namespace engine {

// Draws the meshes that were added for that camera; null = those over everything.
void DrawFlat(const Camera* seenBy, const glm::mat4& viewProjection);
bool IsOnScreen(const Texture* texture);  // visible somewhere in this frame
bool HidesScenes();                       // a mesh covers the whole screen
bool HaveScreensChanged();                // meshes over everything differ from those of the last frame
bool HasFlatChangedInScenes();            // the same for meshes that cameras see
void EndFlatFrame();                      // call after drawing a frame
void DrawFlatMesh(const FlatMesh& mesh, std::span<const FlatRange> ranges, const glm::mat4& transform);  // immediately

}  // namespace engine
