/*
 * Ties a model to the objects that pose it, and works out bone matrices, bounds and shadow casting
 * from them. FindBones looks up objects by name when a renderer is enabled, or when a live one
 * gets another model or skeleton. BoneMatrix then reads their current matrices on each call.
 * `bones` has the same order as the model's `usedBones`.
 */
#include "renderer.h"

#include "engine/assets/markup.h"
#include "engine/render/scene/drawing.h"

namespace engine {
COMPONENT(Renderer, Component, material, colour)
COMPONENT(ModelRenderer, Renderer, model, skeleton, team, still, shadow)

std::shared_ptr<Material> Material::Read(const File& file) {
  const Element e = Markup::Read(file);
  auto out = std::make_shared<Material>();
  if (e.Has("look") && !FieldTypeOf<Look>()->Set(&out->look, e.Text("look"))) e.Complain("unknown look");
  if (e.Has("colour") && !Colour::Read(e.Text("colour"), out->colour)) e.Complain("not a valid colour");
  return out;
}

void ModelRenderer::SetModel(Asset<Model> to) {
  if (model == to) return;
  model = std::move(to);
  if (IsLive()) FindBones();
}
void ModelRenderer::SetSkeleton(Ref<Object> to) {
  skeleton = OptionalRef<Object>(to.get());
  if (IsLive()) FindBones();
}
void ModelRenderer::Enabled() {
  Tracked::Enabled();
  FindBones();
}
void ModelRenderer::Disabled() {
  Tracked::Disabled();
  stillChanges += still;
}

void ModelRenderer::FindBones() {
  // Comes before the early return, so that a still renderer losing its model counts, too.
  stillChanges += still;
  bones.clear();
  if (!model) return;
  const Object& root = skeleton ? *skeleton.get() : object();
  for (int used : model->usedBones) {
    Bone bone{&object(), model->bones[size_t(used)].rest, used == 0};
    // Climbs towards the root until a name matches. Bone 0 is never looked up: it follows the
    // renderer's own object.
    for (int b = used; b > 0; b = model->bones[size_t(b)].parent)
      if (Ref<Object> found = root.Find(model->bones[size_t(b)].name)) {
        // The rest pose relative to the ancestor found: unrotated, with rest positions 3 and 5 on
        // an axis, the bone stays 2 ahead.
        bone = {found, glm::inverse(model->bones[size_t(b)].rest) * model->bones[size_t(used)].rest, b == used};
        break;
      }
    bones.push_back(bone);
  }
}

std::vector<glm::vec3> ModelRenderer::Triangles() const {
  std::vector<glm::vec3> out;
  if (!model) return out;
  const ModelMesh& mesh = model->levels[Model::Middle];
  for (uint32_t i : mesh.indices) {
    const ModelVertex& v = mesh.vertices[i];
    // `v.bone` is an index into `usedBones`, not into `bones`. The current pose is ignored.
    out.emplace_back(model->bones[size_t(model->usedBones[v.bone])].rest * glm::vec4(model->PositionOf(v), 1));
  }
  return out;
}

bool ModelRenderer::CastsShadow() const {
  // One bit per layer: 8 excludes layer 3.
  return model && shadow && !(Drawing::shadowless >> object().Layer() & 1) &&
         (!material || material->look != Material::Look::Transparent);
}
glm::mat4 ModelRenderer::BoneMatrix(size_t i) const {
  const Bone& bone = bones[i];
  const Object* at = bone.object ? bone.object.get() : &object();
  return bone.isOwn ? at->Matrix() : at->Matrix() * bone.offset;
}
// Requires a model.
Bounds ModelRenderer::WorldBounds() const {
  const glm::mat4 transform = bones.empty() ? object().Matrix() : BoneMatrix(0);
  if (model->bones.size() == 1) {
    const auto& chunks = model->levels[Model::Near].chunks;
    const Bounds own = chunks.size() == 1 ? chunks[0].bounds : Bounds{model->centre, glm::vec3(model->radius)};
    return own.Transformed(transform);
  }
  // Assumes uniform scale, equal for all bones: at scale 2, a radius of .5 becomes 1.
  const float size = glm::length(glm::vec3(transform[0]));
  Extent extent;
  for (size_t i = 0; i < bones.size(); ++i) {
    const glm::vec3 position = (i ? BoneMatrix(i) : transform)[3];
    extent.Add({position, glm::vec3(model->boneRadii[i] * size)});
  }
  return extent.ToBounds();
}
}  // namespace engine
