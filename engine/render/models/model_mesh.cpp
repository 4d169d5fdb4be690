/*
 * Turns loose triangles of solids into an indexed mesh of compact vertices, and uploads meshes on
 * demand. MeshOf sorts the triangles by grid cell, packs their corners and numbers them, so that
 * equal corners share a vertex. Each chunk's indices are contiguous, which lets a chunk be drawn
 * from just its first index and count. Uploading is a separate, later step whose result stays with
 * the mesh until the graphics edition is outdated.
 */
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
  // With the unit that Model::Read sets, the greatest coordinate of any level becomes 32767, so
  // positions just fit into int16_t.
  const glm::vec3 position = glm::round(v.position * centimetre / model.unit), normal = glm::round(v.normal * 127.f);
  const glm::vec4 colour = glm::round(glm::clamp(glm::vec4(v.material.colour, v.material.gloss), 0.f, 1.f) * 255.f);
  for (int i = 0; i < 3; ++i) {
    out.position[i] = int16_t(position[i]);
    out.normal[i] = int8_t(normal[i]);
  }
  for (int i = 0; i < 4; ++i) out.colour[i] = uint8_t(colour[i]);
  out.bone = uint8_t(bone);
  if (v.material.team) out.flags |= VertexFlags::teamColour;
  if (v.material.glows) out.flags |= VertexFlags::glows;
  if (v.material.translucent) out.flags |= VertexFlags::translucent;
  return out;
}

// Divides large models into chunks, so that those out of view cost nothing. Each chunk has pointers to its triangles.
using Chunks = std::map<std::array<int, 3>, std::vector<const SolidVertex*>>;  // by grid cell
Chunks DivideIntoChunks(const std::vector<SolidVertex>& triangles, const Model& model) {
  Chunks chunks;
  const bool isWhole = model.bones.size() > 1 || model.radius < chunkSide;
  for (size_t i = 0; i + 2 < triangles.size(); i += 3) {
    const glm::vec3 sum = triangles[i].position + triangles[i + 1].position + triangles[i + 2].position;
    // The sum of three corners in centimetres becomes their mean in cells: an x sum of -750 gives
    // -0.25, so cell -1. Each triangle thus lands in exactly one chunk, even if it crosses a
    // border.
    const glm::ivec3 cell = glm::floor(sum * (centimetre / 3 / chunkSide));
    // Cells are columns: height is ignored.
    chunks[isWhole ? std::array<int, 3>{} : std::array{cell.x, 0, cell.z}].push_back(&triangles[i]);
  }
  return chunks;
}
}  // namespace

ModelMesh MeshOf(const std::vector<SolidVertex>& triangles, const Model& model) {
  ModelMesh mesh;
  Numbering<ModelVertex> vertices;  // equal ones are shared
  vertices.Expect(triangles.size() / 2);
  mesh.indices.reserve(triangles.size());
  for (const auto& [cell, inChunk] : DivideIntoChunks(triangles, model)) {
    ModelMesh::Chunk chunk{.first = uint32_t(mesh.indices.size())};
    chunk.cell = (glm::vec3(cell[0], cell[1], cell[2]) + .5f) * chunkSide;
    Extent extent;
    for (const SolidVertex* triangle : inChunk)
      for (int i = 0; i < 3; ++i) {
        const SolidVertex& vertex = triangle[i];
        const glm::mat4& rest = model.bones[size_t(vertex.bone)].rest;
        // The rest matrices still have translations in centimetres here, because Model::Read
        // converts them only after making the meshes. So the scaling comes last.
        extent.Add(glm::vec3(rest * glm::vec4(vertex.position, 1)) * centimetre);
        mesh.indices.push_back(vertices.Of(Pack(vertex, model)));
      }
    chunk.count = uint32_t(mesh.indices.size()) - chunk.first;
    chunk.bounds = extent.ToBounds();
    mesh.chunks.push_back(chunk);
  }
  mesh.vertices = vertices.Take();
  mesh.vertices.shrink_to_fit();
  return mesh;
}

const GraphicsMesh* ModelMesh::Uploaded() const {
  if (shared) {
    // Must be read before the upload, which changes the answer. Vertices freed earlier are
    // reloaded if a new upload is due.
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
