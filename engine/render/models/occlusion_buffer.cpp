#include "occlusion_buffer.h"

#include <algorithm>
#include <cmath>

namespace engine {
namespace {
float BeyondNearPlane(glm::vec4 p) { return p.z + p.w; }  // in clip space

// Outside one of the sides of the view. Triangles around a corner of it aren't recognised, but do no harm.
bool IsOutOfView(const glm::vec4 (&vertices)[3]) {
  auto isOutside = [&](int axis, float side) {
    return std::all_of(vertices, vertices + 3, [&](const glm::vec4& p) { return p[axis] * side > p.w; });
  };
  return isOutside(0, 1) || isOutside(0, -1) || isOutside(1, 1) || isOutside(1, -1);
}

// Returns the number of vertices that remain, at most 4.
int ClipAtNearPlane(const glm::vec4 (&vertices)[3], glm::vec4 (&out)[4]) {
  int count = 0;
  for (int i = 0; i < 3; ++i) {
    const glm::vec4 &p = vertices[i], &q = vertices[(i + 1) % 3];
    const float here = BeyondNearPlane(p), next = BeyondNearPlane(q);
    if (here > 0) out[count++] = p;
    if ((here > 0) != (next > 0)) out[count++] = glm::mix(p, q, here / (here - next));
  }
  return count;
}

// Pixels count if their centre is covered: this is the first one at or after an edge.
int FirstPixel(float edge) { return int(std::ceil(edge - .5f)); }
}  // namespace

void OcclusionBuffer::Begin(const glm::mat4& m, glm::vec3 e) {
  viewProjection = m;
  eye = e;
  if (!isEmpty || inverseDepths.empty()) inverseDepths.assign(size_t(width * height), 0);
  isEmpty = true;
  number = nothing;
  nearestTriangles.clear();
}

void OcclusionBuffer::NumberFrom(uint32_t next) {
  if (number == nothing) nearestTriangles.assign(inverseDepths.size(), nothing);
  number = next;
}

void OcclusionBuffer::Add(std::span<const glm::vec3> triangles, const glm::mat4& transform) {
  const glm::mat4 toClipSpace = viewProjection * transform;
  const glm::vec3 localEye(glm::inverse(transform) * glm::vec4(eye, 1));
  const bool isNumbered = number != nothing;
  const float minSolidAngle = isNumbered ? 0 : .005f;  // doubled; smaller triangles hide next to nothing
  for (size_t i = 0; i + 2 < triangles.size(); i += 3, number += isNumbered) {
    const glm::vec3 &a = triangles[i], &b = triangles[i + 1], &c = triangles[i + 2];
    const glm::vec3 toEye = localEye - a;
    const float facing = glm::dot(glm::cross(b - a, c - a), toEye), distance = glm::length(toEye);
    const bool isSmallOrBackFace = facing <= minSolidAngle * distance * distance * distance;
    if (isSmallOrBackFace) continue;
    const glm::vec4 vertices[3] = {toClipSpace * glm::vec4(a, 1), toClipSpace * glm::vec4(b, 1),
                                   toClipSpace * glm::vec4(c, 1)};
    if (IsOutOfView(vertices)) continue;

    // Unlike the depth, 1 / depth is linear on the screen: inverseDepth has its factors for x, y and 1.
    auto withoutZ = [&](int k) { return glm::vec3(vertices[k].x, vertices[k].y, vertices[k].w); };
    const glm::vec3 normal = glm::cross(withoutZ(1) - withoutZ(0), withoutZ(2) - withoutZ(0));
    const float planeDistance = glm::dot(normal, withoutZ(0));
    if (std::abs(planeDistance) < 1e-6f) continue;  // seen edge-on
    const glm::vec3 inverseDepth = normal / planeDistance;

    glm::vec4 clipped[4];
    const int count = ClipAtNearPlane(vertices, clipped);
    if (count > 2) Rasterise(clipped, count, inverseDepth);
  }
}

// Draws a convex polygon: its edges set the ends of each row, which is then filled.
void OcclusionBuffer::Rasterise(const glm::vec4* vertices, int count, glm::vec3 inverseDepth) {
  float left[maxHeight], right[maxHeight];
  glm::vec2 pixels[4];
  float minY = float(height), maxY = 0;
  for (int i = 0; i < count; ++i) {
    const glm::vec4& p = vertices[i];
    pixels[i] = (glm::vec2(p) / std::max(p.w, 1e-4f) * .5f + .5f) * glm::vec2(width, height);
    minY = std::min(minY, pixels[i].y);
    maxY = std::max(maxY, pixels[i].y);
  }
  const int firstRow = std::max(FirstPixel(std::max(minY, 0.f)), 0), endRow = FirstPixel(std::min(maxY, float(height)));
  const int minRows = number == nothing ? 3 : 1;  // lower triangles hide next to nothing
  if (endRow - firstRow < minRows) return;
  std::fill(left + firstRow, left + endRow, float(width));
  std::fill(right + firstRow, right + endRow, 0.f);
  for (int i = 0; i < count; ++i) {
    const glm::vec2 &a = pixels[i], &b = pixels[(i + 1) % count], &bottom = a.y < b.y ? a : b, &top = a.y < b.y ? b : a;
    const int first = std::max(FirstPixel(std::max(bottom.y, 0.f)), firstRow),
              end = std::min(FirstPixel(std::min(top.y, float(height))), endRow);
    const float slope = (top.x - bottom.x) / (top.y - bottom.y);
    for (int y = first; y < end; ++y) {
      const float x = bottom.x + (float(y) + .5f - bottom.y) * slope;
      left[y] = std::min(left[y], x);
      right[y] = std::max(right[y], x);
    }
  }
  for (int y = firstRow; y < endRow; ++y) FillRow(y, left[y], right[y], inverseDepth);
  isEmpty = false;
}

// The loops have no branches, so that the compiler can vectorise them.
void OcclusionBuffer::FillRow(int y, float left, float right, glm::vec3 inverseDepth) {
  const int first = FirstPixel(std::max(left, 0.f)), end = FirstPixel(std::min(right, float(width)));
  const float step = inverseDepth.x * 2 / float(width);
  const float start = inverseDepth.x * (1.f / float(width) - 1) +
                      inverseDepth.y * ((float(y) + .5f) * 2 / float(height) - 1) + inverseDepth.z;
  float* row = &inverseDepths[size_t(y * width)];
  if (number != nothing) {
    uint32_t* numbers = &nearestTriangles[size_t(y * width)];
    for (int x = first; x < end; ++x) numbers[x] = start + step * float(x) > row[x] ? number : numbers[x];
  }
  for (int x = first; x < end; ++x) row[x] = std::max(row[x], start + step * float(x));
}

bool OcclusionBuffer::Hides(const Bounds& bounds) const {
  constexpr float margin = .05f;  // metres; keeps a triangle from hiding itself
  if (isEmpty) return false;
  const glm::vec4 centre = viewProjection * glm::vec4(bounds.centre, 1);
  const glm::vec3 half = bounds.half + margin;
  const glm::vec4 x = viewProjection[0] * half.x, y = viewProjection[1] * half.y, z = viewProjection[2] * half.z;
  glm::vec2 min(1e9f), max(-1e9f);
  float minDepth = 1e9f;
  for (int corner = 0; corner < 8; ++corner) {
    const glm::vec4 p = centre + (corner & 1 ? x : -x) + (corner & 2 ? y : -y) + (corner & 4 ? z : -z);
    if (BeyondNearPlane(p) <= 0) return false;
    minDepth = std::min(minDepth, p.w);
    min = glm::min(min, glm::vec2(p) / p.w);
    max = glm::max(max, glm::vec2(p) / p.w);
  }
  auto pixelAt = [](float position, int size) {
    return int(std::floor((std::clamp(position, -1.f, 1.f) * .5f + .5f) * float(size)));
  };
  // One more pixel on each side, because something may be visible between their centres.
  const int left = std::max(pixelAt(min.x, width) - 1, 0), right = std::min(pixelAt(max.x, width) + 2, width),
            firstRow = std::max(pixelAt(min.y, height) - 1, 0), endRow = std::min(pixelAt(max.y, height) + 2, height);
  const float inverseDepth = 1 / minDepth;
  for (int row = firstRow; row < endRow; ++row) {
    const float* depths = &inverseDepths[size_t(row * width)];
    bool isOpen = false;  // no early exit, so that the compiler can vectorise the loop
    for (int i = left; i < right; ++i) isOpen |= depths[i] < inverseDepth;
    if (isOpen) return false;
  }
  return true;
}
}  // namespace engine
