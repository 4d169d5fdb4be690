#include "model_mesh.h"

#include <algorithm>

#include "engine/render/gl/graphics.h"
#include "numbering.h"

namespace engine {

namespace {
constexpr float chunkSide = 10;  // metres; smaller models have a single chunk

ModelVertex Pack(const SolidVertex& v, const Model& model) {
  ModelVertex out{};
  const auto bone = std::find(model.usedBones.begin(), model.usedBones.end(), v.bone) - model.usedBones.begin();
  const glm::vec3 at = glm::round(v.at * centimetre / model.unit), normal = glm::round(v.normal * 127.f);
  const glm::vec4 colour = glm::round(glm::clamp(glm::vec4(v.finish.colour, v.finish.gloss), 0.f, 1.f) * 255.f);
  for (int i = 0; i < 3; ++i) {
    out.at[i] = int16_t(at[i]);
    out.normal[i] = int8_t(normal[i]);
  }
  for (int i = 0; i < 4; ++i) out.colour[i] = uint8_t(colour[i]);
  out.bone = uint8_t(bone);
  if (v.finish.team) out.team |= VertexFlags::teamColour;
  if (v.finish.glows) out.team |= VertexFlags::glows;
  if (v.finish.translucent) out.team |= VertexFlags::translucent;
  return out;
}

// Divides large models into chunks, so that those out of view cost nothing.
using Cells = std::map<std::array<int, 3>, std::vector<const SolidVertex*>>;
Cells Sorted(const std::vector<SolidVertex>& triangles, const Model& model) {
  Cells cells;
  const bool whole = model.bones.size() > 1 || model.radius < chunkSide;
  for (size_t i = 0; i + 2 < triangles.size(); i += 3) {
    const glm::ivec3 c =
        glm::floor((triangles[i].at + triangles[i + 1].at + triangles[i + 2].at) * (centimetre / 3 / chunkSide));
    cells[whole ? std::array<int, 3>{} : std::array{c.x, 0, c.z}].push_back(&triangles[i]);
  }
  return cells;
}
}  // namespace

ModelMesh MeshOf(const std::vector<SolidVertex>& triangles, const Model& model) {
  ModelMesh mesh;
  Numbering<ModelVertex> corners;  // neighbours share their corners
  corners.Expect(triangles.size() / 2);
  mesh.indices.reserve(triangles.size());
  for (auto& [cell, inCell] : Sorted(triangles, model)) {
    ModelMesh::Chunk chunk{.first = uint32_t(mesh.indices.size())};
    chunk.cell = (glm::vec3(cell[0], cell[1], cell[2]) + .5f) * chunkSide;
    glm::vec3 min(1e9f), max(-1e9f);
    for (const SolidVertex* triangle : inCell)
      for (int i = 0; i < 3; ++i) {
        const glm::vec3 at =
            glm::vec3(model.bones[size_t(triangle[i].bone)].rest * glm::vec4(triangle[i].at, 1)) * centimetre;
        min = glm::min(min, at);
        max = glm::max(max, at);
        mesh.indices.push_back(corners.Of(Pack(triangle[i], model)));
      }
    chunk.count = uint32_t(mesh.indices.size()) - chunk.first;
    chunk.bounds = Bounds::Between(min, max);
    mesh.chunks.push_back(chunk);
  }
  mesh.vertices = corners.Take();
  mesh.vertices.shrink_to_fit();
  return mesh;
}

const GraphicsMesh* ModelMesh::Uploaded() const {
  if (shared) {
    const bool isNew = !shared->IsUploaded();
    if (isNew && shared->vertices.empty()) shared->vertices = shared->reload();
    const GraphicsMesh* mesh = shared->Uploaded();
    if (isNew) shared->vertices = std::vector<ModelVertex>();  // assigning {} would keep the memory
    return mesh;
  }
  if (!IsUploaded()) {
    edition.Renew();
    uploaded = Graphics::Get().MakeModelMesh(vertices, indices);
  }
  return uploaded.get();
}

}  // namespace engine
