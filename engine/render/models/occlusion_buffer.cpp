#include "occlusion_buffer.h"

#include <algorithm>
#include <cmath>

namespace engine {
namespace {
constexpr float slack = .05f;           // metres; keeps a face from hiding itself
constexpr float minSolidAngle = .005f;  // twice the solid angle; smaller faces hide next to nothing

float BeyondNearClip(glm::vec4 p) { return p.z + p.w; }
}  // namespace

void OcclusionBuffer::Begin(const glm::mat4& m, glm::vec3 e) {
  toPicture = m;
  eye = e;
  if (!isEmpty || nearest.empty()) nearest.assign(size_t(width * height), 0);
  isEmpty = true;
  number = nothing;
  painted.clear();
}

void OcclusionBuffer::Number(uint32_t next) {
  if (number == nothing) painted.assign(nearest.size(), nothing);
  number = next;
}

void OcclusionBuffer::Add(std::span<const glm::vec3> faces, const glm::mat4& transform) {
  const glm::mat4 m = toPicture * transform;
  const glm::vec3 from(glm::inverse(transform) * glm::vec4(eye, 1));
  const bool isNumbered = number != nothing;
  const float min = isNumbered ? 0 : minSolidAngle;
  for (size_t i = 0; i + 2 < faces.size(); i += 3, number += isNumbered) {
    const glm::vec3 &a = faces[i], &b = faces[i + 1], &c = faces[i + 2];
    const glm::vec3 toEye = from - a;
    const float facing = glm::dot(glm::cross(b - a, c - a), toEye), distance = glm::length(toEye);
    if (facing <= min * distance * distance * distance) continue;  // back faces aren't drawn
    const glm::vec4 corners[3] = {m * glm::vec4(a, 1), m * glm::vec4(b, 1), m * glm::vec4(c, 1)};
    auto isOutside = [&](int axis, float side) {
      return std::all_of(corners, corners + 3, [&](const glm::vec4& p) { return p[axis] * side > p.w; });
    };
    if (isOutside(0, 1) || isOutside(0, -1) || isOutside(1, 1) || isOutside(1, -1)) continue;

    // 1 / distance is linear on the screen: these factors are for x, y and 1.
    const auto flat = [&](int k) { return glm::vec3(corners[k].x, corners[k].y, corners[k].w); };
    const glm::vec3 normal = glm::cross(flat(1) - flat(0), flat(2) - flat(0));
    const float depth = glm::dot(normal, flat(0));
    if (std::abs(depth) < 1e-6f) continue;  // seen edge-on

    glm::vec4 cut[4];
    int count = 0;
    for (int k = 0; k < 3; ++k) {
      const glm::vec4 &p = corners[k], &q = corners[(k + 1) % 3];
      const float here = BeyondNearClip(p), next = BeyondNearClip(q);
      if (here > 0) cut[count++] = p;
      if ((here > 0) != (next > 0)) cut[count++] = glm::mix(p, q, here / (here - next));
    }
    if (count > 2) Paint(cut, count, normal / depth);
  }
}

void OcclusionBuffer::Paint(const glm::vec4* corners, int count, glm::vec3 nearness) {
  float left[maxHeight], right[maxHeight];
  glm::vec2 at[4];
  float min = float(height), max = 0;
  for (int i = 0; i < count; ++i) {
    const glm::vec4& p = corners[i];
    at[i] = (glm::vec2(p) / std::max(p.w, 1e-4f) * .5f + .5f) * glm::vec2(width, height);
    min = std::min(min, at[i].y);
    max = std::max(max, at[i].y);
  }
  // Only pixels whose centre is covered.
  const int first = std::max(int(std::ceil(std::max(min, 0.f) - .5f)), 0),
            end = int(std::ceil(std::min(max, float(height)) - .5f));
  const int minRows = number == nothing ? 3 : 1;  // lower faces hide next to nothing
  if (end - first < minRows) return;
  std::fill(left + first, left + end, float(width));
  std::fill(right + first, right + end, 0.f);
  for (int i = 0; i < count; ++i) {
    const glm::vec2 &a = at[i], &b = at[(i + 1) % count], &low = a.y < b.y ? a : b, &high = a.y < b.y ? b : a;
    const int from = std::max(int(std::ceil(std::max(low.y, 0.f) - .5f)), first),
              to = std::min(int(std::ceil(std::min(high.y, float(height)) - .5f)), end);
    const float slope = (high.x - low.x) / (high.y - low.y);
    for (int y = from; y < to; ++y) {
      const float x = low.x + (float(y) + .5f - low.y) * slope;
      left[y] = std::min(left[y], x);
      right[y] = std::max(right[y], x);
    }
  }
  const float step = nearness.x * 2 / float(width);
  for (int y = first; y < end; ++y) {
    const int from = int(std::ceil(std::max(left[y], 0.f) - .5f)),
              to = int(std::ceil(std::min(right[y], float(width)) - .5f));
    const float start =
        nearness.x * (1.f / float(width) - 1) + nearness.y * ((float(y) + .5f) * 2 / float(height) - 1) + nearness.z;
    float* row = &nearest[size_t(y * width)];
    if (number != nothing) {
      uint32_t* numbers = &painted[size_t(y * width)];
      for (int x = from; x < to; ++x) numbers[x] = start + step * float(x) > row[x] ? number : numbers[x];
    }
    for (int x = from; x < to; ++x) row[x] = std::max(row[x], start + step * float(x));
  }
  isEmpty = false;
}

bool OcclusionBuffer::Hides(const Bounds& bounds) const {
  if (isEmpty) return false;
  const glm::vec4 centre = toPicture * glm::vec4(bounds.centre, 1);
  const glm::vec3 half = bounds.half + slack;
  const glm::vec4 x = toPicture[0] * half.x, y = toPicture[1] * half.y, z = toPicture[2] * half.z;
  glm::vec2 min(1e9f), max(-1e9f);
  float distance = 1e9f;
  for (int i = 0; i < 8; ++i) {
    const glm::vec4 p = centre + (i & 1 ? x : -x) + (i & 2 ? y : -y) + (i & 4 ? z : -z);
    if (BeyondNearClip(p) <= 0) return false;
    distance = std::min(distance, p.w);
    min = glm::min(min, glm::vec2(p) / p.w);
    max = glm::max(max, glm::vec2(p) / p.w);
  }
  // One more pixel on each side, because something may be visible between their centres.
  auto place = [](float at, int size) {
    return int(std::floor((std::clamp(at, -1.f, 1.f) * .5f + .5f) * float(size)));
  };
  const int left = std::max(place(min.x, width) - 1, 0), right = std::min(place(max.x, width) + 2, width),
            low = std::max(place(min.y, height) - 1, 0), high = std::min(place(max.y, height) + 2, height);
  const float nearness = 1 / distance;
  for (int row = low; row < high; ++row) {
    const float* n = &nearest[size_t(row * width)];
    bool isOpen = false;  // no early exit, so that the compiler can vectorise the loop
    for (int i = left; i < right; ++i) isOpen |= n[i] < nearness;
    if (isOpen) return false;
  }
  return true;
}
}  // namespace engine
