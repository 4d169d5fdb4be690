/*
 * Renders models into a texture of their own and reads it back as pixels. Take fits the projection
 * to the models that fill the picture, then draws them together with those around them in one
 * pass, with the rows of all models in one list. The picture is rendered larger than wanted,
 * averaged down and finally faded. Models set in `fills` replace both lists of names from the
 * file.
 */
#include "portrait.h"

#include <glm/gtc/matrix_transform.hpp>

#include "engine/render/models/model_batch.h"
#include "engine/render/scene/light.h"

namespace engine {
namespace {
glm::mat4 ViewRotation(glm::vec3 degrees) {
  const glm::vec3 a = glm::radians(degrees);
  // The rightmost rotation applies first: around y, then z, then x.
  return glm::rotate(glm::rotate(glm::rotate(glm::mat4(1), a.x, {1, 0, 0}), a.z, {0, 0, 1}), a.y, {0, 1, 0});
}

// Returns an orthographic view-projection that shows the models as large as possible.
glm::mat4 ViewProjection(const std::vector<Asset<Model>>& models, const glm::mat4& view, float aspectRatio,
                         float zoom) {
  Extent extent;
  for (const auto& model : models)
    for (const ModelVertex& v : model->levels[Model::Near].vertices) {
      // The same rest pose and the same mesh that CallFor draws, so the measured extent matches
      // the picture.
      const glm::mat4& rest = model->bones[size_t(model->usedBones[v.bone])].rest;
      extent.Add(view * rest * glm::vec4(model->PositionOf(v), 1));
    }
  constexpr float margin = 1.04f;
  const auto [centre, half] = extent.ToBounds();
  // The tighter direction decides. Half sizes of 3 by 1 at an aspect ratio of 2 give max(1, 1.5),
  // with the margin 1.56, and a half width of 3.12. A zoom of 2 halves both, which shows the
  // models twice as large.
  const float halfHeight = std::max(half.y, half.x / aspectRatio) * margin / zoom, halfWidth = halfHeight * aspectRatio;
  // One more unit of depth at the front and the back keeps the two planes apart even for a flat
  // model.
  return glm::orthoLH_NO(centre.x - halfWidth, centre.x + halfWidth, centre.y - halfHeight, centre.y + halfHeight,
                         extent.min.z - 1, extent.max.z + 1) *
         view;
}

DrawCall CallFor(const Model& model, std::vector<glm::vec4>& rows) {
  const uint32_t first = BeginRows(rows);
  rows.emplace_back(1);
  rows.emplace_back(glm::vec3(ModelRenderer().team), 0);
  // In the order of `usedBones`, because the `bone` of a vertex is an index into that list.
  for (int bone : model.usedBones) PutBone(rows, model.bones[size_t(bone)].rest, model.unit);
  const ModelMesh& mesh = model.levels[Model::Near];
  return {.paint = Paint::Solid,
          .mesh = mesh.Uploaded(),
          .count = uint32_t(mesh.indices.size()),
          .firstRow = first,
          .rowsPerInstance = uint32_t(rows.size()) - first};
}

PassLight StudioLight(const glm::mat4& view) {
  // Eye and sun are given relative to the camera and turned into the world, so the light falls on
  // the picture from the same side whatever the turn. A w of 1 marks a position, 0 a direction.
  const glm::mat4 toWorld = glm::inverse(view);
  PassLight light = Air().Light();
  light.eye = toWorld * glm::vec4(0, 0, -50, 1);
  light.horizon.a = 0;  // no fog
  light.sun = toWorld * glm::vec4(glm::normalize(glm::vec3(-.5f, .85f, -.75f)), 0);
  light.sunColour = Light().colour * 1.9f;
  return light;
}

// Fades out the lowest rows of a picture with premultiplied colours.
void FadeBottom(Pixels& picture, float rows) {
  const glm::ivec2 size = picture.size;
  // With 4 rows the factors are 1, .75, .5 and .25 from top to bottom. With 0 rows the loop
  // doesn't run, so nothing is divided by 0.
  for (int y = size.y - int(rows); y < size.y; ++y)
    for (int x = 0; x < size.x; ++x) {
      glm::u8vec4& p = picture.all[size_t(y * size.x + x)];
      p = glm::vec4(p) * (float(size.y - y) / rows);
    }
}

std::vector<std::string> ModelNames(const Element& e, std::string_view attribute) {  // "models/a; models/b"
  std::vector<std::string> out;
  for (std::string_view all = e.Text(attribute); !all.empty();) {
    const std::string_view name = Trim(NextPart(all, ";"));
    // Allows a semicolon at the end.
    if (name.empty()) continue;
    // Checked while the file is read, where the error can name its place, although the models are
    // loaded later, in Take.
    if (!Content::Has(name, Model::endings)) e.Fail("there is no model \"" + std::string(name) + "\"");
    out.emplace_back(name);
  }
  return out;
}
std::vector<Asset<Model>> Loaded(const std::vector<std::string>& names) {
  std::vector<Asset<Model>> out;
  for (const std::string& name : names)
    if (auto model = AssetCache::Load<Model>(name)) out.push_back(std::move(model));
  return out;
}

void FadeEdges(Pixels& pixels, float width) {  // as a fraction of the picture
  for (int y = 0; y < pixels.size.y; ++y)
    for (int x = 0; x < pixels.size.x; ++x) {
      const glm::vec2 at = (glm::vec2(x, y) + .5f) / glm::vec2(pixels.size);
      // With a width of .2, a pixel at .1 from the edge keeps half of its strength. Corners fade
      // in both directions, as the two factors are multiplied.
      const glm::vec2 strength = glm::smoothstep(glm::vec2(0), glm::vec2(width), glm::min(at, 1.f - at));
      glm::u8vec4& p = pixels.all[size_t(y * pixels.size.x + x)];
      p = glm::vec4(p) * strength.x * strength.y;
    }
}
}  // namespace

Portrait::Portrait(const Element& e)
    : fillsByName(ModelNames(e, "model")),
      aroundByName(ModelNames(e, "around")),
      turn(e.Triple("turn", {-8, 90, 0})),
      zoom(e.Number("zoom", 1)),
      fade(e.Number("fade")),
      softEdges(e.Number("softEdges")),
      white(e.Flag("white")) {}

Pixels Portrait::Take(glm::ivec2 size) const {
  // Each final pixel is the average of 4 rendered ones, or of 16 for a silhouette.
  Pixels out{size * (white ? 4 : 2), {}};  // supersampling, for smooth edges; silhouettes need more
  if (const Models models = fills.empty() ? Loaded(fillsByName) : fills; !models.empty()) {
    const glm::mat4 view = ViewRotation(turn);
    PassLight light = StudioLight(view);
    light.viewProjection = ViewProjection(models, view, float(size.x) / float(size.y), zoom);

    // The calls refer to their rows by index, so the list may grow while it is filled. It has to
    // be complete before Begin receives it.
    std::vector<glm::vec4> rows;
    std::vector<DrawCall> calls;
    // Once `fills` is set, the names in the file no longer count, and an empty `around` means that
    // there is nothing around.
    for (const auto& all : {models, fills.empty() ? Loaded(aroundByName) : around})
      for (const auto& model : all) calls.push_back(CallFor(*model, rows));
    const auto texture = Texture::Make(out.size, Texture::Format::Colour);
    Graphics& graphics = Graphics::Get();
    graphics.Begin({.target = RenderTarget::Texture,
                    .texture = texture.get(),
                    .background = glm::vec4(0),
                    .light = &light,
                    .instances = rows});
    for (const DrawCall& call : calls) graphics.Draw(call);
    out.all = graphics.Read(texture.get());
  }
  // Without models nothing was read, and this makes the picture transparent.
  out.all.resize(size_t(out.size.x * out.size.y));
  // White with premultiplied alpha has the alpha in all four channels.
  if (white)
    for (glm::u8vec4& p : out.all) p = glm::u8vec4(p.a);
  out = out.Downscaled(size);
  FadeBottom(out, fade * float(size.y));
  if (softEdges > 0) FadeEdges(out, softEdges);
  return out;
}
}  // namespace engine
